// What the client makes and sends.
#pragma once

#include "engine/record/codec.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct AgentUnlockParam;

// An achievement step that was reached.
struct EntityAcvData {
    RECORD(EntityAcvData)
    int acv_type = 0;
    std::string acv_key, data_key;
    int step = 0, incentive_kind = 0, incentive_data = 0, incentive_count = 0;
};

// One of the player's agents with its equipment.
struct EntityAgent {
    RECORD(EntityAgent)
    AGENT_ID id{};
    int lv = 0, grow = 0, aptitude = 0, friendship_lv = 0, add_hp = 0, add_attack = 0, add_durability = 0, power = 0,
        gun0_id = 0, gun0_lv = 0, gun0_grow = 0, gun0_match_rank = 0, gun1_id = 0, gun1_lv = 0, gun1_grow = 0,
        gun1_match_rank = 0, gun2_id = 0, gun2_lv = 0, gun2_grow = 0, gun2_match_rank = 0, armor0_id = 0, armor0_lv = 0,
        armor0_grow = 0, armor0_match_rank = 0, armor1_id = 0, armor1_lv = 0, armor1_grow = 0, armor1_match_rank = 0,
        armor2_id = 0, armor2_lv = 0, armor2_grow = 0, armor2_match_rank = 0, tank0_id = 0, tank0_lv = 0,
        tank0_grow = 0, tank0_match_rank = 0, tank1_id = 0, tank1_lv = 0, tank1_grow = 0, tank1_match_rank = 0,
        tank2_id = 0, tank2_lv = 0, tank2_grow = 0, tank2_match_rank = 0, acc0_id = 0, acc0_match_rank = 0, acc1_id = 0,
        acc1_match_rank = 0, acc2_id = 0, acc2_match_rank = 0;

    void SetData(const AgentUnlockParam& param);  // the player's agents define it
};

// Damage done to a big boss; its moment, in ticks, is its name.
struct EntityBigBossAddDmg {
    RECORD(EntityBigBossAddDmg)
    int dmg = 0;
    std::int64_t ticks = 0;
    bool is_added = false, is_sended = false;
};

}  // namespace zel
