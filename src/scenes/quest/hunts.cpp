// The big bosses of events: on their maps, and those that come unasked after other battles.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/params/quest.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "net/messages/big_boss.h"
#include "net/messages/events.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"
#include "net/records/scores.h"
#include "scenes/quest/quest.h"
#include "screens/quest/appearance.h"
#include "screens/quest/boss_panel.h"
#include "screens/quest/event_map.h"
#include "ui/common/ask.h"
#include "ui/common/tell.h"

namespace zel {

static void Play(BGM_NAME music) {
    if (SysSound::IsMusicOn() && Sys::Sound()->CurrentBGM() != music) Sys::Sound()->PlayBGM(music, true);
}

Reply<Ptr<EntityBigBossData>> SceneQuest::hunted(int stage_id) {
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(stage_id);
    const int event = stage->AreaData().m_EventId;
    const JsonReqGetBigBossBattleFromId question("owner", event, false);
    const auto answer = co_await Hear<JsonResGetBigBossBattleFromId>(*this, question);
    if (!answer) co_return nullptr;
    if (answer->getBigBossBattle && answer->getBigBossBattle->battle_data) {
        const Ptr<EntityBigBossData> battle = answer->getBigBossBattle->battle_data;
        if (battle->stage_id != stage_id) {
            const std::string name = QuestDef::GetStageData(battle->stage_id)->m_StageName;
            co_await Tell(fmt::format("「{}」との戦いが続いています", name));
            co_return nullptr;
        }
        if (battle->is_entry) co_return battle;
    } else if (EventDef::IsGuerrillaEvent(event)) {
        co_await Tell("いまは、影が来ていません");
        co_return nullptr;
    }
    // The server knows who waits there, and how strong it is.
    const JsonReqSetBigBossMyEntry begin(event, stage_id, false, false, QuestDef::GetBigBossId(*stage, false),
                                         stage->QuestDiff().Main_Boss_Lv, 1, 1,
                                         QuestDef::GetBigBossStatusKey(*stage, false), false, false);
    const auto entry = co_await Hear<JsonResSetBigBossMyEntry>(*this, begin);
    co_return entry ? entry->entryMyBattle : nullptr;
}

Reply<bool> SceneQuest::hunt(EventMap& map) {
    co_await tellRaids();  // what others have brought down meanwhile counts, too
    const int event = map.Area().m_EventId;
    const JsonReqGetBigBossEventData question(event);
    const auto answer = co_await Hear<JsonResGetBigBossEventData>(*this, question);
    if (!answer) co_return false;
    map.Panel<BossView>()->Show(event, answer->getBigBossBattle);
    if (answer->getBigBossBattle) map.Select(answer->getBigBossBattle->stage_id);
    const bool stays = co_await countPoints(map);
    co_return stays;
}

Reply<bool> SceneQuest::countShadows(EventMap& map) {
    co_await tellRaids();
    const int event = map.Area().m_EventId;
    const JsonReqGetBigBossEventData question(event);
    const auto answer = co_await Hear<JsonResGetBigBossEventData>(*this, question);
    if (!answer || !answer->getEventData) co_return false;
    EventMarks marks;
    for (const auto& mark : answer->getMarkIncentive) marks.push_back(*mark);
    map.Panel<BossView>()->Show(event, answer->getBigBossBattle);
    map.Panel<SurprisePanel>()->Show(event, *answer->getEventData, marks);
    if (answer->getBigBossBattle) map.Select(answer->getBigBossBattle->stage_id);
    co_return true;
}

Reply<MapPlace> SceneQuest::shadowsPlace(int event_id) {
    const JsonReqGetBigBossEventData question(event_id);
    const auto answer = co_await Hear<JsonResGetBigBossEventData>(*this, question);
    MapPlace place{event_id, QuestDef::GetExTowerAreaData(event_id, 1)->m_AreaId};
    if (answer && answer->getBigBossBattle) place = placeOf(answer->getBigBossBattle->stage_id);
    co_return place;
}

Routine SceneQuest::meet() {
    Ptr<EntityBigBossData> boss = std::exchange(m_To.appeared, nullptr);
    if (!boss) co_return;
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
            const auto done = co_await Hear<JsonResResetBigBossBattle>(*this, flight);
            if (done && done->resetBigBossBattle == "OK") break;
            continue;
        }
        if (answer->lv != boss->lv) {
            const JsonReqSetLevelAgentRapture wish(boss->battle_id, answer->lv);
            const auto changed = co_await Hear<JsonResSetLevelAgentRapture>(*this, wish);
            if (!changed || !changed->setLevelAgentRapture) continue;
            boss = changed->setLevelAgentRapture;
        }
        co_await standby(boss->battle_id);
        break;
    }
    Play(music);
}

Routine SceneQuest::endHunt(EventMap& map) {
    const int event = map.Area().m_EventId;
    const JsonReqGetBigBossEventData question(event);
    const auto answer = co_await Hear<JsonResGetBigBossEventData>(*this, question);
    if (!answer) co_return;
    if (const Ptr<EntityBigBossData> battle = answer->getBigBossBattle) {
        const bool sure =
            co_await Confirm("確認", "この討伐をやめますか？\n与えたダメージはなくなります", "やめる", "もどる");
        if (!sure) co_return;
        const JsonReqResetBigBossBattle end(battle->battle_id);
        co_await Hear<JsonResResetBigBossBattle>(*this, end);
    }
    const Course course = courseOf(event);
    co_await (this->*course)(map);
}

}  // namespace zel
