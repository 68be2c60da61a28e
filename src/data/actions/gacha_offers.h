// What the gachas sell to this player now: which of them run, and the draws of each with what is left of them.
//
//   for (const Ptr<EntityCampaign>& gacha : GachasNow()) …                      // null: the usual boxes
//       for (const GachaOffer& offer : OffersOf(gacha, ARMS_KIND::GUN)) …
#pragma once

#include "data/actions/gacha.h"
#include "engine/base/checked.h"

namespace zel {

enum class ARMS_KIND : int;

struct GachaOffer {
    GachaDraw draw;
    std::string label;        // "10回ガチャ"
    std::string note;         // "あと2回購入可能"
    bool is_open = true;      // else it was used up
    bool asks_agent = false;  // the player says first whose arms one of them will be
};

List<Ptr<EntityCampaign>> GachasNow();
bool IsGacha(const EntityCampaign& campaign);
bool HasArmsKinds(const EntityCampaign* gacha);  // a box for each kind of arms; `kind` counts for these alone
std::vector<GachaOffer> OffersOf(const Ptr<EntityCampaign>& gacha, ARMS_KIND kind);
std::vector<GachaOffer> TicketOffersOf(const Ptr<EntityCampaign>& gacha, ARMS_KIND kind);  // for those that one holds

// The boxes of a campaign of which nobody may draw as often as they like. The server counts these.
List<int> CountedBoxes(const Ptr<EntityCampaign>& gacha);
// Offers for the first days don't come back once all are used up. True when that has just happened.
bool CloseFirstOffer(UserGameData& player, const EntityCampaign& gacha);

}  // namespace zel
