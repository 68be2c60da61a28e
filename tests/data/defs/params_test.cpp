#include "data/defs/params.h"

#include <gmock/gmock.h>

#include "data/defs/params/battle.h"
#include "engine/base/log.h"

using namespace zel;
using testing::ElementsAre;

TEST(Parameters, RulesGiveValuesToAllThatFitThem) {
    std::vector<std::string> problems;
    SetLogSink([&](LogLevel, std::string_view text) { problems.emplace_back(text); });
    BattleCmnParam battle;
    EXPECT_TRUE(ReadParameters(BattleCmnParam::StaticType(), &battle, R"({
        "DelayEmTurnNum": 5, // its own value wins, wherever it stands
        "*": 1,
        "*TurnNum": 3,
        "Wall*Rate": 0.5,
        "*TurnNumb": 3,
        "Thk*Level": [0.5, 1.5],
        "Thk*Level": [1, 2]
    })",
                               "Battle"));
    SetLogSink({});
    EXPECT_EQ(battle.DelayEmTurnNum, 5);
    EXPECT_EQ(battle.WallAvailableTurnNum, 3);
    EXPECT_EQ(battle.PlDyingHPRate, 1);
    EXPECT_EQ(battle.WallDmgCutMulRate, 0.5f);
    EXPECT_EQ(battle.CriticalDmgMulRate, 0);
    EXPECT_THAT(battle.ThkRevengeBaseAtkRateLevel, ElementsAre(0.5f, 1.5f));
    EXPECT_THAT(battle.ThkExAtkRateLevel, ElementsAre(1, 2));
    EXPECT_THAT(problems, ElementsAre("Battle, line 6: nothing is called \"*TurnNumb\""));
}
