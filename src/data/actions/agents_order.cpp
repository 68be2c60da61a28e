/*
 * Builds the list of agents for a chosen order and filter, and names and cycles through the
 * orders. The table kOrders drives it all: each row joins an order to its label and to a function
 * that makes a sort key, and Find looks the row up for the other functions. Keys are sorted
 * ascending, so a value that should run from high to low is negated. An order that the table
 * doesn't have is accepted everywhere and has a fallback.
 */
#include "data/actions/agents_order.h"

#include "data/defs/enums/agent.h"
#include "data/defs/enums/menu.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "data/player/user_game_data.h"

namespace zel {

NUMBER_ID(AGENT_ID);

namespace {

using Key = std::pair<std::int64_t, std::int64_t>;

struct Order {
    AGENT_SORT sort;
    const char* name;
    // Those with the smallest come first.
    Key (*key)(const AgentUnlockParam& agent);
};
// The sequence of the rows is also the sequence in which NextOrder steps. The second half of a key
// settles ties: at equal level, -50 and -50, the agent created earlier comes first.
constexpr Order kOrders[] = {
    {AGENT_SORT::TYPE, "タイプ",
     [](const AgentUnlockParam& agent) { return Key(agent.GetInfo()._type, -agent.GetTotalPower()); }},
    {AGENT_SORT::LEVEL, "レベル", [](const AgentUnlockParam& agent) { return Key(-agent._lv, agent._created.ticks); }},
    {AGENT_SORT::POWER, "総合力",
     [](const AgentUnlockParam& agent) { return Key(-agent.GetTotalPower(), agent._created.ticks); }},
    {AGENT_SORT::GET, "入手順", [](const AgentUnlockParam& agent) { return Key(-agent._created.ticks, -agent._sort); }},
    {AGENT_SORT::FRIENDSHIP, "親密度",
     [](const AgentUnlockParam& agent) { return Key(-agent._friendship, agent._created.ticks); }},
    {AGENT_SORT::CAMP, "陣営",
     [](const AgentUnlockParam& agent) {
         return Key(static_cast<int>(AgentDef::GetPrimaryCamp(agent._agent_id)), -static_cast<int>(agent._agent_id));
     }},
    {AGENT_SORT::MY_SORT, "マイソート",
     [](const AgentUnlockParam& agent) { return Key(agent._sort, agent._created.ticks); }},
};
const Order* Find(AGENT_SORT sort) {
    const auto* found = std::ranges::find(kOrders, sort, &Order::sort);
    return found == std::end(kOrders) ? nullptr : found;
}

}  // namespace

List<AGENT_ID> ListAgents(const UserGameData& player, AGENT_SORT sort, const AgentFilter& filter) {
    struct Entry {
        bool is_owned;
        Key key;
        AGENT_ID id;
    };
    const Order* order = Find(sort);
    std::vector<Entry> entries;
    for (const Ptr<AgentUnlockParam>& agent : player.m_AgentUnlockData._agents) {
        const AGENT_ID id = agent->_agent_id;
        if (!AgentDef::FindAgent(id) || (filter.camp != AGENT_CAMP::NONE && !AgentDef::CheckCamp(id, filter.camp)))
            continue;
        const bool owned = !agent->IsLock();
        // Agents not owned get in only when the filter asks for samples and they are available for
        // pickup now.
        if (!owned && !(filter.with_samples && AgentDef::IsAvailablePickupAgent(id))) continue;
        // For an unknown order all keys are equal, and the stable sort then keeps the sequence of
        // the player's data.
        entries.push_back({owned, order ? order->key(*agent) : Key(), id});
    }
    // False sorts before true, so the lent agents stand ahead of the owned ones, and the key
    // decides only within each of the two groups.
    std::ranges::stable_sort(entries, {}, [](const Entry& entry) { return std::pair(entry.is_owned, entry.key); });
    List<AGENT_ID> agents;
    for (const Entry& entry : entries) agents.push_back(entry.id);
    return agents;
}
Ptr<AgentUnlockParam> ShownAgent(const UserGameData& player, AGENT_ID id) {
    const Ptr<AgentUnlockParam>& agent = player.m_AgentUnlockData.GetParam(id);
    // An agent who is locked and not lent either is returned with the locked record.
    return agent->IsLock() && AgentDef::IsAvailablePickupAgent(id) ? AgentDef::GetSampleStatus(id) : agent;
}

AGENT_SORT NextOrder(AGENT_SORT sort) {
    const Order* order = Find(sort);
    // Goes from the last row back to the first, so MY_SORT is followed by TYPE. An unknown order
    // starts at the first row, too.
    return !order || order + 1 == std::end(kOrders) ? kOrders[0].sort : order[1].sort;
}
std::string OrderName(AGENT_SORT sort) {
    const Order* order = Find(sort);
    return order ? order->name : "";
}

}  // namespace zel
