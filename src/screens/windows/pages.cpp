/*
 * Turns a campaign's image names into paths and opens them in a picture window; without images
 * nothing opens.
 */
#include "screens/windows/pages.h"

#include "data/player/server_files.h"
#include "net/records/campaigns.h"
#include "ui/common/pictures.h"

namespace zel {

Routine ShowCampaignPages(Component&, Ptr<EntityCampaign> campaign) {
    List<std::string> pages;
    for (const std::string& file : campaign->desc_image_list) pages.push_back(CampaignPath(*campaign, file));
    if (!pages.empty()) co_await Open<PicturesWindow>(pages);
}

}  // namespace zel
