// The battle's computer with all that the agents' skills do. It takes the place of its base wherever this folder is
// part of the program:
//
//   Computer().InvokePlSkill(slot, 0);     // spends the skill, changes the board
//   Computer().DoComputePlSkill(frame);    // and then the rest
#pragma once

#include "battle/compute/computer.h"
#include "data/defs/params.h"
#include "data/defs/skill_id.h"

namespace zel {

class BattleSkillComputer : public BattleComputer {
    COMPONENT(BattleSkillComputer, BattleComputer)
    friend struct SkillEffects;

  protected:
    bool isAbleInvokeSkill(const PlayerParam& pl, SKILL_ID id) const override;
    bool isAbleInvokeSkill2(const PlayerParam& pl, SKILL_ID id) const override;
    void changeBoard(PlayerParam& user, SKILL_ID id) override;
    void ExecPlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id) override;
};

// In lists of skills: is `id` one of those in the parentheses? Their names don't get in the way of others.
#define IS_SKILL(id, ...)                        \
    [](SKILL_ID given) {                         \
        using enum SKILL_ID;                     \
        for (const SKILL_ID one : {__VA_ARGS__}) \
            if (one == given) return true;       \
        return false;                            \
    }(id)
#define SKILL_IDS(...) __VA_ARGS__

}  // namespace zel
