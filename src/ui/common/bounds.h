// Components that fit cameras and pictures to the part of the window that the game may use.
#pragma once

#include "engine/widget/view.h"

namespace zel {

// Knows that part. When it changes, the cameras below see all of it, and what stands at the screen's edges moves along.
class SetCanvasBounds : public Component {
    COMPONENT(SetCanvasBounds, Component)
    Rect SafeArea;  // the whole window, in pixels

  protected:
    void OnFrame() override;
};

// Follows it.
class AutoBounds : public Component {
    COMPONENT(AutoBounds, Component)
    bool IsSetForce = false;  // every frame, whoever else moves what is fitted

  protected:
    virtual void Apply() = 0;
    void OnFrame() override;
    Rect lastSafeArea;
};

class AutoCameraBounds : public AutoBounds {
    COMPONENT(AutoCameraBounds, AutoBounds)
    Ref<Camera> camera_obj;  // the own one, which waits for its first fit, unless the template names another
    void ApplyCamera();

  protected:
    void OnStart() override;
    void Apply() override { ApplyCamera(); }
};

}  // namespace zel
