#pragma once

#include "engine/widget/values.h"

namespace zel {

class UICommonButton;

// Looks at a name while it is typed, and says below it what is wrong.
class UIInputNameChecker : public Component {
    COMPONENT(UIInputNameChecker, Component)
    Ref<InputField> Input_Text;
    Ref<Label> Label_Error;
    Ref<UICommonButton> Button_Send;  // grey until there is a name

    bool CheckValid();
    bool CheckEmpty() const { return !Input_Text->value.empty(); }  // true when there is something
    static std::string CheckText(const std::string& text);          // only what a name may hold

  protected:
    void OnCreate() override;
    void OnStart() override { OnFrame(); }
    void OnFrame() override;

  private:
    bool isValid = true;
    std::string tmpText;
};

}  // namespace zel
