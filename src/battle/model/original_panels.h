// What panels that were made for one agent add to an attack.
#pragma once

#include "battle/model/panel.h"

namespace zel {

struct PlayerParam;

}  // namespace zel

namespace zel::BattleDef {

float GetOriginalGunBonus(const BattleIcon& icon, const PlayerParam* pl_param);
float GetOriginalSwordBonus(const BattleIcon& icon, const PlayerParam& pl_param);

}  // namespace zel::BattleDef
