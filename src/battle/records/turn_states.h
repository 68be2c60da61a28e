// States of skills that hold for some turns, as few rules ask for them: pl[_is_openeyes] = 3, IsOpeneyes(pl). A new one
// is a line in turn_states.inc.
#pragma once

#include "battle/records/player_param.h"

namespace zel {

enum class TurnState : int {
#define TURN_STATE(reset, state, question) state,
#include "battle/records/turn_states.inc"
};
using enum TurnState;

inline constexpr int kTurnStates = 0
#define TURN_STATE(...) +1
#include "battle/records/turn_states.inc"
    ;
static_assert(kTurnStates <= PlayerParam::kMostTurnStates);

#define TURN_STATE(reset, state, question) \
    inline bool question(const PlayerParam& pl) { return pl[state] > 0; }
#include "battle/records/turn_states.inc"

}  // namespace zel
