// Events: how far everybody has come in their present run, and what that brings.
#pragma once

#include "actions.h"

namespace zel {

struct EntityEventQuest;
struct JsonResChunkBattleResult;

// Writes into the records of events, and of the exchanges, sales and votes that belong to them, when they run now, or
// next. Runs have their numbers, `event_re`; a new one begins to count when it is announced.
void TurnCalendar(ServerContent& content, DateTime now);
std::string NewsOfToday(const ServerContent& content, DateTime now);  // as a part of a page

const EntityEventQuest* FindEvent(const ServerContent& content, int event_id);
// How long a run lasts, or has lasted. What it brings is made for a week: a longer one has as much more of it.
int WeeksOfRun(const ServerContent& content, int event_id, int run);

// What an account holds of older runs doesn't count any more.
EventProgress ProgressIn(const Account& account, const EntityEventQuest& event);
// The caller's, to change; a rejection when there is no such event.
EventProgress& ProgressOf(Call& call, int event_id);

// What a battle that was won says of itself.
struct EventBattle {
    int stage_id = 0;
    bool is_hard = false, is_very_hard = false;
    List<AGENT_ID> party;
};
void CountForEvent(Call& call, const EventBattle& battle, JsonResChunkBattleResult& answer);

// Pays what is due: to everybody the places of rankings that have ended, and to the caller all that older runs still owe.
void SettleEvents(Call& call);

}  // namespace zel
