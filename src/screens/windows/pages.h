// The pictures that explain a campaign.
#pragma once

namespace zel {

struct EntityCampaign;
std::string PathOf(const EntityCampaign& campaign, const std::string& file);  // of its files on the server
void ShowCampaignPages(const EntityCampaign& campaign);

}  // namespace zel
