#pragma once

#include "app/services/fade.h"
#include "engine/widget/widget.h"

namespace zel {

// A black or white sheet between the screens and the dialogs, for changes behind it.
class CmnFadeController : public Component {
    COMPONENT(CmnFadeController, Component)
    Ref<Widget> m_Tex_Black, m_Tex_White;
    float m_Alpha = 1;

    void SetFade(FADE_TYPE type, FADE_COLOR color, float time, Ease ease = Ease::Linear);
    bool IsFade() const { return m_IsFade; }

  private:
    void show(FADE_COLOR color);
    bool m_IsFade = false;
    Tween m_Tweener;
};

}  // namespace zel
