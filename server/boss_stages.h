// Which big boss waits on a stage, and how strong it is there. Games only name the stage.
#pragma once

#include <map>

#include "engine/record/codec.h"

namespace zel {

enum class ENEMY_ID : int;

struct BossStage {
    int stage_id = 0, area_id = 0, area_no = 0, stage_no = 0, event_id = 0;
    ENEMY_ID boss{}, hard_boss{};
    std::string key, hard_key;  // of tables of their own
    int promise = 0;            // a stage that must be won before
    int lv = 0, hard_lv = 0, very_hard_lv = 0;
    int diff = 0, hard_diff = 0, very_hard_diff = 0;
    bool is_shared = false;  // others may help
    bool is_once = true;     // it must fall in one battle; the next one finds it whole again
    bool is_tower = false;   // of an event of big bosses
    bool has_no_colour = false;

    int FirstExtreme() const { return area_id < 100038 ? 41 : 31; }
    bool IsExtreme() const { return is_tower && stage_no >= FirstExtreme(); }
};

const std::map<int, BossStage>& BossStages();  // by the stage's number

struct BossStrength {
    ENEMY_ID boss{};
    std::string key;
    int lv = 0, hp = 0, skill_turn = 0, stun_turn = 0, score = 0;
};
BossStrength StrengthOf(const BossStage& stage, bool is_hard, bool is_very_hard);

}  // namespace zel
