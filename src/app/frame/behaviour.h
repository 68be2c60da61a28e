#pragma once

#include "engine/object/component.h"

namespace zel {

// Base of the game's own per-frame objects: they stand still while the game is paused.
class AppBehaviour : public Component {
    COMPONENT(AppBehaviour, Component)
    bool m_IsNotPause = false;  // goes on all the same

  protected:
    virtual void moveUpdate() {}
    virtual void moveLateUpdate() {}

    void OnFrame() override;
    void OnLateFrame() override;

  private:
    bool Moves() const;
};

}  // namespace zel
