// A finished battle in the rankings of this device.
#pragma once

#include "engine/record/codec.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct QuestScoreData {
    RECORD(QuestScoreData)
    AGENT_ID agent_id{};
    int turn = 0, score = 0, floor = 0;
    std::int64_t create_seconds = 0;  // since the year 1
};

}  // namespace zel
