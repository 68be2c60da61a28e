// Components that keep an object where, or as, it should be.
#pragma once

#include "app/util/objects.h"

namespace zel {

// The left and right edge of the screen, for what must stand beside them on wide and narrow windows alike.
class Anchors : public Component {
    COMPONENT(Anchors, Component)
    Ref<SceneObject> m_AnchorL, m_AnchorR;

    void Reposition();

  protected:
    void OnStart() override {
        if (!m_Init) Reposition();  // a window that moves in has done it before
    }

  private:
    bool m_Init = false;
};

namespace NimbrelUtil {
// Those of the present screens.
std::vector<Ref<Anchors>> GetAnchors();
}  // namespace NimbrelUtil

}  // namespace zel
