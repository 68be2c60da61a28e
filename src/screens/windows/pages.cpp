#include "screens/windows/pages.h"

#include "data/player/data_store.h"
#include "net/records/campaigns.h"
#include "ui/common/root.h"
#include "ui/widgets/pack_images.h"

namespace zel {

void ShowCampaignPages(const EntityCampaign& campaign) {
    const std::string number = campaign.num < 1 ? "" : std::to_string(campaign.num) + "/";
    const auto pages = Make<List<std::string>>();
    for (const std::string& file : campaign.desc_image_list)
        pages->push_back(
            fmt::format("campaign/{}/{}{}?{}", campaign.code, number, file, Sys::DataStore()->m_ResourceVersion));
    if (!pages->empty()) Sys::CmnUI()->CmnDialog()->Shared<CmnUIPopImage>()->Open(pages);
}

}  // namespace zel
