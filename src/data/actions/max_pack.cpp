/*
 * Opens the limited offer on the campaigns the data store already holds, and tells whether it can
 * be bought now; both functions go by the same name for campaign and purchase.
 */
#include "data/actions/max_pack.h"

#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "net/records/campaigns.h"

namespace zel {

static constexpr const char* kMaxPack = NimbrelDef::AGENT_MAX_PACK_NAME;  // the campaign and what it sells

void OpenMaxPack(const MaxPack& pack) {
    // IsMaxPackOpen needs a purchase count of 0, so an earlier purchase must be cleared for the
    // new offer to show.
    Sys::DataStore()->SetLimitedBuy(kMaxPack, 0);
    for (const auto& [key, campaign] : Sys::DataStore()->m_Campaign) {
        if (campaign->code != kMaxPack) continue;
        campaign->start_date = pack.start;
        campaign->end_date = pack.end;
        campaign->agent_max_pack_agent_id = pack.agent;
    }
}

bool IsMaxPackOpen() {
    const auto& campaigns = Sys::DataStore()->m_Campaign;
    return !Sys::DataStore()->GetLimitedBuyCount(kMaxPack) && std::ranges::any_of(campaigns, [](const auto& entry) {
        return entry.second->code == kMaxPack && entry.second->IsValidDate();
    });
}

}  // namespace zel
