// A battle against a big boss. Everybody who takes part has a battle of their own; the boss's strength is kept here.
//
//   boss_battles.cpp what it is, who strikes there while players are away, and how a player sees it
//   bosses.cpp       what players do: find one, call for help, come to help, strike
//   boss_results.cpp what it brings when it is over
#pragma once

#include "bosses.h"
#include "net/records/big_boss.h"

namespace zel {

struct BossStage;

constexpr double kBossDuration = 3600;  // seconds

// What a fighter has done besides damage, and what that brought once the battle was over.
struct BossPart {
    RECORD(BossPart)
    int point_bonus = 0;  // of the party, in hundredths
    float team_rate = 0;
    float score_bonus = 1;
    int score = 0;  // all that counts for the week: the battles' own, and at last the player's share of the boss's
    bool has_left = false;
    Ptr<EntityBigBossResult> result;
};

// What a player has dealt in one turn, known by the moment at which that began. It may grow while the turn goes on.
struct BossBlow {
    RECORD(BossBlow)
    int user_id = 0, dmg = 0;
    std::int64_t ticks = 0;
};

enum BossStatus { FIGHTING = 0, BEATEN = 1, OVER = 2 };

struct BossBattle {
    RECORD(BossBattle)
    EntityBigBossData data;
    List<Ptr<EntityBigBossBattleMember>> members;
    List<Ptr<EntityBigBossBattleLog>> log;
    List<BossBlow> blows;       // that are counted
    List<std::string> counted;  // by who dealt them and when: raids that began before blows told how much they were
    List<int> viewed;           // who has seen the result
    int log_number = 0;
    DateTime asked_friends, asked_team, asked_all;
    Dictionary<int, BossPart> parts;
    DateTime lived;        // when a resident struck last
    bool is_lost = false;  // an unknown one that its finder hasn't beaten: it is found again, wounded as it was
};

inline bool IsOpen(const BossBattle& battle, DateTime now = Now()) {
    return battle.data.status == FIGHTING && battle.data.end_date >= now;
}
inline bool MayReturn(const BossBattle& battle) { return battle.is_lost && battle.data.status != BEATEN; }
// What must fall in one battle is whole again after it.
bool GoesOn(const BossBattle& battle);
Ptr<EntityBigBossBattleMember> MemberOf(const BossBattle& battle, int user_id);  // also who has left; null: never there
bool IsIn(const BossBattle& battle, int user_id);
bool IsRewarded(const BossBattle& battle, int user_id);  // also who has struck and left, once it has fallen

BossBattle Begin(const Account& owner, const BossStage& stage, bool is_hard, bool is_very_hard);
EntityBigBossBattleMember& Enter(Call& call, BossBattle& battle, const Account& account, DateTime time = Now());
void Hit(BossBattle& battle, EntityBigBossBattleMember& member, int dmg, DateTime time = Now());
// A blow of which the server hears when all is over. If its turn began in time, it counts against one that got away;
// of one that has fallen its striker still had a part.
void HitLate(BossBattle& battle, EntityBigBossBattleMember& member, int dmg, DateTime turn);
void Store(Call& call, const BossBattle& battle);

using BossBattles = decltype(LooksAt(std::vector<Ptr<const BossBattle>>()));
BossBattles AllBattles(Call& call);  // as the residents have left them until now
// To change; a rejection when there is none.
BossBattle Named(Call& call, const std::string& id);
inline BossBattle Named(Call& call) { return Named(call, call.Get("battle_id")); }
bool Runs(Call& call, int event_id);

// ---- Residents ------------------------------------------------------------------------------------------------------

// Somebody always needs help against something that this player can hurt.
void FindBosses(Call& call);
// Nobody should fight alone who has called for help: as long as no other player comes, a resident does, and strikes
// half as hard as the player has.
void HelpOut(Call& call, BossBattle& battle, int dmg);

// ---- As the caller sees it ------------------------------------------------------------------------------------------

bool IsCalled(Call& call, const BossBattle& battle);
Ptr<EntityBigBossData> View(Call& call, const BossBattle& battle);
template <class Test>
List<Ptr<EntityBigBossData>> Those(Call& call, const Test& wanted) {
    List<Ptr<EntityBigBossData>> views;
    for (const BossBattle& battle : AllBattles(call))
        if (wanted(battle)) views.push_back(View(call, battle));
    return views;
}

// ---- Results --------------------------------------------------------------------------------------------------------

bool IsOpenResult(const Call& call, const BossBattle& battle);  // the caller hasn't seen it yet
void PostRewards(Call& call, const BossBattle& battle);         // to all of whom that is true
std::string BossResult(Call& call);
std::string BossResultSeen(Call& call);
std::string BossResults(Call& call);      // that are open
std::string FirstBossResult(Call& call);  // of an event
std::string BossHistory(Call& call);

}  // namespace zel
