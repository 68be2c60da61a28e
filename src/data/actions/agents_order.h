// The agents in a list: whom it shows, and in which order.
//
//   for (const AGENT_ID id : ListAgents(player, settings._AgentSort)) …
#pragma once

#include "data/player/agents.h"

namespace zel {

struct UserGameData;
enum class AGENT_SORT : int;

struct AgentFilter {
    AGENT_CAMP camp{};          // of this camp only
    bool with_samples = false;  // also those whom a gacha lends now; they come first
};

List<AGENT_ID> ListAgents(const UserGameData& player, AGENT_SORT sort, const AgentFilter& filter = {});
// An owned agent, or one as it is lent.
Ptr<AgentUnlockParam> ShownAgent(const UserGameData& player, AGENT_ID id);

AGENT_SORT NextOrder(AGENT_SORT sort);  // the button goes round them
std::string OrderName(AGENT_SORT sort);

}  // namespace zel
