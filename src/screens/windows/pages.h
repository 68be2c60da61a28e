// The pictures that explain a campaign.
#pragma once

#include "engine/object/routine.h"

namespace zel {

struct EntityCampaign;
Routine ShowCampaignPages(Component& owner, Ptr<EntityCampaign> campaign);

}  // namespace zel
