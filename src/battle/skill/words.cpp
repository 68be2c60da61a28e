/*
 * Carries out the words that skill rows are written in: strikes, sudden deaths, conditions,
 * changes of panels and cells, healing and barriers. Strikes at enemies on the board begin with
 * aim(), walk m_ReqFlushComboList, write into the result of each icon, put the fallen into
 * m_FlushFinalList and end with setComputePlResult() and Attack(). The big boss isn't in that list
 * and is dealt with separately. What the player is to be shown gathers in `shown`, and `seen`
 * notes that there is something to show. Panel words collect the panels they touched and hand them
 * on as replaced.
 */
#include "battle/skill/words.h"

#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/records/attack_param.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/attack_option.h"
#include "data/defs/params/battle.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"

namespace zel {

// A snapshot, indexed by the number of the condition, to compare with a later one in mark().
SkillWords::Conditions SkillWords::conditionsOf(const Enemy& em) {
    Conditions all;
    for (std::size_t i = 0; i < all.size(); ++i) all[i] = em.IsConditionCheck(ENEMY_CONDITION{static_cast<int>(i)});
    return all;
}
// Tells only conditions that have come since the snapshot. If an enemy was poisoned before and is
// now poisoned and dark, there is one entry, for darkness; a poison that was merely renewed isn't
// told.
void SkillWords::mark(const Enemy& em, const Conditions& before) {
    if (!em._Icon && !em.IsBigBoss()) return;
    const Conditions now = conditionsOf(em);
    for (std::size_t i = 0; i < now.size(); ++i)
        if (now[i] && !before[i])
            shown._EmAffectedStatus.emplace_back(em._Icon, ENEMY_CONDITION{static_cast<int>(i)}).is_hit = true;
}

// True means that the enemy counts as reached, not that the condition took: a miss and a told
// refusal give true as well, with a flag in the result. Callers that need to know more must look
// at the flags. False means that nothing happened and nothing is told.
bool SkillWords::change(Enemy& em, Result& result, GUARD guard, const Change& act) {
    if (act.whom && !act.whom(em)) return false;
    // The luck is for ordinary enemies. A boss skips the roll and is refused just below.
    if (guard == NO_BOSS && !em.IsBoss() && !UniUtil::CheckRate(battle.KaijuuShokuEffectRate)) {
        result._IsPlAtkMiss = true;
        return true;
    }
    // These refusals are told. DEBUFF asks for one immunity and BIO_TOLD for the other, while
    // NO_BOSS refuses whoever is a boss.
    if (guard == DEBUFF ? em.IsAntiDebuff() : guard == BIO_TOLD ? em.IsAntiBio() : guard == NO_BOSS && em.IsBoss()) {
        result._IsPlAtkEffectInvalided = true;
        return true;
    }
    // A quiet refusal, which DEBUFF meets too if the enemy resists just this kind. With NOTHING no
    // immunity is asked, so the change has to check for itself.
    if (guard != NOTHING && em.IsAntiBio()) return guard == BIO_SEEN || guard == NO_BOSS;
    marking(em, act);
    return true;
}

void SkillWords::Deal(const Damage& damage, GUARD guard, const Change& act, float chance, REACH reach) {
    aim();
    for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
        if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        Enemy& em = *icon->m_Enemy;
        Result& result = *icon->m_ComputeResult;
        // Cleared before the damage is worked out, because the damage function leaves its own
        // flags and number of hits in here.
        result.Clear();
        icon->m_AllComputeResults.clear();
        computer.m_HitEmList.push_back(icon->m_Enemy);
        const int dmg = damage(em, result);
        // Has to be read before the damage is received, or it would hold what is left.
        result._EmHpBefore = em.Param()._hp;
        em.ReceiveDamage(dmg);
        result._EmDmg = dmg;
        if (em.IsDie()) {
            computer.EnemyGetResult(em, result);
            computer.m_FlushFinalList->push_back(icon);
        } else if (act && (chance >= 1 || UniUtil::CheckRate(chance * 100))) {
            change(em, result, guard, act);
        }
    }
    if (reach == BIG_BOSS) hitBigBoss(damage, act, guard);
    // A burst reaches the big boss through the computer; the damage function given here isn't used
    // on it.
    if (reach == BURST) computer.BurstBigBoss();
    computer.setComputePlResult();
    Attack();
    struck = true;
    seen |= !computer.m_ReqFlushComboList.empty();
}

// Sums what all attack sources of the agent do to one enemy. The two rates are left in the
// computer, so they must be set before the sum begins, and they stay there afterwards.
int SkillWords::power(const PlayerParam& m, Enemy& em, Result& result, float base, float arms,
                      const BattleAttackOption& option) const {
    computer.m_FinalBaseAtkRate = base, computer.m_FinalArmsAtkRate = arms;
    // Neither weakness nor frenzy changes these.
    const bool steady = option._apply_fixed_dmg || id == SKILL_ID::KLUGHEIT || id == SKILL_ID::BIG_PUNCH;
    int sum = 0;
    for (const BattleAttackParam& source : m._attack_params)
        sum += computer.calcFinalTotalPlAttack(m, GetAtk(m, source, !steady), ApplyAttackParam(option, source), em,
                                               result);
    return sum;
}

// The hits are drawn anew for each enemy and make one share of its hit points: 3 hits of 5 percent
// ask for 15 percent. It is at least 1, unless the enemy is immune. The number of hits is noted
// even then.
SkillWords::Damage SkillWords::Pelt(int min, int max, float percent) const {
    return [=](Enemy& enemy, Result& result) {
        const EnemyParam& em = enemy.Param();
        const int hits = Between(min, max);
        result._PlAtkMultiHit = hits;
        return EnemyDef::IsPDmgInvalid(em, false) ? 0 : std::max(em.CalcHPRate(static_cast<float>(hits) * percent), 1);
    };
}

// A fraction of the full hit points: 0.25 of 1000 is 250, however few are left. Unlike the two
// below, it tells an immunity in the result.
SkillWords::Damage SkillWords::OfAll(float share) const {
    return [=](Enemy& enemy, Result& result) {
        const EnemyParam& em = enemy.Param();
        result._IsPlAtkDamageInvalided = EnemyDef::IsPDmgInvalid(em, true);
        return result._IsPlAtkDamageInvalided ? 0 : Up(share * static_cast<float>(em._hp_max));
    };
}

SkillWords::Damage SkillWords::OfRest(float share) const {
    return [=](Enemy& enemy, Result&) {
        const EnemyParam& em = enemy.Param();
        return EnemyDef::IsPDmgInvalid(em, false) ? 0 : Up(share * static_cast<float>(em._hp));
    };
}

// Leaves at least one hit point: a share of 1 on 500 deals 499, and an enemy with 1 left takes 0.
SkillWords::Damage SkillWords::OfRestSparing(float share) const {
    return [=](Enemy& enemy, Result&) {
        const EnemyParam& em = enemy.Param();
        return EnemyDef::IsPDmgInvalid(em, false) ? 0 : std::min(Down(share * static_cast<float>(em._hp)), em._hp - 1);
    };
}

// The big boss has no icon in the list of targets, so its result lies in `shown` and the damage
// goes through the computer. If it resists a debuff, that is told; the other immunity just keeps
// the condition away.
void SkillWords::hitBigBoss(const Damage& damage, const Change& act, GUARD guard) {
    if (!enemies.IsExistBigBoss()) return;
    Enemy& em = *enemies.m_BigBoss;
    Result& result = shown._BigBossResult;
    result.Clear();
    shown._IsBigBossTargetSkill = seen = true;
    computer.HurtBigBoss(damage(em, result), result);
    if (em.IsDie() || !act) return;
    if (guard == DEBUFF && em.IsAntiDebuff())
        shown._IsBigBossEffectInvalided = true;
    else if (!em.IsAntiBio())
        marking(em, act);
}

// Strikes the big boss alone. Since aim() isn't called, the totals are begun here. Without a big
// boss no damage is dealt, but the totals are closed all the same.
void SkillWords::Snipe(float base, const Change& act) {
    computer.beginTotals();
    hitBigBoss(
        [&](Enemy& em, Result& result) { return blow(em, result, base, 0, battle.AttackOption_TargetBigBossSkill); },
        act);
    computer.setComputePlResult();
}

// Deals exactly the hit points that are left, shown as a critical hit. Whoever is still alive
// after that gives no reward, isn't flushed and isn't counted by slay().
bool SkillWords::fell(const Ref<BattleIcon>& icon) {
    Enemy& em = *icon->m_Enemy;
    Result& result = *icon->m_ComputeResult;
    computer.m_HitEmList.push_back(icon->m_Enemy);
    result._EmHpBefore = result._EmDmg = em.Param()._hp;
    result._IsEmDmgCritical = true;
    em.ReceiveDamage(em.Param()._hp);
    if (!em.IsDie()) return false;
    computer.EnemyGetResult(em, result);
    computer.m_FlushFinalList->push_back(icon);
    return true;
}

// The common course of sudden deaths; gives how many have fallen. `falls` decides for one enemy
// and may write into its result, which has just been cleared.
int SkillWords::slay(const std::function<bool(Enemy&, Result&)>& falls) {
    aim();
    struck = true;
    int fallen = 0;
    for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
        if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        icon->m_ComputeResult->Clear();
        icon->m_AllComputeResults.clear();
        if (falls(*icon->m_Enemy, *icon->m_ComputeResult)) fallen += fell(icon);
    }
    computer.setComputePlResult();
    seen |= !computer.m_ReqFlushComboList.empty();
    Attack();
    return fallen;
}

static bool CanFallAtOnce(const Enemy& em) {
    return !EnemyDef::IsDeathInvalid(em.Param()._id, em.Param().GetEnemyType());
}

// With `spare_strong`, enemies that can't die at once aren't even rolled for. Survivors get
// `spared` instead. A miss is told if there is no such change, or if the guard is NOTHING, where
// the change itself makes the checks.
int SkillWords::Slay(float percent, bool spare_strong, const Change& spared, GUARD guard) {
    return slay([&](Enemy& em, Result& result) {
        if ((!spare_strong || CanFallAtOnce(em)) && UniUtil::CheckRate(percent)) return true;
        result._IsPlAtkMiss = !spared || guard == NOTHING;
        if (spared) change(em, result, guard, spared);
        return false;
    });
}

// The condition comes before the roll, so those who fall a moment later are listed as well. The
// miss is then set anew: it marks enemies that can't die at once, while plain bad luck isn't told.
int SkillWords::Claim(float percent, const Change& first) {
    shown._TempSkillApplyList.clear();
    return slay([&](Enemy& em, Result& result) {
        if (first && change(em, result, DEBUFF, first)) shown._TempSkillApplyList.push_back(em._Icon);
        result._IsPlAtkMiss = !CanFallAtOnce(em);
        return !result._IsPlAtkMiss && UniUtil::CheckRate(percent);
    });
}

// Reads the enemies hit so far, so it has to follow the strike that fills that list.
void SkillWords::Deathly() {
    for (const Ptr<Enemy>& em : computer.m_HitEmList) em->_Icon->m_ComputeResult->_IsDeathEffect = em->IsDie();
}

// The attack bonus stops at 10, the healing doesn't: with 8 and five more fallen the bonus becomes
// 10, but the agent is healed for all five.
void SkillWords::Reap(int& atk_up) {
    const int fallen = Slay(static_cast<float>(battle.PhotodisintegrationDeathRate));
    if (fallen == 0) return;
    atk_up = std::min(atk_up + fallen, 10);
    HealBoth(pl, static_cast<float>(fallen * battle.PhotodisintegrationHealRate));
}

// Two questions about immunity: whoever is immune by the first takes nothing, and that is told.
// Bosses, and those immune by the second, take the share meant for bosses. All others take the
// ordinary one, and no share is below 1.
void SkillWords::Scorch() {
    Deal([&](Enemy& enemy, Result& result) {
        const EnemyParam& em = enemy.Param();
        result._IsPlAtkDamageInvalided = EnemyDef::IsPDmgInvalid(em, true);
        const bool strong = EnemyDef::IsBoss(em._id) || EnemyDef::IsPDmgInvalid(em, false);
        const int percent = strong ? skill.HunjinnotengaiBossDmgHpRate : skill.HunjinnotengaiDmgHpRate;
        return result._IsPlAtkDamageInvalided ? 0 : std::max(em.CalcHPRate(static_cast<float>(percent)), 1);
    });
}

// Picks one target at random, among the bosses if there are any. The function given to Cut returns
// what remains: at a rate of 0.5, 400 of 800 hit points.
void SkillWords::GravityBomb() {
    const EnemyList others = enemies.GetEmListWithoutBoss();
    const EnemyList& targets = enemies.m_BossList.empty() ? others : enemies.m_BossList;
    if (targets.empty()) return;
    shown._GrabityBomb_TargetEm = UniUtil::GetRandom(targets);
    Cut({shown._GrabityBomb_TargetEm},
        [&](const EnemyParam&, int hp) { return hp - Up(battle.GravityBombEmHPMulRate * static_cast<float>(hp)); });
}

// A negative price counts as 0. The payment is told even when it is 0.
void SkillWords::Pay(int hp) {
    hp = std::max(hp, 0);
    pl.SubHP(hp);
    TargetDmg& dmg = shown._PlOwnDmg.emplace_back();
    dmg.target = pl._frame, dmg.hp_dmg = hp;
}

void SkillWords::Clear() {
    // The places follow the numbers of KIND, so a new order there would need the same order here.
    // The last kind scores nothing.
    const SO_IconGetScoreBaseParam& worth = battle.IconGetScoreBaseParam;
    const int scores[] = {worth._score_atk, worth._score_energy, worth._score_repair, worth._score_herb, 0};
    computer.beginTotals();
    for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
        // Bosses keep their place. Other enemies are cleared like panels, without the reward of a
        // kill.
        if (icon->IsEnemy() && icon->m_Enemy && icon->m_Enemy->IsBoss()) continue;
        computer.m_TotalAddScore += scores[static_cast<std::size_t>(icon->m_Kind)];
        computer.m_FlushFinalList->push_back(icon);
        computer.m_PlParam->AddKindGetStock(icon->m_Kind, 1);
    }
    computer.setComputePlResult();
    Attack();
}

SkillWords::Strength SkillWords::Eclipse() const {
    switch (pl._is_kokuanten_level) {
        case 1:
            return Armed(battle.DiabolusLacria1ExAtkRateLevel, pl._kokuanten_boost);
        case 2:
            return Armed(battle.DiabolusLacria2ExAtkRateLevel, pl._kokuanten_boost);
        case 3:
            return Armed(battle.DiabolusLacria3ExAtkRateLevel, pl._kokuanten_boost);
        default:
            return Alone(battle.DiabolusLacria0ExAtkRateLevel, pl._kokuanten_boost);
    }
}

// There are two ways to the attack value. Armed, all sources are summed first and the sum is
// multiplied by the rate. Alone, the rate goes onto the base attack, and only the first source is
// used. The added rate of the agent counts in both.
void SkillWords::Release(Strength given) {
    const BattleAttackOption& option = battle.AttackOption_ExSkill;
    const float rate = given.rate + pl._ex_skill_add_atk_rate;
    const int plain = Down(rate * static_cast<float>(GetBaseAtk(pl, &option)));
    Change condition;
    if (id == SKILL_ID::EX_21) condition = [&](Enemy& em) { em.SetDarkness(battle.DarknessAvailableTurnNum); };
    if (id == SKILL_ID::EX_23) condition = [&](Enemy& em) { em.SetPoison(battle.EnemyPoisonAvailableTurnNum, 0, 0); };
    Deal(
        [&](Enemy& em, Result& result) {
            const EnemyParam& param = em.Param();
            computer.m_FinalBaseAtkRate = 1, computer.m_FinalArmsAtkRate = given.armed;
            int atk = 0;
            if (given.armed) {
                for (const BattleAttackParam& source : pl._attack_params)
                    atk += computer.calcFinalTotalPlAttack(pl, GetAtk(pl, source, false),
                                                           ApplyAttackParam(option, source), em, result);
                atk = Up(rate * static_cast<float>(atk));
            } else {
                atk = computer.calcFinalTotalPlAttack(pl, plain, ApplyAttackParam(option, pl._attack_params[0]), em,
                                                      result);
            }
            int dmg = onStage(cut(Up(boost(pl) * static_cast<float>(atk)), em, result));
            // Rolled last, when the damage wouldn't kill by itself and the enemy can die at once.
            // On success the damage is raised to all that is left, so Deal sees an ordinary death.
            const bool deadly = id == SKILL_ID::EX_17 || id == SKILL_ID::EX_22;
            if (deadly && dmg < param._hp && !EnemyDef::IsDeathInvalid(param._id, param.GetEnemyType()) &&
                UniUtil::CheckRate(battle.VenomDeathRate)) {
                dmg = param._hp;
                result._IsEmDmgCritical = true;
            }
            return dmg;
        },
        id == SKILL_ID::EX_21 ? DEBUFF : BIO, condition);
    pl._is_once_ex_skill_up = 0;
}

// The whole party strikes as one. The last member lends the candy rate and stands for all when the
// damage is cut.
void SkillWords::Burst() {
    const BattleAttackOption& option = battle.AttackOption_ExSkill;
    const PlayerParam& last = *setting.m_MemberPlParams.back();
    float bonus = 1;
    // The fallen are visited too, so their bonuses count although they add no attack below.
    // Bonuses add up: 0.2 and 0.1 make a rate of 1.3.
    party(true, [&](const PlayerParam& m) {
        bonus += m._ex_nimbrel_burst_add_dmg_rate + (m.IsOnceExSkillUp() ? m._once_ex_skill_up_dmg_mul_rate : 0);
    });
    const float candy = last.IsYellowCandy() ? At(battle.YellowCandyExDmgMulRate, last._yellow_candy_level) + 1 : 1;
    computer.m_FinalArmsAtkRate = computer.m_FinalAddBaseAtkRate = 0, computer.m_FinalBaseAtkRate = 1;
    const auto damage = [&](Enemy& em, Result& result) {
        int sum = 0;
        party(false, [&](const PlayerParam& m) {
            if (m.IsAdirium() || m.IsZombie()) return;
            sum += computer.calcFinalTotalPlAttack(
                m, Up(battle.ChainBurst_AddBaseAtk * static_cast<float>(GetBaseAtk(m, &option))),
                ApplyAttackParam(option, m._attack_params[0]), em, result);
        });
        // Applied one after the other with rounding in between, so another order could change the
        // result by a few points.
        for (const float rate : {candy, setting.m_NimbrelBurstAddDmgRate + 1, bonus})
            sum = Up(rate * static_cast<float>(sum));
        int dmg = computer.calcDamageCut(last, std::max(sum, 1), em, result, true, false, false);
        // Big bosses shield their people, too.
        const Enemy* const boss = enemies.IsExistBigBoss() ? enemies.m_BigBoss.get() : nullptr;
        // More than one can hold, and then they multiply: two rates of 0.5 leave 250 of 1000.
        for (const Rate& weaker : {Rate(boss && boss->IsRaptureSp(2), battle.RaptureSp_NimbrelBurstMulRate),
                                   Rate(boss && boss->IsRaptureSp(10), battle.RaptureSp10_NimbrelBurstMulRate),
                                   Rate(boss && boss->IsExtreamSp1(), battle.ExtreamSp_NimbrelBurstMulRate)})
            if (weaker.on) dmg = Up(weaker.rate * static_cast<float>(dmg));
        return onStage(dmg);
    };
    Deal(damage, BIO, {}, 1, BURST);
    party(false, [&](PlayerParam& m) { Bloom(m); });
    // Used up only now, because the bonus above still had to count it; the fallen lose theirs,
    // too.
    party(true, [](PlayerParam& m) { m._is_once_ex_skill_up = 0; });
}

// Lays a condition on all living enemies of the board without hurting them. Those it reached are
// listed in _TempSkillApplyList. `reach` tells whether the big boss is tried as well.
void SkillWords::Afflict(GUARD guard, const Change& act, REACH reach, ICE ice) {
    shown._TempSkillApplyList.clear();
    for (const Ref<BattleIcon>& icon : board.GetIconList(KIND::ENEMY)) {
        if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
        forget(icon);
        const bool sheltered = icon->IsFreeze() && ice != THAT_DOES_NOT_SHELTER;
        // A sheltered enemy doesn't get to change(): either it is passed over, or it is listed
        // without the condition, and SHELTERS_TOLD marks that as refused. For the others change()
        // does the work and decides whether they are listed.
        if (sheltered ? ice == SHELTERS || (act.whom && !act.whom(*icon->m_Enemy))
                      : !change(*icon->m_Enemy, *icon->m_ComputeResult, guard, act))
            continue;
        if (sheltered) icon->m_ComputeResult->_IsPlAtkEffectInvalided = ice == SHELTERS_TOLD;
        shown._TempSkillApplyList.push_back(icon);
    }
    board.SetIconListNeutral(false, shown._TempSkillApplyList);
    seen |= !shown._TempSkillApplyList.empty();
    if (reach == BOARD || !enemies.IsExistBigBoss()) return;
    Result result;
    // change() gives true for a told refusal as well, so the flag is needed too. OPEN_BIG_BOSS
    // stays silent if the condition didn't take.
    const bool took = change(*enemies.m_BigBoss, result, guard, act) && !result._IsPlAtkEffectInvalided;
    if (reach == OPEN_BIG_BOSS && !took) return;
    shown._IsBigBossTargetSkill = seen = true;
    shown._IsBigBossEffectInvalided = result._IsPlAtkEffectInvalided;
}

// Asks only `whom`. The immunities that Afflict heeds aren't checked here, so the change has to do
// it if they matter.
void SkillWords::AfflictBigBoss(const Change& act) {
    if (!enemies.IsExistBigBoss() || (act.whom && !act.whom(*enemies.m_BigBoss))) return;
    shown._IsBigBossTargetSkill = seen = true;
    marking(*enemies.m_BigBoss, act);
}

void SkillWords::Smoke(int turn) {
    Afflict(
        DEBUFF,
        [=, this](Enemy& em) {
            if (!em.IsBigBoss()) em.SetDarkness(turn);
            // A big boss coughs no longer for a better bomb.
            em.SetBreak(em.IsBigBoss() ? battle.SmokeBomAvailableTurnNum : turn, battle.SmokeBomEmBreakAtkMulRate);
        },
        BIG_BOSS);
    Attack();
}

// Takes the targets as they are given, and each needs an icon. The big boss isn't expected among
// them; it is added through `reach`.
void SkillWords::Delay(const EnemyList& targets, int turn, REACH reach) {
    shown._TempSkillApplyList.clear();
    for (const Ptr<Enemy>& em : targets) {
        forget(em->_Icon);
        em->Param()._rest_atk_turn += turn;
        shown._TempSkillApplyList.push_back(em->_Icon);
    }
    board.SetIconListNeutral(false, shown._TempSkillApplyList);
    if (reach != BIG_BOSS || !enemies.IsExistBigBoss()) return;
    shown._IsBigBossTargetSkill = seen = true;
    enemies.m_BigBoss->Param()._rest_atk_turn += turn;
}

void SkillWords::Load(std::initializer_list<KIND> kinds, BTL_ICON_DOPING with) {
    shown._TempSkillApplyList.clear();
    for (const KIND kind : kinds)
        for (const Ref<BattleIcon>& icon : board.GetIconList(kind)) {
            icon->SetDoping(true, with);
            shown._TempSkillApplyList.push_back(icon);
        }
    board.SetIconListNeutral(false, shown._TempSkillApplyList);
}

// `num` counts attempts: if the board gives no icon, that attempt is lost and fewer enemies come.
// An immune enemy still appears, just without the condition.
void SkillWords::Lure(KIND from, int num, const Change& act) {
    shown._ReplacedIconList.clear();
    while (num-- > 0) {
        const Ref<BattleIcon> icon = board.ReplaceRandomToEnemy(from, ENEMY_POP_TYPE::NORMAL);
        if (!icon) continue;
        shown._ReplacedIconList.push_back(icon);
        if (act && icon->m_Enemy) change(*icon->m_Enemy, *icon->m_ComputeResult, BIO, act);
    }
    board.SetIconListNeutral(false, shown._ReplacedIconList);
}

// Turns herb panels into special guns. If none are asked for or the board refuses, the computer
// remembers the failure and the list is empty, so the loops of the callers spend nothing.
IconList SkillWords::arm(int num, BTL_ICON_EFFECT effect) {
    computer.m_IsPlSkillBlockCheckFailed =
        num <= 0 || !board.ReplaceIconListWithBlockCheck(HERB, ATTACK, false, num, num, effect, {}, true);
    if (computer.m_IsPlSkillBlockCheckFailed) return {};
    board.SetIconListNeutral(false, *board.m_ReplacedIconList);
    return *board.m_ReplacedIconList;
}

void SkillWords::FullCharge() {
    // No more than there are panels or free places: with 7 of 10 shells and 5 herb panels, 3 are
    // turned. Each panel that comes adds one shell.
    const int num = std::min(board.GetReplaceValidIconNum(HERB), pl._steel_shell_max - pl._is_steel_shell);
    for (const Ref<BattleIcon>& icon : arm(num, BTL_ICON_EFFECT::ORIGINAL_HEATHER)) {
        icon->m_AgentSetId = setting.GetSetId(agent);
        ++pl._is_steel_shell;
    }
}

void SkillWords::Bombs(int& stock, BTL_ICON_EFFECT effect) {
    // The stock is handed over before the loop starts, so counting it down inside doesn't shorten
    // the loop. It falls by the panels that really came.
    for (const Ref<BattleIcon>& icon : arm(stock, effect)) {
        if (setting.m_IsBigBossStage) icon->m_GunType = BTL_ICON_GUN_TYPE::QUAD_1234;
        --stock;
    }
}

void SkillWords::clear(BattleMapInfo& cell, bool at_start) {
    // Counted by what the cell was, so this must come before the status is reset.
    int& destroyed = countDestroyed(setting.m_AppliedTrapMapTypeDestroy, cell.m_Status);
    if (cell.m_Status == MAP::DUST && !at_start) destroyed = 100;  // it doesn't come back
    cell.m_Status = MAP::NORMAL;
}

// Removes up to `num` traps from panels, cells and blocks of cells, and gives back how many of
// `num` weren't needed. At the start blocks are left alone.
int SkillWords::Purge(int num, bool at_start) {
    const auto shows = [&](const Ref<BattleIcon>& icon) {
        // A panel can have a trap of its own and stand on a trapped cell, but it is shown once. A
        // cell may also have no panel.
        if (icon && !changed.Contains(icon)) changed.push_back(icon);
    };
    IconList panels = board.GetTrapIconList();
    List<BattleMapInfo*> cells = map.GetTrapMapAbnormalList(), corners;
    if (!at_start) corners = map.GetTrapRectAbnormalList();
    for (; num > 0 && !(panels.empty() && cells.empty() && corners.empty()); --num) {
        // The kind is drawn first, and how many there are of it doesn't matter: one trapped panel
        // beside nine trapped cells still has an even chance.
        const List<int> weights{panels.empty() ? 0 : 100, cells.empty() ? 0 : 100, corners.empty() ? 0 : 100};
        const int kind = UniUtil::DevideRandom(weights);
        if (kind == 0) {
            const Ref<BattleIcon> icon = UniUtil::TakeRandom(panels);
            countDestroyed(setting.m_AppliedTrapIconTypeDestroy, icon->m_Status);
            icon->ApplyStatus(BTL_ICON_STATUS::NORMAL, false);
            shows(icon);
        } else if (kind == 1) {
            BattleMapInfo& cell = *UniUtil::TakeRandom(cells);
            clear(cell, at_start);
            shows(cell.m_Icon);
        } else {
            BattleMapInfo& corner = *UniUtil::TakeRandom(corners);
            countDestroyed(setting.m_AppliedTrapRectTypeDestroy, corner.m_RectStatus);
            // Shows the panel in the middle: from row 2 with 2 child rows it is row 3. The status
            // and size are read before the reset, which works on this same cell.
            shows(map.GetIcon(corner.m_Row + corner.m_RectChildRow / 2, corner.m_Col + corner.m_RectChildCol / 2));
            map.ResetRectChange(corner.m_Row, corner.m_Col);
        }
    }
    // A copy, so later changes to `changed` don't reach the board's list.
    board.m_ReplacedIconList = Make<IconList>(changed);
    setting.m_ResetTrapDestroyRestTurn = battle.TrapDestroyRestTurn;
    return num;
}

// Goes through `kinds` neighbouring statuses in turn: with 3 they are status, status + 1, status +
// 2 and then status again. So their numbers must be consecutive and `kinds` at least 1. Occupied
// cells stay as they are, and if free ones run out, fewer are placed.
void SkillWords::Cells(MAP status, int num, int kinds) {
    List<BattleMapInfo*> free;
    for (auto& row : map.m_MapInfos)
        for (BattleMapInfo& cell : row)
            if (cell.m_Status == MAP::NORMAL) free.push_back(&cell);
    for (int placed = 0; placed < num && !free.empty(); ++placed)
        UniUtil::TakeRandom(free)->m_Status = MAP{static_cast<int>(status) + placed % kinds};
}

// Tries random places and gives up after 50 attempts, so on a crowded map there may be fewer
// blocks than asked for, but the loop ends.
void SkillWords::Block(RECT status, int more_cells, int num) {
    constexpr int kAttempts = 50, kForGood = 999;
    for (int attempt = 0, placed = 0; attempt < kAttempts && placed < num; ++attempt) {
        const int row = Random::Range(0, map.RowNum() - more_cells), col = Random::Range(0, map.ColNum() - more_cells);
        if (!map.ValidRectChange(row, col, more_cells, more_cells)) continue;
        map.SetRectChange(row, col, more_cells, more_cells, status, kForGood);
        ++placed;
    }
    Rearm();
}

void SkillWords::HealByPanels(KIND kind) {
    const bool tag = setting.IsBattleModeTag(), repair = kind == REPAIR;
    const agent_master_tblRow& row = AgentDef::GetAgent(pl._agent_id);
    const float rate = repair ? static_cast<float>(pl._recover_repair) * (tag ? row._repair_base * 1.5f : 2)
                              : static_cast<float>(pl._recover_herb) * (tag ? row._herb_base * 1.5f : 2);
    const int hp = pl._hp, durability = pl._durability;
    // Heals once for each panel that was just replaced, so the board part has to come first. While
    // the armour is broken, repair panels add to the repair count instead of durability.
    for (int i = 0; i < board.m_ReplacedIconList->Count(); ++i) {
        if (!repair)
            pl.AddHP(pl.CalcHPRate(rate));
        else if (pl._is_armor_break)
            pl._repair_num += computer.m_RepairAddNum * (tag ? 1.5f : 2);
        else
            pl.AddDUR(pl.CalcDURRate(rate));
    }
    if (!repair && pl.IsPoison()) pl._is_poison = 0, computer.m_heal_poison = true;
    // Tells the real difference, not the sum of what the panels offered.
    shown._TotalAddHp = pl._hp - hp, shown._TotalAddDur = pl._durability - durability;
}

void SkillWords::Unite(PlayerParam& m, int heal_rate) {
    // Has to be read before the healing, which gives hit points to the fallen as well. Whoever has
    // just risen gets no blessing.
    const bool risen = m.IsDie();
    HealBoth(m, 100);
    if (risen) return Rise(m);
    m._divine_bressing_rate = 100;
    // A blessing that is already there isn't replaced, so its healing rate stays.
    if (m._is_divine_bressing >= 1 || m._first_check_divine_bressing) return;
    m._is_divine_bressing = 1;
    m._divine_bressing_heal_rate = heal_rate;
}

void SkillWords::Generate() {
    pl.SubStomach(static_cast<float>(battle.GeneratorSubStomach));
    shown._Generator_RecoverHP =
        Up(static_cast<float>(battle.GeneratorRecoverHPRate) / 100 * static_cast<float>(pl._hp_max));
    shown._Generator_AddEnergyNum =
        Up(static_cast<float>(battle.GeneratorAddEnergyNumRate) / 100 * static_cast<float>(pl._next_energy_num));
    pl.AddHP(shown._Generator_RecoverHP);
    pl._energy_num += static_cast<float>(shown._Generator_AddEnergyNum);
}

// A negative frame means that nobody was chosen, and the next buddy is taken. Otherwise the frame
// is the place in the party, and one beyond its end throws.
PlayerParam& SkillWords::Chosen() {
    const int frame = computer.m_InvokeSkillTargetFrame;
    const Ptr<PlayerParam> target =
        frame < 0 ? setting.GetNextBuddyPlParam() : setting.m_MemberPlParams.at(static_cast<std::size_t>(frame));
    shown._PlSkillTargetFrame = target->_frame;
    return *target;
}

// Replaces whatever barrier there was: the old one is broken first, then the new numbers go in. In
// guard form, or without durability, everything stays, and so does `state`.
void SkillWords::Barrier(PlayerParam& m, int& state, int durability) {
    if (m.IsGuardForm() || durability <= 0) return;
    m.SetBarrierBreak();
    m._happou_barrier = m._happou_barrier_max = durability;
    state = 1;
}

void SkillWords::CoverShield() {
    pl._is_repair_shield = skill.RepairShieldMax;
    pl.SetBarrierBreak();
    pl._happou_barrier = pl._happou_barrier_max = pl.CalcDURRate(static_cast<float>(skill.CoverBigShieldDurRate));
    pl._is_cover_big_shield = 1;
}

// Moves up to two from one side to the other. The second side is worked out from the total, so
// both together still make _is_slug: with 6 in all, 3 becomes 5 and leaves 1, and the next time it
// is 6 and 0.
void SkillWords::Share(int& to, int& from) {
    --pl._is_slug_control;
    to = std::min(to + 2, pl._is_slug);
    from = pl._is_slug - to;
    Step(pl._is_handler_level, 5);
}

void SkillWords::BreakGods() {
    pl._is_god_breaker_mode = 1;
    // From the highest step down, so the gauge pays for the best one it reaches; the steps must be
    // in rising order. With steps of 30, 60 and 100, a gauge of 75 gives step 2 and keeps 15.
    // Below the first step nothing is paid, but the mode is on.
    for (int i = skill.CriticalStep.Count() - 1; i >= 0; --i) {
        const auto need = static_cast<float>(skill.CriticalStep[i]);
        if (pl._is_critical_gauge < need) continue;
        pl._is_god_breaker_step = i + 1;
        pl._is_critical_gauge -= need;
        return;
    }
}

void SkillWords::Order() {
    if (pl._current_order == 1)
        party(false, [&](PlayerParam& m) {
            m._is_order_attack = battle.DecisionOrderAttackAvailableTurnNum;
            // An attack order pushes out these other attack states. Grasp does the same the other
            // way round, so a new state of this kind belongs in both places.
            m._is_eternal_eclipse_a = m._is_totsugeki = m._is_legio_rat_a = 0;
        });
    if (pl._current_order == 2)
        party(false, [&](PlayerParam& m) { m._is_order_defense = battle.DecisionOrderDefenseAvailableTurnNum; });
    if (pl._current_order == 3) Cure();
    if (pl._current_order == 4) pl._is_order_backup = battle.DecisionOrderBackupAvailableTurnNum;
}

// ---- Stocks ---------------------------------------------------------------------------------------------------------

void SkillWords::mend(PlayerParam& m, float hp_percent, float dur_percent, ARMOUR armour, bool detox) {
    // The common end of healing words: adds one entry to _PlHealList at each call. Raise and Rally
    // rely on that and complete the last entry afterwards.
    TargetHeal heal(m._frame);
    heal.hp_heal = m.CalcHPRate(hp_percent);
    m.AddHP(heal.hp_heal);
    // Remembered before durability is added, because the repair and the entry below depend on how
    // the armour was. SPARE_BROKEN leaves broken armour broken, while the hit points are healed
    // anyway.
    const bool broken = m.IsArmorBreak();
    if (dur_percent > 0 && !(broken && armour == SPARE_BROKEN)) {
        heal.dur_heal = m.CalcDURRate(dur_percent);
        m.AddDUR(heal.dur_heal);
        if (broken) m.RepairBreak();
        heal.shield_repair = broken || (dur_percent >= 100 && id != SKILL_ID::NONE);  // it's as good as new
    }
    if (detox && m.IsBadStatus()) m.RestoreAbnormalStatus(false), heal.detox = true;
    shown._PlHealList.push_back(heal);
    seen = true;
}

void SkillWords::Raise(int hp_percent) {
    // Noted before recoveryDieTarget(), after which the fallen can no longer be told from the
    // others.
    List<int> fallen;
    party(true, [&](const PlayerParam& m) {
        if (m.IsDie()) fallen.push_back(m._frame);
    });
    computer.recoveryDieTarget();
    party(false, [&](PlayerParam& m) {
        Heal(m, hp_percent, 0);
        if (!fallen.Contains(m._frame)) return;
        // For those who have risen, the entry that Heal has just added shows all their hit points
        // instead of the share.
        shown._PlHealList.back().hp_heal = m._hp;
        shown._PlHealList.back().revive = true;
    });
}

void SkillWords::Rise(PlayerParam& m) { computer.rise(m); }

// Heals the party, one camp at its own rate, and raises the fallen of that camp alone. With 20 and
// 50 percent, its members get 50 and the others 20.
void SkillWords::Rally(AGENT_CAMP camp, float percent, float percent_of_camp, ARMOUR armour) {
    party(true, [&](PlayerParam& m) {
        const bool own = In(m, camp), fallen = m.IsDie();
        if (fallen && !own) return;
        const float rate = own ? percent_of_camp : percent;
        // Fallen members get armour and a cure of bad statuses only with REPAIR_ARMOUR; otherwise
        // they come back with hit points alone.
        const bool whole = !fallen || armour == REPAIR_ARMOUR;
        mend(m, rate, whole ? rate : 0, own ? armour : SPARE_BROKEN, whole);
        if (fallen) shown._PlHealList.back().revive = true;
    });
}

// Unlike Barrier, this adds to a second barrier that already stands: 300 of 500 and 200 more make
// 500 of 700, and `state` isn't touched. Otherwise a fresh one is set.
void SkillWords::AddBarrier(PlayerParam& m, int& state, int durability) {
    if (m.IsSecondBarrier()) {
        m._happou_barrier += durability, m._happou_barrier_max += durability;
        return;
    }
    m._happou_barrier = m._happou_barrier_max = durability;
    state = 1;
}

void SkillWords::Grasp() {
    const int grasp = pl._current_state_grasp;
    const bool tag = setting.IsBattleModeTag();
    // Four states with one effect each. In tag battles the first and third go to the chosen
    // member, otherwise to the agent.
    if (grasp == 1) {
        PlayerParam& m = tag ? Chosen() : pl;
        m._is_eternal_eclipse_a = skill.EternalEclipseAAvailableTurnNum;
        m._is_order_attack = m._is_totsugeki = m._is_legio_rat_a = 0;
    }
    if (grasp == 2) EACH(m._is_eternal_eclipse_b = skill.EternalEclipseBAvailableTurnNum);
    if (grasp == 3) {
        PlayerParam& m = tag ? Chosen() : pl;
        const bool own = In(m, AGENT_CAMP::DUFFBULK);
        Mend(m, 0, own ? skill.EternalEclipseCHealRate_MatchCamp : skill.EternalEclipseCHealRate,
             own ? REPAIR_ARMOUR : SPARE_BROKEN);
    }
    if (grasp == 4) pl._is_eternal_eclipse_d = skill.EternalEclipseDAvailableTurnNum;
}

// Tries to kill, and lays the curses on those who survive. A big boss isn't rolled for death and
// gets the curses at once.
void SkillWords::Doom(const Curses& curses, float last_rate, const Change& last) {
    const auto curse = [&](Enemy& em) {
        const auto hits = [](float rate) { return UniUtil::CheckRate(rate); };
        // Every curse has a roll of its own, even the two with the same chance, so one may take
        // and the other fail. The immunities are asked here because Slay is called with NOTHING.
        if (hits(curses.debuff) && !em.IsAntiDebuff())
            em.SetBigBossTypeDefBreak(curses.debuff_turn, curses.big_boss_rate);
        // The rate is used from both sides: 0.3 gives 0.7 for the attack and 0.3 for the defence.
        if (hits(curses.debuff) && !em.IsAntiDebuff())
            em.SetBreak(curses.debuff_turn, 1 - curses.atk_def_rate),
                em.SetDefBreak(curses.debuff_turn, curses.atk_def_rate);
        if (hits(curses.darkness) && !em.IsAntiBio()) em.SetDarkness(curses.darkness_turn);
        if (hits(curses.paralysis) && !em.IsAntiBio()) em.SetParalysis(curses.paralysis_turn);
        if (hits(last_rate) && !em.IsAntiBio()) last(em);
    };
    Slay(curses.death, true, curse, NOTHING);
    if (!enemies.IsExistBigBoss()) return;
    shown._IsBigBossTargetSkill = true;
    marking(*enemies.m_BigBoss, curse);
}

// ---- More panels ----------------------------------------------------------------------------------------------------

void SkillWords::Cure(int num) {
    IconList ailing = board.GetAbnormalIconList();
    if (num < ailing.Count()) {
        // If not all can be cured, panels with traps come first, then those that are cure targets.
        // The sort is stable, so equals keep the order of the board. A negative number cures none.
        std::ranges::stable_sort(ailing, std::greater(), [](const auto& icon) {
            return icon->IsTrapStatus() * 10 + icon->IsTargetCurePanel();
        });
        ailing.resize(static_cast<std::size_t>(std::max(num, 0)));
    }
    for (const auto& icon : ailing) icon->ApplyCure();
    Replaced(ailing);
}

// Keeps cured panels apart from those turned before. Cure() leaves its panels in the replaced
// list; they are moved to the targeted list, and the earlier replaced list returns to its place.
void SkillWords::CureApart() {
    const Ptr<IconList> turned = board.m_ReplacedIconList;
    changed.clear();
    Cure();
    board.m_TargettedIconList = std::exchange(board.m_ReplacedIconList, turned);
}

void SkillWords::Repair(int num, const BattleIconManager::Filter& broken) {
    IconList panels = board.GetIconList(broken);
    if (num < panels.Count()) panels.resize(static_cast<std::size_t>(std::max(num, 0)));
    Repair(panels);
}

void SkillWords::Repair(const IconList& panels) {
    for (const auto& icon : panels) icon->ApplyRepair();
    Replaced(panels);
}

void SkillWords::Brighten() {
    IconList panels = board.GetEffectIconList(FX::HALF);
    for (const auto& icon : board.GetEffectIconList(FX::USELESS)) panels.push_back(icon);
    for (const auto& icon : panels) icon->ApplyRivercia();
    Replaced(panels);
}

// `num` counts panels, not traps: one that is ailing and also stands on a trapped cell is treated
// for both and costs one. Such a panel stands in the list once, so its chance is no greater.
void SkillWords::PurgeAndCure(int num) {
    IconList open = board.GetAbnormalIconList(), treated;
    for (const BattleMapInfo* cell : map.GetTrapMapAbnormalList())
        if (cell->m_Icon && !open.Contains(cell->m_Icon)) open.push_back(cell->m_Icon);
    if (!open.empty()) setting.m_ResetTrapDestroyRestTurn = battle.TrapDestroyRestTurn;
    for (; num > 0 && !open.empty(); --num) {
        const auto icon = UniUtil::TakeRandom(open);
        // Counted before the cure, while the panel still has the status to count.
        if (icon->IsTrapStatus()) countDestroyed(setting.m_AppliedTrapIconTypeDestroy, icon->m_Status);
        icon->ApplyCure();
        if (icon->MapInfo().IsAbnormalTrap()) clear(icon->MapInfo());
        treated.push_back(icon);
    }
    shown._TempSkillApplyList = treated;
    Replaced(treated);
}

void SkillWords::CureAndGild(int cures, int gold, int shells, GUN gun) {
    IconList ailing = board.GetAbnormalIconList(), done;
    for (; cures > 0 && !ailing.empty(); --cures) {
        done.push_back(UniUtil::TakeRandom(ailing));
        done.back()->ApplyCure();
    }
    IconList open;
    // Gathered after the cures, when the cured panels may be open to replacement too; the check
    // keeps them from being overwritten at once.
    for (const KIND kind : {ATTACK, ENERGY, REPAIR, HERB})
        for (const auto& icon : board.GetReplaceIconListWithoutGold(kind))
            if (!done.Contains(icon)) open.push_back(icon);
    // Shells are for big boss battles. They choose before the gold does, so if panels run short,
    // there is less gold.
    for (shells = big ? shells : 0; shells > 0 && !open.empty(); --shells)
        if (const auto icon = board.ReplaceIconToShell(UniUtil::TakeRandom(open), gun)) done.push_back(icon);
    for (; gold > 0 && !open.empty(); --gold)
        if (const auto icon = board.ReplaceIconToKind(UniUtil::TakeRandom(open), ATTACK, FX::GOLD))
            done.push_back(icon);
    Replaced(done);
}

void SkillWords::Feast(int charge, FX gun, GUN shell, KIND second, FX special) {
    IconList guns = board.GetReplaceIconListWithoutGold(ATTACK), others = board.GetReplaceIconListWithoutGold(second);
    int gun_num = At(big ? skill.VacationABigBossReplaceGun : skill.VacationAReplaceGun, charge);
    int shell_num = big ? At(skill.VacationABigBossReplaceShell, charge) : 0;
    int special_num = At(big ? skill.VacationABigBossReplaceEnergy : skill.VacationAReplaceEnergy, charge);
    // A rate above 0 gives exactly one panel more: with luck a special one, otherwise a shell
    // against a big boss or a gun elsewhere. At 0 there is no extra panel at all.
    if (const int rate =
            At(big ? skill.VacationABigBossAddReplaceDevideRate : skill.VacationAAddReplaceDevideRate, charge);
        rate > 0)
        ++(UniUtil::CheckRate(rate) ? special_num : big ? shell_num : gun_num);
    IconList done;
    const auto add = [&](const auto& icon) {
        if (icon) done.push_back(icon);
    };
    for (; gun_num > 0 && !guns.empty(); --gun_num)
        add(board.ReplaceIconToKind(UniUtil::TakeRandom(guns), ATTACK, gun));
    // Draws from the guns that the loop before has left, so a shell can't replace a gun that was
    // just turned.
    for (; shell_num > 0 && !guns.empty(); --shell_num) add(board.ReplaceIconToShell(UniUtil::TakeRandom(guns), shell));
    for (; special_num > 0 && !others.empty(); --special_num)
        add(board.ReplaceIconToKind(UniUtil::TakeRandom(others), second, special));
    Replaced(done);
}

void SkillWords::Wings(int charge) {
    // Luck exchanges one energy panel for a gun, or for a shell against a big boss. At charge 4 in
    // an ordinary battle, luck gives 3 guns and 1 energy, otherwise it is 2 and 2. Charge 3 gives
    // 2 guns and 1 energy without a roll.
    const bool lucky = charge >= (big ? 5 : 4) && UniUtil::CheckRate(big ? 30 : 50);
    const int energy = charge < (big ? 5 : 4) || lucky ? 1 : 2;
    if (big) Turn(ATTACK, ATTACK, 1 + lucky, {}, GUN::CAMP_DUFFBULK);
    Turn(ATTACK, ATTACK, big ? std::min(charge - 2, 2) : charge - 2 + lucky + (charge == 3), FX::CAMP_DUFFBULK);
    Turn(ENERGY, ENERGY, energy, FX::KERBALA_ENERGY);
    seen |= !changed.empty();
}

}  // namespace zel
