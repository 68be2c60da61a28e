// The dimming and touch-blocking that every screen carries.
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/touch.h"
#include "ui/anim/move.h"

namespace zel {

// Base of every screen and window.
class UIController : public Component {
    COMPONENT(UIController, Component)
    Ref<Widget> m_Tex_SubFade;        // dims what is behind it
    Ref<SceneObject> m_EventMaskObj;  // swallows touches while active

    virtual void SetEventMask(bool flag) { m_EventMaskObj->SetActive(flag); }
    virtual void SetSubFade(bool flag, bool fadeOnly) { dim(0.75f, flag, fadeOnly); }
    virtual void SetBlackSubFade(bool flag, bool fadeOnly) { dim(1, flag, fadeOnly); }
    virtual void StartSubFade(float startAlpha, float endAlpha, float duration, Ease ease);
    bool IsSubFadeEnd() const { return m_IsSubFadeEnd; }

    // Developers' figures in the corner.
    void SetDebugLabel(const std::string& text);

  private:
    void dim(float alpha, bool flag, bool fadeOnly);
    bool m_IsSubFadeEnd = false;
    Ref<Label> m_DebugLabel;
};

}  // namespace zel
