// The agents in a list: whom it shows, and in which order.
//
//   for (const AGENT_ID id : ListAgents(player, settings._AgentSort)) …
#pragma once

#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_SORT : int;
NUMBER_ID(AGENT_ID);

struct AgentUnlockParam;
struct UserGameData;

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
