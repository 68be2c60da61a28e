#pragma once

#include "engine/widget/label.h"
#include "engine/widget/touch.h"
#include "ui/widgets/switchers.h"

namespace zel {

class UITabButton : public Component {
    COMPONENT(UITabButton, Component)
    int Index = 0;
    Ref<Label> m_Label;
    Ref<SceneObject> m_On, m_Off;  // the two looks

    void SetLabel(const std::string& text) { m_Label->text = text; }
    void SetSelected(bool selected);
    void SetDisable(bool disabled);  // there is nothing behind it
};

// Buttons of which one is chosen.
class UITab : public Component {
    COMPONENT(UITab, Component)
    List<Ref<UITabButton>> Tab_Buttons;
    int SelectedIdx = 0;  // the chosen button's Index
    std::function<void()> OnChange;

    void SetSelect(int position);
    Ref<UITabButton> GetTabButton(int index) const;
    void OnClickTab(Ref<SceneObject> button);

  protected:
    void OnCreate() override;
};

}  // namespace zel
