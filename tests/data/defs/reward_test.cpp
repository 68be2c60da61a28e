/*
 * Checks three small kinds of records: items that carry their count inside their id, missions that
 * compare a value with a target, and log parameters that note the type of what they hold. They
 * need no loaded content, so each case builds its record in place.
 */
#include <gmock/gmock.h>

#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/log_parameter.h"
#include "data/defs/reward.h"

namespace zel {
namespace {

TEST(Rewards, ReadItemsWithTheirCounts) {
    // The whole part is the id and the fraction counts in ten-thousandths, with 1 when there is
    // none. The count must be rounded: the float nearest to 1033.002 holds about 1033.00195, which
    // is 19.5 ten-thousandths and would be cut to 19 instead of 20.
    const std::tuple<ItemIdCount, int, int> cases[] = {
        {ItemIdCount(1203), 1203, 1},          {ItemIdCount(1203.0005), 1203, 5},  {ItemIdCount(1203.0), 1203, 1},
        {ItemIdCount(20011.0999), 20011, 999}, {ItemIdCount(1033.002f), 1033, 20}, {ItemIdCount("1203_7"), 1203, 7},
        {ItemIdCount("1203"), 1203, 1},
    };
    for (const auto& [item, id, count] : cases)
        EXPECT_THAT(std::pair(item.item_id, item.count), testing::Pair(id, count));
    // The same argument is an amount for gems and an id for items, so it ends up in different
    // members.
    EXPECT_EQ(QuestIncentiveData(INCENTIVE_KIND::GEM, 50, "", 0, 0).m_Count, 50);
    EXPECT_EQ(QuestIncentiveData(INCENTIVE_KIND::ITEM, 1203, "", 0, 0).m_Data, 1203);
}

TEST(ChallengeMissions, CompareWithTheirTarget) {
    using KIND = CHALLENGE_MISSION_KIND;
    // Turns must not exceed the target, skills must reach it. A target of -1 isn't set yet and
    // can't be met, not even by 9.
    const std::tuple<KIND, int, int, bool> cases[] = {
        {KIND::TURN_CLEAR, 10, 10, true}, {KIND::TURN_CLEAR, 10, 11, false}, {KIND::SKILL_COUNT, 3, 2, false},
        {KIND::SKILL_COUNT, 3, 3, true},  {KIND::NO_HUNGRY, 0, 0, true},     {KIND::NO_HUNGRY, 0, 1, false},
        {KIND::ONCE_HUNGRY, 0, 1, true},  {KIND::ONCE_HUNGRY, 0, 0, false},  {KIND::FIRST_CLEAR, 0, 0, false},
        {KIND::EX_SKILL, -1, 9, false},
    };
    for (const auto& [kind, target, value, clear] : cases) {
        ChallengeMissionDataSet mission;
        mission._kind = kind;
        mission.SetCondition(target);
        EXPECT_EQ(mission.IsClear(value), clear) << EnumText(kind) << " " << value;
    }
    ChallengeMissionDataSet hunt;
    hunt._kind = KIND::TARGET_BOSS_KILL;
    // An enemy with the id -1 must not match the -1 of a target that isn't set.
    EXPECT_FALSE(hunt.IsClear(List<ENEMY_ID>{ENEMY_ID(-1)}));  // no target yet
    hunt.SetCondition(7);
    EXPECT_TRUE(hunt.IsClear(List<ENEMY_ID>{ENEMY_ID(3), ENEMY_ID(7)}));
    EXPECT_FALSE(hunt.IsClear(List<ENEMY_ID>{ENEMY_ID(3)}));
}

TEST(LogParameter, SaysWhichKindOfValueItHolds) {
    EXPECT_EQ(ToJson(LogParameter("n", 5)),
              R"({"_param_name":"n","_long_val":5,"_string_val":"","_double_val":0.0,"_type":"long"})");
    EXPECT_EQ(LogParameter("n", "x")._type, "string");
    // A dictionary is stored as JSON text within the string value, so quotes in it are escaped.
    const LogParameter map("n", Dictionary<std::string, std::string>{{"a", "1"}, {"b", "say \"hi\""}});
    EXPECT_EQ(map._type, "json");
    EXPECT_EQ(map._string_val, R"({"a":"1","b":"say \"hi\""})");
}

}  // namespace
}  // namespace zel
