// What a battle has brought home, as its result shows it.
#pragma once

#include "engine/base/checked.h"

namespace zel {

struct BattleSetting;

struct FoundItem {
    int item = 0, count = 0, rank = 0;  // of the best chest that held some of it
};
List<FoundItem> RewardItems(const BattleSetting& battle);   // for the victory
List<FoundItem> DroppedItems(const BattleSetting& battle);  // by enemies, each with its own chest
List<FoundItem> FoundItems(const BattleSetting& battle);    // each kind once, rewards first

}  // namespace zel
