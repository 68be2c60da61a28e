#include "ui/widgets/tabs.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(UITabButton, Index, m_Label, (m_On, Optional), (m_Off, Optional))
FIELDS(UITab, Tab_Buttons, (m_Prev, Optional), (m_Next, Optional), OnClickTab)

void UITabButton::SetSelected(bool selected) {
    if (m_On) m_On->SetActive(selected);
    if (m_Off) m_Off->SetActive(!selected);
}

void UITab::OnCreate() {
    if (Tab_Buttons.empty()) Tab_Buttons = List<Ref<UITabButton>>(Host().GetAllBelow<UITabButton>(true));
}
void UITab::SetSelect(int position) {
    for (int i = 0; i < Tab_Buttons.Count(); ++i) {
        const Ref<UITabButton> button = Tab_Buttons[static_cast<std::size_t>(i)];
        button->SetSelected(i == position);
        if (i == position) SelectedIdx = button->Index;
    }
    if (!m_Prev || !m_Next) return;
    m_Prev->SetActive(position > 0);
    m_Next->SetActive(position + 1 < Tab_Buttons.Count());
}
Ref<UITabButton> UITab::GetTabButton(int index) const {
    for (const Ref<UITabButton>& button : Tab_Buttons)
        if (button->Index == index) return button;
    return {};
}
void UITab::OnClickTab(Ref<SceneObject> object) {
    for (int i = 0; i < Tab_Buttons.Count(); ++i)
        if (&Tab_Buttons[static_cast<std::size_t>(i)]->Host() == object.Get()) SetSelect(i);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    if (OnChange) OnChange();
}

}  // namespace zel
