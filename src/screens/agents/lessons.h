// Ann explains the agents' screens, each once: what an agent can do, training, evolution. Ended lessons do nothing.
#pragma once

#include "engine/object/routine.h"

namespace zel {

class AgentPage;
class GrowAgentWindow;

Routine TeachAgents(AgentPage& page);
Routine TeachGrowth(GrowAgentWindow& window);

}  // namespace zel
