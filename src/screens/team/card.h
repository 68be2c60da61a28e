// One team's card. Its members see more of their own: who wants to join, the settings, and the way out.
//
//   co_await ShowTeamCard(*this, team_id);                 // ui/common/page.h: from anywhere, to look at
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

enum class TIPS_PLACE : int;
struct EntityTeam;

class TeamCardWindow : public Window<> {
    COMPONENT(TeamCardWindow, Window<>)
    enum class Ways { None, In, Own };
    Ref<Sprite> Emblem;
    Ref<Label> Label_Title, Label_Owner, Label_Code, Label_Level, Label_Members, Label_Message, Label_Recruit,
        Label_Policy, Label_Approval, Label_Rank, Label_LastRank, Label_Way;
    Ref<SceneObject> Root_Rank, Button_Way, Button_Leave, Button_Requests, Button_Setting, Badge_Requests;

    void OnOpen(const Ptr<EntityTeam>& team, Ways ways);
    Routine OnClickMembers();
    Routine OnClickHelp();
    Routine OnClickWay();  // it answers once the player has joined
    Routine OnClickRequests();
    Routine OnClickSetting();
    Routine OnClickLeave();

  private:
    void show();
    Reply<bool> reload();  // false: the player has no team any more, and the card closes
    Ptr<EntityTeam> m_Team;
    Ways m_Ways = Ways::None;
};

// The pages of help for a place; nothing where it has none.
Routine ShowTips(Component& owner, TIPS_PLACE place);

}  // namespace zel
