// What players do with each other through the server.
#include <gmock/gmock.h>

#include "../../server/bosses.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/params/gacha.h"
#include "data/player/achievements.h"
#include "engine/net/hash.h"
#include "engine/record/fields.h"
#include "engine/record/test_clock.h"
#include "net/connection/sys_net.h"
#include "net/messages/account.h"
#include "net/messages/battle.h"
#include "net/messages/big_boss.h"
#include "net/messages/events.h"
#include "net/messages/friends.h"
#include "net/messages/purchases.h"
#include "net/messages/rankings.h"
#include "net/messages/request.h"
#include "net/messages/rewards.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "net/records/sent.h"
#include "online_test.h"

namespace zel {

// Lets several players talk to one server and checks what each gets back and what the tables hold
// afterwards. SetUp registers two of them under device names that are their nicknames too; Ask
// sends a message in a player's name, and Fight does so for a battle without a boss. PlayedBattle
// and FoughtBoss carry what the battle messages are built from, and tests fill in just what
// matters to them. Between requests many tests change the server's content or an account directly.
// Player hands out a copy, so such a change counts only after Store.
struct PlayedBattle {
    RECORD(PlayedBattle)
    int m_Seed = 1, m_Score = 0, m_QuestEventID = 0, m_QuestStageID = 0, m_QuestResult = 2, m_BigBossAddMyDmg = 0,
        m_BigBossAddMyScore = 0, m_TurnNum = 0;
    // Empty for a battle fought without a borrowed agent; when set, the one who lent it earns
    // coins too.
    Ptr<EntityOnlineAgentStatus> m_Helper;
    std::string m_BigBossBattleId, m_BigBossEnemyStatusKey, m_BigBossLastLogId;
    float m_ScoreBonusTotal = 1;
    bool m_BigBossBattleIsRescue = false;
    List<EntityBigBossAddDmg> m_BigBossAddMyDmgList;
    struct Fighter {
        int _add_event_point_bonus = 0, _add_event_point_bonus_2 = 0, _add_event_point_bonus_3 = 0;
        float _add_team_point_rate = 0;
    };
    List<Ptr<Fighter>> m_SetPlParams;
};
FIELDS(PlayedBattle, m_Seed, m_Score, m_QuestStageID, m_QuestResult, m_TurnNum, m_Helper, m_BigBossBattleId)

namespace {

using testing::IsEmpty;
using testing::SizeIs;

// How a boss stands when a battle ends. Battle results take it by pointer, with null for a battle
// that had no boss, while JsonReqSetBigBossEventData takes the object itself.
struct FoughtBoss {
    ENEMY_ID _id{};
    int _lv = 3, _hp = 600, _hp_max = 1000, _big_boss_state = 2, _big_boss_state_num = 0, _big_boss_stun = 0,
        _rest_skill_turn = 1;
};

class PlayTest : public OnlineTest {
  protected:
    void SetUp() override {
        // Emptied before anybody registers, so that counts of helpers, requests and ranks rest on
        // the players a test makes itself.
        server.content.residents.clear();
        OnlineTest::SetUp();
        for (const char* name : {"アン", "ボブ"}) {
            const SysNet::Client client = net->CreateGameRequest(Texts{}, "Games", "register");
            // The device name is what Player looks accounts up by and what Ask sends again later,
            // so all three have to agree.
            client->Headers.Set("login-udid", name);
            Send(client);
            Account account = Player(name);
            account.nickname = name;
            account.agent = Make<EntityAgent>();
            // Taken from the user's number, so the two players don't show the same agent.
            account.agent->id = AGENT_ID(account.user_id);
            server.Players().Store(account);
        }
    }
    Account Player(const std::string& name) { return *server.Players().FindByDevice(name); }
    int Id(const std::string& name) { return Player(name).user_id; }

    // The answer to what one of them asks; empty when it was refused.
    template <class Answer>
    Answer Ask(const std::string& name, const JsonReqBase& message) {
        const SysNet::Client client = net->CreateGameRequest(message);
        client->Headers.Set("login-udid", name);
        Send(client);
        // A refusal isn't a failure of the test here. The default answer has empty texts and null
        // pointers, which is how callers recognise it.
        if (!net->IsSuccess()) return {};
        const auto answer = net->ParseJSON<Answer>();
        // An accepted request whose answer can't be parsed does fail the test, and the raw text is
        // shown to tell why.
        EXPECT_TRUE(answer) << client->WWWText;
        return answer.value_or(Answer());
    }
    JsonResChunkBattleResult Fight(const std::string& name, const PlayedBattle& battle) {
        // A bare nullptr has no boss type that a template could deduce, hence the cast.
        const JsonReqBattleResult request(battle, {}, static_cast<const FoughtBoss*>(nullptr), false);
        // The result is dereferenced at once, so Fight is for battles the server accepts; a
        // refusal would leave the pointer null. Use Ask where a refusal is expected.
        return *Ask<JsonResBattleResult>(name, request).battleResult;
    }
};

// The seed tells one battle from another. Seed 1 sent twice counts 45,000 once, seed 2 makes it
// 90,000, and seed 1 sent after that still adds nothing, so remembering just the latest seed
// wouldn't be enough.
TEST_F(PlayTest, ABattleCountsOnceForItsScoresAndMarks) {
    PlayedBattle battle;
    battle.m_Score = 45'000;
    for (int again = 0; again < 2; ++again) {  // the first answer may have been lost
        const JsonResChunkBattleResult result = Fight("アン", battle);
        EXPECT_EQ(result.status, "OK");
        EXPECT_EQ(result.current_score, 45'000);
        EXPECT_EQ(result.next_mark, 90'000);
        EXPECT_THAT(result.incentives, SizeIs(2));  // 10000 and 40000
    }
    battle.m_Seed = 2;
    EXPECT_EQ(Fight("アン", battle).current_score, 90'000);
    battle.m_Seed = 1;
    EXPECT_EQ(Fight("アン", battle).current_score, 90'000) << "an old battle counted again";
    // The same seed from another player is a battle of its own: this one brings ボブ his 45,000,
    // from which the limits below are counted.
    Fight("ボブ", battle);

    const auto ranking = Ask<JsonResChunkGetWeeklyRanking>("ボブ", JsonReqGetWeeklyRanking(false, 1, 300));
    ASSERT_THAT(ranking.getRanking, SizeIs(2));
    EXPECT_EQ(ranking.getRanking[0]->name, "アン");
    EXPECT_EQ(ranking.getMyRank->rank, 2);
    EXPECT_THAT(Ask<JsonResChunkGetWeeklyRanking>("ボブ", JsonReqGetWeeklyRanking(true, 0, 50)).getRanking, SizeIs(1));

    // None brings more than a battle can, but the tower without an end can be climbed for long.
    constexpr int kFirst = 1, kEndless = 20101;
    // Far above any limit, yet it still fits an int. The sums expected below end at 255,045,000,
    // which fits as well.
    battle.m_Score = 2'000'000'000;
    int before = 45'000;
    // Turns raise the limit on the endless stage alone: 30,000 of them on the first stage still
    // bring 5,000,000. On the endless one 3 turns bring 5,000,000, 1000 bring 40,000,000, and a
    // billion stop at 200,000,000.
    for (const auto& [stage, turns, most] : {std::array{kFirst, 0, 5'000'000},
                                             {kFirst, 30'000, 5'000'000},
                                             {kEndless, 3, 5'000'000},
                                             {kEndless, 1000, 40'000'000},
                                             {kEndless, 1'000'000'000, 200'000'000}}) {
        ++battle.m_Seed;
        battle.m_QuestStageID = stage;
        battle.m_TurnNum = turns;
        const int now = Fight("ボブ", battle).current_score;
        // The exchange hands back the former total and keeps the new one for the next round, so
        // each row is checked by what it added: first 5,045,000 - 45,000 = 5,000,000.
        EXPECT_EQ(now - std::exchange(before, now), most) << stage << " in turns: " << turns;
    }

    // Stages that aren't open yet bring nothing.
    server.Players().StoreSave(Player("アン"),
                               R"({"m_UID":"a","m_QuestUnlockData":{"_areas":[{"_area_id":1,"_stage_progress":1}]}})");
    battle.m_Score = 1000;
    // With progress 1 in the save, stage 2 is the next one and still counts: 90,000 + 1000 =
    // 91,000. Stages 3 and 12 are beyond it and leave the total there.
    for (const int stage : {2, 3, 12}) {
        ++battle.m_Seed;
        battle.m_QuestStageID = stage;
        EXPECT_EQ(Fight("アン", battle).current_score, 91'000) << stage;
    }

    // The rewards wait in the mail box until they are taken.
    const auto mail = [&](int status) {
        return Ask<JsonResGetIncentiveList>("アン", JsonReqGetIncentiveList(status, 999, 1, 0)).getIncentive;
    };
    const auto waiting = mail(0);
    // An ASSERT, because waiting[0] is read right below.
    ASSERT_GE(waiting.size(), 3u);
    // Taking the same mail twice moves it once: one fewer waits under status 0, and one is found
    // under status 1.
    for (int again = 0; again < 2; ++again)
        Ask<JsonResUpdateIncentiveStatus>("アン", JsonReqUpdateIncentiveStatus({waiting[0]->_id}, true));
    EXPECT_EQ(mail(0).size(), waiting.size() - 1);
    EXPECT_THAT(mail(1), SizeIs(1));
}

// What アン has to beat is fixed when she first looks at it. ボブ is seen at 5000 and stays there for
// her though he climbs to 9000, so 5000 brings her nothing and 5001 wins. After that he can't be
// challenged again, and an end without a start brings no points.
TEST_F(PlayTest, AMatchIsWonOnceAndAboveWhatTheOtherHasReached) {
    const auto climb = [&](const std::string& name, int score) {
        Ask<JsonResChunkRegistScoreRanking>(name, JsonReqRegistScoreRanking("tower_1", score, 3, 20, {}));
    };
    // Asks the server anew at each call, so every check sees the state of that moment.
    const auto matches = [&] { return *Ask<JsonResChunkGetMatchData>("アン", JsonReqBaseGetMatchData()).matchData; };
    EXPECT_THAT(matches().phase_match_user, IsEmpty()) << "nobody has climbed yet";
    climb("ボブ", 5000);
    ASSERT_THAT(matches().phase_match_user, SizeIs(1));
    // A copy of the entry as first seen; begin and end both send it back to name the opponent.
    const EntityMatchUser bob = *matches().phase_match_user[0];
    EXPECT_EQ(bob.score, 5000);
    climb("ボブ", 9000);
    EXPECT_EQ(matches().phase_match_user[0]->score, 5000) << "it moved while somebody tried";

    const auto end = [&](int score) {
        const auto answer = Ask<JsonResChunkMatchBattleEnd>("アン", JsonReqBaseMatchBattleEnd(bob, score));
        return answer.battleEnd->diff_point;
    };
    const auto begin = [&] {
        const auto answer = Ask<JsonResChunkMatchBattleStart>("アン", JsonReqBaseMatchBattleStart(bob));
        // A refused start has no battleStart at all, so the pointer is checked before its result.
        return answer.battleStart && answer.battleStart->result == "OK";
    };
    ASSERT_TRUE(begin());
    EXPECT_EQ(end(5000), 0) << "as far isn't farther";
    ASSERT_TRUE(begin());
    EXPECT_GT(end(5001), 0);
    EXPECT_TRUE(matches().phase_match_user[0]->status);
    EXPECT_EQ(matches().last_battle_count, 3);
    EXPECT_FALSE(begin()) << "who is beaten already";
    EXPECT_EQ(end(6000), 0);

    // The server shares this process, so changed content shows in the very next answer.
    server.content.match_status = 3;
    EXPECT_EQ(matches().open_status, 3);
}

// Follows a friendship from the request to its uses: lending an agent, calling a friend to a boss
// and giving points. The steps build on each other, since helpers and gifts need the friendship
// made first.
TEST_F(PlayTest, FriendsLendAgentsAndGivePoints) {
    Ask<JsonResAddFriendRequest>("アン", JsonReqAddFriendRequest(Id("ボブ")));
    EXPECT_EQ(Ask<JsonResCheckFriend>("ボブ", JsonReqCheckFriend()).checkFriend->friend_receive_count, 1);
    EXPECT_EQ(Ask<JsonResAddFriend>("ボブ", JsonReqAddFriend(Id("アン"))).addFriend, "OK");
    // Nobody with that number has asked, so there is nothing to accept.
    EXPECT_EQ(Ask<JsonResAddFriend>("ボブ", JsonReqAddFriend(9999)).addFriend, "");
    // Whose request has its answer can't take it back.
    EXPECT_EQ(Ask<JsonResRemoveFriendRequest>("アン", JsonReqRemoveFriendRequest(Id("ボブ"))).removeFriendRequest, "");
    EXPECT_EQ(Ask<JsonResAddFriendRequest>("アン", JsonReqAddFriendRequest(Id("ボブ"))).addFriendRequest, "");

    EntityAgent agent;
    agent.id = AGENT_ID(7);
    agent.power = 500;
    agent.gun1_id = 3001;
    Ask<JsonResUpdateHelperStatus>("ボブ", JsonReqUpdateHelperStatus({agent, AGENT_TYPE::SPECIAL}, {}));
    // Of what was set above, the serial shows gun1_id as the second of its twelve numbers; neither
    // the power of 500 nor the id 7 is in it.
    EXPECT_EQ(Ask<JsonResCheckFriend>("ボブ", JsonReqCheckFriend()).checkFriend->helper_serial,
              Base64("0_3001_0_0_0_0_0_0_0_0_0_0"));
    const auto helpers = [&](const List<int>& boss_owners, const List<AGENT_CAMP>& camps) {
        // Power 400 is wished for and ボブ lends 500, so it is a wish rather than an upper limit.
        const JsonReqGetHelperList wish(400, 3, boss_owners, true, camps, {});
        return Ask<JsonResGetHelperList>("アン", wish).getHelperList;
    };
    ASSERT_THAT(helpers({}, {}), SizeIs(1));
    const Ptr<EntityOnlineAgentStatus> helper = helpers({}, {})[0];
    EXPECT_EQ(helper->gun1_id, 3001);
    EXPECT_TRUE(helper->is_friend);
    // No camps at all means no restriction. Otherwise one match is enough: agent 7 is let through
    // with WELLINGTON in the list, but not by OUKA alone.
    EXPECT_THAT(helpers({}, {AGENT_CAMP::WELLINGTON, AGENT_CAMP::OUKA}), SizeIs(1));
    EXPECT_THAT(helpers({}, {AGENT_CAMP::OUKA}), IsEmpty());
    PlayedBattle battle;
    battle.m_Helper = helper;
    // Both sides gain: the fight reports 10 coins to アン, and ボブ's account goes from 0 to 10
    // without a request of his own.
    EXPECT_EQ(Fight("アン", battle).friend_get_coin, 10);
    EXPECT_EQ(Player("ボブ").friend_coins, 10);
    // A friend comes a few times a day, but always to a boss of their own.
    for (int left = 3; left > 0; --left) {
        // The fight above used up none of the calls; JsonReqUpdateHelperTime does. The limit reads
        // 3, 2, 1, and after the third call ボブ is no longer offered.
        EXPECT_EQ(helpers({}, {})[0]->call_limit, left);
        Ask<JsonResUpdateHelperTime>("アン", JsonReqUpdateHelperTime(Id("ボブ"), 0));
    }
    EXPECT_THAT(helpers({}, {}), IsEmpty());
    // Naming him as the owner of a boss brings him back though his calls are used up.
    EXPECT_THAT(helpers({Id("ボブ")}, {}), SizeIs(1));

    // Points go once a day, to whoever asked.
    const auto ask = [&] {
        return Ask<JsonResAddGiftRequest>("アン", JsonReqAddGiftRequest(Id("ボブ"))).addGiftRequest;
    };
    const auto send = [&] { return Ask<JsonResSendGift>("ボブ", JsonReqSendGift(Id("アン"))).sendGift; };
    const auto take = [&] { return Ask<JsonResGetGift>("アン", JsonReqGetGift(Id("ボブ"))).getGift; };
    // A gift needs a wish first, so sending before アン has asked is refused.
    EXPECT_EQ(send(), "");
    EXPECT_EQ(ask(), "OK");
    const auto wishes = Ask<JsonResGetFriendGiftReceiveList>("ボブ", JsonReqGetFriendGiftReceiveList());
    EXPECT_THAT(wishes.getGiftReceiveList, SizeIs(1));
    EXPECT_EQ(send(), "OK");
    EXPECT_EQ(take(), "OK");
    EXPECT_EQ(take(), "");
    // The gift has been taken, but the day isn't over, so a new wish is refused as well.
    EXPECT_EQ(ask(), "");
    const auto friends = Ask<JsonResGetFriendList>("アン", JsonReqGetFriendList(true)).getFriendList;
    // Either flag will do to show that today's gift is settled; is_gift_received must be off
    // again, as nothing is left to take.
    EXPECT_TRUE(friends[0]->is_gift_today_over || friends[0]->is_gift_wait);
    EXPECT_FALSE(friends[0]->is_gift_received);
}

// A wish for power 0 is answered by the player's own strength. The save says 500, so 480 is
// offered as the nearest; going by the helper of 20 that アン lends would have picked 10. A stated
// wish of 20 does get 10.
TEST_F(PlayTest, WhoTellsNoPowerIsOfferedHelpersLikeTheirOwn) {
    server.Players().Create("シン");
    UserAcvRecord record;
    record.SetValue(ACV_KIND::MAX_TOTAL_STATUS, 500);  // the one she lends is from weaker days
    // Doubled braces come out of fmt as single ones, and the one plain pair takes the record's
    // JSON.
    server.Players().StoreSave(Player("アン"), fmt::format(R"({{"m_UID":"a","m_AcvRecord":{}}})", ToJson(record)));
    for (const auto& [name, power] : {std::pair("アン", 20), {"ボブ", 10}, {"シン", 480}}) {
        Account account = Player(name);
        account.helpers = {Make<EntityOnlineAgentStatus>()};
        account.helpers[0]->id = AGENT_ID{2};
        account.helpers[0]->power = power;
        server.Players().Store(account);
    }
    for (const auto& [wanted, offered] : {std::pair(0, 480), {20, 10}}) {
        const JsonReqGetHelperList wish(wanted, 0, {}, false, {}, {});
        EXPECT_EQ(Ask<JsonResGetHelperList>("アン", wish).getHelperList.at(0)->power, offered);
    }
}

TEST_F(PlayTest, FullListsAskNobodyAndDeletedPlayersLeaveThem) {
    const auto status = [&](const char* name) {
        return *Ask<JsonResCheckFriend>(name, JsonReqCheckFriend()).checkFriend;
    };
    for (const char* name : {"シン", "レイ"}) {
        server.Players().Create(name);
        EXPECT_EQ(Ask<JsonResAddFriendRequest>(name, JsonReqAddFriendRequest(Id("アン"))).addFriendRequest, "OK");
    }
    EXPECT_EQ(status("アン").friend_receive_count, 2);
    Account full = Player("アン");
    const int most = status("アン").friend_max;
    // Fills all places but one with numbers from 1001 on that belong to no player here. Accepting
    // シン takes the last place.
    for (int gone = 1; gone < most; ++gone) full.friends.push_back(1000 + gone);
    server.Players().Store(full);
    EXPECT_EQ(Ask<JsonResAddFriend>("アン", JsonReqAddFriend(Id("シン"))).addFriend, "OK");
    // With アン's list full, the request レイ had waiting is dropped, and a new one is refused.
    EXPECT_EQ(status("レイ").request_count, 0);
    EXPECT_EQ(Ask<JsonResAddFriendRequest>("レイ", JsonReqAddFriendRequest(Id("アン"))).addFriendRequest, "");
    EXPECT_EQ(status("アン").friend_count, 1) << "nobody can see those who are gone";
    // Deleting シン takes her off her friends' lists. The made-up numbers are gone by then too, so
    // the list is empty.
    Ask<JsonResUserReset>("シン", JsonReqUserReset());
    EXPECT_TRUE(Player("アン").friends.empty());
}

// Accounts marked as residents act without sending anything: their requests and gifts turn up when
// the player asks for her status. They wait until the tutorial is done, and wishes for points come
// once a day.
TEST_F(PlayTest, WhoPlaysAloneIsAskedByThoseWhoAreAlwaysThere) {
    // Reads, alters and stores an account in one go; without the Store the server wouldn't see the
    // change.
    const auto change = [&](const char* name, const std::function<void(Account&)>& way) {
        Account account = Player(name);
        way(account);
        server.Players().Store(account);
    };
    const auto status = [&] { return *Ask<JsonResCheckFriend>("アン", JsonReqCheckFriend()).checkFriend; };
    change("ボブ", [](Account& account) { account.is_resident = true; });
    EXPECT_EQ(status().friend_receive_count, 0) << "still learning";
    change("アン", [](Account& account) { account.is_tutorial_fin = true; });
    EXPECT_EQ(status().friend_receive_count, 1);
    EXPECT_EQ(Ask<JsonResAddFriend>("アン", JsonReqAddFriend(Id("ボブ"))).addFriend, "OK");
    EXPECT_EQ(status().gift_receive_count, 0) << "once a day";
    // Moving the last visit back by a day makes the next status the first of a new day, with no
    // need to touch the clock.
    change("アン", [](Account& account) { account.visited = account.visited.AddDays(-1); });
    EXPECT_EQ(status().gift_receive_count, 1);
    EXPECT_EQ(Ask<JsonResSendGift>("アン", JsonReqSendGift(List<int>{Id("ボブ")})).sendGift, "OK");
    Ask<JsonResAddGiftRequest>("アン", JsonReqAddGiftRequest(Id("ボブ")));
    EXPECT_EQ(status().gift_receive_count, 0);
    // ボブ sends nothing in this test, so the gift waiting here is a resident's answer to the wish
    // just made.
    EXPECT_EQ(status().gift_ap_count, 1);
    // Whoever is refused, or is a friend no more, doesn't ask again.
    server.Players().Create("シン");
    change("シン", [](Account& account) { account.is_resident = true; });
    const auto next_day = [&] {
        change("アン", [](Account& account) { account.visited = account.visited.AddDays(-1); });
        return status().friend_receive_count;
    };
    // The one request is from シン; ボブ is a friend already and doesn't ask again.
    EXPECT_EQ(next_day(), 1);
    Ask<JsonResRemoveFriendReceive>("アン", JsonReqRemoveFriendReceive(Id("シン")));
    Ask<JsonResRemoveFriend>("アン", JsonReqRemoveFriend(Id("ボブ")));
    EXPECT_EQ(next_day(), 0);
}

TEST_F(PlayTest, ThoseWhoAreAlwaysThereWearWhatTheyHaveToday) {
    const std::string path = m_Path + "/players.db";
    {
        // A file rather than memory, because the account has to outlast this database. The block
        // ends older before the server opens the same path.
        Database older(path);
        Account account = older.Create("");
        account.is_resident = true;
        // Read afresh, since SetUp has emptied the residents of the fixture's own server. The
        // account bears a resident's nickname but has no helpers; the later server has to supply
        // them when it starts.
        account.nickname = ServerContent::Read().residents.front()->nickname;
        older.Store(account);
    }
    GameServer later(path, 0);
    EXPECT_FALSE(later.Players().All().front()->helpers.empty());
}

TEST_F(PlayTest, TeamsTakeWhomTheirOwnersWant) {
    Ask<JsonResCreateTeam>("アン", JsonReqCreateTeam("灯の隊", "ようこそ", true, 0, 0));
    const auto team = Ask<JsonResEntryOwnerTeam>("アン", JsonReqEntryOwnerTeam()).entryOwnerTeam;
    ASSERT_TRUE(team);
    const auto found = Ask<JsonResGetTeamSearch>("ボブ", JsonReqGetTeamSearch("灯", "", 2, 2, 1)).getTeamSearch;
    ASSERT_THAT(found, SizeIs(1));
    EXPECT_EQ(Ask<JsonResEntryTeam>("ボブ", JsonReqEntryTeam(team->team_id)).entryTeam, "");  // it wants to be asked
    Ask<JsonResRequestTeam>("ボブ", JsonReqRequestTeam(team->team_id));
    // Asking to join and letting in are separate rights: ボブ can't approve his own request, while
    // the owner can.
    EXPECT_EQ(Ask<JsonResRequestApprovalTeam>("ボブ", JsonReqRequestApprovalTeam(Id("ボブ"))).requestApprovalTeam, "");
    EXPECT_EQ(Ask<JsonResRequestApprovalTeam>("アン", JsonReqRequestApprovalTeam(Id("ボブ"))).requestApprovalTeam,
              "OK");
    Ask<JsonResAddTeamChat>("ボブ", JsonReqAddTeamChat("こんばんは"));
    EXPECT_EQ(Ask<JsonResGetTeamChat>("アン", JsonReqGetTeamChat("")).getTeamChat.back()->message, "こんばんは");

    PlayedBattle battle;
    battle.m_Score = 700;
    EXPECT_EQ(Fight("ボブ", battle).personal_team_score, 700);
    // The team's score is the sum of its members' battles: 700 from ボブ and 700 from アン. Both use
    // seed 1, which is counted for each player separately.
    EXPECT_EQ(Fight("アン", battle).current_team_score, 1400);
    // Who comes after an owner who leaves?
    Ask<JsonResOptoutTeam>("アン", JsonReqOptoutTeam());
    const auto left = Ask<JsonResCheckTeam>("ボブ", JsonReqCheckTeam()).checkTeam;
    // The team outlives its owner; the remaining member takes over.
    EXPECT_TRUE(left->my_team->is_owner);
    EXPECT_TRUE(Ask<JsonResCheckTeam>("アン", JsonReqCheckTeam()).checkTeam->team_info->is_lock);
}

// Follows one boss from its appearance to the result. Its hp must fall by exactly what the owner
// and the called helper deal: repeats, strangers and damage beyond what is left don't count.
TEST_F(PlayTest, ABossFallsToTheDamageOfAllWhoAreCalled) {
    const auto own = Ask<JsonResSetBigBossMyEntry>(
        "アン", JsonReqSetBigBossMyEntry(0, 3020201, false, false, ENEMY_ID{}, 3, 1000, 2, "", false, false));
    const std::string id = own.entryMyBattle->battle_id;
    const int whole = own.entryMyBattle->hp;
    // Being a player isn't enough to join; the owner has to call for help first.
    EXPECT_FALSE(Ask<JsonResSetBigBossRescueEntry>("ボブ", JsonReqSetBigBossRescueEntry(id)).entryRescueBattle);
    Ask<JsonResRequestBigBossRescue>("アン", JsonReqRequestBigBossRescue(id, false, false, true));
    EXPECT_TRUE(Ask<JsonResSetBigBossRescueEntry>("ボブ", JsonReqSetBigBossRescueEntry(id)).entryRescueBattle);

    PlayedBattle battle;
    battle.m_BigBossBattleId = id;
    battle.m_BigBossAddMyDmgList = {{.dmg = 400, .ticks = 11}};
    const FoughtBoss boss;
    // The same result sent twice, as after a lost answer; the log then holds this blow of 400
    // once.
    for (int again = 0; again < 2; ++again)
        Ask<JsonResBattleResult>("アン", JsonReqBattleResult(battle, {}, &boss, false));
    const auto log = Ask<JsonResBattleBigBossGetNewBattleLog>("ボブ", JsonReqBattleBigBossGetNewBattleLog(battle));
    ASSERT_THAT(log.updateBigBossNewLog->battle_log, SizeIs(1));
    EXPECT_EQ(log.updateBigBossNewLog->battle_log[0]->dmg, 400);

    // Two who strike at the same moment both count; whoever wasn't called doesn't.
    battle.m_BigBossAddMyDmg = 100;
    // The list still holds アン's 400 here, but what counts for ボブ is m_BigBossAddMyDmg, as the hp
    // below shows.
    const auto halfway = Ask<JsonResBigBossHalfwayBattle>("ボブ", JsonReqBattleBigBossHalfwayBattle(battle));
    EXPECT_THAT(halfway.updateBigBossBattle->battle_log, SizeIs(1));
    battle.m_BigBossAddMyDmgList = {{.dmg = 50, .ticks = 11}};
    EXPECT_THAT(
        Ask<JsonResBattleBigBossAddDmg>("ボブ", SendBigBossDmg(id, battle.m_BigBossAddMyDmgList, 1)).updateAddDmg,
        SizeIs(1));
    EXPECT_THAT(
        Ask<JsonResBattleBigBossAddDmg>("シン", SendBigBossDmg(id, battle.m_BigBossAddMyDmgList, 1)).updateAddDmg,
        IsEmpty());
    // 400 from アン, 100 and 50 from ボブ, and nothing from シン, who wasn't called: 550 in all.
    EXPECT_EQ(Ask<JsonResGetBigBossBattle>("アン", JsonReqGetBigBossBattle()).getBigBossBattle->hp, whole - 550);
    EXPECT_EQ(Ask<JsonResSetBigBossEventData>("アン", JsonReqSetBigBossEventData(0, 3020201, boss)).setBigBossBattle,
              "OK");
    FoughtBoss lazy;
    // Numbers this large would hold the boss still for good, so the server has to cut down what a
    // client reports.
    lazy._rest_skill_turn = lazy._big_boss_stun = 2'000'000'000;
    Ask<JsonResSetBigBossEventData>("アン", JsonReqSetBigBossEventData(0, 3020201, lazy));
    const auto mood = Ask<JsonResGetBigBossBattle>("アン", JsonReqGetBigBossBattle()).getBigBossBattle;
    EXPECT_LT(mood->rest_skill_turn, 30) << "it would never use its skill";
    EXPECT_LT(mood->stun, 30);

    // Twice its full hp, to see that damage stops at what the boss has left.
    battle.m_BigBossAddMyDmgList = {{.dmg = 2 * whole, .ticks = 12}};
    battle.m_BigBossBattleIsRescue = true;
    Ask<JsonResBattleResult>("ボブ", JsonReqBattleResult(battle, {}, &boss, false));
    const auto result = Ask<JsonResGetBigBossResult>("アン", JsonReqGetBigBossResult(id)).getResult;
    EXPECT_EQ(result->battle_data->hp, 0);
    EXPECT_EQ(result->mvp_1->nickname, "ボブ");
    // ボブ dealt 100 and 50 before, and the last blow counts for the whole - 550 that remained,
    // which makes whole - 400.
    EXPECT_EQ(result->mvp_1->dmg, whole - 400);  // no more than there was
    Ask<JsonResBigBossResultComplete>("アン", JsonReqBigBossResultComplete(id));
    // Closing a result clears it from one's own list; ボブ still has his to look at.
    EXPECT_THAT(Ask<JsonResGetBigBossResultList>("アン", JsonReqGetBigBossResultList()).getResultList, IsEmpty());
    EXPECT_THAT(Ask<JsonResGetBigBossResultList>("ボブ", JsonReqGetBigBossResultList()).getResultList, SizeIs(1));
}

// Two levels are kept apart: that of the agent others see, and LevelOf, by which bosses are
// measured. Leading with another agent at 70 raises the second and leaves the first at 40.
TEST_F(PlayTest, WhomOthersSeeGrowsWithThePlayersOwnAndStaysTheSame) {
    EntityAgent leader;
    leader.id = Player("アン").agent->id;
    leader.lv = 40;
    const auto fight = [&](int seed) {
        PlayedBattle battle;
        battle.m_Seed = seed;
        Ask<JsonResBattleResult>("アン",
                                 JsonReqBattleResult(battle, leader, static_cast<const FoughtBoss*>(nullptr), false));
        return Player("アン").agent->lv;
    };
    EXPECT_EQ(fight(1), 40);
    leader.id = AGENT_ID{99};
    leader.lv = 70;
    EXPECT_EQ(fight(2), 40);
    EXPECT_EQ(LevelOf(Player("アン")), 70) << "bosses that the strongest can hurt";
    // This save lists no agents, so agent 99 isn't hers, and its level 90 no longer counts towards
    // LevelOf.
    server.Players().StoreSave(Player("アン"), R"({"m_UID":"a","m_AgentUnlockData":{"_agents":[]}})");
    leader.lv = 90;
    fight(3);
    EXPECT_EQ(LevelOf(Player("アン")), 70) << "she only borrows that one";
    leader.lv = 2'000'000'000;
    // Unlike a battle, this message sets the shown agent's level even though leader still has the
    // id 99.
    Ask<JsonResChunkUpdateAgentStatus>("アン", JsonReqUpdateAgentStatus(leader));
    EXPECT_EQ(Player("アン").agent->lv, 90) << "no agent gets further";
}

TEST_F(PlayTest, AnUnknownShadowThatGotAwayIsFoundAgainWoundedAsItWas) {
    server.content.calendar.turns = {{211}};
    // A chance of 100 takes the luck out of meeting a boss, so that next() can be relied on.
    server.content.event_rules[9101].chance = 100;
    Account anne = Player("アン");
    anne.agent->lv = 80;
    server.Players().Store(anne);
    PlayedBattle battle;
    battle.m_QuestStageID = 2110101;
    const auto next = [&] {
        // A fresh seed, because a battle already counted would bring no new meeting.
        ++battle.m_Seed;
        return Fight("アン", battle).guerrilla_battle;
    };
    Ptr<EntityBigBossData> unknown = next();
    // Which boss turns up is still open, so others are sent away until one of the wanted kind
    // comes. The 200 tries keep a wrong setup from looping on.
    for (int i = 0; i < 200 && unknown && !EnemyDef::IsBigBossAgentRapture(unknown->enemy_id); ++i) {
        Ask<JsonResResetBigBossBattle>("アン", JsonReqResetBigBossBattle(unknown->battle_id));
        unknown = next();
    }
    ASSERT_TRUE(unknown);
    EXPECT_EQ(next(), nullptr) << "one at a time";

    const std::string id = unknown->battle_id;
    Ask<JsonResSetBigBossRescueEntry>("アン", JsonReqSetBigBossRescueEntry(id));
    battle.m_BigBossBattleId = id;
    battle.m_BigBossAddMyDmgList = {{.dmg = 500, .ticks = 1}};
    const FoughtBoss state;
    Ask<JsonResBattleResult>("アン", JsonReqBattleResult(battle, {}, &state, false));
    // Without the id the next fight is an ordinary one again, which can meet the boss anew.
    battle.m_BigBossBattleId.clear();
    const auto own = Ask<JsonResGetBigBossBattleFromId>("アン", JsonReqGetBigBossBattleFromId("owner", 9101, false));
    EXPECT_FALSE(own.getBigBossBattle) << "it is out of sight";
    const auto found = next();
    ASSERT_TRUE(found);
    EXPECT_EQ(found->battle_id, id);
    // The same battle id with 500 less hp shows that it is the old boss and not a new one.
    EXPECT_EQ(found->hp, unknown->hp - 500);
    EXPECT_FALSE(found->last_log_id.empty()) << "its level stays";

    // Hours later it comes in place of another unknown one.
    battle.m_BigBossBattleId = id;
    Ask<JsonResBattleResult>("アン", JsonReqBattleResult(battle, {}, &state, false));
    battle.m_BigBossBattleId.clear();
    g_ClockAhead = 6 * 3600;
    EXPECT_THAT(Ask<JsonResGetBigBossResultList>("アン", JsonReqGetBigBossResultList()).getResultList, IsEmpty());
    Ptr<EntityBigBossData> again = next();
    for (int i = 0; i < 200 && again && !EnemyDef::IsBigBossAgentRapture(again->enemy_id); ++i) {
        Ask<JsonResResetBigBossBattle>("アン", JsonReqResetBigBossBattle(again->battle_id));
        again = next();
    }
    // Put back before the ASSERT, which may leave the test at once; TearDown resets the clock only
    // when stopped_at is set.
    g_ClockAhead = 0;
    ASSERT_TRUE(again);
    EXPECT_EQ(again->battle_id, id);
    EXPECT_LT(again->hp, unknown->hp);
    EXPECT_EQ(again->status, 0);
}

// The same message sent again leaves 4, where a second count would show 3.
TEST_F(PlayTest, AnAdvertCountsOnce) {
    for (int again = 0; again < 2; ++again)
        EXPECT_EQ(Ask<JsonResAdRewardComplete>("アン", JsonReqAdRewardComplete(0)).rewardComplete->today_reward_count,
                  4);  // are left
}

TEST_F(PlayTest, EachDrawOfTheDayIsGoneForItself) {
    EntityCampaign fair, legends;
    fair.kind = CAMPAIGN_KIND::PICKUP_GACHA, fair.title = "祭", fair.num = 1;
    legends.kind = CAMPAIGN_KIND::LEGEND_GACHA, legends.title = "伝説";
    server.content.campaigns.campaigns = {Make<EntityCampaign>(fair), Make<EntityCampaign>(legends)};
    GachaBoxParam box;
    std::vector<std::string> gone;
    const auto draw = [&](const EntityCampaign* campaign, bool is_free, bool is_ad) {
        // Counts up from 0 with the draws made so far, so no two messages are alike and none
        // passes for a repeat.
        JsonReqGachaPurchaseFin::Draw drawn{.param = box, .before_gem = static_cast<int>(gone.size())};
        if (campaign) drawn.campaign_num = campaign->num, drawn.campaign_name = campaign->title + " GUNガチャ";
        drawn.is_daily = true, drawn.is_free = is_free, drawn.is_ad = is_ad;
        Ask<JsonResGachaPurchaseFin>("アン", JsonReqGachaPurchaseFin(drawn));
        gone.clear();
        // Keys have their kind and number before the colon, and that part is compared. Entries
        // starting with box belong to something else and are skipped.
        for (const auto& [key, time] : Player("アン").daily_gachas)
            if (!key.starts_with("box")) gone.push_back(key.substr(0, key.find(':')));
        return gone;
    };
    const auto key = [](const char* kind, const EntityCampaign* campaign) {
        // Uses the server's own numbering, so the test holds whatever number a campaign gets; null
        // is the gacha without a campaign.
        return kind + std::to_string(DailyGachaNumber(campaign));
    };
    std::vector<std::string> expected;
    const auto expect = [&](const std::string& next, const std::vector<std::string>& seen) {
        // The list grows with each call, so a draw that removed or replaced an earlier entry would
        // fail here too.
        expected.push_back(next);
        EXPECT_THAT(seen, testing::UnorderedElementsAreArray(expected));
    };
    expect(key("ad", &fair), draw(&fair, false, true));
    expect(key("ad", &legends), draw(&legends, false, true));
    expect(key("ad", nullptr), draw(nullptr, false, true));
    expect(key("free", &fair), draw(&fair, true, false));
    expect(key("daily", &fair), draw(&fair, false, false));
}

TEST_F(PlayTest, PointsOfAGachaAreTakenForWhatTheyBring) {
    server.content.gacha_point_price = 200;
    Account account = Player("アン");
    account.gacha_points["pickup_0"] = 450;
    server.Players().Store(account);
    // 450 - 200 = 250, then 250 - 200 = 50. The third try can't pay 200 and must leave the 50
    // alone.
    for (const int left : {250, 50, 50}) {
        const auto answer =
            Ask<JsonResExchangeGachaPointFin>("アン", JsonReqExchangeGachaPointFin(EntityCampaign(), "pickup_0", 1, 0));
        // The answer is there exactly when the server accepted, so a refusal can't pass for an
        // exchange.
        EXPECT_EQ(answer.exchangeGachaPointFin != nullptr, net->IsSuccess());
        EXPECT_EQ(Player("アン").gacha_points["pickup_0"], left);
    }
    EXPECT_FALSE(net->IsSuccess()) << "50 are too few";
}

// The same points come in two shapes: asked for alone they are a record with point and acc_point,
// beside a list of goods they are the bare number 30.
TEST_F(PlayTest, PointsAreANumberBesideGoodsAndARecordAlone) {
    constexpr int kEvent = 5;
    Account account = Player("アン");
    account.events[kEvent].point = 30;
    account.events[kEvent].acc_point = 50;
    server.Players().Store(account);
    const auto alone = Ask<JsonResGetExchangePoint>("アン", JsonReqGetExchangePoint(kEvent)).getPoint;
    ASSERT_TRUE(alone);
    EXPECT_EQ(alone->point, 30);
    EXPECT_EQ(alone->acc_point, 50);
    EntityCampaign exchange;
    // Ends tomorrow, so that the exchange is still running when the goods are asked for.
    exchange.end_date = DateTime::LocalNow().AddDays(1);
    server.content.campaigns.campaigns = {Make<EntityCampaign>(exchange)};
    JsonReqGetExchangeList goods(exchange, 0, 0);
    goods.AddReqGetPoint(kEvent);
    EXPECT_EQ(Ask<JsonResGetExchangeList>("アン", goods).getPoint, 30);
}

TEST_F(PlayTest, OnlyMailSinceThenIsTold) {
    Account account = Player("アン");
    account.Post({});
    const DateTime then = account.mail.back()->created;
    // Must happen before the second Post, while back() is still the first mail. That one then lies
    // 60 seconds before the other.
    account.mail.back()->created = then.AddSeconds(-60);
    account.Post({});
    server.Players().Store(account);
    // Since 90 seconds before then, both mails are new; since 30 before, just the second; since 30
    // after, neither.
    for (const auto& [seconds, count] : {std::pair(-90, 2), std::pair(-30, 1), std::pair(30, 0)})
        EXPECT_THAT(Ask<JsonResChunkGetIncentive>("アン", JsonReqGetIncentive(then.AddSeconds(seconds))).getIncentive,
                    SizeIs(count));
}

}  // namespace
}  // namespace zel
