// Battles against big bosses. Everybody who takes part has a battle of their own; the boss's strength is kept here.
#include "actions.h"
#include "data/defs/enums/quest.h"
#include "net/messages/battle.h"
#include "net/messages/request.h"
#include "net/records/big_boss.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

namespace {

constexpr double kDuration = 3600, kRescue = 600;  // seconds: of a battle, and of a call for help
constexpr int kRescueEntries = 5;                  // at once
enum Status { FIGHTING = 0, BEATEN = 1, OVER = 2 };
enum LogType { CAME = 1, STRUCK = 2 };

struct BossBattle {
    RECORD(BossBattle)
    EntityBigBossData data;
    List<Ptr<EntityBigBossBattleMember>> members;
    List<Ptr<EntityBigBossBattleLog>> log;
    List<std::string> counted;  // damage, by who dealt it and when
    List<int> viewed;           // who has seen the result
    int log_number = 0;
    DateTime asked_friends, asked_team, asked_all;
};
FIELDS(BossBattle, data, members, log, counted, viewed, log_number, asked_friends, asked_team, asked_all)

void Store(Call& call, const BossBattle& battle) {
    call.server.Players().Store("boss", battle.data.battle_id, ToJson(battle));
}
BossBattle Opened(std::string_view json) {
    std::string failure;
    std::optional<BossBattle> battle = FromJson<BossBattle>(json, &failure);
    if (!battle) throw Error("a battle can't be read: " + failure);
    if (battle->data.status == FIGHTING && battle->data.end_date < Now()) battle->data.status = OVER;
    return *std::move(battle);
}
std::vector<BossBattle> AllBattles(Call& call) {
    std::vector<BossBattle> battles;
    for (const std::string& json : call.server.Players().LoadAll("boss")) battles.push_back(Opened(json));
    return battles;
}
BossBattle Named(Call& call, const std::string& id) {
    const std::string json = call.server.Players().Load("boss", id);
    if (json.empty()) throw Rejection{"BADCONDITION", "戦闘が見つかりません"};
    return Opened(json);
}
BossBattle Named(Call& call) { return Named(call, call.Get("battle_id")); }

Ptr<EntityBigBossBattleMember> MemberOf(const BossBattle& battle, int user_id) {
    for (const auto& member : battle.members)
        if (member->user_id == user_id) return member;
    return nullptr;
}
void Tell(BossBattle& battle, const EntityBigBossBattleMember& member, LogType type, int dmg) {
    const auto entry = Make<EntityBigBossBattleLog>();
    entry->log_id = fmt::format("{:08}", ++battle.log_number);
    entry->user_id = member.user_id;
    entry->type = type;
    entry->nickname = member.nickname;
    entry->agent = member.agent;
    entry->dmg = dmg;
    entry->time = Now();
    battle.log.push_back(entry);
}
EntityBigBossBattleMember& Enter(Call& call, BossBattle& battle, const Account& account) {
    if (const auto member = MemberOf(battle, account.user_id)) return *member;
    const auto member = Make<EntityBigBossBattleMember>();
    member->user_id = account.user_id;
    member->nickname = account.nickname;
    if (const auto agent = Shown(call, account, 0)) member->agent = agent->id;
    if (const auto agent = Shown(call, account, 1)) member->agent_2 = agent->id;
    battle.members.push_back(member);
    Tell(battle, *member, CAME, 0);
    return *member;
}
EntityBigBossBattleMember& Enter(Call& call, BossBattle& battle) { return Enter(call, battle, call.account); }

// Who may come: whom the owner has called within the last minutes.
bool IsCalled(Call& call, const BossBattle& battle) {
    const auto asked = [](DateTime time) { return Now().SecondsSince(time) < kRescue; };
    const std::optional<Account> owner = Find(call, battle.data.user_id);
    if (!owner || owner->user_id == call.account.user_id) return false;
    return asked(battle.asked_all) || (asked(battle.asked_friends) && owner->friends.Contains(call.account.user_id)) ||
           (asked(battle.asked_team) && !owner->team_id.empty() && owner->team_id == call.account.team_id);
}

// As the caller sees it.
Ptr<EntityBigBossData> View(Call& call, const BossBattle& battle) {
    const auto view = Make<EntityBigBossData>(battle.data);
    const Account& me = call.account;
    const auto member = MemberOf(battle, me.user_id);
    const std::optional<Account> owner = Find(call, view->user_id);
    const DateTime last_call = std::max({battle.asked_friends, battle.asked_team, battle.asked_all});
    view->is_owner = view->user_id == me.user_id;
    view->is_entry = member != nullptr;
    view->is_rescue = Now().SecondsSince(last_call) < kRescue;
    view->is_friend = me.friends.Contains(view->user_id);
    view->is_team = owner && !me.team_id.empty() && owner->team_id == me.team_id;
    view->is_timeout = view->status == OVER;
    view->dmg = member ? member->dmg : 0;
    view->entry_count = battle.members.Count();
    view->last_log_id = battle.log.empty() ? "" : battle.log.back()->log_id;
    view->is_sent_friend = view->is_rescue_friend = battle.asked_friends != DateTime();
    view->is_sent_team = view->is_rescue_team = battle.asked_team != DateTime();
    view->is_rescue_other = battle.asked_all != DateTime();
    view->valid_rescue_time = last_call.AddSeconds(kRescue);
    return view;
}
template <class Test>
List<Ptr<EntityBigBossData>> Those(Call& call, const Test& wanted) {
    List<Ptr<EntityBigBossData>> views;
    for (const BossBattle& battle : AllBattles(call))
        if (wanted(battle)) views.push_back(View(call, battle));
    return views;
}

std::string OwnBattle(Call& call) {
    for (const BossBattle& battle : AllBattles(call)) {
        const EntityBigBossData& data = battle.data;
        const bool wanted = !call.data.Contains("event_id") || data.event_id == call.Number("event_id");
        if (data.user_id == call.account.user_id && data.status == FIGHTING && wanted)
            return ToJson(View(call, battle));
    }
    return "null";
}

std::string BeginOwn(Call& call) {
    EntityBigBossData wanted;
    if (!ReadJson(call.json, wanted, Reading::Lenient)) throw Rejection{"BADVALIDATE", ""};
    // The one that goes on, perhaps because the answer was lost on the way.
    for (const BossBattle& battle : AllBattles(call))
        if (battle.data.user_id == call.account.user_id && battle.data.status == FIGHTING &&
            battle.data.stage_id == wanted.stage_id && battle.data.enemy_id == wanted.enemy_id)
            return ToJson(View(call, battle));
    BossBattle battle;
    battle.data = wanted;
    battle.data.battle_id = RandomCode(16);
    battle.data.user_id = call.account.user_id;
    battle.data.owner_name = call.account.nickname;
    battle.data.end_date = Now().AddSeconds(kDuration);
    Enter(call, battle);
    Store(call, battle);
    return ToJson(View(call, battle));
}
std::string BeginRescue(Call& call) {
    BossBattle battle = Named(call);
    if (!MemberOf(battle, call.account.user_id)) {
        if (!IsCalled(call, battle)) throw Rejection{"BADCONDITION", "救援依頼は終了しています"};
        Enter(call, battle);
        Store(call, battle);
    }
    return ToJson(View(call, battle));
}

List<Ptr<EntityBigBossBattleLog>> LogAfter(const BossBattle& battle, const std::string& id, int without = 0) {
    List<Ptr<EntityBigBossBattleLog>> log;
    for (const auto& entry : battle.log)
        if (entry->log_id > id && entry->user_id != without) log.push_back(entry);
    return log;
}

std::string FromId(Call& call) {
    const std::string id = call.Get("battle_id");
    JsonResChunkGetBigBossBattleFromId answer;
    for (const BossBattle& battle : AllBattles(call)) {
        const bool own = battle.data.user_id == call.account.user_id &&
                         battle.data.event_id == call.Number("event_id") && battle.data.status == FIGHTING;
        if (id == "owner" ? !own : battle.data.battle_id != id) continue;
        answer.battle_data = View(call, battle);
        answer.battle_log = LogAfter(battle, "");
    }
    return answer.battle_data ? ToJson(answer) : "null";
}

// Who hasn't come into the battle can't change it.
EntityBigBossBattleMember& Fighter(Call& call, const BossBattle& battle) {
    const auto member = MemberOf(battle, call.account.user_id);
    if (!member) throw Rejection{"BADCONDITION", "戦闘に参加していません"};
    return *member;
}
void Hit(BossBattle& battle, EntityBigBossBattleMember& member, int dmg) {
    dmg = std::clamp(dmg, 0, battle.data.hp);
    member.dmg = Sum(member.dmg, dmg);
    member.evaluation_score = Sum(member.evaluation_score, dmg);
    battle.data.hp -= dmg;
    ++battle.data.attack_count;
    if (battle.data.hp == 0) battle.data.status = BEATEN;
    Tell(battle, member, STRUCK, dmg);
}

// Nobody should fight alone who has called for help: as long as no other player comes, a resident does, and strikes
// half as hard as the player has.
void HelpOut(Call& call, BossBattle& battle, int dmg) {
    if (battle.data.status != FIGHTING || Now().SecondsSince(battle.asked_all) >= kRescue) return;
    const People everyone = Everyone(call);
    const auto helper = std::ranges::find_if(everyone, [](const Account& other) { return other.is_resident; });
    if (helper == everyone.end()) return;
    for (const auto& member : battle.members)
        if (member->user_id != call.account.user_id && member->user_id != (*helper).user_id) return;
    Hit(battle, Enter(call, battle, *helper), dmg / 2);
}

// Each damage has its moment, by which it is known when it comes again.
std::string AddDamage(Call& call) {
    BossBattle battle = Named(call);
    Fighter(call, battle);
    List<EntityBigBossAddDmg> damage;
    if (!ReadJson(call.Get("dmg_list"), damage)) throw Rejection{"BADVALIDATE", ""};
    List<std::int64_t> counted;
    for (const EntityBigBossAddDmg& each : damage) {
        counted.push_back(each.ticks);
        const std::string key = fmt::format("{}:{}", call.account.user_id, each.ticks);
        if (battle.counted.Contains(key)) continue;
        battle.counted.push_back(key);
        if (battle.data.status != FIGHTING) continue;
        Hit(battle, Fighter(call, battle), each.dmg);
        HelpOut(call, battle, each.dmg);
    }
    Store(call, battle);
    return ToJson(counted);
}
// The boss's mood after a battle. Its strength is what all the damage has left.
std::string SetBattle(Call& call) {
    EntityBigBossData told;
    if (!ReadJson(call.json, told, Reading::Lenient)) throw Rejection{"BADVALIDATE", ""};
    if (told.battle_id.empty())  // the player's own on that stage
        for (const BossBattle& own : AllBattles(call))
            if (own.data.user_id == call.account.user_id && own.data.status == FIGHTING &&
                own.data.event_id == told.event_id && own.data.stage_id == told.stage_id)
                told.battle_id = own.data.battle_id;
    BossBattle battle = Named(call, told.battle_id);
    Fighter(call, battle);
    battle.data.state = told.state;
    battle.data.state_num = told.state_num;
    battle.data.stun = told.stun;
    battle.data.rest_skill_turn = told.rest_skill_turn;
    battle.data.score = Sum(battle.data.score, std::max(told.score, 0));
    Store(call, battle);
    return Text("OK");
}

template <class Answer>
Answer News(Call& call, const BossBattle& battle) {
    Answer answer;
    answer.entry_count = battle.members.Count();
    answer.last_log_id = battle.log.empty() ? "" : battle.log.back()->log_id;
    answer.battle_log = LogAfter(battle, call.Get("last_check_log_id"), call.account.user_id);
    return answer;
}
std::string NewLog(Call& call) {
    const BossBattle battle = Named(call);
    auto answer = News<JsonResChunkBigBossGetNewBattleLog>(call, battle);
    answer.battle_id = battle.data.battle_id;
    return ToJson(answer);
}
// Both at once: the player's damage there, the others' back.
std::string Halfway(Call& call) {
    BossBattle battle = Named(call);
    if (const int dmg = call.Number("add_dmg"); dmg > 0 && battle.data.status == FIGHTING) {
        Hit(battle, Fighter(call, battle), dmg);
        Store(call, battle);
    }
    return ToJson(News<JsonResChunkBigBossHalfwayBattle>(call, battle));
}
std::string Log(Call& call) { return ToJson(LogAfter(Named(call), call.Get("last_log_id"))); }

std::string Members(Call& call) {
    const BossBattle battle = Named(call);
    JsonResChunkGetBigBossBattleMember answer;
    answer.member_list = battle.members;
    for (const auto& member : answer.member_list) member->is_friend = call.account.friends.Contains(member->user_id);
    answer.friend_num = call.account.friends.Count();
    answer.friend_max = kMostFriends;
    answer.is_friend_max = answer.friend_num >= kMostFriends;
    return ToJson(answer);
}

std::string CallForHelp(Call& call) {
    BossBattle battle = Named(call);
    if (!MemberOf(battle, call.account.user_id)) throw Rejection{"BADCONDITION", "戦闘が見つかりません"};
    if (call.Number("target_friend")) battle.asked_friends = Now();
    if (call.Number("target_team")) battle.asked_team = Now();
    if (call.Number("target_other")) battle.asked_all = Now();
    Store(call, battle);
    return Text("OK");
}
std::string Reset(Call& call) {
    BossBattle battle = Named(call);
    if (battle.data.user_id != call.account.user_id) throw Rejection{"BADCONDITION", "権限がありません"};
    if (battle.data.status == FIGHTING) battle.data.status = OVER;
    battle.data.end_date = std::min(battle.data.end_date, Now());
    Store(call, battle);
    return Text("OK");
}
std::string SetLevel(Call& call) {
    BossBattle battle = Named(call);
    if (battle.data.user_id != call.account.user_id) throw Rejection{"BADCONDITION", "権限がありません"};
    battle.data.lv = call.Number("level");
    Store(call, battle);
    return ToJson(View(call, battle));
}

// ---------------------------------------------------------------------------------------------------------- results

bool IsOpenResult(const Call& call, const BossBattle& battle) {
    const int me = call.account.user_id;
    return battle.data.status != FIGHTING && MemberOf(battle, me) && !battle.viewed.Contains(me);
}
std::string Results(Call& call) {
    return ToJson(Those(call, [&](const BossBattle& battle) { return IsOpenResult(call, battle); }));
}
std::string History(Call& call) {
    return ToJson(Those(call, [&](const BossBattle& battle) { return battle.viewed.Contains(call.account.user_id); }));
}
std::string CheckResult(Call& call) {
    const auto open = Those(call, [&](const BossBattle& battle) {
        return IsOpenResult(call, battle) && battle.data.event_id == call.Number("event_id");
    });
    return open.empty() ? "null" : ToJson(open[0]);
}
std::string Result(Call& call) {
    const BossBattle battle = Named(call);
    if (!MemberOf(battle, call.account.user_id)) throw Rejection{"BADCONDITION", "戦闘が見つかりません"};
    List<Ptr<EntityBigBossBattleMember>> best = battle.members;
    std::stable_sort(best.begin(), best.end(), [](const auto& a, const auto& b) { return a->dmg > b->dmg; });
    EntityBigBossResult result;
    result.battle_data = View(call, battle);
    const auto mvp = [&](std::size_t i, const char* place, bool& good) {
        if (i >= best.size() || best[i]->dmg == 0) return Ptr<EntityBigBossBattleMember>();
        best[i]->is_friend = call.account.friends.Contains(best[i]->user_id);
        good = call.account.given_goods.Contains(
            fmt::format("{}:{}:BigBoss{}", best[i]->user_id, battle.data.battle_id, place));
        return best[i];
    };
    result.mvp_1 = mvp(0, "Mvp1", result.good_mvp_1);
    result.mvp_2 = mvp(1, "Mvp2", result.good_mvp_2);
    result.is_viewed = battle.viewed.Contains(call.account.user_id);
    result.friend_num = call.account.friends.Count();
    result.friend_max = kMostFriends;
    result.is_friend_max = result.friend_num >= kMostFriends;
    if (battle.data.status == BEATEN) {
        const auto gold = Make<EntityBigBossGetIncentive>();
        gold->kind = static_cast<int>(INCENTIVE_KIND::GOLD);
        gold->count = 1000 * std::max(battle.data.lv, 1);
        result.get_incentive.push_back(gold);
    }
    return ToJson(result);
}
std::string ResultComplete(Call& call) {
    BossBattle battle = Named(call);
    if (!battle.viewed.Contains(call.account.user_id)) battle.viewed.push_back(call.account.user_id);
    Store(call, battle);
    return Text("success");
}

std::string RescueList(Call& call) {
    JsonResChunkGetBigBossRescueList answer;
    answer.battle_list = Those(call, [&](const BossBattle& battle) {
        if (battle.data.status != FIGHTING) return false;
        const bool entered = MemberOf(battle, call.account.user_id) != nullptr;
        answer.entry_count += entered;
        return entered || IsCalled(call, battle);
    });
    answer.rescue_entry_max = kRescueEntries;
    return ToJson(answer);
}
std::string RescueStatus(Call& call) {
    JsonResChunkCheckRescueStatus answer;
    for (const BossBattle& battle : AllBattles(call)) {
        answer.request_count +=
            battle.data.status == FIGHTING && !MemberOf(battle, call.account.user_id) && IsCalled(call, battle);
        answer.result_count += IsOpenResult(call, battle);
    }
    return ToJson(answer);
}

// What counts of a battle's record.
struct BossFacts {
    RECORD(BossFacts)
    std::string m_BigBossBattleId;
    Ptr<EntityOnlineAgentStatus> m_Helper;
};
FIELDS(BossFacts, m_BigBossBattleId, m_Helper)

// One blow with all the strength that the agent has.
std::string QuickAttack(Call& call) {
    BossFacts facts;
    Texts status;
    if (!ReadJson(call.Get("setting_data"), facts, Reading::Lenient)) throw Rejection{"BADVALIDATE", ""};
    ReadJson(call.Get("status_data"), status);
    constexpr int kStrength = 10, kMostPower = 1'000'000;
    BossBattle battle = Named(call, facts.m_BigBossBattleId);
    const int before = battle.data.hp;
    if (IsCalled(call, battle)) Enter(call, battle);
    if (battle.data.status == FIGHTING)
        Hit(battle, Fighter(call, battle),
            kStrength * std::clamp(std::atoi(status.Get("power").c_str()), 0, kMostPower));
    Store(call, battle);
    JsonDataBigBossQuickAttack answer;
    answer.damage = before - battle.data.hp;
    if (facts.m_Helper) AddHelper(call, facts.m_Helper->user_id, answer);
    return ToJson(answer);
}

}  // namespace

const ActionTable& BossActions() {
    static const ActionTable kActions{
        {"bigbossbattles/entrymybattle", BeginOwn},
        {"bigbossbattles/entryrescuebattle", BeginRescue},
        {"bigbossbattles/getbattle", OwnBattle},
        {"bigbossbattles/getbattlefromid", FromId},
        {"bigbossbattles/updateadddmg", AddDamage},
        {"bigbossbattles/updatehalfwaybattle", Halfway},
        {"battles/setbigbossbattle", SetBattle},
        {"bigbossbattles/setmybattle", SetBattle},
        {"bigbossbattles/setrescuebattle", SetBattle},
        {"bigbossbattles/getnewbattlelog", NewLog},
        {"bigbossbattles/getbattlelog", Log},
        {"bigbossbattles/getbattlemember", Members},
        {"bigbossbattles/requestrescuebattle", CallForHelp},
        {"bigbossbattles/resetbattle", Reset},
        {"bigbossbattles/setlevelagentrapture", SetLevel},
        {"bigbossbattles/quickattack", QuickAttack},
        {"bigbossbattles/getresult", Result},
        {"bigbossbattles/getresultlist", Results},
        {"bigbossbattles/gethistorylist", History},
        {"bigbossbattles/getraptureentrylist", Nothing},
        {"bigbossbattles/checkresult", CheckResult},
        {"bigbossbattles/resultcomplete", ResultComplete},
        {"bigbossbattles/getrescuelist", RescueList},
        {"bigbossbattles/checkrescuestatus", RescueStatus},
    };
    return kActions;
}

}  // namespace zel
