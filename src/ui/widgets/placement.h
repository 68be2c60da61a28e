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

}  // namespace zel
