/*
 * Looks the chosen agent up in the player's records at each call and answers with agent 1 when it
 * can't be used, leaving the setting as it is.
 */
#include "data/player/home_agent.h"

#include "data/player/agents.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"

namespace zel {

AGENT_ID HomeAgentId() {
    const AGENT_ID chosen{CurrentSettings().m_LaboMainCharaIndex};
    const UserAgentUnlockData& agents = CurrentPlayer().m_AgentUnlockData;
    // The range is checked first, so GetParam is asked only for numbers within the list.
    const int number = static_cast<int>(chosen);
    return number > 0 && number < agents._agents.Count() && !agents.GetParam(chosen)->IsLock() ? chosen : AGENT_ID{1};
}
const AgentUnlockParam& HomeAgent() { return *CurrentPlayer().m_AgentUnlockData.GetParam(HomeAgentId()); }

}  // namespace zel
