// Three weeks as six players live them: two runs of one event, great shadows, matches, invitations, a team, and the end
// of a month. The table tells day by day what each of them hears, so that whoever changes a rule reads there what else
// changes with it, and for whom.
#include "../../server/bosses.h"
#include "../accepted.h"
#include "app/util/cipher.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/quest.h"
#include "engine/record/test_clock.h"
#include "net/messages/account.h"
#include "net/messages/battle.h"
#include "net/messages/big_boss.h"
#include "net/messages/daily.h"
#include "net/messages/events.h"
#include "net/messages/friends.h"
#include "net/messages/purchases.h"
#include "net/messages/rankings.h"
#include "net/messages/rewards.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "net/records/sent.h"
#include "online_test.h"

namespace zel {

// What a player looks at in the evening, in this order.
struct Evening {
    // Look puts each of its questions under the name of one of these fields, and the whole answer
    // is read into this record at once. A field and its key in Look must therefore be renamed
    // together, or the field stays empty.
    RECORD(Evening)
    Ptr<JsonResChunkCheckLogin> login;
    Ptr<JsonResChunkCheckTeam> team;
    Ptr<WeeklyScoreData> fair, nest, floors, week, month;
    Ptr<InfinityScoreData> tower;
    Ptr<JsonResMatchEntry> matches;
    List<Ptr<JsonResChunkGetEventPointAll>> purse;
    Ptr<JsonResChunkCheckRescueStatus> shadows;
    Ptr<EntityBigBossData> open;  // a result of the nest's
    Ptr<JsonResChunkCheckFriend> friends;
    int coins = 0;
    Ptr<JsonResChunkCheckIncentive> count;
    List<Ptr<EntityIncentive>> mail;
};
FIELDS(Evening, login, team, fair, nest, floors, week, month, tower, matches, purse, shadows, open, friends, coins,
       count, mail)

namespace {

// These are event numbers. A stage carries the number of its event in front, so dividing by 10000
// gives it back: 2110101 belongs to 211 and 91010302 to 9101.
constexpr int kFair = 211, kLetters = 212, kNest = 301, kFloors = 2001, kSudden = 9101;
constexpr int kFairStage = 2110101, kTogether = 3020201, kNestStage = 3010101, kEndless = 20101, kTeams = 91010302;
// The order matters in two ways: SignUp gives out agents by it, and EverybodyLooks asks in it, so
// another order changes the accepted story.
constexpr const char* kPlayers[] = {"Ann", "Ben", "Cleo", "Dan", "Eve", "Finn"};

// What the test keeps of a great shadow: the id that later requests name it by, and the name it
// has in the story. An empty id means that none was found.
struct Shadow {
    std::string id, name;
    // The HP at the moment of finding, never brought up to date. The test reckons its blows as
    // fractions of it, so that they fit whatever HP the server gives.
    int hp = 0;
};

// A deed sends its request and writes one line to m_Story, with the answer or the refusal. Look
// then asks for everything a player can see and writes only what has changed for that player.
// Nothing is checked deed by deed: the test hands the whole story to ExpectAccepted at the end, so
// a changed rule shows as changed lines, often on later days and for other players.
class SeasonTest : public OnlineTest {
  protected:
    // The content is changed before the base class sets up, so that whatever is started there
    // already finds this calendar and nobody else to play with.
    void SetUp() override {
        // Nobody but the six plays, and nothing comes by chance.
        server.content.residents.clear();
        server.content.teams.clear();
        // With no chance left, a sudden shadow comes only where the story wants one: on 30 March
        // Appear calls MeetBoss itself.
        server.content.event_rules[kSudden].chance = 0;
        server.content.calendar.first = *DateTime::Parse("2027/03/15 05:00:00");
        // 7000 days are some nineteen years, far beyond 2 May, the last day told here, so this
        // date cannot fall into the story.
        server.content.calendar.renewed = server.content.calendar.first.AddDays(7000);
        server.content.calendar.turns = {{kFair, kLetters}, {kNest}, {kFloors}};
        server.content.calendar.joined = {};
        OnlineTest::SetUp();
    }
    // g_ClockAhead is global and outlives the test. Left as it is, it would give the next test in
    // the same program the shifted time of this one.
    void TearDown() override {
        g_ClockAhead = 0;
        OnlineTest::TearDown();
    }

    // ---- The clock, and what is written ----

    void Day(const char* date) {
        // Sets midnight, so a day needs At before its first deed. Weekday serves as an index
        // below, which is why the names begin with Sunday for 0.
        m_Now = *DateTime::Parse(std::string(date) + " 00:00:00");
        constexpr const char* kDays[] = {"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
        m_Story += fmt::format("\n{}, {}\n", kDays[m_Now.Weekday()], date);
    }
    // Counts from the midnight of the day that m_Now has reached, not from the hour before. Deeds
    // must therefore not run past midnight before the next At: seven adverts from 22:00 take 4900
    // seconds and end at about 23:21, still on the same day.
    void At(int hour, int minute = 0) { m_Now = m_Now.Date().AddSeconds(hour * 3600 + minute * 60); }
    template <class... Args>
    void Write(fmt::format_string<Args...> text, Args&&... args) {
        // Only hours and minutes are written. The second that each request takes stays out of
        // sight, so one request more changes no time in the story unless it carries the clock over
        // a minute.
        m_Story += fmt::format("  {}  {}\n", m_Now.Text("HH:mm"), fmt::format(text, std::forward<Args>(args)...));
    }
    // What was answered, or why it was refused.
    std::string Answered(const std::string& answer = "") const {
        // Reads what the last request left in net. It must be called before anything else is sent,
        // and methods that ask again before they write keep its text first.
        if (!net->IsSuccess()) return " - refused: " + Line(net->ErrorText());
        return answer.empty() ? "" : ": " + answer;
    }
    // A refusal may have several lines, but a deed has one line in the story.
    static std::string Line(std::string text) {
        std::ranges::replace(text, '\n', ' ');
        return text;
    }
    // An agent is named without its count, and NONE gives the bare count. A kind that is not
    // listed shows its number, so a new kind of gift does not vanish from the story.
    static std::string Thing(int kind, int data, int count) {
        switch (static_cast<INCENTIVE_KIND>(kind)) {
            case INCENTIVE_KIND::GOLD:
                return fmt::format("{} gold", count);
            case INCENTIVE_KIND::GEM:
                return fmt::format("{} gems", count);
            case INCENTIVE_KIND::ITEM:
                return fmt::format("{} of item {}", count, data);
            case INCENTIVE_KIND::AGENT:
                return fmt::format("agent {}", data);
            case INCENTIVE_KIND::NONE:
                return std::to_string(count);
            default:
                return fmt::format("{} of kind {}", count, kind);
        }
    }

    // The front of the number names the event and the last two digits the stage: 2110105 is stage
    // 5 of the fair. The endless tower has to be asked for first, since 20101 would otherwise pass
    // as stage 1 of the story.
    static std::string Place(int stage) {
        if (stage == kEndless) return "in the endless tower";
        const std::string place = stage / 10000 == kFair      ? "the fair"
                                  : stage / 10000 == kLetters ? "the letters"
                                                              : "the story";
        return fmt::format("stage {} of {}", stage % 100, place);
    }

    // ---- Questions ----

    void Send(const std::string& name, const SysNet::Client& client) {
        // Each request comes a second after the one before, so no two share a moment and their
        // order can be told from their times.
        m_Now = m_Now.AddSeconds(1);
        // The old shift is taken away before the clock is read. Otherwise LocalNow would already
        // contain it, and the new difference would be measured from a moved clock.
        g_ClockAhead = 0;
        g_ClockAhead = m_Now.SecondsSince(DateTime::LocalNow());
        // "Ann's computer" is Ann's device, whoever plays on it by now.
        client->Headers.Set("login-udid", name.substr(0, name.find('\'')));
        OnlineTest::Send(client);
    }
    // A refused request, or an answer that cannot be read, gives an empty Answer, and net keeps
    // the reason for Answered. Whoever reaches through a pointer in it without looking counts on
    // the request being answered.
    template <class Answer>
    Answer Ask(const std::string& name, const JsonReqBase& message) {
        Send(name, net->CreateGameRequest(message));
        return net->IsSuccess() ? net->ParseJSON<Answer>().value_or(Answer()) : Answer();
    }
    int Id(const std::string& name) { return m_Ids.Get(name); }

    // The name is also the device, and that is how the server knows who asks. The player's number
    // and invitation code are asked for at the end and kept in m_Ids and m_Codes, so nobody can be
    // named in a request to others before having signed up.
    void SignUp(const std::string& name) {
        Send(name, net->CreateGameRequest(Texts{}, "Games", "register"));
        Ask<JsonResChunkRegistNickname>(name, JsonReqRegistNickname(name));
        Send(name, net->CreateGameRequest(JsonReqTutorialProgress(TUTORIAL_STATUS{}, 1, true, true, 1, false)));
        EntityAgent agent;
        // m_Ids gets its entry only further down, so the count is still that of the players
        // before: Ann has agent 1, Finn agent 6.
        agent.id = AGENT_ID(1 + m_Ids.Count());
        agent.lv = 10;
        agent.power = 100;
        Ask<JsonResChunkUpdateAgentStatus>(name, JsonReqUpdateAgentStatus(agent));
        Send(name, net->CreateGameRequest(Texts{}, "Games", "getUser"));
        m_Ids[name] = net->ParseJSON<EntityCustomer>()->user_id;
        m_Codes[name] = Ask<JsonResRegistOnlineId>(name, JsonReqRegistOnlineId()).registOnlineId;
    }
    // With so many stages of the story won, and a battle that was paid for, perhaps a match.
    void Save(const std::string& name, int stages, const std::string& battle = "", const EntityMatchUser* match = {}) {
        std::string areas;
        // Spreads the stages over areas of ten. 13 stages give area 1 with 10 and area 2 with 3;
        // 30 give three full areas and a fourth with 0, as the loop goes on while nothing negative
        // is left.
        for (int area = 1; stages >= 0; ++area, stages -= 10)
            areas += fmt::format(R"({}{{"_area_id":{},"_stage_progress":{}}})", area > 1 ? "," : "", area,
                                 std::min(stages, 10));
        // Without a battle the deal is null, so the next plain Save takes away the one that was
        // written before. The matches below rely on this after every end.
        const std::string order =
            battle.empty() ? "null"
                           : fmt::format(R"({{"id":"{}","match":{}}})", battle, match ? ToJson(*match) : "null");
        // The save goes as encrypted bytes rather than as text. Its m_Modified comes from one
        // counter for all players, so a later save always has the higher number.
        const SysNet::Client client = net->CreateGameRequest("Games", "saveData");
        client->ByteData = NimbrelUtil::Encrypt(
            fmt::format(R"({{"m_UID":"{}","m_Modified":"{}","m_QuestUnlockData":{{"_areas":[{}]}},)"
                        R"("m_HistoryData":{{"m_Deals":{{"battle":{}}}}}}})",
                        name, ++m_Saves, areas, order));
        Send(name, client);
    }

    // ---- Deeds ----

    // Each names who does it first.
    void Win(const std::string& name, int stage, int score, const std::string& more = "", int seed = 0) {
        using Fight = Command<"battleResult", "Battles/battleResult", Arg<"setting_data">>;
        // The seed tells battles apart. Left at 0 it takes the next number; a given one repeats an
        // earlier battle, and the line then says so.
        const std::string battle =
            fmt::format(R"({{"m_Seed":{},"m_QuestStageID":{},"m_QuestResult":2,"m_Score":{}{}}})",
                        seed ? seed : ++m_Battles, stage, score, more);
        const auto told = Ask<JsonResBattleResult>(name, Fight(battle)).battleResult;
        std::string news;
        if (told) {
            news = fmt::format("{} this week, {} this month", told->current_score, told->current_score_monthly);
            if (told->event_get_point)
                news +=
                    fmt::format(", {} points for the event, {} in all", told->event_get_point, told->event_acc_point);
            if (told->friend_get_coin) news += fmt::format(", {} coins for the helper", told->friend_get_coin);
        }
        Write("{} wins {} with {}{}{}", name, Place(stage), score, seed ? ", told again" : "", Answered(news));
    }
    // Begins with a comma because Win puts it behind m_Score inside the same object. fmt writes a
    // bool as true or false, which is valid JSON as it stands.
    std::string With(const std::string& helper, bool is_friend) {
        return fmt::format(R"(,"m_Helper":{{"user_id":{},"is_friend":{}}})", Id(helper), is_friend);
    }

    // A refusal or an empty answer gives a Shadow without an id, which callers that go on with it
    // have to check where they expect one. The HP kept is the full HP, not what is left.
    Shadow Find(const std::string& name, int stage, bool is_told = true, bool is_skip = false) {
        const JsonReqSetBigBossMyEntry entry(0, stage, false, false, ENEMY_ID{}, 1, 1, 5, "", false, is_skip);
        const auto found = Ask<JsonResSetBigBossMyEntry>(name, entry).entryMyBattle;
        if (is_told)
            Write("{} {} a great shadow{}", name, is_skip ? "wants to skip" : "finds",
                  Answered(found ? fmt::format("level {}, {} HP", found->lv, found->hp) : "nothing"));
        return found ? Shadow{found->battle_id, name + "'s shadow", found->hp_max} : Shadow();
    }
    void Call(const std::string& name, const Shadow& shadow, const std::string& whom) {
        // The three flags come from comparing words, so whom has to be exactly "friends", "the
        // team" or "everybody". With another word all three are false.
        const JsonReqRequestBigBossRescue call(shadow.id, whom == "friends", whom == "the team", whom == "everybody");
        Ask<JsonResRequestBigBossRescue>(name, call);
        // Kept now, because the look at the battle that follows replaces what net knows. That
        // second question is needed for the time of the next call, which the story tells if the
        // call went out.
        const std::string refusal = Answered();
        const JsonReqGetBigBossBattleFromId look(shadow.id, 0, false);
        const auto battle = Ask<JsonResGetBigBossBattleFromId>(name, look).getBigBossBattle->battle_data;
        Write("{} calls {} to {}{}", name, whom, shadow.name,
              refusal.empty() ? ", the next call at " + battle->valid_rescue_time.Text("HH:mm") : refusal);
    }
    void Join(const std::string& name, const Shadow& shadow) {
        Ask<JsonResSetBigBossRescueEntry>(name, JsonReqSetBigBossRescueEntry(shadow.id));
        Write("{} comes to {}{}", name, shadow.name, Answered());
    }
    // In a turn that began so many seconds before this minute: several may begin in the same moment.
    void Strike(const std::string& name, const Shadow& shadow, int dmg, int seconds = 5) {
        // The turn is counted from the full minute, so the requests made since do not shift it. At
        // 18:15:09, 5 seconds give 18:14:55, 40 give 18:14:20, and -90 gives 18:16:30, a turn that
        // has not begun yet.
        const DateTime turn = m_Now.AddSeconds(-m_Now.Split().second - seconds);
        Ask<JsonResBattleBigBossAddDmg>(name, SendBigBossDmg(shadow.id, {{.dmg = dmg, .ticks = turn.ticks}}, 1));
        // Taken before Shares, which sends two requests of its own. After a refusal the shares are
        // not asked for at all.
        const std::string refusal = Answered();
        Write("{} strikes {} for {}{}{}", name, shadow.name, dmg,
              seconds < 0   ? ", in a turn that began afterwards"
              : seconds > 5 ? fmt::format(", in a turn of {} s", seconds)
                            : "",
              refusal.empty() ? ": " + Shares(name, shadow) : refusal);
    }
    // Tells the damage of each member and the HP left, as the striker sees them, so a blow that
    // was answered but not counted shows here.
    std::string Shares(const std::string& name, const Shadow& shadow) {
        const auto members =
            Ask<JsonResGetBigBossBattleMember>(name, JsonReqGetBigBossBattleMember(shadow.id, false)).getBattleMember;
        const auto battle = Ask<JsonResGetBigBossBattleFromId>(name, JsonReqGetBigBossBattleFromId(shadow.id, 0, false))
                                .getBigBossBattle;
        std::string shares;
        if (members)
            for (const auto& member : members->member_list)
                shares += fmt::format("{} {}, ", member->nickname, member->dmg);
        // The status of the battle is the index: 0 while it goes on, 1 when the shadow is beaten,
        // 2 when time or its owner ended it.
        constexpr const char* kStates[] = {"left", "left: it has fallen", "left: it got away"};
        return battle ? fmt::format("{}{} {}", shares, battle->battle_data->hp, kStates[battle->battle_data->status])
                      : shares;
    }
    // What a party promises, and the battle's own score.
    void EndBattle(const std::string& name, const Shadow& shadow, int score) {
        EntityBigBossData told;
        told.battle_id = shadow.id;
        told.score = score;
        told.score_bonus_total = "2";
        told.add_event_point_bonus = 50;
        told.add_team_point_rate = 0.5f;
        Do(name, fmt::format("ends a battle there with {}, and a party that brings more", score),
           SendRecord<"set", "BigBossBattles/setRescueBattle", EntityBigBossData>(told));
    }
    void Result(const std::string& name, const Shadow& shadow) {
        // Indexed by the type of the gift, from 0 for the finder to 6 for great damage. A new type
        // needs its words here before a story can meet it.
        constexpr const char* kReasons[] = {"found it",    "a friend's",  "took part",   "best",
                                            "second best", "team points", "great damage"};
        const auto result = Ask<JsonResGetBigBossResult>(name, JsonReqGetBigBossResult(shadow.id)).getResult;
        std::string news;
        if (result) {
            for (const auto& each : result->get_incentive)
                news += fmt::format("{}{} ({})", news.empty() ? "" : ", ", Thing(each->kind, each->data, each->count),
                                    kReasons[each->type]);
            // Says that an answer came but brought no gift, which would otherwise look like a line
            // with its end missing.
            if (news.empty()) news = "nothing";
            if (result->event_point)
                news += fmt::format("; {} points for the event, {} in all", result->event_point->event_get_point,
                                    result->event_point->event_acc_point);
            if (result->battle_data->score) news += fmt::format("; a score of {}", result->battle_data->score);
            if (result->score_data)
                news += fmt::format("; {} this week, {} this month", result->score_data->current_score,
                                    result->score_data->current_score_monthly);
        }
        Write("{} sees how {} ended{}", name, shadow.name, Answered(news));
        // Only after the line is written, since this request replaces what Answered reads. It
        // marks the result as seen, so a second Result by the same player tells what the server
        // says then.
        if (result) Ask<JsonResBigBossResultComplete>(name, JsonReqBigBossResultComplete(shadow.id));
    }

    void Invite(const std::string& name, const std::string& code, const std::string& whose) {
        // There are three ends to tell apart: an answer with a status is OK, an answer without one
        // brings its own message, and a refused request shows the error.
        const auto told = Ask<JsonResInviteCodeFin>(name, JsonReqInviteCodeFin(code)).inviteCodeFin;
        Write("{} enters an invitation, {}{}", name, whose,
              Answered(told && told->status ? "OK"
                       : told               ? told->message
                                            : ""));
    }
    // Whatever is answered with OK, or not at all.
    void Do(const std::string& name, const std::string& what, const JsonReqBase& message) {
        Send(name, net->CreateGameRequest(message));
        Write("{} {}{}", name, what, Answered());
    }
    void Celebrate(const std::string& name, int points, int step) {
        // Points and step are what the player claims to have seen, not what the server has
        // counted. The story can thus ask for more than was earned and show what is given for it.
        const JsonReqUpdateEventData message(kFair, {{"step_point", points}, {"step", step}});
        const auto told = Ask<JsonResUpdateEventData>(name, message).updateEventData;
        std::string prizes;
        if (told)
            for (const auto& prize : told->event_mark_incentives)
                prizes += Thing(prize->kind, prize->data, prize->count) + ", ";
        Write("{} sees {} points and step {} of the fair{}", name, points, step,
              Answered(told ? fmt::format("{}{}", prizes,
                                          told->event_next_mark < 0
                                              ? "and more waits"
                                              : fmt::format("the next at {}", told->event_next_mark))
                            : ""));
    }
    void Exchange(const std::string& name, int goods, int count, bool for_coins = false) {
        // The same request serves two shops. The code names the shop, and the number is the event
        // for the fair but 0 for coins, which belong to no event.
        EntityCampaign exchange;
        exchange.code = for_coins ? "exchange_friend_coin" : "event_exchange";
        exchange.num = for_coins ? 0 : kFair;
        Do(name, fmt::format("wants {} of goods {} {}", count, goods, for_coins ? "for coins" : "at the fair"),
           JsonReqExchangeFin(exchange, goods, count));
    }
    void ShowGoods(const std::string& name, int step) {
        EntityCampaign exchange;
        exchange.code = "event_exchange";
        exchange.num = kFair;
        const auto goods = Ask<JsonResGetExchangeList>(name, JsonReqGetExchangeList(exchange, step, 0)).getList;
        std::string taken;
        for (const auto& each : goods)
            if (each->exchanged)
                taken += fmt::format(", had {} of {} of {}", each->exchanged, each->limit, each->goods_id);
        Write("{} sees {} goods of step {} at the fair{}", name, goods.size(), step, taken);
    }
    void TakeMail(const std::string& name) {
        // Status 0 lists gifts that still wait and 1 those taken, up to 999 on the first page.
        // Asking for 0 again after the update shows what could not be taken.
        const auto mail = [&](int status) {
            return Ask<JsonResGetIncentiveList>(name, JsonReqGetIncentiveList(status, 999, 1, 0)).getIncentive;
        };
        List<std::string> ids;
        for (const auto& gift : mail(0)) ids.push_back(gift->_id);
        Ask<JsonResUpdateIncentiveStatus>(name, JsonReqUpdateIncentiveStatus(ids, false));
        // The line reads the first and last of these, so the player must have taken at least one
        // gift by now.
        const auto taken = mail(1);
        Write("{} takes {} gifts, leaves {}, and reads of {}, from \"{}\" back to \"{}\"", name, ids.size(),
              mail(0).size(), taken.size(), taken.front()->title, taken.back()->title);
    }
    void SeeAdverts(const std::string& name) {
        std::string left;
        // Each request carries the period number that the one before was answered with, kept for
        // each player over the days. The 700 seconds between two adverts add up to 4900 for the
        // seven.
        for (int i = 0; i < 7; ++i) {
            const auto told =
                Ask<JsonResAdRewardComplete>(name, JsonReqAdRewardComplete(m_Adverts[name])).rewardComplete;
            m_Adverts[name] = told->reward_period_num;
            left += fmt::format(" {}", told->today_reward_count);
            m_Now = m_Now.AddSeconds(700);
        }
        Write("{} sees seven adverts, and after each has left{}", name, left);
    }
    void ShowTeam(const std::string& name, const std::string& team) {
        std::string members;
        for (const auto& each : Ask<JsonResGetTeamMember>(name, JsonReqGetTeamMember(team)).getTeamMember)
            members += fmt::format("{}{}{} {}", members.empty() ? "" : ", ", each->name,
                                   each->is_owner ? " (leads)" : "", each->point);
        Write("{} looks at a team: {}", name, members);
    }
    void ShowRanking(const std::string& name, const std::string& which, const JsonReqBase& message) {
        std::string rows;
        for (const auto& row : Ask<JsonResChunkGetWeeklyRanking>(name, message).getRanking)
            rows += fmt::format(", {} {} {}", row->rank, row->name, row->score);
        Write("{} reads the places {}{}", name, which, rows);
    }
    void ShowFair(const std::string& name) {
        // The question is asked twice, because each Ask reads one type of answer: first the rows,
        // then the prizes for the places. The line about the prizes is written only if the fair is
        // still among the events.
        const JsonReqGetEventRanking message(kFair, true, -1, 1);
        ShowRanking(name, "around at the fair", message);
        std::string prizes;
        for (const auto& row : Ask<JsonResChunkGetEventRanking>(name, message).getRankIncentive)
            prizes += fmt::format(" {}", row->range_name);
        using Events = Command<"getEventQuest", "Events/getEventQuest">;
        const auto events = Ask<JsonResChunkQuestBack>(name, Events()).getEventQuest;
        for (const auto& event : events->events)
            if (event->event_id == kFair)
                Write("{} sees the fair of {} to {}, open until {}, with prizes for{}", name,
                      event->start_date.Text("MM/dd HH:mm"), event->end_date.Text("MM/dd HH:mm"),
                      event->result_date.Text("MM/dd HH:mm"), prizes);
    }
    void ShowHelpers(const std::string& name) {
        std::string all;
        for (const auto& each :
             Ask<JsonResGetHelperList>(name, JsonReqGetHelperList(100, 0, {}, false, {}, {})).getHelperList)
            all += fmt::format(", {}{} {}", each->nickname,
                               each->is_friend ? " (friend)"
                               : each->is_team ? " (team)"
                                               : "",
                               each->call_limit);
        Write("{} may take along{}", name, all);
    }
    // In one request, whatever is answered.
    void AskAll(const std::string& name, const std::vector<JsonReqBase>& messages) {
        // Messages of one kind have the same key, and in one request they would collide. The
        // number of chunks so far is added to it, so the first gets 0 behind its key, the next 1,
        // and so on.
        JsonReqBase all;
        for (const JsonReqBase& each : messages)
            for (const auto& [key, chunk] : each.chunks) all.Add(fmt::format("{}{}", key, all.chunks.Count()), *chunk);
        Send(name, net->CreateGameRequest(all));
        EXPECT_TRUE(net->IsSuccess()) << net->ErrorText();
    }
    // Floor by floor.
    void ClimbFloors(const std::string& name, int from, int to) {
        using Fight = Command<"battleResult", "Battles/battleResult", Arg<"setting_data">>;
        // All floors go in one request and take one second together. The stage is 2001 * 10000 +
        // 100 + floor, so floor 51 is 20010151. Where the player stands is asked afterwards, since
        // a floor may have counted for nothing.
        std::vector<JsonReqBase> fights;
        for (int floor = from; floor <= to; ++floor)
            fights.push_back(Fight(fmt::format(R"({{"m_Seed":{},"m_QuestStageID":{},"m_QuestResult":2}})", ++m_Battles,
                                               kFloors * 10000 + 100 + floor)));
        AskAll(name, fights);
        const auto now = Ask<JsonResGetRefineEventData>(name, JsonReqGetRefineEventData(kFloors)).getEventData;
        Write("{} wins the floors from {} to {}, and stands on {}", name, from, to, now->point);
    }

    void Climb(const std::string& name, int score, int turns) {
        Do(name, fmt::format("climbs the endless tower to {} in {} turns", score, turns),
           JsonReqRegistScoreRanking("tower_1", score, 3, turns, {}));
    }
    List<Ptr<EntityMatchUser>> Opponents(const std::string& name) {
        const auto told = Ask<JsonResChunkGetMatchData>(name, JsonReqBaseGetMatchData()).matchData;
        std::string all;
        for (const auto& each : told->phase_match_user)
            all += fmt::format(", {} {}{}", each->nickname, each->score, each->status ? " (beaten)" : "");
        Write("{} has {} matches left{}", name, told->last_battle_count, all);
        return told->phase_match_user;
    }
    void StartMatch(const std::string& name, const EntityMatchUser& opponent) {
        Do(name, "sets out against " + opponent.nickname, JsonReqBaseMatchBattleStart(opponent));
    }
    void EndMatch(const std::string& name, const EntityMatchUser& opponent, int score) {
        const auto told = Ask<JsonResChunkMatchBattleEnd>(name, JsonReqBaseMatchBattleEnd(opponent, score)).battleEnd;
        Write("{} reaches {} against {}{}", name, score, opponent.nickname,
              Answered(told ? fmt::format("{} points", told->diff_point) : ""));
    }

    void History(const std::string& name) {
        const auto list = Ask<JsonResGetBigBossHistoryList>(name, JsonReqGetBigBossHistoryList()).getHistoryList;
        // Returns here because the line below reads the first and last entry, which an empty list
        // does not have.
        if (list.empty()) return Write("{} has no great shadows behind", name);
        const auto beaten = std::ranges::count_if(list, [](const auto& each) { return each->IsBeaten(); });
        Write("{} reads of {} great shadows, {} of them beaten, from {} down to {}", name, list.size(), beaten,
              list.front()->end_date.Text("HH:mm"), list.back()->end_date.Text("HH:mm"));
    }
    void Calls(const std::string& name) {
        const auto told = Ask<JsonResGetBigBossRescueList>(name, JsonReqGetBigBossRescueList()).getRescueList;
        std::string all;
        for (const auto& each : told->battle_list)
            all += fmt::format(", {}'s{}", each->owner_name, each->is_entry ? " (is there)" : "");
        Write("{} is in {} of {} battles, and sees{}", name, told->entry_count, told->rescue_entry_max, all);
    }
    // After a battle.
    Shadow Appear(const std::string& name, int stage) {
        // MeetBoss below is called on the server directly, without a request that would set the
        // clock. The last request of this look leaves g_ClockAhead at the time of the story.
        Look(name);
        const auto met = server.Between([&] {
            Account account = *server.Players().FindByDevice(name);
            GameServer::Call call{server, account, {}, ""};
            return MeetBoss(call, stage, kFair);
        });
        if (!met) return {};
        Write("{} meets a shadow of level {} that comes unasked, with {} HP", name, met->lv, met->hp);
        return {met->battle_id, name + "'s shadow", met->hp};
    }
    void TeamResult(const std::string& name) {
        const auto told = Ask<JsonResGetTeamRankIncentive>(name, JsonReqGetTeamRankIncentive()).getTeamRankIncentive;
        std::string gifts;
        for (const auto& gift : told->incentives) gifts += ", " + Thing(gift->kind, gift->data, gift->count);
        Write("{}'s team was at place {}{}", name, told->rank, gifts);
    }

    // The word given here is the one that JsonReqMigrationInput has to repeat later, so both must
    // change together.
    std::string MakeCode(const std::string& name) {
        const std::string code =
            Ask<JsonResChunkMigrationCreate>(name, JsonReqMigrationCreate("secret")).MigrationCreateFin;
        Write("{} makes a code for other devices", name);
        return code;
    }
    void WhoIsOn(std::initializer_list<std::string> devices) {
        // Asks as the device, not as the player it is named after. The answer is the nickname of
        // whoever plays there now, or the refusal if nobody does.
        for (const std::string& device : devices) {
            Send(device, net->CreateGameRequest(Texts{}, "Games", "getUser"));
            const auto told = net->IsSuccess() ? net->ParseJSON<EntityCustomer>() : std::nullopt;
            Write("{} is played by{}", device, told ? " " + told->nickname : Answered());
        }
    }

    // ---- The evening ----

    void Look(const std::string& name) {
        using Sheets = Command<"getCheckLoginCampaign", "Games/checkLoginCampaign">;
        // The sheets are opened before the evening's questions, so whatever they give already
        // counts in the same evening's mail and numbers.
        if (const auto sheets = Ask<JsonResHome>(name, Sheets()).getCheckLoginCampaign)
            for (const std::string& sheet : sheets->available_ids)
                Ask<JsonResLoginCampaign>(name, JsonReqLoginCampaign(sheet));
        JsonReqBase all;
        // Sends back the period number heard at the last login, or 0 on the first evening.
        all.Add("login", {"Games/checkLogin", {{"old_login_step", std::to_string(m_Logins[name])}}});
        all.Add("team", JsonReqChunk("Teams/checkTeam"));
        all.Add("fair", {"Events/getMyRank", {{"event_id", std::to_string(kFair)}}});
        all.Add("nest", {"Events/getMyRank", {{"event_id", std::to_string(kNest)}}});
        all.Add("floors", {"Events/getMyRank", {{"event_id", std::to_string(kFloors)}}});
        all.Add("week", {"ScoreTerms/getMyRank", {{"type", "weekly"}}});
        all.Add("month", {"ScoreTerms/getMyRank", {{"type", "monthly"}}});
        all.Add("tower", {"ScoreRankings/getMyRank", {{"ranking_key", "tower_1"}}});
        all.Add("matches", JsonReqChunk("MatchBattles/getMatchData"));
        all.Add("purse", JsonReqChunk("EventExchanges/getPointAll"));
        all.Add("shadows", JsonReqChunk("BigBossBattles/checkRescueStatus"));
        all.Add("open", {"BigBossBattles/checkResult", {{"event_id", std::to_string(kNest)}}});
        all.Add("friends", JsonReqChunk("Friends/checkFriend"));
        all.Add("coins", JsonReqChunk("EventExchanges/getFriendCoin"));
        all.Add("count", JsonReqChunk("Incentives/checkIncentive"));
        all.Add("mail", {"Incentives/getList", {{"status", "0"}, {"limit", "999"}, {"page", "1"}, {"id_only", "0"}}});
        const auto seen = Ask<Evening>(name, all);
        // Returns before m_Seen is touched, so the next evening that is answered is compared with
        // the last one that was.
        if (!net->IsSuccess()) {
            Write("{} looks around{}", name, Answered());
            return;
        }
        if (seen.login) m_Logins[name] = seen.login->period_num;
        std::vector<std::string> news;
        const auto tell = [&](const std::string& what, const std::string& now) {
            std::string& last = m_Seen[name + " " + what];
            // On the first evening nothing is said of "-" and 0, since having nothing is no news.
            // Later every change counts, also back to 0: coins that go 0, 300, 0 are told twice,
            // at 300 and at the second 0.
            const bool is_new = last.empty() ? now != "-" && now != "0" : last != now;
            last = now;
            if (is_new) news.push_back(what + " " + now);
        };
        const auto place = [&](const std::string& what, const auto& row) {
            tell(what, row ? fmt::format("{} (place {})", row->score, row->rank) : "-");
        };
        place("fair", seen.fair);
        place("nest", seen.nest);
        place("floors", seen.floors);
        place("week", seen.week);
        place("month", seen.month);
        place("tower", seen.tower);
        const auto number = [&](const std::string& what, int now) { tell(what, std::to_string(now)); };
        // Whatever is neither the floors, the sudden shadows nor the fair is told as the nest's.
        // Points of a further event would share that name and its last value in m_Seen, and seem
        // to change every evening.
        for (const auto& each : seen.purse)
            if (each->event_id != kFloors)
                number(each->event_id == kSudden ? "sudden shadows"
                       : each->event_id == kFair ? "to spend at the fair"
                                                 : "to spend at the nest",
                       each->point);
        number("coins", seen.coins);
        if (seen.login)
            for (const auto& pass : seen.login->pass_get_incentives)
                tell("pass", fmt::format("day {} ({} left)", pass->pass_step, pass->pass_remaining));
        number("friends", seen.friends->friend_count);
        number("friends asked", seen.friends->request_count);
        number("asked by", seen.friends->friend_receive_count);
        number("points wanted by", seen.friends->gift_receive_count);
        if (const auto& team = seen.team->my_team)
            tell("team", fmt::format("{} of level {}, place {} with {}, {} of these", team->team_name, team->lv,
                                     team->ranking, team->ranking_point, team->personal_point));
        number("match points", seen.matches->point);
        number("matches left", seen.matches->last_battle_count);
        number("calls for help", seen.shadows->request_count);
        number("sudden ones to fight", seen.shadows->request_guerrilla);
        number("results to see", seen.shadows->result_count);
        tell("at the nest waits", seen.open ? seen.open->owner_name + "'s shadow" : "-");
        Write("{}: {}", name, news.empty() ? "nothing new" : fmt::format("{}", fmt::join(news, ", ")));
        // A line for each reason, on which alike gifts stand together: one that comes twice is seen.
        std::vector<std::pair<std::string, std::vector<std::pair<std::string, int>>>> mail;
        // Finds the entry for a key or adds an empty one at the end, so lines stand in the order
        // in which the gifts came. The reference holds only until the same list grows again, which
        // is why it is used at once.
        const auto under = [](auto& list, const std::string& key) -> auto& {
            const auto known = std::ranges::find(list, key, [](const auto& each) { return each.first; });
            return known != list.end() ? known->second : list.emplace_back(key, decltype(list[0].second)()).second;
        };
        // A gift may wait in the mail for many evenings, but it is told only on the first, when
        // its id is new.
        for (const auto& gift : seen.mail)
            if (m_Mail.insert(gift->_id).second) {
                const std::string thing = Thing(gift->kind, gift->data, gift->count);
                // These titles count the days, so each would make a line of its own. They are
                // gathered under one reason, and the title moves into the text of the gift.
                const bool is_daily = gift->title.find("日目") != gift->title.npos;
                is_daily ? ++under(under(mail, "for coming"), gift->title + " " + thing)
                         : ++under(under(mail, gift->title), thing);
            }
        for (const auto& [title, gifts] : mail) {
            std::string all;
            for (const auto& [gift, times] : gifts)
                all += (all.empty() ? "" : ", ") + (times > 1 ? fmt::format("{} × ", times) : "") + gift;
            // Goes to the story without Write, as the mail belongs to the line above it and has no
            // time of its own.
            m_Story += fmt::format("           mail  {}: {}\n", title, all);
        }
    }
    void EverybodyLooks() {
        for (const char* name : kPlayers) Look(name);
    }

    // The time of the story. Day and At set it, each request adds a second, and the adverts and
    // Finn's row of shadows add their waiting.
    DateTime m_Now;
    std::string m_Story;
    Dictionary<std::string, int> m_Ids, m_Logins, m_Adverts;
    // m_Seen is kept by player and subject, such as "Ann fair", and holds the last text told or
    // passed over.
    Dictionary<std::string, std::string> m_Codes, m_Seen;
    std::set<std::string> m_Mail;
    // Counters shared by all six. Win and ClimbFloors draw from the same one, so no two battles
    // get the same seed unless one is repeated on purpose.
    int m_Saves = 0, m_Battles = 0;
};

// One long run, in which each day builds on what the days before left on the server. A deed added
// or moved early on can change friends, points, places and limits in all that follows, so new
// deeds disturb least near the end.
TEST_F(SeasonTest, IsToldAsItAlwaysWas) {
    Day("2027/03/15");  // the fair's first run begins
    At(6);
    for (const char* name : kPlayers) SignUp(name);
    for (const char* name : {"Ann", "Ben", "Dan", "Eve"}) Save(name, 30);
    // One stage short of 14, so that Cleo can enter the same code before and after winning it.
    // Finn sends no save at all.
    Save("Cleo", 13);
    Invite("Ben", m_Codes["Ann"], "Ann's");
    Invite("Ben", m_Codes["Dan"], "Dan's, too");
    Invite("Cleo", m_Codes["Ann"], "Ann's");
    Save("Cleo", 14);
    Invite("Cleo", m_Codes["Ann"], "Ann's, having won stage 14");
    Invite("Ann", m_Codes["Ann"], "her own");
    Invite("Dan", "NOBODY", "nobody's");
    Invite("Dan", m_Codes["Ann"], "Ann's");
    At(7);
    Do("Ann", "asks Ben for friendship", JsonReqAddFriendRequest(Id("Ben")));
    Do("Ben", "accepts", JsonReqAddFriend(Id("Ann")));
    Do("Cleo", "asks Ann for friendship", JsonReqAddFriendRequest(Id("Ann")));
    Do("Ann", "accepts", JsonReqAddFriend(Id("Cleo")));
    Do("Eve", "asks Dan for friendship", JsonReqAddFriendRequest(Id("Dan")));
    Do("Eve", "asks Ann for friendship", JsonReqAddFriendRequest(Id("Ann")));
    Do("Ann", "refuses", JsonReqRemoveFriendReceive(Id("Eve")));
    Do("Ben", "asks Ann for points", JsonReqAddGiftRequest(Id("Ann")));
    Do("Ann", "sends them", JsonReqSendGift(Id("Ben")));
    Do("Ben", "takes them", JsonReqGetGift(Id("Ann")));
    Do("Ben", "asks Ann for more", JsonReqAddGiftRequest(Id("Ann")));
    Do("Finn", "asks Ann for points", JsonReqAddGiftRequest(Id("Ann")));
    At(8);
    // The last argument is the way in: 0 lets people ask, 1 lets them walk in. Eve tries to walk
    // in to both teams, so the story has one of each.
    Do("Ann", "founds the Lamps, who want to be asked", JsonReqCreateTeam("Lamps", "", true, 0, 0));
    Do("Dan", "founds the Owls, open to all", JsonReqCreateTeam("Owls", "", true, 0, 1));
    const std::string lamps = Ask<JsonResEntryOwnerTeam>("Ann", JsonReqEntryOwnerTeam()).entryOwnerTeam->team_id,
                      owls = Ask<JsonResEntryOwnerTeam>("Dan", JsonReqEntryOwnerTeam()).entryOwnerTeam->team_id;
    for (const char* name : {"Ben", "Cleo"}) {
        Do(name, "asks the Lamps", JsonReqRequestTeam(lamps));
        Do("Ann", fmt::format("lets {} in", name), JsonReqRequestApprovalTeam(Id(name)));
    }
    Do("Eve", "walks in to the Lamps", JsonReqEntryTeam(lamps));
    Do("Eve", "walks in to the Owls", JsonReqEntryTeam(owls));
    At(21);
    EverybodyLooks();

    Day("2027/03/16");
    // One hour before five in the morning and one after it, so the story shows on which side Ben
    // may ask again.
    for (const int hour : {4, 6}) {
        At(hour);
        Do("Ben", "asks Ann for more", JsonReqAddGiftRequest(Id("Ann")));
    }
    At(12);
    for (int stage = 0; stage < 4; ++stage) Win("Ann", kFairStage + stage, 12'000);
    Win("Ann", kFairStage + 4, 40'000, R"(,"m_IsExMode":true,"m_AgentIDs":[18])");
    Win("Ben", kFairStage, 30'000, With("Ann", true));
    Win("Cleo", kFairStage, 9'000, With("Ann", true));
    Win("Dan", kFairStage, 9'999, With("Ann", false));
    for (int i = 0; i < 3; ++i) Win("Eve", kFairStage, 5'000);
    Win("Finn", 1, 500'000);
    Win("Finn", 2120101, 1'000);  // not on this week
    // Seed 1 is the very first battle of the story, Ann's win of this stage with the same score.
    // It is told again to show whether it counts twice.
    Win("Ann", kFairStage, 12'000, "", 1);
    for (int i = 0; i < 2; ++i) Do("Ben", "takes Ann along", JsonReqUpdateHelperTime(Id("Ann"), 0));
    ShowHelpers("Ben");
    ShowHelpers("Finn");
    At(13);
    Celebrate("Ann", 100, 1);
    Celebrate("Ann", 1000, 3);
    Exchange("Ann", 2110, 1);
    Exchange("Ann", 2114, 2);
    Exchange("Eve", 2110, 1);
    Exchange("Eve", 2110, 1);
    Exchange("Ann", 1, 1, true);
    Exchange("Ann", 1, 1, true);
    At(21);
    EverybodyLooks();

    Day("2027/03/17");
    At(18);
    Shadow shadow = Find("Ann", kTogether);
    // Ben comes once before the call and once after it. Dan is no friend of Ann's and tries to
    // answer a call that was meant for friends.
    Join("Ben", shadow);
    Call("Ann", shadow, "friends");
    Join("Ben", shadow);
    Join("Dan", shadow);
    Call("Dan", shadow, "everybody");
    Strike("Ben", shadow, shadow.hp / 2);
    At(18, 15);
    Join("Cleo", shadow);  // the call is over
    Call("Ann", shadow, "everybody");
    for (const char* name : {"Cleo", "Dan", "Eve"}) Join(name, shadow);
    // Of 1000 HP, Ben's half, this quarter and Dan's tenth take 850 if all of them count. Ann's
    // blow with the full HP is then more than enough for the 150 left, so the shadow falls by her
    // hand.
    Strike("Cleo", shadow, shadow.hp / 4);
    EndBattle("Cleo", shadow, 700);
    Strike("Dan", shadow, shadow.hp / 10);
    Strike("Finn", shadow, 1);
    Strike("Ann", shadow, shadow.hp);
    Strike("Eve", shadow, shadow.hp / 3, 40);  // heard too late, of a turn that began in time
    Strike("Eve", shadow, 100, -90);
    for (const char* name : {"Ann", "Ben", "Cleo", "Dan", "Eve", "Finn"}) Result(name, shadow);
    Result("Ben", shadow);
    At(19);
    shadow = Find("Finn", kTogether + 1);
    Call("Finn", shadow, "everybody");
    for (const char* name : {"Ann", "Ben"}) Join(name, shadow);
    Strike("Ann", shadow, shadow.hp / 2);
    // An hour and a minute after the find. Ann's turn begins at 20:00:55, after the full hour,
    // while Ben's of 120 seconds begins at 19:59:00, before it.
    At(20, 1);
    Strike("Ann", shadow, 10);
    Strike("Ben", shadow, 20, 120);  // the server was away when the turn began
    Join("Cleo", shadow);
    for (const char* name : {"Finn", "Ann", "Ben"}) Result(name, shadow);
    At(21);
    EverybodyLooks();

    At(22);
    SeeAdverts("Ben");

    Day("2027/03/18");
    // Both rounds follow the one at ten in the evening. The first ends at about 4:21, before five
    // in the morning, and the second begins after it, so the story shows when the count starts
    // anew.
    for (const int hour : {3, 6}) {
        At(hour);
        SeeAdverts("Ben");
    }
    At(9);
    Climb("Ann", 5'000, 20);
    Climb("Ben", 8'000, 20);
    Climb("Cleo", 300'000'000, 1'000);
    Climb("Dan", 4'000, 20);
    Climb("Finn", 6'000, 20);
    // Lower than her 5,000 before, so her place in the evening shows which of the two counts.
    Climb("Ann", 3'000, 20);
    Win("Cleo", kEndless, 60'000'000, R"(,"m_TurnNum":1000)");
    Win("Eve", kFairStage, 60'000'000, R"(,"m_TurnNum":1000)");
    At(10);
    const auto opponents = Opponents("Ann");
    // Must stop the test if it fails, since the next line takes three elements. The references
    // there point into what this list holds, so it has to stay until the last match.
    ASSERT_EQ(opponents.size(), 3u);
    const EntityMatchUser &first = *opponents[0], &second = *opponents[1], &third = *opponents[2];
    StartMatch("Ann", first);  // lost on the way
    StartMatch("Ann", second);
    Save("Ann", 30, "battle 1", &second);
    Opponents("Ann");
    // Ends the match one point above the opponent, and then once more, to show what a second
    // report of the same match brings.
    EndMatch("Ann", second, second.score + 1);
    EndMatch("Ann", second, second.score + 1);
    Save("Ann", 30);
    StartMatch("Ann", second);
    StartMatch("Ann", first);
    Save("Ann", 30, "battle 2", &first);
    // The same score as the opponent's, the case between winning and losing.
    EndMatch("Ann", first, first.score);
    Save("Ann", 30);
    StartMatch("Ann", third);  // the program ends before the battle
    Opponents("Ann");
    for (int i = 3; i < 7; ++i) {
        StartMatch("Ann", first);
        Save("Ann", 30, fmt::format("battle {}", i), &first);
        EndMatch("Ann", first, 0);
        Save("Ann", 30);
    }
    Do("Ann", "wants other opponents", JsonReqBaseMatchUpdate());
    Opponents("Ann");
    At(21);
    EverybodyLooks();

    Day("2027/03/20");
    At(8);
    Do("Finn", "asks the Lamps", JsonReqRequestTeam(lamps));
    Do("Finn", "asks no more", JsonReqRequestCancelTeam(lamps));
    for (int i = 0; i < 4; ++i) {
        // A skipped shadow that was given is left at once, so that it does not stand in the way of
        // the next try. After a refusal there is no id and nothing to leave.
        const Shadow one = Find("Dan", kTogether, true, true);
        if (!one.id.empty()) Ask<JsonResResetBigBossBattle>("Dan", JsonReqResetBigBossBattle(one.id));
    }
    At(9, 50);
    Do("Eve", "begins at floor 50", JsonReqRefineReturnFloor(kFloors, 50));
    Do("Eve", "begins at floor 1", JsonReqRefineReturnFloor(kFloors, 1));
    ClimbFloors("Eve", 1, 51);
    // Floor 52 is left out on purpose, so the line shows where Eve stands after a gap.
    ClimbFloors("Eve", 53, 54);
    Do("Dan", "begins at floor 1", JsonReqRefineReturnFloor(kFloors, 1));
    ClimbFloors("Dan", 1, 50);
    At(10);
    for (int i = 0; i < 52; ++i) {
        const Shadow one = Find("Finn", kTogether + i % 3, false);
        // i % 13 is 0 for 0, 13, 26 and 39, so four of the 52 get half their HP and are left, and
        // the other 48 fall.
        const int dmg = i % 13 == 0 ? one.hp / 2 : one.hp;
        std::vector<JsonReqBase> deeds{SendBigBossDmg(one.id, {{.dmg = dmg, .ticks = m_Now.ticks}}, 1)};
        if (dmg < one.hp) deeds.push_back(JsonReqResetBigBossBattle(one.id));
        // The result comes after the blow or the leaving, because only then is the battle over,
        // and the completion follows what it completes.
        deeds.insert(deeds.end(), {JsonReqGetBigBossResult(one.id), JsonReqBigBossResultComplete(one.id)});
        AskAll("Finn", deeds);
        // Keeps the ends a minute apart, so the history has different times. With its two requests
        // a round takes 62 seconds, and the 52 end at about 10:53, well before the next At.
        m_Now = m_Now.AddSeconds(60);
    }
    Write("Finn has met 52 great shadows, and leaves every thirteenth");
    History("Finn");
    At(12);
    std::map<std::string, Shadow> all;
    for (const char* name : kPlayers) {
        all[name] = Find(name, kNestStage);
        Call(name, all[name], "everybody");
    }
    // Eve tries all six, her own among them, and comes to Finn's again once Ann's has fallen. A
    // limit on how many battles one may be in shows itself between the two.
    for (const char* name : kPlayers) Join("Eve", all[name]);
    Strike("Eve", all["Ann"], all["Ann"].hp);
    Join("Eve", all["Finn"]);
    Strike("Eve", all["Ben"], all["Ben"].hp / 3);
    Strike("Ben", all["Ben"], all["Ben"].hp);
    Do("Cleo", "leaves her own", JsonReqResetBigBossBattle(all["Cleo"].id));
    Do("Eve", "leaves Dan's", JsonReqResetBigBossBattle(all["Dan"].id));
    Calls("Eve");
    Calls("Finn");
    for (const char* name : {"Ann", "Ben", "Cleo", "Dan"}) Result("Eve", all[name]);
    Result("Ann", all["Ann"]);
    At(21);
    EverybodyLooks();

    ShowRanking("Ben", "of the week", JsonReqGetWeeklyRanking(false, 1, 3));

    Day("2027/03/22");  // the fair ends at five
    At(3);
    Look("Ann");
    // Half an hour after the end Ben wins a stage, and the same again an hour later, with Ann
    // looking in between. The story thus shows whether either win still counts.
    At(5, 30);
    Win("Ben", kFairStage + 1, 10'000);
    Look("Ann");
    At(6, 30);
    Win("Ben", kFairStage + 1, 10'000);
    EverybodyLooks();
    Exchange("Ann", 2110, 1);
    // Floor 100 lies beyond what Eve has won, floor 50 within it.
    for (const int floor : {100, 50})
        Do("Eve", fmt::format("begins at floor {}", floor), JsonReqRefineReturnFloor(kFloors, floor));
    ClimbFloors("Eve", 50, 52);
    Do("Dan", "begins at floor 50", JsonReqRefineReturnFloor(kFloors, 50));
    TakeMail("Ann");

    Day("2027/03/25");
    At(12);
    ShowFair("Ann");
    Exchange("Ann", 2110, 1);

    Day("2027/03/27");  // and its results are gone
    At(12);
    Exchange("Ann", 2110, 1);
    EverybodyLooks();

    Day("2027/03/30");  // its second run
    At(11);
    for (int i = 0; i < 9; ++i) Win("Cleo", kFairStage + 4, 1'000, R"(,"m_IsEx2Mode":true,"m_AgentIDs":[18])");
    // Eleven in one go, then ten, then one more: both ways of going past ten.
    for (const int count : {11, 10, 1}) Exchange("Cleo", 2114, count);
    ShowGoods("Cleo", 0);
    At(12);
    Do("Finn", "asks the Lamps", JsonReqRequestTeam(lamps));
    // Finn asks once before this and once after, so the story shows what the setting changes for
    // someone outside.
    Do("Ann", "looks for members again", JsonReqUpdateTeamSetting("", true, 0, 0));
    Do("Finn", "asks the Lamps", JsonReqRequestTeam(lamps));
    Do("Ann", "lets Finn in, too late for this month", JsonReqRequestApprovalTeam(Id("Finn")));
    Win("Ann", kFairStage, 10'000);
    for (int stage = 0; stage < 3; ++stage) Win("Dan", kFairStage + stage, 20'000);
    Win("Ben", kFairStage + 1, 15'000);
    shadow = Appear("Ann", kTeams);
    Join("Ann", shadow);
    // Shadow keeps the HP it was met with, so the blows below are still fractions of that number,
    // whatever HP level 300 has.
    Do("Ann", "chooses level 300", JsonReqSetLevelAgentRapture(shadow.id, 300));
    Call("Ann", shadow, "the team");
    // Dan leads the Owls and tries to answer a call that goes to the Lamps.
    Join("Dan", shadow);
    EndBattle("Ann", shadow, 0);
    Look("Cleo");
    At(12, 40);
    Join("Ben", shadow);
    Strike("Ben", shadow, shadow.hp / 3);
    Call("Ann", shadow, "the team");
    Strike("Ann", shadow, shadow.hp);
    for (const char* name : {"Ann", "Ben", "Cleo"}) Result(name, shadow);
    // Asks for the same goods after looking at each step, so the two answers can be compared.
    for (const int step : {0, 1}) {
        ShowGoods("Ann", step);
        Exchange("Ann", 22, 1);
    }
    At(21);
    EverybodyLooks();

    Day("2027/03/31");
    At(23, 50);
    Win("Eve", 1, 100'000);
    Look("Eve");
    Day("2027/04/01");
    // Together with 23:50 the evening before, these lie on both sides of midnight and of five in
    // the morning. The same wins are repeated at each, so the story shows at which of the two the
    // month changes.
    for (const auto& [hour, minute] : {std::pair(0, 10), {4, 50}, {5, 10}}) {
        At(hour, minute);
        Win("Eve", 1, 100'000);
        Win("Ben", 1, 1'000);
        Look("Eve");
        Look("Ben");
    }
    At(6);
    EverybodyLooks();
    for (const char* name : kPlayers) TeamResult(name);
    ShowRanking("Ann", "of the month", JsonReqGetMonthlyRanking(false, 1, 100));
    ShowFair("Ben");

    At(12);
    // An outsider looks before and after the leader goes, which shows who leads next and what
    // becomes of Ann's points.
    ShowTeam("Dan", lamps);
    Do("Ann", "leaves the Lamps", JsonReqOptoutTeam());
    ShowTeam("Dan", lamps);
    TakeMail("Ann");

    Day("2027/04/03");
    At(10);
    Do("Dan", "looks for members again", JsonReqUpdateTeamSetting("", true, 0, 1));
    // Ann left shortly after 12:00 on 1 April. At 11:00 that is 47 hours ago, at 13:00 it is 49,
    // so the tries lie on both sides of two days.
    for (const int hour : {11, 13}) {  // two days later
        At(hour);
        Do("Ann", "walks in to the Owls", JsonReqEntryTeam(owls));
    }
    const std::string ann = MakeCode("Ann"), finn = MakeCode("Finn");
    // They take turns on Finn's, and each comes back at last.
    for (const auto& [device, code, whose] : {std::tuple("Finn's computer", ann, "Ann's"),
                                              {"Finn's computer", finn, "Finn's"},
                                              {"Finn's computer", ann, "Ann's"},
                                              {"Ann's computer", ann, "Ann's"},
                                              {"Finn's computer", finn, "Finn's"},
                                              {"Ann's computer", ann, "Ann's"}}) {
        // Sent from the device, whoever plays there. Both devices are asked after each change, as
        // taking an account on one can also change who is on the other.
        Do(device, fmt::format("takes the code that is {}", whose), JsonReqMigrationInput(code, "secret"));
        WhoIsOn({"Ann's computer", "Finn's computer"});
    }
    At(21);
    EverybodyLooks();

    Day("2027/04/17");  // two weeks later all is over
    At(12);
    Do("Eve", "begins at floor 50, after a run without a climb", JsonReqRefineReturnFloor(kFloors, 50));
    EverybodyLooks();

    Day("2027/05/02");  // and whoever comes back once more begins anew
    At(12);
    EverybodyLooks();
    // The only place where the story is judged. If the opponents were not three, the assertion
    // above has already ended the test and this comparison does not happen.
    ExpectAccepted("tests/server/season.txt", m_Story);
}

}  // namespace
}  // namespace zel
