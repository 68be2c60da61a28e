// What players do with big bosses: find one, call for help, come to help, strike.
#include "bosses.h"

#include <unordered_map>

#include "boss_battles.h"
#include "boss_stages.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/enemy.h"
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

// The first two limit who may come into somebody else's battle and are checked in Come; the last
// limits the skips that BeginOwn grants in one game day.
constexpr int kRescueEntries = 5, kMostFighters = 30, kSkipsADay = 3;

// ---- One's own ------------------------------------------------------------------------------------------------------

std::optional<BossBattle> OwnIn(Call& call, int event_id) {
    // AllBattles hands out battles that must not be changed, hence the deep copy for a caller who
    // wants to.
    for (const BossBattle& battle : AllBattles(call))
        if (battle.data.user_id == call.account.user_id && battle.data.event_id == event_id && GoesOn(battle))
            return DeepCopy(battle);
    return {};
}
std::string OwnBattle(Call& call) {
    for (const BossBattle& battle : AllBattles(call)) {
        // Without an event_id in the request, a battle of any event will do.
        const bool wanted = !call.data.Contains("event_id") || battle.data.event_id == call.Number("event_id");
        if (battle.data.user_id == call.account.user_id && GoesOn(battle) && wanted) return ToJson(View(call, battle));
    }
    return "null";
}

bool IsOpenTo(Call& call, const BossStage& stage) {
    const EntityEventQuest* event = FindEvent(call.server.content, stage.event_id);
    // Only stages of big boss events and of the BOND kind have to be unlocked; all others are open
    // from the start.
    if (!stage.is_tower && (!event || event->ex_tower_kind != EX_TOWER_KIND::BOND)) return true;
    if (stage.area_no == 3) return Lower(call.server.content.params.Get("BigBossOnlyCampEnable")) == "true";
    const std::optional<UserQuestUnlockData> quests = QuestsOf(call);
    if (!quests) return true;
    // The number holds area and stage together: 3020205 is stage 5 of area 30202. Where it is
    // given, it alone decides, and progress in the stage's own area isn't asked.
    if (stage.promise > 0)
        return std::ranges::any_of(quests->_areas, [&](const Ptr<QuestUnlockParam>& area) {
            return area && area->_area_id == stage.promise / 100 && area->IsStageClear(stage.promise % 100, true);
        });
    for (const Ptr<QuestUnlockParam>& area : quests->_areas) {
        if (!area || area->_area_id != stage.area_id) continue;
        // Extreme stages have a count of their own, starting from 0 at the first. If that is 41,
        // stage 43 needs _extreme to be above 2.
        if (stage.IsExtreme()) return area->_extreme > stage.stage_no - stage.FirstExtreme();
        // The stage after the last one won is open too: with a progress of 4, stages up to 5.
        return area->_stage_progress + 1 >= stage.stage_no;
    }
    // Whoever has no entry for the area yet can only start at its first stage.
    return stage.stage_no == 1;
}

// Takes up the player's running battle at this place, or begins a new one if there is none. Only a
// new one has to pass the checks for unlocking and skips.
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
        // An event has room for one battle of a player at a time, whichever its stage; outside
        // events each stage has its own.
        const bool same_place =
            stage.event_id > 0 ? battle.data.event_id == stage.event_id : battle.data.stage_id == stage.stage_id;
        if (!same_place) continue;
        // What must fall in one battle can't be taken up again, so the old one makes room for a
        // new one. Surprise bosses are kept, as they can't be begun anew here.
        if (battle.data.once_battle && !(event && event->ex_tower_kind == EX_TOWER_KIND::GUERRILLA))
            call.server.Players().Remove("boss", battle.data.battle_id);  // it went by without falling
        else
            own = DeepCopy(battle);
    }
    if (own) {
        // Another stage or difficulty is refused rather than swapped in, so a battle in progress
        // isn't dropped unnoticed.
        const bool is_same = own->data.stage_id == wanted.stage_id && own->data.is_ex_mode == wanted.is_ex_mode &&
                             own->data.is_ex2_mode == wanted.is_ex2_mode;
        if (!is_same) throw Rejection{"BADCONDITION", "別の討伐が続いています"};
    } else {
        // Such a boss comes into being in MeetBoss; here it can only be taken up while it is open.
        if (event && event->ex_tower_kind == EX_TOWER_KIND::GUERRILLA)
            throw Rejection{"BADCONDITION", "影は、もういません"};
        if (!IsOpenTo(call, stage)) throw Rejection{"BADCONDITION", "このステージには、まだ挑戦できません"};
        own = Begin(call.account, stage, wanted.is_ex_mode, wanted.is_ex2_mode);
        if (wanted.is_skip) {
            TermScore& skips = call.account.boss_skips;
            // Checked before it is counted: with 2 used the third passes, with 3 the next is
            // refused. Taking up a battle that began with a skip costs no further one.
            if (skips.Of(GameDay(Now())) >= kSkipsADay) throw Rejection{"BADCONDITION", "本日のスキップは終了しました"};
            skips.Add(GameDay(Now()), 1);
            // SetBattle looks for this mark before it lets a skip fell the boss.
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
    // The finder and whoever is already in come back without any of the limits below.
    if (!is_own && !IsIn(battle, call.account.user_id)) {
        if (!IsCalled(call, battle)) throw Rejection{"BADCONDITION", "救援依頼は終了しています"};
        if (battle.members.Count() >= kMostFighters) throw Rejection{"BADCONDITION", "参加人数がいっぱいです"};
        int entered = 0;
        // Every open battle that the caller is in counts, one's own as well, as nothing here asks
        // who found it. With 5 of them the next is refused.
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

// Ids are compared as text, so they must sort as text in the order they were made. An empty id
// gives the whole log, and without leaves out the lines of one player.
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
        // The word owner stands for the caller's own battle in the event that is named; anything
        // else must be the id of a battle.
        if (id == "owner" ? !own : battle.data.battle_id != id) continue;
        answer.battle_data = View(call, battle);
        answer.battle_log = LogAfter(battle, "");
    }
    return answer.battle_data ? ToJson(answer) : "null";
}

// Whoever hasn't come into the battle, or has left it, can't change it.
EntityBigBossBattleMember& Fighter(Call& call, const BossBattle& battle) {
    // This check also guards the next line, where MemberOf must not be null.
    if (!IsIn(battle, call.account.user_id)) throw Rejection{"BADCONDITION", "戦闘に参加していません"};
    return *MemberOf(battle, call.account.user_id);
}

// What the parties of a player promise for the score: the most counts.
void Promise(BossPart& part, const std::string& bonus) {
    constexpr float kMost = 10;
    // Text that is no number reads as 0 and changes nothing, as the bonus starts at 1 and only
    // rises. A promise of 12 is kept as 10.
    if (const float told = std::strtof(bonus.c_str(), nullptr); told > part.score_bonus)
        part.score_bonus = std::min(told, kMost);
}

// Each turn's damage has its moment, by which it is known when it comes again; only what has come on top counts then.
std::string AddDamage(Call& call) {
    BossBattle battle = Named(call);
    Fighter(call, battle);
    Promise(battle.parts[call.account.user_id], call.Get("score_bonus_total"));
    constexpr int kMost = 10'000;  // no battle of one player has as many
    List<EntityBigBossAddDmg> damage;
    if (!ReadJson(call.Get("dmg_list"), damage) || damage.Count() > kMost) throw Rejection{"BADVALIDATE", ""};
    // Holds places in battle.blows and not pointers, since adding a blow may move the whole list.
    // Only the caller's blows are in it, so equal moments of two players don't mix.
    std::unordered_map<std::int64_t, std::size_t> known;
    for (std::size_t i = 0; i < battle.blows.size(); ++i)
        if (battle.blows[i].user_id == call.account.user_id) known[battle.blows[i].ticks] = i;
    List<std::int64_t> counted;
    for (const EntityBigBossAddDmg& each : damage) {
        // Every moment goes into the answer, also one that brought nothing new, so the sender
        // learns that it has arrived.
        counted.push_back(each.ticks);
        // The size of the list is the place that a new blow gets in the next line, so the two must
        // stay together.
        const auto [at, is_new] = known.try_emplace(each.ticks, battle.blows.size());
        if (is_new) battle.blows.push_back({.user_id = call.account.user_id, .ticks = each.ticks});
        int& dealt = battle.blows[at->second].dmg;
        // The blow was counted before amounts were kept, so what is told now is taken as already
        // dealt, and nothing is added for it this time.
        if (is_new && battle.counted.Contains(fmt::format("{}:{}", call.account.user_id, each.ticks))) dealt = each.dmg;
        if (each.dmg <= dealt) continue;
        // The exchange stores the new total and gives back the old one. A blow known with 300 that
        // now comes with 450 counts for 150 more; a repeat with 450 stops at the line above.
        const int more = each.dmg - std::exchange(dealt, each.dmg);
        // Asked for each blow anew, as an earlier one in the same list may have ended the battle.
        if (!IsOpen(battle)) {
            HitLate(battle, Fighter(call, battle), more, {each.ticks});
            continue;
        }
        Hit(battle, Fighter(call, battle), more);
        HelpOut(call, battle, more);
    }
    // Cuts from the front: of 10,030 entries the 30 oldest go. It has to wait until the loop is
    // done, because known holds places that would shift.
    const auto keep_newest = [](auto& list) {
        if (const int old = list.Count() - kMost; old > 0) list.erase(list.begin(), list.begin() + old);
    };
    keep_newest(battle.blows);
    keep_newest(battle.log);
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
    // No mood lasts longer than the tables have it.
    const auto stage = BossStages().find(battle.data.stage_id);
    // For a stage that the tables no longer have, all limits are 0, and so stun and skill turns
    // become 0 too.
    const BossStrength most = stage == BossStages().end()
                                  ? BossStrength()
                                  : StrengthOf(stage->second, battle.data.is_ex_mode, battle.data.is_ex2_mode);
    battle.data.state = std::clamp(told.state, 0, static_cast<int>(BIG_BOSS_STATE::BREAK));
    battle.data.state_num = std::clamp(told.state_num, 0, battle.data.hp_max);
    battle.data.stun = std::clamp(told.stun, 0, most.stun_turn);
    battle.data.rest_skill_turn = std::clamp(told.rest_skill_turn, 0, most.skill_turn);
    ++battle.data.attack_count;
    constexpr int kMostBonus = 300;
    BossPart& part = battle.parts[call.account.user_id];
    // The lower limit is what is already there, so the bonus never sinks: after 50, a told 30
    // leaves 50, and 400 becomes 300. The team rate works the same way up to 3.
    part.point_bonus = std::clamp(told.add_event_point_bonus, part.point_bonus, kMostBonus);
    part.team_rate = std::clamp(told.add_team_point_rate, part.team_rate, 3.0f);
    // Each battle adds its score; a negative one counts as 0.
    part.score = Sum(part.score, std::max(told.score, 0));
    Promise(part, told.score_bonus_total);
    // Both the battle and the message must say skip. The blow is all the strength that is left.
    if (battle.data.is_skip && told.is_skip && IsOpen(battle)) Hit(battle, fighter, battle.data.hp);
    // This must follow the skip above, which may have felled the boss. An unknown one that still
    // stands is lost to its finder until MeetBoss brings it back.
    if (battle.data.user_id == call.account.user_id)  // whoever helps can fight on
        battle.is_lost = IsOpen(battle) && EnemyDef::IsBigBossAgentRapture(battle.data.enemy_id);
    Store(call, battle);
    return Text("OK");
}

// What has happened since the caller last asked. The caller's own lines are left out, but
// last_log_id names the newest of all, so the next question can start after it.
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
    answer.end_date = battle.data.end_date;
    return ToJson(answer);
}
// Both at once: the player's damage there, the others' back.
std::string Halfway(Call& call) {
    BossBattle battle = Named(call);
    // Damage that comes when the battle is over isn't counted here, yet the caller still gets the
    // news.
    if (const int dmg = call.Number("add_dmg"); dmg > 0 && IsOpen(battle)) {
        Hit(battle, Fighter(call, battle), dmg);
        Store(call, battle);
    }
    return ToJson(News<JsonResChunkBigBossHalfwayBattle>(call, battle));
}
// All of it: whoever asks names the newest line known, and wants to read what led there.
std::string Log(Call& call) { return ToJson(LogAfter(Named(call), "")); }

std::string Members(Call& call) {
    const BossBattle battle = Named(call);
    JsonResChunkGetBigBossBattleMember answer;
    answer.member_list = battle.members;
    // Friendship depends on who asks, so it is filled in for each request.
    for (const auto& member : answer.member_list) member->is_friend = call.account.friends.Contains(member->user_id);
    CountFriends(call, answer);
    return ToJson(answer);
}

std::string CallForHelp(Call& call) {
    BossBattle battle = Named(call);
    if (battle.data.user_id != call.account.user_id) throw Rejection{"BADCONDITION", "権限がありません"};
    if (!IsOpen(battle) || battle.data.rescue_disable) throw Rejection{"BADCONDITION", "救援は依頼できません"};
    // Each circle has its own moment. Those that aren't named keep the one from an earlier call.
    if (call.Number("target_friend")) battle.asked_friends = Now();
    if (call.Number("target_team")) battle.asked_team = Now();
    if (call.Number("target_other")) battle.asked_all = Now();
    battle.lived = Now().AddSeconds(-60);  // the first one comes soon
    Store(call, battle);
    return Text("OK");
}
// Whoever found it ends it for all; whoever came to help only leaves.
std::string Reset(Call& call) {
    BossBattle battle = Named(call);
    if (!IsIn(battle, call.account.user_id) && battle.data.user_id != call.account.user_id)
        throw Rejection{"BADCONDITION", "戦闘に参加していません"};
    if (!IsOpen(battle)) return Text("OK");  // its result stays to be seen
    if (battle.data.user_id != call.account.user_id) {
        // Only the mark is set: the member and the damage stay in the battle, so a share in the
        // reward isn't lost by leaving.
        battle.parts[call.account.user_id].has_left = true;
    } else {
        battle.data.status = OVER;
        // With this cleared MayReturn is false, so a boss that its finder gave up doesn't come
        // back.
        battle.is_lost = false;
        battle.data.end_date = std::min(battle.data.end_date, Now());
        // Marked as viewed, it is passed over by IsOpenResult, so a lone player isn't shown a
        // result.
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
    // The new level must be below that of the present stage and at least 300: from 400, anything
    // from 300 to 399 that a stage of the same area and boss has.
    for (const auto& [id, stage] : BossStages())
        if (now != BossStages().end() && stage.area_id == now->second.area_id && stage.boss == battle.data.enemy_id &&
            stage.lv == lv && lv >= kLowest && lv < now->second.lv)
            chosen = &stage;
    if (!chosen || !battle.log.empty() || !IsOpen(battle)) throw Rejection{"BADCONDITION", "レベルを変更できません"};
    const BossStrength strength = StrengthOf(*chosen, false, false);
    battle.data.stage_id = chosen->stage_id;
    battle.data.lv = strength.lv;
    // Filling the strength up takes nothing from anybody, since the check above demands an empty
    // log.
    battle.data.hp = battle.data.hp_max = strength.hp;
    battle.data.rest_skill_turn = strength.skill_turn;
    Store(call, battle);
    return ToJson(View(call, battle));
}

// ---- Rescues --------------------------------------------------------------------------------------------------------

std::string RescueList(Call& call) {
    // Comes before the list is made, so that whoever the residents call about is already in it.
    FindBosses(call);
    JsonResChunkGetBigBossRescueList answer;
    answer.battle_list = Those(call, [&](const BossBattle& battle) {
        const bool is_entered = IsIn(battle, call.account.user_id);
        // A lost boss is hidden from its finder alone; those who came to help still see it and can
        // fight on.
        const bool is_gone = battle.is_lost ? battle.data.user_id == call.account.user_id : !GoesOn(battle);
        if (!IsOpen(battle) || is_gone || battle.data.rescue_disable) return false;
        // Counted on the way, as the list itself also holds battles that the caller hasn't
        // entered. Those asks once per battle, so none counts twice.
        answer.entry_count += is_entered;
        return is_entered || IsCalled(call, battle);
    });
    // The weights rank one's own before those entered, and those before friends' and the team's:
    // own and entered makes 6, entered with a friend 3, a friend's call 1. Equal ones keep their
    // order.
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
    const DateTime now = Now();
    for (const BossBattle& battle : AllBattles(call)) {
        if (!IsOpen(battle, now) && !MemberOf(battle, me)) continue;  // most of them: all that others fought for weeks
        // MemberOf also knows who has left, so a battle that the player walked out of isn't
        // announced again.
        answer.request_count += !MemberOf(battle, me) && IsCalled(call, battle);
        answer.result_count += IsOpenResult(call, battle);
        const EntityEventQuest* event = FindEvent(call.server.content, battle.data.event_id);
        if (!event || event->ex_tower_kind != EX_TOWER_KIND::GUERRILLA || !IsOpen(battle)) continue;
        // Its finder can't take it up until it is found again.
        if (battle.is_lost && battle.data.user_id == me) continue;
        const bool is_team = EnemyDef::IsBigBossTeamRapture(battle.data.enemy_id);
        // Surprise bosses of others count only if they are meant for the team and the caller is
        // called.
        if (battle.data.user_id != me && !(is_team && IsCalled(call, battle))) continue;
        ++answer.request_guerrilla;
        answer.request_team_rapture += is_team;
        if (battle.data.user_id == me) answer.guerrilla_stage_id = battle.data.stage_id;
    }
    return ToJson(answer);
}
// Unlike in RescueList, lost ones stay in here for their finder too, as long as their time lasts.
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
    // Kept to tell afterwards how far the strength has really fallen, which is what the answer
    // calls damage.
    const int before = battle.data.hp;
    // The same rules hold as for coming to help, so a quick attack also makes the caller a member
    // and takes up one of the entries.
    Come(call, battle);
    // A power of 5,000 strikes for 50,000. The limit keeps the product at 10,000,000 at most, well
    // within an int.
    Hit(battle, Fighter(call, battle), kStrength * std::clamp(LeadingNumber(status.Get("power")), 0, kMostPower));
    Store(call, battle);
    JsonDataBigBossQuickAttack answer;
    answer.damage = before - battle.data.hp;
    if (facts.m_Helper) AddHelper(call, facts.m_Helper->user_id, answer);
    return ToJson(answer);
}

}  // namespace

// Lets the player meet the boss of a stage, either one that got away earlier or a new one. Null
// means that there is none: the stage is unknown, its event isn't on, or the player already has a
// battle going on there.
Ptr<EntityBigBossData> MeetBoss(Call& call, int stage_id, int pop_event_id) {
    const auto stage = BossStages().find(stage_id);
    if (stage == BossStages().end() || !Runs(call, stage->second.event_id)) return nullptr;
    if (OwnIn(call, stage->second.event_id)) return nullptr;
    // One that got away comes back wounded: at once while its hour lasts, and later in place of another unknown one.
    const bool is_unknown = EnemyDef::IsBigBossAgentRapture(stage->second.boss);
    for (const BossBattle& old : AllBattles(call)) {
        if (!MayReturn(old) || old.data.user_id != call.account.user_id || !(IsOpen(old) || is_unknown)) continue;
        BossBattle found = DeepCopy(old);
        if (!IsOpen(old)) {  // nobody has struck while it was away, and whoever helped is free to come again
            found.data.status = FIGHTING;
            found.lived = Now();
            // Cleared together with the results below, so that the end of the new fight is settled
            // and shown afresh, also to those who saw the old one.
            found.viewed.clear();
            for (auto& [user_id, part] : found.parts)
                part.result = nullptr, part.has_left = user_id != call.account.user_id;
        }
        found.is_lost = false;
        // It gets a full hour again, but its hp isn't touched, so earlier wounds remain.
        found.data.end_date = Now().AddSeconds(kBossDuration);
        Store(call, found);
        return View(call, found);
    }
    BossBattle battle = Begin(call.account, stage->second, false, false);
    // CountPoints reads this later to credit the event after whose battle the boss appeared. The
    // finder isn't entered yet; BeginOwn does that.
    battle.data.pop_event_id = pop_event_id;
    Store(call, battle);
    return View(call, battle);
}

const ActionTable& BossActions() {
    // Made at the first call and then kept. The three ways to report a battle share SetBattle,
    // which tells finder and helper apart by itself.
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
        {"bigbossbattles/getresult", BossResult},
        {"bigbossbattles/getresultlist", BossResults},
        {"bigbossbattles/gethistorylist", BossHistory},
        {"bigbossbattles/getraptureentrylist", UnknownOnes},
        {"bigbossbattles/checkresult", FirstBossResult},
        {"bigbossbattles/resultcomplete", BossResultSeen},
        {"bigbossbattles/getrescuelist", RescueList},
        {"bigbossbattles/checkrescuestatus", RescueStatus},
    };
    return kActions;
}

}  // namespace zel
