// What changes hands between the player and somebody else does so once. The game ends at every step of it, file by file
// and request by request, with the server there and away; it starts again, at once or a day later, and both sides hold
// what they held before or what they agreed on, never anything in between.
#include <gmock/gmock.h>

#include "battle/records/player_param.h"
#include "data/actions/quests.h"
#include "data/defs/enums/quest.h"
#include "data/defs/reward.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/device/store.h"
#include "engine/net/plug.h"
#include "engine/net/preferences.h"
#include "engine/record/test_clock.h"
#include "net/records/account.h"
#include "player.h"

namespace zel {
namespace {

// Runs one exchange again and again, cutting the game off one step later each time, and compares
// what both sides hold before and after. A test fills a HandOver and passes it to TryEachStep,
// which prepares, saves, lets EndsAt run the act, starts the game anew and reads what is held. The
// cut comes through Frame: once Plug reports that it is pulled, Ended flies out of whatever the
// act was waiting for. What the device holds is read through User(), what the server holds through
// OnServer, so a change that reached one side alone shows up as a mixed result.
class Once : public Player {
  protected:
    using Held = std::vector<int>;
    // prepare runs before every try, so it has to bring back whatever the last try used up. held
    // is read once after prepare and once after the new start, and change is what a completed
    // exchange adds to it, entry by entry.
    struct HandOver {
        std::function<void()> prepare;  // up to the touch that counts
        std::function<void()> act;
        std::function<void()> finish;  // what the player would do after a new start
        std::function<Held()> held;
        Held change;
        bool is_sure = false;        // it had begun before, and comes about in any case
        bool is_of_the_day = false;  // a new day would change what is held
    };
    // It doesn't derive from std::runtime_error, so EndsAt can tell a cut from a game that got
    // stuck.
    struct Ended {};

    void SetUp() override {
        // A month is longer than all steps of a test.
        const DateTime now = DateTime::LocalNow(), next = now.AddDays(32);
        // Moves the clock to the first day of a later month before the game starts. On 20 March,
        // 32 days ahead is 21 April, and going back 20 days gives 1 April at the same time of day.
        // The days that TryEachStep adds then start from the beginning of a month.
        g_ClockAhead += next.AddDays(1 - next.Split().day).SecondsSince(now);
        Player::SetUp();
        GoHome();
    }
    void TearDown() override {
        // An exception that EndsAt doesn't catch skips its own reset, and the limit would then cut
        // into the clearing up as well.
        Plug::left = -1;
        Player::TearDown();
    }
    void Frame() override {
        Player::Frame();
        // The check follows the frame, so the work of that frame is done before the cut. An act
        // can be cut only where it lets frames pass.
        if (Plug::IsPulled()) throw Ended();
    }

    void TryEachStep(const HandOver& what) {
        // A bound for the first round alone, where the number of steps isn't known yet.
        int steps = 1000;
        for (const bool is_away : {false, true}) {
            bool is_ended = true;
            for (int step = 1; is_ended && step <= steps; ++step) {
                SCOPED_TRACE(fmt::format("after {} steps, the server {}", step, is_away ? "away" : "there"));
                what.prepare();
                // What prepare did must be on file before the cut, or the new start would load an
                // older state and the comparison with before would mean nothing.
                Save();
                const Held before = what.held();
                // The server falls silent after prepare, which still needs its answers, and is
                // mended before the new start, so that the player comes back to a server that
                // talks.
                if (is_away) server.Break({"", [](WebResponse& answer) { answer.silent = true; }, -1});
                is_ended = EndsAt(step, what.act, is_away);
                server.Mend();
                // Even steps come back a day later, odd ones at once. Both kinds of return are
                // thus covered without running each step twice.
                if (step % 2 == 0 && !what.is_of_the_day) g_ClockAhead += 86400;
                Start("SceneTitle");
                Touch("TOUCH TO START");
                Rest();
                if (what.finish) what.finish();
                Save();
                Held after = before;
                // change needs as many entries as held gives, since the index runs over held. With
                // {500, 1} before and a change of {100, -1}, the result is {600, 0}. The vectors
                // are compared whole, so {600, 1} or {500, 0} fails.
                for (std::size_t i = 0; i < after.size(); ++i) after[i] += what.change[i];
                // An act that got through with the server there must have had its effect. One that
                // was cut, or had no answers, may have gone either way, unless is_sure demands the
                // outcome.
                const bool is_done = what.is_sure || (!is_ended && !is_away);
                if (is_done)
                    ASSERT_EQ(what.held(), after);
                else
                    ASSERT_THAT(what.held(), testing::AnyOf(before, after));
                // If the act gets through at step 12 with the server there, the round without it
                // tries 12 steps at the most.
                if (!is_ended) steps = step;  // without answers the game asks for ever
            }
        }
    }
    // False when it was over before.
    bool EndsAt(int step, const std::function<void()>& act, bool is_away) {
        bool is_ended = false;
        Plug::left = step;
        try {
            act();
        } catch (const Ended&) {
            is_ended = true;
        } catch (const std::runtime_error& trouble) {  // without the server it goes no further
            // Getting stuck is expected while the server is away. With the server there it fails
            // the test, but the new start and the comparison still follow.
            EXPECT_TRUE(is_away) << trouble.what();
        }
        // The limit stays at zero while the game ends and its preferences are forgotten, also when
        // the act got through. Then -1 lifts it, so that the new start and the next prepare run
        // without a cut.
        Plug::left = 0;
        End();
        ForgetPreferences();
        Plug::left = -1;
        return is_ended;
    }
    void Save() {
        Sys::DataStore()->SaveUserGameData(true);
        if (!Wait([] { return Sys::DataStore()->IsSaveCompleted(); })) Stop("nothing is saved");
    }
    // Past all that is told, until the player can choose what to do.
    void Rest() {
        // One frame without a free button sets this back to zero, so a menu that shows briefly
        // between two windows doesn't count as rest.
        float quiet = 0;
        for (float left = 180; left > 0 && quiet < 0.6f; left -= Clock::Nominal()) {
            Frame();
            const bool is_free = Find("クエスト", true) || Find("出撃準備", true) || Find("バトル開始", true);
            quiet = is_free ? quiet + Clock::Nominal() : 0;
            if (is_free) continue;
            for (const char* way : {"OK", "閉じる", "あとで", "Close", "SKIP", "次へ", "いいえ"})
                if (Find(way, true)) {
                    Touch(way);
                    // One touch a frame is enough: the window may be gone after it, so the search
                    // begins again from the first word.
                    break;
                }
        }
        if (quiet < 0.6f) Stop("nothing can be chosen");
    }
    void GoTo(const ToQuest& place, const std::string& sign) {
        Sys::Scene()->Jump("SceneQuest", place);
        PlayUntil([&] { return Find(sign, true).has_value(); });
    }
    static void Win() {
        // Marks the quest as cleared and sends the turn straight to the check of the result, so
        // the usual end of a battle runs without a fight.
        Setting().m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEARED_BACK;
        Turn().SetState(BTL_TURN_STATE::RESULT_CHECK);
    }

    template <class F>
    auto OnServer(F&& work) {
        return server.Between([&] {
            // The work gets its own Account object. If it returns nothing, that object is stored
            // afterwards; if it returns a value, nothing is stored, so use that form for reading.
            Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
            if constexpr (std::is_void_v<decltype(work(account))>) {
                work(account);
                server.Players().Store(account);
            } else {
                return work(account);
            }
        });
    }
    int Mails(const std::string& title) {
        return OnServer([&](const Account& account) {
            return static_cast<int>(
                std::ranges::count_if(account.mail, [&](const auto& mail) { return mail->title == title; }));
        });
    }
    void OpenMail() {
        Touch("受信箱");
        Wait([&] { return Find("プレゼントはありません", false) || Find("受け取る", true); }, 10);
    }
    static UserGameData& User() { return CurrentPlayer(); }
    // What came along with new arms doesn't count.
    int NewArms() const { return std::min(User().m_Inventory._arms->Count() - m_Arms, 1); }
    // Has to be taken anew in prepare. Otherwise the arms of earlier tries would make NewArms give
    // 1 before the act has begun.
    int m_Arms = 0;
};

TEST_F(Once, Gifts) {
    const std::string title = "一度だけ";
    HandOver gift;
    gift.prepare = [&] {
        OnServer([&](Account& account) {
            account.mail.clear();
            EntityIncentive one;
            one.title = title;
            one.kind = static_cast<int>(INCENTIVE_KIND::GOLD);
            one.count = 100;
            account.Post(one);
        });
        OpenMail();
    };
    gift.act = [&] {
        Touch("まとめて受け取る");
        Touch("OK");
    };
    // Opening the box again lets the game settle a gift that was paid out here while the server
    // still held it. Left as it is, that would be 100 gold more and the mail still there, which
    // matches neither side.
    gift.finish = [&] {
        OpenMail();
        Touch("Close");
        Rest();
    };
    gift.held = [&] { return Held{User().m_Status.m_Gold, Mails(title)}; };
    gift.change = {100, -1};
    TryEachStep(gift);
}

TEST_F(Once, GiftsThatComeBackWithAnOlderFile) {
    const auto mails = OnServer([](const Account& account) { return account.mail; });
    OpenMail();
    Touch("まとめて受け取る");
    Touch("OK");
    Touch("Close");
    const int gold = User().m_Status.m_Gold;
    // Puts the mails that were just taken back on the server, as if it had returned to an older
    // file. They must vanish there without paying a second time.
    OnServer([&](Account& account) { account.mail = mails; });
    OpenMail();
    const auto left = [&] { return OnServer([](const Account& account) { return account.mail.Count(); }); };
    EXPECT_TRUE(Wait([&] { return left() == 0; }, 10)) << "nobody tells the server";
    WaitFor("プレゼントはありません");
    EXPECT_EQ(User().m_Status.m_Gold, gold);
}

TEST_F(Once, WhatHadNoRoomHere) {
    const std::string title = "持ちきれない";
    HandOver drop;
    drop.prepare = [&] {
        OnServer([](Account& account) { account.mail.clear(); });
        // The gift lies in the box on the device and not on the server. Opening the mail is what
        // moves it over, so one side loses an entry and the other gains one.
        User().m_MailBoxData._receive->AddItem({INCENTIVE_KIND::GOLD, 0, 50, title, 0, 0});
    };
    drop.act = [&] { OpenMail(); };
    drop.finish = [&] {
        OpenMail();
        Touch("Close");
        Rest();
    };
    drop.held = [&] { return Held{User().m_MailBoxData._receive->Count(), Mails(title)}; };
    drop.change = {-1, 1};
    // The gift was in the box before the act, so it has to arrive even after a cut or without
    // answers; finish opens the mail again for that.
    drop.is_sure = true;
    TryEachStep(drop);
}

TEST_F(Once, Purchases) {
    HandOver gems;
    gems.prepare = [&] {
        // Fills the purse for each try and flushes it, since EndsAt forgets the preferences before
        // the new start.
        DevicePreferences().SetInt("play_money", Device::kMostPlayMoney);
        DevicePreferences().Flush();
        Touch("Shop");
        Touch("ジェム");
        Touch("¥ 320");
    };
    gems.act = [&] {
        Touch("購入する");
        WaitFor("購入が完了しました");
        Touch("OK");
    };
    // The money left is negated, so spending 320 counts as +320 beside the 30 gems.
    gems.held = [] { return Held{User().m_Status.m_Gem, -Device::PlayMoneyLeft()}; };
    gems.change = {30, 320};
    TryEachStep(gems);
}

TEST_F(Once, Draws) {
    HandOver draw;
    draw.prepare = [&] {
        User().AddGem(300, false);
        m_Arms = User().m_Inventory._arms->Count();
        Touch("ガチャ");
        Touch("灯祭りガチャ");
        Touch("1回ガチャ");
    };
    draw.act = [&] {
        Touch("引く");
        PlayUntil([&] { return Shows("ガチャ結果"); });
    };
    draw.held = [&] {
        // The points are read from the server's account, so a draw that took gems here but wasn't
        // counted there is caught.
        const int counted = OnServer([](const Account& account) { return account.gacha_points.Get("fair_lantern_1"); });
        return Held{User().m_Status.m_Gem, NewArms(), counted};
    };
    draw.change = {-300, 1, 1};
    TryEachStep(draw);
}

TEST_F(Once, PointsForArms) {
    HandOver exchange;
    exchange.prepare = [&] {
        OnServer([](Account& account) { account.gacha_points["fair_lantern_1"] = 450; });
        const auto points = Make<EntityGachaPoint>();
        points->point = 450;
        // Device and server both start from 450 points. The exchange must leave 250 on the server
        // and one new piece of arms here.
        Sys::DataStore()->m_GachaPoint["fair_lantern_1"] = points;
        m_Arms = User().m_Inventory._arms->Count();
        Rest();
        for (const char* button : {"ガチャ", "灯祭りガチャ", "pt交換", "交換"}) Touch(button);
    };
    exchange.act = [&] {
        Touch("交換する");
        WaitFor("交換完了");
    };
    exchange.held = [&] {
        return Held{OnServer([](const Account& account) { return account.gacha_points.Get("fair_lantern_1"); }),
                    NewArms()};
    };
    exchange.change = {-200, 1};
    TryEachStep(exchange);
}

TEST_F(Once, Victories) {
    const auto end = [&] {
        Win();
        PlayUntil([&] { return Find("出撃準備", true).has_value(); });
    };
    HandOver battle;
    battle.prepare = [&] {
        OnServer([](Account& account) { account.battles.clear(); });
        Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, 1});
        if (!Wait([] { return IsInBattle(); })) Stop("no battle");
        WaitForTurn();
    };
    battle.act = end;
    battle.finish = [&] {
        // A victory that is already settled needs nothing more. Otherwise the battle is taken up
        // and won now, and it must still count once, here and on the server.
        if (!Sys::Battle()->HasOpenBattle()) return;
        Sys::Scene()->Jump("SceneQuest", ToQuest{.takes_up_battle = true});
        if (!Wait([] { return IsInBattle(); })) Stop("the battle isn't taken up");
        WaitForTurn();
        end();
    };
    battle.held = [&] {
        const int told = OnServer([](const Account& account) { return account.battles.Count(); });
        return Held{User().m_AcvRecord._total_quest_clear, told};
    };
    battle.change = {1, 1};
    // The battle was begun in prepare, so a cut may delay the victory but mustn't lose or double
    // it.
    battle.is_sure = true;
    TryEachStep(battle);
}

// Whoever has paid to stand up again does so, if need be after the next fall.
TEST_F(Once, StandingUp) {
    const auto fall = [] {
        for (const Ptr<PlayerParam>& agent : Setting().m_SetPlParams) agent->_hp = 0;
        Turn().SetState(BTL_TURN_STATE::RESULT_CHECK);
    };
    const auto has_risen = [] { return Setting().m_RestContinueUseGemCnt == 0; };
    // Set back in prepare and decided in finish. Gems gone with this still at 0 means that
    // somebody paid and didn't stand up, and that fails.
    int risen = 0;
    HandOver rise;
    rise.prepare = [&] {
        risen = 0;
        User().AddGem(50, false);
        if (Sys::Battle()->HasOpenBattle()) Sys::Battle()->DropOpenBattle();
        // finish leaves the player inside the battle it took up, so the next try has to get back
        // to the map first.
        if (IsInBattle()) {
            Sys::Scene()->Jump("SceneQuest", ToQuest());
            Wait([] { return !IsInBattle(); });
            PlayUntil([] { return Find("出撃準備", true).has_value(); });
        }
        Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, 1});
        if (!Wait([] { return IsInBattle(); })) Stop("no battle");
        WaitForTurn();
    };
    rise.act = [&] {
        fall();
        Touch("続ける");
        Touch("ジェム");
        Touch("もういちど、灯をともせ");
        WaitForTurn();
    };
    rise.finish = [&] {
        Sys::Scene()->Jump("SceneQuest", ToQuest{.takes_up_battle = true});
        if (!Wait([] { return IsInBattle(); })) Stop("the battle isn't taken up");
        WaitForTurn();
        // If the payment went through before the cut, this second fall should raise the agents
        // without another touch. If nothing was paid, the wait runs out and risen stays 0.
        if (!has_risen()) fall();
        risen = Wait(has_risen, 10);
    };
    rise.held = [&] { return Held{User().m_Status.m_Gem, risen}; };
    rise.change = {-50, 1};
    TryEachStep(rise);
}

TEST_F(Once, Departures) {
    constexpr int kStage = 2;
    QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
    way.SetUnlock();
    way._stage_progress = 3;
    const int cost = ApCost({kStage});
    // With a cost of zero, a departure that wasn't paid for would look like one that was.
    ASSERT_GT(cost, 0);
    HandOver departure;
    departure.prepare = [&] {
        if (Sys::Battle()->HasOpenBattle()) Sys::Battle()->DropOpenBattle();
        User().AddAp(10, false);
        GoTo({.page = QUEST_MODE::SELECT_AGENT, .stage_id = kStage}, "バトル開始");
    };
    departure.act = [&] {
        Touch("バトル開始");
        if (!Wait([] { return IsInBattle(); }, 30)) Stop("no battle");
        WaitForTurn();
    };
    departure.held = [] {
        const UserStatusData& status = User().m_Status;
        // Both stores of AP are added up, so it doesn't matter which of them the cost is taken
        // from.
        return Held{status.m_AP + status.m_OverAP, Sys::Battle()->HasOpenBattle()};
    };
    departure.change = {-cost, 1};
    departure.is_of_the_day = true;
    TryEachStep(departure);
}

TEST_F(Once, Skips) {
    QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
    way.SetUnlock();
    way._stage_progress = 3;
    User().m_QuestUnlockData.SetChallengeClear(1, {true, true, true}, false, false);
    const auto tickets = [] { return User().m_Inventory._material->GetAmount(QuestDef::SKIP_TICKET); };
    HandOver skip;
    skip.prepare = [&] {
        // Each try brings its own ticket and AP, so a skip that went through earlier doesn't leave
        // the next one without.
        User().m_Inventory._material->AddItem(QuestDef::SKIP_TICKET, 1);
        User().AddAp(10, false);
        GoTo({.page = QUEST_MODE::SELECT_AGENT, .stage_id = 1}, "スキップ");
    };
    skip.act = [&] {
        Touch("スキップ");
        Touch("使用する");
        PlayUntil([&] { return Find("もう一度スキップ", true).has_value(); });
    };
    skip.finish = [&] {  // it goes on by itself
        // A skip that had begun leaves an open battle, which must be over before tickets and
        // victories are compared.
        PlayUntil([] { return !Sys::Battle()->HasOpenBattle(); });
        Rest();
    };
    skip.held = [&] { return Held{tickets(), User().m_AcvRecord._total_quest_clear}; };
    skip.change = {-1, 1};
    TryEachStep(skip);
}

}  // namespace
}  // namespace zel
