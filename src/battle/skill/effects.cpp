/*
 * Carries out one agent's skill in a battle. ExecPlSkill builds a SkillEffects for a single call,
 * and Do runs the first row of effects.inc whose ids match; when none does, Great takes a strength
 * from ex_skills.inc, deals the blow with Release and then runs the follow-up in after. Blows go
 * over the enemies in m_ReqFlushComboList, conditions over the enemies on the board, and both
 * leave what is to be shown in the icons' results and in `shown`. A blow clears those results
 * before it fills them, so a row has to strike first and add conditions or hit counts afterwards.
 */
#include "app/util/random.h"
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/setup.h"
#include "battle/agent/stocks.h"
#include "battle/agent/terms.h"
#include "battle/records/enemy_traits.h"
#include "battle/skill/skills.h"
#include "data/defs/enums/agent.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleSkillComputer)

using KIND = BTL_ICON_KIND;

// The words of effects.inc and ex_skills.inc.
struct SkillEffects {
    using MAP = BTL_MAP_STATUS;
    using LINE = BTL_MAP_LINE_STATUS;
    using RECT = BTL_MAP_RECT_STATUS;
    using Result = BattleIconComputeResult;
    using Change = std::function<void(Enemy&)>;
    using Damage = std::function<int(const EnemyParam&, Result&)>;
    static constexpr KIND ATTACK = KIND::ATTACK, ENERGY = KIND::ENERGY, REPAIR = KIND::REPAIR, HERB = KIND::HERB;
    // What spares an enemy a condition: it is immune to poisons, to anything that weakens, or a boss.
    enum GUARD { BIO, DEBUFF, NO_BOSS };
    // Afflict treats the big boss apart from the enemies on panels, and reaches it only when
    // BIG_BOSS is asked for.
    enum REACH { BOARD, BIG_BOSS };

    // These three stay first and in this order, because ExecPlSkill fills them by position in
    // braces. The members below are derived from them from top to bottom, so `map` has to come
    // after `board`, for example.
    BattleSkillComputer& computer;
    // A reference, not a share in ownership: the caller's pointer has to outlive this object,
    // which it does within ExecPlSkill.
    const Ptr<PlayerParam>& agent;
    const SKILL_ID id;
    PlayerParam& pl = *agent;
    BattleIconManager& board = *computer.m_IconManager;
    BattleGridMap& map = *board.m_GridMap;
    EnemyManager& enemies = *computer.m_EmManager;
    BattleSetting& setting = *computer.m_BtlSetting;
    BattlePerformParam& shown = computer.PfParam();
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();
    // Read once when the object is built, so a change of the passive during the skill doesn't
    // count for this use.
    const int more = pl._passive_happou_barrier_add_dur;  // of every barrier
    // Deal sets it. Afflict then leaves the icons' results alone, so that a condition after a blow
    // doesn't wipe the damage still to be shown.
    bool struck = false;                                  // results of a blow are to be shown

    void Do();
    void Great();

  private:
    template <class T>
    static T At(const List<T>& by_level, int level) {  // the last one from there on
        // With three entries, level 7 gives the entry at 2 and level -1 the one at 0. The list
        // mustn't be empty, since index 0 is asked for even then.
        return by_level.at(static_cast<std::size_t>(std::clamp(level, 0, std::max(by_level.Count() - 1, 0))));
    }
    // Both ends can come up: Range leaves out its upper bound, hence the 1 added here.
    static int Between(int min, int max) { return Random::Range(min, max + 1); }
    static int Down(float value) { return static_cast<int>(std::floor(value)); }
    template <class Do>
    void party(bool dead_too, const Do& act) const {
        for (const Ptr<PlayerParam>& member : setting.m_MemberPlParams)
            if (dead_too || !member->IsDie()) act(*member);
    }
    void Attack() { shown._IsAttackToEnemy = true; }

    // ---- Blows --------------------------------------------------------------------------------------------------

    // The condition, if the enemy takes it; true when there is something to show.
    bool change(Enemy& em, Result& result, GUARD guard, const Change& act, const Ref<BattleIcon>& icon) {
        // For NO_BOSS the dice come first, and for those who aren't bosses alone: a failed roll
        // shows as a miss. A boss skips the roll and is reported as unaffected just below.
        if (guard == NO_BOSS && !em.IsBoss() && !UniUtil::CheckRate(battle.KaijuuShokuEffectRate)) {
            result._IsPlAtkMiss = true;
            return true;
        }
        if (guard == DEBUFF ? em.IsAntiDebuff() : guard == NO_BOSS && em.IsBoss()) {
            result._IsPlAtkEffectInvalided = true;
            return true;
        }
        // Tested whatever the guard is. Such an enemy gives false, so Afflict and Lure don't list
        // it, while a miss or an enemy the condition can't touch gives true and is shown as such.
        if (em.IsAntiBio()) return false;
        constexpr int kConditions = static_cast<int>(ENEMY_CONDITION::MAX_NUM);
        // The state before `act` is kept because `act` may set anything. Comparing it afterwards
        // finds what is really new: an enemy already in darkness that is darkened again gets no
        // new entry.
        std::array<bool, kConditions> before;
        for (int i = 0; i < kConditions; ++i) before.at(i) = em.IsConditionCheck(ENEMY_CONDITION{i});
        act(em);
        // Without an icon nothing is listed, as there is no panel to show it on. This is how the
        // big boss comes in from Afflict.
        for (int i = 0; icon && i < kConditions; ++i) {
            if (before.at(i) || !em.IsConditionCheck(ENEMY_CONDITION{i})) continue;
            shown._EmAffectedStatus.push_back({icon, ENEMY_CONDITION{i}});
            shown._EmAffectedStatus.back().is_hit = true;
        }
        return true;
    }

    // Every enemy of the request takes what `damage` says, and survivors a condition.
    void Deal(const Damage& damage, GUARD guard = BIO, const Change& act = {}, float chance = 1) {
        // The totals are opened before the first enemy and closed by setComputePlResult after the
        // last, so the rewards of the fallen in between count as one blow.
        computer.beginTotals();
        for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
            if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
            Enemy& em = *icon->m_Enemy;
            Result& result = *icon->m_ComputeResult;
            // Cleared before `damage` is called, because the damage functions write to the result
            // themselves, such as the number of hits or that the enemy is immune.
            result.Clear();
            icon->m_AllComputeResults.clear();
            computer.m_HitEmList.push_back(icon->m_Enemy);
            // The damage is worked out before the hit points are noted and taken away, so shares
            // of the rest are reckoned from what the enemy had before this blow.
            const int dmg = damage(em.Param(), result);
            result._EmHpBefore = em.Param()._hp;
            em.ReceiveDamage(dmg);
            result._EmDmg = dmg;
            if (em.IsDie()) {
                computer.EnemyGetResult(em, result);
                computer.m_FlushFinalList->push_back(icon);
            } else if (act && (chance >= 1 || UniUtil::CheckRate(chance * 100))) {
                change(em, result, guard, act, icon);
            }
        }
        computer.setComputePlResult();
        Attack();
        struck = true;
    }
    // Damage functions are handed the param, while calcDamageCut wants the enemy itself, so it is
    // looked up by the address of its param. A copy of the param wouldn't be found and its damage
    // would come back uncut. For those found, at least 1 goes into the cut.
    int cut(int dmg, const EnemyParam& em, Result& result) const {
        for (const Ptr<Enemy>& enemy : enemies.m_EmList)
            if (enemy->_Param.get() == &em)
                return computer.calcDamageCut(pl, std::max(dmg, 1), *enemy, result, true, false, false);
        return dmg;
    }
    // The param has to be that of an enemy in m_EmList, and not a copy: the result of the search
    // is used without a test.
    Enemy& enemyOf(const EnemyParam& em) const {
        return **std::ranges::find_if(enemies.m_EmList, [&](const Ptr<Enemy>& e) { return e->_Param.get() == &em; });
    }

    // With its own attack and its guns, each so many times.
    int blow(const EnemyParam& param, Result& result, float base, float arms, const BattleAttackOption& option) const {
        const bool fixed = option._apply_fixed_dmg;
        if (fixed && EnemyDef::IsFixedDmgInvalid(param)) return 0;
        Enemy& em = enemyOf(param);
        // The rates reach calcFinalTotalPlAttack through the computer and not as arguments, so
        // they have to be set before the loop. They stay there afterwards, which is why each way
        // of attacking sets its own first.
        computer.m_FinalBaseAtkRate = base, computer.m_FinalArmsAtkRate = arms;
        int sum = 0;
        for (const BattleAttackParam& source : pl._attack_params)
            sum += computer.calcFinalTotalPlAttack(pl, GetAtk(pl, source, !fixed), ApplyAttackParam(option, source), em,
                                                   result);
        // Fixed damage passes by what guards the enemy and is at least 1. Other damage goes
        // through the cut, so even a sum of 0 goes in as 1.
        return fixed ? std::max(sum, 1) : cut(sum, param, result);
    }
    void Strike(float base, float arms, const BattleAttackOption& option, GUARD guard = BIO, const Change& act = {},
                float chance = 1) {
        Deal([&](const EnemyParam& em, Result& result) { return blow(em, result, base, arms, option); }, guard, act,
             chance);
    }
    // The number of hits is rolled anew for each enemy and multiplies its own attack, while the
    // guns count once. With 4 hits the rates are 4 and 1. In trance it is the maximum instead of
    // the roll.
    void Flurry() {  // of its own attack
        Deal([&](const EnemyParam& em, Result& result) {
            const int hits = Between(battle.HasaidanAttackNumMin, battle.HasaidanAttackNumMax);
            result._PlAtkMultiHit = pl.IsTrance() ? battle.HasaidanAttackNumMax : hits;
            return blow(em, result, static_cast<float>(result._PlAtkMultiHit), 1, battle.AttackOption_BaseAtkSkill);
        });
    }
    // The counterpart of Flurry: its own attack counts for 0 and the guns for as many times as
    // there are hits, at least once even if the setting allows 0.
    void Barrage() {  // of its guns
        Deal([&](const EnemyParam& em, Result& result) {
            result._PlAtkMultiHit = std::max(Between(battle.ReppuAttackNumMin, battle.ReppuAttackNumMax), 1);
            return blow(em, result, 0, static_cast<float>(result._PlAtkMultiHit), battle.AttackOption_Missile);
        });
    }
    // To be called after a blow, since Deal clears the results and the number with them.
    void Hits(int num) {
        for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) icon->m_ComputeResult->_PlAtkMultiHit = num;
    }
    // The store is emptied after the strike because it is the rate of the guns: with 5 in store
    // the guns count five times and 0 is left.
    void Empty(int& stock) {  // one shot of each gun for everything in store
        Strike(1, static_cast<float>(stock), battle.AttackOption_Missile);
        stock = 0;
    }
    float Crowd() const { return static_cast<float>(enemies.m_EmList.size()); }

    // Shares of an enemy's hit points. Some are immune to that.
    Damage Pelt(int min, int max, float percent) const {
        // Captured by value, because the function runs later, inside Deal, when the arguments of
        // Pelt are gone. With 3 hits of 2 percent each, CalcHPRate is asked for 6 percent at once.
        return [=](const EnemyParam& em, Result& result) {
            const int hits = Between(min, max);
            result._PlAtkMultiHit = hits;
            // The immune lose nothing, though their number of hits is still shown. Others lose at
            // least 1, even where the share comes to 0.
            return EnemyDef::IsPDmgInvalid(em, false) ? 0
                                                      : std::max(em.CalcHPRate(static_cast<float>(hits) * percent), 1);
        };
    }
    Damage Spit() const {
        return Pelt(battle.SpitFireAttackNumMin, battle.SpitFireAttackNumMax,
                    static_cast<float>(battle.SpitFireEmHPMulRate));
    }
    Damage OfAll(float share) const {
        return [=](const EnemyParam& em, Result& result) {
            // Marked as immune so that this can be shown. It is a different test from the one in
            // OfRest, which passes false and leaves no mark.
            result._IsPlAtkDamageInvalided = EnemyDef::IsPDmgInvalid(em, true);
            return result._IsPlAtkDamageInvalided ? 0 : Up(share * static_cast<float>(em._hp_max));
        };
    }
    Damage OfRest(float share) const {
        return [=](const EnemyParam& em, Result&) {
            return EnemyDef::IsPDmgInvalid(em, false) ? 0 : Up(share * static_cast<float>(em._hp));
        };
    }
    Damage Through(const Damage& damage) const {  // weakened by what guards the enemy
        return [=, this](const EnemyParam& em, Result& result) {
            const int dmg = damage(em, result);
            // A damage of 0 stands for an immune enemy and has to stay 0. The cut would otherwise
            // lift it to 1.
            return dmg > 0 ? cut(dmg, em, result) : 0;
        };
    }
    void Refuel(float base, float add) {
        const auto panels = static_cast<float>(computer.m_ReqFlushComboList.size());
        // The first panel gives `base` and each further one `add`, in units of _next_energy_num.
        // With base 1, add 0.5 and 4 panels that is 1 + 0.5 * 3 = 2.5 units.
        pl._energy_num += (base + add * (panels - 1)) * static_cast<float>(pl._next_energy_num);
    }

    // Some fall at once. Gives how many.
    int Slay(float percent, bool spare_strong = true, const Change& spared = {}) {
        computer.beginTotals();
        int fallen = 0;
        for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
            if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
            Enemy& em = *icon->m_Enemy;
            Result& result = *icon->m_ComputeResult;
            result.Clear();
            icon->m_AllComputeResults.clear();
            // Immunity is tested before the roll, so the strong don't use up a random number. With
            // spare_strong off, they are rolled for like the others.
            if ((spare_strong && EnemyDef::IsDeathInvalid(em.Param()._id, em.Param().GetEnemyType())) ||
                !UniUtil::CheckRate(percent)) {
                spared ? void(change(em, result, BIO, spared, icon)) : void(result._IsPlAtkMiss = true);
                continue;
            }
            computer.m_HitEmList.push_back(icon->m_Enemy);
            result._EmHpBefore = result._EmDmg = em.Param()._hp;
            result._IsEmDmgCritical = true;
            em.ReceiveDamage(em.Param()._hp);
            // Falling goes by way of damage as high as the hit points. Whoever still stands after
            // that brings no reward and isn't counted.
            if (!em.IsDie()) continue;
            computer.EnemyGetResult(em, result);
            computer.m_FlushFinalList->push_back(icon);
            ++fallen;
        }
        computer.setComputePlResult();
        Attack();
        return fallen;
    }
    void Reap(int& atk_up) {
        const int fallen = Slay(static_cast<float>(battle.PhotodisintegrationDeathRate));
        if (fallen == 0) return;
        // The bonus stops at 10, but the healing goes by the number who fell: from 8 with 4 fallen
        // the bonus becomes 10, and the healing is still four times the rate.
        atk_up = std::min(atk_up + fallen, 10);
        HealBoth(pl, static_cast<float>(fallen * battle.PhotodisintegrationHealRate));
    }

    void Echo(int fallen) {
        if (fallen == 0) return;
        pl._is_zankyo_empty = 0;
        // The number of the fallen is the step, so one strike can raise the level several times,
        // up to ZankyoMax.
        Step(pl._is_zankyo, skill.ZankyoMax, fallen);
    }
    void Scorch() {
        Deal([&](const EnemyParam& em, Result& result) {
            result._IsPlAtkDamageInvalided = EnemyDef::IsPDmgInvalid(em, true);
            // Two kinds of immunity are at work: the wider mark above stops the damage altogether,
            // while bosses and those immune to ordinary shares take the boss percentage instead.
            const bool strong = EnemyDef::IsBoss(em._id) || EnemyDef::IsPDmgInvalid(em, false);
            const int percent = strong ? skill.HunjinnotengaiBossDmgHpRate : skill.HunjinnotengaiDmgHpRate;
            return result._IsPlAtkDamageInvalided ? 0 : std::max(em.CalcHPRate(static_cast<float>(percent)), 1);
        });
    }

    // Enemies lose a share of their strength, but not their life.
    template <class Share>
    void Cut(const EnemyList& targets, const Share& share, bool critical = false) {
        shown._TempSkillApplyList.clear();
        for (const Ptr<Enemy>& em : targets) {
            Result& result = *em->_Icon->m_ComputeResult;
            result.Clear();
            em->_Icon->m_AllComputeResults.clear();
            EnemyParam& param = em->Param();
            if (!EnemyDef::IsPDmgInvalid(param, false))
                result._EmDmg = std::clamp(share(param, param._hp), 0, std::max(param._hp - 1, 0));
            em->ReceiveDamage(result._EmDmg);
            result._IsEmDmgCritical = critical;
            shown._TempSkillApplyList.push_back(em->_Icon);
        }
        board.SetIconListNeutral(false, shown._TempSkillApplyList);
        Attack();
    }
    void GravityBomb() {
        const EnemyList others = enemies.GetEmListWithoutBoss();
        // Bosses are preferred; one of the others is drawn only if there is no boss. With no enemy
        // at all nothing is done or shown.
        const EnemyList& targets = enemies.m_BossList.empty() ? others : enemies.m_BossList;
        if (targets.empty()) return;
        // The drawn enemy is kept in `shown` and taken from there for the cut, so the one that is
        // shown is the one that is hit.
        shown._GrabityBomb_TargetEm = UniUtil::GetRandom(targets);
        Cut({shown._GrabityBomb_TargetEm},
            [&](const EnemyParam&, int hp) { return hp - Up(battle.GravityBombEmHPMulRate * static_cast<float>(hp)); });
    }
    void Pay(int hp) {
        // A negative price would heal, so it becomes 0. The entry to be shown is added even then.
        hp = std::max(hp, 0);
        pl.SubHP(hp);
        TargetDmg& dmg = shown._PlOwnDmg.emplace_back();
        dmg.target = pl._frame, dmg.hp_dmg = hp;
    }
    // At least 1 hit point remains: with 10 left the price is no more than 9. At 0 the limit is
    // -1, which Pay turns into 0.
    void PayShare() { Pay(std::min(Up(battle.Lebecca_OwnDmgRate * static_cast<float>(pl._hp)), pl._hp - 1)); }

    // The panels go, and small enemies with them; only the panels count.
    void Clear() {
        const SO_IconGetScoreBaseParam& worth = battle.IconGetScoreBaseParam;
        // Indexed by the kind of the panel, so the order has to follow BTL_ICON_KIND. The fifth
        // kind earns no score.
        const int scores[] = {worth._score_atk, worth._score_energy, worth._score_repair, worth._score_herb, 0};
        computer.beginTotals();
        for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
            // Bosses keep their panel. Other enemies go with theirs without taking damage, so they
            // don't pass through EnemyGetResult here.
            if (icon->IsEnemy() && icon->m_Enemy && icon->m_Enemy->IsBoss()) continue;
            computer.m_TotalAddScore += scores[static_cast<std::size_t>(icon->m_Kind)];
            computer.m_FlushFinalList->push_back(icon);
            pl.AddKindGetStock(icon->m_Kind, 1);
        }
        computer.setComputePlResult();
        Attack();
    }

    // ---- Great skills -------------------------------------------------------------------------------------------

    struct Strength {
        // Factor on the attack, before _ex_skill_add_atk_rate is added in Release.
        float rate = 0;
        // Whether the sources in _attack_params are summed, guns included. If not, the base attack
        // is reckoned once, with the first source.
        bool armed = false;
    };
    template <class T>
    static Strength Alone(T rate) {
        return {static_cast<float>(rate), false};
    }
    template <class T>
    static Strength Alone(const List<T>& rates, int level) {
        return Alone(At(rates, level));
    }
    template <class... Args>
    static Strength Armed(const Args&... args) {
        return {Alone(args...).rate, true};
    }
    // The rate goes by level in any case, but at level 0 the guns stay out of it.
    static Strength ArmedFrom1(const List<float>& rates, int level) { return {At(rates, level), level >= 1}; }
    Strength Eclipse() const {
        // At levels 1 to 3 the guns join in, each level with its own list; any other level strikes
        // alone. Within the list the place is _kokuanten_boost.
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
    std::optional<Strength> strength() const;
    void after();

    // Skills of this kind have boosts of their own.
    float boost(const PlayerParam& from) const {
        // The bonuses are added to one another, not multiplied: a rate of 1.5 with 0.5 from the
        // candy and 1 for the single use gives 3.
        float mul = from._ex_skill_dmg_mul_rate;
        if (from.IsYellowCandy()) mul += At(battle.YellowCandyExDmgMulRate, from._yellow_candy_level);
        return from.IsOnceExSkillUp() ? mul + from._once_ex_skill_up_dmg_mul_rate : mul;
    }
    int onStage(int dmg) const {
        return computer.m_StageSpEnvList.Contains(STAGE_SP_ENV::SP_3)
                   ? Up(battle.SpEnv_NimbrelBurstMulRate * static_cast<float>(dmg))
                   : dmg;
    }
    void Release(Strength given) {
        const BattleAttackOption& option = battle.AttackOption_ExSkill;
        const float rate = given.rate + pl._ex_skill_add_atk_rate;
        // Without guns the rate goes into the attack before the reckoning and is rounded down: 2.5
        // times 101 is 252. With guns it is applied to the finished sum further down.
        const int plain = Down(rate * static_cast<float>(GetBaseAtk(pl, &option)));
        // Left empty for the other skills, and Deal then tries no condition on the survivors.
        Change condition;
        if (id == SKILL_ID::EX_21) condition = [&](Enemy& em) { em.SetDarkness(battle.DarknessAvailableTurnNum); };
        if (id == SKILL_ID::EX_23)
            condition = [&](Enemy& em) { em.SetPoison(battle.EnemyPoisonAvailableTurnNum, 0, 0); };
        Deal(
            [&](const EnemyParam& param, Result& result) {
                Enemy& em = enemyOf(param);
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
                // The order is fixed: the boost first, then what guards the enemy, then the stage.
                // Putting the boost after the cut would let it multiply what the guard has already
                // reduced.
                int dmg = onStage(cut(Up(boost(pl) * static_cast<float>(atk)), param, result));
                const bool deadly = id == SKILL_ID::EX_17 || id == SKILL_ID::EX_22;
                // The roll is made only if the blow wouldn't kill anyway and the enemy can be
                // killed like this. Death is dealt as damage equal to its hit points, so Deal
                // handles it like any other fall.
                if (deadly && dmg < param._hp && !EnemyDef::IsDeathInvalid(param._id, param.GetEnemyType()) &&
                    UniUtil::CheckRate(battle.VenomDeathRate)) {
                    dmg = param._hp;
                    result._IsEmDmgCritical = true;
                }
                return dmg;
            },
            id == SKILL_ID::EX_21 ? DEBUFF : BIO, condition);
        // Spent after the blow, because boost reads it again for each enemy struck.
        pl._is_once_ex_skill_up = 0;
    }

    // The whole party at once. What the last of them has counts for all.
    void Burst() {
        const BattleAttackOption& option = battle.AttackOption_ExSkill;
        const PlayerParam& last = *setting.m_MemberPlParams.back();
        float bonus = 1;
        // The dead add to the bonus as well: two members with 0.2 and 0.3 make it 1.5, even if one
        // has fallen. Only the living strike below.
        party(true, [&](const PlayerParam& m) {
            bonus += m._ex_nimbrel_burst_add_dmg_rate + (m.IsOnceExSkillUp() ? m._once_ex_skill_up_dmg_mul_rate : 0);
        });
        const float candy = last.IsYellowCandy() ? At(battle.YellowCandyExDmgMulRate, last._yellow_candy_level) + 1 : 1;
        computer.m_FinalArmsAtkRate = computer.m_FinalAddBaseAtkRate = 0, computer.m_FinalBaseAtkRate = 1;
        Deal([&](const EnemyParam& param, Result& result) {
            Enemy& em = enemyOf(param);
            int sum = 0;
            party(false, [&](const PlayerParam& m) {
                if (m.IsAdirium() || m.IsZombie()) return;
                sum += computer.calcFinalTotalPlAttack(
                    m, Up(battle.ChainBurst_AddBaseAtk * static_cast<float>(GetBaseAtk(m, &option))),
                    ApplyAttackParam(option, m._attack_params[0]), em, result);
            });
            // These three multiply one another, and the sum is made whole again after each step,
            // so changing their order can change the result.
            for (const float rate : {candy, setting.m_NimbrelBurstAddDmgRate + 1, bonus})
                sum = Up(rate * static_cast<float>(sum));
            return onStage(computer.calcDamageCut(last, std::max(sum, 1), em, result, true, false, false));
        });
        party(false, [&](PlayerParam& m) { Bloom(m); });
        party(true, [](PlayerParam& m) { m._is_once_ex_skill_up = 0; });
    }
    void Bloom(PlayerParam& m) const {
        // It lengthens a state that is already there and doesn't start one.
        if (m.IsPhalaenopsis()) m._is_phalaenopsis += battle.AkashicRecordsPhalaenopsisAddTurnNum;
    }

    // ---- Conditions ---------------------------------------------------------------------------------------------

    void Afflict(GUARD guard, const Change& act, REACH reach = BOARD) {
        shown._TempSkillApplyList.clear();
        for (const Ref<BattleIcon>& icon : board.GetIconList(KIND::ENEMY)) {
            if (!icon->m_Enemy || icon->m_Enemy->IsDie()) continue;
            if (!struck) icon->m_ComputeResult->Clear();
            if (!icon->IsFreeze() && change(*icon->m_Enemy, *icon->m_ComputeResult, guard, act, icon))
                shown._TempSkillApplyList.push_back(icon);
        }
        board.SetIconListNeutral(false, shown._TempSkillApplyList);
        if (reach != BIG_BOSS || !enemies.IsExistBigBoss()) return;
        // The big boss gets a result of its own that is thrown away afterwards, and only whether
        // it was unaffected is passed on. A miss isn't reported for it.
        Result result;
        shown._IsBigBossTargetSkill = true;
        change(*enemies.m_BigBoss, result, guard, act, nullptr);
        shown._IsBigBossEffectInvalided = result._IsPlAtkEffectInvalided;
    }
    void Weaken(int turn, float atk_rate, float dmg_rate) {
        Afflict(
            DEBUFF, [=](Enemy& em) { em.SetBreak(turn, atk_rate), em.SetDefBreak(turn, dmg_rate); }, BIG_BOSS);
        Attack();
    }
    void Smoke(int turn) {
        Afflict(
            DEBUFF,
            [=, this](Enemy& em) {
                // The big boss isn't darkened, only weakened.
                if (!em.IsBigBoss()) em.SetDarkness(turn);
                em.SetBreak(turn, battle.SmokeBomEmBreakAtkMulRate);
            },
            BIG_BOSS);
        Attack();
    }
    void Shorten(REACH reach) {  // those who have just come
        Afflict(
            BIO,
            [&](Enemy& em) {
                // The big boss is shortened each time; others only if they have just come and
                // aren't short yet. Taking the mark away below keeps later calls from treating
                // them as newcomers again.
                if (em.IsBigBoss() || (em.IsAppearApply() && !em.IsShort()))
                    em.SetShort(skill.MamorubekimonoShortTurnNum);
                em.SetAppearApply(false);
            },
            reach);
        pl._is_koku_yasha_active = true;
    }
    void Either(void (Enemy::*one)(int), void (Enemy::*other)(int), int turn) {  // … likewise
        Afflict(BIO, [=](Enemy& em) {
            if (em.IsAppearApply()) (em.*(UniUtil::CheckRate(50) ? one : other))(turn);
        });
    }
    void FourWinds() {  // one each for four enemies; a few get any
        static constexpr void (Enemy::*kWinds[])(int) = {&Enemy::SetEnten, &Enemy::SetHyoga, &Enemy::SetKyofu,
                                                         &Enemy::SetRaigo};
        const int turns[] = {battle.HyogaEntenShotTurnNum, battle.HyogaEntenShotTurnNum, battle.KyofuShotTurnNum,
                             battle.RaigoShotTurnNum};
        // From four enemies on, the place in the shuffled list decides: with six, place 2 gets
        // SetKyofu and places 4 and 5 get nothing. With up to three, each rolls for itself, so the
        // same wind can come twice.
        const bool many = enemies.m_EmList.size() > 3;
        const std::vector<Ptr<Enemy>> chosen = many ? UniUtil::Shuffle<Ptr<Enemy>>(enemies.m_EmList) : enemies.m_EmList;
        Afflict(BIO, [&](Enemy& em) {
            const auto at = std::ranges::find_if(chosen, [&](const Ptr<Enemy>& one) { return one.get() == &em; });
            const auto i = many ? static_cast<int>(at - chosen.begin()) : Random::Range(0, 4);
            if (i < 4) (em.*kWinds[i])(turns[i]);
        });
    }
    int BindNet() const { return Between(battle.BindNetAvailableNumMin, battle.BindNetAvailableNumMax); }
    void Delay(const EnemyList& targets, int turn) {
        shown._TempSkillApplyList.clear();
        for (const Ptr<Enemy>& em : targets) {
            // Added straight to the param without asking for any immunity, unlike what goes
            // through `change`.
            em->Param()._rest_atk_turn += turn;
            shown._TempSkillApplyList.push_back(em->_Icon);
        }
        board.SetIconListNeutral(false, shown._TempSkillApplyList);
    }

    // ---- Panels -------------------------------------------------------------------------------------------------

    void Dope() {
        // The herb panels are gathered just to be shown; the state itself is on the agent. Load
        // marks the panels instead.
        shown._TempSkillApplyList = board.GetIconList(HERB);
        pl.SetDoping(true);
    }
    void Load(std::initializer_list<KIND> kinds, BTL_ICON_DOPING with) {
        shown._TempSkillApplyList.clear();
        for (const KIND kind : kinds)
            for (const Ref<BattleIcon>& icon : board.GetIconList(kind)) {
                icon->SetDoping(true, with);
                shown._TempSkillApplyList.push_back(icon);
            }
        board.SetIconListNeutral(false, shown._TempSkillApplyList);
    }
    void Lure(KIND from, int num, const Change& act = {}) {
        shown._ReplacedIconList.clear();
        while (num-- > 0) {
            // May give no panel, and the try is used up all the same. With a condition, an enemy
            // that it leaves cold stands on the board but isn't listed.
            const Ref<BattleIcon> icon = board.ReplaceRandomToEnemy(from, ENEMY_POP_TYPE::NORMAL);
            if (icon && (!act || (icon->m_Enemy && change(*icon->m_Enemy, *icon->m_ComputeResult, BIO, act, icon))))
                shown._ReplacedIconList.push_back(icon);
        }
    }
    // Hearts become guns of the agent's own. Gives the new ones.
    IconList arm(int num, BTL_ICON_EFFECT effect) {
        // With nothing to place the board isn't asked at all, and the skill counts as failed just
        // as when the board refuses. The list of new panels is read only after a success.
        computer.m_IsPlSkillBlockCheckFailed =
            num <= 0 || !board.ReplaceIconListWithBlockCheck(HERB, ATTACK, false, num, num, effect, {}, true);
        if (computer.m_IsPlSkillBlockCheckFailed) return {};
        board.SetIconListNeutral(false, *board.m_ReplacedIconList);
        return *board.m_ReplacedIconList;
    }
    void FullCharge() {
        // No more than the hearts that can be replaced and the room left: with a maximum of 6, 4
        // loaded and 5 hearts, it is 2. The count then rises by one for each new panel.
        const int num = std::min(board.GetReplaceValidIconNum(HERB), pl._steel_shell_max - pl._is_steel_shell);
        for (const Ref<BattleIcon>& icon : arm(num, BTL_ICON_EFFECT::ORIGINAL_HEATHER)) {
            icon->m_AgentSetId = setting.GetSetId(agent);
            ++pl._is_steel_shell;
        }
    }
    void Bombs(int& stock, BTL_ICON_EFFECT effect) {
        // The stock is handed over as a value, so lowering it in the loop doesn't change how many
        // were asked for. What couldn't be placed stays in store.
        for (const Ref<BattleIcon>& icon : arm(stock, effect)) {
            if (setting.m_IsBigBossStage) icon->m_GunType = BTL_ICON_GUN_TYPE::QUAD_1234;
            --stock;
        }
    }
    // Takes traps off panels, cells and rectangles; each kind is as likely as the others.
    void Purge(int num) {
        // A new list instead of clearing the old one, so whoever still holds that one keeps its
        // contents.
        board.m_ReplacedIconList = Make<IconList>();
        const auto shows = [&](const Ref<BattleIcon>& icon) {
            if (icon && !board.m_ReplacedIconList->Contains(icon)) board.m_ReplacedIconList->push_back(icon);
        };
        const auto count = [](List<int>& counts, auto status) -> int& {
            const auto i = static_cast<std::size_t>(status);
            // The list grows when a kind is destroyed for the first time. The reference it gives
            // is good only until the list grows again.
            if (i >= counts.size()) counts.resize(i + 1);
            return ++counts[i];
        };
        IconList panels = board.GetTrapIconList();
        List<BattleMapInfo*> cells = map.GetTrapMapAbnormalList(), corners = map.GetTrapRectAbnormalList();
        while (num-- > 0 && !(panels.empty() && cells.empty() && corners.empty())) {
            // The kind is drawn first and the trap second: with ten panels and one cell it is half
            // and half, not ten to one. An empty kind weighs 0 and so isn't drawn.
            const List<int> weights{panels.empty() ? 0 : 100, cells.empty() ? 0 : 100, corners.empty() ? 0 : 100};
            const int kind = UniUtil::DevideRandom(weights);
            if (kind == 0) {
                const Ref<BattleIcon> icon = UniUtil::TakeRandom(panels);
                count(setting.m_AppliedTrapIconTypeDestroy, icon->m_Status);
                icon->ApplyStatus(BTL_ICON_STATUS::NORMAL, false);
                shows(icon);
            } else if (kind == 1) {
                BattleMapInfo& cell = *UniUtil::TakeRandom(cells);
                int& destroyed = count(setting.m_AppliedTrapMapTypeDestroy, cell.m_Status);
                if (cell.m_Status == MAP::DUST) destroyed = 100;  // it doesn't come back
                cell.m_Status = MAP::NORMAL;
                shows(cell.m_Icon);
            } else {
                BattleMapInfo& corner = *UniUtil::TakeRandom(corners);
                count(setting.m_AppliedTrapRectTypeDestroy, corner.m_RectStatus);
                // A rectangle is shown by the panel in its middle: from row 1 with a RectChildRow
                // of 2 that is row 2. It has to be read before ResetRectChange, as the corner is a
                // cell of the map itself.
                shows(map.GetIcon(corner.m_Row + corner.m_RectChildRow / 2, corner.m_Col + corner.m_RectChildCol / 2));
                map.ResetRectChange(corner.m_Row, corner.m_Col);
            }
        }
        setting.m_ResetTrapDestroyRestTurn = battle.TrapDestroyRestTurn;
    }

    // ---- The ground ---------------------------------------------------------------------------------------------

    void Cells(MAP status, int num, int kinds = 1) {
        List<BattleMapInfo*> free;
        for (auto& row : map.m_MapInfos)
            for (BattleMapInfo& cell : row)
                if (cell.m_Status == MAP::NORMAL) free.push_back(&cell);
        // A cell is taken out of the list when drawn, so none is used twice, and it ends early
        // when no normal ones are left. With kinds = 2 the cells alternate between `status` and
        // the value after it, which therefore has to exist.
        for (int placed = 0; placed < num && !free.empty(); ++placed)
            UniUtil::TakeRandom(free)->m_Status = MAP{static_cast<int>(status) + placed % kinds};
    }
    void InTurns(MAP status, int num) { Cells(status, num, 2); }  // and the next one
    void Rows(LINE status, int num) {
        // Leaves room for `num` rows below the first: with 6 rows and num 2 it starts at 0 to 4.
        // If more rows are asked for than there are, it starts at 0 and takes them all.
        const int first = Random::Range(0, std::max(map.RowNum() + 1 - num, 1));
        for (int row = first; row < std::min(first + num, map.RowNum()); ++row)
            map.m_MapRows.at(static_cast<std::size_t>(row)).m_Status = status;
    }
    void Block(RECT status, int more_cells, int num) {
        // Places are guessed, so on a crowded board the attempts can run out and fewer than `num`
        // are set. With 6 rows and more_cells 1 the corner lies in rows 0 to 4, which keeps one
        // row free beneath it.
        constexpr int kAttempts = 50, kForGood = 999;
        for (int attempt = 0, placed = 0; attempt < kAttempts && placed < num; ++attempt) {
            const int row = Random::Range(0, map.RowNum() - more_cells),
                      col = Random::Range(0, map.ColNum() - more_cells);
            if (!map.ValidRectChange(row, col, more_cells, more_cells)) continue;
            map.SetRectChange(row, col, more_cells, more_cells, status, kForGood);
            ++placed;
        }
        Rearm();
    }
    void Rearm() {  // enemies can step into it
        for (const Ptr<Enemy>& em : enemies.m_EmList) em->SetTrapApply(false);
    }

    // ---- The party ----------------------------------------------------------------------------------------------

    void Restore(PlayerParam& m, float percent) { m.AddDUR(m.CalcDURRate(percent)), m.RepairBreak(); }
    void Restore(float percent) { Restore(pl, percent); }
    template <class Hp, class Dur>
    void Heal(PlayerParam& m, Hp hp_percent, Dur dur_percent) {
        // What is shown is the amount asked for, not what was gained. Armour is touched only if
        // its share is above 0, so healing hit points alone doesn't mend broken armour.
        TargetHeal heal(m._frame);
        heal.hp_heal = m.CalcHPRate(static_cast<float>(hp_percent));
        heal.dur_heal = m.CalcDURRate(static_cast<float>(dur_percent));
        m.AddHP(heal.hp_heal);
        if (heal.dur_heal > 0) m.AddDUR(heal.dur_heal), m.RepairBreak();
        shown._PlHealList.push_back(heal);
    }
    template <class Rate>
    void HealBoth(PlayerParam& m, Rate percent) {
        Heal(m, percent, percent);
    }
    // For every panel that has become another.
    void HealByPanels(KIND kind) {
        const bool tag = setting.IsBattleModeTag(), repair = kind == REPAIR;
        const agent_master_tblRow& row = AgentDef::GetAgent(pl._agent_id);
        // The percentage for a single panel. Outside tag mode a recovery value of 5 gives 10; in
        // tag mode the agent's own base takes part.
        const float rate = repair ? static_cast<float>(pl._recover_repair) * (tag ? row._repair_base * 1.5f : 2)
                                  : static_cast<float>(pl._recover_herb) * (tag ? row._herb_base * 1.5f : 2);
        // Kept to show the real gain at the end, since the loop adds in many small steps.
        const int hp = pl._hp, durability = pl._durability;
        for (int i = 0; i < board.m_ReplacedIconList->Count(); ++i) {
            if (!repair)
                pl.AddHP(pl.CalcHPRate(rate));
            else if (pl._is_armor_break)
                pl._repair_num += computer.m_RepairAddNum * (tag ? 1.5f : 2);
            else
                pl.AddDUR(pl.CalcDURRate(rate));
        }
        if (!repair && pl.IsPoison()) pl._is_poison = 0, computer.m_heal_poison = true;
        shown._TotalAddHp = pl._hp - hp, shown._TotalAddDur = pl._durability - durability;
    }
    void Unite(PlayerParam& m) {
        // Has to be asked before the healing, which brings the dead back and would hide the
        // difference.
        const bool risen = m.IsDie();
        HealBoth(m, 100);
        if (risen) {
            ResetCondition(m), DivineReset(m);
            // ResetCondition has just run, so the silence is put back on whoever rises, provided
            // the boss is there and another living member is still under it.
            const bool silenced = enemies.IsExistBoss(ENEMY_ID::SILENT, ENEMY_ID::PROSILENT) &&
                                  std::ranges::any_of(setting.m_MemberPlParams, [&](const Ptr<PlayerParam>& other) {
                                      return other.get() != &m && !other->IsDie() && other->IsSkillDisable();
                                  });
            if (silenced) m.SetSkillDisableFromSilent(true);
            return;
        }
        m._divine_bressing_rate = 100;
        // The full rate is set in any case, but a blessing that already runs or was checked before
        // isn't started again.
        if (m._is_divine_bressing >= 1 || m._first_check_divine_bressing) return;
        m._is_divine_bressing = 1;
        m._divine_bressing_heal_rate = battle.DivineBressingHealHpRate;
    }
    void Generate() {
        pl.SubStomach(static_cast<float>(battle.GeneratorSubStomach));
        // The amounts are kept in `shown` and used from there, so what is seen and what is given
        // agree. For energy, a rate of 50 with 30 needed for the next gives 15.
        shown._Generator_RecoverHP =
            Up(static_cast<float>(battle.GeneratorRecoverHPRate) / 100 * static_cast<float>(pl._hp_max));
        shown._Generator_AddEnergyNum =
            Up(static_cast<float>(battle.GeneratorAddEnergyNumRate) / 100 * static_cast<float>(pl._next_energy_num));
        pl.AddHP(shown._Generator_RecoverHP);
        pl._energy_num += static_cast<float>(shown._Generator_AddEnergyNum);
    }
    // All skills but the one that does it rest less.
    void Recharge(PlayerParam& m, SKILL_ID own, int turns) {
        for (std::size_t i = 0; i < m._skills.size(); ++i)
            if (m._skills[i] > 0 && (&m != &pl || SKILL_ID{m._skills[i]} != own))
                m._skill_rest_turns[i] = std::max(m._skill_rest_turns[i] - turns, 0);
    }
    PlayerParam& Chosen() {
        // A negative frame means nobody was picked, and the next buddy stands in. The choice is
        // also written to `shown`, so call this once where the target is needed.
        const int frame = computer.m_InvokeSkillTargetFrame;
        const Ptr<PlayerParam> target =
            frame < 0 ? setting.GetNextBuddyPlParam() : setting.m_MemberPlParams.at(static_cast<std::size_t>(frame));
        shown._PlSkillTargetFrame = target->_frame;
        return *target;
    }
    void Counter(COUNTER_TYPE type, int turn, float base = 1, float arms = 1) {
        SetCounter(pl, turn, type, base, arms);
    }
    void Answer() { pl._counter_base_atk_rate = pl._counter_arms_atk_rate = 1; }
    void Barrier(PlayerParam& m, int& state, int durability) {
        if (m.IsGuardForm() || durability <= 0) return;
        // Comes before the new values, so that whatever it does to the old barrier can't undo
        // them. Those in guard form and barriers of no strength don't get this far.
        m.SetBarrierBreak();
        m._happou_barrier = m._happou_barrier_max = durability;
        state = 1;
    }
    float IceWall(const PlayerParam& m) const {
        return static_cast<float>(In(m, AGENT_CAMP::WELLINGTON) ? skill.HyobakuKekkaiDurRate_MatchCamp
                                                                : skill.HyobakuKekkaiDurRate);
    }
    void CoverShield() {
        pl._is_repair_shield = skill.RepairShieldMax;
        pl.SetBarrierBreak();
        pl._happou_barrier = pl._happou_barrier_max = pl.CalcDURRate(static_cast<float>(skill.CoverBigShieldDurRate));
        pl._is_cover_big_shield = 1;
    }
    void Chant() { Step(pl._chant_level), pl._is_chant = 1, Shine(SKILL_TRANCE_COLOR::YELLOW); }
    // The shell takes the place of the two other protections, so they are ended here.
    void ProtectShell(int num) { pl._is_shell_protect = num, pl._is_anti_trap = pl._is_once_anti_bio = 0; }
    void SpendQuantum(int num) {
        // Asked first so that a value of 0 or below is left as it is; otherwise the floor of 0
        // would raise a negative one.
        if (pl._is_quantum_energy > 0) pl._is_quantum_energy = std::max(pl._is_quantum_energy - num, 0);
    }
    void ChargeQuantum() { Step(pl._is_quantum_energy, pl._quantum_energy_max, battle.QuantumEnergy_Charge); }

    // ---- States that grow ---------------------------------------------------------------------------------------

    static void Step(int& level, int most = 3, int by = 1) { level = std::min(level + by, most); }
    static void Fill(int& stock, int most) { stock = std::max(stock, most); }
    void Shine(SKILL_TRANCE_COLOR color) { pl._trance_color = color; }
    void Summon(int& state, int& level) {  // it falls with the armour and begins anew
        // Read before the state is set and the armour restored, since both would make it look as
        // if it were still standing. With armour left it goes 1, 2, 3 and stays there; without, it
        // is 1 again.
        const bool there = state >= 1 && pl._durability > 0;
        state = 1;
        level = there ? std::min(level + 1, 3) : 1;
        Restore(100);
    }
    void Share(int& to, int& from) {
        --pl._is_slug_control;
        // The two shares always add up to _is_slug: with 5 in all and 4 on one side, one more use
        // makes it 5 and 0, not 6.
        to = std::min(to + 2, pl._is_slug);
        from = pl._is_slug - to;
        Step(pl._is_handler_level, 5);
    }
    void BreakGods() {
        pl._is_god_breaker_mode = 1;
        // Searched from the top, so the highest step that can be paid for is taken and only that
        // one is paid. With steps of 10, 30 and 60 and a gauge of 45 it is step 2, and 15 is left.
        // If none is reached, the mode is on and the step stays as it was.
        for (int i = skill.CriticalStep.Count() - 1; i >= 0; --i) {
            const auto need = static_cast<float>(skill.CriticalStep[static_cast<std::size_t>(i)]);
            if (pl._is_critical_gauge < need) continue;
            pl._is_god_breaker_step = i + 1;
            pl._is_critical_gauge -= need;
            return;
        }
    }
    void Stance(int PlayerParam::*stance) {  // only one of the party holds it
        PlayerParam* target = &pl;
        if (setting.IsBattleModeTag())
            target = &Chosen();
        else
            shown._PlSkillTargetFrame = pl._frame;
        // Taken from everyone, the dead too, before it is given; the other way round the new
        // holder would lose it as well.
        party(true, [&](PlayerParam& m) { m.*stance = 0; });
        target->*stance = skill.TatakainoGokuiAvailableTurnNum;
        --pl._is_mario_ball;
    }
    void Order() {
        if (pl._current_order == 1)
            party(false, [&](PlayerParam& m) {
                m._is_order_attack = battle.DecisionOrderAttackAvailableTurnNum;
                // The order to attack ends these three states for each living member.
                m._is_eternal_eclipse_a = m._is_totsugeki = m._is_legio_rat_a = 0;
            });
        if (pl._current_order == 2)
            party(false, [&](PlayerParam& m) { m._is_order_defense = battle.DecisionOrderDefenseAvailableTurnNum; });
        // Goes to the agent alone, while the two orders above go to the living party. Any other
        // value changes nothing here.
        if (pl._current_order == 4) pl._is_order_backup = battle.DecisionOrderBackupAvailableTurnNum;
    }
};

// EACH is for the living and ALL for the dead as well; the body sees the member as `m`.
#define EACH(...) party(false, [&](PlayerParam& m) { __VA_ARGS__; })
#define ALL(...) party(true, [&](PlayerParam& m) { __VA_ARGS__; })
// Catches by reference, so it is meant for use within the call it is written in, as Deal and
// Afflict do. It mustn't be stored for later.
#define EM(...) [&](Enemy& em) { __VA_ARGS__; }
// The expression gives what the enemy loses, as Cut expects it.
#define EM_SHARE(...) [&](EnemyParam& em, int hp) { return (__VA_ARGS__); }

void SkillEffects::Do() {
    using enum SKILL_TRANCE_COLOR;
    using BTL_ICON_DOPING::NORMAL, BTL_ICON_DOPING::SHELL, BTL_ICON_DOPING::PARALYZE_SHELL,
        BTL_ICON_DOPING::SLEEP_SHELL;
    using COUNTER_TYPE::SLASH, COUNTER_TYPE::GUN, COUNTER_TYPE::EVA_SLASH;
// The ids bring their own brackets, which become those of SKILL_IDS. The double brackets make the
// rest one expression, so a row can chain several calls with commas. Each row returns, so an
// earlier one wins over a later one with the same id.
#define SKILL(ids, ...) \
    if (IS_SKILL(id, SKILL_IDS ids)) return void((__VA_ARGS__));
#include "battle/skill/effects.inc"
    // Reached only if no row above took the skill.
    Great();
}

std::optional<SkillEffects::Strength> SkillEffects::strength() const {
// The same rows are read twice: here STRIKE gives the strength and THEN is empty; in after it is
// the other way round. So both halves of a skill can stand together in one table.
#define STRIKE(ids, ...) \
    if (IS_SKILL(id, SKILL_IDS ids)) return __VA_ARGS__;
#define THEN(...)
#include "battle/skill/ex_skills.inc"
    return {};
}
void SkillEffects::after() {
    using BTL_ICON_DOPING::SHELL;
    using COUNTER_TYPE::GUN, COUNTER_TYPE::EVA_SLASH;
#define STRIKE(...)
#define THEN(ids, ...) \
    if (IS_SKILL(id, SKILL_IDS ids)) return void((__VA_ARGS__));
#include "battle/skill/ex_skills.inc"
}
void SkillEffects::Great() {
    const std::optional<Strength> given = strength();
    // Without a strength the skill isn't a great one, and neither the blow nor a THEN row takes
    // place.
    if (!given) return;
    Release(*given);
    // Comes after the blow, so what it gives the agent doesn't strengthen the blow itself.
    after();
}

void BattleSkillComputer::ExecPlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id) {
    SkillEffects{*this, agent, id}.Do();
}

}  // namespace zel
