// Events at the server: their turns, points, prizes, floors and places.
#include <gmock/gmock.h>

#include "../../server/events.h"
#include "engine/record/test_clock.h"
#include "net/messages/battle.h"
#include "net/messages/command.h"
#include "net/messages/events.h"
#include "net/messages/rankings.h"
#include "net/messages/rewards.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/scores.h"
#include "online_test.h"

namespace zel {

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

// The stages used below begin with the number of their event: 2110101 belongs to 211, 20010101 to
// 2001.
constexpr int kFair = 211, kCastle = 411, kHunt = 301, kClimb = 2001, kShelves = 5000, kShadows = 9101;

// Since a certain Monday runs have the numbers of their weeks, and some last longer.
TEST(CalendarTest, EventsTakeTurns) {
    ServerContent content = ServerContent::Read();
    content.calendar.first = *DateTime::Parse("2026/12/07 05:00:00");
    content.calendar.renewed = *DateTime::Parse("2027/02/01 05:00:00");
    // Two that share a list alternate by the week. One that is alone in its list follows itself
    // without a gap.
    content.calendar.turns = {{kFair, kCastle}, {kHunt}};
    content.calendar.weeks = {};
    // Longer runs count from the renewed date on, so the same event still has runs of one week
    // before it.
    content.calendar.weeks[kHunt] = 4;
    // Until the renewed date a run is numbered by its event's turns: the fair begins on 12/07,
    // 12/21, 01/04 and 01/18, which makes the last one 4. From then on it's the week since the
    // first Monday: 02/01 is eight weeks later, hence 9, and after four weeks the hunt goes on
    // with 13. Dates before the first Monday count down through 0.
    struct Case {
        const char* now;
        int event, run;
        const char* start;
        int weeks = 1;
    };
    for (const Case& c :
         {Case{"2026/12/07 05:00:00", kFair, 1, "2026/12/07"}, Case{"2026/12/12 04:59:59", kCastle, 0, "2026/11/30"},
          Case{"2026/12/12 05:00:00", kCastle, 1, "2026/12/14"},  // announced two days before
          Case{"2026/12/18 12:00:00", kFair, 1, "2026/12/07"},    // results can still be seen
          Case{"2026/12/21 04:00:00", kFair, 2, "2026/12/21"}, Case{"2027/01/30 04:59:59", kFair, 4, "2027/01/18"},
          Case{"2027/01/30 05:00:00", kFair, 9, "2027/02/01"}, Case{"2027/12/30 12:00:00", kCastle, 56, "2027/12/27"},
          Case{"2026/01/01 12:00:00", kCastle, -24, "2025/12/29"}, Case{"2027/02/01 04:59:59", kHunt, 8, "2027/01/25"},
          Case{"2027/02/01 05:00:00", kHunt, 9, "2027/02/01", 4},
          Case{"2027/03/01 04:59:59", kHunt, 9, "2027/02/01", 4},
          Case{"2027/03/01 05:00:00", kHunt, 13, "2027/03/01", 4}}) {
        TurnCalendar(content, *DateTime::Parse(c.now));
        const EntityEventQuest& event = *FindEvent(content, c.event);
        EXPECT_EQ(event.event_re, c.run) << c.now;
        EXPECT_EQ(event.start_date.Text("yyyy/MM/dd HH:mm"), std::string(c.start) + " 05:00") << c.now;
        // A run ends one second before the next could begin, so no moment belongs to two: one week
        // is 604,799 seconds.
        EXPECT_EQ(event.end_date.SecondsSince(event.start_date), 7 * c.weeks * 86400 - 1);
        EXPECT_GE(event.result_date, event.end_date);
    }
    // The exchange stays open for the results, and what is always on doesn't end.
    for (const Ptr<EntityCampaign>& campaign : content.campaigns.campaigns)
        if (campaign->kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE && campaign->num == kFair) {
            // Points would be worth nothing if the exchange closed with the event, while its
            // results are still shown.
            EXPECT_EQ(campaign->end_date, FindEvent(content, kFair)->result_date);
        }
    EXPECT_GT(FindEvent(content, kShelves)->end_date, DateTime::LocalNow().AddDays(357));

    // Whoever joins a turn sets nobody back.
    content.calendar.turns[0].push_back(kClimb);
    TurnCalendar(content, *DateTime::Parse("2027/04/01 12:00:00"));
    // The table above got as far as run 9 for the fair. A smaller number now would make players
    // meet a run that they already know.
    EXPECT_GT(FindEvent(content, kFair)->event_re, 9);

    // Where a Monday is named for that, what players are in the middle of goes on until then.
    const auto runs = [&] {
        // Gathers number and start for 82 days. The newcomer begins on day 84 and is announced two
        // days before, so these are just the days on which nothing may change.
        std::vector<std::pair<int, DateTime>> runs;
        for (int day = 0; day < 82; ++day) {
            TurnCalendar(content, content.calendar.first.AddDays(day));
            for (const int event : {kFair, kCastle})
                runs.emplace_back(FindEvent(content, event)->event_re, FindEvent(content, event)->start_date);
        }
        return runs;
    };
    content.calendar.turns[0] = {kFair, kCastle};
    const auto before = runs();
    // It stands before the others in the list, where it would shift their turns if its place
    // counted from the beginning.
    content.calendar.turns[0] = {kClimb, kFair, kCastle};
    content.calendar.joined[kClimb] = *DateTime::Parse("2027/03/01 05:00:00");
    EXPECT_EQ(runs(), before);
    // The calendar was last turned to day 81, and even there the start that it names is the day of
    // joining.
    EXPECT_EQ(FindEvent(content, kClimb)->start_date, content.calendar.joined[kClimb]) << "and not before";
    // From the day of joining the three take turns by the week, in the order of the list: 84, 91,
    // 98, and the first of them again on 105.
    for (const auto& [event, day] : {std::pair(kClimb, 84), {kFair, 91}, {kCastle, 98}, {kClimb, 105}}) {
        // Six days on, the run is still in its week, so the event shows this run and not the next.
        TurnCalendar(content, content.calendar.first.AddDays(day + 6));
        EXPECT_EQ(FindEvent(content, event)->start_date, content.calendar.first.AddDays(day));
    }
}

// Two join while a long run is on: they begin when it has ended, one after the other.
TEST(CalendarTest, WhoeverJoinsWaitsForTheEndOfTheRun) {
    ServerContent content = ServerContent::Read();
    content.calendar.first = *DateTime::Parse("2026/12/07 05:00:00");
    content.calendar.weeks = {};
    content.calendar.weeks[kHunt] = 4;
    // All three share one list here, so a run of four weeks holds up the other two.
    content.calendar.turns = {{kClimb, kFair, kHunt}};
    struct Case {
        const char *now, *start;
        int event, run, weeks;
    };
    const auto expect = [&](const Case& c) {
        TurnCalendar(content, *DateTime::Parse(std::string(c.now) + " 12:00:00"));
        const EntityEventQuest& event = *FindEvent(content, c.event);
        EXPECT_EQ(event.start_date.Text("yyyy/MM/dd"), c.start) << c.now;
        EXPECT_EQ(event.event_re, c.run) << c.now;
        EXPECT_EQ(event.end_date.SecondsSince(event.start_date), 7 * c.weeks * 86400 - 1) << c.now;
        // The length must also be found from the number alone, and agree with the dates.
        EXPECT_EQ(WeeksOfRun(content, c.event, event.event_re), c.weeks) << c.now;
    };
    content.calendar.renewed = *DateTime::Parse("2027/02/01 05:00:00");
    // On 02/15 the hunt is in the middle of its run from 02/01. It ends on 03/01, so the climb
    // begins then as week 13, the fair on 03/08 as 14, and the hunt again on 03/15 as 15.
    for (const int event : {kClimb, kFair}) content.calendar.joined[event] = *DateTime::Parse("2027/02/15 05:00:00");
    for (const Case& c : {Case{"2027/01/31", "2027/01/25", kHunt, 8, 1},
                          {"2027/02/13", "2027/02/01", kHunt, 9, 4},
                          {"2027/02/28", "2027/02/01", kHunt, 9, 4},
                          {"2027/02/28", "2027/03/01", kClimb, 13, 1},
                          {"2027/02/28", "2027/03/08", kFair, 14, 1},
                          {"2027/04/10", "2027/03/15", kHunt, 15, 4}})
        expect(c);
    // Before runs had the numbers of their weeks, too, nobody's numbers go back.
    for (const int event : {kClimb, kFair}) content.calendar.joined[event] = *DateTime::Parse("2027/01/04 05:00:00");
    for (const Case& c : {Case{"2027/01/03", "2026/12/28", kHunt, 4, 1}, {"2027/01/20", "2027/01/18", kHunt, 7, 4}})
        expect(c);
}

// Whoever has played in one run finds the next one new.
TEST(CalendarTest, NumbersGrowWithEachRun) {
    ServerContent content = ServerContent::Read();
    // Holds the last run seen of each event as a value, since turning the calendar changes the
    // events themselves.
    std::map<int, EntityEventQuest> last;
    const DateTime first = *DateTime::Parse("2026/12/25 12:00:00");
    // Goes through the calendar as it is delivered, day by day for more than two years.
    for (int day = 0; day < 800; ++day) {
        TurnCalendar(content, first.AddDays(day));
        for (const Ptr<EntityEventQuest>& event : content.events.events) {
            const auto before = last.find(event->event_id);
            // The same start is the same run, so its number must not change from one day to the
            // next.
            if (before != last.end() && before->second.start_date == event->start_date) {
                EXPECT_EQ(event->event_re, before->second.event_re);
                continue;
            }
            if (before != last.end()) {
                EXPECT_GT(event->event_re, before->second.event_re) << event->title << ", day " << day;
                // Runs of one event must not overlap, or a victory would belong to two of them.
                EXPECT_GT(event->start_date, before->second.end_date) << event->title << ", day " << day;
            }
            last[event->event_id] = *event;
        }
    }
}

TEST(CalendarTest, EachDayHasAreasOfItsTower) {
    const ServerContent content = ServerContent::Read();
    // One entry for each day of the week. A day without areas would leave its tower empty.
    ASSERT_EQ(content.events.weekly_tower.size(), 7u);
    for (const auto& day : content.events.weekly_tower) EXPECT_FALSE(day->exp_area_ids.empty());
}

// Tests speak to the server by requests of two players, and reach past them into its accounts and
// content to set a scene. Time moves in two ways: Pass shifts the calendar under a clock that
// stands where it is, g_ClockAhead shifts the clock itself.
class EventsTest : public OnlineTest {
  protected:
    void SetUp() override {
        OnlineTest::SetUp();
        // Residents would take places in the rankings, and the tests count on the two players who
        // register below.
        server.content.residents.clear();
        // Each has a list of its own, so both events are on in each week.
        server.content.calendar.turns = {{kFair}, {kClimb}};
        Pass(0);
        for (const char* name : {"アン", "ボブ"}) {
            const SysNet::Client client = net->CreateGameRequest(Texts{}, "Games", "register");
            // The name serves as the device, which is why accounts are found by it later.
            client->Headers.Set("login-udid", name);
            Send(client);
        }
    }
    void TearDown() override {
        // It is a global, so without this the next test would begin at the wrong time.
        g_ClockAhead = 0;
        OnlineTest::TearDown();
    }
    // Asks for the list of events, as a game does when it opens them. In the tests this is the
    // moment at which runs that are over get paid.
    void Visit(const char* name) {
        using Events = Command<"getEventQuest", "Events/getEventQuest">;
        Ask<JsonResChunkQuestBack>(name, Events());
    }
    void Change(const char* name, const std::function<void(Account&)>& change) {
        // The account is changed here and counts only when it is stored again.
        Account account = *server.Players().FindByDevice(name);
        change(account);
        server.Players().Store(account);
    }
    // So many days after a run has begun.
    void Pass(int days) {
        // The first run begins at five in the morning, one day earlier than asked for, so that it
        // has begun at whatever hour the test runs. Pass(0) means yesterday, and Pass(7) puts the
        // present into the second week.
        server.content.calendar.first = DateTime::LocalNow().Date().AddSeconds(5 * 3600).AddDays(-1 - days);
    }
    template <class Answer>
    Answer Ask(const char* name, const JsonReqBase& message) {
        const SysNet::Client client = net->CreateGameRequest(message);
        client->Headers.Set("login-udid", name);
        Send(client);
        // A request that fails gives an empty answer, so a test sees missing values and not an
        // error.
        return net->IsSuccess() ? net->ParseJSON<Answer>().value_or(Answer()) : Answer();
    }
    JsonResChunkBattleResult Win(const char* name, int stage, const char* more = "") {
        using Fight = Command<"battleResult", "Battles/battleResult", Arg<"setting_data">>;
        // The seed goes up with each battle, so no two of a test are the same. What is in more
        // goes behind the last member and has to begin with a comma.
        const std::string battle =
            fmt::format(R"({{"m_Seed":{},"m_QuestStageID":{},"m_QuestResult":2{}}})", ++m_Seed, stage, more);
        return *Ask<JsonResBattleResult>(name, Fight(battle)).battleResult;
    }
    EntityEventData Data(const char* name, int event) {
        return *Ask<JsonResGetPointEventData>(name, JsonReqGetPointEventData(event, false)).getEventData;
    }
    JsonResChunkUpdateEventData Celebrate(const char* name, int points, int step) {
        // Meant for the fair alone: it tells how far the gauge has been shown and which step that
        // was. The server has to check both.
        const JsonReqUpdateEventData message(kFair, {{"step_point", points}, {"step", step}});
        return *Ask<JsonResUpdateEventData>(name, message).updateEventData;
    }
    List<std::string> Mail(const char* name) {
        List<std::string> titles;
        // Looks only at titles about events or places, so that other mail doesn't disturb the
        // counts.
        for (const auto& mail : Ask<JsonResGetIncentiveList>(name, JsonReqGetIncentiveList(0, 999, 1, 0)).getIncentive)
            if (mail->title.find("イベント") != mail->title.npos || mail->title.find("位") != mail->title.npos)
                titles.push_back(mail->title);
        return titles;
    }

    int m_Seed = 0;
};

TEST_F(EventsTest, EveryThirdVictoryBringsATicketForTheVoteFiveTimesADay) {
    const auto vote = Make<EntityCampaign>();
    vote->code = "pop_vote_ticket";
    vote->start_date = Now().AddDays(-1), vote->end_date = Now().AddDays(1);
    // The calendar's own campaigns are taken out, so the vote set here is the one that decides.
    server.content.calendar.campaigns = {};  // it goes with no event
    server.content.campaigns.campaigns = {vote};
    const auto tickets = [&](int victories) {
        std::string came;
        while (victories-- > 0) came += std::to_string(Win("アン", 1).incentive_vote_ticket);
        // One digit for each victory, so the text shows which of them brought the ticket.
        return came;
    };
    // Five times 001 makes fifteen victories. The last three would bring a sixth ticket, but the
    // day has had its five.
    EXPECT_EQ(tickets(18), "001001001001001000");
    // Puts the day of the last count back by one, which is the same to the server as a night that
    // has passed. The count begins anew.
    Change("アン", [](Account& account) { account.vote_day = account.vote_day.AddDays(-1); });
    EXPECT_EQ(tickets(3), "001");
}

TEST_F(EventsTest, PointsBringEachPrizeOnceInEachRun) {
    const auto won = Win("アン", 2110101);
    EXPECT_EQ(won.event_point_id, kFair);
    EXPECT_EQ(won.event_get_point, 50);
    EXPECT_THAT(won.event_mark_incentives, IsEmpty()) << "the map celebrates them";
    // The harder mode and the agent raise the 50 points of a stage to 150, which makes 200 with
    // the victory before.
    EXPECT_EQ(Win("アン", 2110101, R"(,"m_IsExMode":true,"m_AgentIDs":[18])").event_get_point, 150);
    EXPECT_EQ(Win("アン", 10, R"(,"m_QuestEventID":211)").event_get_point, 0) << "the story is no fair";
    EXPECT_EQ(Win("アン", 4110101).event_get_point, 0) << "not on this week";

    // What was spent counts for the gauge all the same.
    Account ann = *server.Players().FindByDevice("アン");
    // Spending takes from point and leaves acc_point alone: 80 are left to spend, and the gauge
    // still shows 200.
    ann.events[kFair].point -= 120;
    server.Players().Store(ann);
    EXPECT_EQ(Data("アン", kFair).point, 200);

    // Steps go no further than the points, and each pays once, however often it is told.
    const auto before = Celebrate("アン", 90, 1);
    // The 90 points shown don't reach the first mark, so nothing is paid yet, although the player
    // has 200.
    EXPECT_THAT(before.event_mark_incentives, IsEmpty());
    EXPECT_LT(before.event_next_mark, 0) << "the next one is reached as well";
    for (int again = 0; again < 2; ++again) {
        // 5000 points and step 3 are more than the player has. They are cut to 200 points, which
        // is past one mark, with the next at 400. The second round finds the step already paid:
        // still one mail.
        const auto step = Celebrate("アン", 5000, 3);
        EXPECT_THAT(step.event_mark_incentives, SizeIs(1));
        EXPECT_EQ(step.event_current_point, 200);
        EXPECT_EQ(step.event_next_mark, 400);
        EXPECT_EQ(Data("アン", kFair).step, 1);
        EXPECT_THAT(Mail("アン"), SizeIs(1));
    }
    // A smaller step that arrives late doesn't take back the one that was reached, or its prize
    // could be fetched again.
    Celebrate("アン", 0, 0);
    EXPECT_EQ(Data("アン", kFair).step, 1);

    // An agent comes at once, all else by mail.
    ann = *server.Players().FindByDevice("アン");
    ann.events[kFair].acc_point = 3500;
    server.Players().Store(ann);
    // Step 1 is paid, so steps 2 to 5 bring four prizes. The last goes to the inventory and the
    // other three by mail, which makes four with the earlier one.
    const auto all = Celebrate("アン", 3500, 5);
    ASSERT_THAT(all.event_mark_incentives, SizeIs(4));
    EXPECT_TRUE(all.event_mark_incentives[3]->to_inventory);
    EXPECT_THAT(Mail("アン"), SizeIs(4));

    Pass(7);
    // Another run has begun, so points, gauge and steps start at nothing without anybody resetting
    // the account.
    EXPECT_EQ(Data("アン", kFair).point, 0);
    EXPECT_EQ(Win("アン", 2110101).event_acc_point, 50);
    EXPECT_EQ(Data("アン", kFair).step, 0);
}

TEST_F(EventsTest, PlacesArePaidByMailOnceAfterTheEnd) {
    // Two victories make 100 points and one makes 50, so the order of the ranking is certain.
    Win("アン", 2110101), Win("アン", 2110102), Win("ボブ", 2110101);
    const auto ranking = Ask<JsonResChunkGetEventRanking>("ボブ", JsonReqGetEventRanking(kFair, false, 1, 100));
    ASSERT_THAT(ranking.getRanking, SizeIs(2));
    EXPECT_EQ(ranking.getMyRank->rank, 2);
    EXPECT_EQ(ranking.getRankIncentive[1]->range_name, "2〜3位");
    Visit("アン");
    // Places can still change while the run is on, so a visit pays nothing yet.
    EXPECT_THAT(Mail("アン"), IsEmpty());
    for (const int later : {8, 8, 30}) {  // also when another run has begun
        // Eight days put the present after the end of the run. Doing so twice shows that a second
        // visit brings nothing more, and thirty days that a later run doesn't, either.
        Pass(later);
        Visit("アン");
        EXPECT_THAT(Mail("アン"), ElementsAre("影の夜市 1位の報酬", "影の夜市 1位の報酬", "イベント到達報酬"));
        // This player hasn't visited: the places are paid to everybody in the ranking when
        // somebody comes. With 50 points there is no prize for a mark, as the other one has for
        // 100.
        EXPECT_THAT(Mail("ボブ"), ElementsAre("影の夜市 2位の報酬", "影の夜市 2位の報酬"));
    }
}

// Whoever never came back to its map hasn't seen the step, and the next run is weeks away.
TEST_F(EventsTest, TheLastBattlesStepIsPaidOnceTheMapHasClosed) {
    // Three events take turns, so the next run of the fair is three weeks away and can't be what
    // triggers the payment.
    server.content.calendar.turns = {{kFair, kCastle, 212}};
    Pass(0);
    Win("アン", 2110101), Win("アン", 2110102);
    for (const auto& [days, is_paid] : {std::pair(9, false), {11, true}, {12, true}}) {
        Pass(days);
        Visit("アン");
        // The count is compared with false or true, so it must be exactly 0 or 1. On day 12 it
        // shows that the step isn't paid a second time.
        EXPECT_EQ(std::ranges::count(Mail("アン"), "イベント到達報酬"), is_paid) << days;
    }
}

TEST_F(EventsTest, AClimbBeginsAtALandingOfTheLastOne) {
    const auto choose = [&](int floor) {
        return Ask<JsonResRefineReturnFloor>("アン", JsonReqRefineReturnFloor(kClimb, floor)).refineReturnFloor;
    };
    EXPECT_EQ(Data("アン", kClimb).step, 0);
    Win("アン", 20010101);
    EXPECT_EQ(Data("アン", kClimb).point, 0) << "nobody has set out yet";
    // A later landing can't be chosen without a last run that reached it. The ground floor can,
    // and choosing it again does no harm.
    EXPECT_EQ(choose(50), "");
    for (int again = 0; again < 2; ++again) EXPECT_EQ(choose(1), "OK");
    // Floor 3 doesn't count after floor 1, as 2 is missing. Then 2 and 3 count, and winning 3
    // again adds nothing: the height is 3.
    for (const int floor : {1, 3, 2, 3, 3}) Win("アン", 20010100 + floor);
    EXPECT_EQ(Data("アン", kClimb).point, 3) << "floor by floor";
    // On day 7 the next run is on and begins at nothing. Back in the first one, its height must be
    // there again.
    for (const int day : {7, 0}) {  // the clock was ahead for a while
        Pass(day);
        EXPECT_EQ(Data("アン", kClimb).point, day == 0 ? 3 : 0);
    }

    Account ann = *server.Players().FindByDevice("アン");
    ann.events[kClimb].acc_point = 99;
    server.Players().Store(ann);
    // Stage 20010200 is floor 100, the one after the 99 that were set here.
    Win("アン", 20010200);
    EXPECT_EQ(Data("アン", kClimb).point, 100);

    Pass(7);
    const EntityEventData next = Data("アン", kClimb);
    EXPECT_EQ(next.point, 0);
    EXPECT_EQ(next.step, 0);
    // The new run still knows the height of the last one, and from it follows which landings may
    // be chosen.
    EXPECT_EQ(next.step_point, 100);
    // Neither 0 nor 49 is a landing. 100 and 150 are refused as well, although the last run got to
    // 100.
    for (const int floor : {0, 49, 100, 150}) EXPECT_EQ(choose(floor), "") << floor;
    EXPECT_EQ(choose(50), "OK");
    // Floor 50 is the next to be won, so 49 count as climbed.
    EXPECT_EQ(Data("アン", kClimb).point, 49);
    // Those 49 floors are given, not won, and bring no place. The victory on floor 50 at the end
    // of the first round does.
    for (const std::size_t ranked : {0u, 1u}) {
        const auto ranking = Ask<JsonResChunkGetEventRanking>("アン", JsonReqGetEventRanking(kClimb, false, 1, 100));
        EXPECT_THAT(ranking.getRanking, SizeIs(ranked)) << "who has won a floor";
        Win("アン", 20010150);
    }
}

// The map pays for marks as long as their run is on. What nobody has fetched there comes by mail, once.
TEST_F(EventsTest, WhatARunHasReachedIsNotLostWithIt) {
    // Kind, data and count in one text, so that lists of gifts can be compared and read when they
    // differ.
    const auto gift = [](int kind, int data, int count) { return fmt::format("{}:{}:{}", kind, data, count); };
    // Marks that were fetched are left out: step 1 with 1500 points leaves two gifts, and step 4
    // with 3500 leaves the last. That one is agent 18, or 200 of something else for a player who
    // has the agent. The shadows have had their prizes up to step_point, so nothing is left.
    const struct {
        const char* what;
        int event;
        EventProgress old;
        bool has_agent;
        int weeks;
        List<std::string> gifts;
    } cases[] = {
        {"nothing reached", kFair, {.run = 1, .acc_point = 90}, false, 1, {}},
        {"some fetched", kFair, {.run = 1, .acc_point = 1500, .step = 1}, false, 1, {gift(3, 7105, 2), gift(2, 0, 50)}},
        {"somebody new", kFair, {.run = 1, .acc_point = 3500, .step = 4}, false, 1, {gift(4, 18, 1)}},
        {"who is here", kFair, {.run = 1, .acc_point = 3500, .step = 4}, true, 1, {gift(2, 0, 200)}},
        {"a long run", kFair, {.run = 1, .acc_point = 100}, false, 4, {gift(2, 0, 120)}},
        {"paid as they fell", kShadows, {.run = 1, .acc_point = 20, .step_point = 20}, false, 1, {}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // Run 1 has been over for about a day, however many weeks it had, and the account still
        // stands at it.
        Pass(7 * c.weeks);
        server.content.calendar.weeks[kFair] = c.weeks;
        // Longer runs count from the renewed date on, so that has to be the first Monday here.
        if (c.weeks > 1) server.content.calendar.renewed = server.content.calendar.first;
        Change("アン", [&](Account& ann) {
            ann.mail.clear();
            ann.events = {};
            ann.events[c.event] = c.old;
            // Eighteen empty entries put the agent at index 18, counted from 0. The lock tells
            // whether the player has it.
            server.Players().StoreSave(
                ann, fmt::format(R"({{"m_UID":"a","m_AgentUnlockData":{{"_agents":[{}{{"_is_lock":{}}}]}}}})",
                                 fmt::join(std::vector<std::string>(18, "null,"), ""), c.has_agent ? 0 : 1));
        });
        // The second visit must leave the list as it is: the gifts come once.
        for (int again = 0; again < 2; ++again) {
            Visit("アン");
            List<std::string> gifts;
            const Account ann = *server.Players().FindByDevice("アン");
            for (const auto& mail : ann.mail)
                if (mail->title == "イベント到達報酬") gifts.push_back(gift(mail->kind, mail->data, mail->count));
            EXPECT_EQ(gifts, c.gifts);
        }
        EXPECT_EQ(Data("アン", c.event).point, 0);
    }
}

// A wrong clock shows other runs for a while. The true one goes on after it, and the next begins anew.
TEST_F(EventsTest, AWrongClockCostsNoPoints) {
    struct Look {
        int days;  // that the clock is ahead
        bool wins = false;
    };
    // Two victories make 100 points in the true run. The looks follow with the clock wrong or
    // right, and what the last one shows is compared. Played while the clock was behind, a single
    // victory brings two mails for places but none for a mark, since 50 points don't reach it.
    const struct {
        const char* what;
        std::vector<Look> looks;
        int points;     // in the end
        int gifts = 0;  // that came, for two places and a mark: each run brings them once
    } cases[] = {
        {"behind, and right again", {{-30}, {0}}, 100},
        {"behind in the run before", {{-7}, {0}}, 100},
        {"behind, and the next run", {{-30}, {0}, {7}}, 0, 3},
        {"behind until the run was over", {{-30}, {7}}, 0, 3},
        {"behind in two ways", {{-30}, {-14}, {0}}, 100},
        {"played while it was behind", {{-30, true}, {0}}, 100, 2},
        {"ahead, and right again", {{30}, {0}}, 100, 3},
        {"ahead, right again, and played on", {{30}, {0, true}}, 150, 3},
        {"ahead, and the next run", {{30}, {0, true}, {7}}, 0, 3},
        {"ahead in the very next run", {{7}, {0, true}, {7}}, 0, 3},
        {"played in the next run before it was there", {{7, true}, {0}, {7}}, 50, 3},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        // Runs that were set aside while the clock was wrong must go as well, or a case would find
        // the points of the one before.
        Change("アン", [](Account& ann) { ann.events = ann.other_runs = {}, ann.mail = {}; });
        g_ClockAhead = 0;
        Win("アン", 2110101), Win("アン", 2110101);
        int points = 0;
        for (const Look& look : each.looks) {
            g_ClockAhead = look.days * 86400.;
            Visit("アン");
            // The victory counts for the run that the clock shows at that moment, not for the one
            // in which the player began.
            if (look.wins) Win("アン", 2110101);
            points = Data("アン", kFair).point;
        }
        EXPECT_EQ(points, each.points);
        EXPECT_THAT(Mail("アン"), SizeIs(static_cast<std::size_t>(each.gifts)));
    }
}

// They were counted for life once. That count goes on for its first month, so that no prize comes twice in it.
TEST_F(EventsTest, SuddenShadowsAreCountedByTheMonth) {
    // No run is given, as in an account from the time when they were counted for life. Twelve have
    // been paid, and the present month must take that over.
    Change("アン", [](Account& ann) { ann.events[kShadows] = {.acc_point = 12, .step_point = 12}; });
    // No month has more than 31 days, so 32 lead into another one on whatever day the test runs.
    for (const int days : {0, 32}) {
        g_ClockAhead = days * 86400.;
        Visit("アン");
        EXPECT_EQ(Data("アン", kShadows).step_point, days ? 0 : 12);
    }
}

// The window of their ranking counts down to the event's end, five hours into the next month.
TEST_F(EventsTest, TheMonthsScoresEndWithTheSuddenShadows) {
    // Lets the server set its calendar to the present, so that the end read below is that of the
    // present month.
    Visit("アン");
    const DateTime now = Now(), end = FindEvent(server.content, kShadows)->end_date;
    // The end is at five in the morning, 300 minutes after midnight. At -290 the date is already
    // in the next month, and the scores still go on: 1010 and 1000 make 2010. After the end they
    // begin anew with 1000.
    const struct {
        int minutes, score, later;  // since the end, after a battle, and with what was scored alone an hour before
    } cases[] = {{-360, 1000, 1010}, {-290, 2010, 2020}, {-10, 3020, 3030}, {10, 1000, 1000}, {120, 2000, 2010}};
    for (const auto& [minutes, score, later] : cases) {
        SCOPED_TRACE(minutes);
        // Counted from the time taken at the beginning, so the clock stands just as many minutes
        // from the end as the case says.
        g_ClockAhead = end.AddSeconds(60 * minutes).SecondsSince(now);
        EXPECT_EQ(Win("アン", 1, R"(,"m_Score":1000)").current_score_monthly, score);
        BattleScoreDate alone(10);
        // The score counts by its own date, not by when it arrives. Ten minutes after the end it
        // is dated fifty minutes before it, so 1000 stays. At 120 it is dated an hour after the
        // end, and 2000 becomes 2010.
        alone.date = Now().AddSeconds(-3600).Text("yyyyMMddHHmmss");
        const auto told = Ask<JsonResRegistScore>("アン", JsonReqBaseRegistScore({alone})).registScore;
        EXPECT_EQ(told->current_score_monthly, later);
        const auto ranking = Ask<JsonResChunkGetMonthlyRanking>("アン", JsonReqGetMonthlyRanking(false, 1, 100));
        // The ranking has to show the same sum that the player was told.
        EXPECT_EQ(ranking.getRanking.at(0)->score, later);
    }
}

TEST_F(EventsTest, ShelvesTeachWhatTheyAreAbout) {
    // A shelf pays experience in its own subject and none in others, and has no points for a
    // gauge.
    const auto read = Win("アン", 50000203);
    EXPECT_EQ(read.ooparts_defense_exp, 450);
    EXPECT_EQ(read.ooparts_attack_exp, 0);
    EXPECT_EQ(read.event_get_point, 0);
    EXPECT_EQ(Win("アン", 50021201).camp_training_12_exp, 400);
}

TEST_F(EventsTest, ResidentsGrowWhileTheEventRuns) {
    Account resident = *server.Players().FindByDevice("ボブ");
    resident.is_resident = true;
    // Sets a weekly score for the resident, who hasn't fought a battle: the points read below come
    // from the server alone.
    resident.weekly.score = 100'000;
    server.Players().Store(resident);
    const auto points = [&](int days) {
        Pass(days);
        const auto rows = Ask<JsonResChunkGetEventRanking>("アン", JsonReqGetEventRanking(kFair, false, 1, 100));
        // Without rows the score is 0, so a ranking that is empty fails the comparison below
        // instead of the access.
        return rows.getRanking.empty() ? 0 : rows.getRanking[0]->score;
    };
    // One day into the run and then five. Growing with the time, the points must have more than
    // doubled in between.
    const int early = points(0), late = points(4);
    EXPECT_GT(early, 0);
    EXPECT_GT(late, 2 * early);
}

}  // namespace

}  // namespace zel
