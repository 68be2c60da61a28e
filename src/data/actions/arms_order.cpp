/*
 * Sorts arms, accessories and cats for the lists in which they are shown. Each sort function turns
 * the chosen kind into a key of up to four numbers and hands it to SortBy, which works out group
 * and key once per item, sorts and writes the result back in place. The group always runs upward,
 * and only the key follows the chosen direction. PutFirst works on top of that and keeps the
 * earlier sequence within its own groups, so it belongs after the sorting.
 */
#include "data/actions/arms_order.h"

#include "data/actions/agents_equip.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/menu.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"

namespace zel {

namespace {

using Key = std::array<std::int64_t, 4>;

int RarityRank(const item_master_tblRow& item) {
    // The rank comes from a table, as the rarity numbers themselves aren't used for the sequence.
    // A rarity outside the table ranks as 0.
    return item._rare >= 0 && item._rare < static_cast<int>(ArmsDef::ArmsRareSortedList.size())
               ? ArmsDef::ArmsRareSortedList.at(static_cast<std::size_t>(item._rare))
               : 0;
}
// Turned round, so that the lowest type number ranks highest and comes first in a descending list:
// type 1 gives 3, type 3 gives 1.
int TypeRank(const ArmsInventory& item) { return 4 - static_cast<int>(item.GetAgentType()); }

// Computed once for each, since comparing takes far more looks than there are things. `group` goes first either way.
template <class Item, class GroupOf, class KeyOf>
void SortBy(List<Ptr<Item>>& items, int direction, const GroupOf& group, const KeyOf& keyOf) {
    struct Entry {
        int group;
        Key key;
        Ptr<Item> item;
    };
    std::vector<Entry> entries;
    entries.reserve(items.size());
    for (const Ptr<Item>& item : items) entries.push_back({group(*item), keyOf(*item), item});
    const bool up = direction == static_cast<int>(SORT_DIRECTION::ASC);
    std::ranges::stable_sort(entries, [up](const Entry& a, const Entry& b) {
        if (a.group != b.group) return a.group < b.group;
        // Descending swaps the two sides instead of negating the result. Negating would call equal
        // keys "less" both ways, which a sort doesn't allow, and ties would lose their sequence.
        return up ? a.key < b.key : b.key < a.key;
    });
    for (std::size_t i = 0; i < items.size(); ++i) items[i] = entries[i].item;
}

int GroupIn(ArmsList list, const ArmsInventory& item) {
    switch (list) {
        case ArmsList::Display:
            // Worn items go to the end here, as true counts as 1.
            return item.IsEquipped();
        case ArmsList::Sell:
            // Gives 0 for plain items, 1 for favourites, 2 for worn ones and 3 for both, so what
            // can't be sold gathers at the end.
            return 2 * item.IsEquipped() + item.IsFavorite();
        case ArmsList::Strengthen:
            // The reverse of the display: worn items come first.
            return !item.IsEquipped();
        default:
            return 0;
    }
}

}  // namespace

void SortArms(List<Ptr<ArmsInventory>>& items, ArmsList list, ListOrder order) {
    const auto key = [&](const ArmsInventory& item) -> Key {
        const item_master_tblRow& info = item.GetInfo();
        const int rarity = RarityRank(info), type = TypeRank(item), total = item.GetStatus().GetTotal();
        switch (static_cast<ARMS_SORT_KIND>(order.kind)) {
            case ARMS_SORT_KIND::LEVEL:
                // Places of the key left out are 0 and change nothing. The negated id puts lower
                // ids first among equals when the list is descending.
                return {item._lv, rarity, -item._item_id};
            case ARMS_SORT_KIND::RARE:
                return list == ArmsList::Equip ? Key{rarity, total, -item._item_id}
                                               : Key{rarity, type, -item._item_id, total};
            case ARMS_SORT_KIND::STATUS:
                // In the list for equipping, ties in strength run by id the other way round than
                // elsewhere.
                return {total, list == ArmsList::Equip ? item._item_id : -item._item_id};
            case ARMS_SORT_KIND::TYPE:
                return {type, rarity, -item._item_id, total};
            default:
                // Also catches kinds without a case of their own. The inventory number separates
                // items created at the same moment.
                return {item._created.ticks, item._idx};
        }
    };
    SortBy(
        items, order.direction, [list](const ArmsInventory& item) { return GroupIn(list, item); }, key);
}

void SortAccessories(List<Ptr<ArmsInventory>>& items, ArmsList list, ListOrder order) {
    const auto key = [&](const ArmsInventory& item) -> Key {
        // The same number in order.kind is read by a different enum than in SortArms, so an order
        // saved for one list doesn't fit the other.
        switch (static_cast<ACC_SORT_KIND>(order.kind)) {
            case ACC_SORT_KIND::RARE:
                return {RarityRank(item.GetInfo()), item._item_id};
            case ACC_SORT_KIND::FAVORITE:
                return {item.IsFavorite(), item._item_id};
            default:
                return {item._created.ticks, item._idx};
        }
    };
    SortBy(
        items, order.direction, [list](const ArmsInventory& item) { return GroupIn(list, item); }, key);
}

void PutFirst(List<Ptr<ArmsInventory>>& items, const Ptr<ArmsInventory>& worn, AGENT_ID agent) {
    std::ranges::stable_sort(items, {}, [&](const Ptr<ArmsInventory>& item) {
        // The worn item is recognised by its pointer, then come those made for the agent, then the
        // rest. If `worn` is null, the first group is simply empty.
        return item == worn ? 0 : IsMadeFor(*item, agent) ? 1 : 2;
    });
}

void SortCats(List<Ptr<CampCatInventory>>& cats, ListOrder order) {
    constexpr int kCamps = static_cast<int>(AGENT_CAMP::MAX_NUM);
    const auto key = [&](const CampCatInventory& cat) -> Key {
        const int rarity = cat.GetInfo() ? RarityRank(*cat.GetInfo()) : 0;
        // Turned round like TypeRank, so that camps with low numbers lead in a descending list.
        const int by_camp = kCamps - static_cast<int>(cat.GetCamp());
        switch (static_cast<CAMP_CAT_SORT_KIND>(order.kind)) {
            case CAMP_CAT_SORT_KIND::LEVEL:
                return {cat._grow, rarity, -cat._item_id};
            case CAMP_CAT_SORT_KIND::RARE:
                return {rarity, by_camp, -cat._item_id, cat._grow};
            case CAMP_CAT_SORT_KIND::TYPE:
                return {by_camp, rarity, -cat._item_id, cat._grow};
            default:
                return {cat._created.ticks, cat._idx};
        }
    };
    SortBy(
        cats, order.direction, [](const CampCatInventory&) { return 0; }, key);
}

// The first name belongs to the default case of SortArms, the others to its four named cases. A
// new kind needs both a case and a name.
List<std::string> ArmsOrderNames() { return {"入手順", "レベル", "レアリティ", "ステータス", "タイプ"}; }
List<std::string> AccessoryOrderNames() { return {"入手順", "レアリティ", "お気に入り"}; }
List<std::string> CatOrderNames() { return {"入手順", "進化", "レアリティ", "陣営"}; }

}  // namespace zel
