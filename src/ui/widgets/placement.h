// Components that keep an object where, or as, it should be.
#pragma once

#include "app/util/objects.h"

namespace zel {

// The left and right edge of the screen, for what must stand beside them on wide and narrow windows alike.
class Anchors : public Component {
    COMPONENT(Anchors, Component)
    Ref<SceneObject> m_AnchorL, m_AnchorR;

    void Reposition();
    // How far each edge lies from where the template put it.
    float LeftX();
    float RightX();

  protected:
    void OnCreate() override;
    void OnStart() override {
        if (!m_Init) Reposition();  // a window that moves in has done it before
    }

  private:
    bool m_Init = false;
    float m_LeftInitX = 0, m_RightInitX = 0;
};

namespace NimbrelUtil {
// Those of the present screens; the first alone, or null.
std::vector<Ref<Anchors>> GetAnchors();
inline Ref<Anchors> GetAnchor() { return UniUtil::GetComponentWithTag<Anchors>("Anchors"); }
}  // namespace NimbrelUtil

class AutoRollerZ : public Component {
    COMPONENT(AutoRollerZ, Component)
    bool _IsRoll = true, _IsReverse = false;
    float _RollSpd = 30;  // degrees a second, at the nominal rate

  protected:
    void OnFrame() override;
};

// Stands upright however its parents turn.
class RotationFixturer : public Component {
    COMPONENT(RotationFixturer, Component)

  protected:
    void OnLateFrame() override;
};

class UIFollowTarget : public Component {
    COMPONENT(UIFollowTarget, Component)
    Ref<SceneObject> m_TransTarget;
    Vec3 m_DiffPos;

    void SetTarget(Ref<SceneObject> target) { m_TransTarget = target; }
    void SetDiffPos(Vec3 pos) { m_DiffPos = pos; }

  protected:
    void OnFrame() override;
};

}  // namespace zel
