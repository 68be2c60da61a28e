/*
 * Leads enemies through turns and statuses by calling the steps of EnemyManager by hand, and
 * checks who may act and what state they are left in. The steps depend on their order: waits are
 * run down first, and only then is the list of attackers made. Ordinary enemies come from the
 * panels of the dealt board, while big bosses are made from parameters and stand outside the enemy
 * list. The last test puts its own numbers into the shared battle parameters to see which of them
 * a boss uses.
 */
#include <gmock/gmock.h>

#include "../board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/records/enemy_param.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using testing::ElementsAre;

class EnemyTest : public BoardTest {
  protected:
    // Three enemies in the top row, which the tests reach as Em(0) to Em(2).
    EnemyTest() { Deal({"XXXEEE", "AAAAAA", "RRRRRR", "HHHHHH", "EEEEEE", "RRRRRR"}); }
    static EnemyManager& Enemies() { return *Battle().m_EnemyManager; }
    static const Ptr<Enemy>& Em(std::size_t i) { return Enemies().m_EmList[i]; }
    // Making the boss also enters it with the manager, so a test need not add it. Its 1000 hit
    // points are what the shields below can be reckoned from.
    static Ptr<Enemy> BigBoss(ENEMY_ID id, int lv) {
        EnemyParam param;
        param._id = id;
        param._lv = lv;
        param._hp = param._hp_max = 1000;
        return Enemies().CreateBigBoss(param, true);
    }
};

TEST_F(EnemyTest, WaitsRunDownAndStatusesHoldThem) {
    for (const Ptr<Enemy>& em : Enemies().m_EmList) em->_Param->_rest_atk_turn = 1;
    Enemies().AddTurnAll();
    // One enemy is paralysed and one has its panel frozen, so only the third gets through its wait
    // of one turn and attacks.
    Em(0)->SetParalysis(1);
    Em(1)->_Icon->ApplyStatus(BTL_ICON_STATUS::FREEZE, true);
    Enemies().SubRestTurnAll();
    Enemies().MakeAtkEnemyList();
    EXPECT_THAT(Enemies().m_DoAtkNmlList, ElementsAre(Em(2)));

    // The paralysis lasted one turn and ends here; the frost is taken off by hand. The enemy that
    // attacked waits 3 turns anew, while the two that were held still have their old turn to go
    // and attack next.
    Enemies().SubStatusAbnormal();
    Em(1)->_Icon->ResetStatus();
    Enemies().RestoreEmAtkTurnAll();
    EXPECT_EQ(Em(2)->_Param->_rest_atk_turn, 3);
    Enemies().SubRestTurnAll();
    Enemies().MakeAtkEnemyList();
    EXPECT_THAT(Enemies().m_DoAtkNmlList, ElementsAre(Em(0), Em(1)));
}

TEST_F(EnemyTest, SleepersWakeWhenTheirHitPointsChange) {
    // The hit points are set before the sleep begins, so that this change doesn't count as one
    // that wakes.
    for (const Ptr<Enemy>& em : Enemies().m_EmList) em->_Param->_hp = 5, em->SetSleep(3);
    // One loses hit points and one gains some; a change either way wakes. The third is left alone
    // and sleeps on.
    Em(0)->ReceiveDamage(2);
    Em(1)->_Param->AddHP(1);
    Enemies().CheckEmSleepHealAll();
    EXPECT_FALSE(Em(0)->IsSleep() || Em(1)->IsSleep());
    EXPECT_TRUE(Em(2)->IsSleep());
}

TEST_F(EnemyTest, AnOverflowEndsTheFormThatItGave) {
    // Given for two turns: after the first the enemy still has form 2, after the second it is back
    // in form 1.
    Em(0)->SetOverflow(2);
    Enemies().SubStatusAbnormal();
    EXPECT_EQ(Em(0)->_Param->_transform_no, 2);
    Enemies().SubStatusAbnormal();
    EXPECT_EQ(Em(0)->_Param->_transform_no, 1);
}

TEST_F(EnemyTest, CountdownsAct) {
    Em(0)->_Param->_enemy_type = ENEMY_TYPE::RAT, Em(0)->_Param->_cnt_down = 1;
    Em(1)->_Param->_enemy_type = ENEMY_TYPE::NINJA, Em(1)->_Param->_cnt_down = 1;
    // Both are bound and both countdowns stand at 1, so only the type can make the difference: the
    // ninja acts and the rat doesn't.
    Em(0)->SetBind(3);
    Em(1)->SetBind(3);
    Enemies().m_DoBossExt2List = {Em(0), Em(1)};
    Enemies().SubBossExt2CntDownAll();
    EXPECT_THAT(Enemies().m_InvokeBossExt2List, ElementsAre(Em(1))) << "a rat that is bound stays where it is";
    EXPECT_EQ(Enemies().m_BossCountdownMin, 999);
}

TEST_F(EnemyTest, ABigBossStandsBesideTheBoard) {
    const Ptr<Enemy> boss = BigBoss(ENEMY_ID::GOLIATH, 10);
    EXPECT_TRUE(Enemies().IsExistBigBoss());
    EXPECT_EQ(Enemies().m_EmList.Count(), 3);
    EXPECT_TRUE(Enemies().IsExistKeyBoss(ENEMY_ID::GOLIATH));
    // The boss is found by its own id, but a question without an id doesn't count it.
    EXPECT_FALSE(Enemies().IsExistKeyBoss());
    EXPECT_FLOAT_EQ(boss->GetSpAttrRate(false), 0.5f);

    // Of its two types one at a time is the weak one, and until the barrier has been set neither
    // is. Which comes first is left open, so the check only asks that the two differ.
    boss->_Param->_big_boss_type_multi = {BIG_BOSS_TYPE::BIRD, BIG_BOSS_TYPE::MECHA};
    boss->_Param->_is_barrier_change = true;
    EXPECT_FALSE(boss->IsBigBossTypeWeak(BIG_BOSS_TYPE::BIRD));
    boss->_Param->SetBarrierChange();
    EXPECT_NE(boss->IsBigBossTypeWeak(BIG_BOSS_TYPE::BIRD), boss->IsBigBossTypeWeak(BIG_BOSS_TYPE::MECHA));

    boss->SetDeath();
    EXPECT_FALSE(Enemies().IsExistBigBoss());
}

TEST_F(EnemyTest, TheHardestBigBossesGrowInSteps) {
    // A copy, as the real parameters are shared. Each rate is a different number, so the shield
    // tells which of them was used.
    BattleCmnParam params = *Params::Battle();
    params.AgentRaptureShieldChargeRate = 10;
    params.AgentRaptureShieldChargeRateEx1 = 21, params.AgentRaptureShieldChargeRateEx2 = 22;
    params.AgentRaptureShieldChargeRateCampEx1 = 31, params.AgentRaptureShieldChargeRateCampEx5 = 35;
    params.NormalExtreme_Lv = 1000, params.NormalExtreme_LvEx2 = 2000, params.NormalExtreme_LvEx3 = 3000;
    params.NormalExtreme_LvCamp = 2500, params.NormalExtreme_LvCampEx2 = 2600, params.NormalExtreme_LvCampEx3 = 2700,
    params.NormalExtreme_LvCampEx4 = 2800, params.NormalExtreme_LvCampEx5 = 2900;
    const Ptr<const BattleCmnParam> usual = std::exchange(Params::s_Battle, Make<BattleCmnParam>(params));
    const auto shield = [](ENEMY_ID id, int lv, bool is_extra) {
        const Ptr<Enemy> boss = BigBoss(id, lv);
        // The charge must fill the shield to its maximum, so either number could be returned.
        boss->_Param->SetShieldCharge(is_extra);
        EXPECT_EQ(boss->_Param->_durability, boss->_Param->_durability_max);
        return boss->_Param->_durability;
    };
    ASSERT_TRUE(EnemyDef::IsBigBossHardClassX(ENEMY_ID::ROC, 1999));
    EXPECT_EQ(shield(ENEMY_ID::NORMAL, 1, true), 100);
    // The shields are ten times the rates, as a percentage of 1000 hit points would be: rate 21
    // gives 210. Without the extra flag level 1999 is in the first step and 2999 in the second.
    // With it the camp levels decide: 2499 is just short of them and gets 210, 2500 reaches the
    // first with rate 31, and 2900 the fifth with 35.
    EXPECT_EQ(shield(ENEMY_ID::ROC, 1999, false), 210);
    EXPECT_EQ(shield(ENEMY_ID::ROC, 2999, false), 220);
    EXPECT_EQ(shield(ENEMY_ID::ROC, 2499, true), 210);
    EXPECT_EQ(shield(ENEMY_ID::ROC, 2500, true), 310);
    EXPECT_EQ(shield(ENEMY_ID::ROC, 2900, true), 350);
    Params::s_Battle = usual;
}

}  // namespace
}  // namespace zel
