// What agents wear. Each has three places for guns, armour and tanks, and up to three for accessories.
//
//   if (item->IsEquipped() && !co_await Confirm(…)) co_return;          // somebody else wears it
//   Perform(Equip{agent, {ARMS_KIND::GUN, 0}, item->_idx});
#pragma once

#include "data/actions/action.h"
#include "data/defs/enums/arms.h"
#include "data/player/arms.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct AgentUnlockParam;

struct EquipPlace {
    ARMS_KIND kind{};  // RING stands for every accessory
    int slot = 0;
    bool operator==(const EquipPlace&) const = default;
    bool IsAccessory() const { return kind > ARMS_KIND::TANK; }
};

int EquipPlaces(const AgentUnlockParam& agent, ARMS_KIND kind);  // that are open
Ptr<ArmsInventory> EquippedAt(const AgentUnlockParam& agent, EquipPlace place);
bool IsMadeFor(const ArmsInventory& item, AGENT_ID agent);

// Whoever wears it now loses it. Items are meant by their numbers in the inventory.
struct Equip {
    AGENT_ID agent{};
    EquipPlace place;
    int item = 0;
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

struct Unequip {
    AGENT_ID agent{};
    EquipPlace place;
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

// All guns, armour and tanks; those made for the agent only where the settings say so.
struct UnequipAll {
    AGENT_ID agent{};
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

// The best three of each kind that nobody else wears: first what was made for the agent, then the strongest.
struct EquipRecommended {
    AGENT_ID agent{};
    static List<Ptr<ArmsInventory>> Best(const UserGameData& player, AGENT_ID agent, ARMS_KIND kind);
    Refusal Check(const UserGameData& player) const;
    int Do(UserGameData& player) const;  // by how much it got stronger
};

// What stands in the way of wearing it there; nothing about who wears it now.
Refusal CanWear(const AgentUnlockParam& agent, EquipPlace place, const ArmsInventory& item);

}  // namespace zel
