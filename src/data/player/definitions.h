// Look-ups that need the master data, what the server told, or downloaded packs. Those that need a parameter set alone
// stand beside it in data/defs.
#pragma once

#include "data/defs/enums/atlas.h"
#include "data/defs/nimbrel_def.h"
#include "engine/draw/atlas.h"

namespace zel {

enum class INCENTIVE_KIND : int;

class Sprite;
class Texture;
struct EntityCampaign;
struct EntityHelp;

namespace NimbrelDef {

Ptr<EntityHelp> GetHelp(const std::string& keyword);  // null when there is none

// "ジェム×{0}", for the caller to fill in the count; the bare name of a single item.
std::string GetIncentiveText(INCENTIVE_KIND kind, int data, int count);
void SetIncentiveSprite(Sprite& sprite, INCENTIVE_KIND kind, int data);

// Points of one gacha count for all campaigns that share their stock.
std::string GetGachaPointCode(const EntityCampaign& campaign);
int GetGachaPointAmount(const std::string& code);
inline int GetGachaPointAmount(const EntityCampaign& campaign) {
    return GetGachaPointAmount(GetGachaPointCode(campaign));
}

bool IsTapjoyOfferwallCheck();  // may the offer wall be shown?
// Is the shop closed until the store has its new catalogue? `price` asks the store for a product's price.
bool IsShopUpdateCheck(bool is_mainte_user, const std::function<int(const std::string& integrated_id)>& price);

Ptr<Texture> GetBuffTextTexture(const std::string& group, const std::string& asset_name);

}  // namespace NimbrelDef

}  // namespace zel
