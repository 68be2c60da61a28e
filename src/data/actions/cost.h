// What an action takes from the player: shown before, and paid when it is done.
//
//   Cost cost{.gold = 5000};
//   cost.Add(1033, 10);
//   if (const Refusal why = cost.Check(player)) return why;      // "赤い灯芯が3個足りません"
//   cost.Pay(player, "エージェント進化");
#pragma once

#include "data/actions/action.h"
#include "data/defs/item_count.h"
#include "engine/base/checked.h"

namespace zel {

struct LogParameter;

struct Cost {
    int gold = 0;
    List<ItemIdCount> items;  // each once

    void Add(int item, int count = 1);
    int Missing(const UserGameData& player, const ItemIdCount& item) const;
    bool IsGoldShort(const UserGameData& player) const;
    // Gold comes last, so that it is asked for when all else is there.
    Refusal Check(const UserGameData& player) const;
    void Pay(UserGameData& player, const std::string& use) const;  // `use` is for those who count
    LogParameter Log() const;                                      // the items, for the server
};

}  // namespace zel
