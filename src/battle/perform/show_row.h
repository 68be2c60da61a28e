// What plays each show: the steps of a row (show.h) or, for what has a shape of its own, an act. Acts
// name theirs beside their class:
//
//   PLAYS(BattlePerformAct_EnemyAttack, ENEMY_ATTACK, ENEMY_ATTACK_TAG)
#pragma once

#include "battle/perform/show_id.h"
#include "engine/record/type.h"

namespace zel {

class BattlePerformAct_Show;

struct ShowRow {
    ShowId first;  // that names the row
    void (*plan)(BattlePerformAct_Show& act, std::string_view name) = nullptr;
    const TypeInfo& (*act)() = nullptr;

    static const ShowRow* Find(ShowId show);
    static const TypeInfo& ActOf(ShowId show);
};

struct ShowRows {
    using Plan = void (*)(BattlePerformAct_Show& act, std::string_view name);
    ShowRows(std::initializer_list<ShowId> shows, Plan plan);
    ShowRows(std::initializer_list<ShowId> shows, const TypeInfo& (*act)());
};

#define PLAYS(act, ...)                                        \
    static const ShowRows ZEL_JOIN(kPlays, __COUNTER__) = [] { \
        using enum BTL_PFM_CLASS;                              \
        return ShowRows({__VA_ARGS__}, act::StaticType);       \
    }();

}  // namespace zel
