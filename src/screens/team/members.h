// Who is in a team, and who wants to come in. The leaders decide about both.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

struct EntityTeam;
struct EntityTeamMember;
struct EntityTeamRequest;

// The order is fixed, because MemberActWindow::OnClickAct turns the number it is given straight
// into one of these: 1 is Transfer, 2 Appoint, 3 Dismiss, 4 Expel.
enum class MemberAct { None, Transfer, Appoint, Dismiss, Expel };
// What the player, as the data store knows the own team, may do to a member.
bool MayDo(MemberAct act, const EntityTeam& own, const EntityTeamMember& member);

class TeamMembersWindow : public Window<> {
    COMPONENT(TeamMembersWindow, Window<>)
    Ref<Label> Label_Points, Label_Count;
    Ref<RowList> List_Members;

    void OnOpen(const Ptr<EntityTeam>& team, bool is_own, bool leads_to_teams);
    Routine OnClickMember(int row);
    // Both presses end in showLent with the same row; the second number alone tells them apart, 0
    // for the face and 1 for the second.
    Routine OnClickFace(int row) { return showLent(row, 0); }
    Routine OnClickSecond(int row) { return showLent(row, 1); }
    Routine OnClickMenu(int row);

  private:
    Routine load();
    Routine showLent(int row, int which);
    void show(SceneObject& row, int i);
    Ptr<EntityTeam> m_Team;
    bool m_IsOwn = false, m_LeadsToTeams = false;
    List<Ptr<EntityTeamMember>> m_Members;
};

// Answers with the chosen act and does nothing else in OnClickAct, so carrying it out is left to
// whoever awaits the window.
class MemberActWindow : public Window<MemberAct> {
    COMPONENT(MemberActWindow, Window<MemberAct>)
    Ref<Label> Label_Name;
    Ref<SceneObject> Button_Transfer, Button_Appoint, Button_Dismiss, Button_Expel;

    void OnOpen(const EntityTeam& own, const EntityTeamMember& member);
    // The braces convert the number without a range check, so act must be the number of a
    // MemberAct; 3, for example, answers Dismiss.
    void OnClickAct(int act) { Answer(MemberAct{act}); }
};

class TeamRequestsWindow : public Window<> {
    COMPONENT(TeamRequestsWindow, Window<>)
    Ref<Label> Label_Count;
    Ref<RowList> List_Requests;

    void OnOpen(const Ptr<EntityTeam>& team);
    Routine OnClickPlayer(int row);
    // Keeps the same 0 and 1 as the window of members.
    Routine OnClickFace(int row) { return showLent(row, 0); }
    Routine OnClickSecond(int row) { return showLent(row, 1); }
    Routine OnClickTake(int row);
    Routine OnClickRefuse(int row);

  private:
    Routine load();
    Routine showLent(int row, int which);
    void showCount(int count);
    Ptr<EntityTeam> m_Team;
    List<Ptr<EntityTeamRequest>> m_Requests;
};

}  // namespace zel
