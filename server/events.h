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

// Once a ranking has ended, everybody gets what their place earns.
void PayPlaces(Call& call);

}  // namespace zel
