// Friends, their gifts, the agents that players lend each other, and good marks.
#include <cmath>

#include "actions.h"
#include "engine/net/hash.h"
#include "net/messages/friends.h"
#include "net/messages/request.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

People Everyone(Call& call) {
    std::vector<Ptr<const Account>> all = call.server.Players().All();
    for (Ptr<const Account>& account : all)
        if (account->user_id == call.account.user_id)
            account = std::shared_ptr<const Account>(std::shared_ptr<void>(), &call.account);
    return PeopleOf(std::move(all));
}
std::optional<Account> Find(Call& call, int user_id) {
    return user_id == call.account.user_id ? call.account : call.server.Players().FindByNumber(user_id);
}

Ptr<EntityOnlineAgentStatus> Shown(Call& call, const Account& owner, int idx) {
    const auto at = static_cast<std::size_t>(std::max(idx, 0));
    Ptr<EntityOnlineAgentStatus> agent;
    if (at < owner.helpers.size() && owner.helpers[at])
        agent = Make<EntityOnlineAgentStatus>(*owner.helpers[at]);
    else if (owner.agent && idx == 0)
        ReadJson(ToJson(*owner.agent), *(agent = Make<EntityOnlineAgentStatus>()));
    if (!agent) return agent;
    agent->user_id = owner.user_id;
    agent->nickname = owner.nickname;
    agent->helper_idx = idx;
    agent->is_friend = call.account.friends.Contains(owner.user_id);
    agent->is_team = !owner.team_id.empty() && owner.team_id == call.account.team_id;
    return agent;
}

Glimpse GlimpseOf(const Account& owner, int idx) {
    const auto at = static_cast<std::size_t>(std::max(idx, 0));
    if (at < owner.helpers.size() && owner.helpers[at]) {
        const EntityOnlineAgentStatus& agent = *owner.helpers[at];
        return {static_cast<int>(agent.id), static_cast<int>(agent.type), agent.power};
    }
    return owner.agent && idx == 0 ? Glimpse{static_cast<int>(owner.agent->id), 0, owner.agent->power} : Glimpse();
}

int PayForHelper(Call& call, int user_id) {
    constexpr int kFromFriend = 10, kFromStranger = 5;
    std::optional<Account> owner = Find(call, user_id);
    if (!owner || user_id == call.account.user_id) return 0;
    const bool close =
        call.account.friends.Contains(user_id) || (!owner->team_id.empty() && owner->team_id == call.account.team_id);
    const int coins = close ? kFromFriend : kFromStranger;
    call.account.friend_coins += coins;
    owner->earned_coins += coins;
    call.server.Players().Store(*owner);
    return coins;
}

namespace {

constexpr int kMostRequests = 30;

std::string SinceText(DateTime time) {
    const double hours = Now().SecondsSince(time) / 3600;
    if (hours < 1) return "1時間以内";
    return hours < 24 ? fmt::format("{:.0f}時間前", std::floor(hours))
                      : fmt::format("{:.0f}日前", std::floor(hours / 24));
}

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
    const DateTime taken = me.gift_taken.Get(id);
    entry->is_gift_today_over = taken != DateTime() && GameDay(taken) == GameDay(Now());
    if (entry->is_gift_today_over) entry->gift_next_date = GameDay(Now()).AddDays(1).AddSeconds(5 * 3600);
    entry->good_count = other.goods;
    entry->last_login = SinceText(other.is_resident ? Now() : other.last_seen);
    return entry;
}

// Everybody else of whom it is true.
template <class Test>
std::string Those(Call& call, const Test& wanted) {
    List<Ptr<EntityFriend>> list;
    for (const Account& other : Everyone(call))
        if (other.user_id != call.account.user_id && wanted(other)) list.push_back(Describe(call, other));
    return ToJson(list);
}

std::string GetFriends(Call& call) {
    std::string list = Those(call, [&](const Account& other) { return call.account.friends.Contains(other.user_id); });
    call.account.new_friends.clear();
    return list;
}
std::string GetReceived(Call& call) {
    return Those(call, [&](const Account& other) { return other.requests.Contains(call.account.user_id); });
}
std::string GetRequests(Call& call) {
    return Those(call, [&](const Account& other) { return call.account.requests.Contains(other.user_id); });
}
std::string GetGiftWishes(Call& call) {
    return Those(call, [&](const Account& other) { return other.gift_asked.Contains(call.account.user_id); });
}
std::string SearchUser(Call& call) {
    const std::optional<Account> found = call.server.Players().FindByOnlineId(call.Get("online_id"));
    return found && found->user_id != call.account.user_id ? ToJson(Describe(call, *found)) : "null";
}

// Stands for what an agent wears; the game makes the same of its own.
std::string SerialOf(const EntityOnlineAgentStatus& agent) {
    std::string text;
    for (const auto& ids : {agent.GetGunId(), agent.GetArmorId(), agent.GetTankId(), agent.GetAccId()})
        for (const int id : ids) text += (text.empty() ? "" : "_") + std::to_string(id);
    return Base64(text);
}

std::string CheckFriend(Call& call) {
    const Account& me = call.account;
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
    answer.gift_ap_count = answer.gift_bp_count = me.gifts.Count();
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

void BecomeFriends(Call& call, Account& other) {
    Account& me = call.account;
    if (me.friends.Count() >= kMostFriends) throw Rejection{"BADCONDITION", "フレンド数が上限に達しています"};
    if (other.friends.Count() >= kMostFriends) throw Rejection{"BADCONDITION", "相手のフレンド数が上限に達しています"};
    other.requests.Remove(me.user_id);
    me.requests.Remove(other.user_id);
    other.friends.push_back(me.user_id);
    other.new_friends.push_back(me.user_id);
    me.friends.push_back(other.user_id);
    call.server.Players().Store(other);
}

// False when there is nothing to ask any more.
bool Request(Call& call, Account other) {
    Account& me = call.account;
    if (other.user_id == me.user_id || me.friends.Contains(other.user_id) || me.requests.Contains(other.user_id))
        return false;
    if (other.is_resident || other.requests.Contains(me.user_id)) {
        BecomeFriends(call, other);
        me.new_friends.push_back(other.user_id);
    } else {
        if (me.requests.Count() >= kMostRequests) throw Rejection{"BADCONDITION", "フレンド申請数が上限に達しています"};
        me.requests.push_back(other.user_id);
    }
    return true;
}

Account Target(Call& call, const char* key = "target_id") {
    std::optional<Account> other = Find(call, call.Number(key));
    if (!other || other->user_id == call.account.user_id) throw Rejection{"BADCONDITION", "ユーザーが見つかりません"};
    return *std::move(other);
}

std::string AddRequest(Call& call) {
    Request(call, Target(call));
    return Text("OK");
}
std::string AddFriend(Call& call) {
    Account other = Target(call);
    if (call.account.friends.Contains(other.user_id)) return Text("OK");  // the answer was lost on the way
    if (!other.requests.Contains(call.account.user_id)) throw Rejection{"BADCONDITION", "申請は取り消されました"};
    BecomeFriends(call, other);
    return Text("OK");
}
std::string RemoveFriend(Call& call) {
    Account other = Target(call);
    for (List<int>* list :
         {&call.account.friends, &call.account.new_friends, &call.account.gifts, &call.account.gift_asked})
        list->Remove(other.user_id);
    for (List<int>* list : {&other.friends, &other.new_friends, &other.gifts, &other.gift_asked})
        list->Remove(call.account.user_id);
    call.server.Players().Store(other);
    return Text("OK");
}
std::string RemoveReceived(Call& call) {
    Account other = Target(call);
    other.requests.Remove(call.account.user_id);
    call.server.Players().Store(other);
    return Text("OK");
}
std::string RemoveRequest(Call& call) {
    call.account.requests.Remove(call.Number("target_id"));
    return Text("OK");
}

// Asks those people, as far as there is room.
JsonResChunkRandomFriendRequest Ask(Call& call, const std::vector<Account>& people) {
    JsonResChunkRandomFriendRequest answer;
    for (const Account& other : people) {
        const Account& me = call.account;
        if (me.requests.Count() >= kMostRequests || me.friends.Count() >= kMostFriends) break;
        if (other.friends.Count() < kMostFriends && Request(call, other)) answer.requested_ids.push_back(other.user_id);
    }
    answer.request_count = call.account.requests.Count();
    answer.request_max = kMostRequests;
    answer.count = answer.requested_ids.Count();
    answer.is_max = answer.request_count >= kMostRequests;
    return answer;
}
std::string RandomRequest(Call& call) {
    constexpr std::size_t kAtOnce = 5;
    std::vector<Account> people;
    for (const Account& other : Everyone(call))
        if (people.size() < kAtOnce && other.user_id != call.account.user_id &&
            !call.account.friends.Contains(other.user_id) && !call.account.requests.Contains(other.user_id))
            people.push_back(*Find(call, other.user_id));
    return ToJson(Ask(call, people));
}
std::string BulkRequest(Call& call) {
    std::vector<Account> people;
    for (const auto& [key, id] : call.data)
        if (const auto other = Find(call, std::atoi(id.c_str()))) people.push_back(*other);
    return ToJson(Ask(call, people));
}

// Of one player or of several.
template <class Use>
std::string ForTargets(Call& call, const Use& use) {
    const std::string ids = call.data.Contains("target_ids") ? call.Get("target_ids") : call.Get("target_id");
    for (std::size_t at = 0; at < ids.size(); at = std::min(ids.find(',', at), ids.size() - 1) + 1) {
        std::optional<Account> other = Find(call, std::atoi(ids.c_str() + at));
        if (!other || !call.account.friends.Contains(other->user_id)) continue;
        use(*other);
        call.server.Players().Store(*other);
    }
    return Text("OK");
}
std::string AskForGift(Call& call) {
    return ForTargets(call, [&](Account& other) {
        Account& me = call.account;
        if (me.gifts.Contains(other.user_id) || me.gift_asked.Contains(other.user_id)) return;
        if (GameDay(me.gift_taken.Get(other.user_id)) == GameDay(Now())) return;
        (other.is_resident ? me.gifts : me.gift_asked).push_back(other.user_id);
    });
}
std::string SendGift(Call& call) {
    return ForTargets(call, [&](Account& other) {
        const int me = call.account.user_id;
        other.gift_asked.Remove(me);
        if (!other.gifts.Contains(me)) other.gifts.push_back(me);
    });
}
std::string TakeGift(Call& call) {
    const int from = call.Number("target_id");
    if (!call.account.gifts.Remove(from) && GameDay(call.account.gift_taken.Get(from)) != GameDay(Now()))
        throw Rejection{"BADCONDITION", "ギフトがありません"};
    call.account.gift_taken[from] = Now();
    return Text("OK");
}

// ---------------------------------------------------------------------------------------------------------- helpers

std::string UpdateHelpers(Call& call) {
    call.account.helpers.clear();
    for (const char* key : {"helper_1", "helper_2"}) {
        Texts status;
        ReadJson(call.Get(key), status);
        call.account.helpers.push_back(
            status.Empty() ? nullptr : Make<EntityOnlineAgentStatus>(FromTexts<EntityOnlineAgentStatus>(status)));
    }
    return Text("success");
}

std::string HelperData(Call& call) {
    const std::optional<Account> owner = Find(call, call.Number("user_id"));
    return owner ? ToJson(Shown(call, *owner, call.Number("idx"))) : "null";
}

// What a search for helpers or for friends tells.
struct HelperWish {
    RECORD(HelperWish)
    int power = 0, adv_type = 0;
    bool friend_search = false, fix_type = false;
    List<int> fix_camp, select_user, pickup;
};
FIELDS(HelperWish, power, adv_type, friend_search, fix_type, fix_camp, select_user, pickup)

std::string GetHelpers(Call& call) {
    constexpr std::size_t kMost = 30;
    HelperWish wish;
    ReadJson(call.json, wish, Reading::Lenient);
    const Account& me = call.account;
    // Those of whom more is expected first, then friends, then who is about as strong.
    struct Offer {
        std::tuple<bool, bool, bool, int> worth;
        const Account* owner;
        int idx;
    };
    std::vector<Offer> offers;
    const People everyone = Everyone(call);
    for (const Account& other : everyone)
        for (const int idx : {0, 1}) {
            const Glimpse agent = GlimpseOf(other, idx);
            const int far = std::abs(agent.power - wish.power);
            const bool is_friend = me.friends.Contains(other.user_id);
            if (other.user_id == me.user_id) continue;
            if (wish.friend_search) {
                if (idx == 0 && !is_friend) offers.push_back({{false, false, false, far}, &other, idx});
            } else if (agent.id && !wish.select_user.Contains(other.user_id) &&
                       (!wish.fix_type || agent.type == wish.adv_type)) {
                const bool is_team = !other.team_id.empty() && other.team_id == me.team_id;
                offers.push_back({{!wish.pickup.Contains(agent.id), !is_friend, !is_team, far}, &other, idx});
            }
        }
    std::ranges::stable_sort(offers, {}, &Offer::worth);
    offers.resize(std::min(offers.size(), kMost));
    List<Ptr<EntityFriend>> strangers;
    List<Ptr<EntityOnlineAgentStatus>> helpers;
    for (const Offer& offer : offers)
        if (wish.friend_search)
            strangers.push_back(Describe(call, *offer.owner));
        else
            helpers.push_back(Shown(call, *offer.owner, offer.idx));
    return wish.friend_search ? ToJson(strangers) : ToJson(helpers);
}

std::string AddGood(Call& call) {
    Account other = Target(call);
    const std::string mark = fmt::format("{}:{}:{}", other.user_id, call.Get("check_key"), call.Get("place"));
    if (!call.account.given_goods.Contains(mark)) {
        constexpr std::size_t kRemembered = 100;
        if (call.account.given_goods.size() >= kRemembered)
            call.account.given_goods.erase(call.account.given_goods.begin());
        call.account.given_goods.push_back(mark);
        ++other.goods;
        call.server.Players().Store(other);
    }
    return std::to_string(other.goods);
}

std::string AgentStatus(Call& call) {
    const std::optional<Account> owner = Find(call, call.Number("user_id"));
    return owner ? ToJson(Shown(call, *owner, 0)) : "null";
}
std::string UpdateAgent(Call& call) {
    ReadJson(call.json, *(call.account.agent = Make<EntityAgent>()));
    return Text("OK");
}

// Coins that lent agents have earned since the last look.
std::string CoinStock(Call& call) {
    JsonResChunkCheckFriendCoinStock stock;
    stock.count = stock.get_amount = stock.friend_amount = std::exchange(call.account.earned_coins, 0);
    call.account.friend_coins += stock.get_amount;
    return ToJson(stock);
}
}  // namespace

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
        {"friends/updatehelpertime", Ok},
        {"friends/checkfriendcoinstock", CoinStock},
        {"friends/checkfriendcoinnotification", CoinStock},
        {"customers/addgood", AddGood},
        {"customers/getagentstatus", AgentStatus},
        {"customers/updateagentstatus", UpdateAgent},
    };
    return kActions;
}

}  // namespace zel
