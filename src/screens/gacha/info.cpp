/*
 * Fills the windows that surround a gacha: the rates of a box, earlier draws, the choice of a
 * ticket and the exchange of points. Each OnOpen puts what it was given or worked out into a
 * member before it shows its list, because row callbacks and clicks come later and bring nothing
 * but a row number. GachaTickets and GachaExchange answer their caller, while the other two just
 * open further windows. ExchangeGachaPointsOf wraps the exchange window in a loop of check,
 * question and exchange until the player leaves or the exchange has been tried.
 */
#include "screens/gacha/info.h"

#include <set>

#include "data/actions/rewards.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/gacha.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_gacha.h"
#include "data/player/arms_def.h"
#include "data/player/definitions.h"
#include "data/player/user_game_data.h"
#include "engine/net/http.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/purchases.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "screens/agents/detail.h"
#include "screens/arms/detail.h"
#include "screens/arms/room.h"
#include "screens/arms/tile.h"
#include "screens/gacha/agents.h"
#include "screens/gacha/report.h"
#include "screens/gacha/show.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(GachaRates, List_Rates, Label_Sums, Label_Promise, OnClickItem)
FIELDS(GachaHistoryWindow, List_Draws, OnClickDraw)
FIELDS(GachaTickets, List_Tickets, OnClickTicket)
FIELDS(GachaExchange, List_Items, Label_Points, OnClickItem, OnClickAgent)
PREVIEW(GachaRates, NimbrelDef::GetGacha(1))

namespace {

// An item missing from the table gives an empty name, so callers needn't check.
std::string NameOf(int item) {
    const item_master_tblRow* info = ItemDef::GetItem(item);
    return info ? info->_name : "";
}

}  // namespace

// ---- Rates ----------------------------------------------------------------------------------------------------------

namespace {

// The groups of the table, in the order in which they stand there. A basket of cats begins with its cats.
constexpr std::pair<std::string_view, const char*> kGroups[] = {{"RARE", "レアアイテム"},
                                                                {"ITEM", "アイテム"},
                                                                {"CAMP_CAT", "陣営ネコ"},
                                                                {"PR", "SSR"},
                                                                {"L", "L"},
                                                                {"SSR", "SSR"},
                                                                {"SR", "SR"},
                                                                {"R", "R"}};

// Sorts by a tuple in ascending order, with minus signs where the larger should come first. So
// 0.5% stands before 0.3%; at equal rates other things come before arms, then higher agent numbers
// before lower ones, and last the lower item number, which keeps the order the same each time.
void SortRates(std::vector<GachaLottery::Rate>& rates) {
    const auto order = [](const GachaLottery::Rate& rate) {
        const AGENT_ID agent = AgentDef::GetOpenedAgent(rate.item_id);
        return std::tuple(-rate.percent, ItemDef::IsArms(rate.item_id), -static_cast<int>(agent), rate.item_id);
    };
    std::ranges::sort(rates, {}, order);
}

}  // namespace

// Of a box that one can't choose the percentages aren't told, only what it holds.
void GachaRates::OnOpen(const GachaBoxParam* box) {
    // Decides over all percentages in the window: the line of sums, the headings and the single
    // rows.
    const bool tells = box->_gacha_type != GACHA_TYPE::REWARD_GACHA;
    const bool is_cats = box->_gacha_type == GACHA_TYPE::PICKUP_GACHA_CAMP_CAT;
    // The transparent comparison lets find take the string_view of kGroups without building a
    // string.
    std::map<std::string, std::vector<GachaLottery::Rate>, std::less<>> groups;
    for (const GachaLottery::Rate& rate : GachaLottery::Rates(*box)) groups[rate.group].push_back(rate);
    m_Rates.clear();
    std::string sums;
    for (std::size_t i = 0; i < std::size(kGroups); ++i) {
        // For cats the walk starts at index 2 and wraps round: i = 0 gives CAMP_CAT, i = 6 gives
        // (6 + 2) % 8 = 0, RARE, and i = 7 gives ITEM. Groups are looked up by these names, so one
        // that isn't in kGroups doesn't reach the list.
        const auto& [group, name] = kGroups[(i + (is_cats ? 2 : 0)) % std::size(kGroups)];
        const auto found = groups.find(group);
        if (found == groups.end()) continue;
        std::vector<GachaLottery::Rate>& rates = found->second;
        SortRates(rates);
        float sum = 0;
        for (const GachaLottery::Rate& rate : rates) sum += rate.percent;
        if (tells) sums += fmt::format("{}{}出現 : {:.2f}%", sums.empty() ? "" : "　", name, sum);
        // A heading is a Rate with item 0 whose group field carries the finished caption. Two
        // things at 1.5% each under SSR make a heading that reads 3.00%. It has to go in before
        // its rows, as position alone ties them together.
        m_Rates.push_back({0, sum, false, tells ? fmt::format("{}出現  {:.2f}%", name, sum) : name});
        m_Rates.insert(m_Rates.end(), rates.begin(), rates.end());
    }
    Label_Sums->text = sums;
    std::string promise;
    // The promise about a run of R is made for cats in any case, for other boxes if they hold the
    // group R.
    if (is_cats || groups.contains("R"))
        promise = fmt::format("Rが{}回続くと、次はSRが出ます。", Params::Gacha()->GachaBoxRarityLimit);
    std::string sure;
    // Adds up both ways of fixing a rarity. One FIX_SS_OVER and one FIX_SS in _fix_rares are told
    // as two things of SSR or better; a rarity without any adds no words. SSR is counted first and
    // so named first.
    const auto count = [&](const char* rarity, GACHA_FIX_TYPE over, GACHA_FIX_TYPE exactly) {
        const auto things = std::ranges::count(box->_fix_rares, over) + std::ranges::count(box->_fix_rares, exactly);
        if (things > 0) sure += fmt::format("{}{}つが{}以上", sure.empty() ? "" : "、", things, rarity);
    };
    count("SSR", GACHA_FIX_TYPE::FIX_SS_OVER, GACHA_FIX_TYPE::FIX_SS);
    count("SR", GACHA_FIX_TYPE::FIX_S_OVER, GACHA_FIX_TYPE::FIX_S);
    if (!sure.empty()) promise += fmt::format("{}回ガチャは、{}です。", box->_lot_count, sure);
    Label_Promise->text = promise;
    // The callback captures tells by value, since it may run when OnOpen is long over, and reads
    // the rates from the member, which must be complete by now.
    List_Rates->Show(static_cast<int>(m_Rates.size()), Bound(this, [this, tells](SceneObject& row, int i) {
                         const GachaLottery::Rate& rate = m_Rates[static_cast<std::size_t>(i)];
                         const bool is_heading = rate.item_id == 0;
                         row.Get<Sprite>()->color = is_heading ? Color::Hex(0xffc070) : Color();
                         row.FindBelow("Thing")->SetActive(!is_heading);
                         row.FindBelow("Heading")->Get<Label>()->text = is_heading ? rate.group : "";
                         // Item 0 has no icon, name or rate to fill in.
                         if (is_heading) return;
                         ShowItem(*row.GetBelow<ItemIcon>(), rate.item_id);
                         const AGENT_ID agent = AgentDef::GetOpenedAgent(rate.item_id);
                         const Ref<SceneObject> name = row.FindBelow("Name");
                         name->Get<Label>()->text = NameOf(rate.item_id);
                         // The name keeps its x and is shifted by 16 if the line about the agent
                         // is there too; without an agent that line is empty and the name stands
                         // at 0.
                         name->SetPosition({name->Position().x, agent == AGENT_ID{} ? 0.f : 16.f, 0});
                         const Ref<Label> percent = row.FindBelow("Rate")->Get<Label>();
                         percent->text = tells ? fmt::format("{:.3f}%", rate.percent) : "";
                         percent->color = rate.is_pickup ? Color::Hex(0xff8a8a) : Color();
                         row.FindBelow("Up")->SetActive(rate.is_pickup);
                         row.FindBelow("Agent")->Get<Label>()->text =
                             agent == AGENT_ID{} ? "" : fmt::format("【{}相性武具】", AgentDef::GetName(agent));
                     }));
}
Routine GachaRates::OnClickItem(int row) {
    const int item = m_Rates[static_cast<std::size_t>(row)].item_id;
    // Headings have item 0, so a click on one does nothing.
    if (item > 0) co_await ShowThing(*this, item);
}

// ---- What was drawn before ------------------------------------------------------------------------------------------

Routine ShowGachaHistory(Component& owner) {
    const auto answer = co_await Hear<JsonResGachaHistory>(owner, JsonReqGachaHistory());
    // No window opens if the history couldn't be had.
    if (!answer) co_return;
    const List<Ptr<EntityGachaHistory>>& draws = answer->gachaHistory;
    co_await Open<GachaHistoryWindow>(draws);
}

void GachaHistoryWindow::OnOpen(const List<Ptr<EntityGachaHistory>>& draws) {
    m_Draws = draws;
    List_Draws->Show(draws.Count(), Bound(this, [this](SceneObject& row, int i) {
                         const EntityGachaHistory& draw = *m_Draws[i];
                         const GachaBoxParam* box = NimbrelDef::GetGacha(draw.gacha_id);
                         // The campaign's own name goes first, then the name of the box. An old
                         // draw may name a box that the tables don't have, hence the plain word at
                         // the end.
                         row.FindBelow("Name")->Get<Label>()->text = !draw.campaign_name.empty() ? draw.campaign_name
                                                                     : box                       ? box->_name
                                                                                                 : "ガチャ";
                         row.FindBelow("Time")->Get<Label>()->text =
                             "ガチャ日時 : " + draw.created.Text("yyyy/MM/dd HH:mm");
                         // A ticket number below 1 means that gems were spent. Otherwise the
                         // ticket's name and the number used are told.
                         row.FindBelow("Paid")->Get<Label>()->text =
                             draw.use_ticket < 1 ? fmt::format("消費ジェム : {}", draw.use_gem)
                                                 : fmt::format("{}x{}", NameOf(draw.use_ticket), draw.use_ticket_num);
                         const Ref<SceneObject> things = row.FindBelow("Things");
                         // The row has a fixed set of icons. If there are 10 and a draw brought 3
                         // things, the first 3 are filled and the other 7 hidden; things beyond
                         // the last icon aren't shown in the row.
                         for (int k = 0; k < things->ChildCount(); ++k) {
                             const bool is_there = k < draw.lot_param.Count();
                             things->Child(k)->SetActive(is_there);
                             if (is_there) ShowItem(*things->Child(k)->Get<ItemIcon>(), draw.lot_param[k]);
                         }
                     }));
}
Routine GachaHistoryWindow::OnClickDraw(int row) {
    // Borrows the window that follows a real draw. Just the items are filled in, all else keeps
    // its defaults, and the window's answer is not used.
    GachaShown past;
    past.drawn.items = m_Draws[row]->lot_param;
    co_await Open<GachaResult>(past);
}

// ---- Tickets --------------------------------------------------------------------------------------------------------

void GachaTickets::OnOpen(const std::vector<GachaOffer>& offers) {
    m_Offers = offers;
    List_Tickets->Show(static_cast<int>(m_Offers.size()), Bound(this, [this](SceneObject& row, int i) {
                           const GachaOffer& offer = m_Offers[static_cast<std::size_t>(i)];
                           ShowItem(*row.GetBelow<ItemIcon>(), offer.draw.ticket_id);
                           row.FindBelow("Name")->Get<Label>()->text = NameOf(offer.draw.ticket_id);
                           row.FindBelow("Held")->Get<Label>()->text = fmt::format(
                               "{}枚所持・{}", TicketsOf(CurrentPlayer(), offer.draw.ticket_id), offer.note);
                           row.FindBelow("Draws")->Get<Label>()->text = offer.label;
                       }));
}
void GachaTickets::OnClickTicket(int row) {
    // The answer is an index into the offers as they were passed in, so the caller must look it up
    // in the same order. A closed offer gives no answer, and the window stays open.
    if (m_Offers[static_cast<std::size_t>(row)].is_open) Answer(row);
}

// ---- Points ---------------------------------------------------------------------------------------------------------

void GachaExchange::OnOpen(const Ptr<EntityCampaign>& campaign) {
    // The campaign must be one that has a pickup entry, as the result is used unchecked.
    const PickupGachaParam& fair = *NimbrelDef::GetPickupGacha(campaign->num);
    const int points = NimbrelDef::GetGachaPointAmount(*campaign);
    // Exactly the needed number is enough. This is settled once per opening, and a new window has
    // to be opened to see changed points.
    m_IsEnough = points >= fair._set_limited;
    // Gathers what the fair's boxes can bring, over all three kinds of arms. As a set it holds an
    // item once, however many offers share it.
    std::set<int> here;
    for (const ARMS_KIND kind : {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK})
        for (const GachaOffer& offer : OffersOf(campaign, kind))
            for (const GachaBoxRateRow& row : offer.draw.box->_item_List->param) here.insert(row._item_id);
    // Keeps the order of the fair's agents, and within an agent that of the arms. An item is
    // offered if its number is above 0 and one of the boxes holds it: from 501, 0 and 502 with
    // just 501 in the boxes, 501 remains.
    for (const AGENT_ID agent : fair._pickup_agents)
        for (const int item : AgentDef::GetOpenerArms(agent))
            if (item > 0 && here.contains(item)) m_Items.push_back(item);
    Label_Points->text = fmt::format("キャラpt {}　必要キャラpt {}", points, fair._set_limited);
    List_Items->Show(m_Items.Count(), Bound(this, [this](SceneObject& row, int i) {
                         const int item = m_Items[i];
                         ShowItem(*row.GetBelow<ItemIcon>(), item);
                         row.FindBelow("Name")->Get<Label>()->text = NameOf(item);
                         const AGENT_ID agent = AgentDef::GetOpenedAgent(item);
                         if (agent != AGENT_ID{}) row.FindBelow("Face")->Get<Sprite>()->Set(FaceSprite(agent));
                         // With too few points the buttons are disabled, yet the list can still be
                         // looked through.
                         row.GetBelow<UICommonButton>()->SetDisable(!m_IsEnough);
                     }));
}
void GachaExchange::OnClickItem(int row) {
    // The same condition as for the buttons, held here again so that no item is answered without
    // the points for it.
    if (m_IsEnough) Answer(m_Items[row]);
}
Routine GachaExchange::OnClickAgent(int row) {
    // Open to those without enough points as well, so they can see whom the arms belong to.
    co_await Open<AgentDetail>(AtItsBest(AgentDef::GetOpenedAgent(m_Items[row])));
}

// Takes the campaign by value, so the pointer stays valid over all the waiting below. Each
// continue opens the exchange window afresh, with points and items worked out again; leaving that
// window is the player's way out.
Routine ExchangeGachaPointsOf(Component& owner, Ptr<EntityCampaign> campaign) {
    const PickupGachaParam& fair = *NimbrelDef::GetPickupGacha(campaign->num);
    while (true) {
        const std::optional<int> item = co_await Open<GachaExchange>(campaign);
        if (!item) co_return;
        const ExchangeGachaPoints exchange{campaign, *item};
        // The window looked at points alone; other hindrances, such as a full store, come to light
        // here. After room was made or the reason told, the player chooses again.
        if (const Refusal why = exchange.Check(CurrentPlayer())) {
            if (why.Why() == kNoRoom)
                co_await MakeRoom(owner);
            else
                co_await Tell(why.Why());
            continue;
        }
        const std::string question = fmt::format("このガチャのキャラptを{}消費して\n以下の武具を交換します\n{}",
                                                 fair._set_limited, NameOf(*item));
        if (!co_await Confirm("キャラpt交換", question, "交換する", "キャンセル")
                 .Sounding(SE_NAME::LAB_003_SELECT_MAIN))
            continue;
        const std::optional<Exchanged> got = co_await ExchangePoints(owner, exchange);
        // Ends here instead of going round again: after a failed exchange no reward is shown and
        // the window doesn't return.
        if (!got) co_return;
        // Built here from the chosen item, one piece of it, and not from what the exchange
        // returned.
        const Rewards rewards{
            {{INCENTIVE_KIND::ITEM, *item, 1, "", 0, 0}}, "交換完了", false, SE_NAME::LAB_009_INFORMATION};
        co_await Open<RewardWindow>(rewards);
        // New agents are shown before packs for them are offered, and both lists come from the
        // result of the exchange.
        co_await ShowArrivals(owner, got->agents);
        co_return co_await OfferMaxPacks(owner, got->max_packs);
    }
}

}  // namespace zel
