// Whom the player may still hope for, and how they come: with the story, for wages, or with a gacha.
//
//   co_await Open<EmployWindow>();
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

NUMBER_ID(AGENT_ID);

class AgentFigure;
class UICommonButton;

class EmployWindow : public Window<> {
    COMPONENT(EmployWindow, Window<>)
    Ref<RowList> List_Agents;
    Ref<AgentFigure> Figure;
    Ref<Sprite> Sprite_Kind;
    Ref<Label> Label_Name, Label_Camp, Label_Way;
    Ref<PriceTag> Price_Gold, Price_Gems;
    Ref<UICommonButton> Button_Gold, Button_Gems;
    Ref<SceneObject> Button_Gacha, Mark_Here;

    void OnOpen();
    void OnClickAgent(int row);
    Routine OnClickGold() { co_await Employ(false); }
    Routine OnClickGems() { co_await Employ(true); }
    Routine OnClickGacha();
    Routine OnClickDetail();

  private:
    void Refill();
    void Show();
    Routine Employ(bool with_gems);
    AGENT_ID m_Agent{};
    List<AGENT_ID> m_Agents;
};

}  // namespace zel
