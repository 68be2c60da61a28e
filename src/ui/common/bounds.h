#pragma once

#include "engine/widget/view.h"

namespace zel {

// When the window changes, the cameras below see all of it, and what stands at the screen's edges moves along.
class SetCanvasBounds : public Component {
    COMPONENT(SetCanvasBounds, Component)

  protected:
    void OnFrame() override;

  private:
    Rect m_Window;  // in pixels
};

}  // namespace zel
