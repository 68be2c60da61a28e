// The events by which the outside services tell players' ways apart. Keys that begin with "af_" are the attribution
// service's own.
#include "app/outside/external.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/shop.h"
#include "data/defs/log_parameter.h"
#include "data/defs/params/gacha.h"
#include "data/defs/params/purchase.h"
#include "data/player/data_store.h"
#include "engine/base/text.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"

namespace zel {

namespace {

std::string Text(auto value) { return fmt::format("{}", value); }

template <NamedEnum E>
std::string Lower(E value) {
    // Qualified, to reach the version for text rather than this template, which hides it within
    // the unnamed namespace.
    return zel::Lower(EnumText(value));
}

}  // namespace

// ----------------------------------------------------------------------------------------------------------- analytics

void SysExternal::AnalyticsLogEvent(const std::string& name, const Device::Values& values) {
    // An empty name is how OfCapital calls off an event, so this test must stay even if every
    // direct caller passes a name.
    if (!m_IsAnalyticsStarted || name.empty()) return;
    if (const Ptr<EntityCustomer>& customer = Sys::DataStore()->m_Customer) {
        const std::string id = Text(customer->user_id);
        // The exchange stores the new id and compares it with the old one, so the user is reported
        // before the first event that has a customer and again only when the id changes. Until the
        // customer is loaded, events go out without it.
        if (id != std::exchange(m_UserId, id)) Device::Report("analytics", "user", {{"UserId", id}});
    }
    Device::Report("analytics", name, values);
}

static const char* OfCapital(REQUIRE_CAP_TYPE type, const char* gold, const char* gem) {
    // Anything but gold and gems gives an empty name, which AnalyticsLogEvent then drops. The two
    // capital events below can therefore be called for any type.
    return type == REQUIRE_CAP_TYPE::GOLD ? gold : type == REQUIRE_CAP_TYPE::GEM ? gem : "";
}
void SysExternal::AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE type, const std::string& location, int value) {
    // Gold goes under a name of the game's own and gems under a literal one, so the two are
    // counted as separate events.
    AnalyticsLogEvent(OfCapital(type, AnalyticsCustomEvent_EarnGold, "earn_virtual_currency"),
                      {{"virtual_currency_name", EnumText(type)}, {"value", Text(value)}, {"location", location}});
}
void SysExternal::AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE type, const std::string& item, int value) {
    AnalyticsLogEvent(OfCapital(type, AnalyticsCustomEvent_SpendGold, "spend_virtual_currency"),
                      {{"virtual_currency_name", EnumText(type)}, {"item_name", item}, {"value", Text(value)}});
}
void SysExternal::AnalyticsGetItemEvent(const std::string& item, int item_id, int value) {
    AnalyticsLogEvent(AnalyticsCustomEvent_EarnItem,
                      {{"item_name", item}, {"item_id", Text(item_id)}, {"value", Text(value)}});
}
void SysExternal::AnalyticsUseItemEvent(const std::string& item, int item_id, int value) {
    AnalyticsLogEvent(AnalyticsCustomEvent_SpendItem,
                      {{"item_name", item}, {"item_id", Text(item_id)}, {"value", Text(value)}});
}
void SysExternal::PostScoreEvent(const std::string& name, const std::string& score) {
    // Only this half waits for Startup; the attribution half below is sent regardless.
    AnalyticsLogEvent(name, {{"conv_param", score}});
    AttributionSimpleEvent(name, {{"conv_param", score}});
}

// --------------------------------------------------------------------------------------------------------- attribution

void SysExternal::AttributionSimpleEvent(const std::string& key, const Device::Values& values) {
    // There is no check of m_IsAnalyticsStarted here: attribution does not depend on whether
    // analytics could start. The other attribution events pass through this method.
    Device::Report("attribution", key, values);
}
void SysExternal::AttributionBuyEvent(const std::string& item, const std::string& price) {
    // Item and price become part of the key, so each pair is an event of its own: "sword" and
    // "300" give "buy_sword_300".
    AttributionSimpleEvent(fmt::format("buy_{}_{}", item, price));
}
void SysExternal::AttributionLoginEvent(int period) {
    // A period of 0 is a plain login, "af_login"; a period of 3 gives "login_cont_3".
    AttributionSimpleEvent(period < 1 ? "af_login" : fmt::format("login_cont_{}", period));
}
void SysExternal::AttributionTutorialEvent(const std::string& content_id, bool success) {
    // The outcome travels as the text "True" or "False", since the values are texts.
    AttributionSimpleEvent("af_tutorial_completion",
                           {{"af_content_id", content_id}, {"af_success", success ? "True" : "False"}});
}
void SysExternal::AttributionCustomTutorialEvent(const std::string& name) {
    // The name joins the key rather than the values, so each step is counted separately;
    // AttributionBattleEvent uses this for early story stages.
    AttributionSimpleEvent("tutorial_" + name);
}
void SysExternal::AttributionGachaEvent(const GachaBoxParam& gacha, int ticket_id) {
    // A ticket id below 1 means the draw was paid with gems. The id is sent in either case, so
    // "resource" is what tells the two apart.
    AttributionSimpleEvent("gacha_" + Lower(gacha._arms_kind), {{"af_content_id", Text(gacha._gacha_id)},
                                                                {"gacha_type", EnumText(gacha._gacha_type)},
                                                                {"resource", ticket_id < 1 ? "gem" : "ticket"},
                                                                {"ticket_id", Text(ticket_id)}});
}

void SysExternal::AttributionBattleEvent(const Battle& battle, QUEST_RESULT result, bool cleared_before) {
    switch (battle.kind) {
        case QUEST_KIND::STORY:
            // Only the first win of a stage in area 1 counts, as a step of the tutorial: stage 3
            // there gives "tutorial_stage1_3". Defeats, repeats and later areas send nothing.
            if (result == QUEST_RESULT::WIN && !cleared_before && battle.area_no == 1)
                AttributionCustomTutorialEvent(fmt::format("stage{}_{}", battle.area_no, battle.stage_no));
            break;
        case QUEST_KIND::TOWER:
        case QUEST_KIND::EX_TOWER:
        case QUEST_KIND::BIG_BOSS:
            // These kinds report every result, and cleared_before plays no part. The key carries
            // the event and the content id the stage, so stages of one event share a key.
            AttributionSimpleEvent(fmt::format("battle_{}_{}", Lower(battle.kind), battle.event_id),
                                   {{"af_content_id", Text(battle.stage_id)}, {"result", Lower(result)}});
            break;
        // Battles of other kinds are not reported.
        default:
            break;
    }
}

void SysExternal::AttributionOfferwallEvent(const std::string& key) {
    AttributionSimpleEvent(key);
    // The game server gets the same key in its activity log, besides the attribution service.
    Sys::Net()->SendActivityLog("offerwall_event", {{"event_key", key}});
}

// --------------------------------------------------------------------------------------------------------------- sales

void SysExternal::AttributionPuchaseEvent(const Sale& sale) {
    // The price is sent as revenue for a quantity of one, so a sale of several pieces has to
    // arrive with its total price.
    AttributionSimpleEvent("af_purchase", {{"af_content_id", sale.content_id},
                                           {"af_content_type", sale.item},
                                           {"af_order_id", sale.order_id},
                                           {"af_revenue", Text(sale.price)},
                                           {"af_quantity", "1"},
                                           {"af_currency", sale.currency}});
    // A second event puts item and price into the key. An item "WebStore_x" at 4.99 gives
    // "buy_purchase_webstore_x_4.99".
    AttributionBuyEvent("purchase_" + Lower(sale.item), Text(sale.price));
}
// Whoever has paid is counted in any case.
void SysExternal::AnalyticsPuchaseEvent(const Sale& sale) {
    // Calls the device directly, past the start check in AnalyticsLogEvent, so a sale made before
    // Startup still goes out. The user id is not refreshed on this path.
    Device::Report("analytics", "purchase",
                   {{"item_id", sale.content_id},
                    {"item_name", sale.item},
                    {"transaction_id", sale.order_id},
                    {"value", Text(sale.price)},
                    {"currency", sale.currency},
                    {"quantity", "1"}});
}

void SysExternal::PushPurchaseEvent(REQUIRE_CAP_TYPE type, const IAPProductBaseParam& product,
                                    const std::string& order_id) {
    // Limited products get their kind appended, which keeps them apart in the key that
    // AttributionPuchaseEvent builds.
    const std::string item = type == REQUIRE_CAP_TYPE::GOLD      ? "Gold"
                             : type == REQUIRE_CAP_TYPE::GEM     ? "Gem"
                             : type == REQUIRE_CAP_TYPE::LIMITED ? "Limited" + Text(product._kind)
                                                                 : "";
    // The price is taken as yen. Only attribution is told from here, whereas
    // PushOuterPurchaseEvent tells both services.
    AttributionPuchaseEvent({item, product._integrated_id, "JPY", static_cast<double>(product._price), order_id});
}
void SysExternal::PushOuterPurchaseEvent(const std::string& integrated_id, const std::string& currency, double price,
                                         const std::string& order_id) {
    // The values follow the order of Sale's fields. Its first three are all strings, so swapping
    // two of them would compile and mix up the reports.
    const Sale sale{"WebStore_" + integrated_id, integrated_id, currency, price, order_id};
    AttributionPuchaseEvent(sale);
    AnalyticsPuchaseEvent(sale);
}

}  // namespace zel
