/*
 * Resets and merges the records that hold what a step of the battle did. Sums of damage or healing
 * keep the target of the left side, add the amounts and join the flags, so results for different
 * targets must not be added together. The performance record is emptied by group: the mask of each
 * field decides which of the three clears reach it.
 */
#include "battle/records/step_results.h"

#include "battle/records/compute_result.h"
#include "data/defs/names/se_name.h"
#include "engine/record/foreach.h"

namespace zel {

void BattleIconComputeResult::Clear() {
    // Starting from a fresh object clears every field that isn't copied over below, so a new field
    // is cleared unless it is added here.
    BattleIconComputeResult empty;
    // Whoever computes these three decides how long they hold.
    empty._EmDurabilityDmg = _EmDurabilityDmg;
    empty._IsBigBossMapKonen = _IsBigBossMapKonen;
    empty._IsDeathInvalid = _IsDeathInvalid;
    *this = std::move(empty);
}

void BattleIconComputeResult::Add(const BattleIconComputeResult& hit) {
    using R = BattleIconComputeResult;
    // Both damages of the hit go into one total: 100 and a second 20 add 120.
    _EmDmg += hit._EmDmg + hit._SecondEmDmg;
    _EmDurabilityDmg += hit._EmDurabilityDmg;
    for (bool R::*const flag : {&R::_IsEmDmgCritical, &R::_IsEmDmgWeakness, &R::_IsPlAtkDamageCuted,
                                &R::_IsPlAtkDamageInvalided, &R::_IsPlAtkDamageHalf})
        this->*flag |= hit.*flag;
}

TargetDmg operator+(const TargetDmg& a, const TargetDmg& b) {
    TargetDmg sum = a;
    // A sum can have two causers, so neither is named.
    sum.pl_from = 0;
    for (int TargetDmg::*dmg : {&TargetDmg::hp_dmg, &TargetDmg::dur_dmg, &TargetDmg::barrier_dmg,
                                &TargetDmg::reflect_dmg, &TargetDmg::direct_reflect_dmg})
        sum.*dmg += b.*dmg;
    for (bool TargetDmg::*flag :
         {&TargetDmg::is_armor_protect,      &TargetDmg::is_armor_break,   &TargetDmg::is_barrier_protect,
          &TargetDmg::is_barrier_break,      &TargetDmg::is_protection,    &TargetDmg::is_miss,
          &TargetDmg::is_bio_invalid,        &TargetDmg::is_trap_invalid,  &TargetDmg::is_terrain_invalid,
          &TargetDmg::is_death_invalid,      &TargetDmg::is_flame_effect,  &TargetDmg::is_hell_flame_effect,
          &TargetDmg::is_acid_effect,        &TargetDmg::is_sludge_effect, &TargetDmg::is_uplift_effect,
          &TargetDmg::is_kyogeki_effect,     &TargetDmg::is_konen_effect,  &TargetDmg::is_spike_vine_effect,
          &TargetDmg::is_poison_vine_effect, &TargetDmg::is_crash_effect})
        sum.*flag |= b.*flag;
    return sum;
}

TargetHeal operator+(const TargetHeal& a, const TargetHeal& b) {
    TargetHeal sum = a;
    sum.hp_heal += b.hp_heal;
    sum.dur_heal += b.dur_heal;
    sum.shield_repair |= b.shield_repair;
    sum.detox |= b.detox;
    sum.revive |= b.revive;
    return sum;
}

namespace {
// These are bits, so one field can belong to several steps: PL_EM is 3 and matches both PL and EM.
// KEPT matches none.
enum : unsigned { KEPT = 0, PL = 1, EM = 2, SKILL = 4, PL_EM = PL | EM, PL_SKILL = PL | SKILL };

void Clear(BattlePerformParam& param, unsigned step) {
#define ZEL_CLEAR(name) param.name = {}
#define RESULT_FIELDS(type, cleared, ...) \
    if (cleared & step) ZEL_FOR_EACH(ZEL_CLEAR, __VA_ARGS__);
#include "battle/records/perform_param_fields.inc"
#undef ZEL_CLEAR
}
}  // namespace

void BattlePerformParam::ClearPlParam() {
    Clear(*this, PL);
    // Set after the clear, so that the clear can't overwrite the -1 with an empty value.
    _TargetLimitComboRecover = -1;
}
void BattlePerformParam::ClearEmParam() { Clear(*this, EM); }
void BattlePerformParam::ClearBossSkillParam() { Clear(*this, SKILL); }

BattleIconComputeResult::BattleIconComputeResult() : _AttackSE(SE_NAME::MAX_NUM), _SubAttackSE(SE_NAME::MAX_NUM) {}

}  // namespace zel
