/*
 * Links agents to the arms that open them, and uses that link to find which agents a gacha can
 * bring. A gacha box lists items, so each item is traced back to its agent through GetOpenedAgent.
 * The display list puts featured agents first and fills the remaining places at random, so two
 * calls can differ.
 */
#include "data/player/agent_gacha.h"

#include "app/util/random.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "net/records/campaigns.h"

namespace zel::AgentDef {

List<int> GetOpenerArms(AGENT_ID id) { return GetAgent(id)._opener_arms; }
// Ids of 0 or less never match, even if the agent's list holds one.
bool IsOpenerArms(AGENT_ID id, int arms_id) {
    const agent_master_tblRow* agent = FindAgent(id);
    return agent && arms_id > 0 && agent->_opener_arms.Contains(arms_id);
}
// The first arms of that kind in the agent's list win. Ids without an item are passed over, and 0
// means none.
int GetOpenerArmsKind(AGENT_ID id, ARMS_KIND kind) {
    for (const int arms : GetOpenerArms(id))
        if (const item_master_tblRow* item = ItemDef::GetItem(arms);
            item && ArmsDef::GetArmsTypeNameKind(item->_type) == kind)
            return arms;
    return 0;
}
AGENT_ID GetOpenedAgent(int arms_id) {
    const item_master_tblRow* item = arms_id > 0 ? ItemDef::GetItem(arms_id) : nullptr;
    if (!item || !ItemDef::IsArms(arms_id)) return {};
    const personal_master_tblRow* personal =
        ArmsDef::GetArmsPersonal(ArmsDef::GetArmsTypeNameKind(item->_type), arms_id);
    const AGENT_ID agent{personal ? personal->_agent_id_1 : 0};
    // Arms can be personal to an agent without opening it, so the agent's own list has the last
    // word.
    return IsOpenerArms(agent, arms_id) ? agent : AGENT_ID{};
}

List<AGENT_ID> GetGachaPickupAgent(int campaign_num) {
    const PickupGachaParam* pickup = NimbrelDef::GetPickupGacha(campaign_num);
    return pickup ? pickup->_pickup_agents : List<AGENT_ID>();
}

List<AGENT_ID> GetGachaOpenerAgentList(const GachaBoxParam& gacha_param) {
    List<AGENT_ID> agents;
    if (!gacha_param._item_List) return agents;
    // Several arms may open the same agent, so it is added only once, at its first row.
    for (const GachaBoxRateRow& row : gacha_param._item_List->param)
        if (const AGENT_ID agent = GetOpenedAgent(row._item_id); agent != AGENT_ID{} && !agents.Contains(agent))
            agents.push_back(agent);
    return agents;
}

List<AGENT_ID> GetGachaDisplayAgentList(int display_count, const EntityCampaign* campaign) {
    using NimbrelDef::GetGachaParam;
    List<AGENT_ID> result, others;
    const GachaBoxParam* box = nullptr;
    if (campaign && campaign->IsPickupGacha()) {
        result = GetGachaPickupAgent(campaign->num);
        const PickupGachaParam* pickup = NimbrelDef::GetPickupGacha(campaign->num);
        box = pickup ? GetGachaParam(GACHA_TYPE::PICKUP_GACHA, pickup->_type_num, GACHA_BOX_RESOUCE::GEM,
                                     ARMS_KIND::GUN, 0, false)
                     : nullptr;
    } else {
        const GACHA_TYPE type = campaign && campaign->IsLegendGacha() ? GACHA_TYPE::LEGEND_GACHA : GACHA_TYPE::NORMAL;
        box = GetGachaParam(type, 0, GACHA_BOX_RESOUCE::GEM, ARMS_KIND::GUN, 0, false);
        // Tickets are tried only when there is no box for gems.
        if (!box) box = GetGachaParam(type, 0, GACHA_BOX_RESOUCE::TICKET, ARMS_KIND::GUN, -1, false);
    }
    if (box) others = GetGachaOpenerAgentList(*box);
    // Beside featured agents stand others of their type.
    if (!result.empty())
        std::erase_if(others, [type = GetType(result[0])](AGENT_ID agent) { return GetType(agent) != type; });
    // Featured agents are never cut, even beyond display_count. A drawn agent that is already
    // shown is dropped, so the list can end short once the pool is empty. With 2 featured, 5
    // places and a pool of 4 that repeats one of them, 3 are added.
    while (result.Count() < display_count && !others.empty())
        if (const AGENT_ID agent = UniUtil::TakeRandom(others); !result.Contains(agent)) result.push_back(agent);
    return result;
}

}  // namespace zel::AgentDef
