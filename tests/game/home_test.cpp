// Life at the home base: what awaits the player there, and where the menu leads.
#include "app/services/local_storage.h"
#include "data/actions/agents_equip.h"
#include "data/actions/notes.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/lesson.h"
#include "data/player/agents.h"
#include "data/player/battle_order.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/device/store.h"
#include "engine/net/preferences.h"
#include "engine/record/test_clock.h"
#include "net/records/account.h"
#include "net/records/scores.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

// Plays through the home base by touches and compares what is shown with the player's record and
// the server's account. Each test begins at home. A new day comes in two ways: NextMorning moves
// the stored dates back and enters the scene again, while g_ClockAhead moves the clock under a
// running game. Follow and LearnUntil obey whatever the lessons ask for until a goal is reached.
// Several tests make the server fail or restart the program halfway, and then look whether
// something got lost or came twice.
class Home : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
    }
    // The press lasts for one frame before it is released, so that the game sees it held.
    void Tap(Vec2 place) {
        Picture();
        Input::Press(1, place);
        Frame();
        Input::Release(1);
        Pass(0.3f);
    }
    // As if the last time had been so many days ago.
    void NextMorning(int days = 1) {
        // The loop works on copies, so nothing changes at the server before Store.
        for (Account account : server.Players().Everyone()) {
            if (account.is_resident) continue;
            account.last_login = account.last_login.AddDays(-days);
            // Days already paid move into the past only. With days = 1 today becomes yesterday,
            // and a new gift is due. With days = -1 the last login lies in the future, as after a
            // clock set back, but the paid days stay where they are, and today still counts as
            // paid.
            const auto shift = [days](List<DateTime>& paid) {
                for (DateTime& day : paid) day = day.AddDays(-std::max(days, 0));
            };
            shift(account.login_days);
            for (auto& [code, sheet] : account.login_sheets) {
                sheet.last = sheet.last.AddDays(-days);
                shift(sheet.days);
            }
            server.Players().Store(account);
        }
        // The player's own record has to move by the same days as the server's account, or the two
        // would disagree about the last bonus.
        User().m_Status.m_LastLoginBonusTime = User().m_Status.m_LastLoginBonusTime.AddDays(-days);
        Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    }
    // Reads what is said, and taps where the hand points.
    void Follow() {
        // At most one step is taken in a call, and the order matters: an open help dialog comes
        // first, then a guide's message, then the hand, and only then a plain button.
        if (Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->IsActive()) {
            if (const auto next = Find("NextPage", true)) return Tap(*next);
            if (const auto done = Find("Confirm", true)) return Tap(*done);
        }
        for (const Ref<SceneObject>& root : World::Roots())
            for (const Ref<Guide>& guide : root->GetAllBelow<Guide>(true))
                if (guide->IsMessageOpen()) return guide->OnClickCloseDialog();
        // While the hand is there, no other button is tried, even if its ring can't be found yet;
        // the next call looks again.
        if (Find("Finger", false)) {
            Pass(0.4f);  // it comes to rest
            if (const auto there = Find("Ring", false)) Tap(*there);
            return;
        }
        for (const char* button : {"SKIP", "OK", "次へ", "引く", "閉じる", "Knob"})
            if (const auto at = Find(button, true)) return Tap(*at);
    }
    bool LearnUntil(const std::function<bool()>& goal) {
        // The goal is looked at before Follow, too, so that nothing more is tapped once it is
        // reached, and again right after it, before another frame passes.
        return Wait([&] { return goal() || (Follow(), goal()); }, 240);
    }
    static UserGameData& User() { return CurrentPlayer(); }
};

TEST_F(Home, EveryWindowOpensAndLeadsBack) {
    const std::pair<const char*, const char*> ways[] = {{"受信箱", "まとめて受け取る"}, {"アルバム", "ストーリー"},
                                                        {"依頼", "デイリー"},           {"設定", "アイテムボックス"},
                                                        {"エージェント", "装備"},       {"武具", "武具"}};
    for (const auto& [button, sign] : ways) {
        Touch(button);
        WaitFor(sign);
        Pass(0.5f);  // until it has come in
        // Some windows have a Close, the others are left by Back.
        Touch(Find("Close", true) ? "Close" : "Back");
        WaitForHome();
    }
}

TEST_F(Home, ThirtyMorningsBringThirtyGifts) {
    // Coming home in SetUp was the first morning, so 29 more are needed: day 1 expects a period of
    // 2, day 29 one of 30.
    for (int day = 1; day < 30; ++day) {
        NextMorning();
        Pass(2.5f);
        WaitForHome();
        ASSERT_EQ(User().m_Status.m_LoginPeriod, day + 1);
    }
    for (const Account& account : server.Players().Everyone())
        if (!account.is_resident) {
            // At least 30, since other mail may lie there as well.
            EXPECT_GE(account.mail.Count(), 30);
        }
}

TEST_F(Home, AClockSetBackBringsNoGiftTwiceAndKeepsNoneBack) {
    const int period = User().m_Status.m_LoginPeriod;
    // Both expectations count from the same start: after the day back the period is unchanged, and
    // after the day forward it is one more. The second step undoes the shift of the last login but
    // moves the paid days back, which makes room for one gift.
    for (const auto& [days, gifts] : {std::pair(-1, 0), std::pair(1, 1)}) {
        NextMorning(days);
        Pass(2.5f);
        WaitForHome();
        EXPECT_EQ(User().m_Status.m_LoginPeriod, period + gifts);
    }
}

TEST_F(Home, ANightWithTheGameOpenLeadsToTheTitleAndCostsNothing) {
    const auto days = [&] {
        return server.Between(
            [&] { return server.Players().FindByDevice(Sys::Net()->GetDeviceUDID())->login_days.Count(); });
    };
    const auto won = [] { return User().m_AcvRecord._total_quest_clear; };
    // The first night passes at home, the second in a battle.
    for (const bool is_fighting : {false, true}) {
        const int days_before = days(), won_before = won();
        if (is_fighting) {
            Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, 1});
            // The battle must be running before the clock moves, so that midnight falls into it.
            ASSERT_TRUE(Wait([] { return Sys::Battle()->IsActive; }));
            // A day in seconds.
            g_ClockAhead += 86400;
            Win();
        } else {
            g_ClockAhead += 86400;
            Touch("受信箱");
            Touch("Close");
            WaitFor("日付が変わりました");
        }
        PressUntil("TOUCH TO START");
        Touch("TOUCH TO START");
        WaitForHome();
        EXPECT_EQ(days() - days_before, 1);
        // The flag counts as 0 or 1: the battle that went on past midnight is still added, and the
        // night at home adds none.
        EXPECT_EQ(won() - won_before, is_fighting);
    }
}

TEST_F(Home, WhatWaitsInTheMorningComesInItsOrder) {
    server.content.messages.push_back(Make<EntityManageMessage>());
    server.content.messages.back()->title = "夜のあいだに";
    EntityGemIncentive gems;
    gems._id = "night";
    gems.free_gem = 1;
    server.content.gem_gifts.push_back(Make<EntityGemIncentive>(gems));
    // Gives the account a reason for an invitation's thanks, for points of a gacha that is over
    // and for a pass that has run out.
    for (Account account : server.Players().Everyone()) {
        if (account.is_resident) continue;
        account.invited = 1;
        account.gacha_points["pickup_gacha_990"] = 5;
        account.pass_start = account.pass_start.AddDays(-8);
        server.Players().Store(account);
    }
    // Without these marks the news and the pop-up count as not yet seen.
    for (const char* mark : {"news_watched", "pop_watched"}) GamePreferences().Delete(mark);
    User().m_AcvRecord._untreated_score_list.emplace_back(200000);
    NextMorning();
    const std::vector<std::string> order{"灯祭りログイン",           "ログイン2日目報酬を獲得しました。",
                                         "開催が終わったキャラptを", "スコア到達報酬",
                                         "次から表示しない",         "不具合",
                                         "招待ありがとう！",         "夜のあいだに",
                                         "ジェムを受け取りました。", "ランタンパスの期限が切れました"};
    std::vector<std::string> came;
    // Looks around up to 600 times with 0.2 s between, and stops as soon as the way to the quests
    // is free.
    for (int i = 0; i < 600 && !Find("クエスト", true); ++i) {
        // A sign is noted when it first shows, so a window that stays for several rounds counts
        // once.
        for (const std::string& sign : order)
            if (Find(sign, true) && std::ranges::count(came, sign) == 0) came.push_back(sign);
        // One touch in a round, then a new look, so that the window behind it is seen before it is
        // closed as well.
        for (const char* way : {"OK", "閉じる", "Close"})
            if (Find(way, true)) {
                Touch(way);
                break;
            }
        Pass(0.2f);
    }
    // Compares the whole list, so a window that is missing fails as well as one that comes too
    // early.
    EXPECT_EQ(came, order);
}

TEST_F(Home, APresentIsTakenOnceThoughTheProgramEnds) {
    Touch("受信箱");
    WaitFor("ようこそ、キャンプへ");
    // The server fails while it is told that the present was taken; the gold is added
    // nevertheless.
    server.Break({"Incentives/updateStatus", [](WebResponse& answer) { answer.status = 500; }});
    const int gold = User().m_Status.m_Gold;
    Touch("まとめて受け取る");
    WaitFor("リトライ");  // the player's record is safe by now, but the server doesn't know
    EXPECT_EQ(User().m_Status.m_Gold, gold + 3000);
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    Touch("受信箱");
    // After the restart the box must be empty without the 3000 gold having been added again.
    WaitFor("プレゼントはありません");
    EXPECT_EQ(User().m_Status.m_Gold, gold + 3000);
}

TEST_F(Home, WhatWasPaidForComesOnceThoughTheProgramEnds) {
    constexpr const char* kOther = "who played here before";
    // A sale left open by another player on the same device; it must neither be given to this one
    // nor be closed.
    Device::Buy("gem_1", 120, kOther);
    const int gems = User().m_Status.m_Gem, paid = User().m_GemData.GetPayAmount();
    Touch("Shop");
    Touch("ジェム");
    Touch("¥ 320");
    // Set before the purchase is confirmed, so that the money is paid but the server's last step
    // fails. The receipt in the files is then what the next start can go on from.
    server.Break({"payments/buy_fin", [](WebResponse& answer) { answer.status = 500; }});
    Touch("購入する");
    WaitFor("購入エラーが発生しました");
    EXPECT_EQ(User().m_Status.m_Gem, gems);
    const auto receipts = [] { return Sys::LS()->GetFiles("receipts").size(); };
    EXPECT_TRUE(Wait([&] { return receipts() == 1; }));
    // The first start delivers the 30 gems and says so; the second must add nothing, so both
    // expect the same sums.
    for (int start = 0; start < 2; ++start) {
        Restart();
        Touch("TOUCH TO START");
        if (start == 0) WaitFor("購入が完了しました");
        WaitForHome();
        EXPECT_EQ(User().m_Status.m_Gem, gems + 30);
        EXPECT_EQ(User().m_GemData.GetPayAmount(), paid + 30);
    }
    EXPECT_EQ(receipts(), 0) << "the server has it";
    EXPECT_EQ(Device::OpenSales(User().m_UID).size(), 0);
    EXPECT_EQ(Device::OpenSales(kOther).size(), 1);
}

TEST_F(Home, ThePasswordForLeavingIsTheSameNextTime) {
    const auto look = [this] {
        for (const char* button : {"設定", "設定", "退会"}) Touch(button);
    };
    look();
    Touch("パスワードを発行する");
    WaitFor("コピー");
    // Another player's name is put in for a moment, and the note written below under it must not
    // replace this player's password. The own name has to be back before the restart.
    const std::string password = TextOf("Label_Password"), player = std::exchange(User().m_UID, "who plays here, too");
    KeepNoteText("delete_password", "another one");
    User().m_UID = player;
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    // This time no password is asked for: the old one has to be there already.
    look();
    WaitFor("コピー");
    EXPECT_EQ(TextOf("Label_Password"), password);
}

TEST_F(Home, ABeginnerIsLedThroughAndMayLeaveAtEachLesson) {
    using enum TUTORIAL_STATUS;
    // A function rather than a reference, so that the record is looked up anew after a restart.
    const auto lessons = []() -> UserTutorialData& { return User().m_TutorialData; };
    // Learns up to the given lesson, takes one more step into it, restarts, and expects the same
    // lesson again instead of the one after it.
    const auto leaveAt = [&](TUTORIAL_STATUS next) {
        if (!LearnUntil([&] { return lessons()._status == next; })) Stop(EnumText(next) + " doesn't come");
        Pass(2);
        Follow();  // the program ends in the middle, and the same lesson begins again
        Restart();
        Touch("TOUCH TO START");
        if (!Wait([] { return Sys::Scene()->GetCurrent() && Sys::Scene()->GetCurrent()->Name() == "SceneLabo"; }))
            Stop("no way home");
        EXPECT_EQ(lessons()._status, next);
    };
    lessons().SetStatus(AFTER_BATTLE);
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    for (const TUTORIAL_STATUS next : {FIRST_LABO, FIRST_GACHA, ARMS_EQUIP, FIRST_QUEST}) leaveAt(next);
    EXPECT_TRUE(EquippedAt(*User().m_AgentUnlockData.GetParam(AGENT_ID{1}), {ARMS_KIND::GUN, 0}));
    if (!LearnUntil([] { return Sys::Scene()->GetCurrent() && Sys::Scene()->GetCurrent()->Name() == "SceneQuest"; }))
        Stop("no quest");
    // The status is set by hand here, so it is saved by hand too: leaveAt restarts at once,
    // because the goal is already met.
    lessons().SetStatus(FIRST_ACHIEVEMENT);  // the map's lesson and the battle have walks of their own
    Sys::DataStore()->SaveUserGameData(true);
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    for (const TUTORIAL_STATUS next : {FIRST_ACHIEVEMENT, CLEARED}) leaveAt(next);
    // CLEARED isn't the end yet; something is still to be followed until IsEnd holds.
    if (!LearnUntil([&] { return lessons().IsEnd(); })) Stop("the lessons don't end");
    WaitForHome();

    // What is for newcomers begins at the server, also when it has heard nothing of this.
    server.Between([this] {
        Account player = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
        // Checks that the server had the flag, and takes it away in the same step. The next start
        // has to report it again.
        EXPECT_TRUE(std::exchange(player.is_tutorial_fin, false));
        server.Players().Store(player);
    });
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    EXPECT_TRUE(server.Players().FindByDevice(Sys::Net()->GetDeviceUDID())->is_tutorial_fin);
}

// Each lesson about what opens later is given once; one that was left in the middle comes again.
TEST_F(Home, WhatOpensLaterIsTaughtToItsEnd) {
    User().m_Inventory._arms->AddItem(3201, 1, true);
    User().m_AgentUnlockData.SetEvolutionUnlockLevel(1);
    User().m_QuestUnlockData.GetUnlockParam(1)._stage_progress = 9;
    using T = UserTutorialData;
    // A lesson is a flag of the record and the buttons that lead to it. The one about evolution
    // stands here twice on purpose: its flag is taken back for the second time, and the agent must
    // not grow again, as the last line checks.
    const std::pair<bool T::*, std::vector<const char*>> lessons[] = {
        {&T::_clear_agent_special, {"エージェント"}},     {&T::_clear_agent_stg, {"エージェント", "育成"}},
        {&T::_clear_agent_evo, {"エージェント", "育成"}}, {&T::_clear_agent_evo, {"エージェント", "育成"}},
        {&T::_clear_arms_stg, {"武具", "Row", "強化"}},   {&T::_clear_arms_sell, {"武具", "Label_Part"}},
        {&T::_clear_weekly_ranking, {"Ranking"}}};
    for (const auto& [taught, way] : lessons) {
        SCOPED_TRACE(way.back());
        T& progress = User().m_TutorialData;
        progress.*taught = false;
        // The first round leaves in the middle, the second learns to the end.
        for (const bool leaves : {true, false}) {
            for (const char* button : way) {
                Touch(button);
                Pass(1);
                if (Shows("が仲間になりました")) Touch("OK");  // since the last look
            }
            Pass(1);
            EXPECT_FALSE(progress.IsEnd());
            if (!leaves && !LearnUntil([&] { return progress.IsEnd(); })) Stop("the lesson doesn't end");
            // Left in the middle, the flag must still be false; learned to the end, it must be
            // true.
            EXPECT_NE(progress.*taught, leaves);
            Sys::Scene()->ReqJumpAsync("SceneLabo", true);
            Pass(2);
            WaitForHome();
            // Holds after leaving too, though the flag is still false then: IsEnd tells whether a
            // lesson is going on, not whether all have been given.
            EXPECT_TRUE(progress.IsEnd());
        }
    }
    EXPECT_EQ(User().m_AgentUnlockData.GetParam(AGENT_ID{1})->_grow, 1) << "once, however often she tells of it";
}

}  // namespace
}  // namespace zel
