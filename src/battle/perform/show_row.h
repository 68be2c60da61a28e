// What plays each value of BTL_PFM_CLASS: the steps of a row (show.h) or, for what has a shape of its own, an act. Acts
// name theirs beside their class:
//
//   PLAYS(BattlePerformAct_EnemyAttack, ENEMY_ATTACK, ENEMY_ATTACK_TAG)
#pragma once

#include "battle/perform/perform_class.h"
#include "engine/record/type.h"

namespace zel {

class BattlePerformAct_Show;

struct ShowRow {
    BTL_PFM_CLASS first{};  // that names the row
    void (*plan)(BattlePerformAct_Show& act, std::string_view name) = nullptr;
    const TypeInfo& (*act)() = nullptr;

    static const ShowRow* Find(BTL_PFM_CLASS value);
    static const TypeInfo& ActOf(BTL_PFM_CLASS value);
};

struct ShowRows {
    ShowRows(std::initializer_list<BTL_PFM_CLASS> values, void (*plan)(BattlePerformAct_Show&, std::string_view));
    ShowRows(std::initializer_list<BTL_PFM_CLASS> values, const TypeInfo& (*act)());
};

#define PLAYS(act, ...)                                        \
    static const ShowRows ZEL_JOIN(kPlays, __COUNTER__) = [] { \
        using enum BTL_PFM_CLASS;                              \
        return ShowRows({__VA_ARGS__}, act::StaticType);       \
    }();

}  // namespace zel
