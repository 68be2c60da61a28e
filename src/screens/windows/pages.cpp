#include "screens/windows/pages.h"

#include "data/player/data_store.h"
#include "net/records/campaigns.h"
#include "ui/common/pictures.h"

namespace zel {

std::string PathOf(const EntityCampaign& campaign, const std::string& file) {
    const std::string& version = Sys::DataStore()->m_ResourceVersion;
    if (file.starts_with('/')) return fmt::format("{}?{}", file.substr(1), version);
    return campaign.num < 1 ? fmt::format("campaign/{}/{}?{}", campaign.code, file, version)
                            : fmt::format("campaign/{}/{}/{}?{}", campaign.code, campaign.num, file, version);
}

Routine ShowCampaignPages(Component&, Ptr<EntityCampaign> campaign) {
    List<std::string> pages;
    for (const std::string& file : campaign->desc_image_list) pages.push_back(PathOf(*campaign, file));
    if (!pages.empty()) co_await Open<PicturesWindow>(pages);
}

}  // namespace zel
