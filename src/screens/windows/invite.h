// Inviting friends: the player's own code, how many came with it, a friend's code, and the lottery for whoever brought
// many.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/messages/events.h"
#include "ui/common/window.h"

namespace zel {

class InputField;
class UICommonButton;
struct EntityCampaign;

class InviteWindow : public Window<> {
    COMPONENT(InviteWindow, Window<>)
    Ref<Picture> Image, Image_Page;
    Ref<Label> Label_Title, Label_Text, Label_Term, Label_Code, Label_Count, Label_Result;
    Ref<SceneObject> Root_Page, Root_Gifts, Button_About, Badge_Lottery;
    Ref<UICommonButton> Button_Enter, Button_Line, Button_Twitter, Button_Lottery;

    void OnOpen(const Ptr<EntityCampaign>& campaign);
    void OnClickAbout();
    void OnClickCopy();
    void OnClickLine();
    void OnClickTwitter();
    Routine OnClickEnter();
    Routine OnClickLottery();

  private:
    Routine AskStatus();
    void Show();
    Ptr<EntityCampaign> m_Campaign;
    std::optional<JsonResCheckInvite> m_Status;
};

class InviteCodeWindow : public Window<std::string> {
    COMPONENT(InviteCodeWindow, Window<std::string>)
    Ref<InputField> Input_Code;
    void OnClickSend();
};

// Where the prize is to be told to.
class LotteryWindow : public Window<std::string> {
    COMPONENT(LotteryWindow, Window<std::string>)
    Ref<InputField> Input_Address, Input_Again;
    void OnClickSend();
};

}  // namespace zel
