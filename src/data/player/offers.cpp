// Campaigns, events and limited offers, as the server tells them.
#include "app/frame/app.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/params/purchase.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

namespace {

// Several campaigns of these codes run side by side.
constexpr std::string_view kNumbered[] = {
    "pickup_gacha",           "stepup_gacha",   "ssr_rateup_gacha",         "login_campaign",          "announce",
    "event_bigboss_exchange", "event_exchange", "event_exchange2",          "special_event",           "special_event2",
    "fortress_event",         "stamp_event",    "event_guerrilla_exchange", "daily_free_pickup_gacha", "limited_gacha"};
// These have ended for good.
constexpr std::string_view kWithdrawn[] = {"growth_red", "growth_yellow", "growth_blue", "growth_purple_r"};

}  // namespace

// The new list replaces the old one entirely, so a campaign missing from it is gone after this
// call.
void SysDataStore::SetCampaign(const List<Ptr<EntityCampaign>>& datas) {
    static const DateTime kWithdrawal = *DateTime::Parse("2021/06/04 13:00:00");
    const bool withdrawn = Sys::App()->GetExternalDateTime() >= kWithdrawal;
    m_Campaign.Clear();
    for (const Ptr<EntityCampaign>& campaign : datas) {
        if (campaign->kind > CAMPAIGN_KIND::WEBSTORE) continue;
        if (withdrawn && std::ranges::count(kWithdrawn, campaign->code)) continue;
        // A numbered code gets its number appended to the key: "announce" with num 3 is kept as
        // "announce3", and num 4 stands beside it. For other codes the plain code is the key, so a
        // later entry in the list replaces an earlier one.
        const bool numbered = std::ranges::count(kNumbered, campaign->code) > 0;
        m_Campaign[numbered ? campaign->code + std::to_string(campaign->num) : campaign->code] = campaign;
    }
}

List<Ptr<EntityCampaign>> SysDataStore::getCampaignDataAll(CAMPAIGN_KIND kind, bool valid) const {
    List<Ptr<EntityCampaign>> found;
    for (const auto& [key, campaign] : m_Campaign)
        if (campaign->kind == kind && (!valid || campaign->IsValidDate())) found.push_back(campaign);
    return found;
}
// Compares the campaign's own code, not the key of the map, so "announce" finds "announce3" and
// "announce4" alike.
List<Ptr<EntityCampaign>> SysDataStore::getCampaignDataAll(CAMPAIGN_KIND kind, const std::string& code,
                                                           bool valid) const {
    List<Ptr<EntityCampaign>> found = getCampaignDataAll(kind, valid);
    std::erase_if(found, [&](const auto& campaign) { return campaign->code != code; });
    return found;
}
// An empty code stands for any code. Campaigns outside their dates are left out either way.
List<Ptr<EntityCampaign>> SysDataStore::GetCampaignAll(CAMPAIGN_KIND kind, const std::string& code) const {
    return code.empty() ? getCampaignDataAll(kind, true) : getCampaignDataAll(kind, code, true);
}
// A negative num takes the first campaign found, whatever its number. Null when none fits.
Ptr<EntityCampaign> SysDataStore::GetCampaignFirst(CAMPAIGN_KIND kind, const std::string& code, int num) const {
    for (const Ptr<EntityCampaign>& campaign : GetCampaignAll(kind, code))
        if (num < 0 || campaign->num == num) return campaign;
    return nullptr;
}
Ptr<EntityCampaign> SysDataStore::getCampaignDataFirst(CAMPAIGN_KIND kind, const std::string& code, bool valid) const {
    const List<Ptr<EntityCampaign>> found = getCampaignDataAll(kind, code, valid);
    return found.empty() ? nullptr : found[0];
}

// Compares the stored round of each ticket exchange with that of the server. With round 2 stored
// and a campaign of num 3, all tickets are removed and 3 is stored, so that a second call changes
// nothing. `round` is a reference, so the assignment below lands in the inventory itself.
void SysDataStore::CheckCampaign() {
    UserInventoryData& inventory = m_UserGameData->m_Inventory;
    const struct {
        const char* code;
        int ticket;
        int& round;
    } exchanges[] = {{"exchange_select_agent", 7301, inventory._agent_exchange_num},
                     {"exchange_select_agent_newcomer", 7302, inventory._agent_exchange_num_newcomer}};
    // Dates are ignored here, so a round counts even outside its period. Neither code is in
    // kNumbered, so the map holds at most one campaign for each and the round can't swing between
    // two.
    for (const Ptr<EntityCampaign>& campaign : getCampaignDataAll(CAMPAIGN_KIND::ITEM_EXCHANGE, false))
        for (const auto& exchange : exchanges) {
            if (campaign->code != exchange.code || campaign->num == exchange.round) continue;
            // Tickets of one round don't count in the next.
            inventory._material->RemoveItem(exchange.ticket, inventory._material->GetAmount(exchange.ticket));
            exchange.round = campaign->num;
        }
}

// m_QuestEventArea has to be filled before this call: events without an area there are dropped,
// and GetHomePopList looks the area up by the same id.
void SysDataStore::SetEventQuest(const List<Ptr<EntityEventQuest>>& datas) {
    m_EventQuest.Clear();
    for (const Ptr<EntityEventQuest>& event : datas)
        if (m_QuestEventArea.Contains(event->event_id)) m_EventQuest[event->event_id] = event;
}
void SysDataStore::SetEventWeeklyTower(const List<Ptr<EntityWeeklyTower>>& datas) {
    // The place in the list is the day, counted from 0.
    for (int day = 0; day < datas.Count(); ++day) m_EventWeeklyTower[day] = datas[day];
}

void SysDataStore::SetLimitedBuy(const List<Ptr<EntityStringIdCount>>& limited_list) {
    // Drops the former counts. From here on m_LimitedBuy tests as set even if the list is empty,
    // which tells "nothing bought" from "not yet told".
    m_LimitedBuy.emplace();
    for (const Ptr<EntityStringIdCount>& product : limited_list) (*m_LimitedBuy)[product->id] = product->count;
}
// Sets the count rather than adding to it, so the caller passes the new total.
void SysDataStore::SetLimitedBuy(const std::string& integrated_id, int count) {
    if (!m_LimitedBuy) m_LimitedBuy.emplace();
    (*m_LimitedBuy)[integrated_id] = count;
}
// One campaign can sell several products, so the counts of all limited products and passes that
// bear its code are summed.
int SysDataStore::GetLimitedBuyCountByCampaign(const std::string& campaign_code) const {
    int count = 0;
    const auto add = [&](const auto& products) {
        for (const auto& product : products)
            if (product._campaign_code == campaign_code) count += GetLimitedBuyCount(product._integrated_id);
    };
    add(Params::Iap()->IAPProductLimiteds);
    add(Params::Iap()->IAPProductPasses);
    return count;
}

void SysDataStore::AddDailyGacha(List<int>& used, int gacha_id) {
    if (!used.Contains(gacha_id)) used.push_back(gacha_id);
}

}  // namespace zel
