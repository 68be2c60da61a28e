// One row tells when a skill can be used and what it does; how it looks, battle/perform/rows. Rows stand in the files
// of families/, in the words of words.h:
//
//   SKILL((ICE_SHIELD), WHEN(Enemy()), BOARD(Turn(HERB, ATTACK, 2, GOLD)),
//         DO(pl._is_ice_shield = battle.IceShieldAvailableTurnNum))
//
// Parts that a skill doesn't need are left out: without WHEN it can always be used; ALSO is a second condition, which
// the player is told in other words. BOARD works at once, DO after it. A PARENT only leads to the skills that the
// player chooses from. `battle`, `skill` and `skill2` are the sets of numbers.
#pragma once

#include "battle/skill/words.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"

namespace zel {

struct PlayerParam;

struct SkillRow {
    bool (*when)(const PlayerParam& pl, SKILL_ID id) = nullptr;
    bool (*also)(const PlayerParam& pl, SKILL_ID id) = nullptr;
    bool is_parent = false;
    void (*board)(BattleSkillComputer& computer, const Ptr<PlayerParam>& agent, SKILL_ID id) = nullptr;
    void (*act)(BattleSkillComputer& computer, const Ptr<PlayerParam>& agent, SKILL_ID id) = nullptr;

    static const SkillRow* Find(SKILL_ID id);
};
// What is wrong with the rows: skills that have none, or two, or do nothing.
std::vector<std::string> CheckSkillRows();

struct SkillRows {
    SkillRows(std::initializer_list<SKILL_ID> ids, const SkillRow& row);
};

#define SKILL_IDS(...) __VA_ARGS__
#define SKILL(ids, ...)                                           \
    static const SkillRows ZEL_JOIN(kRows, __COUNTER__) = [] {    \
        using enum SKILL_ID;                                      \
        return SkillRows({SKILL_IDS ids}, SkillRow{__VA_ARGS__}); \
    }();

#define ZEL_CONDITION(...)                                  \
    [](const PlayerParam& _pl, SKILL_ID _id) {              \
        struct Row : WhenWords {                            \
            bool operator()() const { return __VA_ARGS__; } \
        };                                                  \
        return Row{{_pl, _id}}();                           \
    }
#define WHEN(...) .when = ZEL_CONDITION(__VA_ARGS__)
#define ALSO(...) .also = ZEL_CONDITION(__VA_ARGS__)
#define PARENT(...) .when = ZEL_CONDITION(__VA_ARGS__), .is_parent = true

#define BOARD(...)                                                                              \
    .board = [](BattleSkillComputer& _computer, const Ptr<PlayerParam>& _agent, SKILL_ID _id) { \
        struct Row : BoardWords {                                                               \
            using BoardWords::BoardWords;                                                       \
            void operator()() {                                                                 \
                using enum BTL_ICON_EFFECT;                                                     \
                (void)(__VA_ARGS__);                                                            \
            }                                                                                   \
        };                                                                                      \
        Row(_computer, _agent, _id)();                                                          \
    }
#define DO(...)                                                                                         \
    .act = [](BattleSkillComputer& _computer, const Ptr<PlayerParam>& _agent, SKILL_ID _id) {           \
        struct Row : SkillWords {                                                                       \
            using SkillWords::SkillWords;                                                               \
            void operator()() {                                                                         \
                using enum SKILL_TRANCE_COLOR;                                                          \
                using BTL_ICON_DOPING::NORMAL, BTL_ICON_DOPING::SHELL, BTL_ICON_DOPING::PARALYZE_SHELL, \
                    BTL_ICON_DOPING::SLEEP_SHELL;                                                       \
                using COUNTER_TYPE::SLASH, COUNTER_TYPE::GUN, COUNTER_TYPE::EVA_SLASH;                  \
                (void)(__VA_ARGS__);                                                                    \
            }                                                                                           \
        };                                                                                              \
        Row(_computer, _agent, _id)();                                                                  \
    }

}  // namespace zel
