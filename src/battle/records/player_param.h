// The battle record of one agent: all that the battle knows of it, from its strength to the skills in force.
#pragma once

#include "battle/records/attack_param.h"
#include "data/defs/battle_enums.h"
#include "data/defs/enums.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/player/arms_def.h"
#include "engine/record/foreach.h"

namespace zel {

// What the current step made of an agent.
struct BattlePlayerPerformResult {
    bool IsKogaeshi = false;
    void Clear() { IsKogaeshi = false; }
};

struct PlayerParam {
    RECORD(PlayerParam)

#define ZEL_FIELD(name) \
    name {}
#define PLAYER_FIELDS(type, reset, ...) type ZEL_FOR_EACH(ZEL_FIELD, __VA_ARGS__);
#define PLAYER_QUESTION(question, state) \
    bool question() const { return state > 0; }
#include "battle/records/player_param_fields.inc"
#undef ZEL_FIELD

    BattlePlayerPerformResult _perform_result;
    List<ArmsSkillParam> m_ArmsSkillList;  // those applied, in their order
    int _tmp_camp_level = 0;               // while the skills of a camp's cat are applied

    PlayerParam();

    // Which fields a reset sets back to nothing.
    enum class RESET { KEPT, PASSIVE, CONDITION, SKILL, OWN_SKILL, BARRIER };
    void Reset(RESET group);
};

}  // namespace zel
