/*
 * Puts on an enemy the marks that come from an agent's passives and its own panels, and turns
 * marks already there into further strikes. A new mark goes through one common path: a roll in
 * percent, then the enemy's resistance, then the state and the flag that shows it. The chance to
 * kill and the strikes are merely handed back, so those two functions leave the enemy as it was.
 */
#include "battle/compute/own_marks.h"

#include "app/util/random.h"
#include "battle/agent/terms.h"
#include "battle/model/enemy.h"
#include "battle/model/panel.h"
#include "battle/records/attack_param.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_skills.h"

namespace zel {

namespace {

using FX = BTL_ICON_EFFECT;

bool Has(const IconList& traced, FX effect) {
    return std::ranges::any_of(traced, [=](const Ref<BattleIcon>& icon) { return icon->m_Effect == effect; });
}
// The panel must also belong to this agent, as its gun or its sword. The same panel traced by
// somebody else does nothing.
bool HasOwn(const PlayerParam& pl, const IconList& traced, FX effect) {
    return (AgentDef::IsGunTypeMatchAgent(effect, pl._agent_id) || AgentDef::IsSwordTypeAgent(effect, pl._agent_id)) &&
           Has(traced, effect);
}

}  // namespace

void LeaveOwnMarks(const PlayerParam& pl, const IconList& traced, Enemy& em, BattleIconComputeResult& result) {
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    using R = BattleIconComputeResult;
    // The roll comes before the resistance, so _IsPlAtkEffectInvalided tells of a mark that would
    // have landed, not of one that missed.
    const auto leave = [&](bool on, float percent, bool R::*shown, const auto& apply) {
        if (!on || !UniUtil::CheckRate(percent)) return;
        if (em.IsAntiBio() || em.IsAntiDebuff()) return void(result._IsPlAtkEffectInvalided = true);
        apply();
        result.*shown = true;
    };
    const auto shiver = [&] { em.SetSenritsu(battle.SenritsuShotTurnNum); };
    // This rate is in percent already, while the next is a part of one and is multiplied by 100,
    // so 0.25 becomes 25. An agent with both passives gets two separate rolls.
    leave(pl._is_passive_kokuiwomichibikumono, static_cast<float>(skill.KokuiwomichibikumonoSenritsuRate),
          &R::_IsPlAtkSenritsu, shiver);
    leave(pl._is_passive_walkrod_b_1,
          ByLevel(Params::Skill2()->WalkrodBShotSenritsuRate, pl._walkrod_series_b_level) * 100, &R::_IsPlAtkSenritsu,
          shiver);
    // Has instead of HasOwn: it works for whichever agent traces it.
    leave(Has(traced, FX::SHOCK_GRANADE), 100, &R::_IsPlAtkStan, [&] { em.SetStan(battle.ShockGranadeStanTurnNum); });
    leave(HasOwn(pl, traced, FX::ORIGINAL_CARNOSA), battle.OriginalCarnosaAtkDownRate * 100, &R::_IsPlAtkAtkDown,
          [&] { em.SetBreak(battle.OriginalCarnosaAtkDownTurnNum, battle.OriginalCarnosaAtkMulRate); });
    leave(HasOwn(pl, traced, FX::ORIGINAL_ZUO), 100, &R::_IsPlAtkAtkDown,
          [&] { em.SetBreak(battle.OriginalZuoAtkDownShotTurnNum, battle.OriginalZuoAtkDownMulRate); });
}

// Nothing is rolled here; 0 comes back if the agent has no such panel of its own in the trace.
float KillRateOfOwnGuns(const PlayerParam& pl, const IconList& traced) {
    return HasOwn(pl, traced, FX::ORIGINAL_STATICE) ? Params::Battle()->OriginalStaticeDeathRate : 0;
}

List<BattlePursueParam> PursuitsOfMarked(const Enemy& em, const List<Ptr<PlayerParam>>& party) {
    List<BattlePursueParam> pursuits;
    const EnemyParam& param = em.Param();
    const auto strike = [&](bool on, int by, float arms) {
        // The index is the marker's place in the party. It may point outside the list, and a
        // marker who has died since strikes no more.
        if (!on || em.IsDie() || by < 0 || by >= party.Count() || party[by]->IsDie()) return;
        BattlePursueParam& pursuit = pursuits.emplace_back();
        pursuit.PlParam = party[by];
        pursuit.ArmsAtkRate = arms;
    };
    // The two marks are independent: an enemy with both can be struck twice, even by the same
    // agent.
    strike(em.IsFocus(), param._focus_set_id,
           ByLevel(Params::Battle()->SpShellPursueArmsAtkRate, param._focus_set_num));
    strike(em.IsElbsmark(), param._elbsmark_set_id,
           ByLevel(Params::Skill()->ElbsmarkAttack_ArmsAtkRate, param._elbsmark_set_num));
    return pursuits;
}

}  // namespace zel
