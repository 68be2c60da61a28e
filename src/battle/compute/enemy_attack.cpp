// The enemies' ordinary attacks: on the leading agent, or on the party of a tag battle.
#include "app/util/random.h"
#include "battle/agent/checks.h"
#include "battle/agent/defence.h"
#include "battle/agent/terms.h"
#include "battle/compute/charges.h"
#include "battle/compute/computer.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_rules.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/battle_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"

namespace zel {

namespace {

// Being in such a state weakens enemy attacks in enemyAttack and adds to their chance to miss in
// enemyMisses. Both callers leave it out in tag battles.
bool HasField(const PlayerParam& pl) {
    return pl.IsPulseField() || pl.IsSuspicious() || pl.IsDroneLaunch() || pl.IsMekhaneField() || pl.IsGentsekkou() ||
           pl.IsPromenade() || pl.IsReiyouhuuzin();
}
// DoComputeEmAtk reads this once, before the first blow. attackLeader then files every blow that
// isn't countered as a miss, without rolling for it, and still marks the enemy for reflection.
bool EvadesAll(const PlayerParam& pl) {
    return pl.IsCounterEvaSlash() || pl.IsHakurou() || pl.IsBackShoot() || pl.IsThkRevenge() || pl.IsHermitage() ||
           pl.IsReturnShot();
}
// Marks attackers for reflection once their blow has got past evasion, the shell guard and
// feeding, even if protection then cancels the damage. Tag battles test just two of these states
// themselves.
bool StrikesBack(const PlayerParam& pl) {
    return pl.IsNarukami() || pl.IsGokuen() || pl.IsHouden() || pl.IsKamaitachi() || pl.IsDokuke() ||
           pl.IsKyokushihaku() || pl.IsComeon() || pl._is_koku_yasha_active;
}

// Some agents live on what certain enemies bring.
bool FeedsOn(const PlayerParam& pl, const Enemy& em) {
    // Bosses are ruled out whatever their traits, so a boss's blow goes on to the later steps of
    // attackLeader.
    constexpr AGENT_ID kDran{127}, kPince{185}, kYukino{164}, kTowa{196};
    const AGENT_ID id = pl._agent_id;
    return !em.IsBoss() &&
           ((em.IsMutant() && (id == kDran || id == kPince)) || (em.IsKuppuku() && (id == kYukino || id == kTowa)));
}

// The value to show is capped at the health that the enemy lacks, so it has to be worked out
// before AddHP changes _hp. With 900 of 1000 health and a blow of 300, it shows 100.
void Absorb(Enemy& em, int dmg, BattleIconComputeResult& result) {
    if (!EnemyDef::IsAbsorbHPWithAtk(em.Param().GetEnemyId())) return;
    result._RecoverVal_Spoiler = std::min(dmg, em.Param()._hp_max - em.Param()._hp);
    em.Param().AddHP(dmg);
}

}  // namespace

// The two Asura ids take their factor from the form they are in: 1.5 in form 1, otherwise 1. Other
// enemies get the attack part of their big boss power.
float BattleComputer::CheckEnemyAtkUp(const Enemy& boss) const {
    const ENEMY_ID id = boss.Param().GetEnemyId();
    if (id == ENEMY_ID::ASURA || id == ENEMY_ID::PROASURA) return boss.Param()._transform_no == 1 ? 1.5f : 1;
    return EnemyDef::GetBigBossPower(boss.Param()).attack;
}

float BattleComputer::colourRate(const EnemyParam& em, const PlayerParam& pl) const {
    return m_BtlSetting->m_IsMinorTypeMulRate
               ? BattleDef::GetEmAtkMinorWeakRate(em._type, pl._type, pl._advantage_dmgcut_add_rate, *m_BtlSetting)
               : BattleDef::GetEmAtkWeakRate(em._type, pl._type, pl._advantage_dmgcut_add_rate);
}

// `targets`: how many the boss of a tag battle hits; 0 in others.
int BattleComputer::enemyAttack(const Enemy& em, PlayerParam& pl, bool pierce, int targets) const {
    // The damage is a whole number that goes through Up again after each factor, so moving a step
    // can change the result even where the factors stay the same.
    const BattleCmnParam& battle = *Params::Battle();
    const EnemyParam& param = em.Param();
    // In tag battles the attack boosts below count for every enemy; elsewhere they count just for
    // a boss's attack that doesn't pierce.
    const bool boss = em.IsBoss(), tag = targets > 0, powered = tag || (boss && !pierce);
    int dmg = em.GetAtk();
    const auto times = [&](float rate) { dmg = Up(rate * static_cast<float>(dmg)); };
    // The fewer a boss is meant to hit, the harder it hits. An attack of 300 becomes 1200 on one
    // target, 600 on two, 400 on three (400.2 cut down) and stays 300 on more. The number is the
    // one the attack is meant for, even if fewer members are alive.
    if (tag && boss)
        dmg = targets == 1 ? dmg * 4 : targets == 2 ? dmg * 2 : targets == 3 ? static_cast<int>(dmg * 1.334) : dmg;

    // Kept in a variable because the stage attribute's share, at the end, has to divide it out
    // again.
    const float defence = GetDefMulRate(pl, param._type, &em);
    // A shield's rate comes before defence for a piercing attack and after it for an ordinary one.
    // Tag battles pass pierce as false and are barred from the second case, so there a shield
    // changes nothing here.
    if (pierce && em.IsShield()) times(battle.BossShield_AtkMulRate);
    times(defence);
    if (!tag && !pierce && boss && em.IsShield()) times(battle.BossShield_AtkMulRate);
    if (powered && (em.IsAtkup() || em.IsAccAtkup())) {
        const bool snatch = param.GetEnemyId() == ENEMY_ID::SNATCH || param.GetEnemyId() == ENEMY_ID::PROSNATCH;
        // The two boosts are added, not multiplied. With a rate of 1.5 and an _acc_atkup of 0.25
        // the factor is 1.75; with _acc_atkup alone it is 1 + 0.25.
        times((!em.IsAtkup() ? 1
               : snatch      ? battle.BossSnatchAtkupMulRate
                             : battle.BossAtkupMulRate) +
              (em.IsAccAtkup() ? param._acc_atkup : 0));
    }
    if (em.IsOneirosAtkup()) times(battle.OneirosBuffAtkupMulRate);
    if (!pierce) times(colourRate(param, pl));
    const bool field = !tag && HasField(pl);
    // Rates are passed as their distance from 1, so that reductions add up: two rates of 0.75 give
    // 1 - 0.25 - 0.25 = 0.5. Fear, Meihyo and Genwaku share one entry and so count once, however
    // many are active.
    if (em.IsConditionAtkBreak() || field)
        times(Sum(em.IsAtkBreak() ? param._break_mul_rate : 1,
                  {{em.IsFrostbite(), battle.EnemyFrostbiteAtkDownRate - 1},
                   {em.IsFear() || em.IsMeihyo() || (em.IsGenwaku() && !tag), battle.EnemyFearEmAtkDownRate - 1},
                   {field, battle.PulseFieldEmAtkMulRate - 1}}));
    if (m_StageTerrain == STAGE_TERRAIN::HIGH_WIND && !CheckAntiDebuffInvalid(pl, true))
        times(battle.TerrainDmgMulRate_HighWind);
    if (powered && EnemyDef::IsConditionAtkUp(param.GetEnemyId())) times(CheckEnemyAtkUp(em));
    // The stage attribute adds damage of its own, with the attribute's defence in place of the
    // usual one. At 500 damage, a defence of 0.5, a stage rate of 0.25 and an attribute factor of
    // 1, it is 500 / 0.5 * 0.25 = 250, or 125 for an agent with the advantage. A defence of 0 has
    // to be kept out, as it is the divisor.
    if (m_StageSpAttr != SP_ATTR::NONE && defence > 0) {
        const float more =
            static_cast<float>(dmg) / defence * Stage().SpAttrRate * GetAttrDefMulRate(pl, m_StageSpAttr, param._type);
        dmg += Up(IsAdvSpAttr(pl, m_StageSpAttr) ? more * 0.5f : more);
    }
    return dmg;
}

// Comeon is tested first, so even a confused enemy hits such an agent. Otherwise the chances add
// up in percent: evasion 10, a field rate of 0.75 (25) and darkness 20 make 55. Against a boss the
// agent's evasion drops out, but the field and the dimming still count.
bool BattleComputer::enemyMisses(const Enemy& em, const PlayerParam& pl) const {
    const BattleCmnParam& battle = *Params::Battle();
    if (pl.IsComeon()) return false;
    if (em.IsConfuse()) return true;
    const float field =
        !m_BtlSetting->IsBattleModeTag() && HasField(pl) ? std::floor((1 - battle.PulseFieldEmHitMulRate) * 100) : 0;
    const int dim =
        (em.IsDarkness() ? battle.DarknessDisableEmAtkRate : 0) + (em.IsKyofu() ? battle.KyofuDisableEmAtkRate : 0);
    const float rate = (em.IsBoss() ? 0 : GetEva(pl)) + field + static_cast<float>(dim);
    return UniUtil::CheckRate(rate);
}

// Runs after a blow whatever came of it, so even a miss wakes the agent and later enemies meet it
// awake. An enemy that is dead by then leaves both lists of extra boss actions.
void BattleComputer::afterAttack(const Ptr<Enemy>& em, PlayerParam& pl) {
    pl._is_sleep = 0;
    if (!em->IsDie()) return;
    m_EmManager->m_DoBossExt1List.Remove(em);
    m_EmManager->m_DoBossExt2List.Remove(em);
}

static void ForgetParries(const BattleSetting& battle) {
    for (const Ptr<PlayerParam>& member : battle.m_MemberPlParams) member->_perform_result.Clear();
}

// All that strikes the leading agent in one turn, and how the agent stood before it.
struct BattleComputer::Onslaught {
    // The lists and the count are references into the record that is shown, so attackLeader fills
    // that directly. The totals stay here until DoComputeEmAtk has put them through the guard.
    struct Side {
        EnemyList &acts, &missing;
        int& count;
        int total = 0, barrier = 0;
    };
    Side normal, piercing;
    // Fixed before the first blow, so they hold for the whole turn, unlike the counter, protection
    // and invisibility, which attackLeader looks up for each blow.
    bool evades, strikes_back, absorbs, has_armour;
    int evaded = 0, fed = 0, absorbed = 0;
};

// Takes one blow through its possible outcomes, and the first that fits ends it, so their order is
// the rule of precedence. The enemy lands in exactly one of the side's two lists. The agent's
// health isn't touched here; damage, food and absorbed blows are summed up for DoComputeEmAtk.
void BattleComputer::attackLeader(Onslaught& all, const Ptr<Enemy>& enemy, bool pierce) {
    const BattleCmnParam& battle = *Params::Battle();
    PlayerParam& pl = *m_PlParam;
    Enemy& em = *enemy;
    Onslaught::Side& side = pierce ? all.piercing : all.normal;
    BattleIconComputeResult& result = *em._Icon->m_ComputeResult;
    result.Clear();
    const bool counter = CheckCounter(pl, true), invisible = IsInvisibleEva(pl);
    const bool nullified = CheckProtect(pl, true) || counter || all.absorbs;
    // Needed even if nothing gets through, as feeding and absorption are measured by the full
    // blow.
    const int dmg = enemyAttack(em, pl, pierce, 0);
    // Counted before the outcome is known, so misses and cancelled blows are part of the count
    // handed to Guarded.
    ++side.count;
    // A counter stops both kinds of attack, a passive counter just those that don't pierce.
    if (counter || (!pierce && IsPassiveCounter(pl, true))) {
        AddTargetByReflectionList(pl, em._Icon);
        result._IsPlAtkDamageInvalided = true;
        return side.acts.push_back(enemy);
    }
    // A full evasion wins over protection and absorption. Without one, a blow that is cancelled
    // anyway isn't rolled for and can't count as a miss.
    if (all.evades || (!nullified && enemyMisses(em, pl))) {
        if (all.evades) AddTargetByReflectionList(pl, em._Icon);
        ++all.evaded;
        result._IsEmAtkMiss = true;
        return side.missing.push_back(enemy);
    }
    // Each blow stopped uses up one charge. Cancelled blows pass by, so that they don't waste one.
    if (!nullified && pl.IsShellGuard()) {
        --pl._is_shell_guard;
        result._IsEmAtkInvalid = true;
        return side.acts.push_back(enemy);
    }
    // Comes before the cancelling below, so a protected agent still feeds. At a heal rate of 50, a
    // blow of 500 adds 250 and does no harm.
    if (FeedsOn(pl, em)) {
        all.fed += Up(static_cast<float>(battle.KaijuuShokuHealRate) / 100 * static_cast<float>(dmg));
        return side.acts.push_back(enemy);
    }
    if (pl.IsRoom() && !m_TargetByRoomList.Contains(em._Icon)) m_TargetByRoomList.push_back(em._Icon);
    if (all.strikes_back) AddTargetByReflectionList(pl, em._Icon);
    if (nullified) {
        if (all.absorbs) all.absorbed += dmg;
        result._IsPlAtkDamageInvalided = true;
        return side.acts.push_back(enemy);
    }
    // Tested after the reflection and room lists were filled, so an enemy that strikes at an
    // invisible agent can still be answered.
    if (invisible) {
        ++all.evaded;
        result._IsPlAtkMiss = true;
        return side.missing.push_back(enemy);
    }
    // The boss heals by the full blow, before barrier and armour take their part.
    if (em.IsBoss()) Absorb(em, dmg, result);
    int through = calcPlayerDmgWithBarrierTag(pl, result, dmg);
    side.barrier += result._PlBarrierDmg;
    // Armour cuts what the barrier let through: 400 at a cut of 0.25 leaves 300. The durability
    // lost is worked out later, from the total.
    if (!pierce && through > 0 && all.has_armour) {
        ++PfParam()._TotalArmorProtectCnt;
        result._IsArmorProtect = true;
        const float cut = GetArmorDmgCutRate(pl, em.IsBigBoss(), em.Param()._type, em.Param().BigBossTypeMulti());
        through -= Up(cut * static_cast<float>(through));
    }
    side.total += through;
    side.acts.push_back(enemy);
    if (em.IsBoss() && side.total > 0) {
        ++m_BtlSetting->m_ActualParam._boss_damage_count;
        m_BtlSetting->m_ActualParam._pierce_count += pierce;
    }
}

// What an agent makes of blows that it took in, and of enemies that it lives on.
static void Recover(PlayerParam& pl, int absorbed, int fed, BattlePerformParam& shown) {
    shown._IsAbsorption |= absorbed + fed > 0;
    shown._TotalShuki = absorbed;
    if (absorbed > 0) {  // what its health doesn't take may go to its armour
        TargetHeal heal(pl._frame);
        // With 900 of 1000 health, 250 absorbed gives 100 to health and 150 to armour. Without
        // Skining, or with full armour, all of it is booked as health.
        const bool spills = pl.IsSkining() && !pl.IsFullDUR();
        heal.hp_heal = spills ? std::min(absorbed, pl.GetHPMax() - pl._hp) : absorbed;
        heal.dur_heal = absorbed - heal.hp_heal;
        pl.AddHP(heal.hp_heal), pl.AddDUR(heal.dur_heal);
        shown._PlShukiList.push_back(heal);
    }
    if (fed > 0) {
        TargetHeal heal(pl._frame);
        // Food goes to the armour, or to health while the armour is broken. The assignment inside
        // the call also records the amount for the entry shown.
        pl.IsArmorBreak() ? pl.AddHP(heal.hp_heal = fed) : pl.AddDUR(heal.dur_heal = fed);
        shown._PlShukiList.push_back(heal);
    }
}

// Normal blows are settled first, then piercing ones, then recovery. The agent's health is lowered
// once, at the very end, because the remaining values shown are worked out from the health before
// the loss.
void BattleComputer::DoComputeEmAtk() {
    BattlePerformParam& shown = PfParam();
    PlayerParam& pl = *m_PlParam;
    ResetReflection();
    ForgetParries(*m_BtlSetting);
    shown._RestPlDUR_BeforeEmAtk = pl._durability;
    m_EmNmlAtkList.clear(), m_EmPierceAtkList.clear(), m_EmNmlBossAtkList.clear();
    for (const Ptr<Enemy>& em : m_EmManager->m_DoAtkNmlList) {
        const bool pierces = EnemyDef::IsAtkPierce(em->Param().GetEnemyId());
        (pierces ? m_EmPierceAtkList : m_EmNmlAtkList).push_back(em);
        if (!pierces) m_EmNmlBossAtkList.push_back(em);
    }
    Onslaught all{.normal = {shown._EmNmlAtkActList, shown._EmNmlAtkMissList, shown._NmlAtkEmCnt},
                  .piercing = {shown._EmPierceAtkActList, shown._EmPierceMissList, shown._PierceAtkEmCnt},
                  .evades = EvadesAll(pl),
                  .strikes_back = StrikesBack(pl),
                  .absorbs = pl.IsShuki(),
                  .has_armour = pl.IsAbleArmorProtect()};

    Onslaught::Side& normal = all.normal;
    for (const Ptr<Enemy>& em : m_EmNmlAtkList) attackLeader(all, em, false), afterAttack(em, pl);
    // The guard works on the sum of the side, together with the number of blows, after the barrier
    // has taken its part of each.
    normal.total = Guarded(pl, normal.total, normal.count);
    shown._TotalPlBarrierDmgByEmNmlAtk = normal.barrier;
    shown._TotalPhysicalEmAtk = normal.total;
    // Armour wears by the total and not by single blows, so the result goes into a local record
    // instead of an enemy's icon. Of 500, armour that takes 200 leaves 300 for health.
    BattleIconComputeResult taken;
    const int hp_dmg = calcPlayerDmgWithDURTag(pl, taken, normal.total);
    shown._TotalArmorDmg = taken._PlDurDmg;
    shown._TotalPhysicalEmAtkDeducted = normal.total - hp_dmg;
    shown._TotalPlDmgByEmNmlAtk = hp_dmg;

    // Lances go through armour; only bosses carry them.
    Onslaught::Side& piercing = all.piercing;
    for (const Ptr<Enemy>& em : m_EmPierceAtkList) {
        // A piercing enemy that is no boss doesn't strike, yet afterAttack still wakes the agent.
        if (em->IsBoss()) attackLeader(all, em, true);
        afterAttack(em, pl);
    }
    piercing.total = Guarded(pl, piercing.total, piercing.count);
    shown._TotalPierceEmAtk = shown._TotalPlDmgByEmPierceAtk = piercing.total;
    shown._TotalPlBarrierDmgByEmPierceAtk = piercing.barrier;

    // Recovery has to come before the remaining health is worked out, so that what was healed this
    // turn counts against the damage.
    Recover(pl, all.absorbed, all.fed, shown);
    if (normal.count + piercing.count + all.evaded > 0) FillGauges(pl);
    shown._RestPlHP_AfterEmNmlAtk = std::max(pl.GetSumHP() - hp_dmg, 0);
    shown._RestPlHP_AfterEmPierceAtk = std::max(shown._RestPlHP_AfterEmNmlAtk - piercing.total, 0);
    shown._RestPlDUR_AfterEmAtk = pl.GetSumDUR();
    loseHP(pl, hp_dmg + piercing.total);
}

// ---- Tag battles ----------------------------------------------------------------------------------------------------

// Those who cover others come first, then those who draw attacks.
Ptr<PlayerParam> BattleComputer::targetPlParamEmAttack() const {
    // If anyone covers, the others can't be picked at all. The result is null if nobody lives, and
    // DoComputeEmAtkTag dereferences it at once, so it must not aim for a dead party.
    List<Ptr<PlayerParam>> living, covering;
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) {
        if (member->IsDie()) continue;
        living.push_back(member);
        if (member->IsCover() || member->_is_cover_big_shield > 0) covering.push_back(member);
    }
    const List<Ptr<PlayerParam>>& open = covering.empty() ? living : covering;
    if (open.empty()) return nullptr;
    List<int> weights;
    // The 100 keeps a member without hostility in the draw. Of two members with rates of 50 and 0,
    // the weights are 50 * 2 + 100 = 200 and 100.
    for (const Ptr<PlayerParam>& member : open) weights.push_back(GetHostilityRate(*member) * open.Count() + 100);
    return open[UniUtil::DevideRandom(weights)];
}

void BattleComputer::DoComputeEmAtkTag() {
    BattlePerformParam& shown = PfParam();
    const List<Ptr<PlayerParam>>& party = m_BtlSetting->m_MemberPlParams;
    ResetReflection();
    ForgetParries(*m_BtlSetting);
    m_EmNmlAtkList.clear(), m_EmPierceAtkList.clear(), m_EmNmlBossAtkList.clear();
    shown._AtkEmCnt = 0;
    // Leaves after the clearing above, so that no lists from an earlier turn remain.
    if (IsPlayerDie()) return;
    // One living member in this state is enough to have the enemies listed for it, whomever they
    // hit.
    const bool room =
        std::ranges::any_of(party, [](const Ptr<PlayerParam>& member) { return !member->IsDie() && member->IsRoom(); });

    // Everybody aims before anyone strikes.
    struct Aim {
        Ptr<Enemy> em;
        int targets;
        Ptr<PlayerParam> at;  // of a single target
        bool misses;
    };
    std::vector<Aim> aims;
    for (const Ptr<Enemy>& em : m_EmManager->m_DoAtkNmlList) {
        // Attacks on several targets keep misses at false: the roll is made just for a single
        // target, against that member's evasion.
        Aim aim{em, em->IsBoss() ? EnemyDef::IsAtkAll(em->Param().GetEnemyId()) : 1, nullptr, false};
        if (aim.targets == 1) aim.at = targetPlParamEmAttack(), aim.misses = enemyMisses(*em, *aim.at);
        aims.push_back(aim);
    }
    // How many blows the guard reckons with for a member: those aimed at it plus all attacks on
    // several targets. It relies on the list of aims being complete before the first blow.
    const auto aimed_at = [&](const Ptr<PlayerParam>& pl) {
        return static_cast<int>(
            std::ranges::count_if(aims, [&](const Aim& aim) { return aim.targets > 1 || aim.at == pl; }));
    };

    std::map<Ptr<PlayerParam>, int> sums;  // everyone who was attacked
    for (const Aim& aim : aims) {
        Enemy& em = *aim.em;
        em._Icon->m_AllComputeResults.clear();
        List<Ptr<PlayerParam>> targets;
        for (const Ptr<PlayerParam>& member : party)
            if (!member->IsDie() && targets.Count() < aim.targets) targets.push_back(member);
        // A single target replaces the first living member, whom the loop above has picked.
        if (aim.targets == 1) targets = {aim.at};
        for (const Ptr<PlayerParam>& target : targets) {
            PlayerParam& pl = *target;
            // An attack on several needs a result for each target; a single one uses the icon's
            // own and leaves the list empty.
            if (aim.targets > 1) em._Icon->m_AllComputeResults.push_back(Make<BattleIconComputeResult>());
            BattleIconComputeResult& result =
                aim.targets > 1 ? *em._Icon->m_AllComputeResults.back() : *em._Icon->m_ComputeResult;
            result.Clear();
            result._TargetPlNum = pl._frame;
            // Adding 0 creates the entry, so a member who took no damage still gets its gauges
            // filled at the end.
            sums[target] += 0;
            ++shown._AtkEmCnt;
            const bool protect = CheckProtect(pl, true), invisible = IsInvisibleEva(pl);
            if (CheckCounter(pl, true)) {
                AddTargetByReflectionList(pl, em._Icon);
                result._IsPlAtkDamageInvalided = true;
                shown._EmNmlAtkActList.push_back(aim.em);
                ++shown._NmlAtkEmCnt;
                shown._EmAtkActList.push_back(aim.em);
            } else if (aim.misses) {
                result._IsEmAtkMiss = true;
                shown._EmAtkMissList.push_back(aim.em);
            } else if (pl.IsShellGuard() && !protect && !invisible) {
                // As with the leading agent, a charge is spent only if neither protection nor
                // invisibility would stop the blow.
                --pl._is_shell_guard;
                result._IsEmAtkInvalid = true;
                shown._EmAtkActList.push_back(aim.em);
            } else {
                if (room && !m_TargetByRoomList.Contains(em._Icon)) m_TargetByRoomList.push_back(em._Icon);
                if (pl._is_koku_yasha_active || pl.IsComeon()) AddTargetByReflectionList(pl, em._Icon);
                result._IsPlAtkDamageInvalided = protect;
                result._IsPlAtkMiss = !protect && invisible;
                // Worked out even for a protected or invisible target, because Absorb and the boss
                // count below go by the full blow.
                const int full = enemyAttack(em, pl, false, aim.targets);
                if (!protect && !invisible) {
                    const bool armour = pl.IsAbleArmorProtect() && !EnemyDef::IsAtkPierce(em.Param().GetEnemyId());
                    // Here the guard comes before the barrier and works on each blow, not on a
                    // sum.
                    int dmg = calcPlayerDmgWithBarrierTag(pl, result, Guarded(pl, full, aimed_at(target)));
                    // Armour first cuts the blow, then its durability takes a share of the rest.
                    // Piercing enemies, and agents whose armour can't protect, skip both, and the
                    // whole blow goes to health.
                    if (dmg > 0 && armour) {
                        const float cut =
                            GetArmorDmgCutRate(pl, em.IsBigBoss(), em.Param()._type, em.Param().BigBossTypeMulti());
                        dmg = calcPlayerDmgWithDURTag(pl, result, dmg - Up(cut * static_cast<float>(dmg)));
                    }
                    result._PlHpDmg = std::max(dmg, 0);
                    sums[target] += result._PlHpDmg;
                }
                Absorb(em, full, result);
                shown._EmAtkActList.push_back(aim.em);
                m_BtlSetting->m_ActualParam._boss_damage_count += em.IsBoss() && full > 0;
            }
            afterAttack(aim.em, pl);
        }
    }
    // Health is lowered after all blows are settled, so damage from one enemy doesn't change whom
    // the next one finds alive. The map is sorted by pointer, hence the walk through the party.
    for (const Ptr<PlayerParam>& member : party) {  // in their order
        const auto sum = sums.find(member);
        if (sum == sums.end()) continue;
        FillGauges(*member);
        if (sum->second > 0) loseHP(*member, sum->second);
    }
}

}  // namespace zel
