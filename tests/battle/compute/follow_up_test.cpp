// What a trace brings besides its panels' worth: marks, pursuits, healing, charges and presents; and what automatic
// play picks.
#include "battle/model/enemy.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "data/player/arms_skill.h"
#include "fight.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

// One foe in the top row, with three guns leading up to it and lines of hearts below. Most tests
// shoot, or trace hearts, and then run the follow-up step that the trace has asked for.
class FollowUp : public FightTest {
  protected:
    FollowUp() {
        Begin(5, {Agent(1, 5)});
        Meet({"AAAXEE", "HHHREE", "HHHREE", "EEERRR", "EEERAA", "HHHAAA"});
        // With a million points the foe outlasts every shot, so marks can be read from it
        // afterwards.
        foe().Param()._hp = foe().Param()._hp_max = 1'000'000;
    }
    PlayerParam& pl() { return *setting.m_PlParam; }
    // Looks the enemy up on its panel each time, because every Meet puts a new one there.
    static Enemy& foe() { return *At(0, 3).m_Enemy; }
    void Shoot() { Trace({{0, 0}, {0, 1}, {0, 2}, {0, 3}}); }
};

TEST_F(FollowUp, ShotsLeaveWhatTheAgentIsKnownFor) {
    // Each case prepares the agent, shoots once and asks the foe. A rate of 1 makes the effect
    // certain. The strengthened sleep needs no rate at all, and a burn without a rate must leave
    // nothing.
    const struct {
        const char* what;
        std::function<void(PlayerParam&)> before;
        std::function<bool(const Enemy&)> left;
    } cases[] = {
        {"sleep", [](auto& m) { m._is_shot_sleep = true, m._shot_sleep_rate = 1; },
         [](auto& em) { return em.IsSleep(); }},
        {"a strengthened sleep", [](auto& m) { m._is_shot_sleep = true, m._is_shot_sleep_strengthen = 1; },
         [](auto& em) { return em.IsSleep(); }},
        {"a brand of its own", [](auto& m) { m._is_shot_kokuin = true, m._shot_kokuin_rate = 1, m._set_id = 0; },
         [](auto& em) { return em.IsKokuin() && em.Param()._kokuin_set_id == 0; }},
        {"acid", [](auto& m) { m._is_shot_corrosive = true, m._shot_corrosive_rate = 1; },
         [](auto& em) { return em.IsDefBreak(); }},
        {"nothing by chance", [](auto& m) { m._is_shot_burn = true; }, [](auto& em) { return !em.IsBurn(); }},
        {"death", [](auto& m) { m._em_kill_rate = 1; }, [](auto& em) { return em.IsDie(); }},
    };
    for (const auto& [what, before, left] : cases) {
        Meet({"AAAXEE", "HHHREE", "HHHREE", "EEERRR", "EEERAA", "HHHAAA"});
        foe().Param()._hp = foe().Param()._hp_max = 1'000'000;
        // The whole agent is copied and put back after the case, or one trait would carry over
        // into the next.
        const PlayerParam fresh = pl();
        before(pl());
        Shoot();
        EXPECT_TRUE(left(foe())) << what;
        pl() = fresh;
    }
}

TEST_F(FollowUp, BlowsHealEncourageAndAreFollowedByOthers) {
    pl()._hp = 1;
    pl()._is_absorbution = 2;
    pl()._is_tsuigeki = 2, pl()._tsuigeki_atk_dmg_rate = 0.5f;
    Shoot();
    EXPECT_GT(pl()._hp, 1);
    // The healing has a ceiling: however hard the blow, no more than the share for 30 comes back.
    EXPECT_LE(pl()._hp, 1 + pl().CalcHPRate(30));
    ASSERT_EQ(computer.m_TargetByPursueList.size(), 1u);
    const int hp = foe().Param()._hp;
    // The icons have to be taken from the pursue list before DoComputePursue, which empties it.
    computer.RequestFlush(computer.GetTargetByPursueIconList());
    computer.DoComputePursue();
    EXPECT_LT(foe().Param()._hp, hp);
    EXPECT_TRUE(computer.m_TargetByPursueList.empty());

    // An added rate of 10 is far too much on purpose, so that the result lands on the limit from
    // the params.
    pl()._is_kill_em_atk_up = true, pl()._kill_em_atk_up_add_rate = 10;
    foe().Param()._hp = 1;
    Shoot();
    EXPECT_TRUE(pl()._is_acc_atk_up);
    EXPECT_EQ(pl()._acc_atk_up_mul_rate, Params::Battle()->AccAtkUpMaxMulrate) << "there is an end to it";
    // The only enemy died from the shot itself, so the pursuit that is still switched on finds no
    // target.
    EXPECT_TRUE(computer.m_TargetByPursueList.empty()) << "nobody is left";
}

TEST_F(FollowUp, InAPartyEveryoneLivesOnTheirOwnBlows) {
    Begin(40, {Agent(1, 5), Agent(2, 5), Agent(3, 5)});
    Meet({"AAAXEE", "HHHREE", "HHHREE", "EEERRR", "EEERAA", "HHHAAA"});
    foe().Param()._hp = foe().Param()._hp_max = 1'000'000;
    for (const int member : {1, 2}) {
        // Only members 1 and 2 get the trait, so the list must skip member 0 and hold indices 1
        // and 2 in order.
        PlayerParam& eater = *setting.m_MemberPlParams[member];
        eater._hp = 1, eater._is_absorbution = 2;
    }
    Shoot();
    const List<TargetHeal>& heals = computer.PfParam()._PlHealList;
    ASSERT_EQ(heals.size(), 2u);
    for (int i = 0; i < 2; ++i) {
        const TargetHeal& heal = heals[i];
        EXPECT_EQ(heal.target, i + 1);
        // Both began at 1, so what was healed is the health now less 1: at 21 it would be 20.
        EXPECT_EQ(heal.hp_heal, setting.m_MemberPlParams[i + 1]->_hp - 1);
    }
}

TEST_F(FollowUp, BombsSpareNoColour) {
    const auto is_weak = [&](BTL_ICON_EFFECT effect, AGENT_TYPE type) {
        Meet({"AAAXEE", "HHHREE", "HHHREE", "EEERRR", "EEERAA", "HHHAAA"});
        foe().Param()._hp = foe().Param()._hp_max = 1'000'000;
        foe().Param()._type = type;
        // Has to follow Meet, which deals all panels anew. One bomb among the three guns is
        // enough.
        At(0, 0).m_Effect = effect;
        Shoot();
        return At(0, 3).m_ComputeResult->_IsEmDmgWeakness;
    };
    int weak = 0, weak_to_bombs = 0;
    for (const AGENT_TYPE type : {AGENT_TYPE::ATTACK, AGENT_TYPE::DEFENSE, AGENT_TYPE::TECHNICAL}) {
        weak += is_weak(BTL_ICON_EFFECT::NORMAL, type);
        weak_to_bombs += is_weak(BTL_ICON_EFFECT::SPECIAL_BOMB, type);
    }
    // Ordinary guns find one weak type in three, which also shows that the flag is not simply
    // always set. With the bomb all three are weak.
    EXPECT_EQ(weak, 1);
    EXPECT_EQ(weak_to_bombs, 3);
}

TEST_F(FollowUp, SomeHeartsLetTheirAgentStrike) {
    At(1, 0).m_Effect = BTL_ICON_EFFECT::PUSHUCKET_HEART;
    const int hp = foe().Param()._hp;
    // No enemy is in this line, so any health the foe loses must come from the follow-up.
    Trace({{1, 0}, {1, 1}, {1, 2}});
    computer.RequestFlush(computer.GetTargetBySkillPursueIconList());
    computer.DoComputeSkillPursue();
    EXPECT_LT(foe().Param()._hp, hp);
    EXPECT_TRUE(foe().IsCharm());
    // Ordinary hearts follow, and nothing may be left from the line before.
    Trace({{2, 0}, {2, 1}, {2, 2}});
    EXPECT_TRUE(computer.m_TargetBySkillPursueList.empty());
}

TEST_F(FollowUp, PanelsGiveAndGaugesFill) {
    At(1, 0).m_Effect = BTL_ICON_EFFECT::CHOCO, At(1, 0).m_SubEffect = BTL_ICON_EFFECT_SUB_TYPE::TYPE_C;
    At(1, 1).m_Effect = BTL_ICON_EFFECT::HALLOWEEN_HEART;
    pl()._is_passive_koga = pl()._is_passive_lily_a_1 = true;
    // Doping is on for the first line only; the trace itself must use it up.
    pl().SetDoping(true);
    Trace({{1, 0}, {1, 1}, {1, 2}});
    EXPECT_EQ(pl()._is_protection, 1);
    EXPECT_EQ(pl()._red_candy_level, 1);
    EXPECT_GT(pl()._is_aglitter_gauge, 0);
    EXPECT_EQ(pl()._is_manjuu_d, 1);
    EXPECT_EQ(pl()._is_manjuu_a, 0);
    EXPECT_FALSE(pl().IsDooping()) << "it holds for one line of hearts";

    // The same kind of line that filled the gauge now has to lower it, because the form is active.
    pl()._is_aglitter_active = true;
    const float before = pl()._is_aglitter_gauge;
    Trace({{2, 0}, {2, 1}, {2, 2}});
    EXPECT_LT(pl()._is_aglitter_gauge, before) << "a form lives on its gauge";

    // Level 99 with a million in every gauge: the limit must still be found, and be reached, that
    // far up.
    pl()._is_buster_level = pl()._is_agitation_level = pl()._is_aglitter_step = pl()._is_saeba_step = 99;
    pl()._is_axe_gauge = pl()._is_agitation_gauge = pl()._is_aglitter_gauge = pl()._is_saeba_gauge = 1e6f;
    EXPECT_TRUE(pl().IsAxeGaugeMax() && pl().IsAgitationGaugeMax() && pl().IsAglitterGaugeMax() &&
                pl().IsSaebaGaugeMax())
        << "the highest levels have gauges, too";
}

TEST_F(FollowUp, PoisonAndRestWorkAtTheTurnsEnd) {
    // The foe is poisoned and the agent rests, so each of the two turn ends has one thing to do,
    // and no shot is needed.
    foe().SetPoison(2, 0, 0);
    foe().Param()._hp = foe().Param()._hp_max = 1000;
    pl()._is_regeneration = 2, pl()._regeneration_num = 10;
    pl()._hp = 1;
    computer.DoComputePlTurnEnd();
    computer.DoComputeEmTurnEnd();
    EXPECT_EQ(pl()._hp, 1 + pl().CalcHPRate(10));
    EXPECT_LT(foe().Param()._hp, 1000);
}

TEST_F(FollowUp, AutomaticPlayTakesWhatIsNeeded) {
    // Lets automatic play choose twenty times and writes down the letter of each line's first
    // panel, or a dash if it chose none. The choice is never flushed, so the board stays the same
    // for all rounds.
    const auto kinds = [&] {
        std::string taken;
        for (int i = 0; i < 20; ++i) {
            Board().FindTraces();
            computer.DoComputeAutoTrace();
            taken += computer.m_ReqFlushComboList.empty()
                         ? '-'
                         : kLetters.at(static_cast<std::size_t>(computer.m_ReqFlushComboList[0]->m_Kind));
        }
        return taken;
    };
    pl()._hp = 1;
    const std::string weak = kinds();
    // The choice varies, so the bounds are loose: at least 12 hearts of 20 when nearly dead, at
    // most 6 of 20 in full health.
    EXPECT_GE(std::ranges::count(weak, 'H'), 12) << weak;
    pl().FullHP();
    const std::string strong = kinds();
    EXPECT_LE(std::ranges::count(strong, 'H'), 6) << strong;
    EXPECT_EQ(std::ranges::count(weak + strong, '-'), 0);
}

TEST_F(FollowUp, WhoIsBesideThemselvesStrikesTheOthers) {
    Begin(5, {Agent(1, 5), Agent(2, 5)});
    Meet({"AAAXEE", "HHHREE", "HHHREE", "EEERRR", "EEERAA", "HHHAAA"});
    // The params are shared and const, so the rate is raised to 100 in a copy, and the pointer is
    // then turned to it.
    const Ptr<BattleCmnParam> often = Make<BattleCmnParam>(*Params::Battle());
    often->AdiriumPlAttackRate = 100;
    const auto shipped = std::exchange(Params::s_Battle, Ptr<const BattleCmnParam>(often));
    PlayerParam& mad = *setting.m_MemberPlParams[1];
    mad._is_adirium = 1;
    const int hp = pl().GetSumHP();
    Shoot();
    // The blow against a companion is not part of the trace but of the step after it.
    computer.DoComputeTraceAfter();
    ASSERT_EQ(computer.PfParam()._PlAdiriumDmg.size(), 1u);
    EXPECT_EQ(computer.PfParam()._PlAdiriumDmg[0].pl_from, mad._frame);
    EXPECT_LT(pl().GetSumHP(), hp);
    Params::s_Battle = shipped;
}

}  // namespace
}  // namespace zel
