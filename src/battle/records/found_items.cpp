/*
 * Turns a battle's rewards and drops into lists for display, leaving out gold and, in FoundItems,
 * merging both by item.
 */
#include "battle/records/found_items.h"

#include "battle/records/battle_setting.h"
#include "data/defs/item_count.h"

namespace zel {

// Ranks are matched by the original index, so skipping gold shifts nothing; an item beyond their
// end gets rank 0.
static List<FoundItem> WithoutGold(const List<ItemIdCount>& items, const List<int>& ranks) {
    List<FoundItem> found;
    for (std::size_t i = 0; i < items.size(); ++i)
        if (items[i].item_id != kGoldItem)  // it is counted with the rest of it
            found.push_back({items[i].item_id, items[i].count, i < ranks.size() ? ranks[i] : 0});
    return found;
}
List<FoundItem> RewardItems(const BattleSetting& battle) {
    return WithoutGold(battle.m_Reward_Items, battle.m_Reward_Ranks);
}
List<FoundItem> DroppedItems(const BattleSetting& battle) {
    return WithoutGold(battle.m_Drop_Items, battle.m_Drop_Ranks);
}

List<FoundItem> FoundItems(const BattleSetting& battle) {
    List<FoundItem> found;
    for (const List<FoundItem>& items : {RewardItems(battle), DroppedItems(battle)})
        for (const FoundItem& item : items) {
            // Counts add up and the higher rank stays: 2 of rank 1 and 3 of rank 4 become 5 of
            // rank 4.
            const auto same = std::ranges::find(found, item.item, &FoundItem::item);
            if (same == found.end())
                found.push_back(item);
            else
                same->count += item.count, same->rank = std::max(same->rank, item.rank);
        }
    return found;
}

}  // namespace zel
