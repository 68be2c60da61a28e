/*
 * Reports a finished draw to the server and the statistics, and trades points for a weapon.
 * ReportDraw turns the draw into a message owed to the server, waits for the save, updates the
 * local tallies in the data store and at last waits for the answer, which DrawTold reads.
 * ExchangePoints works the other way round: nothing is given until the server's answer reaches
 * PointsExchanged, which then hands out the item. Both answers can pass through SetPoints, where
 * the server's count of points replaces the local one.
 */
#include "screens/gacha/report.h"

#include "app/outside/external.h"
#include "data/actions/max_pack.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/connection.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/gacha.h"
#include "data/player/agent_gacha.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "ui/common/deal.h"
#include "ui/common/save.h"

namespace zel {

namespace {

// The cast lets enums through as well as numbers: items 3001 and 3002 become "3001,3002". An empty
// list gives an empty string.
template <class T>
std::string Joined(const List<T>& ids) {
    std::string joined;
    for (const T id : ids) joined += (joined.empty() ? "" : ",") + std::to_string(static_cast<int>(id));
    return joined;
}

std::string KindName(const GachaBoxParam& box) {
    return box._arms_kind == ARMS_KIND::MAX_NUM ? "" : EnumText(box._arms_kind);
}

// The statistics tell the boxes that are always there from those of a few days.
void CountDraw(const GachaDraw& draw, int gems) {
    const EntityCampaign* gacha = draw.campaign.get();
    const GachaBoxParam& box = *draw.box;
    // A redraw box is never usual, whatever its campaign is; any other box without a campaign is.
    const bool is_usual = !box._is_redraw &&
                          (!gacha || gacha->IsPickupGacha() || gacha->IsLegendGacha() || gacha->IsPickupGachaCampCat());
    const char* name = box._is_redraw ? "引き直しガチャ" : is_usual ? "通常ガチャ" : "72時間限定ガチャ";
    SysExternal& outside = *Sys::External();
    if (gems > 0) {
        outside.AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE::GEM, KindName(box) + name, gems);
        outside.AttributionGachaEvent(box, draw.ticket_id);
    }
    // A usual draw that cost no gems is left out altogether, while a limited or redraw box is
    // counted even at 0 gems. Usual boxes share the prefix "gacha"; the others carry their own
    // gacha type.
    if (gems > 0 || !is_usual)
        outside.AttributionBuyEvent(
            Lower(fmt::format("{}_{}", is_usual ? "gacha" : EnumText(box._gacha_type), EnumText(box._arms_kind))),
            std::to_string(gems));
}

// Must run after the draw was applied to the player: the amounts before it come from drawn, but
// gems and tickets after it are read from the current player. draw.box must not be null.
JsonReqGachaPurchaseFin MessageOf(const GachaDraw& draw, const GachaDrawn& drawn) {
    using Kind = GachaDraw::Kind;
    const UserGameData& player = CurrentPlayer();
    JsonReqGachaPurchaseFin::Draw told{*draw.box};
    told.gem = drawn.use_gem;
    told.before_gem = drawn.before_gem;
    told.after_gem = drawn.use_gem > 0 ? player.m_GemData.GetAmount() : 0;
    told.ticket_id = draw.kind == Kind::Ticket ? draw.ticket_id : 0;
    told.before_ticket = drawn.before_ticket;
    told.after_ticket = told.ticket_id ? TicketsOf(player, told.ticket_id) : 0;
    told.before_stock = drawn.before_stock;
    told.after_stock = drawn.after_stock.value_or(0);
    told.lot_param = Joined(drawn.items);
    told.new_agent_param = Joined(drawn.agents);
    told.lot_count = draw.kind == Kind::Free ? 1 : draw.Uses();
    if (draw.campaign) {
        told.campaign_num = draw.campaign->num;
        // A box of ten gives the title, a space, the kind and then "10連ガチャ"; a box of one leaves
        // the number out.
        told.campaign_name =
            fmt::format("{} {}{}ガチャ", draw.campaign->title, KindName(*draw.box),
                        draw.box->_lot_count > 1 ? fmt::format("{}連", draw.box->_lot_count) : std::string());
    }
    // The flags overlap: a Daily draw is sent as paid and daily, a Free one as daily and free, an
    // Advert as daily and ad.
    told.is_pay = draw.is_pay || draw.kind == Kind::Daily;
    told.is_daily = draw.kind == Kind::Daily || draw.kind == Kind::Free || draw.kind == Kind::Advert;
    told.is_free = draw.kind == Kind::Free;
    told.is_reward = draw.kind == Kind::Reward;
    told.is_ad = draw.kind == Kind::Advert;
    return JsonReqGachaPurchaseFin(told);
}

void SetPoints(const std::string& code, int count) {
    const auto points = Make<EntityGachaPoint>();
    points->code = code;
    points->point = count;
    Sys::DataStore()->m_GachaPoint[code] = points;
}

template <class Answer>
void TakeMaxPacks(const Answer& answer) {
    // Only the last agent of the list is opened, and back() needs the check for an empty list in
    // front of it.
    if (answer.is_open_agent_max_pack && !answer.agent_max_pack_agent_ids.empty())
        OpenMaxPack(
            {answer.agent_max_pack_start_date, answer.agent_max_pack_end_date, answer.agent_max_pack_agent_ids.back()});
}

void TakeAnswer(const JsonResChunkGachaPurchaseFin& answer) {
    if (!answer.code_gacha_point.empty()) SetPoints(answer.code_gacha_point, answer.current_gacha_point);
    TakeMaxPacks(answer);
    if (!answer.add_log_id.empty())
        Sys::Net()->AsyncCreateGameRequest(JsonReqGachaPurchaseSuccess(answer.add_log_id))->Request();
}

// The things are here since the draw; the server counts it, and gives the points of fairs.
struct DrawTold {
    RECORD(DrawTold)
    using Answer = JsonResGachaPurchaseFin;
    // Take dereferences the chunk without asking again, so it relies on this check.
    bool Accepts(const Answer& answer) const { return answer.GachaPurchaceFin && answer.GachaPurchaceFin->result == 1; }
    GachaAnswer Take(UserGameData&, const Answer& answer) const {
        TakeAnswer(*answer.GachaPurchaceFin);
        return *answer.GachaPurchaceFin;
    }
};
FIELDS(DrawTold)
DEAL(DrawTold)

// A weapon for points, which the server takes.
struct PointsExchanged {
    RECORD(PointsExchanged)
    static constexpr bool kCanBeWithdrawn = true;
    using Answer = JsonResExchangeGachaPointFin;
    // Take reads the item from here, not from the answer, so ExchangePoints must set it before the
    // deal starts.
    int item = 0;
    bool Accepts(const Answer& answer) const { return answer.exchangeGachaPointFin != nullptr; }
    Exchanged Take(UserGameData& player, const Answer& answer) const {
        const JsonResChunkExchangeGachaPointFin& told = *answer.exchangeGachaPointFin;
        SetPoints(told.code, told.point);
        TakeMaxPacks(told);
        Exchanged exchanged;
        exchanged.agents = ExchangeGachaPoints{nullptr, item}.Do(player).agents;
        exchanged.rewards = {{INCENTIVE_KIND::ITEM, item, 1, "", 0, 0}};
        if (told.is_open_agent_max_pack) exchanged.max_packs = told.agent_max_pack_agent_ids;
        return exchanged;
    }
};
FIELDS(PointsExchanged, item)
DEAL(PointsExchanged)

}  // namespace

Reply<GachaAnswer> ReportDraw(Component& owner, GachaDraw draw, GachaDrawn drawn) {
    SysDataStore& store = *Sys::DataStore();
    // The message is built before the save and settled after it; told is what SettleDeal needs for
    // that at the end. Offline it stays empty and isn't used.
    const std::string told = store.m_IsOnline ? Owe(MessageOf(draw, drawn), DrawTold()) : "";
    co_await SaveAndWait(owner);
    // Counted here, too: the next draw may come before the server is asked again.
    ++store.m_GachaCount[draw.box->_gacha_id];
    // A draw with after_stock must also have a campaign, because it is dereferenced here.
    if (drawn.after_stock) SetPoints(NimbrelDef::GetGachaPointCode(*draw.campaign), *drawn.after_stock);
    // An advert may come without a campaign, so DailyGachaNumber has to accept null. A gem or
    // ticket draw in a campaign gets this far, too, but changes none of the three lists.
    if (draw.campaign || draw.kind == GachaDraw::Kind::Advert) {
        const int number = DailyGachaNumber(draw.campaign.get());
        if (draw.kind == GachaDraw::Kind::Daily) SysDataStore::AddDailyGacha(store.m_DailyLimitedPickupGacha, number);
        if (draw.kind == GachaDraw::Kind::Free)
            SysDataStore::AddDailyGacha(store.m_DailyFreeLimitedPickupGacha, number);
        if (draw.kind == GachaDraw::Kind::Advert)
            SysDataStore::AddDailyGacha(store.m_DailyAdLimitedPickupGacha, number);
    }
    store.m_IsSetHomeReload |= draw.campaign != nullptr;  // home may offer what is used up now
    CountDraw(draw, drawn.use_gem);
    // Offline the tallies and statistics above are still kept, and the caller gets an empty
    // answer.
    if (!store.m_IsOnline) co_return GachaAnswer{};
    const auto answer = co_await SettleDeal<GachaAnswer>(owner, told);
    co_return answer.value_or(GachaAnswer());
}

// ---- Points ---------------------------------------------------------------------------------------------------------

Reply<std::optional<Exchanged>> ExchangePoints(Component& owner, ExchangeGachaPoints exchange) {
    const EntityCampaign& campaign = *exchange.campaign;
    const AGENT_ID agent = AgentDef::GetOpenedAgent(exchange.item);
    // GetParam is asked only for a real agent. The message names the agent only while they are
    // still locked, and else sends 0.
    const bool comes = agent != AGENT_ID{} && CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock();
    const JsonReqExchangeGachaPointFin message(campaign, NimbrelDef::GetGachaPointCode(campaign), exchange.item,
                                               comes ? static_cast<int>(agent) : 0);
    PointsExchanged terms;
    terms.item = exchange.item;
    co_return co_await Deal(owner, message, terms);
}

}  // namespace zel
