// What enemies make of the damage that comes at them.
#include "app/util/rules.h"
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

// What an agent's skills know of a big boss: its colour, its kin, and those that come without being asked.
float KnownOf(const PlayerParam& agent, const Enemy& em, bool is_arms) {
    // The kin rates are lists, so each goes through GetMaxRate with the boss's own list of kinds,
    // and the single number that comes back is what multiplies.
    const EnemyParam& param = em.Param();
    const auto of_kin = [&](const List<float>& rates) {
        return NimbrelUtil::GetMaxRate(rates, &param.BigBossTypeMulti());
    };
    // The colour's rate is indexed by the boss's type, so the agent's list must reach that far. It
    // holds for the agent's own blows as well as for its guns, since is_arms is asked for
    // guerrillas only.
    const float rate = agent._arms_big_boss_type_atk_mul_rate[static_cast<std::size_t>(param._type)] *
                       of_kin(agent._big_boss_big_type_atk_mul_rate);
    if (!EnemyDef::IsBigBossGuerrilla(param._id)) return rate;
    // Three kin rates multiply for a guerrilla. With a colour rate of 1 and kin rates of 1.2, 1.1
    // and 1.5 the factor is 1.98.
    return rate * of_kin(agent._guerrilla_big_type_atk_mul_rate) *
           of_kin(is_arms ? agent._guerrilla_big_type_arms_atk_mul_rate : agent._guerrilla_big_type_base_atk_mul_rate);
}

}  // namespace

// Takes the damage from GetFinalAttack and gathers the further rates in one factor, which meets
// the damage once, at the end. The critical flag in result is read here and not set, so it has to
// be right before the call.
int BattleComputer::calcFinalTotalPlAttack(const PlayerParam& agent, int atk, const BattleAttackOption& option,
                                           const Enemy& em, BattleIconComputeResult& result) const {
    const TraceAttackRates rates{m_FinalBaseAtkRate + m_FinalAddBaseAtkRate, m_FinalArmsAtkRate, m_FixedArmsWeak};
    const int dmg = GetFinalAttack(agent, atk, rates, option, em, &result);
    // Fixed damage leaves here, so none of the rates below touch it. Nor does a blow of nothing or
    // less get multiplied.
    if (dmg <= 0 || option._apply_fixed_dmg) return dmg;

    // What a foretelling leaves out.
    float more = em.GetDefMulRate(CheckAntiField(agent, &em), GetAntifieldAttackRate(agent, result._IsEmDmgCritical));
    if (option._is_normal_attack) more *= agent._normal_atk_dmg_mul_rate;
    if (option._is_special_rapid) more *= agent._rapid_dmg_mul_rate;
    if (option._is_special_strong) more *= agent._pierce_dmg_mul_rate;
    if (em.IsBigBoss()) more *= KnownOf(agent, em, option._is_arms);
    if (em.IsBigBossAgentRapture()) more *= agent._agent_rapture_type_atk_mul_rate;
    if (IsAdvSpAttr(agent, m_StageSpAttr)) more *= 1 + Params::Battle()->SpAttrPlAtkAddRate;
    if (em.IsTypeRim() || em.IsTypeDem() || em.IsTypeSem()) more *= Params::Battle()->RimDemSem_DmgMulRate;
    if (result._IsEmDmgCritical && IsAdvBigBoss(agent, em.Param().BigBossTypeMulti()))
        more *= agent._critical_big_boss_atk_rate;
    // The first match decides: a parasite that is also a boss takes the parasite rate.
    if (agent.IsShoudannohana()) {
        const AgentSkillParams2& skill2 = *Params::Skill2();
        more *= em.IsParasiteEnemy()                        ? skill2.ShoudannohanaParasiteAtkMulRate
                : EnemyDef::IsTank(em.Param().GetEnemyId()) ? skill2.ShoudannohanaTankAtkMulRate
                : em.IsBoss()                               ? skill2.ShoudannohanaBossAtkMulRate
                                                            : skill2.ShoudannohanaNormalAtkMulRate;
    }
    const List<float>& against = agent._enemy_condition_base_atk_mul_rate;
    // The index is the condition's number, entry 3 standing for ENEMY_CONDITION 3. Guns fail the
    // loop's first test, and a rate of 1 spares the question to the enemy.
    for (std::size_t i = 0; !option._is_arms && i < against.size(); ++i)
        if (against[i] != 1 && em.IsConditionCheck(ENEMY_CONDITION{static_cast<int>(i)})) more *= against[i];
    // With no rate at work the int goes back as it is, without a trip through float, which cannot
    // hold every large int exactly.
    return more == 1 ? dmg : Up(more * static_cast<float>(dmg));
}

// The steps run in a fixed order, each on what the one before left. This is no mere forecast: a
// shielded enemy loses durability here, so a second call for the same blow would wear the shield
// twice.
int BattleComputer::calcDamageCut(const PlayerParam& agent, int dmg, Enemy& em, BattleIconComputeResult& result,
                                  bool is_skill, bool is_normal, bool valid_tank) const {
    const EnemyParam& param = em.Param();
    const ENEMY_ID id = param.GetEnemyId();
    // The flag is raised only where less is left than before, and once raised it stays, even if a
    // later step cuts nothing.
    const auto cut = [&](int left) {
        result._IsPlAtkDamageCuted |= left < dmg;
        dmg = left;
    };
    result._EmDurabilityDmg = 0;
    if (!is_skill && EnemyDef::IsDmgCut(id)) cut(m_FlushGunCnt + 1);
    if (EnemyDef::IsConditionDmgInvalid(param) && CheckDmgInvalid(em, m_FlushGunCnt, is_skill)) {
        result._IsPlAtkDamageInvalided = true;
        return 0;
    }
    if (!is_skill && EnemyDef::IsConditionDmgHalf(id) && CheckDmgHalf(em)) {
        result._IsPlAtkDamageHalf = true;
        // Halves are rounded up, 7 to 4 and 1 to 1, so that a blow which hurt at all still hurts.
        dmg = (dmg + 1) / 2;
    }
    if (EnemyDef::IsConditionDmgCut(param, valid_tank)) {
        // A negative answer means there is no fixed value, and then CalcDmgCut's share applies. A
        // fixed 0 is a real answer and marks the blow as invalided.
        const int fixed = CalcDmgCutFixed(agent, em, is_skill, is_normal);
        cut(fixed >= 0 ? fixed : Up(CalcDmgCut(agent, em, is_skill, is_normal) * static_cast<float>(dmg)));
        if (dmg == 0) result._IsPlAtkDamageInvalided = true;
    }
    if (em.IsShield()) {
        const int through = Up(Params::Battle()->BossShield_DmgMulRate * static_cast<float>(dmg));
        // The durability is read before SubDurability changes it. At a rate of 0.25 a blow of 1000
        // lets 250 through and sends 750 to the shield; if only 500 were left there, 500 are
        // reported, and 250 still go on to the enemy.
        result._EmDurabilityDmg = std::min(dmg - through, param._durability);
        em.Param().SubDurability(dmg - through);
        result._IsPlAtkShieldBreak = !em.IsShield();
        dmg = through;
    }
    return dmg;
}

// A fortress heeds long traces only; others have a form that nothing hurts: behind their guards, or while they heal.
bool BattleComputer::CheckDmgInvalid(const Enemy& boss, int flush_gun, bool is_skill) const {
    const EnemyParam& param = boss.Param();
    const ENEMY_ID id = param.GetEnemyId();
    if (id == ENEMY_ID::FORTRESS || id == ENEMY_ID::PROFORTRESS)
        return !is_skill && flush_gun < Params::Battle()->DmgInvalidGunCnt_Fortress;
    // Those with a halving form are out of reach in form 3, as form 2 is the one CheckDmgHalf
    // looks for. The others are so in form 1.
    return param._transform_no == (EnemyDef::IsConditionDmgHalf(id) ? 3 : 1);
}

bool BattleComputer::CheckDmgHalf(const Enemy& boss) const { return boss.Param()._transform_no == 2; }

float BattleComputer::CalcDmgCut(const PlayerParam& agent, const Enemy& boss, bool /*is_skill*/,
                                 bool /*is_normal*/) const {
    // The answer is the share that remains, not the share taken: a cut rate of 0.3 gives 0.7.
    const BattleCmnParam& battle = *Params::Battle();
    const EnemyParam& param = boss.Param();
    if (boss.IsParasiteBoss()) return 1 - battle.PricillaAddDmgCutRate;
    if (boss.IsPricilla())
        return 1 - (BattleDef::CheckAdvantageType(agent._type, param._type) ? battle.PricillaTransform2AdvDmgCutRate
                                                                            : battle.PricillaTransform2DmgCutRate);
    return EnemyDef::GetBigBossPower(param).damage;
}

// Whom nothing weakens feels hardly anything but traced blows.
int BattleComputer::CalcDmgCutFixed(const PlayerParam& /*agent*/, const Enemy& boss, bool /*is_skill*/,
                                    bool is_normal) const {
    // Here -1 tells calcDamageCut that nothing is fixed, while 1 replaces the damage however great
    // it was.
    return !is_normal && EnemyDef::IsDebuffInvalid(boss.Param().GetEnemyId(), boss.Param().GetEnemyType()) ? 1 : -1;
}

}  // namespace zel
