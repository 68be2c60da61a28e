/*
 * Marks one tab button as chosen and answers taps. A tap goes through OnClickTab() to SetSelect(),
 * then plays the sound and calls OnChange; calling SetSelect() directly does neither.
 */
#include "ui/widgets/tabs.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(UITabButton, Index, m_Label, (m_On, Optional), (m_Off, Optional))
FIELDS(UITab, Tab_Buttons, OnClickTab)

void UITabButton::SetSelected(bool selected) {
    if (m_On) m_On->SetActive(selected);
    if (m_Off) m_Off->SetActive(!selected);
}
void UITabButton::SetDisable(bool disabled) {
    m_Label->SetAlpha(disabled ? 0.35f : 1);
    Get<TouchArea>()->SetEnabled(!disabled);
}

void UITab::OnCreate() {
    if (Tab_Buttons.empty()) Tab_Buttons = List<Ref<UITabButton>>(Host().GetAllBelow<UITabButton>(true));
}
void UITab::SetSelect(int position) {
    for (int i = 0; i < Tab_Buttons.Count(); ++i) {
        const Ref<UITabButton> button = Tab_Buttons[i];
        button->SetSelected(i == position);
        // The position in the list and the button's Index may differ: if the third button has
        // Index 7, SetSelect(2) stores 7. A position outside the list unmarks all the buttons and
        // leaves SelectedIdx as it was.
        if (i == position) SelectedIdx = button->Index;
    }
}
Ref<UITabButton> UITab::GetTabButton(int index) const {
    for (const Ref<UITabButton>& button : Tab_Buttons)
        if (button->Index == index) return button;
    return {};
}
void UITab::OnClickTab(Ref<SceneObject> object) {
    const auto button = std::ranges::find(Tab_Buttons, object->Get<UITabButton>());
    if (button == Tab_Buttons.end() || (*button)->Index == SelectedIdx) return;
    SetSelect(static_cast<int>(button - Tab_Buttons.begin()));
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    if (OnChange) OnChange();
}

}  // namespace zel
