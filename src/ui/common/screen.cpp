/*
 * Switches a dimming widget and a touch mask, at once through dim() or over time through
 * StartSubFade(). Both fields are optional in the template, but these methods use them unchecked,
 * so a screen that calls them must have them.
 */
#include "ui/common/screen.h"

#include "engine/motion/fade.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(UIController, (m_Tex_SubFade, Optional), (m_EventMaskObj, Optional))

void UIController::dim(float alpha, bool flag, bool fadeOnly) {
    m_Tex_SubFade->SetAlpha(alpha);
    m_Tex_SubFade->Host().SetActive(flag);
    // With fadeOnly the mask stays as it was, on or off.
    if (!fadeOnly) m_EventMaskObj->SetActive(flag);
}

// Touches are blocked until the fade completes. The dimming widget stays active afterwards, even
// when endAlpha is 0.
void UIController::StartSubFade(float startAlpha, float endAlpha, float duration, Ease ease) {
    m_IsSubFadeEnd = false;
    m_Tex_SubFade->Host().SetActive(true);
    m_EventMaskObj->SetActive(true);
    m_Tex_SubFade->SetAlpha(startAlpha);
    FadeTo(m_Tex_SubFade, endAlpha, duration).SetEase(ease).OnComplete(Bound(this, [this] {
        m_IsSubFadeEnd = true;
        m_EventMaskObj->SetActive(false);
    }));
}

void UIController::SetDebugLabel(const std::string& text) {
    // Built at the first call; later calls just change the text.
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
        m_DebugLabel->Host().SetPosition({-View::GameSize().x / 2 + 50, 448, 0});
    }
    m_DebugLabel->text = text;
}

}  // namespace zel
