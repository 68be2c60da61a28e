// Panels and enemies, as the rules hand them on.
#pragma once

#include "engine/record/codec.h"

namespace zel {

class BattleIcon;
class Enemy;

using IconList = List<Ref<BattleIcon>>;
using EnemyList = List<Ptr<Enemy>>;

}  // namespace zel
