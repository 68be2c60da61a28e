// What a map shows of a stage: whether it can be played, was won, and what of its missions is done.
#pragma once

#include "data/player/quest_progress.h"

namespace zel {

struct QuestStageData;
enum class EX_QUEST_DIFFICULTY : int;

struct StageMarks {
    bool is_open = false, is_next = false, is_cleared = false;
    bool has_missions = false;  // and something to show of them
    UserQuestUnlockData::Missions missions{};
    EX_QUEST_DIFFICULTY way{};  // on which they were done
    std::string why;            // it can't be played; empty when it can
    std::string terms;          // under which it will open, where that takes more than to get there

    bool IsComplete() const { return missions[0] && missions[1] && missions[2]; }
};
// The last levels of an event's big boss. Each opens when a certain one before them falls to its finder alone, at one
// go.
struct ExtremeLevels {
    int first = 0;
    std::array<int, 3> goals{};
};
ExtremeLevels ExtremeLevelsOf(int area_id);

// Only events know other difficulties.
StageMarks MarksOf(const QuestStageData& stage, EX_QUEST_DIFFICULTY difficulty);

}  // namespace zel
