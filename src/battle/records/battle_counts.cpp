/*
 * Lists the fields of the battle's small records and brings three of these records to their
 * starting state. Each Init assigns a fresh value over the whole record, so a field added later is
 * reset as well. The score then gets its rate back, and the cat is filled anew: its skills come
 * from CampCatDef, and ApplyArmsSkill turns each one it knows into a flag, a chance and a
 * strength.
 */
#include "battle/records/battle_counts.h"

#include <cmath>

#include "data/defs/arms_skill_kind.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/enemy_book.h"
#include "engine/record/fields.h"

namespace zel {

MADE_HERE(BattleActualParam)

FIELDS(BattleActualParam, _clear_turn, _another_boss_kill, _max_boss_kill_turn, _boss_kills, _boss_damage_count,
       _skill_use_count, _continue_count, _armorbreak_count, _hungry_count, _danger_count, _pierce_count, _poison_count,
       _electric_count, _darkness_count, _confuse_count, _atk_down_count, _dull_count, _acid_damage_count,
       _flame_damage_count, _flush_combo_attack, _flush_combo_energy, _flush_combo_repair, _flush_combo_herb,
       _use_skill_count, _use_ex_skill_count, _limit_combo, _gold_shell_panel, _agent_type, _stage_agent_type,
       _enemy_book_tmp)
FIELDS(BattleScoreParam, _score_mul_rate, _enemy_score, _flush_score, _overkill_score, _gold_panel, _use_skill,
       _use_ex_skill, _energy_max, _repair_max, _tower_floor, _bonus_score, _big_boss_overkill)
FIELDS(CampCatParam, _cat_id, _grow, _camp, _is_camp_cat_heal, _camp_cat_heal_active_rate, _camp_cat_heal_rate,
       _is_camp_cat_barrier, _camp_cat_barrier_active_rate, _camp_cat_barrier_dur_rate, _camp_cat_barrier_list,
       _is_camp_cat_smoke, _camp_cat_smoke_active_rate, _camp_cat_smoke_apply_rate, _is_camp_cat_stun,
       _camp_cat_stun_active_rate, _camp_cat_stun_apply_rate, _is_camp_cat_cure, _camp_cat_cure_active_rate,
       _camp_cat_cure_cnt, _is_camp_cat_detox, _camp_cat_detox_active_rate, _camp_cat_detox_cnt,
       _camp_cat_detox_anti_trap, _is_camp_cat_hitension, _camp_cat_hitension_active_rate, _camp_cat_hitension_level,
       _is_camp_cat_guard, _camp_cat_guard_active_rate, _camp_cat_guard_target_cnt, _camp_cat_guard_level,
       _is_camp_cat_charm, _camp_cat_charm_active_rate, _camp_cat_charm_apply_rate, _is_camp_cat_revive,
       _camp_cat_revive_active_rate, _camp_cat_revive_heal_rate, _camp_cat_revive_apply_rate)
FIELDS(PlayerStartedParam, _agent_lv, _agent_exp, _total_power, _base_hp, _tank_hp, _base_durability, _armor_durability,
       _bonus_exp_rate, _bonus_dmg_rate, _critical, _eva, _recover_herb, _recover_repair, _bonus_energy_rate,
       _bonus_repair_rate)

void BattleScoreParam::Init() {
    // Set aside because the assignment below clears the rate together with the scores; without
    // this a new count would begin with a rate of 0.
    const float rate = _score_mul_rate;
    *this = {};
    _score_mul_rate = rate;
}

// Clearing comes first, so nothing of an earlier cat remains, neither its abilities nor the list
// of who got a barrier. Abilities that the new cat lacks stay false with zeros.
void CampCatParam::Init(int cat_id, int grow) {
    *this = {};
    _cat_id = cat_id;
    _grow = grow;
    _camp = CampCatDef::GetCamp(cat_id);
    for (const ArmsSkillParam& skill : CampCatDef::GetSkills(cat_id, grow)) ApplyArmsSkill(skill);
}

// Each kind writes fields of its own, so the order of different skills does not matter. If one
// kind comes twice, the later one replaces the chance and strength of the earlier; they do not add
// up.
void CampCatParam::ApplyArmsSkill(const ArmsSkillParam& parm) {
    // The common case: _value_4 holds the chance and _value_5 the strength, and both lose their
    // fraction, so 35.7 becomes 35. The references let one helper fill the fields of whichever
    // ability is passed in.
    const auto set = [&](bool& ability, int& active_rate, int& strength) {
        ability = true;
        active_rate = static_cast<int>(parm._value_4);
        strength = static_cast<int>(parm._value_5);
    };
    switch (parm._kind) {
        case ARMS_SKILL_KIND::CAMP_CAT_A_HEAL:
            return set(_is_camp_cat_heal, _camp_cat_heal_active_rate, _camp_cat_heal_rate);
        case ARMS_SKILL_KIND::CAMP_CAT_A_BARRIER:
            return set(_is_camp_cat_barrier, _camp_cat_barrier_active_rate, _camp_cat_barrier_dur_rate);
        case ARMS_SKILL_KIND::CAMP_CAT_A_SMOKE:
            return set(_is_camp_cat_smoke, _camp_cat_smoke_active_rate, _camp_cat_smoke_apply_rate);
        case ARMS_SKILL_KIND::CAMP_CAT_A_STUN:
            return set(_is_camp_cat_stun, _camp_cat_stun_active_rate, _camp_cat_stun_apply_rate);
        case ARMS_SKILL_KIND::CAMP_CAT_A_CURE:
            return set(_is_camp_cat_cure, _camp_cat_cure_active_rate, _camp_cat_cure_cnt);
        case ARMS_SKILL_KIND::CAMP_CAT_A_DETOX:
            set(_is_camp_cat_detox, _camp_cat_detox_active_rate, _camp_cat_detox_cnt);
            // A third number beside the usual two: a _value of 1 leaves this at 0, while 2 or more
            // sets it to 1.
            if (parm._value >= 2) _camp_cat_detox_anti_trap = 1;
            return;
        case ARMS_SKILL_KIND::CAMP_CAT_A_HITENSION:
            // Written out because the level stands in _value_2, and set would take _value_5
            // instead.
            _is_camp_cat_hitension = true;
            _camp_cat_hitension_active_rate = static_cast<int>(parm._value_4);
            _camp_cat_hitension_level = static_cast<int>(parm._value_2);
            return;
        case ARMS_SKILL_KIND::CAMP_CAT_A_GUARD:
            set(_is_camp_cat_guard, _camp_cat_guard_active_rate, _camp_cat_guard_target_cnt);
            // Two levels only: a _value_2 of 4 gives level 1, and 5 or more gives level 2. The
            // number of targets has already come from _value_5.
            _camp_cat_guard_level = parm._value_2 >= 5 ? 2 : 1;
            return;
        case ARMS_SKILL_KIND::CAMP_CAT_A_CHARM:
            return set(_is_camp_cat_charm, _camp_cat_charm_active_rate, _camp_cat_charm_apply_rate);
        case ARMS_SKILL_KIND::CAMP_CAT_A_REVIVE:
            set(_is_camp_cat_revive, _camp_cat_revive_active_rate, _camp_cat_revive_heal_rate);
            // Revival needs two strengths: the heal rate came from _value_5 through set, and this
            // one comes from _value_6.
            _camp_cat_revive_apply_rate = static_cast<int>(parm._value_6);
            return;
        default:
            // Skills of other kinds are passed over and leave the record as it is.
            return;
    }
}

// Stands here and not in the header, which declares AGENT_TYPE without its names and so cannot say
// MAX_NUM.
BattleActualParam::BattleActualParam() : _agent_type(AGENT_TYPE::MAX_NUM), _stage_agent_type(AGENT_TYPE::MAX_NUM) {}
// The empty braces run the constructor above, so both types go back to MAX_NUM and not to zero.
void BattleActualParam::Init() { *this = {}; }

}  // namespace zel
