// Battles that the player skips: reckoned at once, as if they had been won. What reckons them stands above this folder
// and registers itself, so that the map doesn't bring the whole battle along.
#pragma once

#include "data/player/battle_order.h"
#include "data/player/to_quest.h"
#include "engine/base/checked.h"

namespace zel {

struct JsonResChunkBattleResult;

struct SkipRules {
    void (*reckon)(const BattleOrder& order);  // the hub's setting then holds a victory
    // Into the player's record, which is saved. `result` is the server's answer, or null.
    ToQuest (*save)(const Ptr<JsonResChunkBattleResult>& result);
};
inline const SkipRules* g_SkipRules = nullptr;  // null in a program without battles

}  // namespace zel
