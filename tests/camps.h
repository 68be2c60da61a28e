#pragma once

#include "data/defs/enums/agent.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/agent_info.h"

namespace zel {

// All of a camp, in the order of their numbers.
inline List<AGENT_ID> AgentsOf(AGENT_CAMP camp) {
    List<AGENT_ID> agents;
    for (int id = 1; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id)
        if (AgentDef::CheckCamp(AGENT_ID{id}, camp)) agents.push_back(AGENT_ID{id});
    return agents;
}

}  // namespace zel
