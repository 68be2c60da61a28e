// The pictures that explain a campaign.
#pragma once

namespace zel {

struct EntityCampaign;
void ShowCampaignPages(const EntityCampaign& campaign);

}  // namespace zel
