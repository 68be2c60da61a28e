// What agents' own ways to fight do beyond the enemies that they have traced.
#include "app/services/sound.h"
#include "battle/agent/stocks.h"
#include "battle/model/enemy.h"
#include "battle/records/attack_param.h"
#include "data/defs/params/skill.h"
#include "data/player/arms_skill.h"
#include "fight.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

class OwnMarks : public FightTest {
  protected:
    // Hides the Begin of FightTest, which is why that one is called by its full name. The board
    // has a second enemy at (5, 5), far from the line that Shoot takes.
    void Begin(int agent) {
        FightTest::Begin(5, {Agent(agent, 5)});
        Meet({"AAAXEE", "HHHREE", "HHHREE", "EEERRR", "EEERAA", "HHHAAX"});
        for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList)
            em->Param()._hp = em->Param()._hp_max = 1'000'000;
    }
    PlayerParam& pl() { return *setting.m_PlParam; }
    void Shoot() { Trace({{0, 0}, {0, 1}, {0, 2}, {0, 3}}); }
};

TEST_F(OwnMarks, OnlyTheOwnerOfAGunKnowsItsTrick) {
    // The same panel and the same shot for both agents, so only the agent decides whether the
    // foe's attack is weakened.
    for (const auto& [agent, weakened] : {std::pair(113, true), std::pair(1, false)}) {
        Begin(agent);
        At(0, 0).m_Effect = BTL_ICON_EFFECT::ORIGINAL_ZUO;
        Shoot();
        EXPECT_EQ(At(0, 3).m_Enemy->IsAtkBreak(), weakened) << agent;
    }
}

TEST_F(OwnMarks, WhoWasAimedAtIsShotOnceMore) {
    Begin(1);
    // The focus carries the agent's frame and a level of 3, and that level picks entry 3 of the
    // rates below.
    At(0, 3).m_Enemy->SetFocus(1, pl()._frame, 3);
    Shoot();
    ASSERT_EQ(computer.m_TargetBySkillPursueList.size(), 1u);
    EXPECT_EQ(computer.m_TargetBySkillPursueList[0].ArmsAtkRate, Params::Battle()->SpShellPursueArmsAtkRate[3]);
}

TEST_F(OwnMarks, SomeStrikeEveryone) {
    Begin(1);
    // A first shot without the trait shows that the pursuit does not come by itself.
    Shoot();
    EXPECT_TRUE(computer.m_TargetByPursueList.empty());
    pl()._is_seizing = 1;
    Shoot();
    ASSERT_EQ(computer.m_TargetByPursueList.size(), 1u);
    computer.RequestFlush(computer.GetTargetByPursueIconList());
    computer.DoComputePursue();
    // This enemy was never traced, so the follow-up must have reached beyond the line.
    EXPECT_LT(At(5, 5).m_Enemy->Param()._hp, 1'000'000);
}

TEST_F(OwnMarks, AnEmptyTankFillsUpAfterAFewTurns) {
    Begin(1);
    pl()._is_passive_jetzmk2 = true;
    pl()._is_color_liquid = 1;
    UseCostColorLiquid(pl());
    // Using the last of the liquid starts the wait, which must be running or the loop below would
    // check nothing.
    ASSERT_EQ(pl()._is_liquid_charge_time, Params::Skill()->ColorLiquidCoolTime[0]);
    // The stock stays empty through the whole wait and comes back all at once, up to the maximum,
    // instead of step by step. The length comes from the params, so no number of turns is fixed
    // here.
    while (pl()._is_liquid_charge_time > 0) {
        EXPECT_EQ(pl()._is_color_liquid, 0);
        RechargeStocks(pl());
    }
    EXPECT_EQ(pl()._is_color_liquid, Params::Skill()->ColorLiquidMax);
}

}  // namespace
}  // namespace zel
