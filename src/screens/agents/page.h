// The agents: whom the player has, how strong they are, and all that can be done with them. Whoever is chosen leads the
// next party.
#pragma once

#include "data/actions/agents_order.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class AgentFigure;
class ProgressBar;

class AgentPage : public Window<> {
    COMPONENT(AgentPage, Window<>)
    Ref<RowList> List_Agents;
    Ref<AgentFigure> Figure;
    Ref<Sprite> Sprite_Kind;
    Ref<Label> Label_Name, Label_Camp, Label_Level, Label_Next, Label_Names, Label_Values, Label_Worn, Label_Parts,
        Label_Order, Label_Filter, Label_Friendship;
    Ref<ProgressBar> Bar;
    Ref<StarRow> Stars;
    List<Ref<Sprite>> Skills;
    Ref<SceneObject> Root_Owned, Root_Sample, Root_Moves, Mark_Grow, Button_Quest, Button_Episode, Button_Filter;

    void OnOpen(const std::string& child);
    void OnClickAgent(int row);
    Routine OnClickEquip();
    Routine OnClickGrow();
    Routine OnClickDetail();
    bool m_IsTaught = false;  // a lesson opens what it explains
    Routine OnClickFriendship();
    Routine OnClickEpisode();
    Routine OnClickLend();
    Routine OnClickEmploy();
    Routine OnClickQuest();  // one of the agent's own
    void OnClickOrder();
    Routine OnClickFilter();
    void OnClickMoveLeft() { Move(-1); }
    void OnClickMoveRight() { Move(1); }
    void Show(AGENT_ID agent);

  private:
    void Refill();
    void Show();
    void ShowMoves();
    void Move(int by);
    Routine Welcome();
    Routine MarkLent();
    AGENT_ID FirstOwn() const;
    AGENT_ID m_Agent{1};
    AgentFilter m_Filter{.with_samples = true};
    List<AGENT_ID> m_Agents, m_New;  // those who joined since the last look
    std::array<AGENT_ID, 2> m_Lent{};
    bool m_IsVisit = false;  // on the way to a battle: who leads is settled there
};

}  // namespace zel
