// What an agent withstands, and whether it strikes back. Those that take the record unprotected use up what saved it.
#pragma once

#include "battle/records/player_param.h"
#include "engine/base/checked.h"

namespace zel {

enum class BIG_BOSS_TYPE : int;
enum class COUNTER_TYPE : int;
enum class SP_ATTR : int;

class Enemy;

// Attacks of enemies.
bool CheckCounter(const PlayerParam& pl, bool is_normal_attack);
bool CheckProtect(PlayerParam& pl, bool is_normal_attack);  // it doesn't reach the agent
bool CheckLastStand(const PlayerParam& pl, int sub_hp);     // the agent would fall, and keeps one hit point
bool SetCounter(PlayerParam& pl, int turn, COUNTER_TYPE counter_type, float base_atk_rate, float arms_atk_rate);

// Bad statuses, traps, terrain, sudden death. `rate` is in percent; those that take it tell whether the agent is hit.
bool IsInvisibleEva(const PlayerParam& pl);  // out of sight
inline bool CheckAntiBioMiss(const PlayerParam& pl, bool boss_exec) { return boss_exec && IsInvisibleEva(pl); }
bool CheckAntiBioInvalid(PlayerParam& pl);
bool CheckAntiDebuffInvalid(PlayerParam& pl, bool is_terrain);
inline bool CheckAntiAdiriumInvalid(const PlayerParam& pl) { return pl._is_passive_kale_a_1; }
bool CheckAntiTrap(PlayerParam& pl);
bool CheckAntiTerrainInvalid(const PlayerParam& pl);
inline bool DefiesWeather(const PlayerParam& pl) { return pl._is_koku_yasha_active && pl._is_passive_orenaikokoro; }
bool CheckBadStatusRate(const PlayerParam& pl, int rate);
bool CheckAntiDeath(const PlayerParam& pl);
bool CheckDeathRate(const PlayerParam& pl, int rate);
bool CheckAntiSkillReset(const PlayerParam& pl);
void AddAntiBioRate(PlayerParam& pl, int add);

// Fields: the agent's own against the stage's, and those of enemies. `em` may be null.
bool CheckAntiSpField(const PlayerParam& pl);
bool CheckAntiField(const PlayerParam& pl, const Enemy* em);
inline bool CheckAntiBigBossTypeField(const PlayerParam& pl, const Enemy* em) {
    return CheckAntiField(pl, em) || pl._is_tuyokunaru > 0;
}

// Whom the agent has the better of.
bool IsAllAdvantage(const PlayerParam& pl);
bool IsAdvBigBoss(const PlayerParam& pl, BIG_BOSS_TYPE big_boss_type);
bool IsAdvBigBoss(const PlayerParam& pl, const List<BIG_BOSS_TYPE>& big_boss_types);
bool IsAdvSpAttr(const PlayerParam& pl, SP_ATTR sp_attr);

// With `is_check` the dice decide whether it happens; else: can it?
bool IsPassiveCounter(const PlayerParam& pl, bool is_check);
bool IsPassiveDoubleChain(const PlayerParam& pl, bool is_check);
bool IsPassiveTripleChain(const PlayerParam& pl, bool is_check);

}  // namespace zel
