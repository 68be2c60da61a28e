// What panels and attacks are worth. The computer reckons with these, and so does whoever foretells what it will do.
#pragma once

#include "battle/model/enemy.h"
#include "battle/model/panel.h"
#include "battle/records/player_param.h"

namespace zel {

// The attack rates that traced panels give an agent.
struct TraceAttackRates {
    float base = 1, arms = 0;
    bool fixed_arms_weak = false;  // its guns hit as if they had the better of the enemy
};
// `bonus_rate`: what the party adds to panels of that kind.
TraceAttackRates GetTraceAttackRates(const PlayerParam& pl, const IconList& traced, float bonus_rate);

// The damage of one attack of an agent, before the enemy cuts it. `option` tells which source it comes from.
int GetFinalAttack(const PlayerParam& pl, int atk, const TraceAttackRates& rates, const BattleAttackOption& option,
                   const Enemy& em, bool* is_weakness = nullptr);

// `base` as panels of energy, repair and herb give it: doped, gold, high, halved … panels differ.
float GetPanelGauge(const BattleIcon& icon, float base);
float GetPanelHeal(const BattleIcon& icon, const PlayerParam& pl);  // percent of hit points or durability

}  // namespace zel
