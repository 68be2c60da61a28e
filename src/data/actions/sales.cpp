/*
 * Decides which sales the shop's tabs show, which packs each holds, and what is said of the number
 * left. SalesOf filters the campaigns through IsListed, and PacksOf arranges the goods of one of
 * them; FindShelf searches the same lists for a wish. IsSoldOut rests on LeftOf, where 0 means
 * sold out and -1 unlimited, worked out afresh from the data store.
 */
#include "data/actions/sales.h"

#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/purchase.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

namespace {

using enum CAMPAIGN_KIND;
using Tab = SHOP_TAB_KIND;

constexpr CAMPAIGN_KIND kPacks[] = {SHOP_SALE}, kGrowth[] = {SHOP_SALE_GROWTH},
                        kPeriod[] = {LIMITED_SHOP_SALE, ENTRY_SALE, COMEBACK_SALE, WEBSTORE};
// An empty span marks a tab that isn't a shelf of sales: IsShelf says no, and IsListed finds no
// kind to match.
std::span<const CAMPAIGN_KIND> KindsOf(SHOP_TAB_KIND tab) {
    if (tab == Tab::LIMITED) return kPacks;
    if (tab == Tab::LIMITED_2) return kGrowth;
    return tab == Tab::PERIOD ? std::span<const CAMPAIGN_KIND>(kPeriod) : std::span<const CAMPAIGN_KIND>();
}

bool IsPass(const std::string& sale) {
    constexpr std::string_view kPasses[] = {"daily_jem_pack", "daily_gem_pack", "novice_daily_gem_pack",
                                            "premium_pass"};
    return std::ranges::count(kPasses, sale) > 0;
}
// Of these nothing is left to see once they are sold out.
bool LeavesWhenSold(const std::string& sale) { return sale.starts_with("release_pack") || IsAgentPack(sale); }
bool IsAlwaysThere(const std::string& sale) { return sale == "simple_pack"; }

List<Goods> AllOf(const std::string& sale) {
    List<Goods> packs;
    for (const REQUIRE_CAP_TYPE type : {REQUIRE_CAP_TYPE::LIMITED, REQUIRE_CAP_TYPE::PASS})
        for (const Goods& goods : GoodsOf(type))
            if (goods.campaign == sale) packs.push_back(goods);
    return packs;
}

bool IsListed(const EntityCampaign& sale, SHOP_TAB_KIND tab) {
    const std::string& code = sale.code;
    if (!sale.IsValidDate() || std::ranges::count(KindsOf(tab), sale.kind) < 1) return false;
    if (sale.kind == WEBSTORE) return true;  // a way out to other shelves
    const List<Goods> packs = AllOf(code);
    if (packs.empty()) return false;  // there would be nothing to open
    // A pass stays listed when sold out, since CountText still has its days to show. Other sales
    // need one pack left, except under PERIOD, where just those of LeavesWhenSold go.
    return IsPass(code) || !std::ranges::all_of(packs, IsSoldOut) || (tab == Tab::PERIOD && !LeavesWhenSold(code));
}

}  // namespace

bool IsShelf(SHOP_TAB_KIND tab) { return !KindsOf(tab).empty(); }

List<Ptr<EntityCampaign>> SalesOf(SHOP_TAB_KIND tab) {
    List<Ptr<EntityCampaign>> sales;
    for (const auto& [key, sale] : Sys::DataStore()->m_Campaign)
        if (IsListed(*sale, tab)) sales.push_back(sale);
    return sales;
}

List<Goods> PacksOf(const EntityCampaign& sale) {
    List<Goods> packs = AllOf(sale.code);
    const bool hides = sale.kind == SHOP_SALE && !IsAlwaysThere(sale.code) && !IsPass(sale.code);
    if (hides) std::erase_if(packs, IsSoldOut);
    // false sorts before true, so sold out packs sink to the end; the stable sort keeps the order
    // within both groups.
    std::ranges::stable_sort(packs, {}, IsSoldOut);
    return packs;
}

ShelfOf FindShelf(const std::string& wish) {
    if (wish == "gold") return {Tab::GOLD, nullptr};
    if (wish == "gem") return {Tab::GEM, nullptr};
    if (wish == "key") return {Tab::KEY, nullptr};
    // Whatever follows a colon is dropped: "simple_pack:2" looks for simple_pack, and without a
    // colon the whole wish is the name.
    const std::string name = wish.substr(0, wish.find(':'));
    for (const SHOP_TAB_KIND tab : {Tab::LIMITED, Tab::LIMITED_2, Tab::PERIOD})
        for (const Ptr<EntityCampaign>& sale : SalesOf(tab)) {
            const auto is_wanted = [&](const Goods& goods) { return goods.product._integrated_id == name; };
            if (!name.empty() && (sale->code == name || std::ranges::any_of(AllOf(sale->code), is_wanted)))
                return {tab, sale};
        }
    // Whoever has taken something of a newcomer's offer needn't see it first.
    const auto calls = [](const Ptr<EntityCampaign>& sale) {
        return sale->kind != ENTRY_SALE || Sys::DataStore()->GetLimitedBuyCountByCampaign(sale->code) == 0;
    };
    // Nothing matched, so no sale is named: PERIOD if one there still calls, otherwise LIMITED.
    return {std::ranges::any_of(SalesOf(Tab::PERIOD), calls) ? Tab::PERIOD : Tab::LIMITED, nullptr};
}

bool IsSoldOut(const Goods& goods) { return LeftOf(goods) == 0; }
int LeftOf(const Goods& goods) {
    // With most at 3 and 1 bought, 2 are left. A running pass with most at 1 and 20 days gives
    // -19, which max lifts to 0, so it is sold out until it has run down.
    if (goods.most < 0 || IsAlwaysThere(goods.campaign)) return -1;
    // Of a pass the server tells how many days it still runs.
    return std::max(goods.most - Sys::DataStore()->GetLimitedBuyCount(goods.product._integrated_id), 0);
}
std::string CountText(const Goods& goods) {
    const int left = LeftOf(goods), held = Sys::DataStore()->GetLimitedBuyCount(goods.product._integrated_id);
    const List<IAPProductPassParam>& passes = Params::Iap()->IAPProductPasses;
    const auto pass = std::ranges::find(passes, goods.product._integrated_id, &IAPProductPassParam::_integrated_id);
    // Asked first, so that this kind gets the event's remaining time even if its goods are of type
    // PASS.
    if (pass != passes.end() && pass->_kind == SHOP_PASS_KIND::PASS_3) {  // for as long as sudden shadows come
        const Ptr<EntityEventQuest> event = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA);
        return "次回更新まで" + (event ? "\n" + event->GetDiffTimeLabel("あと").value_or("") : "");
    }
    if (goods.type == REQUIRE_CAP_TYPE::PASS) return held > 0 ? fmt::format("あと{}日\n毎日貰える!", held) : "";
    if (left > 0) return fmt::format("あと{}回\n購入可能", left);
    // Besides the unlimited, only 0 gets here: daily goods say when they return, others say
    // nothing.
    return left < 0 ? "購入\n無制限" : goods.is_daily ? "翌日5時\nに更新" : "";
}

}  // namespace zel
