// Who is sent into battle, and where. Whoever leads to the scene of a battle hands it over:
//
//   Sys::Scene()->Jump(BattleScene(mode), BattleOrder{{agent}, stage_id});
#pragma once

#include "engine/base/checked.h"
#include "engine/record/enum.h"
#include "net/records/big_boss.h"

namespace zel {

NUMBER_ID(AGENT_ID);

enum class BATTLE_MODE : int;

struct EntityMatchUser;
struct EntityOnlineAgentStatus;

struct BattleCat {
    RECORD(BattleCat)
    int item = 0, grow = 0;
};

struct BattleOrder {
    RECORD(BattleOrder)
    List<AGENT_ID> agents;
    int stage_id = 0;     // 0: of a game of old, which left its battle in a file only
    bool is_kept = true;  // the battle can be taken up again if the program ends before it is over
    bool is_ex = false, is_ex2 = false;
    Ptr<EntityOnlineAgentStatus> helper;  // an agent of somebody else
    Ptr<EntityBigBossData> raid;          // a big boss that others fight, too
    Ptr<EntityMatchUser> match;           // whose score is to be surpassed
    std::array<BattleCat, 2> cats;
    bool is_skip = false;  // a ticket takes the place of the battle
    std::string id;        // under this number the server hears how it ended
    // How often one can still pay to stand up again, once somebody has: the battle's file learns it in the next turn.
    std::optional<int> rises_for_gems, rises_for_items;
};

std::string BattleScene(BATTLE_MODE mode);  // of the stage

}  // namespace zel
