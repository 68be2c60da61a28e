// Shows a beginner the way: a hand wanders over the panels that are to be traced, again and again, and leaves a line
// behind it. It stands among the panels.
#pragma once

#include "battle/model/lists.h"
#include "engine/widget/sprite.h"

namespace zel {

class EffectBase;

class BattleUIGridNavigation : public Component {
    COMPONENT(BattleUIGridNavigation, Component)

    void StartPerform(const IconList& trace_list);  // goes on when it runs already
    void StopPerform();
    void Reset() { m_Line->points.clear(), m_Rim->points.clear(); }
    void LineDrawAll(const IconList& icon_list);  // the whole way at once, while the player follows it

  protected:
    void OnFrame() override;

  private:
    List<Vec2> wayOf(const IconList& panels) const;

    Ref<Polyline> m_Line, m_Rim;  // its white rim is seen on panels of any colour
    Ref<SceneObject> m_Hand;
    Ref<EffectBase> m_Glow;  // around it
    Color m_Color_Show, m_Color_Follow;
    float m_Speed = 320, m_Rest = 1.5f;  // units a second, and seconds at the end

    List<Vec2> m_Way;
    float m_Time = 0;
    bool m_IsActive = false;
};

}  // namespace zel
