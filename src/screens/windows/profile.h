// What the player has done so far, and the agent that others see.
//
//   co_await Open<ProfileWindow>();    // the album has the same page
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class RowList;
class StarRow;

class ProfilePage : public Component {
    COMPONENT(ProfilePage, Component)
    Ref<Label> Label_Name, Label_Code, Label_Left, Label_LeftValues, Label_Right, Label_RightValues, Label_Agent,
        Label_Level;
    Ref<AgentFigure> Figure;
    Ref<StarRow> Stars;
    Ref<Sprite> Sprite_Type;
    Ref<RowList> List_Worn;

    void Show();
    Routine OnClickChange();
    void OnClickCopy();
};

class ProfileWindow : public Window<> {
    COMPONENT(ProfileWindow, Window<>)
    Ref<ProfilePage> Page;
    void OnOpen() { Page->Show(); }
};

}  // namespace zel
