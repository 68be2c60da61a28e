// Who stands for the player at home and at the team's fire: whom they have chosen, unless an older record came back,
// from before they met.
#pragma once

#include "engine/record/enum.h"

namespace zel {

NUMBER_ID(AGENT_ID);
struct AgentUnlockParam;

AGENT_ID HomeAgentId();
const AgentUnlockParam& HomeAgent();

}  // namespace zel
