// Tables whose rows stand in the order of levels, from 0.
#pragma once

#include <algorithm>

#include "engine/base/checked.h"

namespace zel {

// The row of a level; levels beyond the table get its last one, and an empty table gives an empty row.
template <class Row>
const Row& AtLevel(const List<Row>& rows, int lv) {
    static const Row kNone{};
    return rows.empty() ? kNone : rows[std::clamp(lv, 0, rows.Count() - 1)];
}

// The last level whose sum of experience was reached.
template <class Row>
int LevelOfExp(const List<Row>& rows, int Row::*sum, int exp) {
    const auto next = std::find_if(rows.begin(), rows.end(), [&](const Row& row) { return row.*sum > exp; });
    return static_cast<int>(next - rows.begin()) - 1;
}

// How many levels a sum of experience is worth to somebody of level `lv`.
template <class ExpOfLevel>
int LevelsWon(int lv, int cap, int exp, const ExpOfLevel& expOf) {
    int won = 0;
    while (lv + won < cap && exp >= expOf(lv + won + 1)) ++won;
    return won;
}

}  // namespace zel
