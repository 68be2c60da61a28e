// Who may do what in a battle against a big boss and with other players, what the same question brings again, and what
// it changes in whose account.
#include "../accepted.h"
#include "net/messages/battle.h"
#include "net/messages/big_boss.h"
#include "net/messages/friends.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/people.h"
#include "online_test.h"

namespace zel {
namespace {

class RightsTest : public OnlineTest {
  protected:
    void SetUp() override {
        server.content.residents.clear();
        server.content.teams.clear();
        OnlineTest::SetUp();
    }
    void Enter(std::initializer_list<const char*> names) {
        for (const char* name : names) {
            As(name, net->CreateGameRequest(Texts{}, "Games", "register"));
            Change(name, [&](Account& player) { player.nickname = name; });
        }
    }
    int Id(const std::string& name) { return server.Players().FindByDevice(name)->user_id; }
    template <class F>
    void Change(const std::string& name, const F& change) {
        Account player = *server.Players().FindByDevice(name);
        change(player);
        server.Players().Store(player);
    }
    void Befriend(const std::string& one, const std::string& other) {
        Change(one, [&](Account& player) { player.friends.push_back(Id(other)); });
        Change(other, [&](Account& player) { player.friends.push_back(Id(one)); });
    }
    std::string As(const std::string& name, const SysNet::Client& client) {
        client->Headers.Set("login-udid", name);
        Send(client);
        return client->WWWText;
    }
    // "-": refused, "0": nothing is there, a number as it is, "+": anything else.
    std::string Told(const std::string& name, const JsonReqBase& message) {
        const std::string text = As(name, net->CreateGameRequest(message));
        if (!net->IsSuccess()) return "-";
        const std::string answer = text.substr(text.find(':') + 1);
        if (answer == "null}" || answer == "[]}") return "0";
        return std::isdigit(static_cast<unsigned char>(answer[0])) ? answer.substr(0, answer.size() - 1) : "+";
    }
    std::string Told(const std::string& name, std::initializer_list<JsonReqBase> messages) {
        std::string told;
        for (const JsonReqBase& each : messages) told += Told(name, each);
        return told;
    }

    Ptr<EntityBigBossData> Find(const std::string& name) {
        const JsonReqSetBigBossMyEntry entry(0, 3020201, false, false, ENEMY_ID{}, 1, 1, 5, "", false, false);
        As(name, net->CreateGameRequest(entry));
        return net->ParseJSON<JsonResSetBigBossMyEntry>()->entryMyBattle;
    }
    static JsonReqBase StrikeAtOnce(const std::string& id) {
        return Command<"quickAttack", "BigBossBattles/quickAttack", Arg<"setting_data">, Arg<"status_data">>(
            fmt::format(R"({{"m_BigBossBattleId":"{}"}})", id), R"({"power":"1"})");
    }
};

TEST_F(RightsTest, OfThoseWhoMeetABigBoss) {
    constexpr const char* kRoles[] = {"finder", "helper", "called", "stranger", "gone"};
    Enter({"finder", "helper", "called", "stranger", "gone"});
    for (const char* name : {"helper", "called", "gone"}) Befriend("finder", name);
    const auto battle = Find("finder");
    const std::string id = battle->battle_id;
    const auto strike = [&](int dmg) { return SendBigBossDmg(id, {{.dmg = dmg, .ticks = dmg}}, 1); };
    const JsonReqSetBigBossRescueEntry join(id);
    const JsonReqResetBigBossBattle leave(id);
    EXPECT_EQ(Told("finder", JsonReqRequestBigBossRescue(id, true, false, false)), "+");
    for (const char* name : {"helper", "gone"}) EXPECT_EQ(Told(name, {join, strike(7)}), "++");
    EXPECT_EQ(Told("gone", leave), "+");
    const std::string open = server.Players().Load("boss", id);
    EXPECT_EQ(Told("finder", strike(9)), "+");
    EXPECT_EQ(Told("helper", strike(battle->hp_max)), "+");
    const std::string beaten = server.Players().Load("boss", id);

    EntityBigBossData mood;
    mood.battle_id = id;
    const struct {  // each is told twice, as it is asked twice
        const char* what;
        JsonReqBase message;
        const std::string& battle;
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
            server.Players().Store("boss", id, each.battle);
            const Records before = Kept();
            EXPECT_EQ(Told(kRoles[role], {each.message, each.message}), each.told[role])
                << each.what << ", " << kRoles[role];
            Tell(fmt::format("{}, {}", each.what, kRoles[role]), before);
        }
    ExpectAccepted("tests/server/boss_rights.txt", m_Changes);
    // Who leaves when it is over already misses nothing.
    server.Players().Store("boss", id, beaten);
    EXPECT_EQ(Told("helper", {leave, JsonReqGetBigBossResultList()}), "++");
}

TEST_F(RightsTest, NobodyHelpsInMoreThanFiveBattles) {
    Enter({"helper", "1", "2", "3", "4", "5", "6"});
    std::string joined, struck;
    for (const char* finder : {"1", "2", "3", "4", "5", "6"}) {
        const std::string id = Find(finder)->battle_id;
        EXPECT_EQ(Told(finder, JsonReqRequestBigBossRescue(id, false, false, true)), "+");
        joined += Told("helper", JsonReqSetBigBossRescueEntry(id));
        struck += Told("helper", StrikeAtOnce(id));
    }
    EXPECT_EQ(joined, "+++++-");
    EXPECT_EQ(struck, "+++++-");
}

template <class Message, auto... kMore>
JsonReqBase To(int id) {
    return Message(id, kMore...);
}

TEST_F(RightsTest, TowardsOtherPlayers) {
    constexpr const char* kOthers[] = {"friend", "giver", "asked", "asks", "stranger", "me", "deleted"};
    Enter({"friend", "giver", "asked", "asks", "stranger", "me", "deleted"});
    for (const char* name : {"friend", "giver", "deleted"}) Befriend("me", name);
    Change("me", [&](Account& me) { me.requests = {Id("asked")}, me.gifts = {Id("giver"), Id("deleted")}; });
    Change("asks", [&](Account& other) { other.requests = {Id("me")}; });
    Change("friend", [&](Account& other) { other.gift_asked = {Id("me")}; });
    std::vector<int> ids;
    for (const char* name : kOthers) ids.push_back(Id(name));
    As("deleted", net->CreateGameRequest(Texts{}, "Customers", "userReset"));
    std::vector<Account> players;
    for (const Account& each : server.Players().Everyone()) players.push_back(each);

    const struct {
        const char* what;
        JsonReqBase (*to)(int id);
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
            for (const Account& player : players) server.Players().Store(player);
            const Records before = Kept();
            EXPECT_EQ(Told("me", {each.to(ids[i]), each.to(ids[i])}), each.told[i]) << each.what << ", " << kOthers[i];
            Tell(fmt::format("{}, {}", each.what, kOthers[i]), before);
        }
    ExpectAccepted("tests/server/friends_rights.txt", m_Changes);
}

}  // namespace
}  // namespace zel
