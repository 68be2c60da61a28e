/*
 * Holds the longer walks that tests share: from the title to home, out of the first battle, to the
 * end of a battle and to a later point of the game. Some steps are played by touch, others are
 * written straight into the player's data, and home is then waited for so that the test goes on
 * from a free menu. GoHome comes before WinStages, which needs a player who is past the lessons.
 * Around the tests a listener moves the clock, and a walk without failures ends by comparing the
 * server's save with the device's.
 */
#include "walk.h"

#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "data/actions/quests_features.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/turn.h"
#include "data/defs/params/quest.h"
#include "data/player/data_store.h"
#include "data/player/to_home.h"
#include "data/player/user_game_data.h"
#include "engine/record/test_clock.h"

namespace zel {

// When an hour has turned, home asks for a login, and at five in the morning a new day leads back to the title: no walk
// begins late in an hour, nor in the last two hours before five, as some go an hour ahead.
class EarlyInTheHour : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo& /*test*/) override {
        constexpr int kLongest = 15;
        const DateTime::Parts now = DateTime::LocalNow().Split();
        // At 10:50 the clock goes 10 minutes ahead, to 11:00, while 10:45 stays as it is, since
        // only minutes above 45 count.
        g_ClockAhead = now.minute > 60 - kLongest ? (60 - now.minute) * 60 : 0;
        // Comes on top of the minutes: 3:20 becomes 5:20, and 4:50 becomes 7:00.
        if (now.hour == 3 || now.hour == 4) g_ClockAhead += 2 * 3600;
    }
    void OnTestEnd(const testing::TestInfo& /*test*/) override { g_ClockAhead = 0; }
};
// Set up before main, so the listener hears the very first test. The test library owns it from
// then on and deletes it.
[[maybe_unused]] static const bool kIsHeard =
    (testing::UnitTest::GetInstance()->listeners().Append(new EarlyInTheHour), true);

void Walk::CompareRecords() {
    const Ref<SysDataStore> store = Sys::DataStore();
    if (!store || !Sys::Net() || !store->IsKnownToServer()) return;
    server.Mend();
    const auto on_server = [&] {
        return server.Between([&] {
            const std::optional<Account> account = server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
            return account ? server.Players().LoadSave(*account) : "";
        });
    };
    // A device without an account gives an empty text, and then there is nothing to compare.
    if (on_server().empty()) return;
    // Saved once more so that the server gets the latest state. Read before the save is completed,
    // it could still show an older one.
    store->SaveUserGameData(true);
    EXPECT_TRUE(Wait([&] { return store->IsSaveCompleted(); }, 30)) << "the last save doesn't get through";
    const std::string there = on_server(), here = ToJson(*store->m_UserGameData);
    std::size_t at = 0;
    while (at < there.size() && at < here.size() && there[at] == here[at]) ++at;
    // Shows both sides from 120 characters before the first difference: for one at 500 that is 380
    // to 619. Near the start it begins at 0, as the unsigned number can't go below it.
    const std::size_t from = at < 120 ? 0 : at - 120;
    EXPECT_TRUE(there == here) << "the server has " << there.substr(from, 240) << "\nand the device "
                               << here.substr(from, 240);
}

void Walk::LeaveFirstBattle() {
    if (!Wait([] { return Sys::Battle() && Sys::Battle()->IsActive; })) Stop("there is no battle");
    // Must come before the jump, or home would lead back into the battle.
    CurrentPlayer().m_TutorialData.SetStatus(TUTORIAL_STATUS::END);
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
}

void Walk::Win() {
    if (!Wait([] { return Sys::Battle()->IsActive; })) Stop("the battle doesn't begin");
    // The outcome is written first, so that it is there when the turn manager checks the result.
    Sys::Battle()->Setting().m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEARED_BACK;
    Sys::Battle()->m_TurnManager->SetState(BTL_TURN_STATE::RESULT_CHECK);
}

void Walk::PressUntil(const std::string& goal, bool touchable) {
    // The goal is looked for first, so even a goal that is itself one of these buttons is left
    // unpressed.
    const auto there = [&] {
        if (Find(goal, touchable)) return true;
        for (const char* button : {"SKIP", "次へ", "OK", "閉じる", "Button_Next"})
            if (const std::optional<Vec2> at = Find(button, true)) {
                Picture();
                Tap(*at);
                Pass(0.5f);
            }
        return false;
    };
    if (!Wait(there)) Stop(goal + " doesn't come");
    Picture();
}

void Walk::BringGoldFromShop() {
    Touch("ショップへ");
    Pass(1);
    // The gold is given while the shop is open, without buying anything.
    CurrentPlayer().AddGold(100'000, false);
    Touch("Close");
}

void Walk::SetLuckyBoxes(int percent) {
    // Written into the params themselves, so it lasts beyond this call. GoHome sets it to 0, so a
    // test that wants boxes calls this afterwards.
    const_cast<QuestCmnParam&>(*Params::Quest()).BattleInterstitialApperRate = percent;
}

void Walk::GoHome() {
    Start("SceneTitle");
    Touch("TOUCH TO START");
    Touch("同意する");
    Touch("10文字まで");
    Type("ソラ");
    Touch("決定");
    Touch("あとで");
    Touch("ダウンロード");
    Touch("SKIP");
    if (!Wait([&] { return !Shows("SKIP"); })) Stop("the film goes on");
    Touch("SKIP");
    LeaveFirstBattle();
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    for (std::vector<bool>* pages : {&lessons._extra_info_status, &lessons._first_info_status})
        pages->assign(pages->size(), true);
    lessons._clear_agent_stg = lessons._clear_agent_evo = lessons._clear_agent_special = lessons._clear_arms_stg =
        lessons._clear_arms_sell = lessons._clear_weekly_ranking = true;
    WaitForHome();
    SetLuckyBoxes(0);
}

void Walk::WinStages(int count, int helpers, int level) {
    UserGameData& player = CurrentPlayer();
    UserQuestUnlockData& quests = player.m_QuestUnlockData;
    constexpr int kStory = 80;
    // Ten stages make an area, and after 80 the hard areas begin. Stage 25 sets area 3 to 6, and
    // stage 85 sets area 1 + kHardAreas to 6. Later stages overwrite earlier ones, so the highest
    // progress remains.
    for (int stage = 0; stage < count; ++stage)
        quests.GetUnlockParam(stage % kStory / 10 + 1 + stage / kStory * quests.kHardAreas)._stage_progress =
            stage % 10 + 1;
    for (int id = 2; id < 2 + helpers; ++id) player.ObtainAgent(AGENT_ID{id}, level);
    while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
    Sys::DataStore()->UpdateQuestUnlock();
    for (const bool is_night : {false, true})
        while (quests.GetNextUnlockAbleArea(is_night)) quests.SetNextUnlockAbleArea(is_night);
    std::ranges::fill(player.m_AgentUnlockData._able_unlock_new_badges, 0);
    Sys::Scene()->Jump("SceneLabo", ToHome());
    // WaitForHome looks only for a free menu, so the jump gets a second before the old one could
    // be taken for the new.
    Pass(1);
    WaitForHome();
}

}  // namespace zel
