// What counts in one kind of attack.
#pragma once

#include "engine/record/codec.h"

namespace zel {

// Holds the switches that say which bonuses and limits count in one kind of attack; the battle set
// keeps one such record for each of its AttackOption_ fields.
enum class AGENT_TYPE : int;

struct BattleAttackOption {
    RECORD(BattleAttackOption)
    std::string _attack_name;
    int _attack = 0;
    bool _is_arms = false;
    // With {} this starts as the enum's value 0, whatever that stands for.
    AGENT_TYPE _agent_type{};
    bool _is_bonus_damage = false, _is_special_strong = false, _is_special_rapid = false, _is_special_pursue = false,
         _is_trace_attack = false, _is_normal_attack = false, _is_ex_skill = false,
         _apply_enemy_type_target_skill = false, _apply_critical = false, _apply_high_type_skill = false,
         _apply_weak = false, _apply_weak_cut_only = false, _apply_terrain = false, _apply_fixed_dmg = false,
         _apply_only_base = false, _apply_only_arms = false, _fixed_weak_type = false,
         _fixed_big_boss_type_none = false;
};

}  // namespace zel
