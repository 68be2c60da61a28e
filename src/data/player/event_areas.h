// The areas of an event: which it has now, which can be entered, and which waits to be opened. Each kind of event has
// its own order; all of them stand in one table.
#pragma once

#include "engine/base/checked.h"

namespace zel {

struct QuestAreaData;

enum class EventState { Gone, New, Running, Cleared };

}  // namespace zel

namespace zel::EventDef {

// Those that it has now, as they are listed. The second half of an event may bring more.
List<Ptr<QuestAreaData>> GetAreas(int event_id);
// Those of them that the player gets to see.
List<Ptr<QuestAreaData>> GetListedAreas(int event_id);
// May it be played now? Where keys open areas, the others can be entered for one.
bool IsAreaOpen(const QuestAreaData& area);
// It has never been entered, and its turn has come.
bool CanUnlock(const QuestAreaData& area);
// Cleared in any of the modes in which that counts.
bool IsAreaDone(const QuestAreaData& area);
// Whoever has won all of it before finds every stage open.
bool IsAllOpen(int event_id);

// Stages of its running sub event that stand beside the area's own.
List<int> GetSubEventStages(const QuestAreaData& area);
int GetBigBossSkipsLeft();  // today

EventState GetState(int event_id);
std::string WhyNoTowers();  // "ランタンの丘 1-10をクリアで開放"; empty once they are there

}  // namespace zel::EventDef
