// What a trace brings besides the worth of its panels: presents of agents' own panels, and the charges and gauges of
// those who have such.
#include "battle/compute/charges.h"

#include "app/util/random.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"

namespace zel {

using KIND = BTL_ICON_KIND;

// Gauges, charges and presents are written straight into the members' PlayerParam, and what the
// player is to be told goes into PfParam(). GaugesOf builds a member's five gauges anew on each
// call, with pointers to the stored values, through which both FillGauges change them; the result
// must not outlive the member. chargeAgents runs over the living: gauges first, then, if a trace
// caused it, the effects of a shot and the skill charges. takePresents works apart from that, one
// panel at a time, from the rows of kPresents.
std::array<AgentGauge, 5> GaugesOf(PlayerParam& pl) {
    const AgentSkillParams& skill = *Params::Skill();
    // A step past the end reads the last entry and a negative one the first: step 7 in a list of 3
    // reads index 2. The list must have at least one entry.
    const auto at = [](const List<int>& most, int step) { return most[std::clamp(step, 0, most.Count() - 1)]; };
    // glitters and storms are also subtracted from their steps below, counting as 1. At step 2 the
    // limit comes from index 1 while active and from index 2 otherwise.
    const bool yasha = pl._is_koku_yasha_active, glitters = pl._is_aglitter_active, storms = pl._is_saeba_active;
    return {
        AgentGauge{pl._is_passive_kokuenju, yasha, &pl._is_agitation_gauge,
                   at(skill.AgitationMax, pl._is_agitation_level), pl._yasha_eater_level},
        AgentGauge{pl._is_passive_anatman, false, &pl._is_axe_gauge, at(skill.AxeMax, pl._is_buster_level),
                   pl._is_re_machete_level},
        AgentGauge{pl._is_passive_koga, glitters, &pl._is_aglitter_gauge,
                   at(skill.AglitterMax, pl._is_aglitter_step - glitters), pl._aparazita_level},
        AgentGauge{pl._is_passive_god_breaker, false, &pl._is_critical_gauge, skill.CriticalMax, pl._toneldile_level},
        AgentGauge{pl._is_passive_ayame_a_1, storms, &pl._is_saeba_gauge,
                   at(Params::Skill2()->SaebaMax, pl._is_saeba_step - storms), pl._ayame_series_a_level},
    };
}

// Adds a fixed amount, up to the limit, to the gauges that the member has. One that is ebbing
// gains nothing here.
void FillGauges(PlayerParam& pl) {
    if (!pl.IsSkillGauge()) return;
    for (const AgentGauge& gauge : GaugesOf(pl))
        if (gauge.has && !gauge.ebbs)
            *gauge.value =
                std::min(*gauge.value + Params::Skill()->AgitationEnemyDmgGauge, static_cast<float>(gauge.most));
}

// Moves the gauges by the length of a trace. Unlike the other overload it also handles those that
// ebb, by lowering them.
void FillGauges(PlayerParam& pl, int panels, bool armed) {
    if (!pl.IsSkillGauge()) return;
    const AgentSkillParams& skill = *Params::Skill();
    // Traces longer than the table share its last entry: with 6 entries, 9 panels read index 5. An
    // empty table changes nothing.
    const auto of = [&](const List<float>& by_panels) {
        return by_panels.empty() ? 0 : by_panels[std::min(panels, by_panels.Count() - 1)];
    };
    for (const AgentGauge& gauge : GaugesOf(pl)) {
        if (!gauge.has) continue;
        // Gains depend on the gauge's series, losses don't. The clamp below is needed at both
        // ends, as the change may go either way.
        const float change = gauge.ebbs
                                 ? -of(armed ? skill.AgitationFlushAttackGaugeDown : skill.AgitationFlushPanelGaugeDown)
                             : armed ? of(SERIES(skill.AgitationFlushAttackGauge, gauge.series))
                                     : of(SERIES(skill.AgitationFlushPanelGauge, gauge.series));
        *gauge.value = std::clamp(*gauge.value + change, 0.0f, static_cast<float>(gauge.most));
    }
}

// ---- Presents -------------------------------------------------------------------------------------------------------

namespace {

using P = BattlePerformParam;
using SUB = BTL_ICON_EFFECT_SUB_TYPE;

// Of a panel with the right look, everyone gets something, unless they have enough.
struct Present {
    bool (BattleIcon::*of)() const;
    KIND kind;
    std::optional<SUB> sub;  // none: any
    // Rows may share a list, as the two kinds of protection do, so takePresents looks for the
    // member before adding.
    List<Ptr<PlayerParam>> P::*told;
    // Returns whether the present was given; on false the member isn't listed. Most of the lambdas
    // act first and return true by the comma operator.
    bool (*take)(PlayerParam& pl);
};
// The candy rows stop at level 5: at 4 the setter still runs, at 5 the && ends before it and
// returns false.
const Present kPresents[] = {
    {&BattleIcon::IsChocoOriginalPanel, KIND::HERB, SUB::TYPE_C, &P::_ChocoEnhancedProtectionPlList,
     [](PlayerParam& pl) { return pl._is_protection = 1, true; }},
    {&BattleIcon::IsChocoOriginalPanel, KIND::HERB, SUB::TYPE_D, &P::_ChocoEnhancedAtkupPlList,
     [](PlayerParam& pl) { return pl._is_choco_type_d_atk_up = 2, true; }},
    {&BattleIcon::IsKaleHeartOriginalPanel, KIND::HERB, SUB::TYPE_A, &P::_KaleHeartEnhancedAtkupPlList,
     [](PlayerParam& pl) { return pl.SetKaleHeartTypeAAtkup(Params::Battle()->KaleHeartTypeAAvailableTurn), true; }},
    {&BattleIcon::IsMadcornHeartOriginalPanel, KIND::HERB, SUB::TYPE_A, &P::_KaleHeartEnhancedAtkupPlList,
     [](PlayerParam& pl) { return pl.SetKaleHeartTypeAAtkup(Params::Battle()->KaleHeartTypeAAvailableTurn), true; }},
    {&BattleIcon::IsHalloweenPanel,
     KIND::HERB,
     {},
     &P::_HalloweenEnhancedAtkupPlList,
     [](PlayerParam& pl) { return pl._red_candy_level <= 4 && (pl.SetRedCandy(1), true); }},
    {&BattleIcon::IsHalloweenPanel,
     KIND::REPAIR,
     {},
     &P::_HalloweenEnhancedDefupPlList,
     [](PlayerParam& pl) { return pl._green_candy_level <= 4 && (pl.SetGreenCandy(1), true); }},
    {&BattleIcon::IsHalloweenPanel,
     KIND::ENERGY,
     {},
     &P::_HalloweenEnhancedExAtkupPlList,
     [](PlayerParam& pl) { return pl._yellow_candy_level <= 4 && (pl.SetYellowCandy(1), true); }},
    {&BattleIcon::IsKoranRepairOriginalPanel, KIND::REPAIR, SUB::TYPE_C, &P::_KoranRepairEnhancedDefupPlList,
     [](PlayerParam& pl) {
         // The turns are set, not added, so another such panel starts them afresh instead of
         // piling them up.
         return pl._is_koran_repair_type_c_def_up = Params::Battle()->KoranRepiarTypeCAvailableTurn, true;
     }},
    {&BattleIcon::IsKoranRepairOriginalPanel, KIND::REPAIR, SUB::TYPE_D, &P::_KoranRepairEnhancedRestorePlList,
     [](PlayerParam& pl) { return pl.RestoreDUR(), true; }},
    {&BattleIcon::IsMargueriteRepairOriginalPanel, KIND::REPAIR, SUB::TYPE_A,
     &P::_MargueriteEnhancedRestoreAbnoramlStatusPlList,
     [](PlayerParam& pl) { return pl.RestoreAbnormalStatus(false), true; }},
    {&BattleIcon::IsMargueriteRepairOriginalPanel, KIND::REPAIR, SUB::TYPE_B, &P::_ChocoEnhancedProtectionPlList,
     [](PlayerParam& pl) { return pl._is_protection = 1, true; }},
    {&BattleIcon::IsDimitriEnergyOriginalPanel, KIND::ENERGY, SUB::TYPE_A, &P::_DimitriEnergyEnhancedAtkupPlList,
     [](PlayerParam& pl) { return pl._agent_id == AGENT_ID{109} && pl.SetDimitriEnergyTypeAAtkup(1); }},
};

}  // namespace

// Offers what one panel has to every living member. The search goes on after a match, so a panel
// that fits two rows gives both.
void BattleComputer::takePresents(const BattleIcon& icon) {
    if (icon.m_Effect == BTL_ICON_EFFECT::NORMAL) return;
    for (const Present& present : kPresents) {
        if (icon.m_Kind != present.kind || !(icon.*present.of)() || (present.sub && icon.m_SubEffect != *present.sub))
            continue;
        // take runs before the check of this list. A second panel therefore gives its present
        // again, but the member is listed once.
        List<Ptr<PlayerParam>>& told = PfParam().*present.told;
        for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
            if (!member->IsDie() && present.take(*member) && !told.Contains(member)) told.push_back(member);
    }
}

// ---- Charges --------------------------------------------------------------------------------------------------------

namespace {

// Some have a charge for each of their four skills. The kind of the trace fills one, their own panel all.
struct Charges {
    bool PlayerParam::*has;
    // chargeAgents uses the number of the trace's kind as the index, so this order must agree with
    // BTL_ICON_KIND. told and gift follow the same order.
    int PlayerParam::*stock[4];  // of attack, energy, repair and herb
    bool P::*told[4];
    bool (BattleIcon::*own_panel)() const;
    int gift[4];
};
// One use fills two fields of Charges, stock and told. The name is passed twice because the
// counters spell it small and the flags with a capital.
#define CHARGES(name, Name)                                                                                        \
    {&PlayerParam::_is_##name##_a, &PlayerParam::_is_##name##_b, &PlayerParam::_is_##name##_c,                     \
     &PlayerParam::_is_##name##_d},                                                                                \
    {                                                                                                              \
        &P::_IsPl##Name##ALevelUp, &P::_IsPl##Name##BLevelUp, &P::_IsPl##Name##CLevelUp, &P::_IsPl##Name##DLevelUp \
    }
// The smaller gift evens things out: an energy trace with a panel that passes IsLilyEnergyPanel
// brings 1 + 1 for energy and 2 for each of the others.
constexpr Charges kCharges[] = {
    {&PlayerParam::_is_passive_best_vacances,
     CHARGES(vacation, Vacation),
     &BattleIcon::IsLilyEnergyPanel,
     {2, 1, 2, 2}},
    {&PlayerParam::_is_passive_kerbala_a_1,
     CHARGES(seraphic, Seraphic),
     &BattleIcon::IsKerbalaEnergyPanel,
     {2, 1, 2, 2}},
    {&PlayerParam::_is_passive_lily_a_1, CHARGES(manjuu, Manjuu), &BattleIcon::IsLilyHeartPanel, {2, 2, 2, 1}}};
#undef CHARGES

}  // namespace

// What an attack leaves to be done when the turn ends.
static void Remember(PlayerParam& pl, int guns) {
    // Exactly ValsusComboNum guns are already enough.
    const bool is_long = guns >= Params::Battle()->ValsusComboNum;
    // The |= can only switch these on, so a short attack doesn't undo what an earlier long one has
    // earned.
    pl._apply_valsus |= pl._is_passive_valsus && is_long;
    pl._apply_red_statice |= pl._is_passive_red_statice && is_long;
    pl._apply_subcartridge |= pl._is_passive_subcartridge && guns >= pl._passive_subcartridge_num;
}

void BattleComputer::chargeAgents(KIND kind, bool by_trace) {
    constexpr int kFull = 5;
    const bool tag = m_BtlSetting->IsBattleModeTag();
    // A return inside the lambda ends the work for this member only; the others still get theirs.
    forLiving([&](PlayerParam& pl) {
        FillGauges(pl, m_ReqFlushComboList.Count(), kind == KIND::ATTACK);
        // Gauges move for all the living. The rest needs a trace, and outside tag mode it is for
        // m_PlParam alone.
        if (!by_trace || (!tag && &pl != m_PlParam.get())) return;
        if (kind == KIND::ATTACK) Remember(pl, m_FlushGunCnt);
        if (HasShot(pl)) {
            const BattleCmnParam& battle = *Params::Battle();
            pl._is_invisible = 0;
            pl._is_use_magazine = true;
            if (pl._is_passive_enrei_tsugeki) pl._is_hiyoku = std::min(pl._is_hiyoku + 1, 3);
            if (pl._is_saitei && UniUtil::CheckRate(battle.SaiteiDivideRate))
                absorb(pl, pl.CalcHPRate(static_cast<float>(battle.SaiteiHpHealRate)));
            // The energy goes to m_PlParam, even when another member has the effect. A rate of 10
            // with a _next_energy_num of 200 adds 20.
            if (pl._is_ougeki > 0 && !m_PlParam->_has_ex_skill) {
                m_PlParam->_energy_num += static_cast<float>(battle.OugekiAddEnergyRate) / 100 *
                                          static_cast<float>(m_PlParam->_next_energy_num);
                PfParam()._IsGetEnergyApply = true;
            }
        }
        if (!pl.IsSkillTraceApply()) return;
        for (const Charges& family : kCharges) {
            if (!(pl.*family.has)) continue;
            const auto charge = [&](std::size_t i, int num) {
                int& stock = pl.*family.stock[i];
                // A full stock returns before the flag is set, so nothing is told. Otherwise the
                // gain is cut at the top: 4 and a gift of 2 make 5.
                if (stock >= kFull) return;
                stock = std::min(stock + num, kFull);
                PfParam().*family.told[i] = true;
            };
            // kind serves as an index here, so it must be one of the four kinds that have a stock.
            charge(static_cast<std::size_t>(kind), 1);
            // One own panel is enough, and further ones in the same trace add nothing.
            if (std::ranges::any_of(m_ReqFlushComboList,
                                    [&](const Ref<BattleIcon>& icon) { return ((*icon).*family.own_panel)(); }))
                for (std::size_t i = 0; i < 4; ++i) charge(i, family.gift[i]);
        }
    });
}

}  // namespace zel
