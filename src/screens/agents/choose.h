// The choice of an agent, and of a camp.
//
//   AgentQuestion question{.title = "助っ人1", .now = helper, .may_be_none = true};
//   if (const auto agent = co_await Open<AgentChoice>(question)) …             // AGENT_ID{0}: none
//   if (const auto camp = co_await Open<CampChoice>(AGENT_CAMP::NONE, agents)) …   // NONE: all of them
#pragma once

#include "data/actions/agents_order.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

void ChangeAgentOrder();  // to the next, for all lists of agents

struct AgentQuestion {
    std::string title = "エージェント選択";
    AGENT_ID now{};
    bool may_be_none = false;
    std::string none = "はずす";
    std::function<bool(AGENT_ID)> admits;       // unset: all whom the player has
    std::function<std::string(AGENT_ID)> mark;  // a word on the card
    std::function<bool(AGENT_ID)> waits;        // stands there in grey, and can't be chosen
    // For a stage: whom to recommend, which puts them first, why, and whether lent ones count.
    std::function<bool(AGENT_ID)> suits;
    std::string hint;
    bool with_samples = false;
};

class AgentChoice : public Window<AGENT_ID> {
    COMPONENT(AgentChoice, Window<AGENT_ID>)
    Ref<Label> Label_Title, Label_Order, Label_Camp, Label_Hint;
    Ref<RowList> List_Agents;
    Ref<SceneObject> Button_None;

    void OnOpen(const AgentQuestion& question);
    void OnClickAgent(int row) {
        if (!m_Question.waits || !m_Question.waits(m_Agents[row])) Answer(m_Agents[row]);
    }
    Routine OnHoldAgent(int row);  // all about them
    void OnClickNone() { Answer(AGENT_ID{}); }
    void OnClickOrder();
    Routine OnClickCamp();

  private:
    void Refill();
    List<AGENT_ID> Admitted(AGENT_CAMP camp) const;
    AgentQuestion m_Question;
    AgentFilter m_Filter;
    List<AGENT_ID> m_Agents;
};

class CampChoice : public Window<AGENT_CAMP> {
    COMPONENT(CampChoice, Window<AGENT_CAMP>)
    Ref<RowList> List_Camps;

    void OnOpen(AGENT_CAMP now, const List<AGENT_ID>& agents);  // those who are to choose from
    void OnClickCamp(int row);

  private:
    std::vector<int> m_Counts;  // by camp; first all
    AGENT_CAMP m_Now{};
};

}  // namespace zel
