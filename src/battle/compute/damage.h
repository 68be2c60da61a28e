// What panels and attacks are worth. The computer reckons with these, and so does whoever foretells what it will do.
#pragma once

#include "battle/model/lists.h"
#include "battle/model/panel.h"

namespace zel {

class Enemy;
struct BattleAttackOption;
struct BattleIconComputeResult;
struct PlayerParam;

// With what traced panels multiply an agent's own attack and those of its guns.
struct TraceAttackRates {
    float base = 1, arms = 0;
    bool fixed_arms_weak = false;                   // the guns hit as if they had the better of the enemy
    bool BattleIconComputeResult::*bomb = nullptr;  // one is among them, which spares no colour
};
TraceAttackRates GetTraceAttackRates(const PlayerParam& pl, const IconList& traced);

// The damage of one attack, `atk` by GetAtk, before the enemy cuts it. `option` is filled from the attack's source,
// `result` is the blow's: it knows of bombs, and learns whether the enemy was weak. Who only foretells has none.
int GetFinalAttack(const PlayerParam& pl, int atk, const TraceAttackRates& rates, const BattleAttackOption& option,
                   const Enemy& em, BattleIconComputeResult* result = nullptr);

// What living members' skills make of each traced panel of a kind.
float GetPanelBonus(BTL_ICON_KIND kind);

// What a panel of energy, repair or herb gives where a plain one gives `base`. `is_dooping`: the agent's herbs count
// three times. `gathered`: a skill takes it, and so much of a plain one; what special ones add stays.
float GetPanelWorth(const BattleIcon& icon, float base, bool is_dooping = false, std::optional<float> gathered = {});

// An agent may guard against a blow, and against one of several at once better still.
int Guarded(const PlayerParam& pl, int dmg, int attackers);

// What the marks that an enemy bears do to it at the end of a turn, blow by blow.
void AddMarkHits(const Enemy& em, List<int>& hits);

}  // namespace zel
