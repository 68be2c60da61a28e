// Who is to stand at home: those who are there on a wheel, and how they would look.
//
//   const std::optional<AGENT_ID> agent = co_await Open<HomeFigureWindow>(now);     // 0: the usual one
#pragma once

#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

class AgentDrum;
class AgentFigure;
NUMBER_ID(AGENT_ID);

class HomeFigureWindow : public Window<AGENT_ID> {
    COMPONENT(HomeFigureWindow, Window<AGENT_ID>)
    Ref<AgentDrum> Drum;
    Ref<AgentFigure> Figure;
    Ref<Label> Label_Name, Label_Says;

    void OnOpen(AGENT_ID now);
    void OnClickTake() { Answer(m_Agent); }
    Routine OnClickList();  // all at a glance

  private:
    void show(AGENT_ID agent);
    AGENT_ID m_Agent{};
};

}  // namespace zel
