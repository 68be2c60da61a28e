// The tuning numbers and texts of the game: Params::Cmn()->InitUserGold.
//
// Each set is a file below assets/Param, in JSON with comments. What a file leaves out keeps its default. A name with
// "*" gives its value to all numbers, or lists of numbers, whose names fit; a point in it tells fractions from whole
// ones. Later such names and full names win:
//
//   "*TurnNum": 3,  "*HealRate": 0.2,  "*AtkRate": [0.0, 0.1, 0.2],  "LazyTurnNum": 6
//
// "x1.5" and "+1" change what earlier rules gave: "*Rate_MatchCamp": "x1.5" is half more for all of them.
#pragma once

#include "engine/record/codec.h"

namespace zel {

class BackgroundLoad;

// "*" stands for any letters.
bool FitsRule(std::string_view name, std::string_view rule);

// False, with the reason in the log, when the text can't be read. Rules that come to nothing are told, too.
bool ReadParameters(const TypeInfo& type, void* set, std::string_view text, const std::string& file);

namespace Params {
// The sets that ship with the program, at its start.
void LoadAtStart();
// Those that the data packs bring, in place of the old ones; whoever holds an old one keeps it.
void LoadFromPacks();
void LoadFromPacks(BackgroundLoad& load);
}  // namespace Params

}  // namespace zel
