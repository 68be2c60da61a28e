/*
 * Looks up help, items, gacha points and remote settings by key, and turns a miss into a plain
 * answer such as an empty text, zero or false. The item look-up serves both the text and the
 * picture of an incentive, and the stock look-up yields the code under which gacha points are then
 * read. The two checks against the clock parse their limits anew on each call, so a limit that
 * does not parse decides the answer by itself.
 */
#include "data/player/definitions.h"

#include "app/services/event_counter.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/defs/skill_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "engine/base/text.h"
#include "engine/widget/sprite.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/resource_loader.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"

namespace zel::NimbrelDef {

namespace {

// Kinds other than ITEM and ACC_UP have no row here, so their text comes out empty and their
// sprite stays as it was.
const item_master_tblRow* ItemOf(INCENTIVE_KIND kind, int data) {
    const bool isItem = kind == INCENTIVE_KIND::ITEM || kind == INCENTIVE_KIND::ACC_UP;
    return isItem ? Sys::DataStore()->m_ItemMaster.Find(data) : nullptr;
}

// The code under which the points of that stock are kept; empty when the campaign keeps its own.
template <class Pickup>
std::string StockOf(const Pickup* pickup) {
    if (!pickup || !pickup->_stock_mode || pickup->_stock_type == GACHA_COUNT_STOCK::NONE) return {};
    return Lower(EnumText(pickup->_stock_type));
}

}  // namespace

Ptr<EntityHelp> GetHelp(const std::string& keyword) { return Sys::DataStore()->m_HelpMaster.Get(keyword); }

std::string GetIncentiveText(INCENTIVE_KIND kind, int data, int count) {
    switch (kind) {
        case INCENTIVE_KIND::GOLD:
            return "ゴールド×{0}";
        case INCENTIVE_KIND::GEM:
            return "ジェム×{0}";
        case INCENTIVE_KIND::AP:
            return "AP×{0}";
        default: {
            const item_master_tblRow* item = ItemOf(kind, data);
            return item ? item->_name + (count > 1 ? "×{0}" : "") : "";
        }
    }
}

void SetIncentiveSprite(Sprite& sprite, INCENTIVE_KIND kind, int data) {
    const item_master_tblRow* item = ItemOf(kind, data);
    const List<AssetName>& atlases = Params::UICmn()->ItemAtlases;
    // The atlas number comes from the item's row, so it is held against both ends of the list
    // before it is used as an index.
    if (!item || item->_atlas < 0 || item->_atlas >= atlases.Count()) return;
    if (const Ptr<Atlas> atlas = Atlas::Find(atlases[item->_atlas])) sprite.Set(atlas, std::to_string(data));
}

std::string GetGachaPointCode(const EntityCampaign& campaign) {
    std::string stock;
    if (campaign.kind == CAMPAIGN_KIND::PICKUP_GACHA)
        stock = StockOf(GetPickupGacha(campaign.num));
    else if (campaign.kind == CAMPAIGN_KIND::PICKUP_GACHA_CAMP_CAT)
        stock = StockOf(GetPickupGachaCampCat(campaign.num));
    // With the code "ab", campaign 12 without a stock gives "ab_12"; with a stock whose name is
    // RED it gives "ab_red", the same for every campaign of that code and stock.
    return campaign.code + "_" + (stock.empty() ? std::to_string(campaign.num) : stock);
}
int GetGachaPointAmount(const std::string& code) {
    const Ptr<EntityGachaPoint> points = Sys::DataStore()->m_GachaPoint.Get(code);
    return points ? points->point : 0;
}

bool IsTapjoyOfferwallCheck() {
    const SysDataStore& store = *Sys::DataStore();
    if (!store.m_Customer) return false;
    const auto start = DateTime::Parse(RemoteParam("TapjoyOfferwallStart"));
    const auto end = DateTime::Parse(RemoteParam("TapjoyOfferwallEnd"));
    const auto created = DateTime::Parse(store.m_Customer->created);
    const DateTime now = DateTime::LocalNow();
    if (!start || !end || !created) return false;
    // Both the account's creation and the present must lie in the window, with both ends included.
    if (*created < *start || *created > *end || now < *start || now > *end) return false;
    if (store.m_Customer->agency != "smaad_int") return true;
    // Players whom that agency brought see it for a month. A limit leaves only those of two adverts, which no desktop
    // knows of.
    return now <= created->AddDays(30) && RemoteParam("offerwall_limit") != "true";
}

bool IsShopUpdateCheck(bool is_mainte_user, const std::function<int(const std::string&)>& price) {
    // This stands before the clock is read, so that the switch keeps the shop open for maintenance
    // users at any time.
    if (is_mainte_user && IsRemoteOn("ShopUpdateLockDevelop")) return false;
    const auto start = DateTime::Parse(RemoteParam("ShopUpdateLockStartTime"));
    if (!start || DateTime::LocalNow() < *start) return false;
    const auto expected = ParseNumber(RemoteParam("ShopUpdateLockCheckPrice"));
    // If 480 is expected, the shop stays closed while the store still answers 120 and opens once
    // it answers 480. Without a readable number it is open, and the store is not asked at all.
    return expected && price(RemoteParam("ShopUpdateLockCheckIntegratedId")) != *expected;
}

Ptr<Texture> GetBuffTextTexture(const std::string& group, const std::string& asset_name) {
    // Only the pack's path is in lower case: "Buff" and "Atk" lead to "buff_/atk", while the asset
    // inside is still asked for as "Atk".
    const std::string pack = Lower(group) + "_/" + Lower(asset_name);
    const PackedAsset asset =
        AssetBundleManager::Contains(pack) ? AssetBundleManager::GetAsset(pack, asset_name) : nullptr;
    if (!asset) EventCounter::Get().CrashReportCustomLog(fmt::format("asset_load_error,{},{}", pack, asset_name));
    return TextureOf(asset);
}

}  // namespace zel::NimbrelDef
