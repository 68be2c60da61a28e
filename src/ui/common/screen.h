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
    void DispDebugLabel(bool flag);

  private:
    void dim(float alpha, bool flag, bool fadeOnly);
    bool m_IsSubFadeEnd = false;
    Ref<Label> m_DebugLabel;
};

// Put on a pop-up, it darkens what is behind while the pop-up is shown; a tap there may close it.
class SubFade : public Component {
    COMPONENT(SubFade, Component)
    bool m_IsAuto = true;
    int m_Depth = 0;  // 0: right below the pop-up's panel
    float m_FadeAlpha = 0.75f;
    Rect m_FadeRect{0, 0, 2200, 1500};              // its middle and size
    bool m_OnAnchorL = false, m_OnAnchorR = false;  // moves with the edges of the screen
    bool m_UseEventMask = true, m_UseAnim = true;
    HandlerList m_OnClick;
    float m_Duration = 0.1f;

    void SetDisp(bool flag);
    void PanelDestory();
    void SetClickEventMask(Handler onClick) { m_OnClick.Add(std::move(onClick)); }
    void BehindSetClickEventMask(Handler onClick);  // once it is shown

  protected:
    void OnEnable() override {
        if (m_IsAuto) SetDisp(true);
    }
    void OnDisable() override {
        if (m_IsAuto) SetDisp(false);
    }
    void OnDestroy() override { PanelDestory(); }

  private:
    Ref<SceneObject> m_Obj_Panel, m_Obj_EventMask;
    Tween m_Tweener;
};

// Covers the screen, lets something change behind it, and uncovers it again.
class UIBlackScreenTransition : public Component {
    COMPONENT(UIBlackScreenTransition, Component)
    Ref<AnimSlidePos> m_BeforeAnim, m_AfterAnim;
    bool IsAnimEnd = false;

    void StartAnim(std::function<void()> callback, float delay = 0);

  private:
    void beforeStart();
    void afterStart();
    std::function<void()> changeCallback;
};

}  // namespace zel
