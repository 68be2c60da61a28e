// Shells: coloured guns that reach the big boss, each by agents of its colours.
#pragma once

#include "battle/model/lists.h"

namespace zel {

struct PlayerParam;

// With what the shells of a line multiply this agent's blow; 0: none is for it.
float GetShellRate(const PlayerParam& pl, const IconList& line);

}  // namespace zel
