// Founding a team, and its settings later.
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class InputField;

// What its leaders decide.
struct TeamPlan {
    std::string name, message;
    int recruit = 1, policy = 0, approval = 1;
};

class TeamFormWindow : public Window<TeamPlan> {
    COMPONENT(TeamFormWindow, Window<TeamPlan>)
    Ref<Label> Label_Title, Label_Name, Label_Go;
    Ref<InputField> Input_Name, Input_Message;
    Ref<TabRow> Tab_Recruit, Tab_Policy, Tab_Approval;

    void OnOpen(const TeamPlan& plan, bool is_new);  // its name stays for good
    void OnClickGo();
};

// Answers whether to pay (true) or to go to the shop (false).
class TeamPriceWindow : public Window<bool> {
    COMPONENT(TeamPriceWindow, Window<bool>)
    Ref<Label> Label_Price, Label_Held, Label_Words;
    Ref<SceneObject> Button_Pay, Button_Shop;

    void OnOpen(int price, int held);
    void OnClickPay() { Answer(true); }
    void OnClickShop() { Answer(false); }
};

Reply<bool> FoundTeam(Component& owner);  // true: the player leads one now

}  // namespace zel
