/*
 * Runs the page of an exchange: asks the server what can be had, lists it with prices and limits,
 * and passes a tapped row on to be exchanged. OpenExchange picks the window for a campaign, and
 * both forms of OnOpen go through Begin, which sets up what the campaign alone decides. One form
 * then asks the server through Refill, the other starts from a stand it is given, and both come to
 * Show, which draws from m_Stand and m_Order. Row numbers are indexes into m_Goods, the list as it
 * was last drawn. While m_IsBusy is set, a tap to exchange does nothing.
 */
#include "screens/exchange/page.h"

#include "app/frame/scene.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/actions/arms_order.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/menu.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/event.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/texts.h"
#include "data/player/agent_gacha.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/server_files.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "screens/agents/detail.h"
#include "screens/arms/order.h"
#include "screens/arms/tile.h"
#include "screens/exchange/choice.h"
#include "screens/exchange/collabo.h"
#include "screens/exchange/vote.h"
#include "ui/common/about.h"
#include "ui/common/ask.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/pictures.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/switchers.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(ExchangePage, List_Goods, Tab_Half, Label_Title, Label_Text, Label_Left, Figure, Root_Held, Balloon,
       Button_About, Button_More, Button_Rules, Button_Event, Button_Filter, OnChangeHalf, OnClickGoods, OnClickThing,
       OnClickFilter, OnClickAbout, OnClickMore, OnClickRules, OnClickHelp, OnClickEvent)

using enum CAMPAIGN_KIND;

namespace {

// Those that need a word when one comes for the first time.
struct FirstVisit {
    // Compared as a whole with the campaign's code in Refill, so a code with anything added to it
    // gets no first help.
    std::string_view code;
    FIRST_INFO info;
};
constexpr FirstVisit kFirstVisits[] = {{"exchange_gold_piece", FIRST_INFO::FIRST_EXCHANGE_GOLD_PIECE},
                                       {"exchange_rare_stone", FIRST_INFO::FIRST_EXCHANGE_RARE_STONE},
                                       {"exchange_friend_coin", FIRST_INFO::FIRST_EXCHANGE_FRIEND_COIN},
                                       {"exchange_team_point", FIRST_INFO::FIRST_EXCHANGE_TEAM_POINT}};

// A page of help that the server has is called like the exchange.
std::string HelpOf(const EntityCampaign& campaign) {
    // Event point exchanges share one page of help and guerrilla exchanges another, whatever their
    // codes; the rest go by their own code.
    if (campaign.kind == EVENT_POINT_EXCHANGE) return "exchange_event_point";
    return campaign.kind == GUERRILLA_EXCHANGE ? "exchange_guerrilla" : campaign.code;
}

// Who stands beside the goods. An event names its agent, and a point tower may name another one
// for its exchange, which then goes first. Agent 144 is replaced by 76, and an event with no
// agent, or one without parameters here, falls back to 11, like the exchanges that belong to no
// event.
AGENT_ID SpeakerOf(const EntityCampaign& campaign) {
    constexpr AGENT_ID kShopGirl{11}, kAbsent{144}, kInstead{76};
    if (campaign.kind != EVENT_POINT_EXCHANGE) return kShopGirl;
    const QuestBaseEventParam* event = EventDef::GetBaseEventParam(campaign.num);
    if (!event) return kShopGirl;
    const bool is_chosen = event->_exchange_select_agent_id != AGENT_ID{} &&
                           EventDef::GetExTowerKind(campaign.num) == EX_TOWER_KIND::POINT;
    const AGENT_ID agent = is_chosen ? event->_exchange_select_agent_id : event->_agent_id;
    return agent == kAbsent ? kInstead : agent == AGENT_ID{} ? kShopGirl : agent;
}
// Key of the speaker's lines. For event and guerrilla exchanges it is built from the number, so
// number 12 gives "event_exchange_12". A lookup that hands back the key itself as text has found
// nothing, and then the common "exchange" lines are used.
std::string LinesOf(const EntityCampaign& campaign) {
    const std::string key = campaign.kind == EVENT_POINT_EXCHANGE || campaign.kind == GUERRILLA_EXCHANGE
                                ? fmt::format("event_exchange_{}", campaign.num)
                                : campaign.code;
    return NimbrelDef::GetSerifOne(key)._serif_text == key ? "exchange" : key;  // nobody has written any
}

// Events with two halves may have goods of their own in each.
bool HasHalves(const EntityCampaign& campaign) {
    // Both the server's row and the event's own parameters must exist. ShowHalves counts on this:
    // it reads the row without checking for null once this has answered true.
    if (campaign.kind != EVENT_POINT_EXCHANGE || !Sys::DataStore()->m_EventQuest.Get(campaign.num)) return false;
    const QuestBaseEventParam* event = EventDef::GetBaseEventParam(campaign.num);
    // The event being in halves is not enough; its exchange must be split as well.
    return event && event->_is_half_session && event->_is_half_exchange;
}

// Goods for the preview, with numbers derived from the item so that the rows differ. Item 1033 has
// a limit of 1033 % 5 * 3 = 9 and 9 exchanged, so nothing is left of it; 1005 has a limit of 0 and
// shows no count; 1029 costs 1029 % 7 * 5 = 0.
ExchangeStand Sample() {
    const auto campaign = Make<EntityCampaign>();
    campaign->code = "exchange_gold_piece";
    campaign->title = "金のかけら交換所";
    campaign->sub_text = "ガチャのおまけを、まとめてどうぞ。";
    campaign->kind = ITEM_EXCHANGE;
    ExchangeStand stand{campaign, {}, 0};
    for (const int item : {1005, 1029, 1033, 3502, 3001, 4001, 7203}) {
        const auto goods = Make<EntityExchangeGoods>();
        goods->goods_id = item;
        goods->kind = static_cast<int>(INCENTIVE_KIND::ITEM);
        goods->data = item;
        goods->count = 3;
        goods->point = item % 7 * 5;
        goods->limit = item % 5 * 3;
        goods->exchanged = item == 1033 ? 9 : 1;
        stand.goods.push_back(goods);
    }
    return stand;
}
PREVIEW(ExchangePage, Sample(), AGENT_ID{})

}  // namespace

// Fills the price tags under root with what the player holds. A stand without currencies still
// shows one tag, for currency 0. There are only as many tags as root has children: with currencies
// A, B, C and two children, the first shows C, the second B, and A is left out.
void ShowHeld(SceneObject& root, const ExchangeStand& stand) {
    root.SetActive(true);
    List<int> currencies = stand.Currencies();
    if (currencies.empty()) currencies.push_back(0);
    for (int i = 0; i < root.ChildCount(); ++i) {
        const Ref<SceneObject> tag = root.Child(i);
        tag->SetActive(i < currencies.Count());
        if (i >= currencies.Count()) continue;
        const int currency = currencies[currencies.Count() - 1 - i];  // tags stand from the right
        ShowCurrency(*tag->Get<PriceTag>(), stand, currency, stand.Held(CurrentPlayer(), currency));
    }
}

// Everything that can be shown before the server has answered. The campaign goes into m_Stand
// first, since Filters and ShowHalves work from there, and ShowHalves settles m_IsLatter, which
// Refill sends along with its question.
void ExchangePage::Begin(const Ptr<EntityCampaign>& campaign, bool is_latter) {
    m_Stand.campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Text->text = campaign->sub_text;
    const bool is_event = campaign->kind == EVENT_POINT_EXCHANGE;
    const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(campaign->num);
    Button_Event->SetActive(is_event && event);
    // OnClickRules looks the event up with no check of its own, so this button must stay hidden
    // when there is no event or it has no pictures.
    Button_Rules->SetActive(is_event && event && !event->desc_image_list.empty());
    Button_More->SetActive(!PicturePaths(*campaign, campaign->desc2_image_list).empty());
    Button_Filter->SetActive(!m_Stand.Filters().empty());
    ShowSpeaker(SpeakerOf(*campaign));
    Balloon->SetSerifKey(LinesOf(*campaign));
    ShowHalves(is_latter);
}
void ExchangePage::OnOpen(const Ptr<EntityCampaign>& campaign, bool is_latter) {
    Begin(campaign, is_latter);
    // What is held and the pictures of the goods depend on the answer, so both stay hidden until
    // Show turns them on.
    for (const Ref<SceneObject>& later : {Root_Held, Button_About}) later->SetActive(false);
    Refill(true);
}
// Starts from a stand at hand, so nothing is asked on opening. After an exchange Refill does ask
// the server, and since m_Order is kept, the list still goes by the same agent.
void ExchangePage::OnOpen(const ExchangeStand& stand, AGENT_ID agent) {
    Begin(stand.campaign, false);
    // Begin has only set the campaign; the goods come in here, and must be there before Show lists
    // them.
    m_Stand = stand;
    m_Order.agent = static_cast<int>(agent);
    if (agent != AGENT_ID{}) {
        // Takes the place of the speaker and lines that Begin has just chosen from the campaign.
        ShowSpeaker(agent);
        Balloon->SetSerifKey(AgentDef::GetCommentData(agent)._unlock_comment);
        Button_Filter->SetActive(false);
    }
    Show();
}
void ExchangePage::ShowSpeaker(AGENT_ID agent) { Figure->Show(agent); }

// Decides which half is shown first. While the event runs and its second half has not begun, the
// second tab is disabled and the first half is taken, even if the caller wished for the latter.
// Otherwise the caller's wish or one of the two campaign codes leads to the second half.
void ExchangePage::ShowHalves(bool is_latter) {
    const EntityCampaign& campaign = *m_Stand.campaign;
    const bool has_halves = HasHalves(campaign);
    Tab_Half->Host().SetActive(has_halves);
    if (!has_halves) return;
    const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(campaign.num);
    const bool is_early = event->IsValidDate() && !event->IsValidHalf();
    Tab_Half->SetTabs({"前半", "後半"});
    Tab_Half->GetTabButton(1)->SetDisable(is_early);
    m_IsLatter = !is_early && (is_latter || campaign.code == "event_exchange2" || campaign.code == "special_event2");
    if (m_IsLatter) Tab_Half->SetSelect(1);
}
void ExchangePage::OnChangeHalf(int half) {
    // Must be set before Refill, which asks for the half that m_IsLatter names.
    m_IsLatter = half == 1;
    Refill();
}

// Asks the server anew and redraws. m_IsBusy holds from the question until any first help has been
// closed, so nothing can be exchanged against a list that is about to be replaced. Without an
// answer the page goes back and m_IsBusy stays set.
Routine ExchangePage::Refill(bool is_first) {
    m_IsBusy = true;
    const std::optional<ExchangeStand> stand = co_await AskStand(*this, m_Stand.campaign, m_IsLatter);
    if (!stand) co_return Back();
    m_Stand = *stand;
    Show();
    // The check that also sets the mark stands last in the condition, so a refill after an
    // exchange or a change of half doesn't use up the first visit. The mark is saved once the help
    // is closed.
    const auto visit = std::ranges::find(kFirstVisits, m_Stand.campaign->code, &FirstVisit::code);
    if (is_first && visit != std::end(kFirstVisits) &&
        CurrentPlayer().m_TutorialData.CheckAndSetFirstInfo(visit->info)) {
        const List<std::string> pages{HelpOf(*m_Stand.campaign)};
        co_await ShowHelp(*this, pages);
        Sys::DataStore()->SaveUserGameData(false);
    }
    m_IsBusy = false;
}

// Redraws from m_Stand without asking the server, so a new order needs only this.
void ExchangePage::Show() {
    ShowHeld(*Root_Held, m_Stand);
    const auto has_picture = [](const auto& goods) { return !goods->image.empty(); };
    // The button is there if either the campaign or at least one of the goods has a picture;
    // OnClickAbout gathers both kinds.
    Button_About->SetActive(!PicturePaths(*m_Stand.campaign, m_Stand.campaign->desc_image_list).empty() ||
                            std::ranges::any_of(m_Stand.goods, has_picture));
    // m_Order.kind is an index into Filters, the same one that OnClickFilter hands to the order
    // window and gets back.
    if (const auto filters = m_Stand.Filters(); !filters.empty())
        Button_Filter->GetBelow<Label>()->text =
            fmt::format("{} {}", filters[static_cast<std::size_t>(m_Order.kind)].name, m_Order.ascends ? "▲" : "▼");
    // Must be renewed before the list is drawn: the rows read m_Goods while they are being filled.
    m_Goods = m_Stand.Listed(CurrentPlayer(), m_Order);
    // Holds the page and not the goods, so the same callback serves later refreshes, which pass on
    // only the new count. A list that was empty so far is given the callback again.
    const auto fill = [this](SceneObject& row, int i) { FillRow(row, *m_Goods[i]); };
    if (List_Goods->Count() > 0)
        List_Goods->Refresh(m_Goods.Count());
    else
        List_Goods->Show(m_Goods.Count(), Bound(this, fill));
}

// Rows are filled again on each refresh, so every part is set both ways, shown or hidden, and
// nothing of the goods that stood there before remains.
void ExchangePage::FillRow(SceneObject& row, const EntityExchangeGoods& goods) {
    using enum ExchangeStand::State;
    const UserGameData& player = CurrentPlayer();
    const ExchangeStand::State state = m_Stand.StateOf(player, goods);
    // Goods that are used up or refused are darkened and lose their price. Those that are merely
    // too dear keep both, with the price marked as not affordable.
    const bool is_gone = state == Taken || state == Refused;
    const Ref<ItemIcon> thing = row.GetBelow<ItemIcon>();
    ShowReward(*thing, GainOf(goods));
    thing->Picture->color = is_gone ? Color{0.33f, 0.33f, 0.33f, 1} : Color();
    row.FindBelow("Name")->Get<Label>()->text = NameOf(goods);
    // Without a limit nobody counts.
    const Ref<Label> left = row.FindBelow("Left")->Get<Label>();
    // Held at 0 in case more was exchanged than the limit now allows. With a limit of 12 and 1
    // exchanged the text is "あと11/12"; for premium goods the colour tags enclose the "/12".
    const int times = std::max(goods.limit - goods.exchanged, 0);
    left->text = goods.limit >= kNoLimit ? "無制限"
                 : goods.limit < 1       ? ""
                                         : fmt::format("あと{}{}/{}{}", times, goods.is_premium ? "[00ff00]" : "",
                                                       goods.limit, goods.is_premium ? "[-]" : "");
    const Ref<PriceTag> price = row.GetBelow<PriceTag>(true);
    price->Host().SetActive(!is_gone);
    ShowCurrency(*price, m_Stand, m_Stand.CurrencyOf(goods), goods.point, state != Dear);
    // Only for items is data an item number that may open an agent, so other kinds must not be
    // looked up.
    const AGENT_ID agent{goods.kind == static_cast<int>(INCENTIVE_KIND::ITEM) ? AgentDef::GetOpenedAgent(goods.data)
                                                                              : AGENT_ID{}};
    const Ref<SceneObject> face = row.FindBelow("Face");
    face->SetActive(agent != AGENT_ID{});
    if (agent != AGENT_ID{}) {
        // The "Opens" mark is for agents the player doesn't have yet; the face itself is shown in
        // both cases.
        const bool is_here = !player.m_AgentUnlockData.GetParam(agent)->IsLock();
        face->Get<Sprite>()->Set(FaceSprite(agent));
        face->FindBelow("Opens")->SetActive(!is_here);
    }
    row.FindBelow("Better")->SetActive(state == Open && goods.acc_up > 0);
    const Ref<UICommonButton> button = row.GetBelow<UICommonButton>(true);
    // Anything but Open can't be tapped. Goods that are too dear therefore still read "交換", but on
    // a disabled button.
    button->SetDisable(state != Open);
    button->Host().GetBelow<Label>()->text = state == Taken                                          ? "交換済み"
                                             : state != Refused                                      ? "交換"
                                             : goods.kind == static_cast<int>(INCENTIVE_KIND::AGENT) ? "開放済み"
                                                                                                     : "交換不可";
}

// Runs every frame so that the time left keeps counting down. There is no campaign before OnOpen,
// hence the check; a permanent one shows no time.
void ExchangePage::OnFrame() {
    const EntityCampaign* campaign = m_Stand.campaign.get();
    if (campaign) Label_Left->text = campaign->IsPermanent() ? "" : campaign->GetDiffTimeDaysLabel("あと").value_or("");
}

Routine ExchangePage::OnClickGoods(int row) {
    const Ptr<EntityExchangeGoods> goods = m_Goods[row];
    // Looks at the state again instead of relying on the disabled button, since m_Stand and the
    // player's belongings decide at the moment of the tap.
    if (m_IsBusy || m_Stand.StateOf(CurrentPlayer(), *goods) != ExchangeStand::State::Open) co_return;
    m_IsBusy = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const bool is_changed = co_await ExchangeGoods(*this, m_Stand, goods);
    // Released before the answer is looked at, so that a player who changed their mind can tap
    // again. Refill sets it anew.
    m_IsBusy = false;
    if (!is_changed) co_return;
    // Stays set for as long as the page lives; whoever opened it can read it through HasExchanged.
    m_HasExchanged = true;
    Refill();
}
// The goods' own picture comes first, even for an agent. Without one, an agent opens the detail
// page, and all else the common description of the reward.
Routine ExchangePage::OnClickThing(int row) {
    const Ptr<EntityExchangeGoods> goods = m_Goods[row];
    if (!goods->image.empty()) {
        const List<std::string> path = PicturePaths(*m_Stand.campaign, {goods->image});
        co_await Open<PicturesWindow>(path);
    } else if (static_cast<INCENTIVE_KIND>(goods->kind) == INCENTIVE_KIND::AGENT) {
        co_await Open<AgentDetail>(AtItsBest(AGENT_ID{goods->data}));
    } else {
        co_await ShowAbout(*this, GainOf(*goods));
    }
}

// The window answers with an index into the names, which is why they are handed over in the order
// of Filters. Direction 1 means ascending, here and in the answer. An empty answer leaves the
// order as it was.
Routine ExchangePage::OnClickFilter() {
    List<std::string> names;
    for (const GoodsFilter& filter : m_Stand.Filters()) names.push_back(filter.name);
    const ListOrder now{m_Order.ascends ? 1 : 0, m_Order.kind};
    const std::optional<ListOrder> order = co_await Open<OrderWindow>(names, now);
    if (!order) co_return;
    m_Order.kind = order->kind;
    m_Order.ascends = order->direction == 1;
    Show();
}

// ---- What is told about it ------------------------------------------------------------------------------------------

Routine ExchangePage::OnClickAbout() {
    List<std::string> files = m_Stand.campaign->desc_image_list;
    // A copy, because m_Stand.goods must keep the server's order. The campaign's own pictures come
    // first, then those of the goods from the highest sort down: sorts 5, 9, 5 give the 9 and then
    // both 5s as they stood. A picture that several goods share is shown once.
    List<Ptr<EntityExchangeGoods>> goods = m_Stand.goods;
    std::ranges::stable_sort(goods, std::greater(), [](const auto& each) { return each->sort; });
    for (const auto& each : goods)
        if (!files.Contains(each->image)) files.push_back(each->image);
    const List<std::string> paths = PicturePaths(*m_Stand.campaign, files);
    co_await Open<PicturesWindow>(paths);
}
Routine ExchangePage::OnClickMore() {
    const List<std::string> paths = PicturePaths(*m_Stand.campaign, m_Stand.campaign->desc2_image_list);
    co_await Open<PicturesWindow>(paths);
}
Routine ExchangePage::OnClickRules() {
    const int event = m_Stand.campaign->num;
    List<std::string> paths;
    // These pictures belong to the event and not to the campaign, so their paths come from
    // EventPath instead of PicturePaths.
    for (const std::string& file : Sys::DataStore()->m_EventQuest.At(event)->desc_image_list)
        paths.push_back(EventPath(event, file));
    co_await Open<PicturesWindow>(paths);
}
Routine ExchangePage::OnClickHelp() {
    const List<std::string> pages{HelpOf(*m_Stand.campaign)};
    co_await ShowHelp(*this, pages);
}
void ExchangePage::OnClickEvent() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER, .event_id = m_Stand.campaign->num});
}

// ---- The way there --------------------------------------------------------------------------------------------------

static Routine OpenExchange(Component& owner, std::string number) {
    // The number is the campaign's code and num, with ":latter" at the end when the second half is
    // wanted. "exchange_gold_piece:0:latter" loses its last 7 characters and is then looked for as
    // "exchange_gold_piece:0".
    constexpr std::string_view kLatter = ":latter";
    const bool is_latter = number.ends_with(kLatter);
    if (is_latter) number.resize(number.size() - kLatter.size());
    const auto& campaigns = Sys::DataStore()->m_Campaign;
    const auto found = std::ranges::find_if(campaigns, [&](const auto& entry) {
        const EntityCampaign& each = *entry.second;
        // A vote tells how it went when it is over.
        return fmt::format("{}:{}", each.code, each.num) == number && (each.IsValidDate() || each.code == "pop_vote");
    });
    // Leaves before the header is touched, so there is nothing to put back.
    if (found == campaigns.end()) co_return void(co_await Tell("交換期間が終了しています"));
    const Ptr<EntityCampaign> campaign = found->second;
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    // The parts are kept so that the header looks as before once the window has closed; the page
    // itself runs with none of them.
    const HeaderParts before = header->Parts();
    header->Show({});
    // The kind is tested before the codes, so a collaboration gets its own window whatever its
    // code is. What matches none of these is an ordinary exchange.
    if (campaign->kind == COLLABO)
        co_await Open<CollaboWindow>(campaign);
    else if (campaign->code == "pop_vote")
        co_await Open<VotePage>(campaign);
    else if (campaign->code.starts_with("exchange_select_agent"))
        co_await Open<ChoicePage>(campaign);
    else
        co_await Open<ExchangePage>(campaign, is_latter);
    header->Show(before);
    // What the player holds may have changed in there, so the purse is drawn again.
    ShowPurse();
}
PAGE(EXCHANGE, OpenExchange)

}  // namespace zel
