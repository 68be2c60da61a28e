// Battles against big bosses. Everybody who takes part has a battle of their own; the boss's strength is kept here.
#include "bosses.h"

#include <random>

#include "boss_stages.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/quest.h"
#include "data/defs/tables/rewards.h"
#include "data/player/quest_progress.h"
#include "engine/base/text.h"
#include "events.h"
#include "net/messages/battle.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

namespace {

constexpr double kDuration = 3600, kRescue = 600;  // seconds: of a battle, and of a call for help
constexpr int kRescueEntries = 5, kMostFighters = 30, kSkipsADay = 3;
enum Status { FIGHTING = 0, BEATEN = 1, OVER = 2 };
enum LogType { CAME = 1, STRUCK = 2 };

// What a fighter has done besides damage, and what that brought once the battle was over.
struct BossPart {
    RECORD(BossPart)
    int point_bonus = 0;  // of the party, in hundredths
    float team_rate = 0;
    bool has_left = false;
    Ptr<EntityBigBossResult> result;
};
FIELDS(BossPart, point_bonus, team_rate, has_left, result)

struct BossBattle {
    RECORD(BossBattle)
    EntityBigBossData data;
    List<Ptr<EntityBigBossBattleMember>> members;
    List<Ptr<EntityBigBossBattleLog>> log;
    List<std::string> counted;  // damage, by who dealt it and when
    List<int> viewed;           // who has seen the result
    int log_number = 0;
    DateTime asked_friends, asked_team, asked_all;
    Dictionary<int, BossPart> parts;
    DateTime lived;        // when a resident struck last
    bool is_lost = false;  // an unknown one that its finder hasn't beaten: it is found again, wounded as it was
};
FIELDS(BossBattle, data, members, log, counted, viewed, log_number, asked_friends, asked_team, asked_all, parts, lived,
       is_lost)

bool IsOpen(const BossBattle& battle) { return battle.data.status == FIGHTING; }
bool IsResident(Call& call, int user_id) {
    const std::optional<Account> player = Find(call, user_id);
    return player && player->is_resident;
}
int Random(int from, int to) {
    static std::mt19937 s_Dice{std::random_device()()};
    return std::uniform_int_distribution<int>(from, to)(s_Dice);
}

// -------------------------------------------------------------------------------------------------------- the battle

void Store(Call& call, const BossBattle& battle) {
    call.server.Players().Store("boss", battle.data.battle_id, ToJson(battle));
}
Ptr<EntityBigBossBattleMember> MemberOf(const BossBattle& battle, int user_id) {
    for (const auto& member : battle.members)
        if (member->user_id == user_id) return member;
    return nullptr;
}
bool HasLeft(const BossBattle& battle, int user_id) {
    const BossPart* part = battle.parts.Find(user_id);
    return part && part->has_left;
}
bool IsIn(const BossBattle& battle, int user_id) { return MemberOf(battle, user_id) && !HasLeft(battle, user_id); }

void Tell(BossBattle& battle, const EntityBigBossBattleMember& member, LogType type, int dmg, DateTime time = Now()) {
    const auto entry = Make<EntityBigBossBattleLog>();
    entry->log_id = fmt::format("{:08}", ++battle.log_number);
    entry->user_id = member.user_id;
    entry->type = type;
    entry->nickname = member.nickname;
    entry->agent = member.agent;
    entry->dmg = dmg;
    entry->time = time;
    battle.log.push_back(entry);
}
EntityBigBossBattleMember& Enter(Call& call, BossBattle& battle, const Account& account, DateTime time = Now()) {
    battle.parts[account.user_id].has_left = false;
    if (const auto member = MemberOf(battle, account.user_id)) return *member;
    const auto member = Make<EntityBigBossBattleMember>();
    member->user_id = account.user_id;
    member->nickname = account.nickname;
    if (const auto agent = Shown(call, account, 0)) member->agent = agent->id;
    if (const auto agent = Shown(call, account, 1)) member->agent_2 = agent->id;
    battle.members.push_back(member);
    // Whoever found it doesn't join: as long as nobody has struck, the log is empty and the boss new.
    if (account.user_id != battle.data.user_id) Tell(battle, *member, CAME, 0, time);
    return *member;
}
void Hit(BossBattle& battle, EntityBigBossBattleMember& member, int dmg, DateTime time = Now()) {
    dmg = std::clamp(dmg, 0, battle.data.hp);
    member.dmg = Sum(member.dmg, dmg);
    member.evaluation_score = Sum(member.evaluation_score, dmg);
    battle.data.hp -= dmg;
    if (battle.data.hp == 0) battle.data.status = BEATEN;
    Tell(battle, member, STRUCK, dmg, time);
}

BossBattle Begin(const Account& owner, const BossStage& stage, bool is_hard, bool is_very_hard) {
    const BossStrength strength = StrengthOf(stage, is_hard, is_very_hard);
    if (strength.hp < 1) throw Rejection{"BADCONDITION", "ここには何もいません"};
    BossBattle battle;
    EntityBigBossData& data = battle.data;
    data.battle_id = RandomCode(16);
    data.user_id = owner.user_id;
    data.owner_name = owner.nickname;
    data.event_id = stage.event_id;
    data.stage_id = stage.stage_id;
    data.is_ex_mode = is_hard, data.is_ex2_mode = is_very_hard;
    data.enemy_id = strength.boss;
    data.bigboss_status_key = strength.key;
    data.lv = strength.lv;
    data.hp = data.hp_max = strength.hp;
    data.rest_skill_turn = strength.skill_turn;
    data.rescue_disable = !stage.is_shared;
    data.once_battle = stage.is_once;
    data.end_date = Now().AddSeconds(kDuration);
    battle.lived = Now();
    return battle;
}

// --------------------------------------------------------------------------------------------------------- residents
// Nobody plays alone: residents find bosses and call, come when they are called, and strike while players are away.

bool Suits(const Account& player, int lv) {
    const int own = LevelOf(player);
    return lv <= own + own / 3 + 15 && 2 * lv + 30 >= own;
}

bool WasAsked(DateTime time, DateTime now) { return now.SecondsSince(time) < kRescue; }
bool Comes(const BossBattle& battle, const Account& owner, const Account& other, DateTime now) {
    if (battle.data.rescue_disable || other.user_id == owner.user_id) return false;
    if (owner.is_resident) return other.is_resident || Suits(other, battle.data.lv);
    return WasAsked(battle.asked_all, now) ||
           (WasAsked(battle.asked_friends, now) && owner.friends.Contains(other.user_id)) ||
           (WasAsked(battle.asked_team, now) && !owner.team_id.empty() && owner.team_id == other.team_id);
}

// A resident who fights there, or would come now. Null: none.
const Account* HelperAt(const People& everyone, const BossBattle& battle, const Account& owner, DateTime now) {
    constexpr int kMost = 3;
    std::vector<const Account*> there, others;
    for (const Account& other : everyone) {
        if (!other.is_resident || other.user_id == owner.user_id) continue;
        if (MemberOf(battle, other.user_id))
            there.push_back(&other);
        else if (Comes(battle, owner, other, now))
            others.push_back(&other);
    }
    const bool new_one =
        !others.empty() && static_cast<int>(there.size()) < kMost && (there.empty() || Random(0, 2) == 0);
    const auto& from = new_one ? others : there;
    return from.empty() ? nullptr : from[static_cast<std::size_t>(Random(0, static_cast<int>(from.size()) - 1))];
}

// What they did since somebody looked last.
bool Live(Call& call, BossBattle& battle) {
    constexpr double kPace = 90;  // seconds
    const DateTime until = std::min(Now(), battle.data.end_date);
    if (!IsOpen(battle) || battle.data.rescue_disable || until.SecondsSince(battle.lived) < kPace) return false;
    const std::optional<Account> owner = Find(call, battle.data.user_id);
    if (!owner) return false;
    const People everyone = Everyone(call);
    bool changed = false;
    while (IsOpen(battle) && until.SecondsSince(battle.lived) >= kPace) {
        battle.lived = battle.lived.AddSeconds(kPace);
        const Account* helper = HelperAt(everyone, battle, *owner, battle.lived);
        if (!helper && owner->is_resident) helper = &*owner;
        if (!helper) continue;
        const double share = Random(12, 32) / 1000.0;
        Hit(battle, Enter(call, battle, *helper, battle.lived), static_cast<int>(share * battle.data.hp_max) + 1,
            battle.lived);
        changed = true;
    }
    return changed;
}

std::vector<BossBattle> AllBattles(Call& call) {
    constexpr double kKept = 21 * 86400;
    std::vector<BossBattle> battles;
    for (const Ptr<const BossBattle>& each : call.server.Players().ReadAll<BossBattle>("boss")) {
        if (Now().SecondsSince(each->data.end_date) > kKept) {
            call.server.Players().Remove("boss", each->data.battle_id);
            continue;
        }
        battles.push_back(*each);
        BossBattle& battle = battles.back();
        if (!IsOpen(battle)) continue;
        BossBattle lively = DeepCopy(battle);
        if (Live(call, lively)) {
            Store(call, lively);
            battle = lively;
        }
        if (IsOpen(battle) && battle.data.end_date < Now()) battle.data.status = OVER;
    }
    return battles;
}
BossBattle Named(Call& call, const std::string& id) {
    for (const BossBattle& battle : AllBattles(call))
        if (battle.data.battle_id == id) return DeepCopy(battle);
    throw Rejection{"BADCONDITION", "戦闘が見つかりません"};
}
BossBattle Named(Call& call) { return Named(call, call.Get("battle_id")); }

bool Runs(Call& call, int event_id) {
    const EntityEventQuest* event = FindEvent(call.server.content, event_id);
    return event && event->start_date <= Now() && Now() <= event->end_date;
}

// Somebody always needs help against something that this player can hurt.
void FindBosses(Call& call) {
    const int wanted = 2 + Now().Split().hour % 2;
    const People everyone = Everyone(call);
    std::vector<const Account*> finders;
    for (const Account& other : everyone)
        if (other.is_resident) finders.push_back(&other);
    int open = 0;
    List<int> known;
    for (const BossBattle& battle : AllBattles(call)) {
        if (!IsOpen(battle)) continue;
        std::erase_if(finders, [&](const Account* each) { return each->user_id == battle.data.user_id; });
        if (!IsResident(call, battle.data.user_id) || !Suits(call.account, battle.data.lv)) continue;
        known.push_back(battle.data.stage_id);
        open += !MemberOf(battle, call.account.user_id);
    }
    std::vector<const BossStage*> stages;
    for (const auto& [id, stage] : BossStages())
        if (stage.is_shared && !stage.is_once && !stage.IsExtreme() && stage.area_no < 3 && !known.Contains(id) &&
            !EnemyDef::IsBigBossAgentRapture(stage.boss) && Suits(call.account, stage.lv) &&
            (stage.event_id == 0 || Runs(call, stage.event_id)))
            stages.push_back(&stage);
    for (; open < wanted && !finders.empty() && !stages.empty(); ++open) {
        const auto take = [](auto& from) {
            const auto at = from.begin() + Random(0, static_cast<int>(from.size()) - 1);
            const auto taken = *at;
            from.erase(at);
            return taken;
        };
        const Account& finder = *take(finders);
        BossBattle battle = Begin(finder, *take(stages), false, false);
        // They were found at different times.
        const int minutes = Random(2, 25);
        battle.data.end_date = battle.data.end_date.AddSeconds(-60 * minutes);
        battle.asked_all = battle.lived = Now().AddSeconds(-60 * minutes);
        Enter(call, battle, finder);
        Hit(battle, *battle.members[0], battle.data.hp_max / 20, battle.lived);
        Live(call, battle);
        Store(call, battle);
    }
}

// Nobody should fight alone who has called for help: as long as no other player comes, a resident does, and strikes
// half as hard as the player has.
void HelpOut(Call& call, BossBattle& battle, int dmg) {
    if (!IsOpen(battle)) return;
    for (const auto& member : battle.members)
        if (member->user_id != call.account.user_id && !IsResident(call, member->user_id)) return;
    const std::optional<Account> owner = Find(call, battle.data.user_id);
    const People everyone = Everyone(call);
    if (const Account* helper = owner ? HelperAt(everyone, battle, *owner, Now()) : nullptr)
        Hit(battle, Enter(call, battle, *helper), dmg / 2);
}

// ------------------------------------------------------------------------------------------------------------- views

bool IsCalled(Call& call, const BossBattle& battle) {
    const std::optional<Account> owner = Find(call, battle.data.user_id);
    return owner && IsOpen(battle) && Comes(battle, *owner, call.account, Now());
}

// As the caller sees it.
Ptr<EntityBigBossData> View(Call& call, const BossBattle& battle) {
    const auto view = Make<EntityBigBossData>(battle.data);
    const Account& me = call.account;
    const auto member = MemberOf(battle, me.user_id);
    const std::optional<Account> owner = Find(call, view->user_id);
    const DateTime last_call = std::max({battle.asked_friends, battle.asked_team, battle.asked_all});
    const bool is_team_only = EnemyDef::IsBigBossTeamRapture(view->enemy_id);  // that is asked once
    view->is_owner = view->user_id == me.user_id;
    view->is_entry = IsIn(battle, me.user_id);
    view->is_rescue = last_call != DateTime();
    view->is_friend = me.friends.Contains(view->user_id);
    view->is_team = owner && !me.team_id.empty() && owner->team_id == me.team_id;
    view->is_timeout = view->status == OVER;
    view->dmg = member ? member->dmg : 0;
    view->entry_count = battle.members.Count();
    view->last_log_id = battle.log.empty() ? "" : battle.log.back()->log_id;
    view->is_sent_friend = view->is_rescue_friend = WasAsked(battle.asked_friends, Now());
    view->is_sent_team = view->is_rescue_team =
        is_team_only ? battle.asked_team != DateTime() : WasAsked(battle.asked_team, Now());
    view->is_rescue_other = WasAsked(battle.asked_all, Now());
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

// ------------------------------------------------------------------------------------------------------ one's own one

// What must fall in one battle is whole again after it.
bool GoesOn(const BossBattle& battle) {
    return IsOpen(battle) && !battle.is_lost && !(battle.data.once_battle && battle.data.attack_count > 0);
}
std::optional<BossBattle> OwnIn(Call& call, int event_id) {
    for (const BossBattle& battle : AllBattles(call))
        if (battle.data.user_id == call.account.user_id && battle.data.event_id == event_id && GoesOn(battle))
            return DeepCopy(battle);
    return {};
}
std::string OwnBattle(Call& call) {
    for (const BossBattle& battle : AllBattles(call)) {
        const bool wanted = !call.data.Contains("event_id") || battle.data.event_id == call.Number("event_id");
        if (battle.data.user_id == call.account.user_id && GoesOn(battle) && wanted) return ToJson(View(call, battle));
    }
    return "null";
}

bool IsOpenTo(Call& call, const BossStage& stage) {
    const EntityEventQuest* event = FindEvent(call.server.content, stage.event_id);
    if (!stage.is_tower && (!event || event->ex_tower_kind != EX_TOWER_KIND::BOND)) return true;
    if (stage.area_no == 3) return Lower(call.server.content.params.Get("BigBossOnlyCampEnable")) == "true";
    const std::optional<UserQuestUnlockData> quests = QuestsOf(call);
    if (!quests) return true;
    if (stage.promise > 0)
        return std::ranges::any_of(quests->_areas, [&](const Ptr<QuestUnlockParam>& area) {
            return area && area->_area_id == stage.promise / 100 && area->_stage_progress >= stage.promise % 100;
        });
    for (const Ptr<QuestUnlockParam>& area : quests->_areas) {
        if (!area || area->_area_id != stage.area_id) continue;
        if (stage.IsExtreme()) return area->_extreme > stage.stage_no - stage.FirstExtreme();
        return area->_stage_progress + 1 >= stage.stage_no;
    }
    return stage.stage_no == 1;
}

std::string BeginOwn(Call& call) {
    EntityBigBossData wanted;
    if (!ReadJson(call.json, wanted, Reading::Lenient)) throw Rejection{"BADVALIDATE", ""};
    const auto known = BossStages().find(wanted.stage_id);
    if (known == BossStages().end()) throw Rejection{"BADCONDITION", "ここには何もいません"};
    const BossStage& stage = known->second;
    const EntityEventQuest* event = FindEvent(call.server.content, stage.event_id);
    if (event && !Runs(call, stage.event_id)) throw Rejection{"BADCONDITION", "イベントは終了しました"};

    std::optional<BossBattle> own;
    for (const BossBattle& battle : AllBattles(call)) {
        if (battle.data.user_id != call.account.user_id || !IsOpen(battle)) continue;
        const bool same_place =
            stage.event_id > 0 ? battle.data.event_id == stage.event_id : battle.data.stage_id == stage.stage_id;
        if (!same_place) continue;
        if (battle.data.once_battle && !(event && event->ex_tower_kind == EX_TOWER_KIND::GUERRILLA))
            call.server.Players().Remove("boss", battle.data.battle_id);  // it went by without falling
        else
            own = DeepCopy(battle);
    }
    if (own) {
        const bool is_same = own->data.stage_id == wanted.stage_id && own->data.is_ex_mode == wanted.is_ex_mode &&
                             own->data.is_ex2_mode == wanted.is_ex2_mode;
        if (!is_same) throw Rejection{"BADCONDITION", "別の討伐が続いています"};
    } else {
        if (event && event->ex_tower_kind == EX_TOWER_KIND::GUERRILLA)
            throw Rejection{"BADCONDITION", "影は、もういません"};
        if (!IsOpenTo(call, stage)) throw Rejection{"BADCONDITION", "このステージには、まだ挑戦できません"};
        own = Begin(call.account, stage, wanted.is_ex_mode, wanted.is_ex2_mode);
        if (wanted.is_skip) {
            TermScore& skips = call.account.boss_skips;
            if (skips.Of(GameDay(Now())) >= kSkipsADay) throw Rejection{"BADCONDITION", "本日のスキップは終了しました"};
            skips.Add(GameDay(Now()), 1);
            own->data.is_skip = true;
        }
    }
    Enter(call, *own, call.account);
    Store(call, *own);
    return ToJson(View(call, *own));
}
// Whoever found it or is in there may strike, and others as long as they are called and there is room.
void Come(Call& call, BossBattle& battle) {
    const bool is_own = battle.data.user_id == call.account.user_id;
    if (!IsOpen(battle)) throw Rejection{"BADCONDITION", "この討伐は、もう終わっています"};
    if (!is_own && !IsIn(battle, call.account.user_id)) {
        if (!IsCalled(call, battle)) throw Rejection{"BADCONDITION", "救援依頼は終了しています"};
        if (battle.members.Count() >= kMostFighters) throw Rejection{"BADCONDITION", "参加人数がいっぱいです"};
        int entered = 0;
        for (const BossBattle& other : AllBattles(call)) entered += IsOpen(other) && IsIn(other, call.account.user_id);
        if (entered >= kRescueEntries) throw Rejection{"BADCONDITION", "これ以上は参加できません"};
    }
    Enter(call, battle, call.account);
}
std::string BeginRescue(Call& call) {
    BossBattle battle = Named(call);
    Come(call, battle);
    Store(call, battle);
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
                         battle.data.event_id == call.Number("event_id") && GoesOn(battle);
        if (id == "owner" ? !own : battle.data.battle_id != id) continue;
        answer.battle_data = View(call, battle);
        answer.battle_log = LogAfter(battle, "");
    }
    return answer.battle_data ? ToJson(answer) : "null";
}

// Who hasn't come into the battle, or has left it, can't change it.
EntityBigBossBattleMember& Fighter(Call& call, const BossBattle& battle) {
    if (!IsIn(battle, call.account.user_id)) throw Rejection{"BADCONDITION", "戦闘に参加していません"};
    return *MemberOf(battle, call.account.user_id);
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
        if (!IsOpen(battle)) continue;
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
            if (own.data.user_id == call.account.user_id && IsOpen(own) && own.data.event_id == told.event_id &&
                own.data.stage_id == told.stage_id)
                told.battle_id = own.data.battle_id;
    BossBattle battle = Named(call, told.battle_id);
    EntityBigBossBattleMember& fighter = Fighter(call, battle);
    battle.data.state = told.state;
    battle.data.state_num = told.state_num;
    battle.data.stun = told.stun;
    battle.data.rest_skill_turn = told.rest_skill_turn;
    battle.data.score = Sum(battle.data.score, std::max(told.score, 0));
    ++battle.data.attack_count;
    constexpr int kMostBonus = 300;
    BossPart& part = battle.parts[call.account.user_id];
    part.point_bonus = std::clamp(told.add_event_point_bonus, part.point_bonus, kMostBonus);
    part.team_rate = std::clamp(told.add_team_point_rate, part.team_rate, 3.0f);
    if (battle.data.is_skip && told.is_skip && IsOpen(battle)) Hit(battle, fighter, battle.data.hp);
    battle.is_lost = IsOpen(battle) && battle.data.user_id == call.account.user_id &&
                     EnemyDef::IsBigBossAgentRapture(battle.data.enemy_id);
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
    if (const int dmg = call.Number("add_dmg"); dmg > 0 && IsOpen(battle)) {
        Hit(battle, Fighter(call, battle), dmg);
        Store(call, battle);
    }
    return ToJson(News<JsonResChunkBigBossHalfwayBattle>(call, battle));
}
// All of it: who asks names the newest line known, and wants to read what led there.
std::string Log(Call& call) { return ToJson(LogAfter(Named(call), "")); }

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
    if (battle.data.user_id != call.account.user_id) throw Rejection{"BADCONDITION", "権限がありません"};
    if (!IsOpen(battle) || battle.data.rescue_disable) throw Rejection{"BADCONDITION", "救援は依頼できません"};
    if (call.Number("target_friend")) battle.asked_friends = Now();
    if (call.Number("target_team")) battle.asked_team = Now();
    if (call.Number("target_other")) battle.asked_all = Now();
    battle.lived = Now().AddSeconds(-60);  // the first one comes soon
    Store(call, battle);
    return Text("OK");
}
// Who found it ends it for all; whoever came to help only leaves.
std::string Reset(Call& call) {
    BossBattle battle = Named(call);
    if (!IsIn(battle, call.account.user_id) && battle.data.user_id != call.account.user_id)
        throw Rejection{"BADCONDITION", "戦闘に参加していません"};
    if (!IsOpen(battle)) return Text("OK");  // its result stays to be seen
    if (battle.data.user_id != call.account.user_id) {
        battle.parts[call.account.user_id].has_left = true;
    } else {
        battle.data.status = OVER;
        battle.data.end_date = std::min(battle.data.end_date, Now());
        if (battle.members.Count() < 2) battle.viewed.push_back(call.account.user_id);  // there is nothing to tell
    }
    Store(call, battle);
    return Text("OK");
}
// Before the first blow another level can be chosen: that of another stage with the same boss.
std::string SetLevel(Call& call) {
    BossBattle battle = Named(call);
    if (battle.data.user_id != call.account.user_id) throw Rejection{"BADCONDITION", "権限がありません"};
    const int lv = call.Number("level");
    if (lv == battle.data.lv) return ToJson(View(call, battle));
    const auto now = BossStages().find(battle.data.stage_id);
    constexpr int kLowest = 300;
    const BossStage* chosen = nullptr;
    for (const auto& [id, stage] : BossStages())
        if (now != BossStages().end() && stage.area_id == now->second.area_id && stage.boss == battle.data.enemy_id &&
            stage.lv == lv && lv >= kLowest && lv < now->second.lv)
            chosen = &stage;
    if (!chosen || !battle.log.empty() || !IsOpen(battle)) throw Rejection{"BADCONDITION", "レベルを変更できません"};
    const BossStrength strength = StrengthOf(*chosen, false, false);
    battle.data.stage_id = chosen->stage_id;
    battle.data.lv = strength.lv;
    battle.data.hp = battle.data.hp_max = strength.hp;
    battle.data.rest_skill_turn = strength.skill_turn;
    Store(call, battle);
    return ToJson(View(call, battle));
}

// ---------------------------------------------------------------------------------------------------------- results

bool IsOpenResult(const Call& call, const BossBattle& battle) {
    const int me = call.account.user_id;
    const bool has_passed = battle.data.once_battle && battle.data.status != BEATEN;  // alone, and it got away
    return !IsOpen(battle) && !has_passed && IsIn(battle, me) && !battle.viewed.Contains(me);
}
std::string Results(Call& call) {
    return ToJson(Those(call, [&](const BossBattle& battle) { return IsOpenResult(call, battle); }));
}
std::string History(Call& call) {
    auto history = Those(call, [&](const BossBattle& battle) { return battle.viewed.Contains(call.account.user_id); });
    constexpr int kShown = 50;
    std::stable_sort(history.begin(), history.end(),
                     [](const auto& a, const auto& b) { return a->end_date > b->end_date; });
    if (history.Count() > kShown) history.resize(kShown);
    return ToJson(history);
}
std::string CheckResult(Call& call) {
    const auto open = Those(call, [&](const BossBattle& battle) {
        return IsOpenResult(call, battle) && battle.data.event_id == call.Number("event_id");
    });
    return open.empty() ? "null" : ToJson(open[0]);
}

// Why somebody is rewarded.
enum Reason { DISCOVER, FRIEND, TOOK_PART, MVP_1, MVP_2, TEAM_POINT, DAMAGE };

List<Ptr<EntityBigBossBattleMember>> Best(const BossBattle& battle) {
    List<Ptr<EntityBigBossBattleMember>> best = battle.members;
    std::erase_if(best, [](const auto& member) { return member->dmg == 0; });
    std::stable_sort(best.begin(), best.end(), [](const auto& a, const auto& b) { return a->dmg > b->dmg; });
    return best;
}

List<Ptr<EntityBigBossGetIncentive>> RewardsOf(const Call& call, const BossBattle& battle) {
    constexpr int kSlab = 7204, kToken = 7411;
    const int me = call.account.user_id, lv = std::max(battle.data.lv, 1);
    const bool is_sudden =
        EnemyDef::IsBigBossGuerrilla(battle.data.enemy_id) || EnemyDef::IsBigBossAgentRapture(battle.data.enemy_id);
    const auto best = Best(battle);
    const auto is_at = [&](std::size_t place) { return place < best.size() && best[place]->user_id == me; };
    const int dealt = MemberOf(battle, me)->dmg;
    List<Ptr<EntityBigBossGetIncentive>> rewards;
    const auto give = [&](Reason reason, INCENTIVE_KIND kind, int data, int count) {
        rewards.push_back(Make<EntityBigBossGetIncentive>());
        *rewards.back() = {reason, static_cast<int>(kind), data, count};
    };
    const int slab = kSlab + battle.data.stage_id % 4;
    if (battle.data.user_id == me) give(DISCOVER, INCENTIVE_KIND::GOLD, 0, 300 * lv);
    if (call.account.friends.Contains(battle.data.user_id)) give(FRIEND, INCENTIVE_KIND::GOLD, 0, 100 * lv);
    if (dealt > 0) give(TOOK_PART, INCENTIVE_KIND::ITEM, is_sudden ? kToken : slab, 2 + lv / 50);
    if (battle.data.rescue_disable) return rewards;
    if (is_at(0)) give(MVP_1, INCENTIVE_KIND::ITEM, is_sudden ? kToken + 1 : slab, 2 + lv / 40);
    if (is_at(1)) give(MVP_2, INCENTIVE_KIND::ITEM, is_sudden ? kToken + 1 : slab, 1 + lv / 60);
    if (dealt >= battle.data.hp_max / 5) give(DAMAGE, INCENTIVE_KIND::ITEM, is_sudden ? kToken + 2 : slab, 1 + lv / 80);
    return rewards;
}

// Points of the event that the boss belongs to, or after whose battle it appeared; surprise events count the bosses.
Ptr<EntityBigBossGetEventPoint> CountPoints(Call& call, const BossBattle& battle, int dealt) {
    const auto kind = [&](int event_id) {
        const EntityEventQuest* event = FindEvent(call.server.content, event_id);
        return event && !event->sub_event_flg && battle.data.end_date.AddSeconds(-kDuration) >= event->start_date
                   ? event->ex_tower_kind
                   : EX_TOWER_KIND::MAX_NUM;
    };
    const EX_TOWER_KIND own = kind(battle.data.event_id), other = kind(battle.data.pop_event_id);
    Ptr<EntityBigBossGetEventPoint> answer;
    if (own == EX_TOWER_KIND::GUERRILLA) {
        EventProgress& progress = ProgressOf(call, battle.data.event_id);
        answer = Make<EntityBigBossGetEventPoint>();
        answer->event_acc_point = answer->event_current_point = answer->event_step_point = ++progress.step_point;
        progress.point = progress.acc_point = progress.step_point;
        for (const auto& mark : call.server.content.event_marks.Get(battle.data.event_id)) {
            if (mark->_point > progress.step_point) {
                answer->event_next_mark = mark->_point - progress.step_point;  // how far it is
                break;
            }
            if (mark->_point < progress.step_point || mark->_kind == 0) continue;
            EntityIncentive prize;
            prize.title = "討伐数到達報酬";
            prize.kind = mark->_kind, prize.data = mark->_data, prize.count = mark->_count;
            call.account.Post(prize);
            answer->event_mark_incentives.push_back(Make<EntityIncentive>(prize));
        }
    }
    const int event_id =
        own == EX_TOWER_KIND::BIG_BOSS ? battle.data.event_id
        : other == EX_TOWER_KIND::POINT || other == EX_TOWER_KIND::BIG_BOSS || other == EX_TOWER_KIND::FORTRESS
            ? battle.data.pop_event_id
            : 0;
    if (!event_id) return answer;
    if (!answer) answer = Make<EntityBigBossGetEventPoint>();
    const BossPart* part = battle.parts.Find(call.account.user_id);
    const float share = static_cast<float>(dealt) / static_cast<float>(std::max(battle.data.hp_max, 1));
    const int first = std::max(call.server.content.event_rules.Get(event_id).points, 10);
    answer->event_point_id = event_id;
    answer->event_bonus_rate = 1 + static_cast<float>(part ? part->point_bonus : 0) / 100;
    answer->event_get_point =
        static_cast<int>(static_cast<float>(first) * (1 + static_cast<float>(battle.data.lv) / 20) * (0.5f + share) *
                         answer->event_bonus_rate);
    EventProgress& progress = ProgressOf(call, event_id);
    progress.point = Sum(progress.point, answer->event_get_point);
    progress.acc_point = Sum(progress.acc_point, answer->event_get_point);
    answer->event_acc_point = progress.acc_point;
    answer->event_current_point = progress.point;
    return answer;
}

// Counted when the player first looks at it, and then the same for good.
Ptr<EntityBigBossResult> Settle(Call& call, const BossBattle& battle) {
    const auto result = Make<EntityBigBossResult>();
    const int dealt = MemberOf(battle, call.account.user_id)->dmg;
    if (battle.data.status != BEATEN || (dealt == 0 && battle.data.user_id != call.account.user_id)) return result;
    result->get_incentive = RewardsOf(call, battle);
    if (dealt == 0) return result;
    result->event_point = CountPoints(call, battle, dealt);
    const auto stage = BossStages().find(battle.data.stage_id);
    if (stage == BossStages().end()) return result;
    const double share = static_cast<double>(dealt) / std::max(battle.data.hp_max, 1);
    const int score =
        static_cast<int>(share * StrengthOf(stage->second, battle.data.is_ex_mode, battle.data.is_ex2_mode).score);
    result->score_data = CountBossScore(call, score);
    if (call.account.team_id.empty()) return result;
    const BossPart* part = battle.parts.Find(call.account.user_id);
    const int points = static_cast<int>(share * 20 * battle.data.lv * (1 + double{part ? part->team_rate : 0}));
    const TeamCount team = CountForTeam(call, points);
    result->score_data->team_incentives = team.earned;
    result->score_data->team_next_mark = team.next_mark;
    result->score_data->current_team_score = team.team;
    result->score_data->personal_team_score = team.personal;
    const auto reward = Make<EntityBigBossGetIncentive>();
    *reward = {TEAM_POINT, 0, 0, points};
    if (points > 0) result->get_incentive.push_back(reward);
    return result;
}
std::string Result(Call& call) {
    BossBattle battle = Named(call);
    const int me = call.account.user_id;
    if (!IsIn(battle, me)) throw Rejection{"BADCONDITION", "戦闘が見つかりません"};
    EntityBigBossResult result;
    if (!IsOpen(battle)) {
        BossPart& part = battle.parts[me];
        if (!part.result) {
            part.result = Settle(call, battle);
            Store(call, battle);
        }
        result = *part.result;
    }
    result.battle_data = View(call, battle);
    const auto best = Best(battle);
    const auto mvp = [&](std::size_t i, const char* place, bool& good) {
        if (i >= best.size() || battle.data.rescue_disable) return Ptr<EntityBigBossBattleMember>();
        const std::optional<Account> player = Find(call, best[i]->user_id);
        best[i]->is_friend = call.account.friends.Contains(best[i]->user_id);
        best[i]->good_count = player ? player->goods : 0;
        good = call.account.given_goods.Contains(
            fmt::format("{}:{}:BigBoss{}", best[i]->user_id, battle.data.battle_id, place));
        return best[i];
    };
    result.mvp_1 = mvp(0, "Mvp1", result.good_mvp_1);
    result.mvp_2 = mvp(1, "Mvp2", result.good_mvp_2);
    result.is_viewed = battle.viewed.Contains(me);
    result.is_guerrilla = EnemyDef::IsBigBossGuerrilla(battle.data.enemy_id);
    result.is_agent_rapture = EnemyDef::IsBigBossAgentRapture(battle.data.enemy_id);
    result.is_team_rapture = EnemyDef::IsBigBossTeamRapture(battle.data.enemy_id);
    result.is_neo_rapture = EnemyDef::IsBigBossNeoRapture(battle.data.enemy_id);
    result.friend_num = call.account.friends.Count();
    result.friend_max = kMostFriends;
    result.is_friend_max = result.friend_num >= kMostFriends;
    return ToJson(result);
}
std::string ResultComplete(Call& call) {
    BossBattle battle = Named(call);
    const int me = call.account.user_id;
    if (IsOpen(battle) || !IsIn(battle, me)) throw Rejection{"BADCONDITION", "戦闘が終わっていません"};
    if (!battle.viewed.Contains(me)) battle.viewed.push_back(me);
    Store(call, battle);
    return Text("success");
}

// ----------------------------------------------------------------------------------------------------------- rescues

std::string RescueList(Call& call) {
    FindBosses(call);
    JsonResChunkGetBigBossRescueList answer;
    answer.battle_list = Those(call, [&](const BossBattle& battle) {
        const bool is_entered = IsIn(battle, call.account.user_id);
        const bool is_gone = battle.is_lost ? battle.data.user_id == call.account.user_id : !GoesOn(battle);
        if (!IsOpen(battle) || is_gone || battle.data.rescue_disable) return false;
        answer.entry_count += is_entered;
        return is_entered || IsCalled(call, battle);
    });
    std::ranges::stable_sort(answer.battle_list, std::greater(), [](const auto& battle) {
        return 4 * battle->is_owner + 2 * battle->is_entry + (battle->is_friend || battle->is_team);
    });
    answer.rescue_entry_max = kRescueEntries;
    return ToJson(answer);
}
std::string RescueStatus(Call& call) {
    FindBosses(call);
    JsonResChunkCheckRescueStatus answer;
    const int me = call.account.user_id;
    for (const BossBattle& battle : AllBattles(call)) {
        answer.request_count += !MemberOf(battle, me) && IsCalled(call, battle);
        answer.result_count += IsOpenResult(call, battle);
        const EntityEventQuest* event = FindEvent(call.server.content, battle.data.event_id);
        if (!event || event->ex_tower_kind != EX_TOWER_KIND::GUERRILLA || !IsOpen(battle)) continue;
        if (battle.is_lost && battle.data.user_id == me) continue;
        const bool is_team = EnemyDef::IsBigBossTeamRapture(battle.data.enemy_id);
        if (battle.data.user_id != me && !(is_team && IsCalled(call, battle))) continue;
        ++answer.request_guerrilla;
        answer.request_team_rapture += is_team;
        if (battle.data.user_id == me) answer.guerrilla_stage_id = battle.data.stage_id;
    }
    return ToJson(answer);
}
std::string UnknownOnes(Call& call) {
    return ToJson(Those(call, [&](const BossBattle& battle) {
        return IsOpen(battle) && EnemyDef::IsBigBossAgentRapture(battle.data.enemy_id) &&
               (battle.data.user_id == call.account.user_id || IsIn(battle, call.account.user_id) ||
                IsCalled(call, battle));
    }));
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
    Come(call, battle);
    Hit(battle, Fighter(call, battle), kStrength * std::clamp(std::atoi(status.Get("power").c_str()), 0, kMostPower));
    Store(call, battle);
    JsonDataBigBossQuickAttack answer;
    answer.damage = before - battle.data.hp;
    if (facts.m_Helper) AddHelper(call, facts.m_Helper->user_id, answer);
    return ToJson(answer);
}

}  // namespace

int LevelOf(const Account& player) {
    int lv = std::max(player.level, player.agent ? player.agent->lv : 1);
    for (const Ptr<EntityOnlineAgentStatus>& lent : player.helpers)
        if (lent) lv = std::max(lv, lent->lv);
    return lv;
}

Ptr<EntityBigBossData> MeetBoss(Call& call, int stage_id, int pop_event_id) {
    const auto stage = BossStages().find(stage_id);
    if (stage == BossStages().end() || !Runs(call, stage->second.event_id)) return nullptr;
    if (OwnIn(call, stage->second.event_id)) return nullptr;
    for (const BossBattle& old : AllBattles(call)) {
        if (!old.is_lost || !IsOpen(old) || old.data.user_id != call.account.user_id) continue;
        BossBattle found = DeepCopy(old);
        found.is_lost = false;
        found.data.end_date = Now().AddSeconds(kDuration);
        Store(call, found);
        return View(call, found);
    }
    BossBattle battle = Begin(call.account, stage->second, false, false);
    battle.data.pop_event_id = pop_event_id;
    Store(call, battle);
    return View(call, battle);
}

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
        {"bigbossbattles/getraptureentrylist", UnknownOnes},
        {"bigbossbattles/checkresult", CheckResult},
        {"bigbossbattles/resultcomplete", ResultComplete},
        {"bigbossbattles/getrescuelist", RescueList},
        {"bigbossbattles/checkrescuestatus", RescueStatus},
    };
    return kActions;
}

}  // namespace zel
