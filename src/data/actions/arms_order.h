// In which order lists show arms, accessories and cats. The player's choice for each list lies in the settings as two
// numbers, direction and kind; until there is one, the newest come first.
//
//   List<Ptr<ArmsInventory>> items = player.m_Inventory._arms->GetItems(ARMS_KIND::GUN);
//   SortArms(items, ArmsList::Sell, ListOrder(settings._ArmsSellSort));
#pragma once

#include "data/player/arms.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct ListOrder {
    int direction = 0;  // SORT_DIRECTION
    int kind = 0;       // ARMS_SORT_KIND, ACC_SORT_KIND or CAMP_CAT_SORT_KIND

    ListOrder() = default;
    ListOrder(int to, int by) : direction(to), kind(by) {}
    explicit ListOrder(const List<int>& stored) {
        if (stored.Count() == 2) *this = {stored[0], stored[1]};
    }
    List<int> Stored() const { return {direction, kind}; }
};

enum class ArmsList { Display, Sell, Strengthen, Equip };

// What is worn comes last where one wants to part with things, and first where one makes them stronger.
void SortArms(List<Ptr<ArmsInventory>>& items, ArmsList list, ListOrder order);
void SortAccessories(List<Ptr<ArmsInventory>>& items, ArmsList list, ListOrder order);
// Where an agent is to wear one: that which is there now, then those made for the agent, then the others.
void PutFirst(List<Ptr<ArmsInventory>>& items, const Ptr<ArmsInventory>& worn, AGENT_ID agent);

void SortCats(List<Ptr<CampCatInventory>>& cats, ListOrder order);

// What the kinds are called.
List<std::string> ArmsOrderNames();
List<std::string> AccessoryOrderNames();
List<std::string> CatOrderNames();

}  // namespace zel
