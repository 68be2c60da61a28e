// Another player: the team, and the agent shown to others with what it wears.
//
//   co_await ShowPlayer(*this, user_id);
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class StarRow;
class WWWClient;
struct AgentUnlockParam;
struct ArmsInventory;
struct EntityOnlineAgentStatus;

class OtherPlayerWindow : public Window<> {
    COMPONENT(OtherPlayerWindow, Window<>)
    Ref<Label> Label_Title, Label_Team, Label_Agent, Label_Level, Label_Power;
    Ref<AgentFigure> Figure;
    Ref<StarRow> Stars;
    Ref<RowList> List_Worn;
    Ref<SceneObject> Button_Team;

    void OnOpen(const Ptr<EntityOnlineAgentStatus>& status, bool leads_to_team = true);
    Routine OnClickTeam();
    Routine OnClickThing(int slot);
    Routine OnClickAgent();

  private:
    std::string m_Team;  // its id
    Ptr<AgentUnlockParam> m_Agent;
    List<Ptr<ArmsInventory>> m_Worn;
};

std::string LevelText(int level, int grow);
// What an agent wears, slot by slot; null: an empty one.
List<Ptr<ArmsInventory>> ShowWorn(RowList& list, const AgentUnlockParam& agent);

// Whoever comes from a team's card needs no way back to it.
Routine ShowPlayer(Component& owner, int user_id, bool leads_to_team = true);
// The same for a player as of a certain run: the request asks for that one's agent.
Routine ShowPlayer(Component& owner, std::function<std::shared_ptr<WWWClient>()> request, bool leads_to_team = true);

}  // namespace zel
