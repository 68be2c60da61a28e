/*
 * Gathers the price of an action, tells what the player lacks, takes it away and describes it for
 * the log. Add keeps one entry for each item, and the other methods build on that. Pay does not
 * test whether there is enough, so Check must have passed on the same player data.
 */
#include "data/actions/cost.h"

#include "app/services/event_counter.h"
#include "app/util/numbers.h"
#include "data/defs/item_count.h"
#include "data/defs/log_parameter.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"

namespace zel {

void Cost::Add(int item, int count) {
    // Lets callers pass the unused slots of a table as they are.
    if (item <= 0 || count <= 0) return;
    const auto known = std::ranges::find(items, item, &ItemIdCount::item_id);
    if (known != items.end()) {
        // Two entries of 3 would each pass against a stock of 4; merged into 6 they are found to
        // be 2 short.
        known->count += count;
        return;
    }
    items.push_back(ItemIdCount(item));
    items.back().count = count;
}
int Cost::Missing(const UserGameData& player, const ItemIdCount& item) const {
    return std::max(item.count - player.m_Inventory._material->GetAmount(item.item_id), 0);
}
bool Cost::IsGoldShort(const UserGameData& player) const { return !player.IsEnoughGold(gold); }

Refusal Cost::Check(const UserGameData& player) const {
    // Stops at the first item that is short: 10 needed and 7 held gives 3 in the message.
    for (const ItemIdCount& item : items)
        if (const int missing = Missing(player, item)) {
            const item_master_tblRow* info = ItemDef::GetItem(item.item_id);
            return fmt::format("{}が{}個足りません", info ? info->_name : "素材", missing);
        }
    if (IsGoldShort(player))
        return fmt::format("ゴールドが{}足りません", UniUtil::Get3ketaFormatStr(gold - player.m_GoldData.GetAmount()));
    return {};
}

void Cost::Pay(UserGameData& player, const std::string& use) const {
    EventCounter& counter = EventCounter::Get();
    for (const ItemIdCount& item : items) {
        player.m_Inventory._material->RemoveItem(item.item_id, item.count);
        counter.AnalyticsLogEvent(
            EventCounter::AnalyticsCustomEvent_SpendItem,
            {{"item_name", use}, {"item_id", std::to_string(item.item_id)}, {"value", std::to_string(item.count)}});
    }
    // A cost without gold leaves no spending event behind.
    if (gold <= 0) return;
    player.SubGold(gold, false);
    counter.AnalyticsLogEvent(EventCounter::AnalyticsCustomEvent_SpendGold,
                              {{"virtual_currency_name", "GOLD"}, {"item_name", use}, {"value", std::to_string(gold)}});
}

LogParameter Cost::Log() const {
    Dictionary<int, int> counts;
    for (const ItemIdCount& item : items) counts[item.item_id] = item.count;
    return {"material", counts};
}

}  // namespace zel
