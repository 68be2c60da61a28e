// The battle's computer with all that the agents' skills do. It takes the place of its base wherever this folder is
// part of the program:
//
//   Computer().InvokePlSkill(slot, 0);     // spends the skill, changes the board
//   Computer().DoComputePlSkill(frame);    // and then the rest
//
// What each skill does is told by rows (row.h).
#pragma once

#include "battle/boss/boss.h"
#include "engine/object/component.h"

namespace zel {

enum class SKILL_ID : int;

struct PlayerParam;

class BattleSkillComputer : public BattleBossComputer {
    COMPONENT(BattleSkillComputer, BattleBossComputer)

    using BattleComputer::beginTotals, BattleComputer::flushRequested, BattleComputer::procComputeOneCharge,
        BattleComputer::recoveryDieTarget, BattleComputer::rise, BattleComputer::mark, BattleComputer::afflict,
        BattleComputer::weaken, BattleComputer::calcPlayerDmgWithDURTag;
    void BeginEffect();

  protected:
    bool isAbleInvokeSkill(const PlayerParam& pl, SKILL_ID id) const override;
    bool isAbleInvokeSkill2(const PlayerParam& pl, SKILL_ID id) const override;
    void changeBoard(PlayerParam& user, SKILL_ID id) override;
    void ExecPlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id) override;
};

// Of the running battle.
inline BattleSkillComputer& SkillComputer() { return static_cast<BattleSkillComputer&>(Computer()); }

}  // namespace zel
