// What the server remembers by a number must not stand in the way when that number comes back.
#include <gmock/gmock.h>

#include "../../server/actions.h"
#include "../../server/events.h"
#include "app/util/cipher.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/shop.h"
#include "data/defs/params/purchase.h"
#include "engine/record/test_clock.h"
#include "net/messages/daily.h"
#include "net/messages/events.h"
#include "net/messages/home.h"
#include "net/messages/purchases.h"
#include "net/messages/rankings.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "net/records/sent.h"
#include "online_test.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Puts a registered player before the server and repeats what has a number or a name: campaigns,
// messages, passes, packs, rankings and votes. Tests set up server.content, move g_ClockAhead,
// speak through Ask and compare the answers with the account that Player reads back. The clock
// offset is global and the content belongs to the running server, so the order of moving, changing
// and asking matters.
class AgainTest : public OnlineTest {
  protected:
    void SetUp() override {
        // The list is emptied before the base class sets up, so that tests make their own
        // residents; the ranking test counts on exactly eight.
        server.content.residents.clear();
        OnlineTest::SetUp();
        Register();
    }
    void TearDown() override {
        // The offset is a global and would otherwise go on into the next test.
        g_ClockAhead = 0;
        OnlineTest::TearDown();
    }
    // A refused request and an answer that can't be parsed both come back as a default Answer, so
    // a test sees an unexpected value and not an error.
    template <class Answer>
    Answer Ask(const JsonReqBase& message) {
        Send(net->CreateGameRequest(message));
        const auto answer = net->IsSuccess() ? net->ParseJSON<Answer>() : std::nullopt;
        return answer.value_or(Answer());
    }
    Account Player() { return *server.Players().FindByDevice(net->GetDeviceUDID()); }
    // Player gives a copy, so a change reaches the server with Store and not before.
    void Change(const std::function<void(Account&)>& change) {
        Account account = Player();
        change(account);
        server.Players().Store(account);
    }
    long Mail(const std::string& title) {
        const Account player = Player();
        return std::ranges::count(player.mail, title, [](const auto& mail) { return mail->title; });
    }
    // Days count from the real present, not from the last call: day 2 after day 5 sets the clock
    // back by three.
    void ComeOnDay(int day) {
        g_ClockAhead = day * 86400.;
        Ask<JsonResLogin>(JsonReqLogin(0));
    }
    // Replaces all campaigns by one that runs from yesterday for ten days on the shifted clock.
    // The server holds the same object, so a test can move its dates afterwards through the
    // returned pointer.
    Ptr<EntityCampaign> Run(const std::string& code, CAMPAIGN_KIND kind, int num) {
        const auto campaign = Make<EntityCampaign>();
        campaign->code = campaign->title = code, campaign->kind = kind, campaign->num = num;
        campaign->start_date = Now().AddDays(-1), campaign->end_date = Now().AddDays(9);
        server.content.campaigns.campaigns = {campaign};
        return campaign;
    }
};

TEST_F(AgainTest, ALoginCampaignBeginsWithAnEmptySheet) {
    const auto campaign = Run("lanterns", CAMPAIGN_KIND::LOGIN_CAMPAIGN, 1);
    const auto sheet = Make<LoginCampaignSheet>();
    sheet->code = "lanterns", sheet->num = 1;
    for (int i = 0; i < 2; ++i) sheet->incentives.push_back(Make<EntityIncentive>());
    server.content.login_campaigns = {sheet};
    // The sheet has two stamps. Day 0 gives the first and a second login that day none, day 1
    // fills it, and neither day 2 nor a clock set back to day -40 changes it.
    const struct {
        int day;
        bool is_valid;
        int step;
        bool is_active;  // a full one is out of sight the next day
    } days[] = {{0, true, 1, true},     {0, false, 1, true},  {1, true, 2, true},   {2, false, 2, false},
                {-40, false, 2, false}, {2, false, 2, false}, {400, true, 1, true}, {401, true, 2, true}};
    for (const auto& each : days) {
        ComeOnDay(each.day);
        // The same code and number get new dates, so the full sheet of step 2 has to start again
        // at 1. Day 401 lies inside the new period and brings step 2.
        if (each.day == 400) campaign->start_date = Now().AddDays(-1), campaign->end_date = Now().AddDays(9);
        EXPECT_EQ(Ask<JsonResLoginCampaign>(JsonReqLoginCampaign("lanterns:1")).checkLogin->valid_login, each.is_valid);
        EXPECT_EQ(Ask<JsonResLoginCampaignList>(JsonReqLoginCampaignList("lanterns:1")).listLogin->login_step,
                  each.step)
            << "day " << each.day;
        Send(net->CreateGameRequest("Games", "checkLoginCampaign"));
        EXPECT_NE(net->ParseJSON<JsonResChunkGetCheckLoginCampaign>()->active_ids.empty(), each.is_active)
            << "day " << each.day;
    }
}

TEST_F(AgainTest, ADayWithoutALoginBeginsTheChallengeAnew) {
    Run("challenge", CAMPAIGN_KIND::CONTINUOUS_LOGIN, 1);
    const auto sheet = Make<LoginCampaignSheet>();
    sheet->code = "challenge", sheet->num = 1;
    for (int i = 0; i < 4; ++i) sheet->incentives.push_back(Make<EntityIncentive>());
    server.content.login_campaigns = {sheet};
    // Once the clock is a day ahead, and the stamp of that day counts when it comes. A full sheet has paid all it has.
    for (const auto& [day, step] : {std::pair(0, 1), {1, 2}, {3, 1}, {4, 2}, {5, 3}, {4, 3}, {5, 3}, {6, 4}, {8, 4}}) {
        // Day 3 falls back to 1 because day 2 was missed. After day 5 the clock goes back to 4 and
        // on to 5 again, which leaves step 3, and day 6 then gives 4. Day 7 is missed too, but the
        // full sheet stays at 4.
        ComeOnDay(day);
        EXPECT_EQ(Ask<JsonResLoginCampaign>(JsonReqLoginCampaign("challenge:1")).checkLogin->login_step, step)
            << "day " << day;
    }
}

TEST_F(AgainTest, EachMessageIsToldOnceThoughTitlesAreTheSame) {
    const auto told = [this] {
        List<std::string> ids;
        const auto home = Ask<JsonResHome>(JsonReqHome(Now(), Now(), false));
        for (const auto& message : home.getHomeData->manage_message_data) ids.push_back(message->message_id);
        return ids;
    };
    const auto post = [this](const char* id) {
        server.content.messages.push_back(Make<EntityManageMessage>());
        server.content.messages.back()->message_id = id;
        server.content.messages.back()->title = "お知らせ";
    };
    server.content.messages.clear();
    post("first");
    Change([](Account& player) { player.messages_told = {"お知らせ"}; });  // as accounts once kept it
    // This call has to come before the second post. It settles the kept title while "first" is the
    // one message that has it; "second" has the same title and must still be told.
    EXPECT_THAT(told(), IsEmpty());
    post("second");
    EXPECT_THAT(told(), ElementsAre("second"));
    EXPECT_THAT(told(), IsEmpty());
}

// A record tells for long which points have become gold pieces.
TEST_F(AgainTest, AFairsNewPointsStayWhileItIsOn) {
    const auto fair = Run("fair", CAMPAIGN_KIND::PICKUP_GACHA, 3);
    for (const bool is_on : {true, false}) {
        if (!is_on) fair->end_date = Now().AddSeconds(-1);
        Change([](Account& player) { player.gacha_points["fair_3"] = 7; });
        const SysNet::Client client = net->CreateGameRequest("Games", "saveData");
        // The save names fair_3, code and number joined, among the points already turned into
        // gold. While the fair is on, that may speak of an earlier run, so the 7 stay; one second
        // after its end they are cleared.
        client->ByteData =
            NimbrelUtil::Encrypt(R"({"m_UID":"a","m_HistoryData":{"m_Deals":{"points":["fair_3",""]}}})");
        Send(client);
        EXPECT_EQ(Player().gacha_points.Get("fair_3"), is_on ? 7 : 0);
    }
}

// Each pass brings a gift a day, the first one on the day when it is bought; on its last day the next one can follow.
TEST_F(AgainTest, APassBringsAsManyGiftsAsItHasDays) {
    const int days = server.content.trial_pass->pass_step;
    IAPProductPassParam pass;
    // The limit is one, yet the test buys twice: it has to hold for the pass that runs and be free
    // again for the next.
    pass._integrated_id = "premium_pass", pass._buy_limit = 1, pass._price = 100;
    server.content.shop = Make<IapParam>();
    server.content.shop->IAPProductPasses.push_back(pass);
    const auto buy = [&](const char* receipt) {
        EntityPayment payment;
        payment.integrated_id = "premium_pass", payment.price = 100, payment.transaction_id = receipt;
        payment.type = static_cast<int>(REQUIRE_CAP_TYPE::PASS);
        return Ask<JsonResPaymentCheck>(JsonReqPaymentCheck(payment)).paymentCheck == "OK" &&
               Ask<JsonResBasePaymentFin>(JsonReqBasePaymentFin(payment)).paymentFin == "OK";
    };
    const auto gifts = [&] { return Mail(server.content.trial_pass->incentives[0]->title); };
    const int last = days - 1;  // of the trial that everybody begins with
    for (int day = 0; day <= last; ++day) {
        // The clock still stands on the day before, so with seven days these attempts fall on days
        // 0 to 5 and are refused. The loop ends on day 6, the last one, where T-1 is accepted.
        EXPECT_FALSE(day > 0 && buy("too soon")) << day;
        ComeOnDay(day);
    }
    EXPECT_EQ(gifts(), days);
    EXPECT_TRUE(buy("T-1"));
    // With seven days these are eight logins: days 7 to 13 bring a gift each and day 14 none,
    // which makes 14. T-2 is bought on day 14, when no pass runs, and brings its first gift at
    // once: 15.
    for (int day = last + 1; day <= last + days + 1; ++day) ComeOnDay(day);
    EXPECT_EQ(gifts(), 2 * days);
    EXPECT_TRUE(buy("T-2"));
    EXPECT_EQ(gifts(), 2 * days + 1);
}

// Its player may stay away, the clock may go to and fro, and an answer may be lost.
TEST_F(AgainTest, APassMakesUpForMissedDays) {
    const auto& pass = *server.content.trial_pass;
    // Here gifts is the sum so far, told what this login reports, and left the days that remain.
    // Day 2 makes up for day 1, so 1 + 2 = 3. After the lost answer the same two are told again
    // without a new gift. Day 8 comes after the end and still brings the seventh.
    const struct {
        int day, gifts, told, left;
        bool is_lost = false, is_old = false;  // the latter: the account was kept by a server that counted no days
    } days[] = {{0, 1, 1, 6},   {2, 3, 2, 4}, {2, 3, 2, 4, true}, {1, 3, 0, 0},
                {-30, 3, 0, 0}, {2, 3, 0, 0}, {4, 5, 2, 2},       {5, 6, 1, 1, false, true},
                {3, 6, 0, 0},   {8, 7, 1, 0}, {9, 7, 0, 0},       {40, 7, 0, 0}};
    for (const auto& each : days) {
        SCOPED_TRACE(fmt::format("day {}", each.day));
        if (each.is_old) Change([](Account& player) { player.pass_paid = {}; });
        g_ClockAhead = each.day * 86400.;
        // Sends back the login_period that the account holds, which says that the last answer was
        // heard; 0 says that it wasn't.
        const int heard = each.is_lost ? 0 : Player().login_period;
        const auto told = Ask<JsonResLogin>(JsonReqLogin(heard)).checkLogin->pass_get_incentives;
        int gems = 0;
        for (const auto& mail : Player().mail)
            if (mail->title == pass.incentives[0]->title) gems += mail->count;
        EXPECT_EQ(gems, each.gifts * pass.incentives[0]->count);
        ASSERT_EQ(told.empty(), each.told == 0);
        if (told.empty()) continue;
        EXPECT_EQ(told[0]->incentives[0]->count, each.told * pass.incentives[0]->count);
        EXPECT_EQ(told[0]->pass_remaining, each.left);
    }
}

// Those that were reached before it began, too.
TEST_F(AgainTest, APassDoublesTheMarksOfItsMonthOnce) {
    const DateTime month = *DateTime::Parse("2027/03/10 12:00:00");
    // Day 1 starts a pass and pays for the 50'000 reached before it. Day 9 adds 100'000 after that
    // pass has ended, so the paid score waits at 270'000 until a new pass on day 10 takes it to
    // 370'000. Day 25 is 4 April, where the new month starts from 0.
    const struct {
        int day, score, gifts, paid;  // the latter up to this score of the month
        bool begins = false;
    } steps[] = {{0, 50'000, 0, 0},        {1, 0, 1, 50'000, true},  {1, 0, 1, 50'000},
                 {2, 120'000, 2, 170'000}, {1, 0, 2, 170'000},       {-20, 1'000, 2, 171'000},
                 {3, 100'000, 2, 270'000}, {9, 100'000, 2, 270'000}, {10, 0, 3, 370'000, true},
                 {10, 0, 3, 370'000},      {25, 50'000, 3, 0},       {26, 0, 4, 50'000, true}};
    // Ninety days back, the pass is over before the first step, which therefore pays nothing.
    Change([&](Account& player) { player.pass_start = month.AddDays(-90).Date(); });
    for (const auto& each : steps) {
        SCOPED_TRACE(fmt::format("day {}", each.day));
        // Now() includes the offset, so it has to be zero before the distance to the wanted day is
        // measured.
        g_ClockAhead = 0;
        g_ClockAhead = month.AddDays(each.day).SecondsSince(Now());
        if (each.begins) Change([](Account& player) { player.pass_start = GameDay(Now()); });
        BattleScoreDate score;
        score.score = each.score, score.date = Now().Text("yyyyMMddHHmmss");
        if (score.score > 0) Ask<JsonResRegistScore>(JsonReqBaseRegistScore({score}));
        // Home is asked before the letters are counted: a step without a score has no other
        // request by then that could bring the gift.
        const auto count = Ask<JsonResHome>(JsonReqHome({}, {}, false)).checkIncentive;
        EXPECT_EQ(Mail("月間スコア到達報酬 (パス)"), each.gifts);
        ASSERT_TRUE(count);
        EXPECT_EQ(count->distribute_count, Player().mail.Count()) << "home's badge";
        const auto ranking = Ask<JsonResChunkGetMonthlyRanking>(JsonReqGetMonthlyRanking(true, 0, 0));
        ASSERT_TRUE(ranking.getMyRank);
        EXPECT_EQ(ranking.getMyRank->pass_score, each.paid);
    }
}

TEST_F(AgainTest, ResidentsPayOnceADayForTheAgentThatIsLent) {
    Account resident = server.Players().Create("");
    resident.is_resident = true;
    resident.team_id = "team";
    server.Players().Store(resident);
    // Without a friend or a team the lent agent brings 5 on day 1, once. On day 2 the resident is
    // both and pays 10 as a friend, nothing as a teammate: 5 + 10 = 15. Going back to day 1 pays
    // nothing, and day 3 brings 10 for the team, 25 in all.
    const struct {
        int day, agent;
        bool is_friend, is_team;
        int coins, from_friends, from_team;
    } days[] = {{0, 0, false, false, 0, 0, 0},  {1, 1, false, false, 5, 0, 0}, {1, 1, false, false, 5, 0, 0},
                {2, 1, true, true, 15, 10, 0},  {1, 1, true, true, 15, 10, 0}, {2, 1, true, true, 15, 10, 0},
                {3, 1, false, true, 25, 10, 10}};
    for (const auto& each : days) {
        Change([&](Account& player) {
            if (each.agent) (player.agent = Make<EntityAgent>())->id = AGENT_ID{each.agent};
            player.friends = each.is_friend ? List<int>{resident.user_id} : List<int>();
            player.team_id = each.is_team ? resident.team_id : "";
        });
        ComeOnDay(each.day);
        const Account player = Player();
        EXPECT_EQ(player.friend_coins, each.coins) << "day " << each.day;
        for (const CoinNews& news : {player.coins_for_home, player.coins_for_exchange})
            EXPECT_EQ(std::tie(news.get_amount, news.friend_amount, news.team_amount),
                      std::tie(each.coins, each.from_friends, each.from_team));
    }
}

TEST_F(AgainTest, WhoComesBackTwiceIsOfferedThePackTwice) {
    ComeOnDay(0);
    // Day 60 follows a login on day 32, so 28 days away have to be enough for the pack to be
    // offered again.
    for (const int day : {30, 60}) {
        ComeOnDay(day);
        const auto pack = [this] { return Player().bought.Get("comeback_pack_1"); };
        EXPECT_EQ(pack(), 0);
        Change([](Account& player) { player.bought["comeback_pack_1"] = 1; });
        for (const int later : {1, -20, 2}) {  // a clock that was set back doesn't make up days without a login
            ComeOnDay(day + later);
            EXPECT_EQ(pack(), 1);
        }
    }
}

// Residents play all week long, and not each week alike.
TEST_F(AgainTest, ARankingBeginsEmptyAndEndsDifferently) {
    constexpr int kScore = 100'000;
    for (int i = 0; i < 8; ++i) {
        Account resident = server.Players().Create("");
        resident.is_resident = true;
        resident.weekly.score = resident.monthly.score = kScore;
        server.Players().Store(resident);
    }
    const DateTime now = Now();
    const auto ranking = [&](DateTime time, int most) {
        // The value of now was taken before the clock moved, so the offset counts from the real
        // present however often this runs.
        g_ClockAhead = time.SecondsSince(now);
        List<int> order;
        for (const auto& row : Ask<JsonResChunkGetWeeklyRanking>(JsonReqGetWeeklyRanking(false, 1, 100)).getRanking) {
            EXPECT_LT(row->score, most);
            order.push_back(row->user_id);
        }
        return order;
    };
    const DateTime monday = Week(now).AddDays(7);
    // The returned list is not needed; the check inside wants scores below 1000 when the week
    // begins, though the residents were stored with 100'000.
    ranking(monday, kScore / 100);
    const List<int> first = ranking(monday.AddDays(6.9), 2 * kScore),
                    second = ranking(monday.AddDays(13.9), 2 * kScore);
    EXPECT_EQ(first.Count(), 8);
    EXPECT_NE(first, second);
    EXPECT_EQ(second, ranking(monday.AddDays(13.9), 2 * kScore)) << "the same for all who look";
}

TEST_F(AgainTest, EachVoteEndsWithNumbersOfItsOwn) {
    const auto shelf = Make<ExchangeShelf>();
    shelf->code = "pop_vote";
    for (const int agent : {1, 2, 3}) {
        shelf->goods.push_back(Make<EntityExchangeGoods>());
        shelf->goods.back()->goods_id = agent;
        Account resident = server.Players().Create("");
        resident.is_resident = true;
        resident.helpers = {Make<EntityOnlineAgentStatus>()};
        resident.helpers[0]->id = AGENT_ID{agent};
        server.Players().Store(resident);
    }
    server.content.exchanges = {shelf};
    const auto vote = Run("pop_vote", CAMPAIGN_KIND::ANNOUNCE, 0);
    const auto result = [&](int days_ago) {
        // The vote lasts seven days and ended so many days ago. One object is moved to and fro, so
        // the vote of a month earlier has the same code and number as the last one.
        vote->start_date = Now().AddDays(-days_ago - 7), vote->end_date = Now().AddDays(-days_ago);
        return DrawVoteResult(server, "texture/campaign/pop_vote/" + VoteResultFile(*vote)).value_or("");
    };
    const std::string last = result(1);
    // A result that can't be drawn becomes an empty text, and two of those would be equal, so this
    // is ruled out first.
    EXPECT_FALSE(last.empty());
    EXPECT_NE(result(31), last);
    EXPECT_EQ(result(1), last) << "counted anew";
}

}  // namespace
}  // namespace zel
