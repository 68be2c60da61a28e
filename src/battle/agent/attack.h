// How hard, how often and how well an agent hits. The party, the stage and the states of skills play into all of it.
#pragma once

#include "engine/base/checked.h"

namespace zel {

enum class BIG_BOSS_TYPE : int;

struct BattleAttackOption;
struct BattleAttackParam;
struct BattleIconComputeResult;
struct PlayerParam;

// The attack of the agent or of one of its guns. Without `is_apply_state` nothing that the battle brought counts.
int GetAtk(const PlayerParam& pl, const BattleAttackParam& attack_param, bool is_apply_state,
           const BattleAttackOption* attack_option = nullptr);
int GetBaseAtk(const PlayerParam& pl, const BattleAttackParam& attack_param, bool is_apply_state,
               const BattleAttackOption* attack_option = nullptr);
int GetBaseAtk(const PlayerParam& pl, const BattleAttackOption* attack_option = nullptr);  // the agent's own, stateless
int GetArmsAtk(const PlayerParam& pl, const BattleAttackParam& attack_param, bool is_apply_state,
               const BattleAttackOption* attack_option = nullptr);

// Factors of the guns, of traced shells that suit the agent, and what is added against those it has the better of.
float GetArmsBaseRate(const PlayerParam& pl, const BattleAttackOption* attack_option = nullptr);
float GetBigBossAtkRate(const PlayerParam& pl, float gun_type_rate);
float GetAdvBigBossAtkRate(const PlayerParam& pl, const List<BIG_BOSS_TYPE>& big_boss_types,
                           const BattleAttackOption* attack_option = nullptr);

float GetCritical(const PlayerParam& pl);     // in percent
float GetCriticalDmg(const PlayerParam& pl);  // factor of the damage

// How many attacks one is. `add_count`: that many more are granted.
int GetAttackCount(const PlayerParam& pl, int add_count);
int GetMultipleAddAttackCount(const PlayerParam& pl, bool is_max_one, bool is_random_max);
// The damage of one of them, from 0; the last ones may be weaker pursuits, which look and sound in their own way.
int GetNormalAttackTsuigekiRate(const PlayerParam& pl, int em_dmg, BattleIconComputeResult& ml_compute_result,
                                int attack_count, int attack_num);
float GetAntifieldAttackRate(const PlayerParam& pl, bool is_critical);  // the share that passes an enemy's field

}  // namespace zel
