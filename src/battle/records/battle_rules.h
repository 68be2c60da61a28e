// Rules of the battle that look into its records.
#pragma once

#include "battle/records/battle_setting.h"
#include "data/defs/battle_def.h"
#include "engine/base/checked.h"

namespace zel {

enum class AGENT_TYPE : int;

struct BattleActualParam;
struct BattleIconComputeResult;
struct BattleTrapData;
struct ChallengeMissionDataSet;

// Did the battle earn that mission? Some ask for victory besides.
bool IsClear(const ChallengeMissionDataSet& mission, const BattleActualParam& actual, bool is_quest_clear);

namespace BattleDef {

// The factor of an agent's damage; what explodes hits all types where it hurts. `compute_result` may be null.
float GetWeakDmgRate(AGENT_TYPE from_type, AGENT_TYPE to_type, const BattleIconComputeResult* compute_result);
inline float GetEmAtkMinorWeakRate(AGENT_TYPE from_type, AGENT_TYPE to_type, float add_advantage_dmgcut,
                                   const BattleSetting& setting) {
    return GetEmAtkMinorWeakRate(
        from_type, to_type, add_advantage_dmgcut,
        {setting.m_MinorTypeWeakDmgMulRate, setting.m_MinorTypeEtcDmgMulRate, setting.m_MinorTypeStrongDmgMulRate});
}
// Can panels with serum appear?
bool CheckSerumPanel(const BattleSetting& btl_setting, const List<BattleTrapData>& stage_traps);

}  // namespace BattleDef
}  // namespace zel
