// Pictures of an agent's conditions in battle.
#pragma once

#include "data/defs/names/agent_states.h"
#include "engine/record/name_table.h"

namespace zel::BattleDef {

extern const NameTable<BTL_PL_STATUS_ICON> PlayerConditionSpriteNameTbl;
extern const NameTable<BTL_PL_STATUS_APPEAR_SPRITE> StatusAppearSpriteNameTbl;
// By BTL_PL_STATUS; later statuses have no colour.
inline constexpr const char* StatusColorNameTbl[] = {"none", "purple", "orange",     "black", "yellow",
                                                     "red",  "red",    "skill_lock", "blue"};

}  // namespace zel::BattleDef
