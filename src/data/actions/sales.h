// The shop's shelves: campaigns with their packs, and what of them can still be bought.
//
//   for (const Ptr<EntityCampaign>& sale : SalesOf(SHOP_TAB_KIND::PERIOD)) … PacksOf(*sale) …
#pragma once

#include "data/actions/goods.h"

namespace zel {

enum class SHOP_TAB_KIND : int;
struct EntityCampaign;

bool IsShelf(SHOP_TAB_KIND tab);  // of campaigns; others hold single goods
// Those that run and have something for the player.
List<Ptr<EntityCampaign>> SalesOf(SHOP_TAB_KIND tab);
// What can be bought first.
List<Goods> PacksOf(const EntityCampaign& sale);

// Where a wish is met: "gold", "gem" or "key", a campaign with or without its number, or one of its packs.
struct ShelfOf {
    SHOP_TAB_KIND tab{};
    Ptr<EntityCampaign> sale;
};
ShelfOf FindShelf(const std::string& wish);

bool IsSoldOut(const Goods& goods);
int LeftOf(const Goods& goods);             // -1: as often as one likes
std::string CountText(const Goods& goods);  // "あと1回\n購入可能"

}  // namespace zel
