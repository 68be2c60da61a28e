// What a big boss can do: its skill of the moment, and what its attacks bring along.
#pragma once

#include "data/defs/big_boss_skill.h"

namespace zel {

enum class ENEMY_ID : int;

struct BigBossSkillParam;
struct EnemyParam;

}  // namespace zel

namespace zel::EnemyDef {

// Of a rapture the first, second, third or last skill of its row, by the hit points that are left.
BigBossSkillParam GetBigBossSkill(const EnemyParam& boss);
bool HasSecondPart(BIG_BOSS_SKILL_ID skill);  // once it was seen, it strikes again

bool IsBarrierChange(ENEMY_ID em_id);         // only one of its kinds can be hit at a time
bool IsShieldCharge(ENEMY_ID em_id, int lv);  // it comes with a shield

// What the last attack of a turn leaves, besides wounds.
enum class BOSS_ATTACK : unsigned {
    POISON = 1,
    STRONG_POISON = 2,
    CHARM = 4,
    SPLIT = 8,
    SHRINK = 16,
    PEAT = 32,  // these spoil panels
    HALF = 64,
    USELESS = 128,
    KONEN = 256,    // this sets some on fire
    HYOGOKU = 512,  // and these lie in cells
    DEATH_POINT = 1024,
    SHINING_DRY = 2048,
    RENDOKU = 4096,
    ATKUP = 8192,  // it grows
    DEFUP = 16384
};
bool Leaves(ENEMY_ID em_id, int lv, BOSS_ATTACK what);

}  // namespace zel::EnemyDef
