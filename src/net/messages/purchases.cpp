/*
 * Builds the requests that report a finished gacha draw and a finished exchange of gacha points,
 * and lists the fields of the purchase answers. Both constructors write their plain values into
 * texts, collect agents through one shared helper, append them as numbered texts and only then add
 * the single chunk. The chunk is hashed while it is built, so a text added later would be neither
 * sent nor hashed.
 */
#include "net/messages/purchases.h"

#include "data/defs/enums/gacha.h"
#include "data/defs/params/gacha.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/server_state.h"

namespace zel {

NUMBER_ID(AGENT_ID);

// Each list names every member of its struct in the header, in the order of declaration; keep the
// two in step.
FIELDS(JsonResChunkGachaPurchaseFin, result, code_gacha_point, current_gacha_point, get_gacha_point, add_log_id,
       is_open_agent_max_pack, agent_max_pack_agent_ids, agent_max_pack_start_date, agent_max_pack_end_date)
FIELDS(JsonResChunkExchangeGachaPointFin, code, point, is_open_agent_max_pack, agent_max_pack_agent_ids,
       agent_max_pack_start_date, agent_max_pack_end_date)
FIELDS(JsonResChunkPendingPaymentTransaction, payment, transaction_id)
FIELDS(JsonResChunkRewardComplete, incentive, is_reward_today_max, is_reward_last_progress, next_reward_time,
       today_reward_count, reward_period_num)
FIELDS(JsonResChunkRewardGachaComplete, is_reward_gacha_today_max, next_reward_gacha_time, today_reward_gacha_count,
       today_reward_gacha_max, reward_gacha_period_num)

namespace {

// The agents of a pickup gacha whose packs raise them to the top.
void AddMaxPackAgents(List<int>& agents, int pickup_gacha_id) {
    // An unknown id gives null here and adds nothing. Agents are appended to what the list already
    // holds, so several calls can gather into one list.
    const PickupGachaParam* pickup = NimbrelDef::GetPickupGacha(pickup_gacha_id);
    if (!pickup || !pickup->_is_agent_max_pack) return;
    for (const AGENT_ID agent : pickup->_pickup_agents) agents.push_back(static_cast<int>(agent));
}

}  // namespace

JsonReqGachaPurchaseFin::JsonReqGachaPurchaseFin(const Draw& draw) {
    // The order of these entries is also the order in which they are hashed.
    Texts texts{{"gacha_id", AsText(draw.param._gacha_id)},
                {"use_gem", AsText(draw.gem)},
                {"use_ticket", AsText(draw.ticket_id)},
                {"before_gem", AsText(draw.before_gem)},
                {"after_gem", AsText(draw.after_gem)},
                {"before_ticket", AsText(draw.before_ticket)},
                {"after_ticket", AsText(draw.after_ticket)},
                {"lot_count", AsText(draw.lot_count * draw.param._lot_count)},
                {"lot_param", draw.lot_param},
                {"before_stock", AsText(draw.before_stock)},
                {"after_stock", AsText(draw.after_stock)},
                {"new_agent_param", draw.new_agent_param},
                {"campaign_num", AsText(draw.campaign_num)},
                {"campaign_name", draw.campaign_name},
                {"is_pay", AsText(draw.is_pay)},
                {"is_daily", AsText(draw.is_daily)},
                {"is_free", AsText(draw.is_free)},
                {"is_reward", AsText(draw.is_reward)},
                {"is_ad", AsText(draw.is_ad)}};
    List<int> agents;
    // For a pickup gacha campaign_num is itself the pickup id. A step-up gacha has no single
    // pickup, so the agents of all pickup campaigns valid now are gathered, and an agent found in
    // two of them is listed twice.
    if (draw.param._gacha_type == GACHA_TYPE::PICKUP_GACHA) {
        AddMaxPackAgents(agents, draw.campaign_num);
    } else if (const ServerState* state = ServerState::Get();
               state && draw.param._gacha_type == GACHA_TYPE::STEPUP_GACHA) {
        for (const auto& [key, campaign] : state->m_Campaign)
            if (campaign->IsPickupGacha() && campaign->IsValidDate()) AddMaxPackAgents(agents, campaign->num);
    }
    // Agents 7 and 9 become agent_max_pack_agent_ids[0]=7 and agent_max_pack_agent_ids[1]=9; with
    // no agents the name does not appear at all.
    AddList(texts, "agent_max_pack_agent_ids", agents);
    Add("GachaPurchaceFin", {"Purchases/gachaBuyFin", texts});
}

int DailyGachaNumber(const EntityCampaign* gacha) {
    // Null gives 0, a legend gacha gives 1000 whatever its num, and a fair numbered 12 gives 12.
    constexpr int kLegends = 1000;  // no fair has it
    return !gacha ? 0 : gacha->IsLegendGacha() ? kLegends : gacha->num;
}

JsonReqExchangeGachaPointFin::JsonReqExchangeGachaPointFin(const EntityCampaign& entity, const std::string& code,
                                                           int item_id, int new_agent) {
    Texts texts{{"item_id", AsText(item_id)},
                {"code", code},
                {"campaign_num", AsText(entity.num)},
                {"campaign_code", entity.code},
                {"new_agent", AsText(new_agent)}};
    List<int> agents;
    // Other campaigns leave the list empty, so their message carries no agent texts.
    if (entity.IsPickupGacha()) AddMaxPackAgents(agents, entity.num);
    AddList(texts, "agent_max_pack_agent_ids", agents);
    Add("exchangeGachaPointFin", {"Purchases/exchangeGachaPointFin", texts});
}

}  // namespace zel
