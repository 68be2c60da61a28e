// What the rules tell the pictures of agents and enemies.
#pragma once

#include "engine/object/component.h"
#include "engine/record/enum.h"

namespace zel {

enum class ENEMY_CONDITION : int;

// One agent's frame on the screen.
class BattleMemberView : public Component {
    COMPONENT(BattleMemberView, Component)

    virtual void SetPre_HP(float val) {}  // what the trace would leave, as a share of the most
    virtual void SetPre_DUR(float val) {}
    virtual void SetDispSelected(bool flag, bool blink_anim, bool scale_anim) {}
    virtual void SetDispAtkRate(bool flag, float rate) {}
};

// Where the statuses of an enemy show: its panel, or the panel of the big boss.
class EnemyView {
  public:
    virtual void SetDispCondition(ENEMY_CONDITION condition, bool flag) = 0;
    virtual void UpdateEmParam() = 0;  // hit points, waits and shield

  protected:
    ~EnemyView() = default;
};

}  // namespace zel
