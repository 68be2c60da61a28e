// What the server gives for points and coins, and what it lets players buy.
#include <gmock/gmock.h>

#include "../../server/actions.h"
#include "../../server/events.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/purchase.h"
#include "net/messages/events.h"
#include "net/messages/home.h"
#include "net/messages/purchases.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "online_test.h"

namespace zel {
namespace {

using testing::ElementsAre;

// Plays one registered player against a server in the same process. A test first lays out
// campaigns, goods or packs in server.content and adjusts the account with Change, then sends the
// game's own messages with Ask. It checks both the answers and the account as stored afterwards.
// Most steps build on what the ones before them left behind, such as coins spent or receipts used,
// so their order within a test matters.
class ShopTest : public OnlineTest {
  protected:
    void SetUp() override {
        OnlineTest::SetUp();
        Register();
    }
    template <class Answer>
    Answer Ask(const JsonReqBase& message) {
        Send(net->CreateGameRequest(message));
        // A refused request and an unreadable answer both end as a default Answer, so a test for a
        // refusal sees empty fields, not an error.
        const auto answer = net->IsSuccess() ? net->ParseJSON<Answer>() : std::nullopt;
        return answer.value_or(Answer());
    }
    // Gives a copy of the first account that is not resident. It does not follow later changes, so
    // call it again after each request.
    Account Player() {
        for (const auto& account : server.Players().All())
            if (!account->is_resident) return *account;
        throw std::runtime_error("nobody plays");
    }
    void Change(const std::function<void(Account&)>& change) {
        // The whole account is written back, so the change must not send requests itself: what
        // they store would be overwritten by this older copy.
        Account account = Player();
        change(account);
        server.Players().Store(account);
    }
    EntityCampaign Run(const std::string& code, CAMPAIGN_KIND kind, int num = 0, int days = 1) {
        EntityCampaign campaign;
        campaign.code = code;
        campaign.kind = kind;
        campaign.num = num;
        campaign.title = code;
        // A campaign lasts two days, and days says when it ends: 1 runs from yesterday until
        // tomorrow, -1 began three days ago and ended yesterday.
        campaign.start_date = DateTime::LocalNow().AddDays(days - 2);
        campaign.end_date = DateTime::LocalNow().AddDays(days);
        // The content gets its own object. What the server later changes there does not show in
        // the campaign returned.
        server.content.campaigns.campaigns.push_back(Make<EntityCampaign>(campaign));
        return campaign;
    }
    static Ptr<EntityExchangeGoods> Goods(int id, int point, int limit, INCENTIVE_KIND kind = INCENTIVE_KIND::GEM) {
        const auto goods = Make<EntityExchangeGoods>();
        goods->goods_id = id;
        goods->kind = static_cast<int>(kind);
        goods->count = 10;
        goods->point = point;
        goods->limit = limit;
        return goods;
    }
};

TEST_F(ShopTest, AnExchangeTakesCountsAndPostsInOneGo) {
    constexpr auto kCoins = CAMPAIGN_KIND::FRIEND_COIN_EXCHANGE;
    // The first two share a code and differ only in num, which lets the test tell their counts
    // apart.
    const EntityCampaign open = Run("coins", kCoins), second = Run("coins", kCoins, 2),
                         over = Run("old", kCoins, 0, -1);
    const auto gems = Goods(4, 30, 3), item = Goods(5, 1, 999, INCENTIVE_KIND::ITEM), none = Goods(6, 1, 0),
               later = Goods(7, 1, 999);
    item->to_inventory = 1;
    const auto shelf = [&](const char* code, int num, int step, List<Ptr<EntityExchangeGoods>> goods) {
        const auto made = Make<ExchangeShelf>();
        made->code = code, made->num = num, made->step = step, made->goods = goods;
        return made;
    };
    server.content.exchanges = {shelf("coins", 0, 0, {gems, item, none}), shelf("coins", 2, 1, {later}),
                                shelf("old", 0, 0, {gems})};
    // All cases draw on these 100 coins: two gems for 60 leave 40, one more in the second campaign
    // leaves 10, and ten items at 1 coin use up the rest.
    Change([](Account& player) { player.friend_coins = 100; });

    const struct {
        const char* what;
        const EntityCampaign& campaign;
        int goods, times, coins, mails;  // afterwards
    } cases[] = {{"too dear", open, 4, 4, 100, 0},
                 {"no number", open, 4, 0, 100, 0},
                 {"a debt", open, 4, -1, 100, 0},
                 {"never", open, 6, 1, 100, 0},
                 {"unknown", open, 9, 1, 100, 0},
                 {"over", over, 4, 1, 100, 0},
                 {"paid", open, 4, 2, 40, 1},
                 {"beyond the limit", open, 4, 2, 40, 1},
                 {"counted apart", second, 4, 1, 10, 2},
                 {"kept by the game", open, 5, 10, 0, 2},
                 {"of a later step", second, 7, 1, 0, 2}};
    const int before = Player().mail.Count();
    // The cases run in this order on one account, so each row expects the totals so far. A refused
    // exchange must repeat the numbers of the row before it.
    for (const auto& each : cases) {
        Ask<JsonResExchangeFin>(JsonReqExchangeFin(each.campaign, each.goods, each.times));
        EXPECT_EQ(Player().friend_coins, each.coins) << each.what;
        EXPECT_EQ(Player().mail.Count() - before, each.mails) << each.what;
    }
    // The last mail comes from the single exchange in the second campaign: 1 time a count of 10.
    // The items after it sent none, as they go to the inventory.
    EXPECT_EQ(Player().mail.back()->count, 10);

    const auto listed = [&](const EntityCampaign& campaign, int step) {
        List<std::string> goods;
        for (const auto& each : Ask<JsonResGetExchangeList>(JsonReqGetExchangeList(campaign, step, 0)).getList)
            goods.push_back(fmt::format("{}:{}", each->goods_id, each->exchanged));
        return goods;
    };
    // Goods with a limit of 0 are still listed, though they can't be had. Those of step 1 are
    // missing here.
    EXPECT_THAT(listed(open, 0), ElementsAre("4:2", "5:10", "6:0"));
    // The shelf with num 0 serves this campaign too, and step 1 adds its goods to those of step 0.
    // Gems show 1, not 3, as the two taken in the other campaign are not counted.
    EXPECT_THAT(listed(second, 1), ElementsAre("4:1", "5:0", "6:0", "7:0"));
}

TEST_F(ShopTest, HomeAndTheExchangeEachHearOfNewCoins) {
    // Three earnings make 10 + 10 + 5 = 25 coins, of which 10 are told as the team's.
    Change([](Account& player) {
        EarnCoins(player, 10, true, false);
        EarnCoins(player, 10, false, true);
        EarnCoins(player, 5, false, false);
    });
    const EntityCampaign exchange = Run("coins", CAMPAIGN_KIND::FRIEND_COIN_EXCHANGE);
    JsonReqGetExchangeList list(exchange, 0, 0);
    list.AddReqGetFriendCoin();
    list.AddReqCheckFriendCoin();
    // The first round hears of all three earnings in both places, although home asks first; so
    // hearing of them in one place doesn't use them up for the other. In the second round the news
    // are zero, while the balance stays 25.
    for (const int calls : {3, 0}) {
        const auto home = Ask<JsonResCheckRescueStatus>(JsonReqCheckRescueStatus()).checkFriendCoinNotification;
        const auto told = Ask<JsonResGetExchangeList>(list);
        EXPECT_EQ(told.getFriendCoin, 25);
        for (const auto& news : {home, told.checkFriendCoinStock}) {
            ASSERT_TRUE(news);
            EXPECT_EQ(news->count, calls);
            EXPECT_EQ(news->get_amount, calls ? 25 : 0);
            EXPECT_EQ(news->team_amount, calls ? 10 : 0);
        }
    }
}

TEST_F(ShopTest, ItSellsWhatThereIsAsOftenAsItSays) {
    const auto shop = Make<IapParam>();
    const auto pack = [&](const char* id, const char* campaign, int most, TERM_KIND term = {}) {
        IAPProductLimitedParam made;
        made._integrated_id = id, made._campaign_code = campaign, made._buy_limit = most, made._term_kind = term;
        made._price = 100;
        shop->IAPProductLimiteds.push_back(made);
    };
    pack("once", "sale", 1);
    // A limit of -1 means as often as one likes, which T-3 and T-4 try below.
    pack("always", "sale", -1);
    pack("over", "old", -1);
    pack("agent_max_pack", "agent_max_pack", 1);
    IAPProductPassParam pass;
    pass._integrated_id = "premium_pass", pass._buy_limit = 1, pass._price = 100;
    shop->IAPProductPasses.push_back(pass);
    server.content.shop = shop;
    Run("sale", CAMPAIGN_KIND::SHOP_SALE);
    Run("old", CAMPAIGN_KIND::SHOP_SALE, 0, -1);

    EntityPayment payment;
    // Fills the shared payment and asks whether it may be bought. pay sends the same payment, so
    // it pays for whatever want named last, even if that was refused.
    const auto want = [&](const char* id, int price = 100) {
        payment.integrated_id = id;
        payment.price = price;
        // Comparing with a std::string compares the text; two plain pointers would only compare
        // addresses.
        payment.type =
            static_cast<int>(id == std::string("premium_pass") ? REQUIRE_CAP_TYPE::PASS : REQUIRE_CAP_TYPE::LIMITED);
        return Ask<JsonResPaymentCheck>(JsonReqPaymentCheck(payment)).paymentCheck == "OK";
    };
    const auto pay = [&](const char* receipt) {
        payment.transaction_id = receipt;
        return Ask<JsonResBasePaymentFin>(JsonReqBasePaymentFin(payment)).paymentFin == "OK";
    };
    const auto count = [&](const char* id) {
        return Ask<JsonResLimitedBuyCheck>(JsonReqLimitedBuyCheck({id})).buyCheck[0]->count;
    };
    EXPECT_FALSE(want("unknown"));
    EXPECT_FALSE(want("once", 1)) << "cheaper than it is";
    EXPECT_FALSE(want("over"));
    EXPECT_FALSE(want("agent_max_pack")) << "nobody has offered it";
    ASSERT_TRUE(want("once"));
    // The same receipt is accepted twice but counted once, as the next line shows. A new receipt
    // for the same pack, T-2, is refused because its limit of 1 is reached.
    for (int again = 0; again < 2; ++again) EXPECT_TRUE(pay("T-1")) << "the first answer may have been lost";
    EXPECT_EQ(count("once"), 1);
    EXPECT_FALSE(want("once"));
    EXPECT_FALSE(pay("T-2")) << "paid on another device meanwhile";
    for (const char* receipt : {"T-3", "T-4"}) EXPECT_TRUE(want("always") && pay(receipt));

    // An offer for a new agent can be taken once each time.
    Change([](Account& player) {
        // The offer is open from a minute ago until a minute from now, and no campaign with its
        // code is needed.
        player.max_pack_start = DateTime::LocalNow().AddSeconds(-60);
        player.max_pack_end = DateTime::LocalNow().AddSeconds(60);
    });
    EXPECT_TRUE(want("agent_max_pack") && pay("T-5"));
    EXPECT_FALSE(want("agent_max_pack"));

    // Of a pass the days are told that it still runs, and it can be bought again afterwards.
    EXPECT_TRUE(want("premium_pass") && pay("T-6"));
    EXPECT_GT(count("premium_pass"), 1);
    EXPECT_FALSE(want("premium_pass"));
    // Moving the start back by 40 days lets the pass run out without waiting, so the count falls
    // to 0 and its limit of 1 no longer blocks.
    Change([](Account& player) { player.pass_start = DateTime::LocalNow().AddDays(-40); });
    EXPECT_EQ(count("premium_pass"), 0);
    EXPECT_TRUE(want("premium_pass"));
}

TEST_F(ShopTest, SalesForAnEventRunAsLongAsItDoes) {
    const auto event = Make<EntityEventQuest>();
    event->event_id = 211;
    server.content.events.events = {event};
    // Three days ago differs from the start that Run sets, yesterday, so the check below can only
    // pass if the calendar has moved the sale.
    server.content.calendar.first = DateTime::LocalNow().AddDays(-3);
    server.content.calendar.turns = {{211}};
    server.content.calendar.campaigns["sale"] = 211;
    Run("sale", CAMPAIGN_KIND::LIMITED_SHOP_SALE);
    TurnCalendar(server.content, DateTime::LocalNow());
    // Read from the content, since TurnCalendar changes the campaign there and not the copy that
    // Run returned.
    const EntityCampaign& sale = *server.content.campaigns.campaigns.back();
    EXPECT_EQ(sale.start_date, server.content.calendar.first);
    EXPECT_EQ(sale.end_date, event->end_date);
}

TEST_F(ShopTest, CodesOfFriendsAreForNewPlayersWhoHaveComeFarEnough) {
    // Without other campaigns, the dates in the answer can only be those of the one added next.
    server.content.campaigns.campaigns.clear();
    const DateTime start = Run("invite", CAMPAIGN_KIND::INVITE).start_date;
    Account host = server.Players().Create("another");
    host.online_id = "FRIEND";
    server.Players().Store(host);
    const auto enter = [this] {
        return Ask<JsonResInviteCodeFin>(JsonReqInviteCodeFin("FRIEND")).inviteCodeFin->status == 1;
    };
    const auto status = [this] { return *Ask<JsonResCheckInvite>(JsonReqCheckInvite()).checkInvite; };
    // Stores a save in which area 2 has the given progress. Doubled braces come out as single
    // ones, and only the lone pair takes the number.
    const auto win = [this](int stages) {
        server.Players().StoreSave(
            Player(),
            fmt::format(R"({{"m_UID":"a","m_QuestUnlockData":{{"_areas":[{{"_area_id":2,"_stage_progress":{}}}]}}}})",
                        stages));
    };
    EXPECT_EQ(status().input_condition_stage_clear, 14);
    EXPECT_LT(start.SecondsSince(status().start_date), 1);
    win(4);
    // Far enough but not new: the progress of 4 suffices later on, so only the end of the tutorial
    // can be the reason here.
    EXPECT_FALSE(status().valid_input_regist);
    EXPECT_FALSE(enter()) << "was there before";
    Change([&](Account& player) { player.tutorial_end = start; });
    EXPECT_TRUE(status().valid_input_regist);
    // Now the player is new but one stage short, which tests the other condition alone.
    win(3);
    EXPECT_FALSE(enter());
    win(4);
    EXPECT_TRUE(enter());
}

TEST_F(ShopTest, TheInvitationLotteryIsDrawnOnceForEachPlayer) {
    const auto enter = [this](const char* address) {
        return Ask<JsonResInviteLotteryFin>(JsonReqInviteLotteryFin(address)).inviteLotteryFin->status == 1;
    };
    // The request comes first because a prize still owed is posted when the player looks for
    // gifts; only then is the mail counted.
    const auto prizes = [this] {
        Send(net->CreateGameRequest("Incentives", "checkIncentive"));
        return std::ranges::count_if(Player().mail,
                                     [](const auto& gift) { return gift->title.starts_with("招待抽選"); });
    };
    EXPECT_FALSE(enter("a@b.jp")) << "nobody has come yet";
    Change([](Account& player) { player.invited = 1; });
    EXPECT_FALSE(enter("nowhere"));
    EXPECT_EQ(prizes(), 0);
    // The second address is accepted as well, yet brings no second prize.
    for (const char* address : {"a@b.jp", "another@b.jp"}) {
        EXPECT_TRUE(enter(address));
        EXPECT_EQ(prizes(), 1) << address;
    }
    // Who entered when nobody drew yet has waited long enough.
    Change([](Account& player) { player.is_lottery_drawn = false; });
    // Clearing the mark makes one more prize due. The first look posts it, giving 2, and the
    // second must not post another.
    for (int look = 0; look < 2; ++look) EXPECT_EQ(prizes(), 2);
}

}  // namespace
}  // namespace zel
