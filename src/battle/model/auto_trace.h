// The search that traces for the player. It works on numbers, so that it can run beside the game.
#pragma once

#include <array>

#include "engine/base/checked.h"

namespace zel {

// What a search knows of the board; cells are counted row by row.
struct AutoTraceMap {
    static constexpr int kSize = 6;
    std::array<int, kSize * kSize> kinds{};    // normalised; negative where nothing can be traced
    std::array<int, kSize * kSize> bonuses{};  // what an enemy there is worth; a panel is worth 1
};

struct AutoTrace {
    List<int> cells;  // in the order of the trace; empty when there is none
    int rate = 0;
};

// The best trace of that kind, or one of the best. Long groups are searched in part only: an answer now is worth more
// than the best one.
AutoTrace FindAutoTrace(const AutoTraceMap& map, int kind, int seed);

// Any three of that kind that hang together.
AutoTrace FindAnyTrace(const AutoTraceMap& map, int kind);

}  // namespace zel
