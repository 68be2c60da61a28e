// States of skills that hold for some turns, as few rules ask for them: pl[_is_openeyes] = 3, IsOpeneyes(pl). A new one
// is a row of agent_states.inc.
#pragma once

#include "battle/records/player_param.h"

namespace zel {

enum class TurnState : int {
#define TURN_STATE(icon, reset, state, question) state,
#define TURNS(reset, state, question) state,
#include "data/defs/names/agent_states.inc"
};
using enum TurnState;

inline constexpr int kTurnStates = 0
#define TURN_STATE(...) +1
#define TURNS(...) +1
#include "data/defs/names/agent_states.inc"
    ;
static_assert(kTurnStates <= PlayerParam::kMostTurnStates);

#define TURNS(reset, state, question) \
    inline bool question(const PlayerParam& pl) { return pl[state] > 0; }
#define TURN_STATE(icon, reset, state, question) TURNS(reset, state, question)
#include "data/defs/names/agent_states.inc"

}  // namespace zel
