// What players know of an enemy.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class ENEMY_ID : int;

// An enemy that was met.
struct EnemyBookData {
    RECORD(EnemyBookData)
    ENEMY_ID _enemy_id{};
    int _enemy_type = 0, _enemy_rank = 0;  // its variant; none, low, middle or high

    bool operator==(const EnemyBookData&) const = default;
};

}  // namespace zel
