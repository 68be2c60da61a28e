// Finding a team: first those that the server recommends. It answers once the player has joined one.
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class InputField;
struct EntityTeam;

struct TeamConditions {
    std::string name, owner_code;
    int policy = 2, approval = 2;  // 2: any
    bool recommends = true;
};

class TeamConditionWindow : public Window<TeamConditions> {
    COMPONENT(TeamConditionWindow, Window<TeamConditions>)
    Ref<InputField> Input_Name, Input_Code;
    Ref<TabRow> Tab_Policy, Tab_Approval;

    void OnOpen(const TeamConditions& last);
    void OnClickSearch();
};

class TeamSearchWindow : public Window<> {
    COMPONENT(TeamSearchWindow, Window<>)
    Ref<RowList> List_Teams;

    void OnOpen() { search(); }
    Routine OnClickTeam(int row);
    Routine OnClickWay(int row);
    Routine OnClickConditions();
    void OnClickRefresh();

  private:
    Routine search();
    void show(SceneObject& row, int i);
    TeamConditions m_Conditions;
    List<Ptr<EntityTeam>> m_Teams;
};

// What somebody can do who isn't in that team: join, ask, or take that back.
std::string WayInto(const EntityTeam& team);
Reply<bool> GoIn(Component& owner, Ptr<EntityTeam> team);  // true: the player has joined it

}  // namespace zel
