// What a step of the battle did, worked out before anything is shown: the computer writes it, performances read it.
#pragma once

#include "battle/records/compute_result.h"
#include "battle/records/targets.h"
#include "engine/base/ref.h"
#include "engine/record/codec.h"
#include "net/records/big_boss.h"

namespace zel {

struct PlayerParam;

class BattleIcon;
class Enemy;
class SceneObject;

struct BattlePerformParam {
    using TagFlags = std::array<bool, 4>;  // of the members of a tag battle

#define ZEL_FIELD(name) \
    name {}
#define RESULT_FIELDS(type, cleared, ...) type ZEL_FOR_EACH(ZEL_FIELD, __VA_ARGS__);
#include "battle/records/perform_param_fields.inc"
#undef ZEL_FIELD

    void ClearPlParam();         // before a step of the agents
    void ClearEmParam();         // before a step of the enemies
    void ClearBossSkillParam();  // before a skill of a boss
};

}  // namespace zel
