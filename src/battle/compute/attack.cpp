// Blows at the enemies on the board: those of a trace, pursuits and answers to attacks.
#include "battle/agent/attack.h"

#include "app/util/random.h"
#include "battle/agent/checks.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/compute/pursuits.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/enums/agent.h"

namespace zel {

namespace {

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
    if (em.IsTypeNinja() && !pl._is_special_hit) rate += battle.NinjaDisablePlAtkRate;
    if (em.IsTypeStolen()) rate += battle.StolenDisablePlAtkRate;
    if (em.IsTypeDephic()) rate += battle.Dephic_SubHitRate;
    if (m_StageTerrain == STAGE_TERRAIN::SAND_STORM && !CheckAntiTerrainInvalid(pl))
        rate += battle.TerrainDisablePlAtkRate_SandStorm;
    return rate > 0 && UniUtil::CheckRate(rate);
}

// Some agents strike a second time: the last enemy of a trace, or all of them. Gives what that is of the first blow.
static float SecondHitRate(const PlayerParam& pl, const BattleAttackParam& source, bool is_last) {
    if (!(source._is_arms ? pl._multi_hit_attack_arms : pl._multi_hit_attack_base)) return 0;
    if (pl.IsMultiHitAll()) return pl._multi_hit_atk_dmg_rate * (source._is_arms ? pl._multi_hit_arms_atk_mul_rate : 1);
    return pl.IsMultiHitSingle() && is_last ? pl._multi_hit_atk_dmg_rate : 0;
}

// In how many links a blow comes, each as strong as it.
static int ChainOf(const PlayerParam& pl) {
    return IsPassiveTripleChain(pl, true) ? 3 : IsPassiveDoubleChain(pl, true) ? 2 : 0;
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
    const auto last_enemy = std::find_if(m_ReqFlushComboList.rbegin(), m_ReqFlushComboList.rend(),
                                         [](const Ref<BattleIcon>& at) { return at->IsEnemy(); });
    const bool is_last_enemy = last_enemy != m_ReqFlushComboList.rend() && *last_enemy == icon;
    for (const Blow& blow : blows) {
        const PlayerParam& pl = *blow.pl;
        if (!is_skill && misses(pl, em)) continue;
        missed = false;
        m_FinalBaseAtkRate = blow.rates.base, m_FinalArmsAtkRate = blow.rates.arms;
        m_FixedArmsWeak = blow.rates.fixed_arms_weak;
        const float resisted = em.IsTypeSuphic() ? static_cast<float>(Params::Battle()->Suphic_SubCriticalRate) : 0;
        const int attacks = option._is_normal_attack ? GetAttackCount(pl, 0) : 1;
        for (int attack = 0; attack < attacks; ++attack) {
            const bool critical = option._apply_critical && UniUtil::CheckRate(GetCritical(pl) - resisted);
            const int chain = option._is_normal_attack ? ChainOf(pl) : 0;
            for (const BattleAttackParam& source : pl._attack_params) {
                BattleAttackOption filled = ApplyAttackParam(option, source);
                filled._fixed_weak_type = source._is_arms;
                const Ptr<BattleIconComputeResult> result = Make<BattleIconComputeResult>();
                result->Clear();
                result->_IsEmDmgCritical = critical;
                int dmg = calcFinalTotalPlAttack(pl, GetAtk(pl, source, !option._apply_fixed_dmg), filled, em, *result);
                if (critical) dmg = Up(GetCriticalDmg(pl) * static_cast<float>(dmg));
                if (option._is_normal_attack) dmg = GetNormalAttackTsuigekiRate(pl, dmg, *result, attacks, attack);
                if (dmg <= 0) continue;
                if (chain > 0) dmg *= chain;
                result->_IsEmDmgMultiChain = chain;
                result->_IsCriticalMultiHit = critical && pl._is_passive_critical_multi_hit;
                result->_CriticalMultiHitNum = result->_IsCriticalMultiHit ? pl._passive_critical_multi_hit_num : 0;
                if (option._is_normal_attack)
                    result->_SecondEmDmg = Up(SecondHitRate(pl, source, is_last_enemy) * static_cast<float>(dmg));
                result->_IsPlAtkSecond = result->_SecondEmDmg > 0;
                if (m_BtlSetting->IsBattleModeTag()) result->_TargetPlNum = pl._frame;
                result->_EmDmg = dmg;
                result->_IsPlAtkRapid = source._is_special_rapid;
                icon->m_AllComputeResults.push_back(result);
                sum += dmg + result->_SecondEmDmg;
            }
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
        const auto share = [&](int dmg) {
            return static_cast<int>(static_cast<std::int64_t>(dmg) * dealt / std::max(sum, 1));
        };
        result->_SecondEmDmg = share(result->_SecondEmDmg);
        rest -= result->_SecondEmDmg;
        result->_EmDmg = is_last ? rest : share(result->_EmDmg);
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
    const auto kills = [&](const Blow& blow) {
        const float rate = is_skill ? 0 : blow.pl->_em_kill_rate + blow.kill_rate;
        return rate > 0 && UniUtil::CheckRate(rate * 100);
    };
    if (!em.IsDie() && !EnemyDef::IsDeathInvalid(em.Param()._id, em.Param().GetEnemyType()) &&
        std::ranges::any_of(blows, kills)) {
        whole._IsPlAtkKilled = true;
        em.SetDeath();
    }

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
        for (const Blow& blow : blows) encourageBy(*blow.pl);
        if (std::ranges::any_of(blows, [](const Blow& blow) { return blow.pl->_is_passive_crocus_a_1; }) &&
            UniUtil::CheckRate(Params::Battle()->Survive_SoulPopTraceRate)) {
            icon->MapInfo().SetSurvive(BTL_SURVIVE_TYPE::SOUL, 1, Params::Battle()->Survive_SoulTurnNum);
            PfParam()._IsSurvive_Refresh = true;
        }
        return;
    }
    if (EnemyDef::IsHitTransform(em.Param()._id) && dealt > 0) em.Param()._is_hit_transformed = true;
    if (is_skill) return;
    for (const Blow& blow : blows) LeaveMarks(*blow.pl, em, whole);
    if (option._is_normal_attack) LeaveMarks(m_ReqFlushComboList, em, whole);
}

// Some grow with everyone who falls, and some cheer up the whole party.
void BattleComputer::encourageBy(PlayerParam& killer) {
    const BattleCmnParam& battle = *Params::Battle();
    const auto raise = [&](PlayerParam& pl, float by, float most) {
        if (by <= 0 || pl._acc_atk_up_mul_rate >= most) return;
        pl._is_acc_atk_up = true;
        pl._acc_atk_up_mul_rate = std::min(pl._acc_atk_up_mul_rate + by, most);
        const Ptr<PlayerParam>& member = m_BtlSetting->m_MemberPlParams[static_cast<std::size_t>(pl._frame)];
        if (!PfParam()._EnhancedAtkupPlList.Contains(member)) PfParam()._EnhancedAtkupPlList.push_back(member);
    };
    if (killer._is_kill_em_single_atk_up)
        raise(killer, killer._kill_em_atk_up_add_rate, battle.AccSingleAtkUpMaxMulrate);
    if (killer._is_kill_em_atk_up)
        forLiving([&](PlayerParam& pl) { raise(pl, killer._kill_em_atk_up_add_rate, battle.AccAtkUpMaxMulrate); });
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

    for (const Blow& blow : blows) {
        int dealt = 0;
        for (const Ref<BattleIcon>& icon : targets) dealt += icon->m_ComputeResult->_EmDmg;
        feedOn(*blow.pl, dealt);
        const auto alive = std::find_if(targets.rbegin(), targets.rend(),
                                        [](const Ref<BattleIcon>& icon) { return !icon->m_Enemy->IsDie(); });
        if (alive == targets.rend()) continue;
        for (BattlePursueParam& pursuit : PursuitsOf(blow.pl, blow.rates)) {
            pursuit.TargetIcon = *alive;
            pursuit.FlushGunCnt = m_FlushGunCnt;
            m_TargetByPursueList.push_back(pursuit);
        }
    }
}

// Some live on what they strike, and some gather strength from it.
void BattleComputer::feedOn(PlayerParam& pl, int dealt) {
    const BattleCmnParam& battle = *Params::Battle();
    const float share =
        Sum(pl._absorption_rate, {{pl._is_shot_absorption, pl._shot_absorption_rate},
                                  {pl._is_absorbution, static_cast<float>(battle.AbsorbutionPlAtkHealRate) / 100},
                                  {pl._is_red_shot, static_cast<float>(battle.RedShotHealRate) / 100},
                                  {pl._is_life_suck, static_cast<float>(battle.AbsorbutionPlAtkHealRate) / 100},
                                  {pl._is_drain_touch, static_cast<float>(battle.AbsorbutionPlAtkHealRate) / 100}});
    // Never more than a few herbs would heal: blows grow faster than agents.
    const int healed = std::min(Up(share * static_cast<float>(dealt)), pl.CalcHPRate(30));
    if (healed > 0) {
        pl.AddHP(healed);
        PfParam()._TotalAbsorption += healed;
    }
    if (pl._is_ougeki > 0 && !m_PlParam->_has_ex_skill)
        m_PlParam->_energy_num +=
            static_cast<float>(battle.OugekiAddEnergyRate) / 100 * static_cast<float>(m_PlParam->_next_energy_num);
}

// ---- Pursuits and answers -------------------------------------------------------------------------------------------

void BattleComputer::pursue(List<BattlePursueParam>& list) {
    PfParam().ClearPlParam();
    beginTotals();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        List<Blow> blows;
        for (const BattlePursueParam& pursuit : list) {
            if (pursuit.TargetIcon != icon || pursuit.PlParam->IsDie()) continue;
            blows.push_back({pursuit.PlParam, {pursuit.BaseAtkRate, pursuit.ArmsAtkRate}});
            m_FlushGunCnt = pursuit.FlushGunCnt;
        }
        if (blows.empty() || !icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        strike(icon, blows, Params::Battle()->AttackOption_Pursue, false);
        if (icon->m_Enemy->IsDie()) continue;
        for (const BattlePursueParam& pursuit : list)
            if (pursuit.TargetIcon == icon) LeaveMarks(pursuit, *icon->m_Enemy, *icon->m_ComputeResult);
    }
    list.clear();
    setComputePlResult();
    PfParam()._IsAttackToEnemy = true;
}
void BattleComputer::DoComputePursue() { pursue(m_TargetByPursueList); }
void BattleComputer::DoComputeSkillPursue() { pursue(m_TargetBySkillPursueList); }

// How hard an agent strikes back, by whatever lets it.
static TraceAttackRates AnswerRates(const PlayerParam& pl) {
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const auto at = [](const List<float>& rates, int level) {
        return rates.empty() ? 1 : rates[static_cast<std::size_t>(std::clamp(level, 0, rates.Count() - 1))];
    };
    if (pl._is_counter > 0) return {pl._counter_base_atk_rate, pl._counter_arms_atk_rate};
    if (pl.IsThkRevenge())
        return {at(battle.ThkRevengeBaseAtkRateLevel, pl._thk_level),
                at(battle.ThkRevengeArmsAtkRateLevel, pl._thk_level)};
    if (pl.IsReturnShot()) return {1, battle.ReturnShotArmsAtkRate};
    if (pl.IsComeon()) return {1 + skill.ComeonBaseAtkRate, 0};
    return {1, 1};
}

void BattleComputer::answer(const Ptr<PlayerParam>& agent) {
    const BattleCmnParam& battle = *Params::Battle();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        strike(icon, {{agent, AnswerRates(*agent)}}, battle.AttackOption_Counter, true);
        Enemy& em = *icon->m_Enemy;
        if ((agent->IsDokuke() || agent->IsKyokushihaku()) && !em.IsDie() && !em.IsAntiBio()) {
            em.SetPoison(battle.PoisonShotTurnNum, battle.PoisonShotBigBossHpRate, battle.PoisonShotBigBossDmgMax);
            icon->m_ComputeResult->_IsPlAtkPoison = true;
        }
    }
}

void BattleComputer::DoComputeReflection(const Ptr<PlayerParam>& agent) {
    PfParam().ClearPlParam();
    beginTotals();
    if (!agent->IsDie()) answer(agent);
    setComputePlResult();
}

// Whoever enters the room loses a share of its life.
void BattleComputer::DoComputeReflectionRoom() {
    PfParam().ClearPlParam();
    beginTotals();
    const BattleCmnParam& battle = *Params::Battle();
    const auto host = std::ranges::find_if(m_BtlSetting->m_MemberPlParams, [](const Ptr<PlayerParam>& member) {
        return !member->IsDie() && member->IsRoom();
    });
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        if (host == m_BtlSetting->m_MemberPlParams.end() || !icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        Enemy& em = *icon->m_Enemy;
        BattleIconComputeResult& result = *icon->m_ComputeResult;
        result.Clear();
        icon->m_AllComputeResults.clear();
        result._TargetPlNum = (*host)->_frame;
        result._EmHpBefore = em.Param()._hp;
        result._EmDmg = Up((em.IsBoss() ? battle.RoomReflectEmHPMulRateBoss : battle.RoomReflectEmHPMulRate) *
                           static_cast<float>(em.Param()._hp_max));
        em.ReceiveDamage(result._EmDmg);
        m_HitEmList.push_back(icon->m_Enemy);
        if (!em.IsDie()) continue;
        EnemyGetResult(em, result);
        m_FlushFinalList->push_back(icon);
    }
    setComputePlResult();
}

}  // namespace zel
