// Who may do what in a team, what a second call changes, and what a month's end brings.
#include "../../server/teams.h"

#include <gmock/gmock.h>

#include "../accepted.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/scores.h"
#include "online_test.h"

namespace zel {
namespace {

using testing::IsEmpty;
using testing::SizeIs;

// Five players are registered with a server that has no residents of its own, and each test speaks
// as one of them by putting that player's name into the login header. Most tests go through real
// requests. They turn to the stored records to set up what would take days, or to see what a
// request left behind.
class TeamsTest : public OnlineTest {
  protected:
    // The content is changed before the base class sets up. Without residents, the member and
    // request counts below come from the five players alone; tests that need residents add them
    // themselves.
    void SetUp() override {
        server.content.residents.clear();
        server.content.teams.clear();
        // The word that makes the name "ばか者" unfit in TakesWordsAsItsFieldsDo.
        server.content.forbidden_names = {"ばか"};
        OnlineTest::SetUp();
        for (const char* name : {"長", "副", "衆", "客", "外"}) {
            const SysNet::Client client = net->CreateGameRequest(Texts{}, "Games", "register");
            // The name doubles as the device id, so FindByDevice(name) finds the account that this
            // request has just made.
            client->Headers.Set("login-udid", name);
            Send(client);
            Account account = Player(name);
            account.nickname = name;
            // Teams show this as owner_code, which is how the test of the heir can tell whose code
            // it is.
            account.online_id = std::string("code") + name;
            server.Players().Store(account);
        }
    }
    // A copy: changes to it count once they are stored again. The name must belong to a registered
    // device, as the result is dereferenced unchecked.
    Account Player(const std::string& name) { return *server.Players().FindByDevice(name); }
    int Id(const std::string& name) { return Player(name).user_id; }
    // Throws when there is no team, and gives the first one read when there are several. The team
    // is const, so tests that change it make a DeepCopy and store that.
    Ptr<const Team> OnlyTeam() { return server.Players().ReadAll<Team>("team").at(0); }

    // Empty when the request was refused. Callers dereference the answer at once, so this is for
    // requests that have to succeed; Try is for those that may not.
    template <class Answer>
    std::optional<Answer> Ask(const std::string& name, const JsonReqBase& message) {
        const SysNet::Client client = net->CreateGameRequest(message);
        client->Headers.Set("login-udid", name);
        Send(client);
        return net->IsSuccess() ? net->ParseJSON<Answer>() : std::nullopt;
    }
    // "OK", another short answer, "…" for a longer one, or "-" when it was refused.
    std::string Try(const std::string& name, const JsonReqBase& message) {
        const SysNet::Client client = net->CreateGameRequest(message);
        client->Headers.Set("login-udid", name);
        Send(client);
        if (!net->IsSuccess()) return "-";
        const std::string& text = client->WWWText;
        // The value starts behind the first colon and quote and ends before the closing quote and
        // brace. In {"a":"OK"}, 10 bytes long, the colon is at 4, so 10 - 4 - 4 = 2 bytes are
        // taken from 6 on: OK.
        const std::size_t from = text.find(":\"");
        // The test for npos has to come first: it keeps an empty answer away from back() and from
        // the index behind it.
        return from == text.npos || text.back() != '}' || text[text.size() - 2] != '"' || text.size() > 60
                   ? "…"
                   : text.substr(from + 2, text.size() - from - 4);
    }
    // Founding takes two requests: one creates the team, the other makes its creator enter it and
    // tells the id. With approval 0 others have to ask and be let in; with 1 they enter at once.
    std::string Found(const std::string& name, int approval) {
        EXPECT_EQ(Try(name, JsonReqCreateTeam("灯の隊", "ようこそ", true, 0, approval)), "…");
        return Ask<JsonResEntryOwnerTeam>(name, JsonReqEntryOwnerTeam())->entryOwnerTeam->team_id;
    }
    // With a leader, one who helps, a plain member, and a guest who waits for an answer.
    std::string FoundWithAll() {
        // Approval 0, as the requests below need a team that doesn't let people in by itself.
        const std::string id = Found("長", 0);
        for (const char* name : {"副", "衆"}) {
            EXPECT_EQ(Try(name, JsonReqRequestTeam(id)), "OK");
            EXPECT_EQ(Try("長", JsonReqRequestApprovalTeam(Id(name))), "OK");
        }
        // Comes after the loop, since 副 has to be a member before being appointed. The request of
        // 客 is left open for the tests to answer.
        EXPECT_EQ(Try("長", JsonReqSubOwnerAppointTeam(Id("副"))), "OK");
        EXPECT_EQ(Try("客", JsonReqRequestTeam(id)), "OK");
        return id;
    }
    // For players who are in a team, as my_team is dereferenced. The request does more than read:
    // tests below send it to let a month's end take effect or a resident come in.
    EntityTeam Own(const std::string& name) {
        return *Ask<JsonResCheckTeam>(name, JsonReqCheckTeam())->checkTeam->my_team;
    }
    // The clock stays as it is. The month the server has on record is put back to the one before,
    // so the next request finds that a new one has begun.
    void EndMonth() {
        const DateTime last = Month(TeamMonth(Now()).AddDays(-1));
        server.Players().Store("team_months", "now", fmt::format(R"({{"now":{}}})", ToJson(last)));
    }
};

TEST_F(TeamsTest, EachRoleHasItsRights) {
    // Stopped before the team is founded, so that times written into the records are the same in
    // each run and can be compared with the accepted file.
    stopped_at = *DateTime::Parse("2027/03/17 12:00:30");
    const std::string team = FoundWithAll();
    // Messages name players by number, so the ids are looked up before the table is built.
    const int helper = Id("副"), member = Id("衆"), guest = Id("客"), leader = Id("長");
    // What leader, helper, member and outsider are told, and the leader when asking for the same again.
    const struct {
        const char* what;
        JsonReqBase message;
        // The four answers stand in the order of kRoles. The last one is for the leader's second
        // try, made on what the first one left: approving the same guest twice gives OK and then a
        // refusal, as no request is left, while refusing twice gives OK both times.
        std::string told[4], again;
    } kCases[] = {
        {"settings", JsonReqUpdateTeamSetting("", true, 1, 0), {"…", "…", "-", "-"}, "…"},
        {"list requests", JsonReqGetTeamRequestList(), {"…", "…", "-", "-"}, "…"},
        {"approve", JsonReqRequestApprovalTeam(guest), {"OK", "OK", "-", "-"}, "-"},
        {"refuse", JsonReqRequestRemoveTeam(guest), {"OK", "OK", "-", "-"}, "OK"},
        {"hand over", JsonReqOwnerTransferTeam(helper), {"OK", "-", "-", "-"}, "-"},
        {"appoint", JsonReqSubOwnerAppointTeam(member), {"OK", "-", "-", "-"}, "OK"},
        {"dismiss", JsonReqSubOwnerDismissalTeam(helper), {"OK", "-", "-", "-"}, "OK"},
        {"expel a member", JsonReqUnfrockTeam(member), {"OK", "OK", "-", "-"}, "-"},
        {"expel a helper", JsonReqUnfrockTeam(helper), {"OK", "-", "-", "-"}, "-"},
        {"expel the leader", JsonReqUnfrockTeam(leader), {"-", "-", "-", "-"}, "-"},
        {"speak", JsonReqAddTeamChat("やあ"), {"OK", "OK", "OK", "-"}, "OK"},
        {"leave", JsonReqOptoutTeam(), {"OK", "OK", "OK", "OK"}, "OK"},
    };
    // The team and all accounts as they are before the first case, to be put back ahead of each
    // one.
    const std::string kept = ToJson(*OnlyTeam());
    std::vector<Account> players;
    for (const Account& account : server.Players().Everyone()) players.push_back(account);
    const char* kRoles[] = {"長", "副", "衆", "外"};
    for (const auto& each : kCases)
        for (int role = 0; role < 4; ++role) {
            SCOPED_TRACE(fmt::format("{}, {}", each.what, kRoles[role]));
            // Each pair of case and role starts from the same state. Otherwise "hand over" would
            // leave 長 without the rights that "appoint" expects in the next row.
            for (const Account& account : players) server.Players().Store(account);
            server.Players().Store("team", team, kept);
            // Taken after the state was put back, so that Tell sees what the request changed and
            // not the restoring.
            const Records before = Kept();
            EXPECT_EQ(Try(kRoles[role], each.message), each.told[role]);
            Tell(fmt::format("{}, {}", each.what, kRoles[role]), before);
            // The second try comes after Tell, so what it changes isn't in the accepted text; its
            // answer alone is checked.
            if (role != 0) continue;
            EXPECT_EQ(Try(kRoles[role], each.message), each.again);
        }
    // The table checks the answers; this compares what the first tries changed in the records,
    // gathered over all cases.
    ExpectAccepted("tests/server/teams_rights.txt", m_Changes);
}

// The waiting guest is counted for the leader but not for a plain member, who couldn't answer the
// request anyway.
TEST_F(TeamsTest, OnlyWhoMayAnswerRequestsHearsOfThem) {
    FoundWithAll();
    EXPECT_EQ(Own("長").request_count, 1);
    EXPECT_EQ(Own("衆").request_count, 0);
    // Whoever has joined elsewhere waits for nobody any more.
    const std::string other = Found("外", 1);
    EXPECT_EQ(Try("客", JsonReqEntryTeam(other)), "OK");
    EXPECT_EQ(Own("長").request_count, 0);
    EXPECT_THAT(Ask<JsonResGetTeamRequestList>("長", JsonReqGetTeamRequestList())->getTeamRequestList, IsEmpty());
    // There are two teams by now. Whichever OnlyTeam gives, 客 belongs to one already and is
    // refused.
    EXPECT_EQ(Try("客", JsonReqRequestTeam(OnlyTeam()->data.team_id)), "-");
}

// Stops between the two steps of founding: 客 has created a team but not entered it yet. Approving
// the older request in that gap would put 客 into one team with another one waiting.
TEST_F(TeamsTest, WhoPaysForATeamIsLetIntoNoOther) {
    FoundWithAll();
    EXPECT_EQ(Try("客", JsonReqCreateTeam("新", "", true, 0, 0)), "…");
    EXPECT_EQ(Try("長", JsonReqRequestApprovalTeam(Id("客"))), "-");
    // The refused approval has spoiled nothing, and the second step still works.
    EXPECT_EQ(Try("客", JsonReqEntryOwnerTeam()), "…");
}

TEST_F(TeamsTest, WhoeverLeavesStaysOutForTwoDays) {
    // One team that has to be asked and one that is open, so that both ways in can be tried.
    const std::string team = FoundWithAll(), open = Found("外", 1);
    EXPECT_EQ(Try("衆", JsonReqOptoutTeam()), "OK");
    // Tries the three ways into a team: founding one, entering an open one and asking at the old
    // one. Each refusal adds a dash, so "---" means that all are shut.
    const auto barred = [&] {
        return Try("衆", JsonReqCreateTeam("新", "", true, 0, 0)) + Try("衆", JsonReqEntryTeam(open)) +
               Try("衆", JsonReqRequestTeam(team));
    };
    EXPECT_EQ(barred(), "---");
    const auto info = Ask<JsonResCheckTeam>("衆", JsonReqCheckTeam())->checkTeam->team_info;
    EXPECT_TRUE(info->is_lock);
    // In seconds: 48 * 3600 = 172800, the whole time, as 衆 has only just left.
    EXPECT_EQ(info->limit_time, 48 * 3600);
    Account account = Player("衆");
    // One second more than the two days, 172801 in all, instead of waiting for them.
    account.team_left = Now().AddSeconds(-48 * 3600 - 1);
    server.Players().Store(account);
    EXPECT_EQ(Try("衆", JsonReqEntryTeam(open)), "OK");
    // Whoever is thrown out hasn't left, and whoever was just let in has no request to take back.
    EXPECT_EQ(Try("長", JsonReqUnfrockTeam(Id("副"))), "OK");
    EXPECT_EQ(Try("副", JsonReqEntryTeam(open)), "OK");
    EXPECT_EQ(Try("長", JsonReqRequestApprovalTeam(Id("客"))), "OK");
    // The first is the team that 客 is in by now, the second one that 客 didn't ask.
    for (const std::string& asked : {team, open}) EXPECT_EQ(Try("客", JsonReqRequestCancelTeam(asked)), "-");
}

// The helper inherits, not the plain member. The new leader must lose the helper's mark, lend the
// team its own name and code, and be able to use a leader's right: appointing 衆 is refused to
// helpers in EachRoleHasItsRights.
TEST_F(TeamsTest, TheHeirOfALeaderIsOneInAllRespects) {
    FoundWithAll();
    EXPECT_EQ(Try("長", JsonReqOptoutTeam()), "OK");
    const EntityTeam team = Own("副");
    EXPECT_TRUE(team.is_owner);
    EXPECT_FALSE(team.is_sub_owner);
    EXPECT_EQ(team.owner_name, "副");
    EXPECT_EQ(team.owner_code, "code副");
    EXPECT_EQ(Try("副", JsonReqSubOwnerAppointTeam(Id("衆"))), "OK");
}

TEST_F(TeamsTest, TakesWordsAsItsFieldsDo) {
    // Ten characters and five more, the longest name that is accepted here; in UTF-8 it takes 45
    // bytes.
    const std::string fifteen = "一二三四五六七八九十一二三四五";
    // The first row gives the type that the braced rows take. Each later row has one thing wrong:
    // a sixteenth character, no name, a name of blanks that can't be seen, a line break, a
    // forbidden word inside a longer one, a message of 60 characters, or a policy of 7.
    for (const auto& [name, message, policy, told] : {std::tuple(fifteen, std::string(), 0, "…"),
                                                      {fifteen + "六", "", 0, "-"},
                                                      {"", "", 0, "-"},
                                                      {"　\u200B", "", 0, "-"},
                                                      {"二\n行", "", 0, "-"},
                                                      {"ばか者", "", 0, "-"},
                                                      {"灯", fifteen + fifteen + fifteen + fifteen, 0, "-"},
                                                      {"灯", "", 7, "-"}})
        EXPECT_EQ(Try("外", JsonReqCreateTeam(name, message, true, policy, 0)), told) << name;
    FoundWithAll();
    std::string line;
    // A hundred characters, 300 bytes in UTF-8, still pass as a line of chat; one more is refused.
    for (int i = 0; i < 100; ++i) line += "あ";
    EXPECT_EQ(Try("衆", JsonReqAddTeamChat(line)), "OK");
    EXPECT_EQ(Try("衆", JsonReqAddTeamChat(line + "あ")), "-");
}

TEST_F(TeamsTest, NobodyComesWhereRecruitingIsOver) {
    const std::string id = Found("長", 1);
    // A new team recruits for more than six days, so it is the change below that closes it.
    EXPECT_GT(Own("長").recruit_time.SecondsSince(Now()), 6 * 86400);
    Team team = DeepCopy(*OnlyTeam());
    // One second ago is enough. Approval is still 1, so the time alone keeps 衆 out.
    team.data.recruit_time = Now().AddSeconds(-1);
    server.Players().Store("team", id, ToJson(team));
    EXPECT_EQ(Try("衆", JsonReqEntryTeam(id)), "-");
    // With 1 as the last argument the search leaves out the closed team; with 0 and a part of its
    // name it is still found.
    EXPECT_THAT(Ask<JsonResGetTeamSearch>("衆", JsonReqGetTeamSearch("", "", 2, 2, 1))->getTeamSearch, IsEmpty());
    EXPECT_THAT(Ask<JsonResGetTeamSearch>("衆", JsonReqGetTeamSearch("灯", "", 2, 2, 0))->getTeamSearch, SizeIs(1));
}

TEST_F(TeamsTest, OnlyTheOpenChatReadsLines) {
    FoundWithAll();
    EXPECT_EQ(Try("衆", JsonReqAddTeamChat("こんばんは")), "OK");
    // Kept as a number, since looking at the team twice has to give the same count.
    const int unread = Own("長").chat_updated;
    EXPECT_GT(unread, 0);
    EXPECT_EQ(Own("長").chat_updated, unread);  // looking at the team reads nothing
    EXPECT_EQ(Own("衆").chat_updated, 0);       // own lines are no news
    // Changed after the line was sent, and yet the line comes with agent 3: the agent is looked up
    // when the chat is read.
    EXPECT_EQ(Try("衆", JsonReqChangeChatAgent(3)), "OK");
    // Without a log id this gets the lines there are and marks them as read, which brings
    // chat_updated to 0 further down.
    const auto lines = Ask<JsonResGetTeamChat>("長", JsonReqGetTeamChat(""))->getTeamChat;
    EXPECT_EQ(lines.back()->message, "こんばんは");
    EXPECT_EQ(lines.back()->agent_id, AGENT_ID{3});  // who speaks for them now
    EXPECT_EQ(Own("長").chat_updated, 0);
    // With the id of the last line it asks for newer ones, and there are none.
    EXPECT_THAT(Ask<JsonResGetTeamChat>("長", JsonReqGetTeamChat(lines.back()->log_id))->getTeamChat, IsEmpty());
}

// The month is settled by the first request after its end. The team gets its place, its experience
// and its emblem and starts again from 0 points; its members are paid by mail if they were there
// in time.
TEST_F(TeamsTest, AMonthEndsOnceAndPaysWhoWasThere) {
    const std::string id = FoundWithAll();
    Team team = DeepCopy(*OnlyTeam());
    // 900 + 600 = 1500, which the team shows as its points while the month lasts.
    team.points = {{Id("長"), 900}, {Id("衆"), 600}};
    server.Players().Store("team", id, ToJson(team));
    for (const char* name : {"長", "衆"}) {  // one was there in time, one came late
        Account account = Player(name);
        // An empty time lies before any month, so 長 was there in time; 衆 came just now, too late
        // for a month that is over. The std::string makes this compare text, not pointers.
        account.team_joined = name == std::string("長") ? DateTime() : Now();
        server.Players().Store(account);
    }
    EXPECT_EQ(Own("長").ranking_point, 1500);
    EndMonth();
    // This request settles the month, so the mail is counted after it.
    EntityTeam own = Own("長");
    EXPECT_EQ(own.prev_ranking, 1);
    EXPECT_EQ(own.team_rank, 7);  // the first emblem
    EXPECT_EQ(own.ranking_point, 0);
    EXPECT_GT(own.exp, 0);
    EXPECT_TRUE(own.rank_changed);
    // 衆 made 600 of the points, but having come late hears of no new rank and gets no mail.
    EXPECT_FALSE(Own("衆").rank_changed);
    const std::size_t mails = Player("長").mail.size();
    EXPECT_GT(mails, 0u);
    EXPECT_THAT(Player("衆").mail, IsEmpty());
    // Tells what was paid and takes back the sign of a changed rank. It pays nothing itself: the
    // number of mails is the same before and after.
    const auto seen = Ask<JsonResGetTeamRankIncentive>("長", JsonReqGetTeamRankIncentive())->getTeamRankIncentive;
    EXPECT_EQ(seen->rank, 1);
    EXPECT_EQ(seen->incentives.size(), mails);
    EXPECT_FALSE(Own("長").rank_changed);
    EXPECT_EQ(Player("長").mail.size(), mails);
}

// Points are kept in the team under the player's id and stay there when the player leaves, so 長
// still sees the 600 that 衆 made.
TEST_F(TeamsTest, PointsStayWhereTheyWereMade) {
    const std::string id = FoundWithAll();
    Team team = DeepCopy(*OnlyTeam());
    team.points[Id("衆")] = 600;
    server.Players().Store("team", id, ToJson(team));
    EXPECT_EQ(Try("衆", JsonReqOptoutTeam()), "OK");
    EXPECT_EQ(Own("長").ranking_point, 600);
}

// From before they came or left.
TEST_F(TeamsTest, AnAccountOutOfAnOlderCopyFindsItsTeam) {
    const std::string id = FoundWithAll();
    // Two accounts that disagree with the team: 衆 is on its list but has no team id, and 外 has the
    // id but isn't on the list. The list decides in both cases.
    for (const auto& [name, team] : {std::pair("衆", std::string()), {"外", id}}) {
        Account account = Player(name);
        account.team_id = team;
        server.Players().Store(account);
    }
    EXPECT_EQ(Own("衆").team_id, id);
    EXPECT_FALSE(Ask<JsonResCheckTeam>("外", JsonReqCheckTeam())->checkTeam->my_team);
    EXPECT_EQ(Try("衆", JsonReqOptoutTeam()), "OK");
    // The list had three, and leaving took off the right one although the account had been out of
    // step.
    EXPECT_EQ(OnlyTeam()->members.Count(), 2);
}

TEST_F(TeamsTest, DeletedPlayersLeaveNoTrace) {
    FoundWithAll();
    // One has an open request and the other leads the team, so deleting them has to withdraw the
    // request, take a member off the list and find an heir.
    for (const char* name : {"客", "長"}) {
        const SysNet::Client client = net->CreateGameRequest(Texts{}, "Customers", "userReset");
        client->Headers.Set("login-udid", name);
        Send(client);
        EXPECT_TRUE(net->IsSuccess());
    }
    const EntityTeam team = Own("副");
    EXPECT_EQ(team.request_count, 0);
    // 副 and 衆 are left of three.
    EXPECT_EQ(team.member_count, 2);
    EXPECT_TRUE(team.is_owner);
}

// The team is open, so residents without one may come in by themselves when its state is asked
// for. Three are waiting, which shows that it is the day that holds the others back.
TEST_F(TeamsTest, OneResidentADayJoinsWhereNobodyIsAsked) {
    for (const char* name : {"ユズ", "ハル", "ナギ"}) {
        Account account = server.Players().Create("");
        account.nickname = name;
        account.is_resident = true;
        server.Players().Store(account);
    }
    Found("長", 1);
    // The first look brings one resident in beside the founder; the next two on the same day bring
    // nobody.
    for (const int members : {2, 2, 2}) EXPECT_EQ(Own("長").member_count, members);
    for (const auto& each : server.Players().All())
        if (each->is_resident && !each->team_id.empty()) {
            Account yesterday = *each;
            // Moves the arrival back by a day, which makes room for one more: 3 members, and again
            // no fourth on the second look.
            yesterday.team_joined = yesterday.team_joined.AddDays(-1);
            server.Players().Store(yesterday);
        }
    for (const int members : {3, 3}) EXPECT_EQ(Own("長").member_count, members);
}

TEST_F(TeamsTest, ResidentsHaveTeamsAndLookForOnes) {
    // ユズ gets a team from the content below; ハル stays without one and is the one who asks later.
    for (const char* name : {"ユズ", "ハル"}) {
        Account account = server.Players().Create("");
        account.nickname = name;
        account.is_resident = true;
        server.Players().Store(account);
    }
    server.content.teams = {Make<ResidentTeam>(ResidentTeam{"灯守り", "歓迎", 0, 0, 0, {"ユズ"}})};
    server.content.team_points = {{"ユズ", 1000}};
    // The resident team wasn't stored by this test: it is made from the content and turns up in a
    // search like a player's team.
    const auto found = Ask<JsonResGetTeamSearch>("外", JsonReqGetTeamSearch("", "", 2, 2, 1))->getTeamSearch;
    ASSERT_THAT(found, SizeIs(1));
    EXPECT_EQ(Try("外", JsonReqRequestTeam(found[0]->team_id)), "OK");
    EXPECT_FALSE(Ask<JsonResCheckTeam>("外", JsonReqCheckTeam())->checkTeam->my_team);  // they take their time
    Account account = Player("外");
    // Just over a minute since asking, after which the residents have made up their minds.
    account.team_asked = Now().AddSeconds(-61);
    server.Players().Store(account);
    Team team = DeepCopy(*OnlyTeam());
    // An empty time would close a player's team. Here 外 is let in all the same, and the team shows
    // a time that is still to come.
    team.data.recruit_time = DateTime();
    server.Players().Store("team", team.data.team_id, ToJson(team));
    EXPECT_EQ(Own("外").team_name, "灯守り");
    EXPECT_GT(Own("外").recruit_time, Now()) << "their doors are always open";
    // The other one asks, and never again once it was refused.
    Found("長", 0);
    EXPECT_EQ(Own("長").request_count, 1);
    const auto asks = Ask<JsonResGetTeamRequestList>("長", JsonReqGetTeamRequestList())->getTeamRequestList;
    EXPECT_EQ(Try("長", JsonReqRequestRemoveTeam(asks[0]->user_id)), "OK");
    // Looking again would bring a new request if the refusal were forgotten.
    EXPECT_EQ(Own("長").request_count, 0);
}

}  // namespace
}  // namespace zel
