/*
 * Works out when recurring events run, keeps each account's progress in them, counts battles
 * towards them, and ranks and pays whoever took part. Run numbers hold it together: TurnCalendar
 * writes dates and a number into the shared content, and progress that bears another number
 * belongs to another run. Code that changes progress gets it from ProgressOf, which settles a past
 * run before it begins the present one; rankings only read, through ProgressIn. Prizes for marks
 * go out through UpdateEvent or PostMarks, those for places through PayPlaces, and step, told_step
 * and is_paid keep them from going out twice. TurnCalendar has to come first, because the rest
 * goes by the numbers and dates it sets.
 */
#include "events.h"

#include <cmath>
#include <set>

#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/event.h"
#include "data/defs/tables/quests.h"
#include "data/defs/tables/rewards.h"
#include "engine/base/assets.h"
#include "engine/record/copy.h"
#include "engine/record/fields.h"
#include "net/messages/battle.h"
#include "net/messages/events.h"
#include "net/messages/rankings.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "ranking.h"
#include "teams.h"

namespace zel {

// --------------------------------------------------------------------------------------------------------- calendar

namespace {

constexpr int kWeek = 7;

// Weeks are counted from calendar.first, which begins week 0: ten days later is week 1. Rounding
// down, not towards zero, puts a moment before the first day into week -1.
int WeekAt(const EventCalendar& calendar, DateTime time) {
    return static_cast<int>(std::floor(time.SecondsSince(calendar.first) / 86400 / kWeek));
}
// At least one week each, so that a round in RunIn is never empty and can be divided by.
int WeeksOf(const EventCalendar& calendar, int event_id) { return std::max(calendar.weeks.Get(event_id), 1); }
// An event without a date of joining gets a week far before the calendar. It sorts before those
// that joined later and marks the oldest stretch, which is known by its negative week.
int WeekOfJoining(const EventCalendar& calendar, int event_id) {
    constexpr int kAlways = -100'000;
    const DateTime* joined = calendar.joined.Find(event_id);
    return joined ? WeekAt(calendar, *joined) : kAlways;
}

// End is the first week after the run, no longer part of it: one that begins in week 4 and takes 2
// weeks ends at 6.
struct Run {
    int number = 0, begin = 0, weeks = 1;  // from which week on, and for how many
    int End() const { return begin + weeks; }
};
// A turn as it goes from one joining to the next.
struct Stretch {
    // The first week of the stretch. Its events follow each other from here, in the order of the
    // turn, round after round.
    int opened = 0;
    List<int> events;
    bool is_oldest = false;  // nobody has joined yet
};

// The newest one up to a week, as if the turn had always gone like that. It bears the number of its first week, which
// grows whatever becomes of the turn. Those of old were counted, which has brought smaller numbers, and had a week
// each.
Run RunIn(const EventCalendar& calendar, const Stretch& stretch, int event_id, int week) {
    // The event's first run begins after all that stand before it in the round; whole rounds are
    // then added up to the week. With A for 1 week, B for 2 and C for 1, opened in week 10, a
    // round takes 4 and B first begins in week 11. For week 16 that makes one round more: B's run
    // begins in week 15.
    const auto newest = [&](const auto& weeks_of) {
        int from = stretch.opened, round = 0;
        for (const int each : stretch.events) {
            if (each == event_id) from += round;
            round += weeks_of(each);
        }
        // Before the event's first run this is negative, and the run lies before the stretch was
        // opened. NewestRun looks out for that.
        const int rounds = static_cast<int>(std::floor(static_cast<double>(week - from) / round));
        return Run{rounds + 1, from + rounds * round, weeks_of(event_id)};
    };
    const Run run = newest([&](int each) { return WeeksOf(calendar, each); });
    // Runs of the oldest stretch that begin before the calendar was renewed are reckoned again
    // with one week for each event, and keep the counted number. Progress that is stored under
    // those numbers still finds its run.
    if (stretch.is_oldest && run.begin < WeekAt(calendar, calendar.renewed)) return newest([](int) { return 1; });
    // The number is the first week plus one. WeeksOfRun relies on this to tell from a number alone
    // which way of counting it came from.
    return {run.begin + 1, run.begin, run.weeks};
}

// Whoever joins opens the turn anew, as soon as the run has ended that is on then.
std::vector<Stretch> StretchesOf(const EventCalendar& calendar, const List<int>& turn) {
    // The set sorts the weeks and drops equal ones, so events that join in the same week open one
    // stretch together, and the stretches come out from the oldest to the newest.
    std::set<int> joinings;
    for (const int each : turn) joinings.insert(WeekOfJoining(calendar, each));
    std::vector<Stretch> all;
    for (const int joining : joinings) {
        Stretch next{.opened = std::max(joining, 0), .is_oldest = joining < 0};
        if (!all.empty()) {
            const Stretch& last = all.back();
            // Whoever joins before the last stretch has even opened waits for that. Then the run
            // that is on in the week before decides: if A and B take two weeks each from week 0
            // and C joins in week 5, A's run of weeks 4 and 5 ends at 6, and the new stretch opens
            // there.
            const int from = next.opened = std::max(joining, last.opened);
            for (const int each : last.events)
                next.opened = std::max(next.opened, RunIn(calendar, last, each, from - 1).End());
        }
        // Nobody leaves a turn, so each stretch has all the events of those before it. NewestRun
        // can therefore stop at the first one, going back, that lacks its event.
        for (const int each : turn)
            if (WeekOfJoining(calendar, each) <= joining) next.events.push_back(each);
        all.push_back(next);
    }
    return all;
}

// The newest one up to a week, or else the first one to come.
Run NewestRun(const EventCalendar& calendar, const List<int>& turn, int event_id, int week) {
    // The event must be in the turn, as the callers see to: no stretch would ever hold it
    // otherwise, and the search below would not end.
    const std::vector<Stretch> stretches = StretchesOf(calendar, turn);
    // When no run has begun yet, the week moves on until one does. If A, B and C take two weeks
    // each and C joined a stretch opened in week 6, its first run begins in week 10; asked for
    // week 7, the loop goes on to 10.
    for (week = std::max(week, WeekOfJoining(calendar, event_id));; ++week) {
        int until = week;
        for (const Stretch& stretch : stretches | std::views::reverse) {
            if (!stretch.events.Contains(event_id)) break;
            const Run run = RunIn(calendar, stretch, event_id, until);
            // A run from before the opening was only reckoned backwards and never took place. The
            // stretch before is asked instead, up to the week in which this one opened. The oldest
            // has none before it, so its answer stands.
            if (run.begin >= stretch.opened || stretch.is_oldest) return run;
            until = std::min(until, stretch.opened - 1);
        }
    }
}

// One event of a turn follows the other. It is announced before, and its results stay for some days, unless it follows
// itself.
void SetRun(EntityEventQuest& event, const EventCalendar& calendar, const List<int>& turn, DateTime now) {
    constexpr int kHalf = 4;
    // Events that are yet to join don't count as company: until they come, the one that is there
    // follows itself.
    const auto is_there = [&](int each) { return WeekOfJoining(calendar, each) <= WeekAt(calendar, now); };
    const bool has_others = std::ranges::count_if(turn, is_there) > 1;
    // Days of announcement and of results. An event that follows itself has room for neither:
    // looking two days ahead would put the next run in the place of the one still being played.
    const int before = has_others ? 2 : 0, after = has_others ? 4 : 0;
    // Looking ahead by the days of announcement switches to the next run as soon as its
    // announcement begins, not only when it starts.
    const Run run = NewestRun(calendar, turn, event.event_id, WeekAt(calendar, now.AddDays(before)));
    event.event_re = run.number;
    event.start_date = calendar.first.AddDays(run.begin * kWeek);
    event.standby_date = event.start_date.AddDays(-before);
    event.half_date = event.start_date.AddDays(kHalf * run.weeks);
    // A second before the next run starts, so that no moment belongs to two. A run of two weeks
    // from day 70 has its half on day 78 and ends in the last second of day 83.
    event.end_date = event.start_date.AddDays(kWeek * run.weeks).AddSeconds(-1);
    event.result_date = event.end_date.AddDays(after);
}

}  // namespace

// Rewrites the dates in the content itself for the given time. The order matters: the turns come
// first, then sub-events copy from their base, and campaigns take over the dates of their events.
void TurnCalendar(ServerContent& content, DateTime now) {
    const EventCalendar& calendar = content.calendar;
    for (const List<int>& turn : calendar.turns)
        for (const Ptr<EntityEventQuest>& event : content.events.events)
            if (turn.Contains(event->event_id)) SetRun(*event, calendar, turn, now);
    // Sudden shadows never end, but each month is counted anew.
    for (const Ptr<EntityEventQuest>& event : content.events.events)
        if (event->ex_tower_kind == EX_TOWER_KIND::GUERRILLA) event->end_date = EndOf(TeamMonth(now)).AddSeconds(-1);
    // A sub-event has no run of its own. It also takes the number of its base, so that progress in
    // it begins anew together with that.
    for (const Ptr<EntityEventQuest>& sub : content.events.events)
        if (const EntityEventQuest* base = sub->sub_event_flg ? FindEvent(content, sub->base_event_id) : nullptr) {
            sub->event_re = base->event_re;
            sub->start_date = base->start_date;
            sub->end_date = base->end_date;
        }
    for (const Ptr<EntityCampaign>& campaign : content.campaigns.campaigns) {
        // An exchange of points names its event itself, in num; other campaigns are matched to one
        // by their code in the calendar.
        const bool is_exchange = campaign->kind == CAMPAIGN_KIND::EVENT_POINT_EXCHANGE;
        const int event_id = is_exchange ? campaign->num : calendar.campaigns.Get(campaign->code);
        if (const EntityEventQuest* event = FindEvent(content, event_id)) {
            campaign->start_date = event->start_date;
            // Points can still be exchanged while the results are shown. An event outside the
            // turns may have a result date before its end, hence the later of the two.
            campaign->end_date = is_exchange ? std::max(event->result_date, event->end_date) : event->end_date;
        }
        // Last, so that a campaign with a day of its own keeps that whatever was set above. Day 12
        // lasts from the 12th at 5:00:00 to the 13th at 4:59:59, in the month of the present game
        // day.
        if (const int* day = calendar.days.Find(campaign->code)) {
            DateTime::Parts begin = GameDay(now).Split();
            begin.day = *day;
            begin.hour = 5;
            campaign->start_date = DateTime::From(begin);
            campaign->end_date = campaign->start_date.AddDays(1).AddSeconds(-1);
        }
    }
}

// What wasn't there yesterday.
std::string NewsOfToday(const ServerContent& content, DateTime now) {
    const auto is_today = [&](DateTime date) { return GameDay(date) == GameDay(now); };
    std::string news;
    for (const Ptr<EntityEventQuest>& event : content.events.events) {
        // Sub-events start together with their base and would only repeat its news.
        if (!is_today(event->start_date) || event->sub_event_flg) continue;
        std::string words = event->sub_text;
        std::erase(words, '\n');
        news += fmt::format(R"(<h2>「{}」が始まりました</h2><p>{}</p><p><img src="/res/texture/event/{}/{}"></p>)",
                            event->title, words, event->event_id, event->banner_file);
    }
    for (const Ptr<EntityCampaign>& campaign : content.campaigns.campaigns)
        if (content.calendar.days.Contains(campaign->code) && is_today(campaign->start_date))
            news += fmt::format("<h2>今日だけ「{}」</h2><p>月に一日だけの、おたのしみです。</p>", campaign->title);
    return news + content.pages.Get(fmt::format("today/{}", now.Weekday()));
}

// Null when there is no such event. The content keeps the ownership, so the pointer is good only
// as long as the event stays in its list.
const EntityEventQuest* FindEvent(const ServerContent& content, int event_id) {
    for (const Ptr<EntityEventQuest>& event : content.events.events)
        if (event->event_id == event_id) return event.get();
    return nullptr;
}

// Tells the length of a run from its number, also when the run is long over. Prizes of a past run
// are reckoned with this.
int WeeksOfRun(const ServerContent& content, int event_id, int run) {
    const EventCalendar& calendar = content.calendar;
    // Newer numbers are the first week plus one, so a number above this week means a run that
    // began in it or later. With week 20, run 21 has its full length, and run 20 and those below
    // had one week.
    int renewed = WeekAt(calendar, calendar.renewed);
    for (const List<int>& turn : calendar.turns)
        if (turn.Contains(event_id))
            for (const Stretch& stretch : StretchesOf(calendar, turn))
                if (!stretch.is_oldest) renewed = std::min(renewed, stretch.opened);
    return run > renewed ? WeeksOf(calendar, event_id) : 1;
}

// --------------------------------------------------------------------------------------------------------- progress

namespace {

// What an account's progress belongs to: a run, or the month in which sudden shadows are counted.
int RunOf(const EntityEventQuest& event) {
    if (event.ex_tower_kind != EX_TOWER_KIND::GUERRILLA) return event.event_re;
    const DateTime::Parts today = GameDay(Now()).Split();
    // Grows by one from month to month, over the new year too: December 2023 is 24288, January
    // 2024 is 24289. IsPast needs numbers that only grow.
    return today.year * 12 + today.month;
}
// Shadows that were counted without an end before count on in their first month: no prize comes again at once.
bool IsOf(const EventProgress& progress, const EntityEventQuest& event) {
    const bool is_endless = progress.run == 0 && event.ex_tower_kind == EX_TOWER_KIND::GUERRILLA;
    return progress.run == RunOf(event) || is_endless;
}
// A higher number than the present one comes from a clock that was ahead. Such progress is neither
// present nor past, and nothing is paid for it yet.
bool IsPast(const EventProgress& progress, const EntityEventQuest& event) {
    return progress.run < RunOf(event) && !IsOf(progress, event);
}

EventRules RulesOf(const ServerContent& content, int event_id, int run) {
    // The prizes hang on pointers that are shared with the content. Without a deep copy, each call
    // would multiply them there once more.
    EventRules rules = DeepCopy(content.event_rules.Get(event_id));
    const int weeks = WeeksOfRun(content, event_id, run);
    rules.rival *= weeks;
    for (const EventPlace& place : rules.places)
        for (const Ptr<EntityIncentive>& prize : place.prizes) prize->count *= weeks;
    return rules;
}

using Mark = event_mark_incentive_tblRow;

// The marks that lead to a reward, from the lowest on.
List<Ptr<Mark>> MarksOf(Call& call, int event_id, int run) {
    // Copied deep for the same reason as in RulesOf. Longer runs bring larger prizes, while the
    // points needed for a mark stay as they are.
    List<Ptr<Mark>> marks = DeepCopy(call.server.content.event_marks.Get(event_id));
    const int weeks = WeeksOfRun(call.server.content, event_id, run);
    const Ptr<EntityIncentive> instead = call.server.content.event_rules.Get(event_id).instead;
    for (const Ptr<Mark>& mark : marks) {
        mark->_count *= weeks;
        // An agent whom the player already has is exchanged for the substitute, if the rules name
        // one. Its count replaces the multiplied one, so it doesn't grow with the weeks. The mark
        // keeps its place in the list, because steps are positions in it.
        if (mark->_kind != static_cast<int>(INCENTIVE_KIND::AGENT) || !instead || !HasAgent(call, mark->_data))
            continue;
        mark->_kind = instead->kind, mark->_data = instead->data, mark->_count = instead->count;
        mark->_to_inventory = 0;
    }
    return marks;
}
EntityIncentive PrizeOf(const Mark& mark) {
    EntityIncentive prize;
    prize.title = "イベント到達報酬";
    prize.kind = mark._kind;
    prize.data = mark._data;
    prize.count = mark._count;
    return prize;
}

// What was reached and not celebrated on the event's map. Sudden shadows have brought theirs as they fell.
void PostMarks(Call& call, const EntityEventQuest& event, EventProgress& progress) {
    if (event.ex_tower_kind == EX_TOWER_KIND::GUERRILLA) return;
    const List<Ptr<Mark>> marks = MarksOf(call, event.event_id, progress.run);
    // The step is the number of marks that are done, so going on from it posts nothing twice. With
    // marks at 100, 500 and 1000, step 1 and 600 points, only the second is posted, and the step
    // becomes 2. Marks without a prize are passed over but counted.
    for (; progress.step < marks.Count() && marks[progress.step]->_point <= progress.acc_point; ++progress.step)
        if (marks[progress.step]->_kind > 0) call.account.Post(PrizeOf(*marks[progress.step]));
    // All is told now: UpdateEvent has nothing left to repeat, and no mark up to these points
    // waits to be celebrated.
    progress.told_step = progress.step;
    progress.step_point = std::max(progress.step_point, progress.acc_point);
}

}  // namespace

// Only looks, at both runs that an account keeps, and returns a copy: an empty one if neither is
// the present run. Unlike ProgressOf it settles nothing, so it suits other players' accounts too.
EventProgress ProgressIn(const Account& account, const EntityEventQuest& event) {
    for (const EventProgress& each : {account.events.Get(event.event_id), account.other_runs.Get(event.event_id)})
        if (IsOf(each, event)) return each;
    return {.run = RunOf(event)};
}

static void PayPlaces(Call& call);  // to everybody, once a ranking has ended

// Returns the account's progress in the present run, ready to be changed, and throws if there is
// no such event. This may pay out a past run on the way, so even a request that only wants to read
// can change accounts.
EventProgress& ProgressOf(Call& call, int event_id) {
    const EntityEventQuest* event = FindEvent(call.server.content, event_id);
    if (!event) throw Rejection{"BADCONDITION", "現在開催されていません"};
    EventProgress& progress = call.account.events[event_id];
    EventProgress& other = call.account.other_runs[event_id];
    // A wrong clock shows another run for a while. What was reached in the true one waits beside it, and comes back.
    for (int each = 0; each < 2 && !IsOf(progress, *event); ++each) {
        if (progress.acc_point > 0 && IsPast(progress, *event)) {
            PayPlaces(call);  // while everybody's points of that run are there
            PostMarks(call, *event, progress);
        }
        std::swap(progress, other);
    }
    if (other.acc_point == 0) other = {};  // only looked at: it begins when its time comes, after today's climbs
    if (!IsOf(progress, *event)) {
        if (progress.acc_point > 0) other = progress;
        // A tower of floors remembers how far the last climb went.
        const int last = progress.step > 0 ? progress.acc_point : progress.step_point;
        progress = {.step_point = event->ex_tower_kind == EX_TOWER_KIND::REFINE ? last : 0};
    }
    // Also for progress that was counted without an end: from here on it bears the number of its
    // month.
    progress.run = RunOf(*event);
    return progress;
}

namespace {

// The first mark above the points, which needs the marks in rising order; 0 when none is left.
int NextMark(const List<Ptr<Mark>>& marks, int points) {
    for (const Ptr<Mark>& mark : marks)
        if (mark->_point > points) return mark->_point;
    return 0;
}

// An unknown event is answered with null here, before ProgressOf could reject the request.
std::string EventData(Call& call) {
    const EntityEventQuest* event = FindEvent(call.server.content, call.Number("event_id"));
    if (!event) return "null";
    const EventProgress& progress = ProgressOf(call, event->event_id);
    EntityEventData data;
    data.point = progress.acc_point;
    data.step = progress.step;
    data.step_point = progress.step_point;
    return ToJson(data);
}
std::string EventMarks(Call& call) {
    const EntityEventQuest* event = FindEvent(call.server.content, call.Number("event_id"));
    return event ? ToJson(MarksOf(call, event->event_id, event->event_re)) : "[]";
}

// The map has celebrated a step, and its prize is due. Only what a map must show at once goes into the player's bag
// there; all else comes by mail, so that nothing is lost when the game ends in between.
std::string UpdateEvent(Call& call) {
    const int event_id = call.Number("event_id");
    EventProgress& progress = ProgressOf(call, event_id);
    const List<Ptr<Mark>> marks = MarksOf(call, event_id, progress.run);
    if (call.data.Contains("step_point"))
        progress.step_point = std::clamp(call.Number("step_point"), progress.step_point,
                                         std::max(progress.acc_point, progress.step_point));
    JsonResChunkUpdateEventData answer;
    answer.status = "OK";
    if (call.data.Contains("step")) {
        // Counted after step_point has moved, since one request may bring both: the points shown
        // and the step they lead to.
        const auto reached =
            std::ranges::count_if(marks, [&](const auto& m) { return m->_point <= progress.step_point; });
        const int step =
            std::clamp(call.Number("step"), progress.step, std::max(static_cast<int>(reached), progress.step));
        // Whoever asks for the last step again hasn't heard what it brought.
        const int from = step > progress.step ? progress.step : std::min(progress.told_step, step);
        for (int i = from; i < step; ++i) {
            const Mark& mark = *marks[i];
            if (mark._kind == 0) continue;
            EntityIncentive prize = PrizeOf(mark);
            prize.to_inventory = mark._to_inventory > 0;
            if (!prize.to_inventory && i >= progress.step) call.account.Post(prize);
            answer.event_mark_incentives.push_back(Make<EntityIncentive>(prize));
        }
        // Must come before the step is overwritten: it keeps where this advance began. A repeated
        // request leaves it alone and can be repeated again.
        if (step > progress.step) progress.told_step = progress.step;
        progress.step = step;
    }
    // While the map still has marks to celebrate, nobody asks for the next one.
    const int next = NextMark(marks, progress.step_point);
    // -1 stands for a mark that is earned but not yet celebrated. With marks at 100, 500 and 1000
    // and 600 points earned, a map that has shown 100 gets -1, and one that has shown 600 gets
    // 1000. After the last mark it is 0.
    answer.event_next_mark = next > 0 && next <= progress.acc_point ? -1 : next;
    answer.event_current_point = progress.acc_point;
    return ToJson(answer);
}

// A new climb begins at the foot, or at one of the landings below the end of the last one.
std::string ReturnFloor(Call& call) {
    constexpr int kLanding = 50;
    // In a tower, step is the floor where the climb began, 0 before any, and acc_point the last
    // floor won.
    EventProgress& progress = ProgressOf(call, call.Number("event_id"));
    const int floor = call.Number("selected_floor");
    if (progress.step == floor && floor > 0) return Text("OK");  // the answer was lost on the way
    const bool is_offered = floor == 1 || (floor > 0 && floor % kLanding == 0 && floor < progress.step_point);
    // One climb in each run: once it has begun, no other start is accepted.
    if (progress.step > 0 || !is_offered) throw Rejection{"BADCONDITION", "この階からは始められません"};
    progress.step = floor;
    // The floor below counts as won, so that CountForEvent expects the chosen one next. A start at
    // 50 sets 49, which RankedPoints still takes for nothing.
    progress.acc_point = progress.point = floor - 1;
    return Text("OK");
}

}  // namespace

// ---------------------------------------------------------------------------------------------------------- battles

namespace {

// PayPlaces waits for the same time, so a ranking isn't paid while late battles can still change
// it.
constexpr double kLate = 3600;  // seconds after the end in which battles still count

// Who brings more points to an event.
float BonusOf(int event_id, const List<AGENT_ID>& party) {
    // Read once and kept while the program runs. If it is missing or can't be read, nobody brings
    // a bonus, and battles count all the same.
    static const std::optional<EventCmnParam> kParams = [] {
        const auto text = ReadAsset("Param/EventCmnParam.json");
        EventCmnParam params;
        return text && ReadJson(*text, params, Reading::Lenient) ? std::optional(params) : std::nullopt;
    }();
    if (!kParams) return 1;
    // The lists are JSON arrays of numbers kept as text. One member of the party in the list is
    // enough.
    const auto among = [&](const std::string& list) {
        List<int> ids;
        if (!list.empty()) ReadJson(list, ids, Reading::Lenient);
        return std::ranges::any_of(ids, [&](int id) { return party.Contains(AGENT_ID{id}); });
    };
    const auto of = [&](const QuestBaseEventParam& param) {
        // The higher bonus is looked for first, and they don't add up: a party with agents of both
        // kinds gets 1.5.
        if (party.Contains(param._agent_id) || among(param._add_main_bonus_agent_list)) return 1.5f;
        return among(param._bonus_agent_list) ? 1.2f : 1.0f;
    };
    for (const auto& param : kParams->PointEventParams)
        if (param._event_id == event_id) return of(param);
    for (const auto& param : kParams->FortressEventParams)
        if (param._event_id == event_id) return of(param);
    return 1;
}

// Finds, relics and the camps' practice: what the battle was about learns from it.
struct Gauge {
    int event;
    // Fields of the answer in the order of the areas: area 1 fills the first, area 2 the second.
    // The number of fields is also the number of areas that count.
    List<int JsonResChunkBattleResult::*> areas;
};
const Gauge* GaugeOf(int event_id) {
    using R = JsonResChunkBattleResult;
    static const Gauge kGauges[] = {
        {5000, {&R::ooparts_attack_exp, &R::ooparts_defense_exp, &R::ooparts_technical_exp, &R::ooparts_special_exp}},
        {5001,
         {&R::artifact_attack_exp, &R::artifact_defense_exp, &R::artifact_technical_exp, &R::artifact_special_exp}},
        {5002,
         {&R::camp_training_1_exp, &R::camp_training_2_exp, &R::camp_training_3_exp, &R::camp_training_4_exp,
          &R::camp_training_5_exp, &R::camp_training_6_exp, &R::camp_training_7_exp, &R::camp_training_8_exp,
          &R::camp_training_9_exp, &R::camp_training_10_exp, &R::camp_training_11_exp, &R::camp_training_12_exp}}};
    for (const Gauge& gauge : kGauges)
        if (gauge.event == event_id) return &gauge;
    return nullptr;
}

bool IsStage(int stage_id) {
    // Gathered from both tables on the first call and kept. A table that can't be loaded adds no
    // stages, and battles there then count for nothing.
    static const std::set<int> kStages = [] {
        std::set<int> stages;
        for (const char* part : {"ExTower", "Refine"})
            if (const auto table =
                    LoadTable<Quest_DiffSet_Main>(fmt::format("Data/Quest/Quest_DiffSet_Main_Tbl_{}", part)))
                for (const auto& sheet : table->sheets)
                    for (const Quest_DiffSet_MainRow& row : sheet.list) stages.insert(row._stage_id);
        return stages;
    }();
    return kStages.contains(stage_id);
}

}  // namespace

void CountForEvent(Call& call, const EventBattle& battle, JsonResChunkBattleResult& answer) {
    // The number of a stage holds all three: 50010203 is event 5001, area 2, stage 3.
    const int event_id = battle.stage_id / 10000, area = battle.stage_id / 100 % 100, stage = battle.stage_id % 100;
    const EntityEventQuest* event = FindEvent(call.server.content, event_id);
    const DateTime now = Now();
    if (!event || now < event->start_date || now > event->end_date.AddSeconds(kLate)) return;
    if (!IsStage(battle.stage_id)) return;
    const int first = call.server.content.event_rules.Get(event_id).points;
    if (const Gauge* gauge = GaugeOf(event_id)) {
        // Grows with the square of the stage: with 10 points in the rules, stage 3 gives 90. An
        // area without a field gives nothing.
        if (area >= 1 && area <= gauge->areas.Count()) answer.*gauge->areas[area - 1] = first * stage * stage;
        return;
    }
    switch (event->ex_tower_kind) {
        case EX_TOWER_KIND::POINT:
        case EX_TOWER_KIND::FORTRESS: {
            const float harder = battle.is_very_hard ? 3 : battle.is_hard ? 2 : 1;
            // Each stage adds a fifth and each area three tenths. Stage 3 of area 2 makes 1.7;
            // with 100 points in the rules, a hard battle and a bonus of 1.5, that is 100 × 2 ×
            // 1.7 × 1.5 = 510.
            const float further = 1 + 0.2f * static_cast<float>(stage - 1) + 0.3f * static_cast<float>(area - 1);
            answer.event_bonus_rate = BonusOf(event_id, battle.party);
            answer.event_get_point =
                static_cast<int>(std::lround(static_cast<float>(first) * harder * further * answer.event_bonus_rate));
            EventProgress& progress = ProgressOf(call, event_id);
            progress.point = Sum(progress.point, answer.event_get_point);
            progress.acc_point = Sum(progress.acc_point, answer.event_get_point);
            answer.event_point_id = event_id;
            answer.event_acc_point = progress.acc_point;
            answer.event_current_point = progress.point;
            answer.event_next_mark = NextMark(MarksOf(call, event_id, progress.run), progress.acc_point);
            return;
        }
        case EX_TOWER_KIND::REFINE: {
            // Floors are won one after the other; their numbers run past 99.
            const int floor = battle.stage_id - event_id * 10000 - 100;
            EventProgress& progress = ProgressOf(call, event_id);
            // Only the next floor of a climb that was begun counts. One that is reported twice, or
            // skips ahead, changes nothing.
            if (progress.step > 0 && floor == progress.acc_point + 1) progress.point = progress.acc_point = floor;
            return;
        }
        default:
            return;
    }
}

// ---------------------------------------------------------------------------------------------------------- ranking

namespace {

// Residents take part like everybody, battle after battle; how far they come lies in their strength, and a little in
// their luck.
int ResidentsPoints(const Account& resident, const EventRules& rules, const EntityEventQuest& event, DateTime now) {
    constexpr double kStrongest = 1'200'000;
    const double strength = std::clamp(resident.weekly.score / kStrongest, 0.001, 1.0);
    // Chance without a dice: the same resident has the same luck through a whole run, between 0.85
    // and just under 1.15, so places don't jump from one look to the next, and PayPlaces finds the
    // same points later.
    const double luck = 0.85 + 0.3 * ((resident.user_id * 37 + event.event_re * 101 + event.event_id * 13) % 100) / 100;
    const double length = event.end_date.SecondsSince(event.start_date);
    // Points grow evenly from the start to the end of the run and then stand still.
    const double past = std::clamp(now.SecondsSince(event.start_date) / length, 0.0, 1.0);
    const int battle = std::max(rules.points, 1);
    // The small power brings the weak closer: a tenth of the strength still makes about 45% of the
    // points. The result is rounded down to whole battles, so with 300 for each, 50000 becomes
    // 49800.
    return static_cast<int>(rules.rival * std::pow(strength, 0.35) * luck * past) / battle * battle;
}

// Whoever has begun high up in a tower has won nothing yet.
int RankedPoints(const EventProgress& progress, const EntityEventQuest& event) {
    const bool has_won = event.ex_tower_kind != EX_TOWER_KIND::REFINE || progress.acc_point >= progress.step;
    return has_won ? progress.acc_point : 0;
}

// Residents' points are reckoned at the moment of asking and stored nowhere; players' come from
// ProgressIn, so somebody whose progress is from another run stands at 0.
List<Ptr<WeeklyScoreData>> EventRanking(Call& call, int event_id) {
    const EntityEventQuest* event = FindEvent(call.server.content, event_id);
    if (!event) return {};
    const EventRules rules = RulesOf(call.server.content, event_id, event->event_re);
    return Ranked<WeeklyScoreData>(call, [&](const Account& account, const auto&) {
        return account.is_resident ? ResidentsPoints(account, rules, *event, Now())
                                   : RankedPoints(ProgressIn(account, *event), *event);
    });
}
std::string EventList(Call& call) { return OwnRange(call, EventRanking(call, call.Number("event_id"))); }
std::string EventRank(Call& call) { return ToJson(OwnRow(call, EventRanking(call, call.Number("event_id")))); }

std::string PlacePrizes(Call& call) {
    const EntityEventQuest* event = FindEvent(call.server.content, call.Number("event_id"));
    if (!event) return "[]";
    List<Ptr<JsonResDataGetRankIncentive>> rows;
    // Each range begins after the last place of the one before, so the places must be in rising
    // order: 1, 10 and 100 are shown as 1, 2 to 10 and 11 to 100.
    int first = 1;
    const EventRules rules = RulesOf(call.server.content, event->event_id, event->event_re);
    for (const EventPlace& place : rules.places) {
        const auto row = Make<JsonResDataGetRankIncentive>();
        row->range_name = first == place.last ? fmt::format("{}位", first) : fmt::format("{}〜{}位", first, place.last);
        for (const Ptr<EntityIncentive>& prize : place.prizes) {
            const auto shown = Make<IncentiveParam>();
            shown->kind = prize->kind, shown->data = prize->data, shown->count = prize->count;
            row->incentives.push_back(shown);
        }
        rows.push_back(row);
        first = place.last + 1;
    }
    return ToJson(rows);
}

}  // namespace

// Pays everybody whose run is over and unpaid, whoever's request it is. It can be called at any
// time, as is_paid lets each account through once for a run.
static void PayPlaces(Call& call) {
    // The run that somebody's points are from may have ended long ago.
    const auto ended = [&](const EntityEventQuest& event, const EventProgress& progress) {
        const bool is_over = progress.run == event.event_re && Now() > event.end_date.AddSeconds(kLate);
        return !progress.is_paid && progress.acc_point > 0 && (is_over || IsPast(progress, event));
    };
    for (const Ptr<EntityEventQuest>& event : call.server.content.events.events) {
        if (call.server.content.event_rules.Get(event->event_id).places.empty()) continue;
        struct Standing {
            int user, run, points;
            bool is_due;
        };
        std::vector<Standing> all;
        for (const Account& account : Everyone(call)) {
            if (account.is_resident) continue;
            const EventProgress progress = account.events.Get(event->event_id);
            // Those who aren't due are listed as well, if they have points: somebody already paid
            // still holds a place ahead of the others.
            if (const int points = RankedPoints(progress, *event); points > 0)
                all.push_back({account.user_id, progress.run, points, ended(*event, progress)});
        }
        if (std::ranges::none_of(all, &Standing::is_due)) continue;
        std::vector<Account> residents;
        for (const Account& account : Everyone(call))
            if (account.is_resident) residents.push_back(account);
        for (const Standing& one : all) {
            if (!one.is_due) continue;
            EntityEventQuest then = *event;
            // The residents' luck depends on the number of the run, so it has to be the one these
            // points are from. Asked for at the end date, they have the points of a full run,
            // whatever its dates were.
            then.event_re = one.run;
            const EventRules rules = RulesOf(call.server.content, event->event_id, one.run);
            int place = 1;
            // One more than the number of those with more points in the same run, so equals share
            // a place: 500, 500 and 300 are first, first and third. Residents are added in the
            // same way.
            for (const Standing& other : all) place += other.run == one.run && other.points > one.points;
            for (const Account& resident : residents)
                place += ResidentsPoints(resident, rules, then, then.end_date) > one.points;
            const auto pay = [&](Account& account) {
                // Set before the prizes are looked up, so that whoever came in below the last
                // range is done with too and isn't reckoned again each time.
                account.events[event->event_id].is_paid = true;
                const auto earned = std::ranges::find_if(rules.places, [&](const auto& p) { return place <= p.last; });
                if (earned == rules.places.end()) return;
                for (const Ptr<EntityIncentive>& each : earned->prizes) {
                    EntityIncentive prize = *each;
                    prize.title = fmt::format("{} {}位の報酬", event->title, place);
                    account.Post(prize);
                }
            };
            Change(call, one.user, pay);
        }
    }
}

// Brings the account's events up to date. Places come first, while the points of ended runs are
// still there; ProgressOf may clear them afterwards.
void SettleEvents(Call& call) {
    PayPlaces(call);
    for (const Ptr<EntityEventQuest>& event : call.server.content.events.events) {
        const EventProgress progress = call.account.events.Get(event->event_id);
        const int points = progress.acc_point + call.account.other_runs.Get(event->event_id).acc_point;
        // Leaves alone what has no points in either run, and also progress from a later run than
        // the present one, which waits until the clock has caught up.
        if (points < 1 || progress.run > RunOf(*event)) continue;
        EventProgress& now = ProgressOf(call, event->event_id);
        // With the map closed, UpdateEvent won't be asked for the remaining marks any more, so
        // they come by mail. Here `now` is the progress, not the time.
        if (std::max(event->result_date, event->end_date) < Now()) PostMarks(call, *event, now);  // its map is closed
    }
}

namespace {

// Asking for the list is also what settles: a player gets the prizes of ended runs when the game
// next looks at its events.
std::string Events(Call& call) {
    SettleEvents(call);
    return ToJson(call.server.content.events);
}

}  // namespace

const ActionTable& EventActions() {
    static const ActionTable kActions{
        {"events/geteventquest", Events},
        {"events/geteventdata", EventData},
        {"events/updateeventdata", UpdateEvent},
        {"events/refinereturnfloor", ReturnFloor},
        {"events/getmarkincentive", EventMarks},
        {"events/getranking", EventList},
        {"events/getmyrank", EventRank},
        {"events/getrankincentive", PlacePrizes},
        {"events/getbonusagent", Empty<JsonResChunkGetEventBonusAgent>},
    };
    return kActions;
}

}  // namespace zel
