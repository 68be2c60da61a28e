// A message to the operators, with what they need to know of the player and the machine.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class InputField;
class UITab;

class ContactWindow : public Window<> {
    COMPONENT(ContactWindow, Window<>)
    Ref<InputField> Input_Address, Input_Body;
    Ref<UITab> Tab_Category;
    Ref<Label> Label_Address, Label_Category, Label_Body;  // what is wrong there
    List<Ref<Sprite>> Marks;                               // of each, once it was checked

    void OnOpen();
    void OnChangeCategory(int category);
    Routine OnClickSend();

  private:
    bool Check();
    int m_Category = -1;
};

}  // namespace zel
