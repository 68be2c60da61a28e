// Exchanges: what there is for whom, what was taken, and the coins that lent agents earn.
#include "actions.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "events.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

namespace {

// This number has three uses: goods with this limit are taken without a check of the count, a
// limit that has been stretched over weeks stops here, and one request can't ask for more times
// than this.
constexpr int kNoLimit = 999;

// Several run under one code; the number tells which.
const EntityCampaign& ExchangeOf(Call& call) {
    // Listing and Exchange both begin here, so an exchange that is no longer on can be neither
    // looked at nor used. A wrong code or number ends in the same rejection as a closed one.
    for (const Ptr<EntityCampaign>& each : call.server.content.campaigns.campaigns)
        if (each->code == call.Get("key") && each->num == call.Number("target_id") && IsOn(*each)) return *each;
    throw Rejection{"BADCONDITION", "交換期間が終了しています"};
}

// Own arms of agents, for whoever chooses one first. A gun, armour and a tank bring their agent along; what is worn
// beside them doesn't.
void AddAgents(Call& call, const ExchangeShelf& shelf, List<EntityExchangeGoods>& goods) {
    // AgentsOf is asked only when the shelf names agents; other shelves do without the set.
    const std::set<int> known = shelf.agents.empty() ? std::set<int>() : AgentsOf(call);
    // Pieces 1 to 3 are there for everybody, and piece 4 only for those who have the agent
    // already. Agent 12 with piece 3 becomes 20000 + 120 + 3 = 20123.
    for (const int agent : shelf.agents)
        for (int piece = 1; piece <= (known.contains(agent) ? 4 : 3); ++piece) {
            EntityExchangeGoods own;
            own.goods_id = own.data = 20000 + 10 * agent + piece;
            own.kind = static_cast<int>(INCENTIVE_KIND::ITEM);
            // With to_inventory at 1, IsPosted says no to these, so Exchange counts and charges
            // them but sends no reward.
            own.count = own.point = own.to_inventory = 1;
            own.limit = kNoLimit;
            own.sort = agent;
            goods.push_back(own);
        }
}

// Which shelves are to be seen. Left as it is, it means step 0 and the first half, which is what
// Exchange falls back on when another run was shown last.
struct Wish {
    int step = 0;  // how far the player has come in the event
    bool is_latter = false;
};
List<EntityExchangeGoods> GoodsOf(Call& call, const EntityCampaign& campaign, Wish wish) {
    List<EntityExchangeGoods> goods;
    for (const Ptr<ExchangeShelf>& shelf : call.server.content.exchanges) {
        const bool is_here = shelf->code == campaign.code && (shelf->num == 0 || shelf->num == campaign.num);
        // Steps add up: at step 2 the shelves of 0, 1 and 2 are all there. Halves replace each
        // other: 1 shows only before the latter half, 2 only in it, and 0 in both.
        if (!is_here || shelf->step > wish.step || (shelf->half > 0 && (shelf->half == 2) != wish.is_latter)) continue;
        for (const Ptr<EntityExchangeGoods>& each : shelf->goods) goods.push_back(*each);
        AddAgents(call, *shelf, goods);
    }
    const EntityEventQuest* event =
        campaign.kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE ? FindEvent(call.server.content, campaign.num) : nullptr;
    const int weeks = event ? WeeksOfRun(call.server.content, campaign.num, event->event_re) : 1;
    // A limit of 5 becomes 10 in a run of two weeks. The cap keeps goods without a limit at
    // exactly kNoLimit, which Exchange compares with; a limit that grows to the cap counts as none
    // as well.
    for (EntityExchangeGoods& each : goods) each.limit = std::min(each.limit * weeks, kNoLimit);
    return goods;
}

// A new run of a campaign counts anew.
std::string RunOf(const EntityCampaign& campaign) {
    // The start date is part of the name under which exchanges are counted and the last listing is
    // remembered. Moving the start of a run therefore sets its counts back and makes Exchange
    // forget what was shown.
    return fmt::format("{}:{}:{}", campaign.code, campaign.num, campaign.start_date.Text("yyMMdd"));
}
std::string KeyOf(const EntityCampaign& campaign, int goods_id) {
    return fmt::format("{}:{}", RunOf(campaign), goods_id);
}

// What was shown last can be taken, and nothing that still waits.
std::string Listing(Call& call) {
    const EntityCampaign& campaign = ExchangeOf(call);
    Wish wish{call.Number("step"), call.Number("half") == 1};
    const EntityEventQuest* event = FindEvent(call.server.content, campaign.num);
    // The latter half is granted only in an event's point exchange, and only once half_date has
    // come; otherwise the first half is listed, whatever was asked for.
    if (campaign.kind != CAMPAIGN_KIND::EVENT_POINT_EXCHANGE || !event || event->half_date > Now())
        wish.is_latter = false;
    List<EntityExchangeGoods> goods = GoodsOf(call, campaign, wish);
    // Exchange builds its goods from these three again, so they must hold the wish as corrected
    // above, not as it was asked.
    call.account.exchange_shown = RunOf(campaign);
    call.account.exchange_step = wish.step;
    call.account.exchange_half = wish.is_latter;
    for (EntityExchangeGoods& each : goods) each.exchanged = call.account.exchanged.Get(KeyOf(campaign, each.goods_id));
    return ToJson(goods);
}

// Points into the caller's own account, so that Exchange can subtract in place. With nullptr
// Exchange checks no price and takes nothing off.
int* PurseOf(Call& call, const EntityCampaign& campaign) {
    if (campaign.kind == CAMPAIGN_KIND::FRIEND_COIN_EXCHANGE) return &call.account.friend_coins;
    if (campaign.kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE) return &ProgressOf(call, campaign.num).point;
    return nullptr;  // paid with things that only the game knows
}

// Things that the game itself can keep aren't posted.
bool IsPosted(const EntityExchangeGoods& goods) {
    const auto kind = static_cast<INCENTIVE_KIND>(goods.kind);
    const bool is_kept = kind == INCENTIVE_KIND::NONE || kind == INCENTIVE_KIND::AGENT ||
                         kind == INCENTIVE_KIND::NOVEL || goods.acc_up > 0;
    return !is_kept && (kind != INCENTIVE_KIND::ITEM || goods.to_inventory < 1);
}

std::string Exchange(Call& call) {
    const EntityCampaign& campaign = ExchangeOf(call);
    const int id = call.Number("goods_id"), times = call.Number("exchange_count");
    Wish wish;
    if (call.account.exchange_shown == RunOf(campaign)) wish = {call.account.exchange_step, call.account.exchange_half};
    const List<EntityExchangeGoods> all = GoodsOf(call, campaign, wish);
    const auto goods = std::ranges::find(all, id, &EntityExchangeGoods::goods_id);
    if (goods == all.end() || times < 1 || times > kNoLimit) throw Rejection{"BADCONDITION", "交換できません"};
    int& exchanged = call.account.exchanged[KeyOf(campaign, id)];
    // Taken 7 of 10, a wish for 4 is refused, as only 3 are left. All checks come before the first
    // change to purse or count.
    if (goods->limit < kNoLimit && times > goods->limit - exchanged)
        throw Rejection{"BADCONDITION", "交換上限に達しています"};
    if (int* purse = PurseOf(call, campaign)) {
        // Dividing avoids a product that could overflow: 250 points at 30 each allow 8 times, and
        // the ninth is refused. Goods at 0 points skip the division.
        if (goods->point > 0 && times > *purse / goods->point)
            throw Rejection{"BADCONDITION", "交換ポイントが足りません"};
        *purse -= goods->point * times;
    }
    exchanged = Sum(exchanged, times);
    if (IsPosted(*goods))
        call.account.Reward(campaign.title + "で交換", goods->kind, goods->data, goods->count * times);
    return Text("OK");
}

std::string Coins(Call& call) { return std::to_string(call.account.friend_coins); }

// Home and the exchange each tell what came in since their own last look.
template <CoinNews Account::*kNews>
std::string NewCoins(Call& call) {
    // Waiting coins are booked first, so this answer already tells of them, and they are set to 0
    // so that they are paid once. EarnCoins writes them into both news, but only the asker's own
    // is emptied below.
    if (const int old = std::exchange(call.account.earned_coins, 0)) EarnCoins(call.account, old, true, false);
    return ToJson(std::exchange(call.account.*kNews, {}));
}

}  // namespace

void EarnCoins(Account& owner, int coins, bool is_friend, bool is_team) {
    owner.friend_coins = Sum(owner.friend_coins, coins);
    // One call counts as one piece of news, however many coins it brings. If both flags are set it
    // goes to the friends, and with neither only the totals grow.
    for (CoinNews* told : {&owner.coins_for_home, &owner.coins_for_exchange}) {
        ++told->count;
        told->get_amount += coins;
        if (is_friend) ++told->friend_count, told->friend_amount += coins;
        if (!is_friend && is_team) ++told->team_count, told->team_amount += coins;
    }
}

// ---- Tickets for a vote ---------------------------------------------------------------------------------------------

static bool GivesTickets(const Call& call) {
    const auto gives = [](const auto& campaign) { return campaign->code == "pop_vote_ticket" && IsOn(*campaign); };
    return std::ranges::any_of(call.server.content.campaigns.campaigns, gives);
}
int TicketsForLogin(const Call& call) { return GivesTickets(call) ? 3 : 0; }
VoteTickets CountVoteStage(Call& call, bool is_won) {
    constexpr int kStages = 3, kMost = 5;
    VoteTickets tickets;
    if (!GivesTickets(call)) return tickets;
    Account& account = call.account;
    // The count belongs to one game day and must be set back before a win is added, or yesterday's
    // stages would bring today's ticket.
    if (GameDay(account.vote_day) != GameDay(Now())) account.vote_stages = 0;
    if (is_won) {
        account.vote_day = Now();
        ++account.vote_stages;
        // Every third win brings one ticket, up to the 15th; the 18th brings none. After 4 wins, 4
        // tickets are left and the next is 2 stages away.
        tickets.now = account.vote_stages % kStages == 0 && account.vote_stages <= kStages * kMost;
    }
    tickets.most = kMost;
    tickets.left = std::max(kMost - account.vote_stages / kStages, 0);
    tickets.stages = kStages - account.vote_stages % kStages;
    return tickets;
}

const ActionTable& ExchangeActions() {
    static const ActionTable kActions{
        {"eventexchanges/getlist", Listing},
        {"eventexchanges/exchangefin", Exchange},
        {"eventexchanges/getfriendcoin", Coins},
        {"friends/checkfriendcoinnotification", NewCoins<&Account::coins_for_home>},
        {"friends/checkfriendcoinstock", NewCoins<&Account::coins_for_exchange>},
    };
    return kActions;
}

}  // namespace zel
