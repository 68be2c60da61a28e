// Blows at the enemies on the board: those of a trace, pursuits and answers to attacks.
#include "battle/agent/attack.h"

#include "app/util/random.h"
#include "battle/agent/checks.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/enums/agent.h"

namespace zel {

namespace {

// The conditions that shots of some agents leave. Fields of the agent: does it have such shots, and how likely; of the
// result: what to show.
struct ShotStatus {
    bool PlayerParam::*has;
    float PlayerParam::*rate;
    void (*apply)(Enemy&, const BattleCmnParam&);
    bool BattleIconComputeResult::*shown;
};
#define SHOT(name, Name, Turns, Shown)                                                                \
    {                                                                                                 \
        &PlayerParam::_is_shot_##name, &PlayerParam::_shot_##name##_rate,                             \
            [](Enemy& em, const BattleCmnParam& battle) { em.Set##Name(battle.Turns##ShotTurnNum); }, \
            &BattleIconComputeResult::_IsPlAtk##Shown                                                 \
    }
constexpr ShotStatus kShots[] = {
    SHOT(sleep, Sleep, Sleep, Sleeped),
    SHOT(electric, Paralysis, Electric, Electric),
    SHOT(stan, Stan, Stan, Stan),
    SHOT(blitz, Blitz, Blitz, Blitz),
    SHOT(burn, Burn, Burn, Burn),
    SHOT(charm, Charm, Charm, Charm),
    SHOT(fear, Fear, Fear, Fear),
    SHOT(darkness, Darkness, Darkness, Darkness),
    SHOT(confuse, Confuse, Confuse, Confuse),
    SHOT(frostbite, Frostbite, Frostbite, Frostbite),
    SHOT(tengan, Tengan, Tengan, Tengan),
    SHOT(kanzashi, Kanzashi, Kanzashi, Kanzashi),
    SHOT(ark, Ark, Ark, Ark),
    SHOT(freeze, Freeze, Freeze, Freeze),
    SHOT(stun, Stan, Stun, Stun),
    {&PlayerParam::_is_shot_poison, &PlayerParam::_shot_poison_rate,
     [](Enemy& em, const BattleCmnParam& battle) {
         em.SetPoison(battle.PoisonShotTurnNum, battle.PoisonShotBigBossHpRate, battle.PoisonShotBigBossDmgMax);
     },
     &BattleIconComputeResult::_IsPlAtkPoison},
};
#undef SHOT

void LeaveConditions(const PlayerParam& pl, Enemy& em, BattleIconComputeResult& result) {
    for (const ShotStatus& shot : kShots) {
        if (!(pl.*shot.has) || !UniUtil::CheckRate(pl.*shot.rate)) continue;
        if (em.IsAntiDebuff()) {
            result._IsPlAtkEffectInvalided = true;
            continue;
        }
        shot.apply(em, *Params::Battle());
        result.*shot.shown = true;
    }
}

// The share of a blow that comes back.
float ReflectionOf(const Enemy& em, bool solo) {
    const BattleCmnParam& battle = *Params::Battle();
    if (em.IsTypeRaphic()) return battle.Raphic_DmgReflectRate;
    if (!EnemyDef::IsReflectDmg(em.Param())) return 0;
    if (em.IsTypePropeller()) return battle.Propeller_ReflectDmgRate;
    return solo ? battle.BossReflectSoloDmgRate : battle.BossReflectDmgRate;
}

}  // namespace

bool BattleComputer::misses(const PlayerParam& pl, const Enemy& em) const {
    const BattleCmnParam& battle = *Params::Battle();
    int rate = pl.IsDarkness() ? battle.DarknessDisablePlAtkRate : 0;
    if (em.IsTypeNinja()) rate += battle.NinjaDisablePlAtkRate;
    if (em.IsTypeStolen()) rate += battle.StolenDisablePlAtkRate;
    if (em.IsTypeDephic()) rate += battle.Dephic_SubHitRate;
    if (m_StageTerrain == STAGE_TERRAIN::SAND_STORM && !CheckAntiTerrainInvalid(pl))
        rate += battle.TerrainDisablePlAtkRate_SandStorm;
    return rate > 0 && !pl._is_special_hit && UniUtil::CheckRate(rate);
}

void BattleComputer::strike(const Ref<BattleIcon>& icon, const List<Blow>& blows, const BattleAttackOption& option,
                            bool is_skill) {
    Enemy& em = *icon->m_Enemy;
    BattleIconComputeResult& whole = *icon->m_ComputeResult;
    whole.Clear();
    icon->m_AllComputeResults.clear();
    m_HitEmList.push_back(icon->m_Enemy);

    // Every source of every attack counts for itself …
    int sum = 0;
    bool missed = true;
    for (const Blow& blow : blows) {
        const PlayerParam& pl = *blow.pl;
        if (!is_skill && misses(pl, em)) continue;
        missed = false;
        m_FinalBaseAtkRate = blow.rates.base, m_FinalArmsAtkRate = blow.rates.arms;
        m_FixedArmsWeak = blow.rates.fixed_arms_weak;
        const float resisted = em.IsTypeSuphic() ? static_cast<float>(Params::Battle()->Suphic_SubCriticalRate) : 0;
        const bool critical = option._apply_critical && UniUtil::CheckRate(GetCritical(pl) - resisted);
        const int attacks = option._is_normal_attack ? GetAttackCount(pl, 0) : 1;
        for (int attack = 0; attack < attacks; ++attack)
            for (const BattleAttackParam& source : pl._attack_params) {
                if (blow.only_pursuers && !source._is_special_pursue) continue;
                BattleAttackOption filled = ApplyAttackParam(option, source);
                filled._fixed_weak_type = source._is_arms;
                const Ptr<BattleIconComputeResult> result = Make<BattleIconComputeResult>();
                result->Clear();
                int dmg = calcFinalTotalPlAttack(pl, GetAtk(pl, source, !option._apply_fixed_dmg), filled, em, *result);
                if (critical) dmg = Up(GetCriticalDmg(pl) * static_cast<float>(dmg));
                if (option._is_normal_attack) dmg = GetNormalAttackTsuigekiRate(pl, dmg, *result, attacks, attack);
                if (dmg <= 0) continue;
                if (m_BtlSetting->IsBattleModeTag()) result->_TargetPlNum = pl._frame;
                result->_EmDmg = dmg;
                result->_IsEmDmgCritical = critical;
                result->_IsPlAtkRapid = source._is_special_rapid;
                icon->m_AllComputeResults.push_back(result);
                sum += dmg;
            }
    }
    whole._IsPlAtkMiss = missed;
    whole._EmHpBefore = em.Param()._hp;
    if (missed) return;

    // … and the enemy cuts the sum of them.
    const PlayerParam& last = *blows.back().pl;
    const int dealt = option._apply_fixed_dmg && EnemyDef::IsFixedDmgInvalid(em.Param())
                          ? 0
                          : calcDamageCut(last, std::max(sum, 1), em, whole, is_skill, !is_skill, false);
    int rest = dealt;
    for (const Ptr<BattleIconComputeResult>& result : icon->m_AllComputeResults) {
        const bool is_last = result == icon->m_AllComputeResults.back();
        const auto share = static_cast<int>(static_cast<std::int64_t>(result->_EmDmg) * dealt / std::max(sum, 1));
        result->_EmDmg = is_last ? rest : share;
        rest -= result->_EmDmg;
        result->_RapidEmDmg_1 = (result->_EmDmg + 1) / 2, result->_RapidEmDmg_2 = result->_EmDmg / 2;
        whole._IsEmDmgCritical |= result->_IsEmDmgCritical;
        whole._IsEmDmgWeakness |= result->_IsEmDmgWeakness;
    }
    if (!icon->m_AllComputeResults.empty()) {
        icon->m_AllComputeResults[0]->_EmDurabilityDmg = whole._EmDurabilityDmg;
        icon->m_AllComputeResults[0]->_IsPlAtkShieldBreak = whole._IsPlAtkShieldBreak;
    }
    whole._EmDmg = dealt;
    em.ReceiveDamage(dealt);

    const float back = is_skill ? 0 : ReflectionOf(em, blows.size() == 1);
    if (back > 0 && dealt > 0) {
        whole._IsPlAtkReflected = true;
        for (const Blow& blow : blows)
            m_ReflectedDmg.push_back({blow.pl->_frame, Up(back * static_cast<float>(dealt)) / blows.Count()});
    }
    if (em.IsDie()) {
        whole._IsOverKill = dealt >= 2 * whole._EmHpBefore;
        m_BtlSetting->m_ScoreParam._overkill_score += whole._IsOverKill;
        EnemyGetResult(em, whole);
        m_FlushFinalList->push_back(icon);
        return;
    }
    if (EnemyDef::IsHitTransform(em.Param()._id) && dealt > 0) em.Param()._is_hit_transformed = true;
    if (!is_skill)
        for (const Blow& blow : blows) LeaveConditions(*blow.pl, em, whole);
}

void BattleComputer::flushAttack() {
    BattlePerformParam& shown = PfParam();
    List<Blow> blows;
    forLiving([&](PlayerParam& pl) {
        if (!pl.IsReadyAttack(false) || (!m_BtlSetting->IsBattleModeTag() && &pl != m_PlParam.get())) return;
        blows.push_back({m_BtlSetting->m_MemberPlParams[static_cast<std::size_t>(pl._frame)],
                         GetTraceAttackRates(pl, m_ReqFlushComboList, CalcPanelBonusRate(BTL_ICON_KIND::ATTACK))});
    });
    IconList targets;
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList)
        if (icon->IsEnemy() && icon->m_Enemy) targets.push_back(icon);
    m_IsWastedShot = targets.empty();
    if (blows.empty() || targets.empty()) return;

    for (const Ref<BattleIcon>& icon : targets) strike(icon, blows, Params::Battle()->AttackOption_NormalAttack, false);
    shown._IsAttackToEnemy = true;

    // Some live on what they strike, and some guns don't let go.
    for (const Blow& blow : blows) {
        PlayerParam& pl = *blow.pl;
        int dealt = 0;
        for (const Ref<BattleIcon>& icon : targets) dealt += icon->m_ComputeResult->_EmDmg;
        if (const int healed = Up(pl._absorption_rate * static_cast<float>(dealt)); healed > 0) {
            pl.AddHP(healed);
            shown._TotalAbsorption += healed;
        }
        if (!pl.IsSpecialPursue()) continue;
        const auto alive = std::find_if(targets.rbegin(), targets.rend(),
                                        [](const Ref<BattleIcon>& icon) { return !icon->m_Enemy->IsDie(); });
        if (alive == targets.rend()) continue;
        BattlePursueParam pursuit;
        pursuit.TargetIcon = *alive;
        pursuit.PlParam = blow.pl;
        pursuit.ArmsAtkRate = blow.rates.arms * Params::Battle()->Pursue_DmgMulRate;
        pursuit.FlushGunCnt = m_FlushGunCnt;
        m_TargetByPursueList.push_back(pursuit);
    }
}

// ---- Pursuits and answers -------------------------------------------------------------------------------------------

void BattleComputer::pursue(List<BattlePursueParam>& list) {
    PfParam().ClearPlParam();
    beginTotals();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        List<Blow> blows;
        for (const BattlePursueParam& pursuit : list) {
            if (pursuit.TargetIcon != icon || pursuit.PlParam->IsDie()) continue;
            blows.push_back({pursuit.PlParam, {pursuit.BaseAtkRate, pursuit.ArmsAtkRate}, pursuit.BaseAtkRate == 0});
            m_FlushGunCnt = pursuit.FlushGunCnt;
        }
        if (!blows.empty() && icon->m_Enemy && !icon->m_Enemy->IsDie())
            strike(icon, blows, Params::Battle()->AttackOption_Pursue, false);
    }
    list.clear();
    setComputePlResult();
    PfParam()._IsAttackToEnemy = true;
}
void BattleComputer::DoComputePursue() { pursue(m_TargetByPursueList); }
void BattleComputer::DoComputeSkillPursue() { pursue(m_TargetBySkillPursueList); }

void BattleComputer::answer(const Ptr<PlayerParam>& agent) {
    const bool counter = agent->_is_counter > 0;
    const TraceAttackRates rates = {counter ? agent->_counter_base_atk_rate : 1,
                                    counter ? agent->_counter_arms_atk_rate : 1};
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList)
        if (icon->m_Enemy && !icon->m_Enemy->IsDie())
            strike(icon, {{agent, rates}}, Params::Battle()->AttackOption_Counter, true);
}

void BattleComputer::DoComputeReflection(const Ptr<PlayerParam>& agent) {
    PfParam().ClearPlParam();
    beginTotals();
    if (!agent->IsDie()) answer(agent);
    setComputePlResult();
}

void BattleComputer::DoComputeReflectionRoom() {
    PfParam().ClearPlParam();
    beginTotals();
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
        if (!member->IsDie() && member->IsRoom()) answer(member);
    m_TargetByRoomList.clear();
    setComputePlResult();
}

}  // namespace zel
