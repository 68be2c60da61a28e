// Shots at the big boss: those of a line with shells, pursuits, answers, and the burst of all agents together.
#include "battle/agent/attack.h"

#include "app/util/random.h"
#include "app/util/rules.h"
#include "battle/agent/terms.h"
#include "battle/boss/boss.h"
#include "battle/compute/own_marks.h"
#include "battle/compute/pursuits.h"
#include "battle/model/enemy.h"
#include "battle/records/attack_param.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"
#include "data/player/remote.h"
#include "engine/base/text.h"

namespace zel {

namespace {

// The server can bring back the old rules for shells.
bool HasOldShellRules() { return IsRemoteOff("ShellAtkRateUpdate"); }

}  // namespace

// ---- What it makes of it --------------------------------------------------------------------------------------------

int BattleBossComputer::HurtBigBoss(int dmg, BattleIconComputeResult& result) {
    Enemy& em = boss();
    EnemyParam& param = em.Param();
    // Outside BREAK the blow also feeds the counter that shoot compares with the gauge. One blow
    // adds at most the full hit points, however large it is.
    if (param._big_boss_state != BIG_BOSS_STATE::BREAK) param._big_boss_state_num += std::min(dmg, param._hp_max);
    // Must be read before ReceiveDamage: the check for the kill below needs the hit points from
    // before this blow.
    result._EmHpBefore = param._hp;
    em.ReceiveDamage(dmg);
    m_BtlSetting->AddBigBossDmgList(dmg);
    result._EmDmg = dmg;
    // Only the blow that takes it from above zero to dead gives the reward; one that strikes a
    // boss already at zero gives none.
    if (em.IsDie() && result._EmHpBefore > 0) EnemyGetResult(em, result);
    return dmg;
}

int BattleBossComputer::CapBigBossDamage(const PlayerParam& pl, int dmg, const Enemy& em) const {
    // These two states lift the cap altogether.
    if (pl._is_limitbreak || pl._is_dboot) return dmg;
    const BattleAttackParam& own = pl._attack_params[0];
    // The old rule, which also serves an agent without a base attack: 450 times its attack. The
    // product is made in 64 bits, as it could overflow an int; the smaller of the two fits again.
    if (HasOldShellRules() || own._attack_base < 1) return std::min<std::int64_t>(dmg, std::int64_t{450} * own._attack);
    int limit = 600;
    const std::string& set = RemoteParam("AtkBstDmgLimitRate");
    // When the remote text is empty or doesn't begin with a number, from_chars leaves limit as it
    // is, so 600 stands.
    std::from_chars(set.data(), set.data() + set.size(), limit);
    const auto rate =
        static_cast<std::int64_t>(pl.GetMaxDmgRate(static_cast<float>(limit), em.Param().BigBossTypeMulti()));
    // The cap is cut down to whole thousands and is never below 1000. With a rate of 600 and a
    // base attack of 1234 the product is 740400, so the cap is 740000; a product of 600 would give
    // 1000.
    return static_cast<int>(
        std::min<std::int64_t>(dmg, std::max<std::int64_t>(rate * own._attack_base / 1000, 1) * 1000));
}

// ---- Shots ----------------------------------------------------------------------------------------------------------

void BattleBossComputer::shoot(const List<Blow>& shots, const BattleAttackOption& option) {
    BattlePerformParam& shown = PfParam();
    shown.ClearPlParam();
    shown._BigBossResult.Clear();
    beginTotals();
    Enemy& em = boss();
    const EnemyParam& param = em.Param();
    // An angry boss takes more: what its defence rate leaves of 1 is added to the rates of the
    // shot. With a defence rate of 0.25, a base rate of 1 becomes 1.75.
    const float open = param._big_boss_state == BIG_BOSS_STATE::ANGRY ? 1 - param._big_boss_anger_def_rate : 0;
    List<Ptr<BattleIconComputeResult>>& results = shown._PlBigBossComputeResults;
    for (const Blow& shot : shots) {
        const PlayerParam& pl = *shot.pl;
        // Asked anew for each shot, since an earlier one may have killed the boss.
        if (pl.IsDie() || em.IsDie()) continue;
        // A rate of zero stays zero, so anger doesn't give a shot a part that it lacks.
        m_FinalBaseAtkRate = shot.rates.base > 0 ? shot.rates.base + open : 0;
        m_FinalArmsAtkRate = shot.rates.arms > 0 ? shot.rates.arms + open : 0;
        m_FixedArmsWeak = false;
        const int attacks = option._is_normal_attack ? GetAttackCount(pl, 0) : 1;
        for (int attack = 0; attack < attacks && !em.IsDie(); ++attack) {
            const Ptr<BattleIconComputeResult> result = Make<BattleIconComputeResult>();
            // Entered before the roll for a miss, so that a miss has its entry too, with the hit
            // points set here and no damage.
            results.push_back(result);
            result->_TargetPlNum = pl._frame;
            result->_EmHpBefore = param._hp;
            if (shot.rates.bomb) (*result).*shot.rates.bomb = true;
            if (misses(pl, em)) {
                result->_IsPlAtkMiss = true;
                continue;
            }
            // Rolled once for the attack, not for each source, because the critical multiplies the
            // finished sum.
            result->_IsEmDmgCritical = option._apply_critical && UniUtil::CheckRate(GetCritical(pl));
            int sum = 0;
            for (const BattleAttackParam& source : pl._attack_params) {
                result->_IsPlAtkRapid |= source._is_special_rapid;
                const BattleAttackOption filled = ApplyAttackParam(option, source);
                sum += calcFinalTotalPlAttack(pl, GetAtk(pl, source, true, &filled), filled, em, *result);
            }
            if (result->_IsEmDmgCritical) sum = Up(GetCriticalDmg(pl) * static_cast<float>(sum));
            sum = std::max(sum, 1);
            if (option._is_normal_attack) sum = GetNormalAttackTsuigekiRate(pl, sum, *result, attacks, attack);
            // The cap comes before the damage cut here; BurstBigBoss does it the other way round.
            const int dmg = calcDamageCut(pl, CapBigBossDamage(pl, sum, em), em, *result, false, true, false);
            HurtBigBoss(dmg, *result);
            if (option._is_normal_attack && !em.IsDie()) LeaveMarks(pl, em, *result);
        }
    }
    // Judged once, after all shots have fed the counter through HurtBigBoss. Only the first entry
    // carries the sign, and the state itself isn't changed here.
    if (!results.empty() && param._big_boss_state == BIG_BOSS_STATE::ANGRY &&
        param._big_boss_state_num >= param.CalcHPRate(param._big_boss_down_gage))
        results.front()->_IsPlAtkBigBossBreak = true;
    shown._IsAttackToEnemy = !results.empty();
    setComputePlResult();
}

// Each striking panel of the line gives one blow at base rate 1, all of them by the first able
// agent. The list is emptied first, so an early return leaves no old blows behind.
bool BattleBossComputer::CheckBigBossPlPursue() {
    m_TargetBySkillBigBossPursueList.clear();
    const Ptr<PlayerParam> agent = firstAble();
    // The order matters: boss() dereferences the pointer, so its existence is asked first.
    if (!m_EmManager->IsExistBigBoss() || boss().IsDie() || !agent) return false;
    m_IsBigBossCounter = false;
    for (int i = CountStrikingPanels(m_ReqFlushComboList); i > 0; --i)
        m_TargetBySkillBigBossPursueList.push_back({agent, {1, 0}});
    return HasBigBossPursuit();
}

void BattleBossComputer::DoComputeBigBossPl() {
    m_TargetBySkillBigBossPursueList.clear();
    shoot(m_ShotsAtBigBoss, Params::Battle()->AttackOption_NormalAttack);
    // Known only after the shots, as a dead boss doesn't answer.
    m_IsBigBossCounter = !boss().IsDie() && boss().IsCounter();

    // Then as on the board.
    for (const BattlePursueParam& pursuit : PursuitsOfMarked(boss(), m_BtlSetting->m_MemberPlParams))
        m_TargetBySkillBigBossPursueList.push_back(blowOf(pursuit));
    for (const Blow& shot : m_ShotsAtBigBoss) {
        if (shot.pl->IsDie()) continue;
        // Adds up all entries of this agent, since one shot can make several attacks.
        int dealt = 0;
        for (const Ptr<BattleIconComputeResult>& hit : PfParam()._PlBigBossComputeResults)
            if (hit->_TargetPlNum == shot.pl->_frame) dealt += hit->_EmDmg;
        feedOn(*shot.pl, dealt);
        // The agent has fed on its damage even if the boss fell, but a dead boss draws no
        // pursuits.
        if (boss().IsDie()) continue;
        for (const BattlePursueParam& pursuit : PursuitsOf(shot.pl, shot.rates))
            m_TargetBySkillBigBossPursueList.push_back(blowOf(pursuit));
        shot.pl->_is_freesia_bomb = 0;
    }
}

void BattleBossComputer::DoComputeBigBossPlPursue() {
    // The exchange empties the list before the shots are made, so HasBigBossPursuit is false
    // afterwards and no blow is struck twice.
    shoot(std::exchange(m_TargetBySkillBigBossPursueList, {}), Params::Battle()->AttackOption_Pursue);
}

void BattleBossComputer::DoComputeBigBossPlReflection() {
    shoot(std::exchange(m_TargetByBigBossReflectionList, {}), Params::Battle()->AttackOption_Counter);
}

// ---- All together ---------------------------------------------------------------------------------------------------

void BattleBossComputer::BurstBigBoss() {
    if (!m_EmManager->IsExistBigBoss()) return;
    const BattleCmnParam& battle = *Params::Battle();
    const BattleAttackOption& option = battle.AttackOption_ExSkill;
    BattlePerformParam& shown = PfParam();
    Enemy& em = boss();
    const EnemyParam& param = em.Param();
    shown._IsBigBossTargetSkill = true;
    shown._BigBossResult.Clear();
    BattleIconComputeResult& result = shown._BigBossResult;
    m_FinalBaseAtkRate = 1, m_FinalArmsAtkRate = 0;

    // The bonuses of all members are added, the fallen included, before anything is multiplied:
    // 0.25 and 0.5 make 1.75.
    float factor = 1;
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
        factor += member->_ex_nimbrel_burst_add_dmg_rate +
                  (m_PlParam->IsOnceExSkillUp() ? member->_once_ex_skill_up_dmg_mul_rate : 0);
    // Each pair is a condition and its multiplier. The first rate is kept as an addition, hence
    // the 1 +; the others are whole multipliers.
    factor = Product(factor, {{m_BtlSetting->m_NimbrelBurstAddDmgRate > 0, 1 + m_BtlSetting->m_NimbrelBurstAddDmgRate},
                              {em.IsRaptureSp(2), battle.RaptureSp_NimbrelBurstMulRate},
                              {em.IsRaptureSp(10), battle.RaptureSp10_NimbrelBurstMulRate},
                              {em.IsExtreamSp1(), battle.ExtreamSp_NimbrelBurstMulRate},
                              {em.IsNormalSp(2), battle.NormalSp_NimbrelBurstMulRate},
                              {em.IsNormalExtremeSp(2), battle.NormalExtremeSp_NimbrelBurstMulRate_1},
                              {em.IsNormalExtremeSp(4), battle.NormalExtremeSp_NimbrelBurstMulRate_2},
                              {m_StageSpEnvList.Contains(STAGE_SP_ENV::SP_3), battle.SpEnv_NimbrelBurstMulRate}});
    // At level 60 this is 4, or 1.875 for a boss set without type. ChainBurst_AddBaseAtk is the
    // lower bound where it is used.
    const float level = static_cast<float>(param._lv) * (m_BtlSetting->m_BigBossSetNoType ? 0.03125f : 1.0f / 15);
    std::int64_t total = 0;
    int by_shield = 0;
    forLiving([&](const PlayerParam& pl) {
        if (pl.IsAdirium() || pl.IsZombie()) return;
        const int base =
            Up(std::max(level, battle.ChainBurst_AddBaseAtk) * static_cast<float>(GetBaseAtk(pl, &option)));
        const int attack = calcFinalTotalPlAttack(pl, base, ApplyAttackParam(option, pl._attack_params[0]), em, result);
        const float candy = pl.IsYellowCandy() ? 1 + battle.YellowCandyExDmgMulRate[pl._yellow_candy_level] : 1;
        int dmg = calcDamageCut(pl, std::max(Up(factor * candy * static_cast<float>(attack)), 1), em, result, true,
                                false, false);
        // All agents share one result, so the durability damage of each is gathered here and the
        // sum is written back after the loop.
        by_shield += result._EmDurabilityDmg;
        // The same type, or a boss without one, leaves three quarters; a type without advantage
        // leaves half; an advantage leaves all. Of 1000 that is 750, 500 or 1000.
        if (param._type == AGENT_TYPE::NONE || param._type == pl._type)
            dmg = Up(static_cast<float>(dmg) * 0.75f);
        else if (!BattleDef::CheckAdvantageType(pl._type, param._type))
            dmg = Up(static_cast<float>(dmg) * 0.5f);
        total += CapBigBossDamage(pl, dmg, em);
    });
    result._EmDurabilityDmg = by_shield;
    // The boss takes the burst as a single blow. The total is held to half the int range,
    // 1073741823, so that the cast can't overflow.
    HurtBigBoss(static_cast<int>(std::min<std::int64_t>(total, std::numeric_limits<int>::max() / 2)), result);
}

}  // namespace zel
