// The tiles of home that come and go with what runs now: each stands in the menu's template under its name.
#pragma once

#include "engine/base/checked.h"

#include <string_view>

namespace zel {

struct EntityCampaign;
struct JsonResChunkGetHomeData;

struct HomeOffer {
    std::string_view tile;
    Ptr<EntityCampaign> (*find)(const JsonResChunkGetHomeData& news);  // null: nothing on offer
};

std::span<const HomeOffer> HomeOffers();

}  // namespace zel
