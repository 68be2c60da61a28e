// Who may do what in a battle against a big boss and with other players, what the same question brings again, and what
// it changes in whose account.
#include "../accepted.h"
#include "net/messages/account.h"
#include "net/messages/battle.h"
#include "net/messages/big_boss.h"
#include "net/messages/events.h"
#include "net/messages/friends.h"
#include "net/messages/rankings.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/campaigns.h"
#include "net/records/people.h"
#include "online_test.h"

namespace zel {
namespace {

// Puts requests to a test server in the name of several players and checks both the answers and
// what they change in the stored records. Each player is a device name: Enter registers it, Change
// edits its account behind the server's back, and Told sends a message as that player and shortens
// the answer to a mark. The larger tests bring the stored state back before a case, take Kept()
// just before asking, and gather the differences into one text that is compared with an accepted
// file. A table row holds the expected marks, and two marks for one player mean the same request
// sent twice, so the second meets what the first left behind.
constexpr int kFair = 211, kLetters = 212, kSnow = 411, kNest = 301, kNestStage = 3010101, kFull = 30;

class RightsTest : public OnlineTest {
  protected:
    // The calendar and the clock are set before OnlineTest::SetUp(), so whatever that starts
    // already finds them.
    void SetUp() override {
        server.content.residents.clear();
        server.content.teams.clear();
        server.content.calendar.first = *DateTime::Parse("2027/03/15 05:00:00");
        server.content.calendar.renewed = server.content.calendar.first.AddDays(7000);
        server.content.calendar.turns = {{kFair, kLetters}, {kNest, kSnow}};
        server.content.calendar.joined = {};
        // Two days, seven hours and thirty seconds after the calendar's first moment. Later waits
        // count from here: fourteen days on is 31 March, 12:00:30.
        stopped_at = *DateTime::Parse("2027/03/17 12:00:30");
        OnlineTest::SetUp();
    }
    // The name serves as device and, once registered, as nickname. Registering has to come first,
    // because Change looks up an account that must exist by then.
    void Enter(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            As(name, net->CreateGameRequest(Texts{}, "Games", "register"));
            Change(name, [&](Account& player) { player.nickname = name; });
        }
    }
    // The lookup is dereferenced unchecked, so the name must belong to a player who has entered
    // and can still be found by device.
    int Id(const std::string& name) { return server.Players().FindByDevice(name)->user_id; }
    template <class F>
    void Change(const std::string& name, const F& change) {
        // Works on a copy, so the server sees the change only with Store, after the whole of it
        // has been made.
        Account player = *server.Players().FindByDevice(name);
        change(player);
        server.Players().Store(player);
    }
    // Friendship stands in both accounts, so both sides are written; a one-sided entry would be a
    // different case.
    void Befriend(const std::string& one, const std::string& other) {
        Change(one, [&](Account& player) { player.friends.push_back(Id(other)); });
        Change(other, [&](Account& player) { player.friends.push_back(Id(one)); });
    }
    std::string As(const std::string& name, const SysNet::Client& client) {
        // The header on this one request decides who is asking, which lets a single net speak for
        // all the players in turn.
        client->Headers.Set("login-udid", name);
        Send(client);
        return client->WWWText;
    }
    // "-": refused, "0": nothing is there, a number as it is, "+": anything else.
    std::string Told(const std::string& name, const JsonReqBase& message) {
        const std::string text = As(name, net->CreateGameRequest(message));
        if (!net->IsSuccess()) return "-";
        // Takes what follows the first colon: {"n":12} gives 12}, and without the closing brace
        // 12. A negative number starts with no digit and so counts as "+".
        const std::string answer = text.substr(text.find(':') + 1);
        if (answer == "null}" || answer == "[]}") return "0";
        return std::isdigit(static_cast<unsigned char>(answer[0])) ? answer.substr(0, answer.size() - 1) : "+";
    }
    // One mark per message, in the order sent, so "+-" means the first was taken and the second
    // refused. The list holds plain JsonReqBase copies, so a message must carry all it needs in
    // that base part.
    std::string Told(const std::string& name, std::initializer_list<JsonReqBase> messages) {
        std::string told;
        for (const JsonReqBase& each : messages) told += Told(name, each);
        return told;
    }

    // Lets the player start a battle and reads it from the answer net still holds, so no other
    // request may come between the two lines.
    Ptr<EntityBigBossData> Find(const std::string& name) {
        const JsonReqSetBigBossMyEntry entry(0, 3020201, false, false, ENEMY_ID{}, 1, 1, 5, "", false, false);
        As(name, net->CreateGameRequest(entry));
        return net->ParseJSON<JsonResSetBigBossMyEntry>()->entryMyBattle;
    }
    static JsonReqBase StrikeAtOnce(const std::string& id) {
        // The first text passes through fmt, hence its doubled braces: the id abc becomes
        // {"m_BigBossBattleId":"abc"}. The second is not formatted and has single ones.
        return Command<"quickAttack", "BigBossBattles/quickAttack", Arg<"setting_data">, Arg<"status_data">>(
            fmt::format(R"({{"m_BigBossBattleId":"{}"}})", id), R"({"power":"1"})");
    }
};

TEST_F(RightsTest, OfThoseWhoMeetABigBoss) {
    // The order of the columns in the table below. The helper has joined and struck, the one
    // called is a friend who has not joined, the stranger is no friend, and the one gone has
    // joined, struck and left again.
    constexpr const char* kRoles[] = {"finder", "helper", "called", "stranger", "gone"};
    Enter({"finder", "helper", "called", "stranger", "gone"});
    for (const char* name : {"helper", "called", "gone"}) Befriend("finder", name);
    const auto battle = Find("finder");
    const std::string id = battle->battle_id;
    const auto strike = [&](int dmg) { return SendBigBossDmg(id, {{.dmg = dmg, .ticks = dmg}}, 1); };
    const JsonReqSetBigBossRescueEntry join(id);
    const JsonReqResetBigBossBattle leave(id);
    EXPECT_EQ(Told("finder", JsonReqRequestBigBossRescue(id, true, false, false)), "+");
    // Two marks, one for joining and one for the blow. Joining comes first, since a strike from
    // somebody who has not joined is refused, as the row "strike" shows for the one called.
    for (const char* name : {"helper", "gone"}) EXPECT_EQ(Told(name, {join, strike(7)}), "++");
    EXPECT_EQ(Told("gone", leave), "+");
    // The battle is kept as text at two moments: here, with the blows of helper and gone in it and
    // the latter already away, and below, once it is beaten.
    const std::string open = server.Players().Load("boss", id);
    EXPECT_EQ(Told("finder", strike(9)), "+");
    // A blow of the boss's full strength ends the battle however much the earlier ones took off.
    EXPECT_EQ(Told("helper", strike(battle->hp_max)), "+");
    const std::string beaten = server.Players().Load("boss", id);

    EntityBigBossData mood;
    mood.battle_id = id;
    const struct {  // each is told twice, as it is asked twice
        const char* what;
        JsonReqBase message;
        // A reference to one of the two texts above, which works because both outlive the table.
        const std::string& battle;
        // One pair of marks per role, in the order of kRoles. In "leave" the helper has "+-": the
        // first request takes them out, and the second finds them gone already.
        std::array<const char*, 5> told;
    } kCases[] = {
        {"its own battle", JsonReqGetBigBossBattle(), open, {"++", "00", "00", "00", "00"}},
        {"join", join, open, {"++", "++", "++", "--", "++"}},
        {"strike", strike(1), open, {"++", "++", "--", "--", "--"}},
        {"strike at once", StrikeAtOnce(id), open, {"++", "++", "++", "--", "++"}},
        {"tell its mood",
         SendRecord<"set", "BigBossBattles/setRescueBattle", EntityBigBossData>(mood),
         open,
         {"++", "++", "--", "--", "--"}},
        {"call for help", JsonReqRequestBigBossRescue(id, true, true, true), open, {"++", "--", "--", "--", "--"}},
        {"choose its level", JsonReqSetLevelAgentRapture(id, battle->lv), open, {"++", "--", "--", "--", "--"}},
        {"leave", leave, open, {"++", "+-", "--", "--", "--"}},
        {"result too early", JsonReqBigBossResultComplete(id), open, {"--", "--", "--", "--", "--"}},
        {"join too late", join, beaten, {"--", "--", "--", "--", "--"}},
        {"call too late", JsonReqRequestBigBossRescue(id, true, true, true), beaten, {"--", "--", "--", "--", "--"}},
        {"open results", JsonReqGetBigBossResultList(), beaten, {"++", "++", "00", "00", "++"}},
        {"result", JsonReqGetBigBossResult(id), beaten, {"++", "++", "--", "--", "++"}},
        {"result seen", JsonReqBigBossResultComplete(id), beaten, {"++", "++", "--", "--", "++"}},
    };
    for (const auto& each : kCases)
        for (std::size_t role = 0; role < std::size(kRoles); ++role) {
            // Only the battle is put back. What a request writes into an account stays there for
            // the cases that follow, so the order of the rows can matter to the recorded changes.
            server.Players().Store("boss", id, each.battle);
            // Taken after the battle is put back, so that restoring it does not show up as a
            // change made by the request.
            const Records before = Kept();
            EXPECT_EQ(Told(kRoles[role], {each.message, each.message}), each.told[role])
                << each.what << ", " << kRoles[role];
            Tell(fmt::format("{}, {}", each.what, kRoles[role]), before);
        }
    ExpectAccepted("tests/server/boss_rights.txt", m_Changes);
    // Whoever leaves when it is over already misses nothing.
    server.Players().Store("boss", id, beaten);
    // The second "+" is the point: the list of results still has an entry after leaving, where an
    // empty one would give "0".
    EXPECT_EQ(Told("helper", {leave, JsonReqGetBigBossResultList()}), "++");
}

// Six finders each call for help, and the helper tries to join and to strike at once in every
// battle. The sixth attempt of either kind is refused. Striking at once needs no joining, as the
// first test shows for the one called, so it has to be tried on its own.
TEST_F(RightsTest, NobodyHelpsInMoreThanFiveBattles) {
    Enter({"helper", "1", "2", "3", "4", "5", "6"});
    std::string joined, struck;
    for (const char* finder : {"1", "2", "3", "4", "5", "6"}) {
        const std::string id = Find(finder)->battle_id;
        // The helper is nobody's friend here, so the call sets the last flag instead of the first,
        // which was used to reach friends above.
        EXPECT_EQ(Told(finder, JsonReqRequestBigBossRescue(id, false, false, true)), "+");
        joined += Told("helper", JsonReqSetBigBossRescueEntry(id));
        struck += Told("helper", StrikeAtOnce(id));
    }
    EXPECT_EQ(joined, "+++++-");
    EXPECT_EQ(struck, "+++++-");
}

// Makes a plain function of an id out of a message class, so that different classes fit one table
// column. Further constructor arguments follow the id: To<JsonReqUpdateHelperTime, 0> builds the
// message from (id, 0).
template <class Message, auto... kMore>
JsonReqBase To(int id) {
    return Message(id, kMore...);
}

TEST_F(RightsTest, TowardsOtherPlayers) {
    constexpr const char* kOthers[] = {"friend", "giver", "asked", "asks", "stranger", "me", "deleted"};
    Enter({"friend", "giver", "asked", "asks", "stranger", "me", "deleted"});
    for (const char* name : {"friend", "giver", "deleted"}) Befriend("me", name);
    // A request for friendship is kept with the one who asks: "me" has asked "asked", and below
    // "asks" has asked "me". Hence "accept" succeeds for "asks" but not for "asked", while "ask no
    // more" does the reverse.
    Change("me", [&](Account& me) { me.requests = {Id("asked")}, me.gifts = {Id("giver"), Id("deleted")}; });
    Change("asks", [&](Account& other) { other.requests = {Id("me")}; });
    // The friend has asked me for a gift, which is why "send a gift" works once for them and not
    // for the giver, who is a friend as well.
    Change("friend", [&](Account& other) { other.gift_asked = {Id("me")}; });
    std::vector<int> ids;
    // The ids are collected before "deleted" resets their account, because Id finds a player by
    // device and needs one to be there.
    for (const char* name : kOthers) ids.push_back(Id(name));
    As("deleted", net->CreateGameRequest(Texts{}, "Customers", "userReset"));
    // Copied after the reset, so putting the accounts back never revives the deleted player.
    std::vector<Account> players;
    for (const Account& each : server.Players().Everyone()) players.push_back(each);

    const struct {
        const char* what;
        // A plain function pointer, to which a lambda without captures converts too. The good mark
        // needs one, as its string literals cannot be template arguments.
        JsonReqBase (*to)(int id);
        // Two marks per player, in the order of kOthers. A digit is the number the server
        // answered, so "11" is the answer 1 given twice.
        std::array<const char*, 7> told;
    } kCases[] = {
        {"ask for friendship", To<JsonReqAddFriendRequest>, {"--", "--", "--", "+-", "+-", "--", "--"}},
        {"accept", To<JsonReqAddFriend>, {"++", "++", "--", "++", "--", "--", "--"}},
        {"refuse", To<JsonReqRemoveFriendReceive>, {"--", "--", "--", "+-", "--", "--", "--"}},
        {"ask no more", To<JsonReqRemoveFriendRequest>, {"--", "--", "+-", "--", "--", "--", "--"}},
        {"end a friendship", To<JsonReqRemoveFriend>, {"++", "++", "++", "++", "++", "--", "--"}},
        {"ask for a gift", To<JsonReqAddGiftRequest>, {"+-", "--", "--", "--", "--", "--", "--"}},
        {"send a gift", To<JsonReqSendGift>, {"+-", "--", "--", "--", "--", "--", "--"}},
        {"take a gift", To<JsonReqGetGift>, {"--", "+-", "--", "--", "--", "--", "--"}},
        {"borrow", To<JsonReqUpdateHelperTime, 0>, {"++", "++", "++", "++", "++", "--", "--"}},
        {"good mark",
         [](int id) -> JsonReqBase { return JsonReqAddGood(id, "stage", "result"); },
         {"11", "11", "11", "11", "11", "--", "--"}},
    };
    for (const auto& each : kCases)
        for (std::size_t i = 0; i < ids.size(); ++i) {
            // Every account is put back, since accepting or ending a friendship can touch the
            // other side's account as well as mine.
            for (const Account& player : players) server.Players().Store(player);
            const Records before = Kept();
            EXPECT_EQ(Told("me", {each.to(ids[i]), each.to(ids[i])}), each.told[i]) << each.what << ", " << kOthers[i];
            Tell(fmt::format("{}, {}", each.what, kOthers[i]), before);
        }
    ExpectAccepted("tests/server/friends_rights.txt", m_Changes);
}

// The same question as everything stands, and again where something is over, full, closed or another event's.
TEST_F(RightsTest, OfWhatIsOverFullOrClosed) {
    const DateTime noon = stopped_at;
    // Sets the clock from noon and not from where it stands, so waits do not add up: wait(660) is
    // always eleven minutes past noon.
    const auto wait = [&](double seconds) { stopped_at = noon.AddSeconds(seconds); };

    Enter({"me", "friend", "asks", "leader", "finder"});
    Befriend("finder", "me");
    Change("asks", [&](Account& other) { other.requests = {Id("me")}; });
    Team team;
    team.data.team_id = "team", team.data.team_name = "灯の隊", team.data.owner_id = Id("leader");
    // With type 1 a player may join directly; the turn "it wants to be asked" switches it to 0.
    team.data.recruit = true, team.data.approval_type = 1;
    team.data.recruit_time = Now().AddDays(7);
    team.members = {Id("leader")}, team.requests = {Id("asks")};
    server.Players().Store("team", "team", ToJson(team));
    // Membership is written twice, in the team's list and in the leader's account, and the two
    // have to agree.
    Change("leader", [&](Account& other) { other.team_id = "team"; });
    const std::string shadow = Find("finder")->battle_id;
    EXPECT_EQ(Told("finder", JsonReqRequestBigBossRescue(shadow, true, false, false)), "+");
    Change("me", [&](Account& me) {
        // The turn with 599 points is one of too few only as long as the three pieces asked for
        // cost at least 600 together.
        me.events[kFair] = {.run = 1, .point = 1000, .acc_point = 1000};
        me.match_opponents = {Make<EntityMatchUser>()};
        me.match_opponents[0]->user_id = "9";
        // One battle and one change of opponents are left, and the turns "none is left" bring each
        // down to 0.
        me.match_day = GameDay(Now()), me.match_battles = me.match_changes = 1;
    });
    EntityCampaign exchange;
    exchange.code = "event_exchange", exchange.num = kFair;

    EntityCampaign invitation;
    invitation.code = "exchange_select_agent", invitation.num = 1;
    std::string save = R"({"m_UID":"me","m_AgentUnlockData":{"_agents":[)";
    // Thirteen empty places come first, so the one agent who is not locked stands at index 13.
    // This record is stored only in the turn "they are with me".
    for (int agent = 0; agent < 13; ++agent) save += "null,";
    save += R"({"_is_lock":0}]}})";

    // Returns a function that edits the team when the turn comes, not now. It holds its own copy
    // of change, because the lambda passed in is gone by then, and it loads the team afresh so as
    // to start from the restored one.
    const auto change_team = [&](const auto& change) {
        return [&, change] {
            Team changed = *FromJson<Team>(server.Players().Load("team", "team"));
            change(changed);
            server.Players().Store("team", "team", ToJson(changed));
        };
    };
    const auto change_shadow = [&](const auto& change) {
        return [&, change] {
            BossBattle changed = *FromJson<BossBattle>(server.Players().Load("boss", shadow));
            change(changed);
            server.Players().Store("boss", shadow, ToJson(changed));
        };
    };
    // The same delay for an account: the edit is packed up here and reaches Change when the turn
    // happens.
    const auto change = [&](const char* name, const auto& change) {
        return [this, name, change] { Change(name, change); };
    };
    // Keeps whoever is there and adds made-up ids up to the count. A list of one gets 1001 to 1029
    // and then holds 30; a longer list stays as it is.
    const auto fill = [](List<int>& people, int count = kFull) {
        while (people.Count() < count) people.push_back(1000 + people.Count());
    };
    const auto make_friends = [&](Account& player) { fill(player.friends); };
    const auto fill_team = change_team([&](Team& full) { fill(full.members); });
    // Now() is read when the turn happens, so recruiting ended one second before the clock of that
    // turn.
    const auto end_recruiting = change_team([](Team& closed) { closed.data.recruit_time = Now().AddSeconds(-1); });

    // One thing that stands in the way: its name for the table, and the step that brings it about
    // after everything has been put back.
    struct Turn {
        const char* because;
        std::function<void()> happens;
    };
    const struct {
        const char *what, *who;
        // Built once with the table, before any turn happens, so every turn of a row gets the same
        // question.
        JsonReqBase message;
        // May be empty; the question is then put only once, as everything stands.
        std::vector<Turn> turns;
    } kCases[] = {
        {"join a team",
         "me",
         JsonReqEntryTeam("team"),
         {{"it is full", fill_team},
          {"it takes nobody any more", end_recruiting},
          {"it wants to be asked", change_team([](Team& strict) { strict.data.approval_type = 0; })},
          {"I have just left one", change("me", [](Account& me) { me.team_left = Now().AddSeconds(-3600); })}}},
        {"ask a team",
         "me",
         JsonReqRequestTeam("team"),
         {{"it is full", fill_team}, {"it takes nobody any more", end_recruiting}}},
        {"let somebody in",
         "leader",
         JsonReqRequestApprovalTeam(Id("asks")),
         {{"it is full", fill_team},
          {"they are elsewhere", change("asks", [](Account& one) { one.team_id = "other"; })}}},
        {"ask for friendship",
         "me",
         JsonReqAddFriendRequest(Id("friend")),
         {{"they have enough", change("friend", make_friends)},
          {"I have enough", change("me", make_friends)},
          {"I ask enough", change("me", [&](Account& me) { fill(me.requests); })}}},
        {"accept a friend",
         "me",
         JsonReqAddFriend(Id("asks")),
         {{"they have enough", change("asks", make_friends)}, {"I have enough", change("me", make_friends)}}},
        {"come to help",
         "me",
         JsonReqSetBigBossRescueEntry(shadow),
         {{"it is full", change_shadow([](BossBattle& full) {
               while (full.members.Count() < kFull) full.members.push_back(Make<EntityBigBossBattleMember>());
           })},
          {"it was called long ago", [&] { wait(660); }},
          {"its hour is over", [&] { wait(3660); }}}},
        {"call for help",
         "finder",
         JsonReqRequestBigBossRescue(shadow, false, false, true),
         {{"it is fought alone", change_shadow([](BossBattle& alone) { alone.data.rescue_disable = true; })},
          {"its hour is over", [&] { wait(3660); }}}},
        {"set out against a great shadow",
         "me",
         JsonReqSetBigBossMyEntry(kNest, kNestStage, false, false, ENEMY_ID{}, 1, 1, 5, "", false, false),
         {{"its week is over", [&] { wait(7 * 86400); }}}},
        {"exchange",
         "me",
         JsonReqExchangeFin(exchange, 2114, 3),
         {{"there are too few points", change("me", [](Account& me) { me.events[kFair].point = 599; })},
          {"it is over", [&] { wait(10 * 86400); }},
          {"the next run has begun", [&] { wait(14 * 86400); }}}},
        {"exchange the other event's goods", "me", JsonReqExchangeFin(exchange, 2124, 1), {}},
        {"exchange too many", "me", JsonReqExchangeFin(exchange, 2114, 11), {}},
        {"celebrate points",
         "me",
         JsonReqUpdateEventData(kFair, {{"step_point", 1000}, {"step", 1}}),
         {{"the next run has begun", [&] { wait(14 * 86400); }}}},
        {"set out for a match",
         "me",
         JsonReqBaseMatchBattleStart(*server.Players().FindByDevice("me")->match_opponents[0]),
         {{"none is left", change("me", [](Account& me) { me.match_battles = 0; })},
          {"beaten already", change("me", [](Account& me) { me.match_beaten = {"9"}; })},
          {"others have come", change("me", [](Account& me) { me.match_opponents[0]->user_id = "8"; })}}},
        {"ask for other opponents",
         "me",
         JsonReqBaseMatchUpdate(),
         {{"none is left", change("me", [](Account& me) { me.match_changes = 0; })}}},
        {"show an agent whom nobody knows", "me", JsonReqUpdateAgentStatus(EntityAgent()), {}},
        {"take what somebody wears beside their arms",
         "me",
         JsonReqExchangeFin(invitation, 20134, 1),
         {{"they are with me", [&] { server.Players().StoreSave(*server.Players().FindByDevice("me"), save); }}}},
    };
    std::vector<Account> players;
    for (const Account& each : server.Players().Everyone()) players.push_back(each);
    const std::string battle = server.Players().Load("boss", shadow), stood = server.Players().Load("team", "team");
    std::string table;
    for (const auto& each : kCases) {
        std::vector<Turn> turns = each.turns;
        // The first turn changes nothing and has no name, so each row begins with the answer that
        // the others are to be compared with.
        turns.insert(turns.begin(), {"", [] {}});
        for (const Turn& turn : turns) {
            for (const Account& player : players) {
                server.Players().Store(player);
                // Saves are emptied as well, because one turn stores a record for "me" that would
                // otherwise reach into later turns.
                server.Players().StoreSave(player, "");
            }
            server.Players().Store("boss", shadow, battle);
            server.Players().Store("team", "team", stood);
            // The clock goes back before the turn happens, since some turns reckon from Now() and
            // others move the clock themselves.
            stopped_at = noon;
            turn.happens();
            // Taken after the turn, so its own edits are not listed among the changes of the
            // request.
            const Records before = Kept();
            std::string why = Told(each.who, each.message) == "-" ? " refused: " + net->ErrorText() + ";" : "";
            // An error text may have several lines, but the table needs one line per turn.
            std::ranges::replace(why, '\n', ' ');
            // Gives, for instance, "join a team, but it is full - refused: ...;" and then the
            // changes; the unnamed turn leaves out the middle part and starts "join a team -".
            table += fmt::format("{}{}{} -{}{}\n", each.what, *turn.because ? ", but " : "", turn.because, why,
                                 ChangesSince(before));
        }
    }
    // The turns have no expectations of their own, so a changed answer shows only in this
    // comparison.
    ExpectAccepted("tests/server/closed_rights.txt", table);
}

}  // namespace
}  // namespace zel
