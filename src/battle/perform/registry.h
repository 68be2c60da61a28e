// Which class plays which performance.
#pragma once

#include "battle/perform/perform_class.h"
#include "engine/record/type.h"

namespace zel::BattlePerformActDef {

// Found by name: SKILL_GRAVITY_BOMB is played by BattlePerformAct_Skill_GravityBomb. Variants of a skill (…_T, …_B)
// share its class unless they have their own, and registry.inc names what doesn't follow that. What has a
// row in rows/, or no class of its own, is played by BattlePerformAct_Show.
const TypeInfo& PfmActorTbl(BTL_PFM_CLASS pfm_class);

// "GravityBomb" from "GRAVITY_BOMB".
std::string JoinWords(std::string_view member);

}  // namespace zel::BattlePerformActDef
