// A new agent joins: the name is written in lights, a seal closes the agreement, and the newcomer says a first word. It
// can't be touched away before that.
//
//   co_await ShowArrivals(*this, agents);                         // one after the other
//   if (co_await Open<ArrivalWindow>(agent, "新しい仲間！", "育成へ")) …   // told first; where one can go then
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

NUMBER_ID(AGENT_ID);
class AgentFigure;

class ArrivalWindow : public Window<> {
    COMPONENT(ArrivalWindow, Window<>)
    Ref<AgentFigure> Figure;
    Ref<Sprite> Rays, Glow, Flash;
    Ref<Label> Letter, Label_Name, Label_Says, Label_Able, Label_Caption, Label_Go;
    Ref<SceneObject> Root_Letters, Seal, Root_Says, Root_Buttons, Button_Go;

    void OnOpen(AGENT_ID agent, const std::string& caption = "", const std::string& go = "");
    void OnClickOn();
    void OnClickGo() { Answer(); }

  private:
    Routine Play(AGENT_ID agent);
    Routine WriteName(std::string name);
    bool m_IsAtRest = false;
};
std::string ArrivalCaption(AGENT_ID agent);
// One after the other. The whole of it: without music, each after their film, if there is one, and their caption.
Routine ShowArrivals(Component& owner, List<AGENT_ID> agents, bool whole = true);

}  // namespace zel
