/*
 * Lets stage enemies strike the agent or a party and checks who pays for it: armour first, then
 * health, with protection, last stand, counters and cover in between. Attack deals a new board
 * with three enemies and runs one enemy phase, while the agent keeps its state from one call to
 * the next. The last test leaves blows aside and runs the ends of turns and the continue.
 */
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/enums/fighter.h"
#include "data/player/arms_skill.h"
#include "fight.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

class EnemyAttack : public FightTest {
  protected:
    // The board has three X, so enemies may be 3 at most; a larger number would run past the end
    // of m_EmList. The perform params are cleared first, so that counts and totals belong to this
    // attack alone.
    void Attack(int enemies) {
        Meet({"XXXAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE"});
        EnemyManager& all = *Battle().m_EnemyManager;
        all.m_DoAtkNmlList.assign(all.m_EmList.begin(), all.m_EmList.begin() + enemies);
        computer.PfParam().ClearEmParam();
        setting.IsBattleModeTag() ? computer.DoComputeEmAtkTag() : computer.DoComputeEmAtk();
    }
};

TEST_F(EnemyAttack, ArmourTakesItFirst) {
    Begin(5, {Agent(1, 5)});
    PlayerParam& pl = *setting.m_PlParam;
    const BattlePerformParam& shown = computer.PfParam();
    // Without evasion every blow lands, so the sums below do not depend on luck.
    pl._eva = 0;
    const int hp = pl._hp, armour = pl._durability;
    Attack(2);
    EXPECT_EQ(pl._hp, hp);
    EXPECT_EQ(shown._NmlAtkEmCnt, 2);
    EXPECT_EQ(armour - pl._durability, shown._TotalPhysicalEmAtk);
    EXPECT_GT(shown._TotalPhysicalEmAtk, 0);

    // One point of armour takes one point of damage and breaks, and the rest goes to health: of a
    // total of 50, health would lose 49.
    pl._durability = 1;
    Attack(2);
    EXPECT_TRUE(pl._is_armor_break && shown._IsOccuredArmorBreak);
    EXPECT_EQ(hp - pl._hp, shown._TotalPhysicalEmAtk - 1);
    EXPECT_EQ(shown._RestPlHP_AfterEmPierceAtk, pl._hp);

    pl._is_protection = 1;
    const int left = pl._hp;
    Attack(2);
    EXPECT_EQ(pl._hp, left);
    // Protected or not, both attacks are still listed to be shown.
    EXPECT_EQ(shown._EmNmlAtkActList.size(), 2u);

    pl._is_protection = 0;
    pl._is_last_stand = 1;
    // The armour is already broken, so all three blows fall on 2 points of health, and 1 must
    // remain.
    pl._hp = 2, pl._last_stand_hp_rate = 0;
    Attack(3);
    EXPECT_EQ(pl._hp, 1);
    EXPECT_TRUE(shown._IsLastStand);
}

TEST_F(EnemyAttack, CountersAreOwedToTheAttackers) {
    Begin(5, {Agent(1, 5)});
    PlayerParam& pl = *setting.m_PlParam;
    pl._is_counter = 1, pl._counter_type = COUNTER_TYPE::SLASH;
    pl._counter_base_atk_rate = pl._counter_arms_atk_rate = 1;
    Attack(2);
    EXPECT_EQ(pl._hp, pl._hp_max);
    ASSERT_EQ(computer.m_TargetByReflectionList.size(), 1u);
    // The counter is only noted during the attack. Its panels have to be requested before
    // DoComputeReflection can strike them.
    computer.RequestFlush(computer.m_TargetByReflectionList[0].second);
    computer.DoComputeReflection(setting.m_PlParam);
    EXPECT_GT(At(0, 1).m_ComputeResult->_EmDmg, 0);
}

TEST_F(EnemyAttack, PartiesShareTheBlows) {
    Begin(5, {Agent(1, 5), Agent(2, 5), Agent(3, 5)});
    // Member 0 is down and member 1 covers, so each of the three blows must pick index 1. A party
    // of three is in tag mode, so Attack takes the tag branch.
    setting.m_MemberPlParams[0]->_hp = 0;
    setting.m_MemberPlParams[1]->_is_cover = 1;
    for (const Ptr<PlayerParam>& member : setting.m_MemberPlParams) member->_eva = 0;
    Attack(3);
    for (int col = 0; col < 3; ++col) EXPECT_EQ(At(0, col).m_ComputeResult->_TargetPlNum, 1) << "who covers draws all";
    EXPECT_EQ(computer.PfParam()._AtkEmCnt, 3);
}

TEST_F(EnemyAttack, TurnsEnd) {
    Begin(5, {Agent(1, 5)});
    PlayerParam& pl = *setting.m_PlParam;
    const BattlePerformParam& shown = computer.PfParam();
    // These fields count turns. Poison of 2 is gone after two turn ends, while a first burn skips
    // one end before it hurts.
    pl._is_poison = 2;
    pl._is_burn = 2, pl._is_burn_first = true;
    pl._stomach = 0;
    pl._skill_rest_turns[0] = 2;
    computer.DoComputePlTurnEnd();
    EXPECT_EQ(shown._PlPoisonDmg.size(), 1u);
    EXPECT_TRUE(shown._PlBurnDmg.empty()) << "from the next turn on";
    EXPECT_EQ(pl._skill_rest_turns[0], 1);
    computer.DoComputePlTurnEnd();
    EXPECT_EQ(shown._PlBurnDmg.size(), 1u);
    EXPECT_FALSE(pl.IsPoison());

    Meet({"XAAAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE"});
    At(0, 0).m_Enemy->Param()._hp = 1;
    // With 1 point of health the poison kills, so the enemy is both in the damage list and among
    // the panels to flush.
    At(0, 0).m_Enemy->SetPoison(3, 2, 0);
    computer.DoComputeEmTurnEnd();
    EXPECT_EQ(computer.m_TargetByContinuousDmgList.size(), 1u);
    EXPECT_EQ(computer.m_FlushFinalList->size(), 1u);

    pl._hp = 0;
    EXPECT_TRUE(computer.IsPlayerDie());
    computer.DoComputePlContinue();
    EXPECT_EQ(pl._hp, pl._hp_max);
    EXPECT_EQ(pl._skill_rest_turns[0], 0);
}

}  // namespace
}  // namespace zel
