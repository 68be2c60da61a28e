// From 15 supplies on, a line brings something more. Each kind tells it in its own words and colours.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"

namespace zel {

enum class BTL_ICON_KIND : int;

struct LimitCombo {
    const char *sign, *words;  // the panels' sign, and what the line brings
    Color light, dark;         // of the title, and behind it
    Color lightning, line;     // along the panels
};
const LimitCombo& LimitComboOf(BTL_ICON_KIND kind, bool is_party);

// Tells it at the finger.
class TraceLimitCombo : public Component {
    COMPONENT(TraceLimitCombo, Component)
    void Show(const LimitCombo& look);
    void Hide() { m_IsShown = false; }

  protected:
    void OnFrame() override;

  private:
    Ref<SceneObject> m_Finger;
    Ref<Sprite> m_Back, m_Sign_Left, m_Sign_Right;
    Ref<Label> m_Title, m_Words;
    bool m_IsShown = false;
};

}  // namespace zel
