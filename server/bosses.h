// Shared battles against big bosses, for whatever lets one appear.
#pragma once

#include "actions.h"

namespace zel {

struct EntityBigBossData;

// Of the strongest agent that the server has seen.
int LevelOf(const Account& player);

// A boss of a surprise event appears to the caller, and waits for an hour; an unknown one that got away comes first.
// `pop_event_id`: after whose battle. Null: the event isn't on, or the caller has met another of its bosses already.
Ptr<EntityBigBossData> MeetBoss(Call& call, int stage_id, int pop_event_id);

}  // namespace zel
