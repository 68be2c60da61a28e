// Who is sent into battle, and where. Whoever leads to the scene of a battle hands it over:
//
//   Sys::Scene()->Jump("SceneBattle", BattleOrder{{agent}, stage_id});
#pragma once

#include "engine/base/checked.h"
#include "engine/record/enum.h"
#include "net/records/big_boss.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct EntityOnlineAgentStatus;

struct BattleOrder {
    List<AGENT_ID> agents;
    int stage_id = 0;
    bool is_kept = true;  // the battle can be taken up again if the program ends before its first turn
    bool is_ex = false, is_ex2 = false;
    Ptr<EntityOnlineAgentStatus> helper;  // an agent of somebody else
    Ptr<EntityBigBossData> raid;          // a big boss that others fight, too
    struct Cat {
        int item = 0, grow = 0;
    };
    std::array<Cat, 2> cats;
};

}  // namespace zel
