/*
 * Describes the enemy record to the engine by the names of its fields and holds the record's
 * longer methods. The statuses come from an .inc that is expanded twice here, each time under
 * another meaning of ENEMY_STATUS, so the description and the condition reset go through the same
 * list. The barrier and shield methods refill the record's own lists and numbers, while
 * _is_barrier_change, which decides whether readers see the barrier's list, is left to the caller.
 */
#include "battle/records/enemy_param.h"

#include "app/util/random.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/big_boss_skill.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/item_count.h"
#include "data/defs/params/battle.h"
#include "engine/record/fields.h"

namespace zel {

MADE_HERE(EnemyParam)
EnemyParam::EnemyParam()
    : _id(ENEMY_ID::NORMAL), _transform_after_boss(ENEMY_ID::MAX_NUM), _transform_before_boss(ENEMY_ID::MAX_NUM) {}

#define ENEMY_STATUS(field, ...) ::zel::DescribeMember<Self>(#field, &Self::field),
const TypeInfo& EnemyParam::StaticType() {
    using Self = EnemyParam;
    // Built on the first call and kept from then on. A plain field added to the struct has to be
    // named here too, or the description won't know it; a status needs only its entry in the .inc.
    static const TypeInfo type = Describe<Self>(
        "EnemyParam",
        {ZEL_FOR_EACH(ZEL_MEMBER, _en_seq_id, _id, _sub_id, _generic_en_id, _lv, _hp, _hp_max, _durability,
                      _durability_max, _atk, _atk_max, _def, _def_max, _atk_turn, _skill_turn, _move_turn, _type, _rank,
                      _enemy_type, _generic_enemy_type, _enemy_arms_kind, _trap_apply, _appear_apply, _skin, _turn,
                      _base_turn, _rest_atk_turn, _rest_skill_turn),
#include "battle/records/enemy_statuses.inc"
         ZEL_FOR_EACH(
             ZEL_MEMBER, _mutant, _kuppuku, _break_mul_rate, _def_break_mul_rate, _big_boss_type_def_break_mul_rate,
             _sleep_check_hp, _poison_hp_rate, _poison_max_dmg, _shakunetsu_hp_rate, _shakunetsu_max_dmg, _acc_atkup,
             _acc_defup, _acc_atkup_step, _acc_defup_step, _kokuin_set_id, _kuroboshi_set_id, _focus_set_id,
             _meirai_set_id, _elbsmark_set_id, _focus_set_num, _elbsmark_set_num, _kaiji_set_num, _shoki_dmg,
             _shoki_count, _kenbaku_dmg, _kenbaku_count, _gekikara_dmg, _gekikara_count, _bolt_first_check,
             _big_boss_type, _big_boss_type_multi, _big_boss_type_barrier, _big_boss_state, _big_boss_state_num,
             _big_boss_sp_states, _big_boss_up_gage, _big_boss_down_gage, _big_boss_anger_atk_rate,
             _big_boss_anger_def_rate, _big_boss_stun_turn, _big_boss_attack_type, _big_boss_all_target_num,
             _big_boss_attack_num, _big_boss_sp_attr, _big_boss_skill_id, _big_boss_skill_p1, _big_boss_skill_p2,
             _big_boss_skill_p3, _big_boss_skill_p4, _big_boss_skill_p5, _cnt_down, _exp, _score, _gold, _is_key_boss,
             _is_big_boss, _is_appear_random_turn, _transform_after_boss, _transform_before_boss, _transform_no,
             _snatch_stock, _lazy_turn_count, _is_protector, _is_ninja, _is_immunity, _is_stolen, _is_rim, _is_dem,
             _is_sem, _is_rat, _is_plant, _is_aura, _drop_rate, _drop_item_ids, _drop_item_rates, _is_hit_transformed,
             _is_barrier_change, _is_shield_charge, _init_shield_charge)});
    return type;
}
static const TypeEntry g_EnemyParamEntry("EnemyParam", &EnemyParam::StaticType);

void EnemyParam::ResetCondition() {
    // The expansion below sets each status of the list to 0, these three included. They outlast
    // the reset, so their values are taken out before it and put back after it.
    const int overflow = _overflow, frostbite = _frostbite, high_poison = _high_poison;
#define ENEMY_STATUS(field, ...) field = 0;
#include "battle/records/enemy_statuses.inc"
    _overflow = overflow, _frostbite = frostbite, _high_poison = high_poison;

    _mutant = _kuppuku = 0;
    for (float* rate : {&_acc_atkup, &_acc_defup}) *rate = 0;
    // These numbers go with the statuses but aren't in their list, so a new one has to be added
    // here by hand. Hit points, gauges and the break rates stay as they are.
    for (int* each :
         {&_poison_hp_rate, &_poison_max_dmg,  &_shakunetsu_hp_rate, &_shakunetsu_max_dmg, &_acc_atkup_step,
          &_acc_defup_step, &_kokuin_set_id,   &_kuroboshi_set_id,   &_focus_set_id,       &_focus_set_num,
          &_meirai_set_id,  &_elbsmark_set_id, &_elbsmark_set_num,   &_kaiji_set_num,      &_shoki_dmg,
          &_shoki_count,    &_kenbaku_dmg,     &_kenbaku_count,      &_gekikara_dmg,       &_gekikara_count})
        *each = 0;
    _bolt_first_check = false;
    _big_boss_state = BIG_BOSS_STATE::NORMAL;
    _big_boss_state_num = 0;
    _big_boss_sp_states.clear();
}

// Rounding up keeps a living enemy above 0: 1 of 1000 hit points gives 1. For the same reason 999
// of 1000 gives 100, so 100 doesn't prove full health. _hp_max must not be 0.
int EnemyParam::GetRateHP() const {
    return static_cast<int>(std::ceil(static_cast<float>(_hp) / static_cast<float>(_hp_max) * 100));
}

// Takes a percentage of the maximum, not of what is left, and rounds up: 15 percent of 1010 is
// 151.5 and gives 152.
int EnemyParam::CalcHPRate(float add_rate) const {
    return static_cast<int>(std::ceil(add_rate / 100 * static_cast<float>(_hp_max)));
}

// Clearing first means that an enemy without several types ends with an empty list. The draw is
// from all types, so the same one can come up twice running.
void EnemyParam::SetBarrierChange() {
    _big_boss_type_barrier.clear();
    if (!_big_boss_type_multi.empty()) _big_boss_type_barrier = {UniUtil::GetRandom(_big_boss_type_multi)};
}

void EnemyParam::SetShieldCharge(bool is_extra) {
    const BattleCmnParam& p = *Params::Battle();
    // The order must match the steps of EnemyDef::GetExtremeStep, which is the index: 0 is the
    // plain rate, 1 to 3 are Ex1 to Ex3, 4 to 8 are CampEx1 to CampEx5.
    const int rates[] = {p.AgentRaptureShieldChargeRate,        p.AgentRaptureShieldChargeRateEx1,
                         p.AgentRaptureShieldChargeRateEx2,     p.AgentRaptureShieldChargeRateEx3,
                         p.AgentRaptureShieldChargeRateCampEx1, p.AgentRaptureShieldChargeRateCampEx2,
                         p.AgentRaptureShieldChargeRateCampEx3, p.AgentRaptureShieldChargeRateCampEx4,
                         p.AgentRaptureShieldChargeRateCampEx5};
    _init_shield_charge = true;
    // What was left of an old shield is replaced, not added to. A rate of 20 with 5000 maximum hit
    // points gives a shield of 1000 out of 1000.
    _durability = _durability_max = CalcHPRate(static_cast<float>(rates[EnemyDef::GetExtremeStep(*this, is_extra)]));
}

}  // namespace zel
