// From a chosen stage to its battle.
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/menu.h"
#include "data/defs/item_count.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/event_def.h"
#include "data/player/quest_data.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/messages/friends.h"
#include "net/records/people.h"
#include "scenes/quest/quest.h"
#include "screens/quest/departure.h"
#include "screens/quest/helpers.h"
#include "screens/quest/prepare.h"
#include "screens/quest/refill.h"
#include "screens/quest/shadows.h"
#include "screens/quest/use_item.h"
#include "ui/common/page.h"
#include "ui/common/root.h"
#include "ui/common/save.h"
#include "ui/common/tell.h"

namespace zel {

namespace {

// The file names the battle until its first turn takes the place of that.
void Keep(const BattleOrder& order) {
    BattleSetting& setting = Sys::Battle()->Setting();
    setting.SetAgentId(order.agents);
    setting.m_QuestStageID = order.stage_id;
    setting.m_IsExMode = order.is_ex;
    setting.m_IsEx2Mode = order.is_ex2;
    // Written for ordinary battles too, so that the id of an earlier boss doesn't stay in the
    // setting.
    setting.m_BigBossBattleId = order.raid ? order.raid->battle_id : "";
    Sys::Battle()->WriteBattleStartOnlyData();
}

}  // namespace

bool SceneQuest::isOpen(StageChoice choice) {
    return QuestDef::ValidStage(choice.stage_id, choice.is_ex, choice.is_ex2, false);
}

// Where the map itself doesn't tell how hard the stage is played.
StageChoice SceneQuest::onLastWay(StageChoice choice) const {
    const Ptr<QuestStageData> stage = choice.Stage();
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    // The choice turns hard only if all of these hold; one failing test leaves it as it came. The
    // normal way must be both cleared and mastered first.
    if (m_StaysHard && !QuestDef::ValidExDifficulty(*stage) && !QuestDef::IsBigBossStage(*stage) &&
        QuestDef::CheckExMode(*stage) && quests.IsStageClear(choice.stage_id, false) &&
        quests.IsMasterClear(choice.stage_id, false, false))
        choice.is_ex = true;
    return choice;
}

namespace {
// Rescues cost other points than all else; the header has them as long as one is prepared.
struct BattlePoints {
    explicit BattlePoints(bool shown) {
        if (shown) header->_BpUI->StartOpen();
    }
    // Runs on every way out of prepare, early returns included. The header is tested again, as it
    // may be gone by then.
    ~BattlePoints() {
        if (header) header->_BpUI->StartHide();
    }
    Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
};
}  // namespace

// Keeps the window open over repeated departures. A departure to a real battle doesn't come back
// here, so the tests after it concern refusals, cancelled questions, skips and quick rescues.
Routine SceneQuest::prepare(StageChoice choice) {
    choice = onLastWay(choice);
    if (!choice.is_rescue) co_await showFirstTime(choice);
    const BattlePoints points(choice.is_rescue);
    const auto window = Open<PrepareWindow>(choice);
    if (CurrentPlayer().m_TutorialData._status == TUTORIAL_STATUS::FIRST_QUEST)
        co_await learnToSetOut(*window.operator->());
    else
        co_await learnOfColours(*window.operator->());
    while (const std::optional<SetOut> out = co_await window) {
        // Noted before the departure, which may change both members; comparing then and now tells
        // what has ended on the way.
        const bool is_quick = m_IsQuickRescue, is_raid = m_Raid != nullptr;
        m_StaysHard = out->choice.is_ex;
        co_await depart(*out);
        if (is_raid && !m_Raid) co_return;  // it is over
        if (!out->choice.is_rescue && !isOpen(out->choice)) co_return;
        if (is_quick && !m_IsQuickRescue) co_return;  // back to the boss, which has felt it
        window->Refresh();
    }
    m_StaysHard = window->Choice().is_ex;
}

// Goes from the cheap local tests to the questions for the player, then to the server, and pays
// last. Each step may end the departure, and until Perform no points have been taken here. With
// again set, a skip is repeated without asking or showing the departure once more.
Routine SceneQuest::depart(SetOut out, bool again) {
    const Ptr<QuestStageData> stage = out.choice.Stage();
    if (!out.choice.is_rescue && !isOpen(out.choice)) {  // before anything is asked or spent for it
        co_await Tell(out.Check(CurrentPlayer()).Why());
        co_return;
    }
    const bool is_rescue = out.choice.is_rescue;
    const int points = is_rescue ? CurrentPlayer().GetBp() : CurrentPlayer().GetAp();
    // A rescue costs one point of its own kind, so 0 points are too few and 1 is enough. After
    // refilling, the player has to set out again from the window.
    if (const int cost = is_rescue ? 1 : ApCost(out.choice); points < cost) {
        if (m_Raid) {  // nobody buys points for what is over
            const bool goes_on = co_await raidGoesOn();
            if (!goes_on) co_return;
        }
        co_await Open<RefillWindow>(is_rescue, cost);
        co_return;
    }
    if (!out.is_skip && HasHelper(*stage)) {
        const auto helper = co_await Open<HelperWindow>(out.choice, out.party, m_Raid, m_IsQuickRescue);
        if (!helper) co_return;
        out.helper = *helper;
    }
    if (!again && !co_await mayUse(out)) co_return;
    co_await checkServer();
    const int event = stage->AreaData().m_EventId;
    const bool is_event_boss = event > 0 && QuestDef::IsBigBossStage(*stage);
    if (m_Raid || stage->m_AreaId == kTogetherArea || is_event_boss) {
        // Asked before the raid is entered or joined, so that a departure that would be refused
        // doesn't get that far.
        if (const Refusal why = out.Check(CurrentPlayer())) {
            co_await Tell(why.Why());
            co_return;
        }
        if (m_Raid)
            out.raid = co_await enterRaid();
        else
            out.raid = co_await joinRaid(out);
        if (!out.raid) co_return;
        // A quick rescue goes its own way from here; the payment and the change of scene below
        // aren't reached.
        if (m_IsQuickRescue) co_return co_await quickRescue(out);
    }
    if (m_Opponent) {
        if (const Refusal why = out.Check(CurrentPlayer())) {
            co_await Tell(why.Why());
            co_return;
        }
        const bool is_begun = co_await beginMatch();
        if (!is_begun) co_return;
        out.match = m_Opponent;
    }
    // Here the departure is paid for. The bill tells what it took, and the order of the battle
    // then stands among the player's deals.
    const auto bill = Perform(out);
    if (!bill) {
        co_await Tell(bill.refused.Why());
        co_return;
    }
    // A copy, as it is still needed after the waits below, and a repeated skip performs another
    // deal.
    const BattleOrder order = *CurrentPlayer().m_HistoryData.m_Deals->battle;
    if (!again) {  // the last result has shown what it takes
        Sys::Sound()->PlaySE(SE_NAME::Departure);
        showHeader(true);
        if (bill->ap + bill->bp > 0) co_await Open<DepartureShow>(bill->ap + bill->bp, bill->bp > 0);
    }
    if (out.is_skip) {
        const BGM_NAME music = Sys::Sound()->CurrentBGM();  // of the map
        if (!again) Sys::Sound()->StopBGMFadeOut(1.75f);
        const bool wants_more = co_await skip(out, order);
        showHeader(true);
        // Repeats the same departure by calling itself. After three skips in a row the inner two
        // leave out the meeting, and the outermost call makes it once at the end.
        if (wants_more) co_await depart(out, true);
        // Only now: something may speak against the next one.
        if (SysSound::IsMusicOn() && Sys::Sound()->CurrentBGM() != music) Sys::Sound()->PlayBGM(music, true);
        if (!again) co_await meet();
        co_return;
    }
    endFirstQuest();
    countCall(out);
    co_await SaveAndWait(*this);  // the server must know what was spent before the battle begins
    Keep(order);
    Sys::Sound()->StopBGMFadeOut(1.75f);
    Sys::Scene()->Jump(BattleScene(stage->m_BattleMode), order);
    // Waits for ever while the scene changes. Returning would let prepare go on with its window.
    co_await Until([] { return false; });
}

int SceneQuest::caller() const { return m_Raid && !m_Raid->is_owner ? m_Raid->user_id : 0; }
// Whoever has called for help comes along as often as wanted.
void SceneQuest::countCall(const SetOut& out) {
    // The caller of a raid isn't counted, which leaves them free to come again. Nothing waits for
    // the answer, so the departure doesn't depend on it.
    if (out.helper && (out.helper->is_friend || out.helper->is_team) && out.helper->user_id != caller() &&
        Sys::DataStore()->m_IsOnline)
        Sys::Net()
            ->AsyncCreateGameRequest(JsonReqUpdateHelperTime(out.helper->user_id, out.helper->helper_idx))
            ->Request();
}

Reply<bool> SceneQuest::mayUse(SetOut out) {
    const Ptr<QuestStageData> stage = out.choice.Stage();
    ItemIdCount ticket(QuestDef::SKIP_TICKET);
    // The flag becomes a count of 1 or 0, and the loop passes over a count of 0.
    ticket.count = out.is_skip;
    bool sounds = HasHelper(*stage);  // what follows the departure at once is silent, as that has a sound
    for (const ItemIdCount& item : {EntryItem(*stage), ticket}) {
        if (item.count < 1 || out.choice.is_rescue) continue;  // the way to another's battle is open
        sounds = true;
        // Stays with one item until it is used or the player gives up, which cancels the whole
        // departure. After a visit to the shop the same item is asked for again.
        while (true) {
            const std::optional<UseItemAnswer> answer =
                co_await Open<UseItemWindow>(item, item.item_id == stage->m_OpenKey);
            if (!answer) co_return false;
            if (*answer == UseItemAnswer::Use) break;
            co_await FindPage(MAIN_MENU_KIND::SHOP)(*this, "key");
        }
    }
    // The warning about colours is left out for skips and for parties that already have the
    // advantage.
    if (out.is_skip || HasAdvantage(*stage, out.party)) co_return true;
    if (sounds) Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    co_return co_await Confirm("相性の確認", "敵に強い色のエージェントがいません。\nこのまま出発しますか？", "出発する",
                               "もどる")
        .Sounding(SE_NAME::LAB_005_CLOSE);
}

}  // namespace zel
