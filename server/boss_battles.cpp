/*
 * Runs the battles against bosses that players fight together, from finding a boss to what a
 * caller sees of it. A battle is one BossBattle, kept as JSON under "boss" with its id: Begin
 * makes it, Enter and Hit change it, and Store has to follow or the change is lost. Residents
 * don't act on a clock of their own. When battles are read and settling is due, Live makes up for
 * the time since the battle's lived in steps of kPace. Reading goes through AllBattles, and View
 * turns a battle into what the caller gets.
 */
#include "boss_battles.h"

#include "boss_stages.h"
#include "data/defs/enemy_def.h"
#include "events.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

FIELDS(BossPart, point_bonus, team_rate, score_bonus, score, has_left, result)
FIELDS(BossBlow, user_id, dmg, ticks)
FIELDS(BossBattle, data, members, log, blows, counted, viewed, log_number, asked_friends, asked_team, asked_all, parts,
       lived, is_lost)

// ---- The battle -----------------------------------------------------------------------------------------------------

bool GoesOn(const BossBattle& battle) {
    // A battle of one attack is over once that attack is counted, even if time and hp are left.
    return IsOpen(battle) && !battle.is_lost && !(battle.data.once_battle && battle.data.attack_count > 0);
}
Ptr<EntityBigBossBattleMember> MemberOf(const BossBattle& battle, int user_id) {
    // Finds those who left too, because leaving is noted in parts and the member stays in the
    // list. Null if the player was never entered.
    for (const auto& member : battle.members)
        if (member->user_id == user_id) return member;
    return nullptr;
}
bool IsIn(const BossBattle& battle, int user_id) {
    const BossPart* part = battle.parts.Find(user_id);
    // A member without a part counts as being in; only a part marked has_left takes them out.
    return MemberOf(battle, user_id) && !(part && part->has_left);
}
bool IsRewarded(const BossBattle& battle, int user_id) {
    const auto member = MemberOf(battle, user_id);
    // Whoever left still gets a reward if the boss was beaten and they did damage to it. HitLate
    // gives 1 damage for this reason.
    return IsIn(battle, user_id) || (battle.data.status == BEATEN && member && member->dmg > 0);
}
void Store(Call& call, const BossBattle& battle) {
    // Replaces what was stored under this id as a whole.
    call.server.Players().Store("boss", battle.data.battle_id, ToJson(battle));
}

namespace {
enum LogType { CAME = 1, STRUCK = 2 };
void Tell(BossBattle& battle, const EntityBigBossBattleMember& member, LogType type, int dmg, DateTime time) {
    const auto entry = Make<EntityBigBossBattleLog>();
    // The number is raised first, so the first entry is 00000001. Filled up to eight digits, the
    // ids sort as text in the order they were given.
    entry->log_id = fmt::format("{:08}", ++battle.log_number);
    entry->user_id = member.user_id;
    entry->type = type;
    entry->nickname = member.nickname;
    entry->agent = member.agent;
    entry->dmg = dmg;
    entry->time = time;
    battle.log.push_back(entry);
}
}  // namespace

EntityBigBossBattleMember& Enter(Call& call, BossBattle& battle, const Account& account, DateTime time) {
    // Set before the search, so that somebody who left and comes back is in again with the damage
    // done before.
    battle.parts[account.user_id].has_left = false;
    // A known member is returned as it was: name and agents stay those of the first entry.
    if (const auto member = MemberOf(battle, account.user_id)) return *member;
    const auto member = Make<EntityBigBossBattleMember>();
    member->user_id = account.user_id;
    member->nickname = account.nickname;
    if (const auto agent = Shown(call, account, 0)) member->agent = agent->id;
    if (const auto agent = Shown(call, account, 1)) member->agent_2 = agent->id;
    battle.members.push_back(member);
    // Whoever found it doesn't join: as long as nobody has struck, the log is empty and the boss new.
    if (account.user_id != battle.data.user_id) Tell(battle, *member, CAME, 0, time);
    // The member is held by a Ptr in the list, so the reference stays valid when others join
    // later.
    return *member;
}
void Hit(BossBattle& battle, EntityBigBossBattleMember& member, int dmg, DateTime time) {
    // A blow takes no more than is left: 500 against 300 hp counts as 300 and beats the boss. This
    // keeps hp from falling below 0, which the clamp itself needs. A negative blow counts as 0,
    // and is still written to the log.
    dmg = std::clamp(dmg, 0, battle.data.hp);
    member.dmg = Sum(member.dmg, dmg);
    member.evaluation_score = Sum(member.evaluation_score, dmg);
    battle.data.hp -= dmg;
    if (battle.data.hp == 0) battle.data.status = BEATEN;
    // The time given here matters later: HitLate takes the last entry of a beaten boss as the
    // moment it fell.
    Tell(battle, member, STRUCK, dmg, time);
}

// Counts a blow that is told when the battle is already over. What decides is when the turn was
// played, not when it arrived.
void HitLate(BossBattle& battle, EntityBigBossBattleMember& member, int dmg, DateTime turn) {
    constexpr double kRounding = 1;  // both clocks tell whole seconds
    const bool has_fallen = battle.data.status == BEATEN && !battle.log.empty();
    // The end is the fall of the boss if it fell, and otherwise the end of its time.
    const DateTime end = has_fallen ? battle.log.back()->time : battle.data.end_date;
    // A turn played one second after the end still counts; a later one is dropped without an
    // answer to the caller.
    if (turn > end.AddSeconds(kRounding)) return;
    if (has_fallen) {
        // Nobody loses what they have been told of it. Whoever has no part yet took part all the same.
        if (member.dmg > 0) return;
        // The boss has no hp left to take, so 1 is added by hand instead of through Hit. It is
        // enough for IsRewarded, which asks for more than 0.
        ++member.dmg, ++member.evaluation_score;
        Tell(battle, member, STRUCK, 1, end);
        return;
    }
    // What somebody has seen stays.
    const bool is_seen = !battle.viewed.empty() || std::ranges::any_of(battle.parts, [](const auto& part) {
        return part.second.result != nullptr;
    });
    // The blow is logged at the end of the battle and can still beat the boss. Once somebody has
    // seen the outcome it is dropped, as it would change what they saw.
    if (!is_seen) Hit(battle, member, dmg, end);
}

// Makes the battle but neither stores it nor enters the owner; both are left to the caller.
BossBattle Begin(const Account& owner, const BossStage& stage, bool is_hard, bool is_very_hard) {
    const BossStrength strength = StrengthOf(stage, is_hard, is_very_hard);
    // A boss without hp couldn't be struck: Hit would take 0 from it and call it beaten at once.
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
    data.bigboss_notype = stage.has_no_colour;
    data.lv = strength.lv;
    // hp falls with the blows, while hp_max stays and is what the shares of the residents are
    // taken from.
    data.hp = data.hp_max = strength.hp;
    data.rest_skill_turn = strength.skill_turn;
    data.rescue_disable = !stage.is_shared;
    data.once_battle = stage.is_once;
    data.end_date = Now().AddSeconds(kBossDuration);
    // The residents' time starts here, so their first blow is due kPace seconds later.
    battle.lived = Now();
    return battle;
}

// ---- Residents ------------------------------------------------------------------------------------------------------
// Nobody plays alone: residents find bosses and call, come when they are called, and strike while players are away.

namespace {

constexpr double kRescue = 600;  // seconds that a call for help is heard

bool IsResident(Call& call, int user_id) {
    // Somebody who can't be found counts as no resident.
    const Ptr<const Account> player = Look(call, user_id);
    return player && player->is_resident;
}
bool Suits(const Account& player, int lv) {
    const int own = LevelOf(player);
    // A player of level 90 suits bosses from level 30, as 2 * 30 + 30 = 90, up to 90 + 30 + 15 =
    // 135. At level 30 the upper end is 30 + 10 + 15 = 55, and there is no lower one.
    return lv <= own + own / 3 + 15 && 2 * lv + 30 >= own;
}

bool WasAsked(DateTime time, DateTime now) { return now.SecondsSince(time) < kRescue; }
// A team is asked once for a shadow of its own, and may come as long as that is there.
bool WasTeamAsked(const BossBattle& battle, DateTime now) {
    return EnemyDef::IsBigBossTeamRapture(battle.data.enemy_id) ? battle.asked_team != DateTime()
                                                                : WasAsked(battle.asked_team, now);
}
bool Comes(const BossBattle& battle, const Account& owner, const Account& other, DateTime now) {
    if (battle.data.rescue_disable || other.user_id == owner.user_id) return false;
    // A resident's battle needs no call: other residents come anyway, and players if the level
    // suits them. The battles of players go by the calls below.
    if (owner.is_resident) return other.is_resident || Suits(other, battle.data.lv);
    return WasAsked(battle.asked_all, now) ||
           (WasAsked(battle.asked_friends, now) && owner.friends.Contains(other.user_id)) ||
           (WasTeamAsked(battle, now) && !owner.team_id.empty() && owner.team_id == other.team_id);
}

// A resident who fights there, or would come now. Null: none.
const Account* HelperAt(const People& everyone, const BossBattle& battle, const Account& owner, DateTime now) {
    // No newcomer is taken once three residents are there. The first comes at once, and later ones
    // in one of three cases.
    constexpr int kMost = 3;
    // The pointers lead into everyone, and so does the one returned. The caller has to keep that
    // list for as long as the helper is used.
    std::vector<const Account*> there, others;
    for (const Account& other : everyone) {
        if (!other.is_resident || other.user_id == owner.user_id) continue;
        if (MemberOf(battle, other.user_id))
            there.push_back(&other);
        else if (Comes(battle, owner, other, now))
            others.push_back(&other);
    }
    const bool new_one =
        !others.empty() && static_cast<int>(there.size()) < kMost && (there.empty() || Roll(0, 2) == 0);
    const auto& from = new_one ? others : there;
    // Empty when nobody is there and nobody would come, as new_one is false without others.
    return from.empty() ? nullptr : from[static_cast<std::size_t>(Roll(0, static_cast<int>(from.size()) - 1))];
}

constexpr double kPace = 90;  // seconds between their blows

// They are to strike there, or were until its end.
bool IsLiveDue(const BossBattle& battle, DateTime now) {
    return battle.data.status == FIGHTING && !battle.data.rescue_disable &&
           std::min(now, battle.data.end_date).SecondsSince(battle.lived) >= kPace;
}
// What they did since somebody looked last.
bool Live(Call& call, BossBattle& battle) {
    const Ptr<const Account> owner = Look(call, battle.data.user_id);
    if (!owner) return false;
    const People everyone = Everyone(call);
    const DateTime now = Now();
    bool changed = false;
    // One round for each 90 seconds: after 600 seconds there are 6, and the 60 left over stay for
    // the next time, because lived moves by whole steps. A beaten boss ends the loop too.
    while (IsLiveDue(battle, now)) {
        // Moved before anything can skip the round; otherwise a round without a helper would
        // repeat for ever.
        battle.lived = battle.lived.AddSeconds(kPace);
        const Account* helper = HelperAt(everyone, battle, *owner, battle.lived);
        // Resident owners strike themselves if nobody else comes. In a player's battle nothing
        // happens then.
        if (!helper && owner->is_resident) helper = owner.get();
        if (!helper) continue;
        // Between 1.2 and 3.2 percent of the full hp. The 1 added below keeps the blow from being
        // 0 for a boss with few hp.
        const double share = Roll(12, 32) / 1000.0;
        Hit(battle, Enter(call, battle, *helper, battle.lived), static_cast<int>(share * battle.data.hp_max) + 1,
            battle.lived);
        changed = true;
    }
    // Tells whether somebody struck. SettleBattles doesn't store a battle in which nobody did.
    return changed;
}

void SettleBattles(Call& call) {
    constexpr double kKept = 21 * 86400;
    const DateTime now = Now();
    for (const BossBattle& battle : LooksAt(call.server.Players().ReadAll<BossBattle>("boss"))) {
        if (now.SecondsSince(battle.data.end_date) > kKept) {
            // Rewards are posted 21 days after the end at the latest. It must come before Remove,
            // which deletes the record they are worked out from.
            PostRewards(call, battle);
            call.server.Players().Remove("boss", battle.data.battle_id);
        } else if (IsLiveDue(battle, now)) {
            // The battles read here are for looking at. Members and log are held by Ptr, so a
            // plain copy would still share them.
            BossBattle lively = DeepCopy(battle);
            if (Live(call, lively)) Store(call, lively);
        }
    }
}

}  // namespace

BossBattles AllBattles(Call& call) {
    // Settling comes first, so the list read afterwards already has the new blows and lacks the
    // battles removed.
    if (call.server.IsDue("boss")) SettleBattles(call);
    return LooksAt(call.server.Players().ReadAll<BossBattle>("boss"));
}
BossBattle Named(Call& call, const std::string& id) {
    for (const BossBattle& battle : AllBattles(call))
        if (battle.data.battle_id == id) return DeepCopy(battle);
    throw Rejection{"BADCONDITION", "戦闘が見つかりません"};
}

bool Runs(Call& call, int event_id) {
    const EntityEventQuest* event = FindEvent(call.server.content, event_id);
    return event && event->start_date <= Now() && Now() <= event->end_date;
}

void FindBosses(Call& call) {
    const DateTime now = Now();
    // Two bosses in even hours and three in odd ones.
    const int wanted = 2 + now.Split().hour % 2;
    const People everyone = Everyone(call);
    std::vector<const Account*> finders;
    for (const Account& other : everyone)
        if (other.is_resident) finders.push_back(&other);
    int open = 0;
    List<int> known;
    for (const BossBattle& battle : AllBattles(call)) {
        if (!IsOpen(battle, now)) continue;
        // A resident whose battle is still open doesn't find another one. This is done before the
        // next check, so it also holds for battles that don't suit the caller.
        std::erase_if(finders, [&](const Account* each) { return each->user_id == battle.data.user_id; });
        if (!IsResident(call, battle.data.user_id) || !Suits(call.account, battle.data.lv)) continue;
        known.push_back(battle.data.stage_id);
        // Counts those the caller hasn't joined. The stage is known either way, so a boss already
        // joined isn't found a second time while it is open.
        open += !MemberOf(battle, call.account.user_id);
    }
    std::vector<const BossStage*> stages;
    for (const auto& [id, stage] : BossStages())
        if (stage.is_shared && !stage.is_once && !stage.IsExtreme() && stage.area_no < 3 && !known.Contains(id) &&
            !EnemyDef::IsBigBossAgentRapture(stage.boss) && Suits(call.account, stage.lv) &&
            (stage.event_id == 0 || Runs(call, stage.event_id)))
            stages.push_back(&stage);
    for (; open < wanted && !finders.empty() && !stages.empty(); ++open) {
        // Picks one at random and takes it out of its list, so within this call no resident finds
        // two bosses and no boss is found twice.
        const auto take = [](auto& from) {
            const auto at = from.begin() + Roll(0, static_cast<int>(from.size()) - 1);
            const auto taken = *at;
            from.erase(at);
            return taken;
        };
        const Account& finder = *take(finders);
        BossBattle battle = Begin(finder, *take(stages), false, false);
        // They were found at different times.
        const int minutes = Roll(2, 25);
        // End and start go back by the same time. A boss found 10 minutes ago has 10 minutes less
        // to go, and Live finds 600 / 90 = 6 blows to make up for.
        battle.data.end_date = battle.data.end_date.AddSeconds(-60 * minutes);
        battle.asked_all = battle.lived = Now().AddSeconds(-60 * minutes);
        Enter(call, battle, finder);
        // The finder was just entered into an empty battle and so is members[0]. The first blow
        // takes a twentieth: 50,000 of 1,000,000 hp.
        Hit(battle, *battle.members[0], battle.data.hp_max / 20, battle.lived);
        Live(call, battle);
        // Stored whatever Live says, since the battle is new and would be gone otherwise.
        Store(call, battle);
    }
}

void HelpOut(Call& call, BossBattle& battle, int dmg) {
    if (!IsOpen(battle)) return;
    for (const auto& member : battle.members)
        if (member->user_id != call.account.user_id && !IsResident(call, member->user_id)) return;
    const Ptr<const Account> owner = Look(call, battle.data.user_id);
    const People everyone = Everyone(call);
    if (const Account* helper = owner ? HelperAt(everyone, battle, *owner, Now()) : nullptr)
        Hit(battle, Enter(call, battle, *helper), dmg / 2);
}

// ---- As the caller sees it ------------------------------------------------------------------------------------------

bool IsCalled(Call& call, const BossBattle& battle) {
    const Ptr<const Account> owner = Look(call, battle.data.user_id);
    return owner && IsOpen(battle) && Comes(battle, *owner, call.account, Now());
}

Ptr<EntityBigBossData> View(Call& call, const BossBattle& battle) {
    // A copy, so the fields worked out for this caller don't get into the stored battle.
    const auto view = Make<EntityBigBossData>(battle.data);
    const Account& me = call.account;
    const auto member = MemberOf(battle, me.user_id);
    const Ptr<const Account> owner = Look(call, view->user_id);
    const DateTime last_call = std::max({battle.asked_friends, battle.asked_team, battle.asked_all});
    view->is_owner = view->user_id == me.user_id;
    view->is_entry = IsIn(battle, me.user_id);
    // Stays true once anybody was called, while the flags for friends, team and others below end
    // with their calls.
    view->is_rescue = last_call != DateTime();
    view->is_friend = me.friends.Contains(view->user_id);
    view->is_team = owner && !me.team_id.empty() && owner->team_id == me.team_id;
    // A battle whose time ran out is still stored as FIGHTING; OVER is set here for the view.
    // is_timeout reads the status and so has to come after it.
    if (view->status == FIGHTING && !IsOpen(battle)) view->status = OVER;
    view->is_timeout = view->status == OVER;
    view->dmg = member ? member->dmg : 0;
    view->score = battle.parts.Get(me.user_id).score;
    view->entry_count = battle.members.Count();
    view->last_log_id = battle.log.empty() ? "" : battle.log.back()->log_id;
    view->is_sent_friend = view->is_rescue_friend = WasAsked(battle.asked_friends, Now());
    view->is_sent_team = view->is_rescue_team = WasTeamAsked(battle, Now());
    view->is_rescue_other = WasAsked(battle.asked_all, Now());
    // Ten minutes after the latest of the three calls.
    view->valid_rescue_time = last_call.AddSeconds(kRescue);
    return view;
}

int LevelOf(const Account& player) {
    // The highest of the stored level, the shown agent and the agents lent out, and at least 1
    // without an agent. Suits measures bosses by it, and so does the choice of a shadow after a
    // battle.
    int lv = std::max(player.level, player.agent ? player.agent->lv : 1);
    for (const Ptr<EntityOnlineAgentStatus>& lent : player.helpers)
        if (lent) lv = std::max(lv, lent->lv);
    return lv;
}

}  // namespace zel
