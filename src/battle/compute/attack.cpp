// Blows at the enemies on the board: those of a trace, pursuits and answers to attacks.
#include "battle/agent/attack.h"

#include "app/util/random.h"
#include "battle/agent/checks.h"
#include "battle/agent/shells.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/compute/own_marks.h"
#include "battle/compute/pursuits.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/attack_param.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

// The share of a blow that comes back.
float ReflectionOf(const Enemy& em, bool solo) {
    // The order of the cases matters. IsTypeRaphic reflects without IsReflectDmg being asked,
    // while IsTypePropeller gets its own rate only if that test holds. Zero means that nothing
    // comes back.
    const BattleCmnParam& battle = *Params::Battle();
    if (em.IsTypeRaphic()) return battle.Raphic_DmgReflectRate;
    if (!EnemyDef::IsReflectDmg(em.Param())) return 0;
    if (em.IsTypePropeller()) return battle.Propeller_ReflectDmgRate;
    return solo ? battle.BossReflectSoloDmgRate : battle.BossReflectDmgRate;
}

}  // namespace

// Adds up the reasons to miss as percentages and rolls once for the sum: 30 from darkness and 20
// from the ninja type give one roll at 50, not two rolls. A special hit cancels the ninja part
// alone, and DefiesWeather the sandstorm part alone.
bool BattleComputer::misses(const PlayerParam& pl, const Enemy& em) const {
    const BattleCmnParam& battle = *Params::Battle();
    int rate = pl.IsDarkness() ? battle.DarknessDisablePlAtkRate : 0;
    if (em.IsTypeNinja() && !pl._is_special_hit) rate += battle.NinjaDisablePlAtkRate;
    if (em.IsTypeStolen()) rate += battle.StolenDisablePlAtkRate;
    if (em.IsTypeDephic()) rate += battle.Dephic_SubHitRate;
    if (m_StageTerrain == STAGE_TERRAIN::SAND_STORM && !DefiesWeather(pl))
        rate += battle.TerrainDisablePlAtkRate_SandStorm;
    // The factor is turned into percentage points to fit the sum, so a rate of 1.25 adds 25.
    if (em.IsOneirosEvaup()) rate += Up((battle.OneirosBuffEvaupMulRate - 1) * 100);
    return rate > 0 && UniUtil::CheckRate(rate);
}

// Some agents strike a second time: the last enemy of a trace, or all of them. Gives what that is of the first blow.
static float SecondHitRate(const PlayerParam& pl, const BattleAttackParam& source, bool is_last) {
    // Base and arms attacks each need their own switch. With IsMultiHitAll the second strike
    // applies to each enemy and arms have a further factor; with IsMultiHitSingle it applies only
    // to the last enemy of the trace.
    if (!(source._is_arms ? pl._multi_hit_attack_arms : pl._multi_hit_attack_base)) return 0;
    if (pl.IsMultiHitAll()) return pl._multi_hit_atk_dmg_rate * (source._is_arms ? pl._multi_hit_arms_atk_mul_rate : 1);
    return pl.IsMultiHitSingle() && is_last ? pl._multi_hit_atk_dmg_rate : 0;
}

// In how many links a blow comes, each as strong as it.
static int ChainOf(const PlayerParam& pl) {
    // Without a passive this gives 0 and not 1, so the caller has to raise it to 1 before
    // multiplying. The triple chain is asked first and wins over the double.
    return IsPassiveTripleChain(pl, true) ? 3 : IsPassiveDoubleChain(pl, true) ? 2 : 0;
}

// One attack with all that the agent has, and as much of it as the enemy lets through.
void BattleComputer::attackOnce(const Blow& blow, const Ref<BattleIcon>& icon, const BattleAttackOption& option,
                                bool is_skill, int count, int number) {
    // Sums the agent's attack sources into one figure, applies critical, follow-up and chain
    // factors, lets the enemy cut the total, and only then splits it into a first and a second
    // blow. The result goes both into the icon's list of single hits and into its running total.
    const PlayerParam& pl = *blow.pl;
    Enemy& em = *icon->m_Enemy;
    const Ptr<BattleIconComputeResult> hit = Make<BattleIconComputeResult>();
    BattleIconComputeResult& result = *hit;
    result.Clear();
    result._TargetPlNum = pl._frame;
    result._IsSteelShell = blow.rates.fixed_arms_weak;
    // The rates carry a pointer to the result flag that names the bomb, or null for an ordinary
    // blow.
    if (blow.rates.bomb) result.*blow.rates.bomb = true;
    const float resisted = em.IsTypeSuphic() ? static_cast<float>(Params::Battle()->Suphic_SubCriticalRate) : 0;
    // Rolled once before the sources are added up, so base and arms are critical together or not
    // at all. An option that doesn't allow criticals skips the roll.
    result._IsEmDmgCritical = option._apply_critical && UniUtil::CheckRate(GetCritical(pl) - resisted);

    // Searched from the end, since the trace may finish on a panel that is no enemy. It serves the
    // second strike of agents who repeat only on the last one.
    const auto last_enemy = std::find_if(m_ReqFlushComboList.rbegin(), m_ReqFlushComboList.rend(),
                                         [](const Ref<BattleIcon>& at) { return at->IsEnemy(); });
    const bool is_last = last_enemy != m_ReqFlushComboList.rend() && *last_enemy == icon;
    float sum = 0, second = 0;  // and what the second blow is of the first
    for (const BattleAttackParam& source : pl._attack_params) {
        // Each source gets its own copy of the option, so what one source fills in doesn't reach
        // the next.
        BattleAttackOption filled = ApplyAttackParam(option, source);
        filled._fixed_weak_type = source._is_arms;
        const auto dmg =
            static_cast<float>(calcFinalTotalPlAttack(pl, GetAtk(pl, source, true, &filled), filled, em, result));
        sum += dmg;
        if (option._is_trace_attack) second += SecondHitRate(pl, source, is_last) * dmg;
        result._IsPlAtkRapid |= source._is_special_rapid;
    }
    // Turns the summed second damage into a share of the first. Base 500 repeated at 0.5 and arms
    // 500 not repeated give 250 of 1000, so 0.25. That share still holds after the factors below
    // have changed the total.
    second = sum > 0 ? second / sum : 0;
    // An attack is worth at least 1 before the enemy's own cuts are applied.
    int dmg = std::max(Up(result._IsEmDmgCritical ? GetCriticalDmg(pl) * sum : sum), 1);
    if (option._is_trace_attack) {
        // Follow-up and chain factors belong to traces; pursuits and answers with other options go
        // past them. A double chain turns 1000 into 2000.
        dmg = GetNormalAttackTsuigekiRate(pl, dmg, result, count, number);
        result._IsEmDmgMultiChain = ChainOf(pl);
        dmg = Up(static_cast<float>(dmg) * static_cast<float>(std::max(result._IsEmDmgMultiChain, 1)));
        result._IsCriticalMultiHit = result._IsEmDmgCritical && pl._is_passive_critical_multi_hit;
        result._CriticalMultiHitNum = result._IsCriticalMultiHit ? pl._passive_critical_multi_hit_num : 0;
    }

    const int both = second > 0 ? Up((1 + second) * static_cast<float>(dmg)) : dmg;
    // Read before the damage lands, because the overkill test below compares with the HP this
    // attack met, not with what the enemy had at the start of the trace.
    result._EmHpBefore = em.Param()._hp;
    const int dealt = calcDamageCut(pl, both, em, result, is_skill, option._is_trace_attack, false);
    em.ReceiveDamage(dealt);
    // The cut was made on both blows together, so the second gets its proportion of what got
    // through. If 1250 was 1000 plus 250 and 1000 was dealt, the second is 200 and the first 800.
    // The product is taken in 64 bits, as two large damages would overflow an int.
    result._SecondEmDmg = static_cast<int>(static_cast<std::int64_t>(dealt) * (both - dmg) / std::max(both, 1));
    result._IsPlAtkSecond = result._SecondEmDmg > 0;
    result._EmDmg = dealt - result._SecondEmDmg;
    icon->m_AllComputeResults.push_back(hit);

    BattleIconComputeResult& whole = *icon->m_ComputeResult;
    whole.Add(result);
    // Overkill needs a kill with at least twice the HP that was left: 600 against 300 counts, 599
    // doesn't.
    whole._IsOverKill |= em.IsDie() && dealt >= 2 * result._EmHpBefore;
}

// What an enemy has taken from one agent.
static int DealtBy(const PlayerParam& pl, const BattleIcon& icon) {
    // First and second blows are stored apart, so both are added to get the full amount. The list
    // is cleared when the icon is struck again, so this speaks of the latest strike only.
    int dealt = 0;
    for (const Ptr<BattleIconComputeResult>& hit : icon.m_AllComputeResults)
        if (hit->_TargetPlNum == pl._frame) dealt += hit->_EmDmg + hit->_SecondEmDmg;
    return dealt;
}

// Lets several agents strike one enemy in turn, then settles its fate: kill chances, rewards for a
// death, or, if it survives a trace, reflection and marks. It expects icon->m_Enemy to be set.
void BattleComputer::strike(const Ref<BattleIcon>& icon, const List<Blow>& blows, const BattleAttackOption& option,
                            bool is_skill) {
    const BattleCmnParam& battle = *Params::Battle();
    Enemy& em = *icon->m_Enemy;
    BattleIconComputeResult& whole = *icon->m_ComputeResult;
    whole.Clear();
    whole._EmHpBefore = em.Param()._hp;
    icon->m_AllComputeResults.clear();
    const bool traced = option._is_trace_attack;

    List<Blow> landed;
    for (const Blow& blow : blows) {
        // Once the enemy falls, the remaining agents neither hit nor miss. They stay out of landed
        // and so get no part in the kill.
        if (em.IsDie()) break;
        if (traced && misses(*blow.pl, em)) continue;
        landed.push_back(blow);
        // These members hold the rates of one blow at a time, so they have to be set before its
        // attackOnce calls and are overwritten by the next agent.
        m_FinalBaseAtkRate = blow.rates.base, m_FinalArmsAtkRate = blow.rates.arms;
        m_FixedArmsWeak = blow.rates.fixed_arms_weak;
        const int count = traced ? GetAttackCount(*blow.pl, 0) : 1;
        for (int number = 0; number < count && !em.IsDie(); ++number)
            attackOnce(blow, icon, option, is_skill, count, number);
    }
    // Counts as a miss only if nobody landed a blow. The early return also keeps the enemy out of
    // m_HitEmList, by which flushAttack decides whether an enemy was hit at all.
    whole._IsPlAtkMiss = landed.empty();
    if (landed.empty()) return;
    m_HitEmList.push_back(icon->m_Enemy);

    // Some shots kill whoever is left.
    const auto kills = [&](const Blow& blow) {
        // The chance is a fraction, while CheckRate takes percent, so 0.05 becomes 5. Rates of the
        // agent and of its own guns are added for traces; otherwise the blow's own rate stands
        // alone.
        const float rate =
            blow.kill_rate + (traced ? blow.pl->_em_kill_rate + KillRateOfOwnGuns(*blow.pl, m_ReqFlushComboList) : 0);
        return rate > 0 && UniUtil::CheckRate(rate * 100);
    };
    // Each agent who landed a blow has a separate roll, and the first success ends the search.
    // Enemies immune to instant death are left out before anything is rolled.
    if (!em.IsDie() && !EnemyDef::IsDeathInvalid(em.Param()._id, em.Param().GetEnemyType()) &&
        std::ranges::any_of(landed, kills)) {
        whole._IsPlAtkKilled = true;
        em.SetDeath();
    }
    if (em.IsDie()) {
        // The overkill flag adds 1 or 0 to the score.
        m_BtlSetting->m_ScoreParam._overkill_score += whole._IsOverKill;
        EnemyGetResult(em, whole);
        m_Treads.omens += !is_skill && em.Param().GetEnemyId() == ENEMY_ID::NORMAL_MU;
        m_FlushFinalList->push_back(icon);
        // Everyone who landed a blow is credited, not just the one whose blow was the last.
        for (const Blow& blow : landed) encourageBy(*blow.pl);
        if (std::ranges::any_of(landed, [](const Blow& blow) { return blow.pl->_is_passive_crocus_a_1; }) &&
            UniUtil::CheckRate(battle.Survive_SoulPopTraceRate))
            icon->MapInfo().SetSurvive(BTL_SURVIVE_TYPE::SOUL, 1, battle.Survive_SoulTurnNum);
        // A dead enemy gets no marks and sends nothing back.
        return;
    }

    if (!traced) return;
    if (EnemyDef::IsHitTransform(em.Param()._id) && whole._EmDmg > 0) em.Param()._is_hit_transformed = true;
    const float back = ReflectionOf(em, !m_BtlSetting->IsBattleModeTag());
    for (const Blow& blow : landed) {
        // Reflection is reckoned from what got through the enemy's cuts, over all of this agent's
        // attacks on it. At a rate of 0.25, 400 dealt sends back 100. It is only queued here, so
        // no agent loses HP while blows are still being worked out.
        const int dealt = back > 0 ? DealtBy(*blow.pl, *icon) : 0;
        if (dealt > 0) m_ReflectedDmg.push_back({blow.pl->_frame, Up(back * static_cast<float>(dealt))});
        whole._IsPlAtkReflected |= dealt > 0;
        LeaveMarks(*blow.pl, em, whole);
        LeaveOwnMarks(*blow.pl, m_ReqFlushComboList, em, whole);
    }
    // Marks of the trace as a whole come after those of the single agents, and once rather than
    // per agent.
    LeaveMarks(m_ReqFlushComboList, em, whole);
}

// Some grow with everyone who falls, and some cheer up the whole party.
void BattleComputer::encourageBy(PlayerParam& killer) {
    const BattleCmnParam& battle = *Params::Battle();
    const auto raise = [&](PlayerParam& pl, float by, float most) {
        // An agent already at the limit is left alone and isn't listed as enhanced again. Below it
        // the last raise is cut short: 1.25 plus 0.5 with a limit of 1.5 gives 1.5.
        if (by <= 0 || pl._acc_atk_up_mul_rate >= most) return;
        pl._is_acc_atk_up = true;
        pl._acc_atk_up_mul_rate = std::min(pl._acc_atk_up_mul_rate + by, most);
        // Relies on _frame being the agent's index in m_MemberPlParams, as flushAttack does too.
        const Ptr<PlayerParam>& member = m_BtlSetting->m_MemberPlParams[pl._frame];
        if (!PfParam()._EnhancedAtkupPlList.Contains(member)) PfParam()._EnhancedAtkupPlList.push_back(member);
    };
    // The two switches are independent, so an agent with both raises itself twice, each time under
    // a different limit.
    if (killer._is_kill_em_single_atk_up)
        raise(killer, killer._kill_em_atk_up_add_rate, battle.AccSingleAtkUpMaxMulrate);
    if (killer._is_kill_em_atk_up)
        forLiving([&](PlayerParam& pl) { raise(pl, killer._kill_em_atk_up_add_rate, battle.AccAtkUpMaxMulrate); });
}

// Compares agents by address in the lists flushAttack fills. Once any enemy was hit,
// m_ShotsAtEnemies holds all the trace's blows, so an agent whose own shots missed counts as
// having shot.
bool BattleComputer::HasShot(const PlayerParam& pl) const {
    const auto is_by = [&](const Blow& blow) { return blow.pl.get() == &pl; };
    return std::ranges::any_of(m_ShotsAtEnemies, is_by) || std::ranges::any_of(m_ShotsAtBigBoss, is_by);
}

// Collects the ready agents, strikes the traced enemies one by one, then queues what follows:
// pursuits of marked enemies, strikes at untraced ones, and the agents' own pursuits. Those queues
// are worked off by the pursue calls, not here.
void BattleComputer::flushAttack() {
    BattlePerformParam& shown = PfParam();
    const bool has_shadow =
        m_BtlSetting->m_IsBigBossStage && m_EmManager->IsExistBigBoss() && !m_EmManager->m_BigBoss->IsDie();
    List<Blow> blows;
    forLiving([&](PlayerParam& pl) {
        // Outside tag mode only the current agent, m_PlParam, attacks, even if others are ready.
        if (!pl.IsReadyAttack(false) || (!m_BtlSetting->IsBattleModeTag() && &pl != m_PlParam.get())) return;
        blows.push_back({m_BtlSetting->m_MemberPlParams[pl._frame], GetTraceAttackRates(pl, m_ReqFlushComboList)});
        // Shots at the big boss are gathered even if no enemy was traced, and so before the early
        // return below. Base and arms both take the shell rate.
        if (const float shells = has_shadow ? GetShellRate(pl, m_ReqFlushComboList) : 0; shells > 0)
            m_ShotsAtBigBoss.push_back({blows.back().pl, {shells, shells, false, blows.back().rates.bomb}});
    });
    IconList targets;
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList)
        if (icon->IsEnemy() && icon->m_Enemy) targets.push_back(icon);
    // Wasted means that the trace held no enemy and sent nothing to the big boss. Missed shots at
    // a traced enemy don't count as wasted.
    m_IsWastedShot = targets.empty() && m_ShotsAtBigBoss.empty();
    if (blows.empty() || targets.empty()) return;

    // Some guns look different with panels of their agent's own.
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        const bool hammer = icon->m_Effect == BTL_ICON_EFFECT::ORIGINAL_MINT;
        shown._IsPlAtkHammerA |= hammer && icon->m_SubEffect == BTL_ICON_EFFECT_SUB_TYPE::TYPE_A;
        shown._IsPlAtkHammerB |= hammer && icon->m_SubEffect == BTL_ICON_EFFECT_SUB_TYPE::TYPE_B;
        shown._IsPlAtkColeusPanel |= icon->m_Effect == BTL_ICON_EFFECT::ORIGINAL_COLEUS;
        shown._IsPlAtkStockPanel |= icon->m_Effect == BTL_ICON_EFFECT::ORIGINAL_STOCK;
    }
    for (const Ref<BattleIcon>& icon : targets) strike(icon, blows, Params::Battle()->AttackOption_NormalAttack, false);
    shown._IsAttackToEnemy = !m_HitEmList.empty();
    if (shown._IsAttackToEnemy) m_ShotsAtEnemies = blows;
    // Asked after all the strikes, so that marks left by this very trace can already call for a
    // pursuit.
    for (const Ref<BattleIcon>& icon : targets)
        for (BattlePursueParam& pursuit : PursuitsOfMarked(*icon->m_Enemy, m_BtlSetting->m_MemberPlParams)) {
            pursuit.TargetIcon = icon;
            m_TargetBySkillPursueList.push_back(pursuit);
        }

    for (const Blow& blow : blows) {
        int dealt = 0;
        // Added up over all targets before feeding, so the limit on healing applies once to the
        // whole trace and not to each enemy.
        for (const Ref<BattleIcon>& icon : targets) dealt += DealtBy(*blow.pl, *icon);
        feedOn(*blow.pl, dealt);
        // Some don't stop at those they have traced.
        if (blow.pl->IsAllAttack())
            for (const Ptr<Enemy>& em : m_EmManager->m_EmList)
                if (!em->IsDie() && em->_Icon && !targets.Contains(em->_Icon)) {
                    // These go through the pursuit queue with the agent's trace rates. Living
                    // enemies that were in the trace are excluded, as they have been struck
                    // already.
                    BattlePursueParam& more = m_TargetByPursueList.emplace_back();
                    more.TargetIcon = em->_Icon, more.PlParam = blow.pl, more.FlushGunCnt = m_FlushGunCnt;
                    more.BaseAtkRate = blow.rates.base, more.ArmsAtkRate = blow.rates.arms;
                }
        // Pursuits go to the last traced enemy still standing. If none is, they are dropped, and
        // _is_freesia_bomb keeps its value because the reset below isn't reached.
        const auto alive = std::find_if(targets.rbegin(), targets.rend(),
                                        [](const Ref<BattleIcon>& icon) { return !icon->m_Enemy->IsDie(); });
        if (alive == targets.rend()) continue;
        for (BattlePursueParam& pursuit : PursuitsOf(blow.pl, blow.rates)) {
            pursuit.TargetIcon = *alive;
            pursuit.FlushGunCnt = m_FlushGunCnt;
            m_TargetByPursueList.push_back(pursuit);
        }
        blow.pl->_is_freesia_bomb = 0;  // they are thrown now
    }
}

// Some live on what they strike.
void BattleComputer::feedOn(PlayerParam& pl, int dealt) {
    const BattleCmnParam& battle = *Params::Battle();
    // Each entry pairs a switch with the share it brings. Settings divided by 100 are stored as
    // percentages, the others as fractions.
    const float share =
        Sum(pl._absorption_rate, {{pl._is_shot_absorption, pl._shot_absorption_rate},
                                  {pl._is_absorbution, static_cast<float>(battle.AbsorbutionPlAtkHealRate) / 100},
                                  {pl._is_red_shot, static_cast<float>(battle.RedShotHealRate) / 100},
                                  {pl._is_life_suck, static_cast<float>(battle.AbsorbutionPlAtkHealRate) / 100},
                                  {pl._is_drain_touch, static_cast<float>(battle.AbsorbutionPlAtkHealRate) / 100},
                                  {pl.IsPlagarium(), Params::Skill()->PlagariumDmgHealRate, pl._end_declarer_level}});
    // Never more than a few herbs would heal: blows grow faster than agents.
    absorb(pl, std::min(Up(share * static_cast<float>(dealt)), pl.CalcHPRate(30)));
}

// Tag mode records healing per agent, otherwise it runs into one total. What is recorded is the
// amount asked for, whatever AddHP makes of it.
void BattleComputer::absorb(PlayerParam& pl, int hp) {
    if (hp <= 0) return;
    pl.AddHP(hp);
    if (m_BtlSetting->IsBattleModeTag())
        PfParam()._PlHealList.emplace_back(pl._frame).hp_heal = hp;
    else
        PfParam()._TotalAbsorption += hp;
}

// ---- Pursuits and answers -------------------------------------------------------------------------------------------

BattleComputer::Blow BattleComputer::blowOf(const BattlePursueParam& pursuit) {
    return {pursuit.PlParam,
            {pursuit.BaseAtkRate, pursuit.ArmsAtkRate, false,
             pursuit.IsFreesiaBomb ? &BattleIconComputeResult::_IsFreesiaBomb : nullptr},
            pursuit.ShotDeathRate};
}

// Groups the queued pursuits by target, so that each enemy is struck once with all the blows meant
// for it. A pursuit whose target isn't in m_ReqFlushComboList goes unstruck and is dropped when
// the list is cleared, so that list has to hold the targets first.
void BattleComputer::pursue(List<BattlePursueParam>& list) {
    PfParam().ClearPlParam();
    beginTotals();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        List<Blow> blows;
        List<const BattlePursueParam*> looks;
        for (const BattlePursueParam& pursuit : list) {
            if (pursuit.TargetIcon != icon || pursuit.PlParam->IsDie()) continue;
            // Filled in step with blows, so that the same index means the same pursuit in both;
            // the loop over the results below depends on it.
            looks.push_back(&pursuit);
            blows.push_back(blowOf(pursuit));
            m_FlushGunCnt = pursuit.FlushGunCnt;
        }
        if (blows.empty() || !icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        strike(icon, blows, Params::Battle()->AttackOption_Pursue, false);
        // Results match pursuits by position as long as AttackOption_Pursue is no trace option:
        // then nobody misses and each blow gives one result. An enemy that falls early leaves
        // fewer results than pursuits, hence the smaller of the two sizes.
        for (std::size_t i = 0; i < std::min(looks.size(), icon->m_AllComputeResults.size()); ++i) {
            BattleIconComputeResult& hit = *icon->m_AllComputeResults[i];
            hit._AttackEffect = looks[i]->AttackEffect, hit._AttackEffectScale = looks[i]->AttackEffectScale;
            hit._AttackSE = looks[i]->AttackSE;
        }
        if (icon->m_Enemy->IsDie()) continue;
        for (const BattlePursueParam& pursuit : list)
            if (pursuit.TargetIcon == icon) LeaveMarks(pursuit, *icon->m_Enemy, *icon->m_ComputeResult);
    }
    // Emptied so that the same pursuits don't strike again on the next call.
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
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // Levels outside the table are held to its first or last entry, so level 7 with three rates
    // takes the third. An empty table gives 1.
    const auto at = [](const List<float>& rates, int level) {
        return rates.empty() ? 1 : rates[std::clamp(level, 0, rates.Count() - 1)];
    };
    // The first ability that applies decides and the rest are ignored, so the order is a ranking.
    // Each pair is the base rate and then the arms rate; an arms rate of 0 leaves arms out of the
    // answer.
    if (pl._is_counter > 0) return {pl._counter_base_atk_rate, pl._counter_arms_atk_rate};
    if (pl.IsThkRevenge())
        return {at(battle.ThkRevengeBaseAtkRateLevel, pl._thk_level),
                at(battle.ThkRevengeArmsAtkRateLevel, pl._thk_level)};
    if (pl.IsReturnShot()) return {1, battle.ReturnShotArmsAtkRate};
    if (pl.IsComeon()) return {1 + skill.ComeonBaseAtkRate, 0};
    if (pl.IsGeizanohane()) return {1 + at(skill2.GeizanohaneAtkRate, pl._ren_series_a_level), 1};
    if (pl.IsKochoHenei())
        return {1 + at(pl.IsHanatsuduriA() ? skill2.HanatsuduriAKochoHeneiAtkRate : skill2.KochoHeneiBaseAtkRate,
                       pl._ren_series_a_level),
                0};
    if (pl.IsSaebaSeiritsu()) return {1 + at(skill2.TenritsuSeiritsuCounterBaseAtkRate, pl._ayame_series_a_level), 0};
    const float trance = pl.IsNarukami() && pl._is_trance > 0 ? battle.NarukamiTranceAddAtkRate : 0;
    // The fallback raises the base rate above 1 and leaves arms at 1; a running trance adds to it
    // only for an agent with IsNarukami.
    return {1 + battle.CounterPlAtkMulRate + trance, 1};
}

void BattleComputer::answer(const Ptr<PlayerParam>& agent) {
    const BattleCmnParam& battle = *Params::Battle();
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        // Passing true for is_skill keeps a kill made by an answer from adding to m_Treads.omens.
        strike(icon, {{agent, AnswerRates(*agent)}}, battle.AttackOption_Counter, true);
        // Set after the strike, which clears the total when it begins.
        icon->m_ComputeResult->_TargetPlNum = agent->_frame;
        Enemy& em = *icon->m_Enemy;
        // Nothing but a mark tells of these: how they strike back shows what it does.
        if (em.IsDie() || em.IsAntiBio()) continue;
        // Senritsu needs a successful roll, while the poison below follows from the ability alone.
        // An enemy that is dead or IsAntiBio gets neither.
        if (agent->IsComeon() && UniUtil::CheckRate(Params::Skill()->ComeonSenritsuRate))
            em.SetSenritsu(battle.SenritsuShotTurnNum);
        if (agent->IsDokuke() || agent->IsKyokushihaku())
            em.SetPoison(battle.PoisonShotTurnNum, battle.PoisonShotBigBossHpRate, battle.PoisonShotBigBossDmgMax);
    }
}

void BattleComputer::DoComputeReflection(const Ptr<PlayerParam>& agent) {
    PfParam().ClearPlParam();
    beginTotals();
    // A dead agent doesn't answer, but the totals are still opened and closed, so the results of
    // an earlier step don't remain.
    if (!agent->IsDie()) answer(agent);
    setComputePlResult();
}

// Whoever enters the room loses a share of its life.
void BattleComputer::DoComputeReflectionRoom() {
    PfParam().ClearPlParam();
    beginTotals();
    const BattleCmnParam& battle = *Params::Battle();
    // The first living member with IsRoom acts as host, and the damage is put down to it alone.
    // Without one the loop below passes over each icon.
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
        // A share of maximum HP, with a separate rate for bosses, that skips calcDamageCut: at
        // 0.25 an enemy with 2000 at most loses 500, however much it has left.
        result._EmDmg = Up((em.IsBoss() ? battle.RoomReflectEmHPMulRateBoss : battle.RoomReflectEmHPMulRate) *
                           static_cast<float>(em.Param()._hp_max));
        em.ReceiveDamage(result._EmDmg);
        m_HitEmList.push_back(icon->m_Enemy);
        // This path doesn't go through strike, so it has to hand out the reward and list the
        // fallen enemy itself.
        if (!em.IsDie()) continue;
        EnemyGetResult(em, result);
        m_FlushFinalList->push_back(icon);
    }
    setComputePlResult();
}

}  // namespace zel
