// Friends, their gifts, the agents that players lend each other, and good marks.
#include <cmath>
#include <unordered_set>

#include "actions.h"
#include "data/defs/tables/agents.h"
#include "engine/base/text.h"
#include "engine/net/hash.h"
#include "net/messages/friends.h"
#include "net/messages/request.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

// Nobody owns it there: it lives as long as the request.
static Ptr<const Account> OwnOf(const Call& call) {
    // The aliasing constructor with an empty first argument makes a pointer without a control
    // block: copies count nothing and dropping the last one deletes nothing. So it must not be
    // kept beyond the Call.
    return std::shared_ptr<const Account>(std::shared_ptr<void>(), &call.account);
}
// The entry that the store holds for the caller gives way to the live account, so loops over the
// result see what this request has already changed.
People Everyone(Call& call) {
    std::vector<Ptr<const Account>> all = call.server.Players().All();
    for (Ptr<const Account>& account : all)
        if (account->user_id == call.account.user_id) account = OwnOf(call);
    return LooksAt(std::move(all));
}
// For reading alone: the caller's own number gives the live account, another gives what the store
// holds. Users of it test for null before they read.
Ptr<const Account> Look(Call& call, int user_id) {
    return user_id == call.account.user_id ? OwnOf(call) : call.server.Players().Look(user_id);
}
// Gives a copy, even of the caller's own account. Changes to it reach nobody until the copy is
// handed to Store.
std::optional<Account> Find(Call& call, int user_id) {
    return user_id == call.account.user_id ? call.account : call.server.Players().FindByNumber(user_id);
}
// The caller's account is changed in place, because a changed copy of it would be lost. Any other
// player is loaded, changed and stored again, and a number that nobody has does nothing.
void Change(Call& call, int user_id, const std::function<void(Account&)>& change) {
    if (user_id == call.account.user_id) return change(call.account);
    std::optional<Account> player = Find(call, user_id);
    if (!player) return;
    change(*player);
    call.server.Players().Store(*player);
}

static const agent_master_tblRow* RowOf(int agent) {
    // Loaded at the first call and kept, so pointers to its rows stay valid. A table that came
    // back empty-handed is kept as well, and then no number counts as an agent.
    static const auto kAgents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl");
    if (!kAgents) return nullptr;
    const auto row = std::ranges::find(kAgents->param, agent, &agent_master_tblRow::_id);
    return row == kAgents->param.end() ? nullptr : &*row;
}
bool IsAgent(int id) { return RowOf(id) != nullptr; }

Texts AgentTold(const std::string& json) {
    // Also of arms: "gun0_lv". The screws are "add_hp" and the like.
    constexpr std::pair<std::string_view, int> kMost[] = {{"lv", 90}, {"grow", 5}, {"add_", 400}};
    Texts told;
    ReadJson(json, told);
    // A name matches by its end, or by its start if the part ends with an underscore. So "gun0_lv"
    // told as 250 becomes 90 and "add_hp" told as 999 becomes 400. Names that match nothing keep
    // their value, which is why the callers still check the id with IsAgent.
    for (auto& [name, value] : told)
        for (const auto& [part, most] : kMost)
            if (name.ends_with(part) || (part.ends_with('_') && name.starts_with(part)))
                value = std::to_string(std::clamp(LeadingNumber(value), 0, most));
    return told;
}

// Two players without a team both have an empty team_id, and must not count as mates for that.
static bool IsInTeamOf(const Account& one, const Account& other) {
    return !one.team_id.empty() && one.team_id == other.team_id;
}

// How often friends and members of the team still come along today.
static int CallsLeft(const Account& caller, const Account& owner, int more_for_team) {
    constexpr int kUsual = 3;
    // Counts of an earlier day are left where they are until CountHelp clears them, so here they
    // have to be ignored by their day. A team mate with 2 more calls who was taken along 4 times
    // today has 3 + 2 - 4 = 1 left.
    const bool is_today = GameDay(caller.calls_day) == GameDay(Now());
    const int most = kUsual + (IsInTeamOf(caller, owner) ? more_for_team : 0);
    return std::max(most - (is_today ? caller.calls.Get(owner.user_id) : 0), 0);
}
// Gives null when the slot holds nothing. Slot 0 falls back on the owner's own agent, which is of
// another type and therefore passes through JSON, field by field. GlimpseOf has to choose in the
// same way, since GetHelpers picks with the one and shows with the other.
Ptr<EntityOnlineAgentStatus> Shown(Call& call, const Account& owner, int idx) {
    // Without the max a negative idx would turn into a huge index.
    const auto at = static_cast<std::size_t>(std::max(idx, 0));
    Ptr<EntityOnlineAgentStatus> agent;
    // A copy is made because the fields below are filled in for whoever looks, and must not end up
    // in the owner's stored helper.
    if (at < owner.helpers.size() && owner.helpers[at])
        agent = Make<EntityOnlineAgentStatus>(*owner.helpers[at]);
    else if (owner.agent && idx == 0)
        ReadJson(ToJson(*owner.agent), *(agent = Make<EntityOnlineAgentStatus>()));
    if (!agent) return agent;
    agent->user_id = owner.user_id;
    agent->nickname = owner.nickname;
    agent->helper_idx = idx;
    agent->is_friend = call.account.friends.Contains(owner.user_id);
    agent->is_team = IsInTeamOf(owner, call.account);
    // Without a team the field stays null.
    if (const auto team = TeamOf(call, owner)) {
        agent->team = Make<EntityOtherAgentTeam>();
        agent->team->team_id = team->team_id;
        agent->team->team_name = team->team_name;
        agent->team->team_rank = team->team_rank;
    }
    return agent;
}

// The same choice as in Shown, but without a copy or JSON, so that it is cheap enough for loops
// over all players. An id of 0 means that the slot is empty, and the owner's own agent counts as
// type 0.
Glimpse GlimpseOf(const Account& owner, int idx) {
    const auto at = static_cast<std::size_t>(std::max(idx, 0));
    if (at < owner.helpers.size() && owner.helpers[at]) {
        const EntityOnlineAgentStatus& agent = *owner.helpers[at];
        return {static_cast<int>(agent.id), static_cast<int>(agent.type), agent.power};
    }
    return owner.agent && idx == 0 ? Glimpse{static_cast<int>(owner.agent->id), 0, owner.agent->power} : Glimpse();
}

// Being both friend and team mate doesn't add up: it is 10 as for either, and 5 for strangers.
static int CoinsFrom(bool is_friend, bool is_team) { return is_friend || is_team ? 10 : 5; }

// Both sides get the same sum. The caller's coins change in place, while the owner is a copy and
// has to be stored. Nothing is paid for an unknown owner or for one's own agent.
int PayForHelper(Call& call, int user_id) {
    std::optional<Account> owner = Find(call, user_id);
    if (!owner || user_id == call.account.user_id) return 0;
    const bool is_friend = call.account.friends.Contains(user_id), is_team = IsInTeamOf(*owner, call.account);
    const int coins = CoinsFrom(is_friend, is_team);
    call.account.friend_coins = Sum(call.account.friend_coins, coins);
    EarnCoins(*owner, coins, is_friend, is_team);
    call.server.Players().Store(*owner);
    return coins;
}

// Nobody lends in vain: one of those who are always there takes the agent along, a friend or team mate if there is one.
void LendToResident(Call& call) {
    Account& me = call.account;
    if (GlimpseOf(me, 0).id == 0 && GlimpseOf(me, 1).id == 0) return;
    bool is_anybody = false, is_friend = false, is_team = false;
    // The three flags gather what holds for any resident, so the player is paid a single time
    // however many there are. One friend among ten residents is enough for the 10 coins.
    for (const Account& other : Everyone(call)) {
        if (!other.is_resident) continue;
        is_anybody = true;
        is_friend |= me.friends.Contains(other.user_id);
        is_team |= IsInTeamOf(other, me);
    }
    if (is_anybody) EarnCoins(me, CoinsFrom(is_friend, is_team), is_friend, is_team);
}

namespace {

constexpr int kMostRequests = 30;

// Where a player keeps others.
std::array<List<int>*, 5> ListsOf(Account& player) {
    // The pointers lead into the account that was passed, which must outlive them. RemoveFriend,
    // CheckFriend and LeaveFriends clean up through this array, so a new list of user numbers
    // belongs here too. The refused ones are left out on purpose: RemoveFriend adds to them while
    // it empties these.
    return {&player.friends, &player.new_friends, &player.requests, &player.gifts, &player.gift_asked};
}

std::string SinceText(DateTime time) {
    // Whole hours are cut off before they are printed, since the format alone would round 23.6 up
    // to 24. 1.5 hours read as 1 hour, 50 hours as 2 days, and a time in the future as less than
    // one hour.
    const double hours = Now().SecondsSince(time) / 3600;
    if (hours < 1) return "1時間以内";
    return hours < 24 ? fmt::format("{:.0f}時間前", std::floor(hours))
                      : fmt::format("{:.0f}日前", std::floor(hours / 24));
}

// The other player as the caller sees them: the flags come from the caller's lists, the rest from
// the other account.
Ptr<EntityFriend> Describe(Call& call, const Account& other) {
    const Account& me = call.account;
    const int id = other.user_id;
    const auto entry = Make<EntityFriend>();
    entry->user_id = id;
    entry->name = other.nickname;
    entry->agent_id = GlimpseOf(other, 0).id;
    entry->agent_id_2 = GlimpseOf(other, 1).id;
    entry->power = GlimpseOf(other, 0).power;
    entry->is_new = me.new_friends.Contains(id);
    entry->is_requested = me.requests.Contains(id);
    entry->is_gift_requested = me.gift_asked.Contains(id);
    entry->is_gift_received = me.gifts.Contains(id);
    // Only after a gift from this player was taken today is one of the two flags set. With 2 hours
    // to go until the next it is is_gift_wait, with 4 hours it is is_gift_today_over, and never
    // both.
    if (GameDay(me.gift_taken.Get(id)) == GameDay(Now())) {
        constexpr double kSoon = 3 * 3600;  // then it is told how long it is
        entry->gift_next_date = GameDay(Now()).AddDays(1).AddSeconds(5 * 3600);
        entry->is_gift_wait = entry->gift_next_date.SecondsSince(Now()) < kSoon;
        entry->is_gift_today_over = !entry->is_gift_wait;
    }
    entry->good_count = other.goods;
    // Residents count as seen just now, whatever their account says.
    entry->last_login = SinceText(other.is_resident ? Now() : other.last_seen);
    return entry;
}

// Everybody else of whom it is true.
template <class Test>
std::string Those(Call& call, const Test& wanted) {
    // The test runs over the existing accounts and not over the caller's list, so numbers in a
    // list whose account is gone simply don't show up.
    List<Ptr<EntityFriend>> list;
    for (const Account& other : Everyone(call))
        if (other.user_id != call.account.user_id && wanted(other)) list.push_back(Describe(call, other));
    return ToJson(list);
}

std::string GetFriends(Call& call) {
    std::string list = Those(call, [&](const Account& other) { return call.account.friends.Contains(other.user_id); });
    // Cleared after the list is made, because Describe takes is_new from it. So a friend is marked
    // as new until the list has been fetched once.
    call.account.new_friends.clear();
    return list;
}
// A request is kept with the one who asks, not with the one who is asked. What the caller has
// received is therefore found by looking through everybody's requests.
std::string GetReceived(Call& call) {
    return Those(call, [&](const Account& other) { return other.requests.Contains(call.account.user_id); });
}
std::string GetRequests(Call& call) {
    return Those(call, [&](const Account& other) { return call.account.requests.Contains(other.user_id); });
}
// Wishes for gifts are kept with the one who wishes as well, so these are found in the others'
// lists.
std::string GetGiftWishes(Call& call) {
    return Those(call, [&](const Account& other) { return other.gift_asked.Contains(call.account.user_id); });
}
std::string SearchUser(Call& call) {
    const std::optional<Account> found = call.server.Players().FindByOnlineId(call.Get("online_id"));
    return found ? ToJson(Describe(call, *found)) : "null";
}

// Stands for what an agent wears; the game makes the same of its own.
std::string SerialOf(const EntityOnlineAgentStatus& agent) {
    // Numbers are joined in the order gun, armor, tank, accessory with an underscore between them:
    // 5 and 7 for guns and 9 for armor begin "5_7_9". Another order or separator would no longer
    // match what the game makes.
    std::string text;
    for (const auto& ids : {agent.GetGunId(), agent.GetArmorId(), agent.GetTankId(), agent.GetAccId()})
        for (const int id : ids) text += (text.empty() ? "" : "_") + std::to_string(id);
    return Base64(text);
}

// Once a day those who are always there want something of the player, as others would: one of them friendship, and
// friends among them points.
void Visit(Call& call) {
    Account& me = call.account;
    if (!me.is_tutorial_fin || GameDay(me.visited) == GameDay(Now())) return;
    // Set before the loop, so a day on which an older wish still waits counts as visited too, and
    // nothing new comes until the next game day.
    me.visited = Now();
    std::vector<int> friends, strangers;
    for (const Account& other : Everyone(call)) {
        if (!other.is_resident) continue;
        if (other.requests.Contains(me.user_id) || other.gift_asked.Contains(me.user_id)) return;  // one still waits
        // Of those who aren't friends, the ones that the player has turned down or removed stay
        // out. RemoveFriend and RemoveReceived note them in refused.
        if (me.friends.Contains(other.user_id))
            friends.push_back(other.user_id);
        else if (!me.refused.Contains(other.user_id))
            strangers.push_back(other.user_id);
    }
    std::ranges::shuffle(friends, Dice());
    std::ranges::shuffle(strangers, Dice());
    constexpr std::size_t kWishes = 2;
    friends.resize(std::min(friends.size(), kWishes));
    // HasRoomForFriends counts as 0 or 1 here: at most one stranger asks, and none when the friend
    // list is full.
    strangers.resize(std::min<std::size_t>(strangers.size(), HasRoomForFriends(me)));
    // Residents' wishes are written to their own accounts, just as if a player had asked, so
    // GetReceived and GetGiftWishes find them without a special case.
    for (const int id : friends) Change(call, id, [&](Account& other) { other.gift_asked.push_back(me.user_id); });
    for (const int id : strangers) Change(call, id, [&](Account& other) { other.requests.push_back(me.user_id); });
}

std::string CheckFriend(Call& call) {
    Account& me = call.account;
    std::unordered_set<int> players;
    for (const Account& other : Everyone(call)) players.insert(other.user_id);
    // Numbers of accounts that no longer exist go first, so that they don't count in the sums
    // below or take up room.
    for (List<int>* list : ListsOf(me)) std::erase_if(*list, [&](int id) { return !players.contains(id); });
    // Comes before the counting, so that what the residents have just asked for is counted at
    // once. For the same reason Everyone is called again below, as the earlier accounts were read
    // before Visit stored its changes.
    Visit(call);
    JsonResChunkCheckFriend answer;
    answer.friend_count = me.friends.Count();
    answer.friend_max = kMostFriends;
    answer.friend_new_count = me.new_friends.Count();
    answer.request_count = me.requests.Count();
    answer.request_max = kMostRequests;
    for (const Account& other : Everyone(call)) {
        answer.friend_receive_count += other.requests.Contains(me.user_id);
        answer.gift_receive_count += other.gift_asked.Contains(me.user_id);
    }
    // One gift holds both, so both counts are the same number.
    answer.gift_ap_count = answer.gift_bp_count = me.gifts.Count();
    // An empty slot leaves its fields of the answer at their defaults.
    const auto tell = [&](std::size_t i, int& agent, int& power, std::string& serial) {
        if (i >= me.helpers.size() || !me.helpers[i]) return;
        agent = static_cast<int>(me.helpers[i]->id);
        power = me.helpers[i]->power;
        serial = SerialOf(*me.helpers[i]);
    };
    tell(0, answer.helper_agent_id, answer.helper_power, answer.helper_serial);
    tell(1, answer.helper_agent_id_2, answer.helper_power_2, answer.helper_serial_2);
    answer.good_count = me.goods;
    return ToJson(answer);
}

// Whoever has no room left is asked in vain.
void DropRequestsTo(Call& call, const Account& full) {
    // The requests lie with those who asked, so each of them is changed and stored by itself.
    for (const Account& each : Everyone(call))
        if (each.requests.Contains(full.user_id))
            Change(call, each.user_id, [&](Account& other) { other.requests.Remove(full.user_id); });
}

void CheckRoom(const Account& me, const Account& other) {
    if (!HasRoomForFriends(me)) throw Rejection{"BADCONDITION", "フレンド数が上限に達しています"};
    if (!HasRoomForFriends(other)) throw Rejection{"BADCONDITION", "相手のフレンド数が上限に達しています"};
}
// Expects a copy of the other account, changes both sides and stores the copy itself. A caller
// must not store an older copy afterwards, or the friendship would be undone on that side.
void BecomeFriends(Call& call, Account& other) {
    Account& me = call.account;
    // Throws before anything is touched, so a refusal leaves both accounts as they were.
    CheckRoom(me, other);
    // Whoever asked, an open request in either direction is settled by the friendship.
    other.requests.Remove(me.user_id);
    me.requests.Remove(other.user_id);
    me.refused.Remove(other.user_id);
    other.friends.push_back(me.user_id);
    // Only the other side gets the mark for new here. AddFriend is the caller's own acceptance and
    // needs none; Request adds the caller's mark itself.
    other.new_friends.push_back(me.user_id);
    me.friends.push_back(other.user_id);
    // Stored before the requests are dropped, because DropRequestsTo loads accounts anew and may
    // come across this very one.
    call.server.Players().Store(other);
    if (!HasRoomForFriends(me)) DropRequestsTo(call, me);
    if (!HasRoomForFriends(other)) DropRequestsTo(call, other);
}

// False when there is nothing to ask any more.
bool Request(Call& call, Account other) {
    // The other account comes by value, since BecomeFriends changes it while Ask passes a const
    // one. May throw a Rejection when there is no room.
    Account& me = call.account;
    if (other.user_id == me.user_id || me.friends.Contains(other.user_id) || me.requests.Contains(other.user_id))
        return false;
    // Residents agree at once. If the other has already asked the caller, the two requests meet
    // and become a friendship instead of waiting for an answer.
    if (other.is_resident || other.requests.Contains(me.user_id)) {
        BecomeFriends(call, other);
        me.new_friends.push_back(other.user_id);
    } else {
        // Room is checked on both sides already when asking, although it is needed only when the
        // request is accepted.
        CheckRoom(me, other);
        if (me.requests.Count() >= kMostRequests) throw Rejection{"BADCONDITION", "フレンド申請数が上限に達しています"};
        me.requests.push_back(other.user_id);
    }
    return true;
}

// Never gives the caller's own account or an unknown one: both throw. What it gives is a copy, so
// whoever changes it has to store it.
Account Target(Call& call, const char* key = "target_id") {
    std::optional<Account> other = Find(call, call.Number(key));
    if (!other || other->user_id == call.account.user_id) throw Rejection{"BADCONDITION", "ユーザーが見つかりません"};
    return *std::move(other);
}

std::string AddRequest(Call& call) {
    const Account other = Target(call);
    // Checked beforehand, and Target has ruled out oneself, so a false from Request can only mean
    // that the request is already open.
    if (call.account.friends.Contains(other.user_id)) throw Rejection{"BADCONDITION", "すでにフレンドです"};
    if (!Request(call, other)) throw Rejection{"BADCONDITION", "すでに申請しています"};
    return Text("OK");
}
std::string AddFriend(Call& call) {
    Account other = Target(call);
    // Accepting a second time gives OK and changes nothing. The request may also have been
    // withdrawn in the meantime, which the next check finds in the other's list.
    if (call.account.friends.Contains(other.user_id)) return Text("OK");
    if (!other.requests.Contains(call.account.user_id)) throw Rejection{"BADCONDITION", "申請は取り消されました"};
    BecomeFriends(call, other);
    return Text("OK");
}
std::string RemoveFriend(Call& call) {
    Account other = Target(call);
    // Both sides lose each other from all five lists, so open requests and gifts end with the
    // friendship. The caller's side changes in place, the other has to be stored.
    for (List<int>* list : ListsOf(call.account)) list->Remove(other.user_id);
    for (List<int>* list : ListsOf(other)) list->Remove(call.account.user_id);
    if (other.is_resident) call.account.refused.push_back(other.user_id);
    call.server.Players().Store(other);
    return Text("OK");
}
std::string RemoveReceived(Call& call) {
    Account other = Target(call);
    if (!other.requests.Remove(call.account.user_id)) throw Rejection{"BADCONDITION", "申請は取り消されました"};
    // Noted so that Visit doesn't send the same resident again.
    if (other.is_resident) call.account.refused.push_back(other.user_id);
    call.server.Players().Store(other);
    return Text("OK");
}
std::string RemoveRequest(Call& call) {
    const int other = call.Number("target_id");
    // The request lies with the caller, so no other account is loaded, and it can be withdrawn
    // even if the other player is gone. If it isn't there, the friend list tells whether it was
    // accepted.
    if (!call.account.requests.Remove(other))
        throw Rejection{"BADCONDITION", call.account.friends.Contains(other) ? "申請はすでに承認されています"
                                                                             : "この申請は終了しています"};
    return Text("OK");
}

// Asks those people, as far as there is room.
JsonResChunkRandomFriendRequest Ask(Call& call, const std::vector<Account>& people) {
    JsonResChunkRandomFriendRequest answer;
    for (const Account& other : people) {
        const Account& me = call.account;
        // Tested anew for each one, because a resident becomes a friend at once and may take the
        // last place. With this and the test of the other's room below, Request has no full list
        // to throw for, and what was asked so far is still answered.
        if (me.requests.Count() >= kMostRequests || !HasRoomForFriends(me)) break;
        if (HasRoomForFriends(other) && Request(call, other)) answer.requested_ids.push_back(other.user_id);
    }
    answer.request_count = call.account.requests.Count();
    answer.request_max = kMostRequests;
    answer.count = answer.requested_ids.Count();
    answer.is_max = answer.request_count >= kMostRequests;
    return answer;
}
// Players who have no nickname yet are not suggested to others.
bool MayMeet(const Account& me, const Account& other) {
    return other.user_id != me.user_id && !other.nickname.empty() && !me.friends.Contains(other.user_id);
}
std::string RandomRequest(Call& call) {
    constexpr std::size_t kAtOnce = 10;
    std::vector<int> ids;
    for (const Account& other : Everyone(call))
        if (MayMeet(call.account, other) && HasRoomForFriends(other) && !call.account.requests.Contains(other.user_id))
            ids.push_back(other.user_id);
    // Shuffled before it is cut to 10, so that it isn't the first ten in the store each time. Full
    // accounts are loaded only for those who remain.
    std::ranges::shuffle(ids, Dice());
    ids.resize(std::min(ids.size(), kAtOnce));
    std::vector<Account> people;
    for (const int id : ids) people.push_back(*Find(call, id));
    return ToJson(Ask(call, people));
}
std::string BulkRequest(Call& call) {
    std::vector<Account> people;
    // The keys don't matter, only the numbers, and at most 30 are looked at. Unknown ones are
    // skipped, and one that is named twice is refused by Request the second time.
    for (const auto& [key, id] : call.data | std::views::take(kMostRequests))
        if (const auto other = Find(call, LeadingNumber(id))) people.push_back(*other);
    return ToJson(Ask(call, people));
}

// Of one player or of several. `use` tells why it can't be, if it can't; one alone hears that.
template <class Use>
std::string ForTargets(Call& call, const Use& use) {
    const bool several = call.data.Contains("target_ids");
    const std::string text = several ? call.Get("target_ids") : call.Get("target_id");
    const std::vector<std::string_view> ids = Split(text, ',');
    for (const std::string_view id : ids | std::views::take(kMostFriends)) {
        std::optional<Account> other = Find(call, LeadingNumber(id));
        // False for an unknown number too, so `use` never gets an empty account.
        const bool is_friend = other && call.account.friends.Contains(other->user_id);
        // Null means that it worked, and only then is the changed copy stored. In a list, those
        // who can't be served are passed over without a word and the answer is still OK.
        const char* trouble = is_friend ? use(*other) : "フレンドではありません";
        if (!trouble)
            call.server.Players().Store(*other);
        else if (!several)
            throw Rejection{"BADCONDITION", trouble};
    }
    return Text("OK");
}
// A resident gives at once, so the gift goes straight to the caller's gifts. With anyone else the
// wish waits in the caller's gift_asked until SendGift takes it out.
std::string AskForGift(Call& call) {
    return ForTargets(call, [&](Account& other) -> const char* {
        Account& me = call.account;
        if (me.gifts.Contains(other.user_id)) return "AP・BPが届いています";
        if (me.gift_asked.Contains(other.user_id)) return "すでに依頼しています";
        if (GameDay(me.gift_taken.Get(other.user_id)) == GameDay(Now())) return "依頼は1日1回までです";
        (other.is_resident ? me.gifts : me.gift_asked).push_back(other.user_id);
        return nullptr;
    });
}
std::string SendGift(Call& call) {
    return ForTargets(call, [&](Account& other) -> const char* {
        // Taking the wish out is the test as well: one wish brings one gift, and a second attempt
        // finds nothing.
        if (!other.gift_asked.Remove(call.account.user_id)) return "この依頼は終了しています";
        if (!other.is_resident) other.gifts.push_back(call.account.user_id);
        return nullptr;
    });
}
std::string TakeGift(Call& call) {
    const int from = call.Number("target_id");
    if (!call.account.gifts.Remove(from)) throw Rejection{"BADCONDITION", "ギフトがありません"};
    // The time is what AskForGift and Describe look at for one gift per friend and game day.
    call.account.gift_taken[from] = Now();
    return Text("OK");
}

// ---------------------------------------------------------------------------------------------------------- helpers

std::string UpdateHelpers(Call& call) {
    CheckLength(call);
    call.account.helpers.clear();
    for (const char* key : {"helper_1", "helper_2"}) {
        const auto agent = FromTexts<EntityOnlineAgentStatus>(AgentTold(call.Get(key)));
        // An unknown agent leaves a null instead of being skipped. The place in the list is the
        // slot, so the second helper has to stay at 1 even when the first is missing.
        call.account.helpers.push_back(IsAgent(static_cast<int>(agent.id)) ? Make<EntityOnlineAgentStatus>(agent)
                                                                           : nullptr);
    }
    return Text("success");
}

std::string HelperData(Call& call) {
    const Ptr<const Account> owner = Look(call, call.Number("user_id"));
    return owner ? ToJson(Shown(call, *owner, call.Number("idx"))) : "null";
}

// What a search for helpers or for friends tells.
struct HelperWish {
    RECORD(HelperWish)
    int power = 0, adv_type = 0;
    // The wanted type counts only with fix_type, and an empty fix_camp lets every camp through.
    // select_user and pickup keep nobody out, they only move offers to the front.
    bool friend_search = false, fix_type = false;
    List<int> fix_camp, select_user, pickup;
};
FIELDS(HelperWish, power, adv_type, friend_search, fix_type, fix_camp, select_user, pickup)

// Whoever asks may name any power.
std::int64_t Between(int a, int b) { return std::abs(std::int64_t{a} - b); }

std::string FindStrangers(Call& call, int power) {
    constexpr std::size_t kNear = 60, kMost = 30;
    // Has to live to the end of the function, because the pairs below point into its accounts.
    const People everyone = Everyone(call);
    std::vector<std::pair<std::int64_t, const Account*>> near;
    for (const Account& other : everyone)
        if (MayMeet(call.account, other)) near.emplace_back(Between(GlimpseOf(other, 0).power, power), &other);
    // Of those who are about as strong others each time.
    std::ranges::stable_sort(near, {}, [](const auto& each) { return each.first; });
    // The 60 nearest in power are shuffled and 30 of them kept. With 200 candidates the other 140
    // never appear, while the 30 change from search to search.
    near.resize(std::min(near.size(), kNear));
    std::ranges::shuffle(near, Dice());
    near.resize(std::min(near.size(), kMost));
    List<Ptr<EntityFriend>> strangers;
    for (const auto& [far, other] : near) strangers.push_back(Describe(call, *other));
    return ToJson(strangers);
}

// One of an agent's two camps is enough. An agent that isn't in the table belongs to none.
bool IsOfCamp(int agent, const List<int>& camps) {
    const agent_master_tblRow* row = RowOf(agent);
    return row && (camps.Contains(row->_camp1) || camps.Contains(row->_camp2));
}

std::string GetHelpers(Call& call) {
    constexpr std::size_t kMost = 30;
    HelperWish wish;
    ReadJson(call.json, wish, Reading::Lenient);
    const Account& me = call.account;
    // Whoever has no agent of the wanted kind tells no power, and the one that is lent may be from weaker days.
    const int power = wish.power > 0 ? wish.power : std::max(PowerOf(call), GlimpseOf(me, 0).power);
    if (wish.friend_search) return FindStrangers(call, power);
    // The owner of the boss first, then those of whom more is expected, then friends, then who is about as strong.
    struct Offer {
        // Tuples compare from left to right and false comes before true, hence the negations. A
        // friend whose agent is 5000 away in power still comes before a stranger who is 10 away,
        // since power decides only among equals.
        std::tuple<bool, bool, bool, bool, std::int64_t> worth;
        const Account* owner;
        int idx, calls;
    };
    std::vector<Offer> offers;
    // The offers keep pointers into these accounts, so this has to outlive them.
    const People everyone = Everyone(call);
    const int more_for_team = TeamHelperCalls(call);
    for (const Account& other : everyone) {
        if (other.user_id == me.user_id) continue;
        const bool is_wanted = wish.select_user.Contains(other.user_id), is_friend = me.friends.Contains(other.user_id),
                   is_team = IsInTeamOf(me, other);
        // Strangers have no counted calls and are offered with 0. Friends and team mates drop out
        // when today's calls are used up, unless the wish names them.
        const int calls = is_friend || is_team ? CallsLeft(me, other, more_for_team) : 0;
        if ((is_friend || is_team) && calls < 1 && !is_wanted) continue;
        // Both slots are offers of their own, so one player can appear twice.
        for (const int idx : {0, 1}) {
            const Glimpse agent = GlimpseOf(other, idx);
            if (!agent.id || (wish.fix_type && agent.type != wish.adv_type)) continue;
            if (!wish.fix_camp.empty() && !IsOfCamp(agent.id, wish.fix_camp)) continue;
            offers.push_back(
                {{!is_wanted, !wish.pickup.Contains(agent.id), !is_friend, !is_team, Between(agent.power, power)},
                 &other,
                 idx,
                 calls});
        }
    }
    std::ranges::stable_sort(offers, {}, &Offer::worth);
    offers.resize(std::min(offers.size(), kMost));
    List<Ptr<EntityOnlineAgentStatus>> helpers;
    for (const Offer& offer : offers) {
        helpers.push_back(Shown(call, *offer.owner, offer.idx));
        // The last one is never null: an offer needs an id from GlimpseOf, and Shown finds an
        // agent in the same slot.
        helpers.back()->call_limit = offer.calls;
    }
    return ToJson(helpers);
}
std::string CountHelp(Call& call) {
    Account& me = call.account;
    // The counts hold for one game day. They are cleared before the day is overwritten, or
    // yesterday's calls would count as today's in CallsLeft.
    if (GameDay(me.calls_day) != GameDay(Now())) me.calls.Clear();
    me.calls_day = Now();
    ++me.calls[Target(call).user_id];
    return Text("OK");
}

std::string AddGood(Call& call) {
    CheckLength(call);
    Account other = Target(call);
    // A mark stands for one player, key and place together. The same three told again add nothing,
    // and the answer is the present count.
    const std::string mark = fmt::format("{}:{}:{}", other.user_id, call.Get("check_key"), call.Get("place"));
    if (!call.account.given_goods.Contains(mark)) {
        constexpr std::size_t kRemembered = 100;
        // The oldest mark makes room, so the list never grows beyond 100.
        if (call.account.given_goods.size() >= kRemembered)
            call.account.given_goods.erase(call.account.given_goods.begin());
        call.account.given_goods.push_back(mark);
        ++other.goods;
        call.server.Players().Store(other);
    }
    return std::to_string(other.goods);
}

std::string AgentStatus(Call& call) {
    const Ptr<const Account> owner = Look(call, call.Number("user_id"));
    return owner ? ToJson(Shown(call, *owner, 0)) : "null";
}
std::string UpdateAgent(Call& call) {
    // Goes through the same limits as the helpers. An unknown id is refused before the agent that
    // was there is replaced.
    const auto agent = FromTexts<EntityAgent>(AgentTold(call.json));
    if (!IsAgent(static_cast<int>(agent.id))) throw Rejection{"BADVALIDATE", ""};
    call.account.agent = Make<EntityAgent>(agent);
    return Text("success");
}

}  // namespace

void LeaveFriends(Call& call) {
    const int me = call.account.user_id;
    for (const Account& each : Everyone(call)) {
        // The accounts from Everyone are const, so the change is made in a copy, and only those in
        // whose lists the number was found are stored again. The caller's own account is left
        // alone.
        Account other = each;
        std::size_t count = 0;
        for (List<int>* list : ListsOf(other)) count += std::erase(*list, me);
        if (count > 0 && other.user_id != me) call.server.Players().Store(other);
    }
}

const ActionTable& PeopleActions() {
    static const ActionTable kActions{
        {"friends/checkfriend", CheckFriend},
        {"friends/getfriend", GetFriends},
        {"friends/getfriendreceive", GetReceived},
        {"friends/getfriendrequest", GetRequests},
        {"friends/getgiftreceive", GetGiftWishes},
        {"customers/searchuser", SearchUser},
        {"friends/addfriend", AddFriend},
        {"friends/addrequest", AddRequest},
        {"friends/randomrequest", RandomRequest},
        {"friends/bulkrequest", BulkRequest},
        {"friends/removefriend", RemoveFriend},
        {"friends/removereceive", RemoveReceived},
        {"friends/removerequest", RemoveRequest},
        {"friends/addgiftrequest", AskForGift},
        {"friends/sendgift", SendGift},
        {"friends/getgift", TakeGift},
        {"friends/gethelper", GetHelpers},
        {"friends/gethelperdata", HelperData},
        {"friends/updatehelperstatus2", UpdateHelpers},
        {"friends/updatehelpertime", CountHelp},
        {"customers/addgood", AddGood},
        {"customers/getagentstatus", AgentStatus},
        {"customers/updateagentstatus", UpdateAgent},
    };
    return kActions;
}

}  // namespace zel
