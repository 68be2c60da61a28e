#include "ui/common/screen.h"

#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"
#include "ui/widgets/placement.h"

namespace zel {

FIELDS(UIController, (m_Tex_SubFade, Optional), (m_EventMaskObj, Optional))
FIELDS(SubFade, m_IsAuto, m_Depth, m_FadeAlpha, m_FadeRect, m_OnAnchorL, m_OnAnchorR, m_UseEventMask, m_OnClick,
       m_UseAnim, m_Duration)
FIELDS(UIBlackScreenTransition, m_BeforeAnim, m_AfterAnim)

void UIController::dim(float alpha, bool flag, bool fadeOnly) {
    m_Tex_SubFade->SetAlpha(alpha);
    m_Tex_SubFade->Host().SetActive(flag);
    if (!fadeOnly) m_EventMaskObj->SetActive(flag);
}

void UIController::StartSubFade(float startAlpha, float endAlpha, float duration, Ease ease) {
    m_IsSubFadeEnd = false;
    m_Tex_SubFade->Host().SetActive(true);
    m_EventMaskObj->SetActive(true);
    m_Tex_SubFade->SetAlpha(startAlpha);
    Tween::To(
        m_Tex_SubFade, [this] { return m_Tex_SubFade->Alpha(); }, [this](float a) { m_Tex_SubFade->SetAlpha(a); },
        endAlpha, duration)
        .SetEase(ease)
        .OnComplete(Bound(this, [this] {
            m_IsSubFadeEnd = true;
            m_EventMaskObj->SetActive(false);
        }));
}

void UIController::SetDebugLabel(const std::string& text) {
    if (!m_DebugLabel) {
        constexpr int kAboveAll = 100000;
        const Ref<SceneObject> panel = SceneObject::New("DebugPanel", &Host());
        panel->Add<Panel>()->depth = kAboveAll;
        m_DebugLabel = SceneObject::New("DebugLabel", panel)->Add<Label>();
        m_DebugLabel->pivot = {0, 1};
        m_DebugLabel->overflow = TextOverflow::Free;
        m_DebugLabel->color = {0, 1, 0, 1};
        m_DebugLabel->fontSize = 24;
        m_DebugLabel->effect = Label::Effect::Outline;
        m_DebugLabel->Host().SetPosition({-std::min(View::Size().x, View::kWidest) / 2 + 50, 448, 0});
    }
    m_DebugLabel->text = text;
}
void UIController::DispDebugLabel(bool flag) {
    if (m_DebugLabel) m_DebugLabel->Host().SetActive(flag);
}

// ---------------------------------------------------------------------------------------------------------------------

void SubFade::SetDisp(bool flag) {
    if (!flag) {
        if (!m_Obj_Panel) return;
        if (!m_UseAnim) return PanelDestory();
        if (m_Obj_EventMask) m_Obj_EventMask->SetActive(false);
        const Ref<Panel> panel = m_Obj_Panel->Get<Panel>();
        std::exchange(m_Tweener, Tween()).Kill();
        m_Tweener = Tween::To(
            panel, [panel] { return panel->alpha; }, [panel](float a) { panel->alpha = a; }, 0.f, m_Duration);
        m_Tweener.OnComplete(Bound(this, [this] { PanelDestory(); }));
        return;
    }
    PanelDestory();
    const Ref<Panel> own = Get<Panel>();
    const Ref<Panel> panel = SceneObject::New("Panel_SubFade(Auto)", Host().Parent())->Add<Panel>();
    m_Obj_Panel = &panel->Host();
    panel->depth = m_Depth ? m_Depth : own ? own->depth - 1 : 0;

    const Ref<Shade> shade = SceneObject::New("Tex_SubFade_Black(Auto)[" + Name() + "]", m_Obj_Panel)->Add<Shade>();
    shade->color = {0, 0, 0, 1};
    shade->width = static_cast<int>(m_FadeRect.width);
    shade->height = static_cast<int>(m_FadeRect.height);
    float x = m_FadeRect.x;
    if (const Ref<Anchors> anchors = NimbrelUtil::GetAnchor()) {
        if (m_OnAnchorL) x += anchors->LeftX();
        if (m_OnAnchorR) x += anchors->RightX();
    }
    shade->Host().SetPosition({x, m_FadeRect.y, 0});
    panel->alpha = m_UseAnim ? 0 : m_FadeAlpha;
    if (m_UseAnim)
        m_Tweener = Tween::To(
            panel, [panel] { return panel->alpha; }, [panel](float a) { panel->alpha = a; }, m_FadeAlpha, m_Duration);

    if (!m_UseEventMask) return;
    m_Obj_EventMask = SceneObject::New("Widget_Collider_EventMask(Auto)", m_Obj_Panel);
    const Ref<Widget> mask = m_Obj_EventMask->Add<Widget>();
    mask->width = 4000;
    mask->height = 3000;
    m_Obj_EventMask->Add<TouchArea>();
    m_Obj_EventMask->Add<EventTrigger>()->onClick = m_OnClick;
}

void SubFade::PanelDestory() {
    std::exchange(m_Tweener, Tween()).Kill();
    if (m_Obj_Panel) m_Obj_Panel->Destroy();
    m_Obj_Panel = m_Obj_EventMask = nullptr;
}

void SubFade::BehindSetClickEventMask(Handler onClick) {
    if (m_Obj_EventMask) m_Obj_EventMask->Add<EventTrigger>()->onClick.Set(std::move(onClick));
}

// ---------------------------------------------------------------------------------------------------------------------

void UIBlackScreenTransition::StartAnim(std::function<void()> callback, float delay) {
    IsAnimEnd = false;
    Host().SetActive(true);
    changeCallback = std::move(callback);
    delay > 0 ? Later(delay, &UIBlackScreenTransition::beforeStart) : beforeStart();
}
void UIBlackScreenTransition::beforeStart() {
    m_BeforeAnim->EndCallback = Bound(this, [this] { afterStart(); });
    m_BeforeAnim->StartAnim();
}
void UIBlackScreenTransition::afterStart() {
    if (const auto change = std::exchange(changeCallback, nullptr)) change();
    m_AfterAnim->EndCallback = Bound(this, [this] {
        IsAnimEnd = true;
        Host().SetActive(false);
    });
    m_AfterAnim->StartAnim();
}

}  // namespace zel
