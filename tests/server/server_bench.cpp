// How long the server's pages take with 1,000 players and 100 teams, from the question to the answer. Wanted are 20 ms
// at most.
#include <benchmark/benchmark.h>

#include <chrono>

#include "data/defs/enums/agent.h"
#include "net/messages/friends.h"
#include "net/messages/rankings.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "net/records/sent.h"
#include "online_test.h"

namespace zel {
namespace {

// Fills a server with 1,000 registered players and measures how long single pages take for one of
// them. Crowd takes the network and the server from OnlineTest, but no test runner drives it, so
// its constructor and destructor call SetUp and TearDown themselves. Pages builds one Crowd, then
// sends its messages through Ask, which gives back milliseconds. Players are added strictly in
// order, since those who join a team need the one founded shortly before.
class Crowd : public OnlineTest {
  public:
    Crowd() {
        SetUp();
        for (int i = 0; i < 1000; ++i) {
            const std::string name = fmt::format("player {}", i);
            Ask(net->CreateGameRequest(Texts{}, "Games", "register"), name);
            // The account is changed as a copy, so nothing counts until Store. The request above
            // must have registered the name, or there is no account to copy.
            server.Between([&] {
                Account account = *server.Players().FindByDevice(name);
                account.nickname = name;
                account.agent = Make<EntityAgent>();
                account.agent->id = AGENT_ID{1 + i % 40};
                account.agent->power = i;
                account.weekly.Add(DateTime::LocalNow().Date(), i);
                EntityIncentive gift;
                gift.title = "贈りもの";
                for (int day = 0; day < 60; ++day) account.Post(gift);
                for (int other = 1; other <= 30; ++other) account.friends.push_back(account.user_id + other);
                server.Players().Store(account);
            });
            // Each tenth player founds a team and the next nine enter it: 0 founds, 1 to 9 follow.
            // That gives 100 teams of ten, and in the end m_Team is the team of player 990.
            if (i % 10) {
                Ask(JsonReqEntryTeam(m_Team), name);
            } else {
                Ask(JsonReqCreateTeam(name, "", true, 1, 1), name);
                Ask(JsonReqEntryOwnerTeam(), name);
                m_Team = server.Between([&] { return server.Players().FindByDevice(name)->team_id; });
            }
        }
    }
    ~Crowd() override { TearDown(); }
    void TestBody() override {}

    double Ask(const SysNet::Client& client, const std::string& name) {
        client->Headers.Set("login-udid", name);
        const auto start = std::chrono::steady_clock::now();
        client->Request();
        WaitForNetwork(10);
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
        // The clock has stopped by now; this only lets the client finish before its result is
        // read.
        Run([this] { return !net->IsBusy(); });
        if (!net->IsSuccess()) fmt::print("refused: {}\n", client->WWWText);
        return taken.count();
    }
    double Ask(const JsonReqBase& message, const std::string& name) {
        return Ask(net->CreateGameRequest(message), name);
    }
    std::string m_Team;
};

void Pages(benchmark::State& state) {
    for (auto _ : state) {
        Crowd crowd;
        const DateTime now = DateTime::LocalNow();
        const std::pair<const char*, JsonReqBase> kPages[] = {
            {"home", JsonReqHome(now, now, true)},
            {"home again", JsonReqHome(now, now, false)},
            {"friends", JsonReqGetFriendList(true)},
            {"friends to find", JsonReqGetFriendSearchList(500)},
            {"friends, those who ask", JsonReqGetFriendReceiveList()},
            {"helpers", JsonReqGetHelperList(500, 0, {}, false, {}, {})},
            {"own team", JsonReqCheckTeam()},
            {"teams to find", JsonReqGetTeamSearch("", "", 2, 2, 0)},
            {"members", JsonReqGetTeamMember(crowd.m_Team)},
            {"ranking", JsonReqGetWeeklyRanking(false, 1, 300)},
            {"ranking of teams", JsonReqGetTeamRanking(false, 1, 300)},
        };
        for (const auto& [name, message] : kPages) {
            double shortest = 1e9;  // other programs only add to it
            for (int i = 0; i < 5; ++i) shortest = std::min(shortest, crowd.Ask(message, "player 500"));
            fmt::print("{:<24} {:6.1f} ms{}\n", name, shortest, shortest > 20 ? "   TOO LONG" : "");
        }
    }
}
// Once is enough, because Pages repeats each request itself. The seconds reported here include
// filling the server; the times that matter are those printed for each page.
BENCHMARK(Pages)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
