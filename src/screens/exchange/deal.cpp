/*
 * Carries an exchange from asking what is on offer to showing what was received. AskStand fetches
 * the goods together with the points or friend coins they cost, and returns nothing if the server
 * gave no answer to show. ExchangeGoods then lets the player confirm a number of times, sends the
 * deal and picks the window that suits the goods. A currency above 0 is an item's number;
 * otherwise one pays with the campaign's points or with friend coins, and pictures and reports
 * follow that rule.
 */
#include "screens/exchange/deal.h"

#include "app/frame/app.h"
#include "app/outside/external.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/defs/enums/connection.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/events.h"
#include "net/messages/home.h"
#include "net/records/campaigns.h"
#include "ui/common/accessory_up.h"
#include "ui/common/ask.h"
#include "ui/common/deal.h"
#include "ui/common/gains.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(ExchangeConfirmWindow, Item, Item_Before, Label_Title, Label_What, Label_Count, Label_Number, Tag_Price,
       Tag_Held, Root_Count, Arrow, Button_Plus, Button_Minus, Button_Yes, OnClickPlus, OnClickMinus, OnHoldPlus,
       OnHoldMinus, OnRelease, OnClickYes)
FIELDS(FriendCoinsWindow, Label_Coins, Label_Friends, Label_Team, Label_Others)
DEAL(Exchange)

using enum CAMPAIGN_KIND;

// ---- What there is --------------------------------------------------------------------------------------------------

Reply<std::optional<ExchangeStand>> AskStand(Component& owner, Ptr<EntityCampaign> campaign, bool is_latter) {
    co_await HearNotices(owner);
    const bool is_event = campaign->kind == EVENT_POINT_EXCHANGE;
    // Only event exchanges have steps and points under the campaign's number; the others ask with
    // step 0.
    const int step = is_event ? GoodsStepOf(CurrentPlayer(), campaign->num, is_latter) : 0;
    JsonReqGetExchangeList list(*campaign, step, is_latter ? 1 : 0);
    if (is_event) list.AddReqGetPoint(campaign->num);
    // The balance and the coins newly come in are asked for in the same message as the goods, so
    // one answer brings them all.
    if (campaign->kind == FRIEND_COIN_EXCHANGE) {
        list.AddReqGetFriendCoin();
        list.AddReqCheckFriendCoin();
    }
    const auto asked = std::make_shared<Asked>();
    // This error is expected, for instance when the time is over, and is told below in words.
    asked->accepted = {APP_ERROR_CODE::BAD_CONDITION};
    const auto answer = co_await Hear<JsonResGetExchangeList>(owner, list, asked);
    if (asked->error != APP_ERROR_CODE::NONE) {
        // The server's own reason goes first; the fixed sentence stands in when it gives none.
        const std::string why = asked->why.empty() ? "交換期間が終了しています" : asked->why;
        co_await Tell(why);
    }
    if (!answer) co_return std::nullopt;
    ExchangeStand stand{campaign, answer->getList, answer->getPoint};
    // Stored as well as returned, so the points kept for this event match what the server just
    // said.
    if (is_event) Sys::DataStore()->m_EventPoint[campaign->num] = answer->getPoint;
    if (campaign->kind == FRIEND_COIN_EXCHANGE) {
        // Friend coins take the place of the points, so the rest of the exchange can treat both
        // alike.
        stand.points = answer->getFriendCoin;
        // The window opens only if somebody brought coins since.
        if (answer->checkFriendCoinStock && answer->checkFriendCoinStock->count > 0)
            co_await Open<FriendCoinsWindow>(*answer->checkFriendCoinStock);
    }
    co_return stand;
}

void FriendCoinsWindow::OnOpen(const JsonResChunkCheckFriendCoinStock& stock) {
    const auto line = [](int people, int coins) { return fmt::format("{}人　{}枚", people, coins); };
    Label_Coins->text = std::to_string(stock.get_amount);
    Label_Friends->text = line(stock.friend_count, stock.friend_amount);
    Label_Team->text = line(stock.team_count, stock.team_amount);
    // The others are what is left of the total: of 10 people with 3 friends and 2 from the team, 5
    // remain, and the coins are reckoned the same way.
    Label_Others->text = line(stock.count - stock.friend_count - stock.team_count,
                              stock.get_amount - stock.friend_amount - stock.team_amount);
}

// ---- What one pays with ---------------------------------------------------------------------------------------------

void ShowCurrency(PriceTag& tag, const ExchangeStand& stand, int currency, int amount, bool affordable) {
    // Items and points lie in different atlases, so the atlas must change along with the sprite:
    // 1005 gives "1005_256" in "Items".
    tag.Icon->atlas = Atlas::Find(currency > 0 ? "Items" : "Common");
    const std::string sprite = currency > 0                                   ? fmt::format("{}_256", currency)
                               : stand.campaign->kind == FRIEND_COIN_EXCHANGE ? "friend_coin"
                                                                              : PointLookOf(stand.campaign->num).icon;
    tag.Show(amount, sprite, affordable);
}

List<std::string> PicturePaths(const EntityCampaign& campaign, const List<std::string>& files) {
    List<std::string> paths;
    // Empty names are left out, so a list of nothing but blanks gives an empty result, which
    // callers can take as no pictures.
    for (const std::string& file : files)
        if (!file.empty()) paths.push_back(CampaignPath(campaign, file));
    return paths;
}

// ---- How many -------------------------------------------------------------------------------------------------------

static ExchangeStand SampleStand() {
    const auto campaign = Make<EntityCampaign>();
    campaign->code = "exchange_gold_piece";
    campaign->kind = ITEM_EXCHANGE;
    return {campaign, {}, 0};
}
static Ptr<EntityExchangeGoods> SampleGoods() {
    const auto goods = Make<EntityExchangeGoods>();
    goods->kind = static_cast<int>(INCENTIVE_KIND::ITEM);
    goods->data = 1005;
    goods->count = 3;
    goods->point = 20;
    goods->limit = kNoLimit;
    return goods;
}
PREVIEW(ExchangeConfirmWindow, SampleStand(), SampleGoods())
PREVIEW(FriendCoinsWindow, JsonResChunkCheckFriendCoinStock())

void ExchangeConfirmWindow::OnOpen(const ExchangeStand& stand, const Ptr<EntityExchangeGoods>& goods) {
    m_Stand = stand;
    m_Goods = goods;
    m_Most = stand.Most(CurrentPlayer(), *goods);
    const bool is_vote = stand.campaign->code == "pop_vote", is_better = goods->acc_up > 0;
    Label_Title->text = is_vote ? "投票確認" : "交換確認";
    // A copy, because a vote changes what is shown while the goods themselves must stay as the
    // server sent them.
    EntityExchangeGoods shown = *goods;
    if (is_vote) {  // one for whom it is, not what it brings
        shown.kind = static_cast<int>(INCENTIVE_KIND::AGENT);
        shown.data = goods->goods_id;
        shown.count = 1;
    }
    const auto name = [](int item) { return ItemDef::GetItem(item) ? ItemDef::GetItem(item)->_name : ""; };
    // For an improvement both names are given: acc_up is the accessory handed in, data the one it
    // becomes.
    Label_What->text =
        is_better ? fmt::format("{}を交換し\n{}へ進化させます", name(goods->acc_up), name(goods->data)) : NameOf(shown);
    ShowReward(*Item, GainOf(shown));
    Item_Before->Host().SetActive(is_better);
    Arrow->SetActive(is_better);
    if (is_better) {
        ShowReward(*Item_Before, {INCENTIVE_KIND::ITEM, goods->acc_up, 1, "", 0, 0});
        // Makes room for the old accessory and the arrow. The shift is relative, so it must happen
        // once per opening; a second one would move the item further.
        Item->Host().SetPosition(Item->Host().Position() + Vec3{120, 0, 0});
    }
    Label_Number->text = is_vote ? "投票数" : "交換回数";
    // The count is hidden only for an improvement that can be made once. Other goods show it even
    // at 1, with both buttons disabled.
    Root_Count->SetActive(m_Most > 1 || !is_better);
    Refresh();
}
void ExchangeConfirmWindow::Refresh() {
    // At 20 points each, 3 times cost 60. With 50 held, the amount held is shown as too little and
    // the yes button is disabled.
    const int held = m_Stand.Held(CurrentPlayer(), *m_Goods), price = m_Goods->point * m_Count;
    const int currency = m_Stand.CurrencyOf(*m_Goods);
    Label_Count->text = std::to_string(m_Count);
    ShowCurrency(*Tag_Price, m_Stand, currency, price);
    ShowCurrency(*Tag_Held, m_Stand, currency, held, held >= price);
    Button_Yes->SetDisable(held < price);
    Button_Plus->SetDisable(m_Count >= m_Most);
    // The count doesn't go below 1, so there is nothing to take away until it is 2.
    Button_Minus->SetDisable(m_Count < 2);
}
void ExchangeConfirmWindow::Step(int step) {
    // At either end the count stays where it is, though the sound still plays.
    m_Count = std::clamp(m_Count + step, 1, m_Most);
    Refresh();
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
void ExchangeConfirmWindow::Hold(int step) {
    constexpr int kFastest = 10;
    // The wait shrinks with each step made. From 0 steps and 0 ticks, 11 calls pass and the 12th
    // steps; after that step 6 pass, as 10 / 2 is 5. With m_Steps at its limit of 10, every second
    // call steps.
    if (kFastest / static_cast<float>(m_Steps + 1) >= static_cast<float>(m_Ticks)) {
        ++m_Ticks;
        return;
    }
    Step(step);
    m_Steps = std::min(m_Steps + 1, kFastest);
    m_Ticks = 0;
}
void ExchangeConfirmWindow::OnClickYes() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    // The count is what ExchangeGoods gets from opening this window; closed without it, there is
    // no value.
    Answer(m_Count);
}

// ---- The exchange ---------------------------------------------------------------------------------------------------

namespace {

// Tokens that big bosses leave are spent at the guerrillas'.
int StorageFor(const EntityCampaign& campaign) {
    if (campaign.code == "event_bigboss_exchange")
        for (const auto& [id, event] : Sys::DataStore()->m_EventQuest)
            if (EventDef::IsGuerrillaEvent(id)) return id;
    // With no guerrilla event at hand, the boss exchange too falls back to its own number.
    return campaign.num;
}

Routine PlayStory(Component&, int story) {
    // Must stay a named variable: the music is hushed for as long as it lives, here until the
    // story has been read.
    const HushedMusic hushed(0.4f);
    Sys::CmnUI()->NovelPlay(story, "交換所");
    const auto read = [] { return Sys::CmnUI()->IsNovelEnd; };
    co_await Until(read);
}

}  // namespace

// The stand and the goods come by value because this routine waits several times, and campaign
// below points into its own copy. False means that nothing was confirmed; true, that the deal was
// at least tried.
Reply<bool> ExchangeGoods(Component& owner, ExchangeStand stand, Ptr<EntityExchangeGoods> goods) {
    const std::optional<int> times = co_await Open<ExchangeConfirmWindow>(stand, goods);
    if (!times) co_return false;
    const EntityCampaign& campaign = *stand.campaign;
    Exchange exchange{stand.CurrencyOf(*goods), StorageFor(campaign), *times, *goods};
    exchange.goods.exchanged = 0;  // a wish is the same again, whatever the server has counted meanwhile
    const JsonReqExchangeFin message(campaign, goods->goods_id, *times);
    const std::optional<Received> got = co_await Deal(owner, message, exchange);
    if (!got) co_return true;  // the list may tell why
    // Only items are reported as spent, not points or friend coins; 3 times at 20 makes 60.
    if (exchange.currency > 0)
        Sys::External()->AnalyticsUseItemEvent("交換所", exchange.currency, *times * goods->point);
    const auto kind = static_cast<INCENTIVE_KIND>(goods->kind);
    // Asked before the kind, since an improved accessory would otherwise get the plain reward
    // window.
    if (goods->acc_up > 0) {
        co_await Open<AccessoryUpWindow>(goods->acc_up, goods->data);
    } else if (kind == INCENTIVE_KIND::NOVEL) {
        co_await PlayStory(owner, goods->data);
    } else if (kind != INCENTIVE_KIND::AGENT) {
        // Agents are left out of this branch, as ShowArrivals presents them below.
        const std::string title = campaign.code == "pop_vote" ? "投票完了" : "交換完了";
        const Rewards rewards{got->rewards, title, GoesToMail(*goods)};
        co_await Open<RewardWindow>(rewards);
    }
    // Runs whatever the goods were, so agents that came along with something else are shown too.
    co_await ShowArrivals(owner, got->agents);
    co_return true;
}

}  // namespace zel
