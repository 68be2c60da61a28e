// Which arms bring which agent, and whom a gacha features.
#pragma once

#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

enum class ARMS_KIND : int;
NUMBER_ID(AGENT_ID);

struct EntityCampaign;
struct GachaBoxParam;

namespace AgentDef {

// The arms whose drawing brings the agent along.
List<int> GetOpenerArms(AGENT_ID id);
bool IsOpenerArms(AGENT_ID id, int arms_id);
int GetOpenerArmsKind(AGENT_ID id, ARMS_KIND kind);  // the first of that kind; 0 when there is none
AGENT_ID GetOpenedAgent(int arms_id);                // whom that item brings; 0: nobody

List<AGENT_ID> GetGachaPickupAgent(int campaign_num);

List<AGENT_ID> GetGachaOpenerAgentList(const GachaBoxParam& gacha_param);  // each once
// Up to that many for a gacha's pictures, the featured ones first; without a campaign those of the usual boxes.
List<AGENT_ID> GetGachaDisplayAgentList(int display_count, const EntityCampaign* campaign);

}  // namespace AgentDef

}  // namespace zel
