// Whom a gacha brings: its agents with their own arms, what is told of newly found ones, and their films.
//
//   co_await Open<GachaAgents>(boxes, false);
//   if (const auto agent = co_await Open<GachaAgents>(boxes, true)) …       // the player has chosen one
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

NUMBER_ID(AGENT_ID);

class AgentFigure;
class ItemIcon;
struct GachaBoxParam;

class GachaAgents : public Window<AGENT_ID> {
    COMPONENT(GachaAgents, Window<AGENT_ID>)
    Ref<RowList> List_Agents;
    Ref<AgentFigure> Figure;
    Ref<Label> Label_Name, Label_Says;
    Ref<SceneObject> Button_Film, Button_Choose;

    void OnOpen(const List<const GachaBoxParam*>& boxes, bool chooses);
    void OnClickAgent(int row);
    Routine OnClickDetail();
    Routine OnClickFilm();
    void OnClickChoose() { Answer(m_Agent); }

  private:
    void Show(AGENT_ID agent);
    List<AGENT_ID> m_Agents;
    List<int> m_Items;  // in the box
    AGENT_ID m_Agent{};
};

// Arms that suit an agent better than anybody's.
class OwnArmsWindow : public Window<> {
    COMPONENT(OwnArmsWindow, Window<>)
    Ref<ItemIcon> Icon;
    Ref<Sprite> Face;
    Ref<Label> Label_Name, Label_Agent;

    void OnOpen(int item);
    Routine OnClickItem();

  private:
    int m_Item = 0;
};

// A pack that makes a new agent as strong as can be. Answers whether the player wants to see it.
class MaxPackWindow : public Window<> {
    COMPONENT(MaxPackWindow, Window<>)
    Ref<AgentFigure> Figure;

    void OnOpen(AGENT_ID agent);
    void OnClickShop() { Answer(); }
};

Routine OfferMaxPacks(Component& owner, List<int> agents);

// In the film "agent_07": who introduces themselves.
class AgentFilm : public Component {
    COMPONENT(AgentFilm, Component)
    Ref<AgentFigure> Figure;
    Ref<Sprite> Shadow, Face;
    Ref<Label> Label_Name, Label_Alpha, Label_Trait, Label_Says;

  protected:
    void OnStart() override;
};
Routine PlayAgentFilm(Component& owner, AGENT_ID agent);

}  // namespace zel
