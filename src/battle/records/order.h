// Who is sent into battle, and where. Whoever leads to the scene of a battle hands it over:
//
//   Sys::Scene()->Jump("SceneBattle", BattleOrder{{agent}, stage_id});
#pragma once

#include "data/defs/ids.h"
#include "engine/record/codec.h"

namespace zel {

struct BattleOrder {
    List<AGENT_ID> agents;
    int stage_id = 0;
    bool is_kept = true;  // the battle can be taken up again if the program ends before its first turn
};

}  // namespace zel
