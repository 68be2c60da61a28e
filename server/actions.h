// What the files of actions share. Each gives a table; FindAction looks through all of them.
#pragma once

#include <random>
#include <set>
#include <unordered_map>

#include "engine/base/text.h"
#include "game_server.h"
#include "net/messages/request.h"
#include "net/records/people.h"

namespace zel {

struct BattleOrder;
struct EntityCampaign;
struct EntityIncentive;
struct EntityPassIncentive;
struct EntityPremiumPass;
struct EntityScoreResult;
struct UserQuestUnlockData;

using Call = GameServer::Call;
using ActionTable = std::unordered_map<std::string_view, GameServer::Action>;  // by path, in small letters
const ActionTable& BattleActions();
const ActionTable& EventActions();
const ActionTable& BossActions();
const ActionTable& MatchActions();
const ActionTable& PeopleActions();
const ActionTable& TeamActions();
const ActionTable& ShopActions();
const ActionTable& ExchangeActions();
const ActionTable& DailyActions();

inline DateTime Now() { return DateTime::LocalNow(); }
inline DateTime GameDay(DateTime time) { return time.AddSeconds(-5 * 3600).Date(); }  // from five in the morning
inline DateTime Week(DateTime time) { return time.Date().AddDays(-(time.Weekday() + 6) % 7); }  // from Monday
inline DateTime Month(DateTime time) { return time.Date().AddDays(1 - time.Split().day); }

bool IsOn(const EntityCampaign& campaign);  // by the calendar; what runs from a player's start is the game's business

inline std::string Text(const std::string& text) { return ToJson(text); }
inline std::string Ok(Call&) { return Text("OK"); }
inline std::string Null(Call&) { return "null"; }
template <class Answer>
std::string Empty(Call&) {
    return ToJson(Answer());
}
// For what is kept as it came; whole requests may be longer.
inline void CheckLength(const Call& call, std::size_t longest = 10'000) {
    if (call.json.size() > longest) throw Rejection{"BADCONDITION", "文章が長すぎます"};
}
std::string RandomCode(int length);
std::mt19937& Dice();
inline int Roll(int from, int to) { return std::uniform_int_distribution(from, to)(Dice()); }  // the last one, too

// Other players. Everyone is there to be looked at:  for (const Account& other : Everyone(call)) …
People Everyone(Call& call);
Ptr<const Account> Look(Call& call, int user_id);  // null: there is none
// Whoever changes one finds it and stores it, or does both at once; the caller's own account is kept by itself.
std::optional<Account> Find(Call& call, int user_id);
void Change(Call& call, int user_id, const std::function<void(Account&)>& change);
// An agent that a player shows, the leader when nobody is lent; null for a player without any.
Ptr<EntityOnlineAgentStatus> Shown(Call& call, const Account& owner, int idx);
// What a look at all players needs of such an agent; an id of 0: there is none.
struct Glimpse {
    int id = 0, type = 0, power = 0;
};
Glimpse GlimpseOf(const Account& owner, int idx);
bool IsAgent(int id);  // of this game
// What a game tells of a player's agent. Others meet it, and the server reckons with it: no number is higher than
// anybody can get it.
Texts AgentTold(const std::string& json);
void MoveIn(Call& call);  // those who are always there, as far as they aren't yet
void LeaveTeam(Call& call);
void LeaveFriends(Call& call);                                    // for whoever is deleted
Ptr<const EntityTeam> TeamOf(Call& call, const Account& player);  // as it stands for everybody; null: none
bool IsFairOver(Call& call, const std::string& code);             // by the code of its points
bool HasGems(const Call& call);                                   // that wait to be taken
int TeamHelperCalls(Call& call);  // a day, that the own team's level adds for its members
// What a battle's points bring to the player's team, and to the player.
struct TeamCount {
    int personal = 0, team = 0, next_mark = 0;  // of this month; 0: no further mark
    List<Ptr<EntityIncentive>> earned;          // posted already
};
TeamCount CountForTeam(Call& call, int points);
// A part in the fall of a big boss counts like a battle's score. Its marks are posted already.
Ptr<EntityScoreResult> CountBossScore(Call& call, int score);
// If the battle of which the player's record tells is a match, it takes one of the day's.
void CountMatch(Account& account, const BattleOrder& battle);
std::optional<UserQuestUnlockData> QuestsOf(Call& call);  // as the player's last save has them
bool HasWonStory(Call& call, int stage_id);
std::set<int> AgentsOf(Call& call);  // who are with the player, in the last save, or wait in the mail box
inline bool HasAgent(Call& call, int agent_id) { return AgentsOf(call).contains(agent_id); }
int PowerOf(Call& call);  // of the player's strongest agent, in the last save; 0: unknown

// Whoever borrows an agent earns coins, and so does its owner; less from strangers.
int PayForHelper(Call& call, int user_id);
void LendToResident(Call& call);  // the player's agent, for a day
// Tickets for a vote, while they are given out: some for logging in, and others for stages that are won.
struct VoteTickets {
    int now = 0, left = 0, most = 0, stages = 0;  // for this stage, today, and stages up to the next
};
int TicketsForLogin(const Call& call);
VoteTickets CountVoteStage(Call& call, bool is_won);
std::string VoteResultFile(const EntityCampaign& vote);                                // empty until it is over
std::optional<std::string> DrawVoteResult(GameServer& server, std::string_view path);  // nothing: it is another picture
void EarnCoins(Account& owner, int coins, bool is_friend, bool is_team);  // home and the exchange tell of it
constexpr int kMostFriends = 30;
// Those who are always there have time for everybody.
inline bool HasRoomForFriends(const Account& player) {
    return player.is_resident || player.friends.Count() < kMostFriends;
}
template <class Answer>
void CountFriends(const Call& call, Answer& answer) {
    answer.friend_num = call.account.friends.Count();
    answer.friend_max = kMostFriends;
    answer.is_friend_max = answer.friend_num >= kMostFriends;
}
// What is told of the agent's owner after a battle with it.
template <class Answer>
void AddHelper(Call& call, int user_id, Answer& answer) {
    const Ptr<const Account> owner = Look(call, user_id);
    if (!owner || user_id == call.account.user_id) return;
    const auto first = Shown(call, *owner, 0), second = Shown(call, *owner, 1);
    answer.friend_get_coin = PayForHelper(call, user_id);
    CountFriends(call, answer);
    answer.is_helper_friend_max = !HasRoomForFriends(*owner);
    answer.valid_request_friend = !answer.is_friend_max && !answer.is_helper_friend_max &&
                                  !call.account.friends.Contains(user_id) && !call.account.requests.Contains(user_id);
    answer.helper_agent_id = first ? static_cast<int>(first->id) : 0;
    answer.helper_agent_id_2 = second ? static_cast<int>(second->id) : 0;
    answer.friend_good_num = owner->goods;
}

// Adverts may be seen a few times a day, with pauses.
constexpr int kAdvertsADay = 5;
constexpr double kAdvertPause = 600;
AdvertCount TodaysAdverts(const Account& account, const std::string& kind);
template <class Answer>
void TellAdverts(const Account& account, Answer& answer) {
    const AdvertCount count = TodaysAdverts(account, "");
    answer.is_reward_today_max = count.of_day >= kAdvertsADay;
    answer.next_reward_time = count.last.AddSeconds(kAdvertPause);
    answer.is_reward_last_progress = !answer.is_reward_today_max && Now() < answer.next_reward_time;
    answer.today_reward_count = std::max(kAdvertsADay - count.of_day, 0);  // that are left
    answer.reward_period_num = count.number;
}
template <class Answer>
void TellGachaAdverts(const Account& account, Answer& answer) {
    const AdvertCount count = TodaysAdverts(account, "gacha");
    answer.is_reward_gacha_today_max = count.of_day >= kAdvertsADay;
    answer.next_reward_gacha_time = GameDay(Now()).AddDays(1).AddSeconds(5 * 3600);
    answer.today_reward_gacha_count = std::max(kAdvertsADay - count.of_day, 0);  // that are left
    answer.today_reward_gacha_max = kAdvertsADay;
    answer.reward_gacha_period_num = count.number;
}

// Null: none today. One that is over is told as long as its player may not have heard of it.
Ptr<EntityPremiumPass> PassOf(const Call& call, bool is_over_too = false);
// Posts what those of its days bring that haven't brought it yet, and gives what is to be told of it.
Ptr<EntityPassIncentive> PayPass(Call& call);
bool HasFreeGacha(const Account& account);  // the one for everybody, once a day

// Records that came as texts.
template <class Record>
Record FromTexts(const Texts& texts) {
    JsonWriter out;
    out.BeginObject();
    for (const auto& [key, value] : texts) {
        out.Key(key);
        if (const std::optional<std::int64_t> number = ParseNumber<std::int64_t>(value))
            out.Integer(*number);
        else
            out.Text(value);
    }
    out.EndObject();
    Record record;
    ReadJson(out.Take(), record, Reading::Lenient);
    return record;
}

// From rank `min` to `max`, or, with "my_range", that far from the player's own.
template <class Row>
List<Ptr<Row>> Range(const Call& call, const List<Ptr<Row>>& rows, int own) {
    std::int64_t from = call.Number("min"), to = call.Number("max");
    if (call.Get("my_range") == "1" || call.Get("my_range") == "True") {
        from += own;
        to += own;
    }
    List<Ptr<Row>> range;
    for (const Ptr<Row>& row : rows)
        if (row->rank >= from && row->rank <= to) range.push_back(row);
    return range;
}

}  // namespace zel
