#include "screens/gacha/page.h"

#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "data/actions/rewards.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/menu.h"
#include "data/defs/kinds.h"
#include "data/defs/params.h"
#include "data/defs/params/gacha.h"
#include "data/player/agent_def.h"
#include "data/player/agent_gacha.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/purchases.h"
#include "screens/arms/detail.h"
#include "screens/arms/feed.h"
#include "screens/arms/tile.h"
#include "screens/gacha/show.h"
#include "ui/common/ask.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/save.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(GachaPage, List_Gachas, Tab_Kind, Label_Gacha, Label_Text, Label_Period, Label_Points, Label_Single, Label_Multi,
       Label_Daily, Label_Tickets, Price_Single, Price_Multi, Price_Daily, Button_Single, Button_Multi, Button_Daily,
       Button_Ticket, Button_Points, Root_Figures, OnClickGacha, OnChangeKind, OnClickSingle, OnClickMulti,
       OnClickDaily, OnClickTicket, OnClickRates, OnClickHistory, OnClickPoints)
FIELDS(GachaRates, List_Rates, Label_Sums, Label_Promise, OnClickItem)
FIELDS(GachaHistoryWindow, List_Draws)
FIELDS(GachaTickets, List_Tickets, OnClickTicket)
FIELDS(GachaExchange, List_Items, Label_Points, OnClickItem)
PREVIEW(GachaPage, "")
PREVIEW(GachaRates, NimbrelDef::GetGacha(1))

static Routine ShowGachaPage(Component& home, std::string child) { co_await Open<GachaPage>(child); }
PAGE(SHOP, ShowGachaPage)

namespace {

constexpr int kTicketIds[] = {7001, 7005, 7002, 7006, 7007, 7008, 7009, 7010, 7011, 7012, 7013, 7014};

std::string NameOf(int item) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    return info ? info->_name : "";
}

}  // namespace

// ---- What there is to draw from -------------------------------------------------------------------------------------

void GachaPage::OnOpen(const std::string& child) {
    FindOffers();
    std::size_t first = 0;
    for (std::size_t i = 0; i < m_Offers.size(); ++i)
        if (m_Offers[i].campaign && !child.empty() && m_Offers[i].campaign->code == child) first = i;
    Tab_Kind->SetTabs({"GUN", "ARMOR", "TANK"});
    OnClickGacha(static_cast<int>(first));
    Root_Figures->SetActive(true);
}

void GachaPage::FindOffers() {
    m_Offers.push_back(
        {"プレミアムガチャ", "相性武具といっしょに\n新しい仲間がやってくる", nullptr, GACHA_TYPE::NORMAL, 0});
    for (const auto& [code, campaign] : Sys::DataStore()->m_Campaign) {
        if (!campaign->IsValidDate()) continue;
        Offer offer{campaign->title, campaign->sub_text, campaign};
        if (campaign->IsPickupGacha()) {
            const PickupGachaParam* pickup = NimbrelDef::GetPickupGacha(campaign->num);
            if (!pickup) continue;
            offer.type = GACHA_TYPE::PICKUP_GACHA;
            offer.num = pickup->_type_num;
        } else if (campaign->IsLegendGacha()) {
            offer.type = GACHA_TYPE::LEGEND_GACHA;
        } else if (campaign->IsPickupGachaCampCat()) {
            offer.type = GACHA_TYPE::PICKUP_GACHA_CAMP_CAT;
            offer.has_kinds = false;
        } else if (campaign->kind == CAMPAIGN_KIND::STEPUP_GACHA) {
            offer.type = GACHA_TYPE::STEPUP_GACHA;
            offer.num = campaign->num;
            offer.has_kinds = false;
        } else if (campaign->kind == CAMPAIGN_KIND::LIMITED_GACHA) {
            offer.type = GACHA_TYPE::LIMITED_GACHA;
            offer.num = campaign->num;
            offer.has_kinds = false;
        } else {
            continue;
        }
        m_Offers.push_back(offer);
    }
}

const GachaBoxParam* GachaPage::BoxOf(bool multi) const {
    const ARMS_KIND kind = m_Offer.has_kinds ? m_Kind : ARMS_KIND::MAX_NUM;
    // Of those that come step by step, the next one that is left.
    if (m_Offer.type == GACHA_TYPE::STEPUP_GACHA || m_Offer.type == GACHA_TYPE::LIMITED_GACHA) {
        if (!multi) return nullptr;
        const GachaBoxParam* last = nullptr;
        for (const GachaBoxParam& box : Params::Gacha()->GachaBoxs) {
            if (box._gacha_type != m_Offer.type || box._type_num != m_Offer.num) continue;
            if (box._limited_count <= 0 || Sys::DataStore()->GetGachaCount(box._gacha_id) < box._limited_count)
                return &box;
            last = m_Offer.type == GACHA_TYPE::STEPUP_GACHA ? &box : nullptr;  // the last step stays
        }
        return last;
    }
    for (const GACHA_BOX_RESOUCE with : {GACHA_BOX_RESOUCE::GEM, GACHA_BOX_RESOUCE::TICKET})
        if (const GachaBoxParam* box = NimbrelDef::GetGachaParam(m_Offer.type, m_Offer.num, with, kind,
                                                                 with == GACHA_BOX_RESOUCE::TICKET ? -1 : 0, multi))
            return box;
    return nullptr;
}

void GachaPage::OnClickGacha(int row) {
    m_Offer = m_Offers[static_cast<std::size_t>(row)];
    const List<AGENT_ID> agents = AgentDef::GetGachaDisplayAgentList(3, m_Offer.campaign.get());
    int place = 0;
    for (const Ref<SceneObject>& figure : Root_Figures->Children()) {
        const bool is_cat = m_Offer.type == GACHA_TYPE::PICKUP_GACHA_CAMP_CAT, is_there = place < agents.Count();
        figure->SetActive(is_there && !is_cat);
        if (is_there)
            figure->Get<Sprite>()->Set(
                fmt::format("agent_stand_{:02}", static_cast<int>(agents[static_cast<std::size_t>(place)])));
        ++place;
    }
    List_Gachas->Show(m_Offers.Count(), Bound(this, [this](SceneObject& object, int i) {
                          const Offer& offer = m_Offers[static_cast<std::size_t>(i)];
                          const bool is_on = offer.campaign == m_Offer.campaign;
                          object.Get<Sprite>()->Set(is_on ? "banner_on" : "banner");
                          object.FindBelow("Name")->Get<Label>()->text = offer.title;
                          const auto left = offer.campaign && !offer.campaign->IsPermanent()
                                                ? offer.campaign->GetDiffTimeDaysLabel("あと")
                                                : std::optional<std::string>();
                          object.FindBelow("Left")->Get<Label>()->text = left.value_or("");
                      }));
    OnChangeKind(0);
}
void GachaPage::OnChangeKind(int tab) {
    m_Kind = static_cast<ARMS_KIND>(tab);
    Tab_Kind->SetSelect(tab);
    Refresh();
}

void GachaPage::Refresh() {
    const UserGameData& player = CurrentPlayer();
    const Ptr<EntityCampaign>& campaign = m_Offer.campaign;
    Tab_Kind->Host().SetActive(m_Offer.has_kinds);
    Label_Gacha->text = m_Offer.title;
    Label_Text->text = m_Offer.text;
    Label_Period->text = "";
    if (campaign && !campaign->IsPermanent()) {
        const DateTime::Parts end = campaign->end_date.AddSeconds(1).Split();
        Label_Period->text = fmt::format("〜{}月{}日{:02}:{:02}", end.month, end.day, end.hour, end.minute);
    }

    const GachaBoxParam *single = BoxOf(false), *multi = BoxOf(true);
    const auto offer = [&](const Ref<SceneObject>& button, const Ref<Label>& label, const Ref<PriceTag>& price,
                           const GachaBoxParam* box) {
        button->SetActive(box && (box->_price > 0 || box->_ticket_list.empty()));
        if (!box) return;
        label->text = box->_lot_count == 1 ? "1回引く" : fmt::format("{}回引く", box->_lot_count);
        price->Show(box->_price, "gem", player.m_GemData.GetAmount() >= box->_price);
    };
    offer(Button_Single, Label_Single, Price_Single, single);
    offer(Button_Multi, Label_Multi, Price_Multi, multi);

    const bool is_pickup = campaign && campaign->IsPickupGacha();
    Button_Daily->SetActive(is_pickup && single &&
                            !Sys::DataStore()->m_DailyLimitedPickupGacha.Contains(campaign->num));
    Label_Daily->text = "1日1回";
    Price_Daily->Show(GachaDraw::kDailyPrice, "gem", player.m_GemData.GetPayAmount() >= GachaDraw::kDailyPrice);

    int tickets = 0;
    for (const int ticket : kTicketIds)
        if ((single && single->CheckValidTicket(ticket)) || (multi && multi->CheckValidTicket(ticket)))
            tickets += TicketsOf(player, ticket);
    Button_Ticket->SetActive(tickets > 0);
    Label_Tickets->text = fmt::format("チケット ×{}", tickets);

    const PickupGachaParam* pickup = is_pickup ? NimbrelDef::GetPickupGacha(campaign->num) : nullptr;
    Button_Points->SetActive(pickup && !pickup->_stock_mode && pickup->_set_limited > 0);
    if (!pickup) {
        Label_Points->text = "";
    } else if (pickup->_stock_mode) {
        Label_Points->text = fmt::format("最大あと[ffff00]{}回[-]で{}",
                                         std::max(pickup->_set_limited - NimbrelDef::GetGachaPointAmount(*campaign), 1),
                                         pickup->_stock_pr);
    } else {
        Label_Points->text = fmt::format("ガチャポイント [ffff00]{}[-]/{}", NimbrelDef::GetGachaPointAmount(*campaign),
                                         pickup->_set_limited);
    }
}

// ---- Drawing --------------------------------------------------------------------------------------------------------

Routine GachaPage::OnClickSingle() { co_await Draw({.box = BoxOf(false), .campaign = m_Offer.campaign}); }
Routine GachaPage::OnClickMulti() { co_await Draw({.box = BoxOf(true), .campaign = m_Offer.campaign}); }
Routine GachaPage::OnClickDaily() {
    co_await Draw({.box = BoxOf(false), .campaign = m_Offer.campaign, .kind = GachaDraw::Kind::Daily});
}
Routine GachaPage::OnClickTicket() {
    List<int> tickets;
    const GachaBoxParam *single = BoxOf(false), *multi = BoxOf(true);
    const auto box_for = [&](int ticket) {
        return single && single->CheckValidTicket(ticket) && single->GetTicketUseCount(ticket) == 1 ? single
               : multi && multi->CheckValidTicket(ticket)                                           ? multi
                                                                                                    : nullptr;
    };
    for (const int ticket : kTicketIds)
        if (box_for(ticket) && TicketsOf(CurrentPlayer(), ticket) > 0) tickets.push_back(ticket);
    const std::optional<int> ticket = co_await Open<GachaTickets>(tickets);
    if (!ticket) co_return;
    co_await Draw(
        {.box = box_for(*ticket), .campaign = m_Offer.campaign, .kind = GachaDraw::Kind::Ticket, .ticket_id = *ticket});
}

Routine GachaPage::Draw(GachaDraw draw) {
    if (m_IsBusy) co_return;
    if (const Refusal why = draw.Check(CurrentPlayer())) {
        if (why.Why() != kNoRoom) co_return (void) Tell(why.Why());
        const bool sells = co_await Confirm("所持枠がいっぱいです", kNoRoom, "武具を売る", "閉じる");
        const Page page = sells ? FindPage(MAIN_MENU_KIND::ARMS) : nullptr;
        if (page) co_await page(*this, "sell");
        Refresh();
        co_return;
    }
    const int price = draw.Price(), held = CurrentPlayer().m_GemData.GetAmount();
    const std::string cost =
        draw.kind == GachaDraw::Kind::Ticket
            ? fmt::format("{}を{}枚使います", NameOf(draw.ticket_id), draw.box->GetTicketUseCount(draw.ticket_id))
            : fmt::format("ジェム {} → {}", UniUtil::Get3ketaFormatStr(held), UniUtil::Get3ketaFormatStr(held - price));
    const std::string question = fmt::format("{}\n{}回引きますか？\n{}", draw.box->_name, draw.ItemCount(), cost);
    if (!co_await Confirm("ガチャ", question, "引く", "やめる")) co_return;

    m_IsBusy = true;
    const auto drawn = Perform(draw);
    if (!drawn) {
        m_IsBusy = false;
        co_return (void) Tell(drawn.refused.Why());
    }
    ShowPurse();
    if (draw.kind == GachaDraw::Kind::Daily && draw.campaign)
        SysDataStore::AddDailyGacha(Sys::DataStore()->m_DailyLimitedPickupGacha, draw.campaign->num);
    co_await ShowDraw(*this, draw, *drawn);
    m_IsBusy = false;
    Refresh();
}

Routine ShowDraw(Component& owner, GachaDraw draw, GachaDrawn drawn) {
    // It is the player's for good before anybody sees it.
    co_await SaveAndWait(owner);
    const auto text = [](const auto& ids) {
        std::string joined;
        for (const auto id : ids) joined += (joined.empty() ? "" : ",") + std::to_string(static_cast<int>(id));
        return joined;
    };
    const UserGameData& player = CurrentPlayer();
    JsonReqGachaPurchaseFin::Draw told{*draw.box};
    told.gem = drawn.use_gem;
    told.before_gem = drawn.before_gem;
    told.after_gem = drawn.use_gem > 0 ? player.m_GemData.GetAmount() : 0;
    told.ticket_id = draw.kind == GachaDraw::Kind::Ticket ? draw.ticket_id : 0;
    told.before_ticket = drawn.before_ticket;
    told.after_ticket = told.ticket_id ? TicketsOf(player, told.ticket_id) : 0;
    told.before_stock = drawn.before_stock;
    told.after_stock = drawn.after_stock;
    told.lot_param = text(drawn.items);
    told.new_agent_param = text(drawn.agents);
    told.lot_count = draw.Uses();
    if (draw.campaign) told.campaign_num = draw.campaign->num, told.campaign_name = draw.campaign->title;
    told.is_pay = draw.is_pay;
    told.is_daily = draw.kind == GachaDraw::Kind::Daily;
    told.is_free = draw.kind == GachaDraw::Kind::Free;
    told.is_ad = draw.kind == GachaDraw::Kind::Advert;

    if (Sys::DataStore()->m_IsOnline) {
        const auto asked = std::make_shared<Asked>();
        asked->mayCancel = true;
        const auto request = [&told] { return Sys::Net()->CreateGameRequest(JsonReqGachaPurchaseFin(told)); };
        co_await Ask(owner, request, asked);
        const auto answer = asked->answered ? Sys::Net()->ParseJSON<JsonResGachaPurchaseFin>() : std::nullopt;
        if (answer && answer->GachaPurchaceFin) {
            const JsonResChunkGachaPurchaseFin& fin = *answer->GachaPurchaceFin;
            SysDataStore& store = *Sys::DataStore();
            if (!fin.code_gacha_point.empty()) {
                const auto points = Make<EntityGachaPoint>();
                points->code = fin.code_gacha_point;
                points->point = fin.current_gacha_point;
                store.m_GachaPoint[points->code] = points;
            }
            ++store.m_GachaCount[draw.box->_gacha_id];
            Sys::Net()->AsyncCreateGameRequest(JsonReqGachaPurchaseSuccess(fin.add_log_id))->Request();
        }
    }
    co_await Open<GachaShow>(drawn);
    co_await Open<GachaResult>(drawn);
}

Routine PlayFirstGacha(Component& owner) {
    const auto drawn = Perform(FirstGachaDraw{});
    if (!drawn) co_return;
    const GachaDraw draw{.box = NimbrelDef::GetGacha(1), .kind = GachaDraw::Kind::Free};
    co_await ShowDraw(owner, draw, *drawn);
}

// ---- What one may look up -------------------------------------------------------------------------------------------

Routine GachaPage::OnClickRates() {
    const GachaBoxParam* box = BoxOf(false) ? BoxOf(false) : BoxOf(true);
    if (box) co_await Open<GachaRates>(box);
}

void GachaRates::OnOpen(const GachaBoxParam* box) {
    m_Rates = GachaLottery::Rates(*box);
    const auto rarity = [](const GachaLottery::Rate& rate) {
        const item_master_tblRow* info = ItemDef::GetItem(rate.item_id);
        return info ? info->_rare : 0;
    };
    std::ranges::stable_sort(m_Rates, [&](const auto& a, const auto& b) { return rarity(a) > rarity(b); });
    std::map<int, float, std::greater<>> sums;
    for (const GachaLottery::Rate& rate : m_Rates) sums[rarity(rate)] += rate.percent;
    constexpr const char* kNames[] = {"", "N", "R", "SR", "SSR", "L", "PR"};
    std::string text;
    for (const auto& [rare, sum] : sums)
        text += fmt::format("{}{} {:.2f}%", text.empty() ? "" : "　", kNames[std::clamp(rare, 0, 6)], sum);
    Label_Sums->text = text;
    Label_Promise->text =
        fmt::format("Rが{}回続くと、次はSRが出ます。10連では1つがSR以上です。", Params::Gacha()->GachaBoxRarityLimit);
    List_Rates->Show(static_cast<int>(m_Rates.size()), Bound(this, [this](SceneObject& row, int i) {
                         const GachaLottery::Rate& rate = m_Rates[static_cast<std::size_t>(i)];
                         ShowItem(*row.GetBelow<ItemIcon>(), rate.item_id);
                         row.FindBelow("Name")->Get<Label>()->text = NameOf(rate.item_id);
                         row.FindBelow("Rate")->Get<Label>()->text = fmt::format("{:.3f}%", rate.percent);
                         const AGENT_ID agent = AgentDef::GetOpenedAgent(rate.item_id);
                         row.FindBelow("Agent")->Get<Label>()->text =
                             agent == AGENT_ID{} ? "" : AgentDef::GetName(agent) + "がやってくる";
                     }));
}
Routine GachaRates::OnClickItem(int row) {
    const int item = m_Rates[static_cast<std::size_t>(row)].item_id;
    if (!ItemDef::IsArms(item)) co_return TellOfItem(item);
    co_await Open<ArmsDetail>(item);
}

Routine GachaPage::OnClickHistory() {
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    const auto request = [] { return Sys::Net()->CreateGameRequest(JsonReqGachaHistory()); };
    co_await Ask(*this, request, asked);
    const auto answer = asked->answered ? Sys::Net()->ParseJSON<JsonResGachaHistory>() : std::nullopt;
    if (!answer) co_return;
    const auto window = Open<GachaHistoryWindow>();
    const List<Ptr<EntityGachaHistory>> draws = answer->gachaHistory;
    window->List_Draws->Show(draws.Count(), [draws](SceneObject& row, int i) {
        const EntityGachaHistory& draw = *draws[static_cast<std::size_t>(i)];
        const GachaBoxParam* box = NimbrelDef::GetGacha(draw.gacha_id);
        row.FindBelow("Name")->Get<Label>()->text = box ? box->_name : draw.campaign_name;
        row.FindBelow("Time")->Get<Label>()->text = draw.created.Text("yyyy/MM/dd HH:mm");
        std::string things;
        for (const int item : draw.lot_param) things += (things.empty() ? "" : "、") + NameOf(item);
        row.FindBelow("Things")->Get<Label>()->text = things;
    });
    co_await window;
}

void GachaTickets::OnOpen(const List<int>& tickets) {
    m_Tickets = tickets;
    List_Tickets->Show(m_Tickets.Count(), Bound(this, [this](SceneObject& row, int i) {
                           const int ticket = m_Tickets[static_cast<std::size_t>(i)];
                           ShowItem(*row.GetBelow<ItemIcon>(), ticket,
                                    fmt::format("×{}", TicketsOf(CurrentPlayer(), ticket)));
                           row.FindBelow("Name")->Get<Label>()->text = NameOf(ticket);
                       }));
}

// ---- Points ---------------------------------------------------------------------------------------------------------

void GachaExchange::OnOpen(const Ptr<EntityCampaign>& campaign) {
    for (const AGENT_ID agent : AgentDef::GetGachaPickupAgent(campaign->num))
        for (const int item : AgentDef::GetOpenerArms(agent)) m_Items.push_back(item);
    Label_Points->text = fmt::format("ガチャポイント {}", NimbrelDef::GetGachaPointAmount(*campaign));
    List_Items->Show(m_Items.Count(), Bound(this, [this](SceneObject& row, int i) {
                         const int item = m_Items[static_cast<std::size_t>(i)];
                         ShowItem(*row.GetBelow<ItemIcon>(), item);
                         row.FindBelow("Name")->Get<Label>()->text = NameOf(item);
                     }));
}

Routine GachaPage::OnClickPoints() {
    const Ptr<EntityCampaign> campaign = m_Offer.campaign;
    const std::optional<int> item = co_await Open<GachaExchange>(campaign);
    if (!item) co_return;
    const ExchangeGachaPoints exchange{campaign, *item};
    if (const Refusal why = exchange.Check(CurrentPlayer())) co_return (void) Tell(why.Why());
    const std::string question = NameOf(*item) + "と交換しますか？";
    if (!co_await Confirm("ガチャポイント交換", question)) co_return;
    // The server holds the points: what it took is given then.
    const std::string code = NimbrelDef::GetGachaPointCode(*campaign);
    const AGENT_ID agent = AgentDef::GetOpenedAgent(*item);
    const int new_agent = agent != AGENT_ID{} && CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock()
                              ? static_cast<int>(agent)
                              : 0;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    const auto request = [&] {
        return Sys::Net()->CreateGameRequest(JsonReqExchangeGachaPointFin(*campaign, code, *item, new_agent));
    };
    co_await Ask(*this, request, asked);
    const auto answer = asked->answered ? Sys::Net()->ParseJSON<JsonResExchangeGachaPointFin>() : std::nullopt;
    if (!answer || !answer->exchangeGachaPointFin) co_return;
    const auto points = Make<EntityGachaPoint>();
    points->code = code;
    points->point = answer->exchangeGachaPointFin->point;
    Sys::DataStore()->m_GachaPoint[code] = points;
    const auto got = Perform(exchange);
    if (!got) co_return (void) Tell(got.refused.Why());
    co_await SaveAndWait(*this);
    co_await Open<GachaShow>(*got);
    Refresh();
}

}  // namespace zel
