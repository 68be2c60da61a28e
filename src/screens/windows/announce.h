// A campaign tells of itself: its picture, its pages, its film, and what belongs to it. Invitations show the player's
// own code. Answers with the campaign to go on to.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/records/campaigns.h"
#include "ui/common/window.h"

namespace zel {

class AnnounceWindow : public Window<Ptr<EntityCampaign>> {
    COMPONENT(AnnounceWindow, Window<Ptr<EntityCampaign>>)
    Ref<Picture> Image;
    Ref<Label> Label_Title, Label_Text, Label_Term, Label_Code;
    Ref<SceneObject> Button_About, Button_Film, Root_Invite;

    void OnOpen(Ptr<EntityCampaign> campaign);
    void OnClickAbout();
    Routine OnClickFilm();
    void OnClickCopy();
    void OnClickShare();
    Routine OnClickEnter();  // somebody else's code

  private:
    Routine loadCode();
    Ptr<EntityCampaign> m_Campaign;
};

class InviteCodeWindow : public Window<std::string> {
    COMPONENT(InviteCodeWindow, Window<std::string>)
    Ref<class InputField> Input_Code;
    void OnClickSend();
};

}  // namespace zel
