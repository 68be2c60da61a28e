// The big bosses of events: on their maps, and those that come unasked after other battles.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/params/quest.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_setting.h"
#include "net/messages/big_boss.h"
#include "net/messages/events.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"
#include "net/records/scores.h"
#include "scenes/quest/quest.h"
#include "screens/quest/appearance.h"
#include "screens/quest/boss_panel.h"
#include "screens/quest/event_map.h"
#include "screens/quest/rescue.h"
#include "ui/common/ask.h"
#include "ui/common/tell.h"

namespace zel {

// Does nothing when the wanted track is already the current one or when music is switched off, so
// callers can ask for a track without checking first.
static void Play(BGM_NAME music) {
    if (SysSound::IsMusicOn() && Sys::Sound()->CurrentBGM() != music) Sys::Sound()->PlayBGM(music, true);
}

// An answer without the event's record doesn't tell that no shadow is there.
static Reply<std::optional<JsonResGetBigBossEventData>> AskForShadow(Component& owner, int event) {
    const JsonReqGetBigBossEventData question(event);
    const auto is_whole = Has(&JsonResGetBigBossEventData::getEventData);
    const auto answer = co_await Hear<JsonResGetBigBossEventData>(owner, question, false, is_whole);
    co_return answer;
}

// Decides what a chosen boss stage leads to. Raids are settled first, then the server is asked for
// the player's own battle: one on another stage blocks this one, one on this stage leads to
// standby, and with none the boss page opens.
Routine SceneQuest::face(StageChoice choice, EventMap& map) {
    const int event = choice.Stage()->AreaData().m_EventId;
    const bool has_ended = co_await tellRaids(event);
    if (has_ended) co_return map.Select(CurrentSettings().m_QuestLastStageId);  // its fall has led on
    const JsonReqGetBigBossBattleFromId question("owner", event, false);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    if (!answer) co_return;
    // Stays null both when the answer has no battle and when the battle comes without its data;
    // the checks below treat the two alike.
    const Ptr<EntityBigBossData> battle =
        answer->getBigBossBattle ? answer->getBigBossBattle->battle_data : Ptr<EntityBigBossData>();
    // This must come before the standby check, which looks only at the kind of battle and would
    // lead the player into a fight on another stage.
    if (battle && battle->stage_id != choice.stage_id) {
        const std::string name = QuestDef::GetStageData(battle->stage_id)->m_StageName;
        co_await Tell(fmt::format("「{}」との戦いが続いています", name));
        co_return;
    }
    // A battle with once_battle set goes to standby only in a guerrilla event. In other events it
    // falls through to the boss page below, as if there were none.
    if (battle && (!battle->once_battle || EventDef::IsGuerrillaEvent(event))) {
        co_await standby(battle->battle_id);
        co_return;
    }
    if (EventDef::IsGuerrillaEvent(event)) {
        co_await Tell("いまは、影が来ていません");
        co_return;
    }
    // This boss is made here from the choice and isn't the server's battle, so the page opens with
    // an empty log.
    const Ptr<EntityBigBossData> boss = NewBoss(choice);
    const List<Ptr<EntityBigBossBattleLog>> no_log;
    const auto page = Open<BossPage>(boss, no_log);
    // The page stays open and gives one wish for each wait. An empty answer ends the loop; after a
    // wish has been carried out the page is refreshed and waits again.
    while (const std::optional<BossWish> wish = co_await page) {
        if (*wish == BossWish::Skip) {
            const SetOut out{.choice = choice, .party = StoredParty(*choice.Stage()), .is_skip = true};
            co_await depart(out);
        } else {
            co_await prepare(choice);
        }
        page->Refresh();
    }
}

Reply<bool> SceneQuest::hunt(EventMap& map) {
    const int event = map.Area().m_EventId;
    const bool has_ended = co_await tellRaids(event);  // what others have brought down meanwhile counts, too
    const auto answer = co_await AskForShadow(*this, event);
    if (!answer) co_return false;
    map.Panel<BossView>()->Show(map.Area(), answer->getBigBossBattle);
    // A battle that is there now decides the selected stage. The last stage from the settings
    // counts only when a raid has just ended and no battle has taken its place.
    if (answer->getBigBossBattle)
        map.Select(answer->getBigBossBattle->stage_id);
    else if (has_ended)
        map.Select(CurrentSettings().m_QuestLastStageId);
    const bool stays = co_await countPoints(map);
    co_return stays;
}

Reply<bool> SceneQuest::countShadows(EventMap& map) {
    co_await tellRaids();
    const int event = map.Area().m_EventId;
    const auto answer = co_await AskForShadow(*this, event);
    if (!answer) co_return false;
    EventMarks marks;
    for (const auto& mark : answer->getMarkIncentive) marks.push_back(*mark);
    map.Panel<BossView>()->Show(map.Area(), answer->getBigBossBattle);
    // The event's record is dereferenced without a check because AskForShadow demands it of an
    // answer. The battle may be null, and the panel is told so by the last argument.
    map.Panel<SurprisePanel>()->Show(event, *answer->getEventData, marks, answer->getBigBossBattle != nullptr);
    if (answer->getBigBossBattle) map.Select(answer->getBigBossBattle->stage_id);
    co_return true;
}

Reply<MapPlace> SceneQuest::shadowsPlace(int event_id) {
    const auto answer = co_await AskForShadow(*this, event_id);
    // The event's first tower area is the fallback, kept both when no answer comes and when the
    // answer holds no battle.
    MapPlace place{event_id, QuestDef::GetExTowerAreaData(event_id, 1)->m_AreaId};
    if (answer && answer->getBigBossBattle) place = placeOf(answer->getBigBossBattle->stage_id);
    co_return place;
}

// Tells of the boss that came after another battle. A known one is a single yes or no; an UNKNOWN
// keeps its window until it is faced, fled from or closed. Either way the former music comes back
// at the end.
Routine SceneQuest::meet() {
    // Taken out before the first wait, so that a second call finds nothing and the same boss isn't
    // met twice.
    Ptr<EntityBigBossData> boss = std::exchange(m_To.appeared, nullptr);
    if (!boss) co_return;
    // Must be read before the fade and the pop music below, or there would be no former track to
    // return to.
    const BGM_NAME music = Sys::Sound()->CurrentBGM();
    const bool is_unknown = EnemyDef::IsBigBossAgentRapture(boss->enemy_id);
    if (is_unknown) Sys::Sound()->StopBGMFadeOut(0.4f);
    co_await Open<AppearanceShow>(*boss);
    if (!is_unknown) {
        const bool faces = co_await Open<SuddenWindow>(*boss);
        if (faces) co_await standby(boss->battle_id);
        Play(music);
        co_return;
    }
    Play(Params::Quest()->AgentRapturePopBgm);
    const auto window = Open<UnknownWindow>(*boss);
    while (const std::optional<FaceAnswer> answer = co_await window) {
        if (answer->flees) {
            const JsonReqResetBigBossBattle flight(boss->battle_id);
            const bool is_gone = co_await Hear(*this, flight, &JsonResResetBigBossBattle::resetBigBossBattle);
            // Only a confirmed flight closes the window. If the request fails, the loop waits for
            // another answer.
            if (is_gone) break;
            continue;
        }
        // The server is told only of a changed level: with a boss of lv 10, the answer 12 sends a
        // request and the answer 10 goes straight to standby.
        if (answer->lv != boss->lv) {
            const JsonReqSetLevelAgentRapture wish(boss->battle_id, answer->lv);
            const auto changed = co_await Hear<JsonResSetLevelAgentRapture>(*this, wish);
            if (!changed || !changed->setLevelAgentRapture) continue;
            // From here on the server's changed battle counts, and its battle_id is the one taken
            // to standby.
            boss = changed->setLevelAgentRapture;
        }
        co_await standby(boss->battle_id);
        break;
    }
    Play(music);
}

Routine SceneQuest::leaveUnknown() {
    const std::string id = std::exchange(m_To.raid, "");
    const JsonReqGetBigBossBattleFromId question(id, 0, false);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    if (!answer || !answer->getBigBossBattle || !answer->getBigBossBattle->battle_data) co_return;
    // A battle still open has merely been lost from sight; one that is over has a result, which
    // tellRaid tells.
    if (answer->getBigBossBattle->battle_data->IsOpen())
        co_await Tell("UNKNOWNを見失いました。");
    else
        co_await tellRaid(id);
}

Routine SceneQuest::endHunt(EventMap& map) {
    const int event = map.Area().m_EventId;
    const auto answer = co_await AskForShadow(*this, event);
    if (!answer) co_return;
    if (const Ptr<EntityBigBossData> battle = answer->getBigBossBattle) {
        // The sentence about waiting for everyone taking part is left out when the battle has
        // rescue_disable set.
        const std::string for_all = battle->rescue_disable ? "" : "参加している全員のバトルが終わり、\n";
        const std::string words = "この討伐をやめますか？\n" + for_all + "与えたダメージはなくなります";
        const bool sure = co_await Confirm("確認", words, "やめる", "もどる");
        if (!sure) co_return;
        const JsonReqResetBigBossBattle end(battle->battle_id);
        // The result isn't looked at: the map is looked over again below whether the battle was
        // ended or not.
        co_await Hear(*this, end, &JsonResResetBigBossBattle::resetBigBossBattle);
    }
    co_await lookAgain(map);
}

}  // namespace zel
