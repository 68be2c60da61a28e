/*
 * Follows a traced line from the panels to what it yields: damage, kills, score, energy, health
 * and armour. Most tests deal a board, set the agent's gauges to known low values, trace, and
 * compare the gain with a number worked out by hand. Events such as a full gauge or an upgrade do
 * not come from the trace itself but from the CheckChangeStatus calls after it. Since the agent
 * lasts for the whole test, later steps build on what earlier ones left.
 */
#include "battle/model/enemy.h"
#include "battle/records/battle_counts.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/turn.h"
#include "data/player/arms_skill.h"
#include "fight.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

class Flush : public FightTest {
  protected:
    Flush() { Begin(5, {Agent(1, 5)}); }
    PlayerParam& pl() { return *setting.m_PlParam; }
    // Refers to the panel's current result, so keep the number and not the reference if another
    // trace follows.
    static BattleIconComputeResult& Result(int row, int col) { return *At(row, col).m_ComputeResult; }
};

TEST_F(Flush, GunsStrikeTheTracedEnemy) {
    Meet({"AAAXEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE"});
    const Ptr<Enemy> em = At(0, 3).m_Enemy;
    // Health is far beyond what a few guns can do, so the enemy survives and the loss equals the
    // whole damage.
    em->Param()._hp = em->Param()._hp_max = 1'000'000;
    Trace({{0, 0}, {0, 1}, {0, 2}, {0, 3}});
    const int three = Result(0, 3)._EmDmg;
    EXPECT_GT(three, 0);
    EXPECT_EQ(em->Param()._hp, 1'000'000 - three);
    int sum = 0;
    for (const Ptr<BattleIconComputeResult>& each : At(0, 3).m_AllComputeResults) sum += each->_EmDmg;
    EXPECT_EQ(sum, three);
    // Four panels were traced, but a living enemy keeps its place, which leaves the three guns.
    EXPECT_EQ(computer.m_FlushFinalList->size(), 3u) << "the enemy stays";
    EXPECT_FALSE(computer.m_IsWastedShot);

    // Long traces strike harder, and what is foretold comes true unless a blow was critical.
    pl()._critical = 0;
    // Six guns instead of three. The last step jumps from row 2 to row 0, which is fine here, as
    // only the number of guns matters.
    Trace({{1, 0}, {1, 1}, {1, 2}, {1, 3}, {2, 3}, {2, 2}, {0, 3}});
    EXPECT_GT(Result(0, 3)._EmDmg, three);

    // Guns without an enemy in the line count as a wasted shot.
    Trace({{3, 0}, {3, 1}, {3, 2}});
    EXPECT_TRUE(computer.m_IsWastedShot);
}

TEST_F(Flush, AgainstBigBossesAVeryLongLineLeavesAShell) {
    for (const bool big_boss : {false, true}) {
        Meet({"EEEEEE", "EEEEEE", "EEEAAA", "AAAAAA", "AAAAAA", "AAAAAA"});
        setting.m_IsBigBossStage = big_boss;
        // Fifteen energy panels: right along row 0, back along row 1, then three in row 2. On a
        // big boss stage the last one turns into the shell and stays, so 14 are flushed instead of
        // 15.
        Trace({{0, 0},
               {0, 1},
               {0, 2},
               {0, 3},
               {0, 4},
               {0, 5},
               {1, 5},
               {1, 4},
               {1, 3},
               {1, 2},
               {1, 1},
               {1, 0},
               {2, 0},
               {2, 1},
               {2, 2}});
        EXPECT_TRUE(computer.PfParam()._IsLimitCombo);
        EXPECT_EQ(computer.m_FlushFinalList->size(), big_boss ? 14u : 15u);
        EXPECT_EQ(At(2, 2).IsGoldShellPanel(), big_boss);
        EXPECT_GT(Result(2, 2)._AddEnergyNum, 0) << "it has given what it had";
    }
}

TEST_F(Flush, KillsEarnAndOpenTheWayToTheBoss) {
    Meet({"AAAXEE", "AAAXEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE"});
    for (const int row : {0, 1}) At(row, 3).m_Enemy->Param()._hp = 1;
    // Read before the trace, while both enemies are still on their panels.
    const int exp = At(0, 3).m_Enemy->Param()._exp + At(1, 3).m_Enemy->Param()._exp;
    Trace({{0, 0}, {0, 1}, {0, 2}, {0, 3}, {1, 3}});
    EXPECT_EQ(computer.m_FlushFinalList->size(), 5u);
    EXPECT_GE(setting.m_Exp, exp);
    EXPECT_GT(setting.m_Gold, 0);
    EXPECT_EQ(setting.m_KillEmNumPerKeySpEm, 2);
    EXPECT_FALSE(computer.CheckApperKeySpEm());

    // The count is set to what the stage asks for, so the next Meet brings the key boss by the
    // ordinary way, on the first X it fills.
    setting.m_KillEmNumPerKeySpEm = setting.m_EnemyNum;
    Meet({"XXAAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE"});
    EXPECT_TRUE(At(0, 0).m_Enemy->IsKeyBoss());
    EXPECT_FALSE(At(0, 1).m_Enemy->IsBoss()) << "one at a time";
    EXPECT_EQ(setting.m_SpEmTurnNum, -1);
    for (const int column : {0, 1}) At(0, column).m_Enemy->Param()._hp = 1;
    // An ordinary enemy is given a boss's id. Both die in one line, yet only this one may count as
    // another boss.
    At(0, 1).m_Enemy->Param()._id = ENEMY_ID::TANK;
    Trace({{1, 0}, {1, 1}, {1, 2}, {0, 1}, {0, 0}});
    EXPECT_TRUE(computer.PfParam()._IsKeyBossWin);
    EXPECT_EQ(setting.m_ActualParam._another_boss_kill, 1) << "beside the stage's own";
    computer.CheckChangeStatus();
    EXPECT_EQ(setting.m_QuestClearStatus, QUEST_CLEAR_STATUS::CLEAR_CONFIRM);
    pl()._get_score_mul_rate = 3;
    computer.CalcFinalScoreGold(false);
    EXPECT_GT(setting.m_Gold, setting.m_OrgResultGold);
    // The rate applies to the base score as well: 100 earned and a base of 50 would make 3 * 150 =
    // 450.
    EXPECT_EQ(setting.m_Score, 3 * (setting.m_OrgResultScore + computer.Stage().BaseScore));
}

TEST_F(Flush, PanelsFeedGaugesArmourAndHealth) {
    Deal({"EEEHHH", "RRRHHH", "AAAAEE", "AAAAEE", "AAAAEE", "RRRAEE"});
    At(0, 1).m_Effect = BTL_ICON_EFFECT::GOLD;
    // Without the bonus the sum is exact: 1 + 3 + 1 = 5.
    pl()._bonus_energy_rate = 0;
    Trace({{0, 0}, {0, 1}, {0, 2}});
    EXPECT_EQ(pl()._energy_num, 5) << "gold counts three times";

    pl()._hp = 1;
    pl()._is_poison = 3;
    Trace({{0, 3}, {0, 4}, {0, 5}});
    // Each of the three herbs heals its own share, on top of the 1 point left; the line also cures
    // the poison.
    EXPECT_EQ(pl()._hp, 1 + 3 * pl().CalcHPRate(static_cast<float>(pl()._recover_herb)));
    EXPECT_FALSE(pl().IsPoison());

    pl()._durability = 1;
    Trace({{1, 0}, {1, 1}, {1, 2}});
    EXPECT_GT(pl()._durability, 1);
    pl()._durability = 0;
    pl().SetArmorBreak();
    // Three short of the mark, so the three repair panels just fill it. They go into mending the
    // armour, and durability stays at 0.
    pl()._repair_num = static_cast<float>(pl()._next_repair_num - 3);
    Trace({{5, 0}, {5, 1}, {5, 2}});
    EXPECT_EQ(pl()._durability, 0) << "first it must be put together";
    computer.CheckChangeStatus();
    EXPECT_EQ(computer.StatusUpEvents(), List<LVUP_EVENT>{LVUP_EVENT::UPGRADE});
    // Taking the upgrade settles it, so the next check must have nothing to report.
    computer.addUgLevel(pl());
    computer.CheckChangeStatus();
    EXPECT_TRUE(computer.StatusUpEvents().empty());

    pl()._hp = pl()._d_hp = 0, pl()._is_catalyst = 1;
    ASSERT_TRUE(computer.CheckDivineBressing());
    EXPECT_TRUE(!pl().IsDie() && pl()._is_armor_break == 0) << "repairs must reach what it has";
}

// A state of one member makes all panels worth more to the party.
TEST_F(Flush, FlowersMakeTracedPanelsWorthMore) {
    Begin(5, {Agent(1, 5), Agent(186, 5)});
    // Two agents have put the battle into tag mode; this sets the mode back to its zero value.
    setting.m_BattleMode = {};
    // Takes pairs of a field and a value for the last member, and returns energy, health, armour
    // and arms rate, in that order. Gauges are reset on every call but the member's fields are
    // not, so the third run still has _is_kajin_level at 5.
    const auto gains = [&](auto... flower) {
        Meet({"EEEHHH", "RRRHHH", "AAAXAA", "AAAAEE", "AAAAEE", "EEEAEE"});
        (((*setting.m_MemberPlParams.back()).*flower.first = flower.second), ...);
        pl()._energy_num = 0, pl()._bonus_energy_rate = 0, pl()._hp = 1, pl()._durability = 1;
        Trace({{0, 0}, {0, 1}, {0, 2}}), Trace({{0, 3}, {0, 4}, {0, 5}}), Trace({{1, 0}, {1, 1}, {1, 2}});
        return std::array{pl()._energy_num, static_cast<float>(pl()._hp), static_cast<float>(pl()._durability),
                          GetTraceAttackRates(pl(), {Ref<BattleIcon>(&At(2, 0)), Ref<BattleIcon>(&At(2, 1))}).arms};
    };
    const auto plain = gains();
    const auto more = gains(std::pair(&PlayerParam::_is_kajin_level, 5));
    const auto most =
        gains(std::pair(&PlayerParam::_is_hanatsuduri_b, 1), std::pair(&PlayerParam::_hanatsuduri_b_lv, 10));
    for (std::size_t i = 0; i < plain.size(); ++i) {
        // Ratios cancel the unknown base amounts. Health and armour include the 1 they started
        // from, so the margin has to allow for a little distortion.
        EXPECT_NEAR(more[i] / plain[i], 1.1f, 0.02f) << i;
        EXPECT_NEAR(most[i] / plain[i], 1.22f, 0.02f) << i;
    }
}

TEST_F(Flush, SkillsGatherLessButWhatIsSpecialStays) {
    Deal({"EEEHHH", "RRRHHH", "AAAAEE", "AAAAEE", "AAAAEE", "RRRAEE"});
    using enum BTL_ICON_EFFECT;
    // Only the ordinary part of a panel shrinks. Gold is 1 + 2, so at six tenths it gives 0.6 + 2
    // = 2.6. Values below 1 shrink as a whole, 0.5 to 0.3, and REVERSE stays at -1.
    const std::tuple<BTL_ICON_EFFECT, float, float> cases[] = {
        // traced, and at six tenths
        {NORMAL, 1, 0.6f}, {GOLD, 3, 2.6f}, {HALF, 0.5f, 0.3f}, {PEAT, 0.3f, 0.18f}, {BLUE, 0, 0}, {REVERSE, -1, -1},
    };
    for (const auto& [effect, traced, gathered] : cases) {
        At(0, 3).m_Effect = effect;
        EXPECT_FLOAT_EQ(GetPanelWorth(At(0, 3), 1), traced) << EnumText(effect);
        EXPECT_FLOAT_EQ(GetPanelWorth(At(0, 3), 1, false, 0.6f), gathered) << EnumText(effect);
    }
    At(0, 3).m_Effect = CHOCO, At(0, 3).m_SubEffect = BTL_ICON_EFFECT_SUB_TYPE::TYPE_B;
    EXPECT_FLOAT_EQ(GetPanelWorth(At(0, 3), 1, true), 5);
    // Passing 1.0f is not the same as leaving it out: 5 is 1 + 4, and here the 4 counts twice, so
    // 1 + 8 = 9.
    EXPECT_FLOAT_EQ(GetPanelWorth(At(0, 3), 1, true, 1.0f), 9) << "what doping gives is doubled, too";
}

TEST_F(Flush, FullEnergyIsToldOnce) {
    pl()._energy_num = static_cast<float>(pl()._next_energy_num);
    computer.CheckChangeStatusAfter();
    EXPECT_EQ(computer.m_AddSkillUpCntAfter, 1);
    // The energy has not changed since the first check, so only the step to full is counted, not
    // the state of being full.
    computer.CheckChangeStatusAfter();
    EXPECT_EQ(computer.m_AddSkillUpCntAfter, 0);
    pl()._has_ex_skill = true;
    Meet({"AAAXEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE", "AAAAEE"});
    ASSERT_EQ(computer.IsAbleInvokeExSkill(), BTL_SKILL_ABLE::INVOKE_OK);
    // Invoking only prepares the skill; the energy is checked once DoComputePlSkill has run.
    computer.InvokePlExSkill();
    computer.DoComputePlSkill(0);
    EXPECT_EQ(pl()._energy_num, 0);
    EXPECT_EQ(computer.IsAbleInvokeExSkill(), BTL_SKILL_ABLE::GAUGE_SHORTAGE);
}

}  // namespace
}  // namespace zel
