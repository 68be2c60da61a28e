// An exchange where one first chooses an agent, and then among what is theirs.
#pragma once

#include "engine/widget/row_list.h"
#include "screens/exchange/deal.h"

namespace zel {

class AgentFigure;

// Either OnOpen leads to Show; what the click handlers use is set there and in Choose.
class ChoicePage : public Window<> {
    COMPONENT(ChoicePage, Window<>)
    Ref<RowList> List_Agents;
    Ref<AgentFigure> Figure;
    Ref<Sprite> Sprite_Type;
    Ref<Label> Label_Title, Label_Text, Label_Name, Label_Says, Label_Names, Label_Values;
    Ref<SceneObject> Root_Held, Root_Agent, Arms, Button_Film;

    void OnOpen(const Ptr<EntityCampaign>& campaign);
    // For a stand that was already asked for: it is shown without another request.
    void OnOpen(const ExchangeStand& stand) { Show(stand); }
    void OnClickAgent(int row);
    Routine OnClickArms(int place);
    Routine OnClickSkills();
    Routine OnClickTraits();
    Routine OnClickFilm();
    Routine OnClickChoose();

  private:
    void Show(const ExchangeStand& stand);
    void Choose(AGENT_ID agent);
    Routine Refill();
    ExchangeStand m_Stand;
    // In the order of the rows, so a row number is an index here; each agent is in it once.
    List<AGENT_ID> m_Agents;
    // 0 until Choose has run, and again just before a refilled stand is shown.
    AGENT_ID m_Agent{};
    // True while the exchange page is open, to keep it from opening twice.
    bool m_IsBusy = false;
};

}  // namespace zel
