// What the board and the trace ask of the performances, which are built above them.
#pragma once

#include "battle/records/step_results.h"
#include "engine/object/component.h"

namespace zel {

class BattleIcon;
struct PlayerParam;

// The director of performances, as far as the board and the trace call it.
class BattleShow : public Component {
    COMPONENT(BattleShow, Component)

    BattlePerformParam _PfParam;  // of the current step, for the computer to write and for acts to read

    virtual void SetUp() {}
    virtual void SetPlayerParam(const Ptr<PlayerParam>& pl_param) {}
    virtual void CheckPlus() {}              // the plus marks of panels follow the agents
    virtual void CheckStageSkillEffect() {}  // and so do the marks of skills on the stage
    virtual void PlayPlDying(bool flag) {}   // the screen shows that the leading agent is near its end
    virtual void CreateBonusLabel(const Ref<BattleIcon>& icon, float bonus_num) {}
    virtual void CreateHalfLabel(const Ref<BattleIcon>& icon, float bonus_num) {}
    virtual void CreateHammerLabel(const Ref<BattleIcon>& icon) {}
    virtual void CreateThrustLabel(const Ref<BattleIcon>& icon) {}
    virtual void CreateSwordLabel(const Ref<BattleIcon>& icon) {}
    virtual void flushEffect_Rock(const Ref<BattleIcon>& icon) {}
    virtual void setEffect_EmAtkSpoilRecovery(const Ref<BattleIcon>& icon) {}
};

}  // namespace zel
