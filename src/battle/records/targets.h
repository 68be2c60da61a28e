// Whom a step hits, heals or makes ill, and how.
#pragma once

#include "engine/base/ref.h"

namespace zel {

enum class BTL_PL_STATUS : int;
enum class ENEMY_CONDITION : int;

class BattleIcon;

// Damage of one agent, by its place in the team.
struct TargetDmg {
    int target = 0;
    int pl_from = 0;  // who caused it
    int hp_dmg = 0, dur_dmg = 0, barrier_dmg = 0, reflect_dmg = 0, direct_reflect_dmg = 0;
    bool is_armor_protect = false, is_armor_break = false, is_barrier_protect = false, is_barrier_break = false,
         is_protection = false, is_miss = false, is_bio_invalid = false, is_trap_invalid = false,
         is_terrain_invalid = false, is_death_invalid = false, is_flame_effect = false, is_hell_flame_effect = false,
         is_acid_effect = false, is_sludge_effect = false, is_uplift_effect = false, is_kyogeki_effect = false,
         is_konen_effect = false, is_spike_vine_effect = false, is_poison_vine_effect = false, is_crash_effect = false;

    TargetDmg() = default;
    explicit TargetDmg(int _target) : target(_target) {}
};
TargetDmg operator+(const TargetDmg& a, const TargetDmg& b);  // both on the agent of `a`

struct TargetHeal {
    int target = 0, hp_heal = 0, dur_heal = 0;
    bool shield_repair = false, detox = false, revive = false;

    TargetHeal() = default;
    explicit TargetHeal(int _target) : target(_target) {}
};
TargetHeal operator+(const TargetHeal& a, const TargetHeal& b);

struct TargetBadStatus {
    int target = 0;
    BTL_PL_STATUS pl_status{};
    bool is_hit = false, is_invalid = false, is_miss = false;

    TargetBadStatus() = default;
    TargetBadStatus(int _target, BTL_PL_STATUS _pl_status) : target(_target), pl_status(_pl_status) {}
};

// On the enemy of a panel; without one on the big boss.
struct EnemyBadStatus {
    Ref<BattleIcon> target;
    ENEMY_CONDITION em_status{};
    bool is_hit = false, is_invalid = false, is_miss = false;

    EnemyBadStatus(Ref<BattleIcon> _target, ENEMY_CONDITION _em_status) : target(_target), em_status(_em_status) {}
};

}  // namespace zel
