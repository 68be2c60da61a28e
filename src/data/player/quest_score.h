// A finished battle in the rankings of this device.
#pragma once

#include <tuple>

#include "engine/record/codec.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct QuestScoreData {
    RECORD(QuestScoreData)
    AGENT_ID agent_id{};
    int turn = 0, score = 0, floor = 0;
    std::int64_t create_seconds = 0;  // since the year 1

    // For sorting, the best first: -1 when `a` ranks before `b`. Of equals the later one does.
    static int CompareScoreDesc(const QuestScoreData& a, const QuestScoreData& b) {
        const auto rank = [](const QuestScoreData& x) { return std::tie(x.score, x.floor, x.turn, x.create_seconds); };
        return rank(a) > rank(b) ? -1 : rank(a) < rank(b);
    }
};

}  // namespace zel
