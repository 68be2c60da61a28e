/*
 * Checks what the battle's records guarantee by themselves: how they are saved as JSON, reset,
 * kept within bounds, added up and copied. Each test fills a few fields with values that differ
 * from their cleared state, calls one or more operations, and looks both at what changed and at
 * what had to stay. The second half matters as much as the first, since a reset that clears too
 * much would lose state that other rules still need.
 */
#include <gmock/gmock.h>

#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/enums/enemy.h"
#include "engine/record/copy.h"
#include "engine/record/json.h"

namespace zel {
namespace {

using testing::ElementsAre;

TEST(PlayerParam, IsSavedUnderItsNames) {
    PlayerParam agent;
    agent._hp = 120;
    agent._is_hassou = 3;
    agent._tmp_camp_level = 2;
    // Both numbers are exact in binary, so they can be compared for equality after the way through
    // text.
    agent._enemy_condition_base_atk_mul_rate = {1, 1.5f};
    const std::string text = ToJson(agent);
    EXPECT_THAT(text, testing::HasSubstr("\"_hp\":120,"));
    EXPECT_THAT(text, testing::Not(testing::HasSubstr("_tmp_camp_level")));

    PlayerParam back;
    ASSERT_TRUE(ReadJson(text, back));
    EXPECT_TRUE(back.IsHassou());
    EXPECT_THAT(back._enemy_condition_base_atk_mul_rate, ElementsAre(1, 1.5f));
    // Writing the copy again and comparing the whole text also covers the saved fields that are
    // not checked by name.
    EXPECT_EQ(ToJson(back), text);
}

TEST(PlayerParam, ResetsInGroups) {
    PlayerParam agent;
    // Everything starts at 5, so each reset shows which group it clears and which it leaves for a
    // later one.
    agent._hp = agent._is_poison = agent._is_hassou = agent._is_kajin_level = agent._happou_barrier = 5;
    agent.Reset(PlayerParam::RESET::CONDITION);
    EXPECT_EQ(agent._is_poison, 0);
    EXPECT_TRUE(agent.IsHassou());
    agent.Reset(PlayerParam::RESET::SKILL);
    EXPECT_FALSE(agent.IsHassou());
    EXPECT_EQ(agent._is_kajin_level, 5);
    agent.Reset(PlayerParam::RESET::OWN_SKILL);
    agent.Reset(PlayerParam::RESET::BARRIER);
    EXPECT_EQ(agent._is_kajin_level + agent._happou_barrier, 0);
    EXPECT_EQ(agent._hp, 5);
}

TEST(EnemyParam, LosesItsStatusesAtAChangeOfForm) {
    EnemyParam enemy;
    enemy._paralysis = enemy._overflow = enemy._kokuin = enemy._kokuin_set_id = 2;
    enemy._big_boss_sp_states = {BIG_BOSS_SP_STATE::SP_3};
    // Taking 3 from 2 stops at 0 and does not go negative.
    enemy.SubParalysis(3);
    EXPECT_EQ(enemy._paralysis, 0);
    enemy.ResetCondition();
    EXPECT_EQ(enemy._kokuin + enemy._kokuin_set_id, 0);
    EXPECT_TRUE(enemy._big_boss_sp_states.empty());
    EXPECT_EQ(enemy._overflow, 2) << "it ends by itself, and ends the form with it";
}

TEST(EnemyParam, KeepsItsAttackWithinBounds) {
    EnemyParam enemy;
    enemy._atk = 600;
    // 600 + 500 would be 1100; the attack stops at 999, and its maximum is raised along with it.
    enemy.EnhanceAtk(500);
    EXPECT_EQ(enemy._atk, 999);
    EXPECT_EQ(enemy._atk_max, 999);
    // 1 of 300 is a third of a percent, yet the rate is 1, so an enemy with health left does not
    // show as 0.
    enemy._hp = 1, enemy._hp_max = 300;
    EXPECT_EQ(enemy.GetRateHP(), 1);
}

TEST(StepResults, AddUpPerAgent) {
    TargetDmg first(2), second(2);
    first.hp_dmg = 30, first.is_miss = true, first.pl_from = 1;
    second.hp_dmg = 20, second.is_death_invalid = true;
    const TargetDmg sum = first + second;
    EXPECT_EQ(sum.hp_dmg, 50);
    EXPECT_TRUE(sum.is_miss && sum.is_death_invalid);
    // Damage is summed and a flag set on either side survives, but the origin of the first is not
    // carried over.
    EXPECT_EQ(sum.pl_from, 0);
}

TEST(StepResults, AreClearedBySide) {
    BattlePerformParam results;
    results._IsLastStandTag = results._IsShieldFukugenTag = {true, true, true, true};
    results._AtkEmCnt = results._TotalPhysicalEmAtk = results._PlSkillUseFrame = 4;
    results.ClearEmParam();
    EXPECT_THAT(results._IsLastStandTag, ElementsAre(false, false, false, false));
    EXPECT_THAT(results._IsShieldFukugenTag, ElementsAre(true, true, true, true));
    EXPECT_EQ(results._AtkEmCnt, 4);
    EXPECT_EQ(results._TotalPhysicalEmAtk, 0);
    results.ClearPlParam();
    EXPECT_EQ(results._PlSkillUseFrame, 0);
    // This field is cleared to -1, not to 0.
    EXPECT_EQ(results._TargetLimitComboRecover, -1);
}

TEST(BattleSetting, StartsACopyWithoutWhatABattleRebuilds) {
    BattleSetting setting;
    setting.m_SetPlParams = {Make<PlayerParam>()};
    // Both lists share one player here. The deep copy gets a player of its own in the first list
    // and leaves the second empty.
    setting.m_MemberPlParams = setting.m_SetPlParams;
    setting.m_IsSuspend = true;
    setting.m_TurnNum = 7;
    const BattleSetting copy = DeepCopy(setting);
    EXPECT_EQ(copy.m_TurnNum, 7);
    EXPECT_NE(copy.m_SetPlParams[0], setting.m_SetPlParams[0]);
    EXPECT_TRUE(copy.m_MemberPlParams.empty());
    EXPECT_FALSE(copy.m_IsSuspend);
}

}  // namespace
}  // namespace zel
