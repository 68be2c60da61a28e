// Big bosses at the server: who may begin, join, choose and end a battle, and what its end brings to whom.
#include <gmock/gmock.h>

#include "../../server/boss_battles.h"
#include "../../server/boss_stages.h"
#include "../../server/bosses.h"
#include "data/defs/enemy_id.h"
#include "engine/record/test_clock.h"
#include "net/messages/battle.h"
#include "net/messages/big_boss.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/sent.h"
#include "online_test.h"

namespace zel {

namespace {

// Plays big boss battles at the server through the client's own requests. Two registered players,
// ソラ and ボブ, share one net object; the name in the login-udid header says who speaks. A battle
// goes from Begin through Call and Join to Strike and Result, or ends when its finder leaves.
// Accounts, saves, kept battles and content are changed inside server.Between, and tests that move
// the global g_ClockAhead put it back to 0.
constexpr int kTogether = 3020201, kNest = 3010101;

class BossesTest : public OnlineTest {
  protected:
    void SetUp() override {
        OnlineTest::SetUp();
        for (const char* name : {"ソラ", "ボブ"}) {
            // Each name is also the device id, which is why FindByDevice(name) finds the account
            // that register has just made.
            Ask(Texts{}, "Games", "register", name);
            server.Between([&] {
                Account player = *server.Players().FindByDevice(name);
                player.nickname = name;
                server.Players().Store(player);
            });
        }
    }
    std::string Ask(const SysNet::Client& client, const std::string& name) {
        client->Headers.Set("login-udid", name);
        Send(client);
        return client->WWWText;
    }
    std::string Ask(const Texts& data, const char* controller, const char* action, const std::string& name) {
        return Ask(net->CreateGameRequest(data, controller, action), name);
    }
    // An answer that can't be parsed becomes a default Answer, so Begin and Join give null when
    // the server says no.
    template <class Answer>
    Answer Ask(const JsonReqBase& message, const std::string& name = "ソラ") {
        const SysNet::Client client = net->CreateGameRequest(message);
        Ask(client, name);
        return SysNet::ParseJSON<Answer>(*client).value_or(Answer());
    }
    Ptr<EntityBigBossData> Begin(int stage, int lv = 1, const std::string& name = "ソラ", bool is_skip = false) {
        const JsonReqSetBigBossMyEntry entry(0, stage, false, false, ENEMY_ID::KARASU, lv, 1, 5, "", false, is_skip);
        return Ask<JsonResSetBigBossMyEntry>(entry, name).entryMyBattle;
    }
    Ptr<EntityBigBossData> Join(const std::string& id, const std::string& name) {
        return Ask<JsonResSetBigBossRescueEntry>(JsonReqSetBigBossRescueEntry(id), name).entryRescueBattle;
    }
    void Strike(const std::string& id, int dmg, const std::string& name, float score_bonus = 1) {
        // The damage doubles as the turn's ticks. Two equal blows by one player in one battle
        // would pass for one turn played twice and count once, so tests use different amounts.
        Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = dmg, .ticks = dmg}}, score_bonus), name);
    }
    // In a turn that began so many seconds from now.
    void StrikeSince(const std::string& id, int dmg, const std::string& name, double seconds) {
        // LocalNow follows g_ClockAhead: with the clock 3700 seconds ahead, a turn at -200 began
        // 3500 seconds after the real present.
        const DateTime turn = DateTime::LocalNow().AddSeconds(seconds);
        Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = dmg, .ticks = turn.ticks}}, 1), name);
    }
    int Dealt(const std::string& id, const std::string& name) {
        return Ask<JsonResGetBigBossBattleFromId>(JsonReqGetBigBossBattleFromId(id, 0, false), name)
            .getBigBossBattle->battle_data->dmg;
    }
    // Asks as ソラ, who finds the battles that these tests call for; each flag opens the call to one
    // circle of players.
    bool Call(const std::string& id, bool friends, bool team, bool others) {
        const JsonReqRequestBigBossRescue call(id, friends, team, others);
        return Ask<JsonResRequestBigBossRescue>(call).requestBigBossRescue == "OK";
    }
    Ptr<EntityBigBossResult> Result(const std::string& id, const std::string& name) {
        return Ask<JsonResGetBigBossResult>(JsonReqGetBigBossResult(id), name).getResult;
    }
    List<Ptr<EntityBigBossData>> Calls(const std::string& name) {
        return Ask<JsonResGetBigBossRescueList>(JsonReqGetBigBossRescueList(), name).getRescueList->battle_list;
    }
    void SendResidentsAway() {
        // The accounts and the list in the content both go, so that calls and rewards come from
        // the two players alone.
        server.Between([&] {
            for (const Account& other : server.Players().Everyone())
                if (other.is_resident) server.Players().Remove(other);
            server.content.residents.clear();
        });
    }
};

TEST_F(BossesTest, TheTablesSayWhoWaitsThere) {
    const auto battle = Begin(kTogether, 99999);  // whatever the message says
    ASSERT_TRUE(battle);
    EXPECT_EQ(battle->lv, 15);
    EXPECT_GT(battle->hp, 1000);
    EXPECT_EQ(battle->hp, battle->hp_max);
    EXPECT_TRUE(battle->last_log_id.empty()) << "it is new until somebody strikes";
    EXPECT_EQ(Begin(kTogether)->battle_id, battle->battle_id) << "the one that goes on";
    EXPECT_FALSE(Begin(1)) << "no big boss lives there";
    server.Between([&] {
        // The save is replaced by one without areas: kNest + 5 is closed then, while kNest needs
        // nothing before it.
        server.Players().StoreSave(*server.Players().FindByDevice("ソラ"),
                                   R"({"m_UID":"a","m_QuestUnlockData":{"_areas":[]}})");
    });
    EXPECT_FALSE(Begin(kNest + 5)) << "not open yet";
    EXPECT_TRUE(Begin(kNest));
    server.Between([&] {
        // The event's id, 301, is also how the number of kNest begins. With the turns cleared and
        // the end date in the past nothing keeps it on, and not even the battle begun above is
        // given back.
        server.content.calendar.turns.clear();
        for (const auto& event : server.content.events.events)
            if (event->event_id == 301) event->end_date = Now().AddDays(-1);
    });
    EXPECT_FALSE(Begin(kNest)) << "its event is over";
}

TEST_F(BossesTest, NobodyStrikesWithoutEnd) {
    const std::string id = Begin(kTogether)->battle_id;
    List<EntityBigBossAddDmg> blows;
    for (int i = 1; i <= 10'000; ++i) blows.push_back({.dmg = 1, .ticks = i});
    const auto counted = [&] { return Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, blows, 1)).updateAddDmg; };
    const auto kept = [&] {
        const Ptr<const BossBattle> battle = server.Players().ReadAll<BossBattle>("boss").front();
        return std::max(battle->blows.size(), battle->log.size());
    };
    EXPECT_EQ(counted().size(), blows.size());
    const std::size_t most = kept();
    // Ticks 1 to 10'000 become 5001 to 15'000: half are known, half new. All are answered, but
    // what the battle keeps doesn't grow.
    for (EntityBigBossAddDmg& blow : blows) blow.ticks += 5000;
    EXPECT_EQ(counted().size(), blows.size());
    EXPECT_EQ(kept(), most) << "of the newest ones";
    // One more than 10'000 is too many for a single message, and then none of it is answered.
    blows.push_back(blows[0]);
    EXPECT_TRUE(counted().empty());
}

TEST_F(BossesTest, WhoeverIsCalledMayComeAndEverybodyIsRewardedForTheirPart) {
    SendResidentsAway();
    const std::string id = Begin(kTogether)->battle_id;
    EXPECT_FALSE(Join(id, "ボブ"));
    EXPECT_TRUE(Call(id, true, false, false));
    EXPECT_FALSE(Join(id, "ボブ")) << "he is no friend";
    EXPECT_TRUE(Call(id, false, false, true));
    ASSERT_EQ(Calls("ボブ").size(), 1u);
    const auto joined = Join(id, "ボブ");
    ASSERT_TRUE(joined);
    Strike(id, 100, "ソラ");
    EXPECT_EQ(Ask<JsonResBigBossResultComplete>(JsonReqBigBossResultComplete(id)).resultComplete, "") << "it goes on";
    // A blow of hp_max is more than what 100 has left over, so the boss falls for sure, and his
    // share is greater than hers.
    Strike(id, joined->hp_max, "ボブ");

    const auto reasons = [](const EntityBigBossResult& result) {
        List<int> types;
        for (const auto& reward : result.get_incentive) types.push_back(reward->type);
        return types;
    };
    const auto hers = Result(id, "ソラ"), his = Result(id, "ボブ");
    EXPECT_THAT(reasons(*hers), testing::ElementsAre(0, 2, 4));  // found it, took part, second best
    EXPECT_THAT(reasons(*his), testing::ElementsAre(2, 3, 6));   // took part, best, great damage
    EXPECT_EQ(his->mvp_1->nickname, "ボブ");
    EXPECT_GT(his->score_data->current_score, 0);
    EXPECT_EQ(Result(id, "ボブ")->score_data->current_score, his->score_data->current_score) << "counted once";
    EXPECT_EQ(his->battle_data->score, his->score_data->current_score) << "as the week has it";
    EXPECT_EQ(Ask<JsonResBigBossResultComplete>(JsonReqBigBossResultComplete(id)).resultComplete, "success");
    EXPECT_TRUE(Result(id, "ソラ")->is_viewed);
}

// The answer was lost, or the battle taken up again from the same turn.
TEST_F(BossesTest, ATurnThatIsPlayedAgainCountsOnce) {
    SendResidentsAway();
    const std::string id = Begin(kTogether)->battle_id;
    // The highest amount for a turn stands: 100, again 100, then 160 adds the missing 60, and 90
    // takes nothing away.
    const auto dealt = [&](int dmg, int turn = 7) {
        Ask<JsonResBattleBigBossAddDmg>(SendBigBossDmg(id, {{.dmg = dmg, .ticks = turn}}, 1));
        return Dealt(id, "ソラ");
    };
    EXPECT_EQ(dealt(100), 100);
    EXPECT_EQ(dealt(100), 100);
    EXPECT_EQ(dealt(160), 160) << "it went better this time";
    EXPECT_EQ(dealt(90), 160);

    server.Between([&] {
        BossBattle older = *server.Players().ReadAll<BossBattle>("boss").front();
        // Turn 6 is marked as counted without its amount. The first repeat, 100, just says how
        // much that was and adds nothing; 130 then adds 30, so 160 becomes 190.
        older.counted = {fmt::format("{}:6", older.data.user_id)};
        server.Players().Store("boss", id, ToJson(older));
    });
    EXPECT_EQ(dealt(100, 6), 160) << "it was counted before anybody kept how much";
    EXPECT_EQ(dealt(130, 6), 190);
}

TEST_F(BossesTest, ABlowCountsWhenItsTurnBeganInTime) {
    SendResidentsAway();
    const auto begin = [&] {
        // Begin gives back a battle that still goes on, so each of these has to have ended before
        // the next one is begun.
        const auto battle = Begin(kTogether);
        Call(battle->battle_id, false, false, true);
        Join(battle->battle_id, "ボブ");
        return *battle;
    };
    const auto fallen = begin();
    const std::string& id = fallen.battle_id;
    // The first blow leaves one point and the second, in a turn that begins now, takes it. That
    // turn is the fall against which the later ones are measured.
    StrikeSince(id, fallen.hp_max - 1, "ソラ", -9);
    StrikeSince(id, 1, "ソラ", 0);
    StrikeSince(id, 300, "ボブ", 60);
    EXPECT_EQ(Dealt(id, "ボブ"), 0) << "it lay there already";
    // These turns began before the fall but are heard of after it. No damage is left to share, so
    // ボブ gets a single point, still one after his second blow, and ソラ keeps the full hp_max.
    for (const double turn : {-60, -30}) {
        StrikeSince(id, 300, "ボブ", turn);
        StrikeSince(id, 300, "ソラ", turn);
        EXPECT_EQ(Dealt(id, "ボブ"), 1) << "he took part";
        EXPECT_EQ(Dealt(id, "ソラ"), fallen.hp_max) << "nobody loses what they have been told";
    }
    EXPECT_FALSE(Result(id, "ボブ")->get_incentive.empty());

    // The server was away until after the hour.
    for (const bool is_seen : {false, true}) {
        const auto gone = begin();
        // The battle lasts 3600 seconds. At 3700 a turn 10 seconds ago began at 3690, too late;
        // one 200 seconds ago began at 3500 and still counts, unless the finder has asked for the
        // result before: then it stays OVER.
        g_ClockAhead = 3700;
        StrikeSince(gone.battle_id, gone.hp_max, "ボブ", -10);
        EXPECT_EQ(Dealt(gone.battle_id, "ボブ"), 0) << "its turn began too late";
        if (is_seen) Result(gone.battle_id, "ソラ");
        StrikeSince(gone.battle_id, gone.hp_max, "ボブ", -200);
        EXPECT_EQ(Result(gone.battle_id, "ソラ")->battle_data->status, is_seen ? OVER : BEATEN);
        g_ClockAhead = 0;
    }
}

TEST_F(BossesTest, ThePartysBonusCountsForTheScoreOfAFallenOne) {
    SendResidentsAway();
    // The bonus comes with a blow of 1 and the fall with a bonus of 1, so the greater one has to
    // be remembered through the battle. 3 triples the score, 0 counts as 1, and a billion gives
    // ten times at most.
    const auto score_with = [&](float bonus) {
        const auto battle = Begin(kTogether);
        Strike(battle->battle_id, 1, "ソラ", bonus);
        Strike(battle->battle_id, battle->hp_max, "ソラ");  // with a party that promises less
        return Result(battle->battle_id, "ソラ")->battle_data->score;
    };
    const int plain = score_with(1);
    EXPECT_GT(plain, 0);
    EXPECT_EQ(score_with(3), 3 * plain);
    EXPECT_EQ(score_with(0), plain);
    EXPECT_LE(score_with(1e9f), 10 * plain);
}

// The last levels open one by one; what waits behind another event's stage needs that one.
TEST_F(BossesTest, OnlyOpenStagesAreFought) {
    server.Between([&] { server.content.calendar.turns = {{301}, {101}}; });
    const auto begins = [&](const char* quests, int stage) {
        server.Between([&] {
            server.Players().StoreSave(*server.Players().FindByDevice("ソラ"),
                                       fmt::format(R"({{"m_UID":"a","m_QuestUnlockData":{{"_areas":[{}]}}}})", quests));
        });
        const auto battle = Begin(stage);
        // Ends the battle again, so that the next question doesn't meet one that goes on.
        if (battle) Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(battle->battle_id));
        return battle != nullptr;
    };
    // Stage 3010240 is area 30102 with 40 behind it. Progress 40 opens it; 41 needs _extreme 1 as
    // well, and 42 stays closed at that. 1110101 opens with progress 5 in area 10102, or with 16
    // in _sub_first_bits, which is 1 << 4, the fifth bit.
    constexpr const char *kBranches = R"({"_area_id":30102,"_stage_progress":40})",
                         *kFirst = R"({"_area_id":30102,"_stage_progress":40,"_extreme":1})",
                         *kWords = R"({"_area_id":10102,"_stage_progress":4})",
                         *kAllWords = R"({"_area_id":10102,"_stage_progress":5})",
                         *kWordsAgain = R"({"_area_id":10102,"_sub_first_bits":16})";  // in a later run
    EXPECT_TRUE(begins(kBranches, 3010240));
    EXPECT_FALSE(begins(kBranches, 3010241));
    EXPECT_TRUE(begins(kFirst, 3010241));
    EXPECT_FALSE(begins(kFirst, 3010242));
    EXPECT_FALSE(begins(kWords, 1110101));
    EXPECT_TRUE(begins(kAllWords, 1110101));
    EXPECT_TRUE(begins(kWordsAgain, 1110101));
}

TEST_F(BossesTest, HelpersLeaveAndTheFinderEndsIt) {
    SendResidentsAway();
    const std::string id = Begin(kTogether)->battle_id;
    Call(id, false, false, true);
    Join(id, "ボブ");
    // Helper and finder send the same request: from ボブ it leaves the status at 0, from ソラ it sets
    // 2.
    const auto leave = [&](const char* name) {
        return Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), name).resetBigBossBattle;
    };
    const auto status = [&] {
        return Ask<JsonResGetBigBossBattleFromId>(JsonReqGetBigBossBattleFromId(id, 0, false))
            .getBigBossBattle->battle_data->status;
    };
    EXPECT_EQ(leave("ボブ"), "OK");
    EXPECT_EQ(status(), 0);
    EXPECT_EQ(leave("ソラ"), "OK");
    EXPECT_EQ(status(), 2);
}

TEST_F(BossesTest, WhoHasStruckAndLeftIsRewardedWhenItFalls) {
    SendResidentsAway();
    const auto battle = Begin(kTogether);
    const std::string& id = battle->battle_id;
    Call(id, false, false, true);
    Join(id, "ボブ");
    Strike(id, battle->hp_max / 2, "ボブ");
    Ask<JsonResResetBigBossBattle>(JsonReqResetBigBossBattle(id), "ボブ");
    Strike(id, battle->hp_max, "ソラ");
    // ボブ looks at his result here but never sends the complete message, so his rewards count as
    // not fetched; ソラ sends hers next.
    const int rewards = Result(id, "ボブ")->get_incentive.Count();
    EXPECT_GT(rewards, 0);
    // What nobody fetches for weeks waits in the mail box. She has seen hers.
    Ask<JsonResBigBossResultComplete>(JsonReqBigBossResultComplete(id));
    const auto mails = [&](const char* name) { return server.Players().FindByDevice(name)->mail.Count(); };
    const int his = mails("ボブ"), hers = mails("ソラ");
    const auto look_late = [&] {
        g_ClockAhead = 22 * 86400;
        // Asking for the calls is what makes the server send the waiting rewards. The second look
        // shows that they are sent once.
        for (int look = 0; look < 2; ++look) Calls("ソラ");
        g_ClockAhead = 0;
    };
    look_late();
    EXPECT_EQ(mails("ボブ") - his, rewards);
    EXPECT_EQ(mails("ソラ"), hers);

    // A friend who came and never struck has no part in it.
    server.Between([&] {
        Account friendly = *server.Players().FindByDevice("ボブ");
        friendly.friends = {server.Players().FindByDevice("ソラ")->user_id};
        server.Players().Store(friendly);
    });
    const auto next = Begin(kTogether);
    Call(next->battle_id, false, false, true);
    Join(next->battle_id, "ボブ");
    // The boss falls without a blow from ボブ, so he gets no new letters. ソラ doesn't complete this
    // battle, so this time hers come by mail.
    Strike(next->battle_id, next->hp_max, "ソラ");
    look_late();
    EXPECT_EQ(mails("ボブ") - his, rewards);
    EXPECT_GT(mails("ソラ"), hers);
}

// Its points count for the run that is on when the player hears of them.
TEST_F(BossesTest, AFallBeforeANewRunIsNotForgotten) {
    SendResidentsAway();
    server.Between([&] { server.content.calendar.weeks.Clear(); });  // the next one begins in a week at most
    const auto battle = Begin(kNest);
    Strike(battle->battle_id, battle->hp_max, "ソラ");
    g_ClockAhead = 7 * 86400;
    // The sum of the new run starts at 0, so it has to equal the points of this one fall.
    const auto points = Result(battle->battle_id, "ソラ")->event_point;
    g_ClockAhead = 0;
    ASSERT_TRUE(points);
    EXPECT_GT(points->event_get_point, 0);
    EXPECT_EQ(points->event_acc_point, points->event_get_point);
}

TEST_F(BossesTest, ResidentsCallAndOneCanJoinThem) {
    server.Between([&] {
        Account player = *server.Players().FindByDevice("ソラ");
        player.agent = Make<EntityAgent>();
        player.agent->lv = 20;
        server.Players().Store(player);
    });
    const auto calls = Calls("ソラ");
    ASSERT_GE(calls.size(), 2u);
    EXPECT_LE(calls.size(), 3u);
    for (const auto& battle : calls) {
        EXPECT_FALSE(battle->is_entry);
        EXPECT_LT(battle->hp, battle->hp_max);
        EXPECT_LT(battle->lv, 45);
    }
    EXPECT_TRUE(Join(calls[0]->battle_id, "ソラ")->is_entry);
    // The joined battle stays in the list and a new call is added: with 2 before, there are 3 now.
    EXPECT_EQ(Calls("ソラ").size(), calls.size() + 1) << "another one calls";
}

}  // namespace
}  // namespace zel
