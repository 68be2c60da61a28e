#include "screens/gacha/report.h"

#include "app/outside/external.h"
#include "data/actions/max_pack.h"
#include "data/actions/notes.h"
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
#include "ui/common/ask.h"
#include "ui/common/rewards.h"
#include "ui/common/save.h"

namespace zel {

namespace {

constexpr const char *kUntold = "untold_gacha", *kExchange = "open_gacha_exchange";

struct UntoldDraw {
    RECORD(UntoldDraw)
    std::string data, hash;
};
struct UntoldDraws {
    RECORD(UntoldDraws)
    List<UntoldDraw> draws;  // the oldest first
};
struct OpenExchange {
    RECORD(OpenExchange)
    std::string code;
    int campaign_num = 0, item = 0, points = 0;  // held before
};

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
    const bool is_usual = !box._is_redraw &&
                          (!gacha || gacha->IsPickupGacha() || gacha->IsLegendGacha() || gacha->IsPickupGachaCampCat());
    const char* name = box._is_redraw ? "引き直しガチャ" : is_usual ? "通常ガチャ" : "72時間限定ガチャ";
    SysExternal& outside = *Sys::External();
    if (gems > 0) {
        outside.AnalyticsUseCapitalEvent(REQUIRE_CAP_TYPE::GEM, KindName(box) + name, gems);
        outside.AttributionGachaEvent(box, draw.ticket_id);
    }
    if (gems > 0 || !is_usual)
        outside.AttributionBuyEvent(
            Lower(fmt::format("{}_{}", is_usual ? "gacha" : EnumText(box._gacha_type), EnumText(box._arms_kind))),
            std::to_string(gems));
}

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
        told.campaign_name =
            fmt::format("{} {}{}ガチャ", draw.campaign->title, KindName(*draw.box),
                        draw.box->_lot_count > 1 ? fmt::format("{}連", draw.box->_lot_count) : std::string());
    }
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

UntoldDraws Untold() { return FindNote<UntoldDraws>(kUntold).value_or(UntoldDraws()); }

// Tells the server whatever it hasn't heard, in the order in which it was drawn, since each draw goes on from the one
// before. The answer is that to the last one.
Reply<GachaAnswer> TellDraws(Component& owner, bool may_wait) {
    GachaAnswer last;
    for (UntoldDraws untold = Untold(); !untold.draws.empty(); untold = Untold()) {
        JsonReqBase message;
        JsonReqChunk chunk("Purchases/gachaBuyFin");
        chunk.data = untold.draws[0].data;
        chunk.hash = untold.draws[0].hash;
        message.Add("GachaPurchaceFin", chunk);
        const auto asked = std::make_shared<Asked>();
        asked->failsAtOnce = asked->quiet = may_wait;
        asked->mayCancel = true;
        // What the server refuses for good would hold up all that follows.
        if (may_wait) asked->accepted = {APP_ERROR_CODE::BAD_VALIDATION, APP_ERROR_CODE::BAD_CONDITION};
        asked->sound = [] {
            const auto answer = Sys::Net()->ParseJSON<JsonResGachaPurchaseFin>();
            return answer && answer->GachaPurchaceFin && answer->GachaPurchaceFin->result == 1;
        };
        const auto request = [&message] { return Sys::Net()->CreateGameRequest(message); };
        co_await Ask(owner, request, asked);
        if (!asked->answered) co_return GachaAnswer{};
        if (asked->error == APP_ERROR_CODE::NONE) {
            last = *Sys::Net()->ParseJSON<JsonResGachaPurchaseFin>()->GachaPurchaceFin;
            TakeAnswer(*last);
        }
        untold.draws.erase(untold.draws.begin());
        if (untold.draws.empty())
            DropNote(kUntold);
        else
            KeepNote(kUntold, untold);
    }
    co_return last;
}

}  // namespace

FIELDS(UntoldDraw, data, hash)
FIELDS(UntoldDraws, draws)
FIELDS(OpenExchange, code, campaign_num, item, points)

Reply<GachaAnswer> ReportDraw(Component& owner, GachaDraw draw, GachaDrawn drawn) {
    SysDataStore& store = *Sys::DataStore();
    const JsonReqGachaPurchaseFin message = MessageOf(draw, drawn);
    if (store.m_IsOnline) {
        const JsonReqChunk& chunk = *message.chunks.At("GachaPurchaceFin");
        UntoldDraws untold = Untold();
        UntoldDraw& latest = untold.draws.emplace_back();
        latest.data = chunk.data;
        latest.hash = chunk.hash;
        KeepNote(kUntold, untold);
    }
    co_await SaveAndWait(owner);
    // Counted here, too: the next draw may come before the server is asked again.
    ++store.m_GachaCount[draw.box->_gacha_id];
    if (drawn.after_stock) SetPoints(NimbrelDef::GetGachaPointCode(*draw.campaign), *drawn.after_stock);
    if (draw.campaign || draw.kind == GachaDraw::Kind::Advert) {
        const int number = DailyGachaNumber(draw.campaign.get());
        if (draw.kind == GachaDraw::Kind::Daily) SysDataStore::AddDailyGacha(store.m_DailyLimitedPickupGacha, number);
        if (draw.kind == GachaDraw::Kind::Free)
            SysDataStore::AddDailyGacha(store.m_DailyFreeLimitedPickupGacha, number);
        if (draw.kind == GachaDraw::Kind::Advert)
            SysDataStore::AddDailyGacha(store.m_DailyAdLimitedPickupGacha, number);
    }
    CountDraw(draw, drawn.use_gem);
    if (!store.m_IsOnline) co_return GachaAnswer{};
    co_return co_await TellDraws(owner, false);
}

Routine ReportLateDraw(Component& owner) { co_await TellDraws(owner, true); }

// ---- Points ---------------------------------------------------------------------------------------------------------

Reply<std::optional<Exchanged>> ExchangePoints(Component& owner, ExchangeGachaPoints exchange) {
    const EntityCampaign& campaign = *exchange.campaign;
    const std::string code = NimbrelDef::GetGachaPointCode(campaign);
    const AGENT_ID agent = AgentDef::GetOpenedAgent(exchange.item);
    const bool comes = agent != AGENT_ID{} && CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock();
    OpenExchange open;
    open.code = code;
    open.campaign_num = campaign.num;
    open.item = exchange.item;
    open.points = NimbrelDef::GetGachaPointAmount(code);
    KeepNote(kExchange, open);

    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResExchangeGachaPointFin>();
        return answer && answer->exchangeGachaPointFin;
    };
    const JsonReqExchangeGachaPointFin message(campaign, code, exchange.item, comes ? static_cast<int>(agent) : 0);
    const auto request = [&message] { return Sys::Net()->CreateGameRequest(message); };
    co_await Ask(owner, request, asked);
    // Without an answer nobody knows whether the points are gone; at home their number will tell.
    if (!asked->answered) co_return std::optional<Exchanged>{};
    const JsonResChunkExchangeGachaPointFin answer =
        *Sys::Net()->ParseJSON<JsonResExchangeGachaPointFin>()->exchangeGachaPointFin;
    SetPoints(code, answer.point);
    TakeMaxPacks(answer);
    exchange.is_paid = true;
    const auto got = Perform(exchange);
    if (!got) co_return std::optional<Exchanged>{};
    co_await SaveAndWait(owner);
    DropNote(kExchange);
    co_return Exchanged{got->agents, answer.is_open_agent_max_pack ? answer.agent_max_pack_agent_ids : List<int>()};
}

Routine FinishLateExchange(Component& owner) {
    const auto open = FindNote<OpenExchange>(kExchange);
    if (!open) co_return;
    DropNote(kExchange);
    if (NimbrelDef::GetGachaPointAmount(open->code) >= open->points) co_return;  // nothing was taken
    const auto campaign = Make<EntityCampaign>();
    campaign->kind = CAMPAIGN_KIND::PICKUP_GACHA;
    campaign->num = open->campaign_num;
    const ExchangeGachaPoints exchange{campaign, open->item, true};
    const auto got = Perform(exchange);
    if (!got) co_return;
    co_await SaveAndWait(owner);
    const Rewards rewards{{{INCENTIVE_KIND::ITEM, open->item, 1, "", 0, 0}}, "交換完了"};
    co_await Open<RewardWindow>(rewards);
    co_await ShowArrivals(owner, got->agents);
}

}  // namespace zel
