/*
 * Builds the shop's goods from the product tables and hands out what was bought. GoodsOf() turns
 * each product of a type into Goods with its own list of things, FindGoods() searches these lists
 * by integrated id, and TakeGoods gives out the things in the copy it holds without asking the
 * tables again. Agent packs have no fixed contents: ThingsFor() adds to them by the campaign's
 * agent and by what the player has at the time of the call.
 */
#include "data/actions/goods.h"

#include "app/util/numbers.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_gacha.h"
#include "data/player/agent_growth.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/records/campaigns.h"

namespace zel {

namespace {

// What all products have in common. It is a template because the product types are read by the
// names of their fields alone.
template <class Product>
Goods Plain(REQUIRE_CAP_TYPE type, const Product& from) {
    Goods goods;
    goods.type = type;
    goods.about = from._description;
    goods.product._kind = static_cast<int>(from._kind);
    goods.product._integrated_id = from._integrated_id;
    goods.product._product_id = from._product_id;
    goods.product._price = from._price;
    goods.is_on_web_only = from._webstore_only;
    return goods;
}
// Gold and gems: the name is made from the amount, and the one thing inside carries that amount to
// TakeGoods. `most` keeps its -1, so there is no limit on buying.
template <class Product>
Goods Money(REQUIRE_CAP_TYPE type, const Product& from) {
    const bool is_gold = type == REQUIRE_CAP_TYPE::GOLD;
    Goods goods = Plain(type, from);
    goods.about = "";  // the name says it all
    const std::string amount = UniUtil::Get3ketaFormatStr(from._get_value);
    goods.name = is_gold ? amount + "ゴールド" : fmt::format("ジェム {}個", amount);
    goods.things.emplace_back(is_gold ? INCENTIVE_KIND::GOLD : INCENTIVE_KIND::GEM, 0, from._get_value, "", 0, 0);
    return goods;
}
template <class Product>
Goods GoodsFrom(REQUIRE_CAP_TYPE type, const Product& from, const std::string& name) {
    Goods goods = Plain(type, from);
    goods.name = name;
    goods.most = from._buy_limit;
    goods.things = from._incentives;
    return goods;
}

List<QuestIncentiveData> ThingsFor(const std::string& campaign) {
    const AGENT_ID agent = AgentOfPack(campaign);
    // Also ends here when the campaign is gone and AgentOfPack() had no agent to give; the pack
    // then holds only what its table lists.
    if (!AgentDef::FindAgent(agent)) return {};
    if (campaign == NimbrelDef::AGENT_MAX_PACK_NAME) return AgentDef::GetLevelMaxMaterials(agent);
    constexpr int kGrown = 4;
    List<QuestIncentiveData> things;
    // Depends on the player at this moment: once the agent is unlocked, the same pack no longer
    // lists them.
    if (CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock())  // those arms bring along whoever isn't here
        things.push_back({INCENTIVE_KIND::AGENT, static_cast<int>(agent), 1, "", 0, 0});
    // Arms made for the agent come first, and the opener's arms only if there are none. The loop
    // then keeps just what counts as ARMS, so other personal items don't get into the pack.
    List<int> arms = ArmsDef::GetArmsPersonalItems(agent, false, true);
    if (arms.empty()) arms = AgentDef::GetOpenerArms(agent);
    for (const int item : arms)
        if (ItemDef::IsArms(item) && ArmsDef::GetArmsTypeNameType(ItemDef::GetItem(item)->_type) == ARMS_TYPE::ARMS)
            things.push_back({INCENTIVE_KIND::ITEM, item, 1, "", 0, kGrown});
    for (const QuestIncentiveData& material : AgentDef::GetLevel70Materials(agent)) things.push_back(material);
    return things;
}

}  // namespace

bool IsAgentPack(const std::string& campaign) {
    const auto is_in = [&](const auto& names) { return std::ranges::count(names, campaign) > 0; };
    return campaign == NimbrelDef::AGENT_MAX_PACK_NAME || is_in(NimbrelDef::GAISEN_PACK_NAMES) ||
           is_in(NimbrelDef::KOURIN_PACK_NAMES) || is_in(NimbrelDef::FESTIVAL_PACK_NAMES);
}
// It stays so when the sale is over, for whoever has paid and not had it.
AGENT_ID AgentOfPack(const std::string& campaign) {
    if (!IsAgentPack(campaign)) return {};
    // The agent sits in a field of its own for the pack named AGENT_MAX_PACK_NAME, and in param1
    // for all other packs.
    for (const auto& [key, each] : Sys::DataStore()->m_Campaign)
        if (each->code == campaign)
            return AGENT_ID{campaign == NimbrelDef::AGENT_MAX_PACK_NAME ? each->agent_max_pack_agent_id : each->param1};
    return {};
}

List<Goods> GoodsOf(REQUIRE_CAP_TYPE type) {
    using enum REQUIRE_CAP_TYPE;
    const IapParam& shop = *Params::Iap();
    List<Goods> goods;
    if (type == GOLD)
        for (const auto& each : shop.IAPProductGolds) goods.push_back(Money(type, each));
    if (type == GEM)
        for (const auto& each : shop.IAPProductGems) goods.push_back(Money(type, each));
    if (type == LIMITED)
        for (const auto& each : shop.IAPProductLimiteds) {
            goods.push_back(GoodsFrom(type, each, each._limited_name));
            Goods& pack = goods.back();
            pack.campaign = each._campaign_code;
            pack.picture = each._tex_name;
            pack.is_daily = each._term_kind == TERM_KIND::DAYLY;
            // What the agent needs is put behind the things that the table already gives the pack.
            if (IsAgentPack(pack.campaign))
                for (const QuestIncentiveData& thing : ThingsFor(pack.campaign)) pack.things.push_back(thing);
        }
    if (type == PASS)
        for (const auto& each : shop.IAPProductPasses) {
            goods.push_back(GoodsFrom(type, each, each._pass_name));
            goods.back().campaign = each._campaign_code;
            goods.back().picture = each._tex_name;
        }
    if (type == KEY)
        for (const auto& each : shop.IAPProductKeys) goods.push_back(GoodsFrom(type, each, each._key_name));
    return goods;
}

// Builds the goods type by type until one fits. The result is a copy, so it outlives the lists
// searched here.
std::optional<Goods> FindGoods(const std::string& integrated_id) {
    using enum REQUIRE_CAP_TYPE;
    for (const REQUIRE_CAP_TYPE type : {GOLD, GEM, LIMITED, PASS, KEY})
        for (const Goods& goods : GoodsOf(type))
            if (goods.product._integrated_id == integrated_id) return goods;
    return std::nullopt;
}

Received TakeGoods::Do(UserGameData& player) const {
    Received received;
    for (const QuestIncentiveData& thing : goods.things) {
        // Only money itself counts as paid for; what a pack brings beside other things is a gift.
        if (goods.type == REQUIRE_CAP_TYPE::GOLD)
            player.AddGold(thing.m_Count, true);
        else if (goods.type == REQUIRE_CAP_TYPE::GEM)
            player.AddGem(thing.m_Count, true);
        else {
            // ReceiveOrMail() gets `received` and notes there itself what became of the thing; the
            // `continue` keeps it from being entered a second time below.
            ReceiveOrMail(player, thing, "ショップ", received, 0, goods.name + "を購入して獲得");
            continue;
        }
        received.rewards.push_back(thing);
    }
    return received;
}

}  // namespace zel
