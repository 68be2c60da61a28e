// What operators decide stands in many files.
#include <gmock/gmock.h>

#include "../../server/game_server.h"
#include "engine/base/log.h"

namespace zel {
namespace {

// Lists are appended and objects merged key by key, while for other values the second text wins: a
// turns from 1 into an object. Comments and line breaks in the input are skipped.
TEST(ServerContent, FilesAreJoined) {
    EXPECT_EQ(Joined(R"({"news": [1,
                     // old
                     2], "a": 1, "params": {"x": "1"}})",
                     R"({"params": {"y": "2"}, "news": [3], "a": {"b": []}})"),
              R"({"news":[1,2,3],"a":{"b": []},"params":{"x":"1","y":"2"}})");
}

TEST(ServerContent, OursIsReadable) {
    std::string complaints;
    SetLogSink([&](LogLevel, std::string_view text) { complaints += text; });
    const ServerContent content = ServerContent::Read();
    // The sink refers to the local string, so it is taken away before that goes out of scope.
    SetLogSink({});
    EXPECT_EQ(complaints, "");
    EXPECT_FALSE(content.login_incentives.empty());
    EXPECT_FALSE(content.help.empty());
}

// The server is a program of its own: none of a game's services stands beside it.
TEST(ServerContent, PlayersGetHome) {
    GameServer server(":memory:", 0);
    Account account = server.Players().Create("device");
    account.gacha_points["fair_1"] = 5;
    // Calls the actions directly, without a connection, on an account that was just created. An
    // exception from one of them is reported with its path.
    GameServer::Call call{server, account, {}, {}};
    for (const char* path :
         {"Games/getHomeData", "Incentives/checkIncentive", "Payments/limitedBuyCheck",
          "Purchases/dailyLimitedPickupGacha", "Purchases/dailyFreeLimitedPickupGacha",
          "Purchases/dailyAdLimitedPickupGacha", "Friends/checkFriend", "Events/getEventQuest", "Events/getCampaign",
          "EventExchanges/getPointAll", "Purchases/getGachaPointAll", "Settings/getRemoteParamAll",
          "Games/checkLoginCampaign", "Games/getComeback", "Teams/checkTeam"}) {
        const GameServer::Action action = FindAction(path);
        // An unknown path gives an empty action, and calling that would throw for a different
        // reason.
        ASSERT_TRUE(action) << path;
        EXPECT_NO_THROW(action(call)) << path;
    }
}

}  // namespace
}  // namespace zel
