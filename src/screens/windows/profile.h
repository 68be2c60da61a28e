// What the player has done so far, and the agent that others see.
//
//   co_await Open<ProfileWindow>();
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class ProfileWindow : public Window<> {
    COMPONENT(ProfileWindow, Window<>)
    Ref<Label> Label_Name, Label_Code, Label_Left, Label_LeftValues, Label_Right, Label_RightValues, Label_Agent;
    Ref<AgentFigure> Figure;

    void OnOpen() { show(); }
    Routine OnClickChange();
    void OnClickCopy();

  private:
    void show();
};

}  // namespace zel
