/*
 * Pairs tile names with functions that look for a running campaign in the data store, so that home
 * can go through one table and read null as nothing to show. All finders share one signature,
 * though only FreeGacha looks at the home data it is given.
 */
#include "screens/home/offers.h"

#include "data/defs/enums/campaign.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "net/messages/home.h"
#include "net/records/campaigns.h"

namespace zel {

namespace {

using enum CAMPAIGN_KIND;
using Campaign = Ptr<EntityCampaign>;
using News = const JsonResChunkGetHomeData&;

template <CAMPAIGN_KIND kind>
Campaign First(News) {
    return Sys::DataStore()->GetCampaignFirst(kind);
}
Campaign Named(CAMPAIGN_KIND kind, const std::string& code) { return Sys::DataStore()->GetCampaignFirst(kind, code); }

// A pack is offered until it was bought.
template <const auto& kNames>
Campaign Pack(News) {
    // The order of the names decides: if the first pack is bought and the second is running with a
    // count of 0, the second is offered.
    for (const char* name : kNames)
        if (const Campaign pack = Named(LIMITED_SHOP_SALE, name); pack && !Sys::DataStore()->GetLimitedBuyCount(name))
            return pack;
    return nullptr;
}
Campaign FreeGacha(News news) {
    const Campaign gacha = Named(LIMITED_GACHA, NimbrelDef::FREE_GACHA_NAME);
    // The campaign's num picks the counter that must be above 0. A num of 3 stays closed whatever
    // the counters say.
    const bool is_open = gacha && ((gacha->num == 2 && news.is_camp_free_gacha > 0) ||
                                   (gacha->num == 1 && news.is_year_camp_free_gacha > 0));
    return is_open ? gacha : nullptr;
}

// A lambda here must capture nothing, or it won't convert to the plain function pointer in
// HomeOffer.
constexpr HomeOffer kOffers[] = {
    {"Pass", [](News) { return Named(SHOP_SALE, "premium_pass"); }},
    {"FreeGacha", FreeGacha},
    {"Comeback", First<COMEBACK_GACHA>},
    {"ComebackSale", First<COMEBACK_SALE>},
    {"Gaisen", Pack<NimbrelDef::GAISEN_PACK_NAMES>},
    {"Kourin", Pack<NimbrelDef::KOURIN_PACK_NAMES>},
    {"Festival", Pack<NimbrelDef::FESTIVAL_PACK_NAMES>},
    {"Term", [](News) { return Named(CAMPAIGN_MISSION, "term_mission"); }},
    {"Cashback", [](News) { return Named(CAMPAIGN_MISSION, "gem_cashback"); }},
    {"Year", [](News) { return Named(ANNOUNCE, "year_camp"); }},
    {"Collabo", First<COLLABO>},
    {"Post", First<X_CAMPAIGN>},
};

}  // namespace

std::span<const HomeOffer> HomeOffers() { return kOffers; }

}  // namespace zel
