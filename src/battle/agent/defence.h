// What an agent makes of the damage that comes at it.
#pragma once

#include "engine/base/checked.h"

namespace zel {

enum class AGENT_TYPE : int;
enum class BIG_BOSS_TYPE : int;
enum class SP_ATTR : int;

class Enemy;
struct PlayerParam;

// Factor of all damage. `em` is the attacker, where there is one.
float GetDefMulRate(const PlayerParam& pl, AGENT_TYPE em_type, const Enemy* em = nullptr);
// Factor of what the attacker's attribute adds.
float GetAttrDefMulRate(const PlayerParam& pl, SP_ATTR sp_attr, AGENT_TYPE em_type);
// The share that armour takes off.
float GetArmorDmgCutRate(const PlayerParam& pl, bool is_big_boss, AGENT_TYPE em_type,
                         const List<BIG_BOSS_TYPE>& big_boss_types);

float GetEva(const PlayerParam& pl);          // in percent
int GetHostilityRate(const PlayerParam& pl);  // how much it draws attacks

}  // namespace zel
