// The pictures that explain a campaign.
#pragma once

#include "engine/object/routine.h"

namespace zel {

struct EntityCampaign;
std::string PathOf(const EntityCampaign& campaign, const std::string& file);  // of its files on the server
Routine ShowCampaignPages(Component& owner, Ptr<EntityCampaign> campaign);

}  // namespace zel
