// The fair of gachas: a stall for each that runs now, and the page where one draws from it.
#pragma once

#include "data/actions/gacha_offers.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class TabRow;
class UISerifSwitcher;

// All stalls; answers the number of one.
class GachaFair : public Window<int> {
    COMPONENT(GachaFair, Window<int>)
    Ref<RowList> List_Stalls;
    Ref<AgentFigure> Figure;
    Ref<UISerifSwitcher> Balloon;

    void OnOpen();
    void Refresh();
    void OnClickStall(int row);
    Routine OnClickGoods();
    Ptr<EntityCampaign> At(int stall) const { return m_Gachas[stall]; }

  protected:
    void OnDestroy() override;

  private:
    List<Ptr<EntityCampaign>> m_Gachas;
};

// One of them: who may come along, and its draws. Without a campaign the usual boxes.
class GachaPage : public Window<> {
    COMPONENT(GachaPage, Window<>)
    Ref<RowList> List_Offers;
    Ref<TabRow> Tab_Kind;
    Ref<Picture> Backdrop, Front, Slide, Info, Badge_Period;
    Ref<Label> Label_Title, Label_Text, Label_Period, Label_Stand, Label_Name, Label_Arms, Label_Gems;
    Ref<UISerifSwitcher> Balloon;
    Ref<AgentFigure> Figure;
    Ref<Sprite> Sprite_Type, Speaker;
    Ref<SceneObject> Root_Figure, Root_Cats, Button_Ticket, Badge_Tickets, Button_Points, Badge_Points, Button_Agents,
        Button_About, Button_Film, Button_Next, Button_Prev, Plate, Bonus;

    void OnOpen(const Ptr<EntityCampaign>& gacha);
    void OnChangeKind(int tab);
    Routine OnClickOffer(int row);
    Routine OnClickTicket();
    Routine OnClickRates();
    Routine OnClickHistory();
    Routine OnClickPoints();
    Routine OnClickAgents();
    Routine OnClickAbout();
    Routine OnClickText();  // its picture, where it has one
    Routine OnClickDetail();
    Routine OnClickArms();
    Routine OnClickFilm();
    Routine OnClickGems();
    Routine OnClickCat(Ref<SceneObject> cat);
    void OnClickNext() { Turn(1); }
    void OnClickPrev() { Turn(-1); }
    void ShowLesson();  // one draw only, and a tap on it does nothing yet

  protected:
    void OnFrame() override;

  private:
    void Refresh();
    void ShowStand();
    void ShowBonus();
    void ShowCats();
    void Speak();
    void Turn(int step);
    void AskForFirst();
    void AskForSlide(int number);
    bool HasAllKinds() const;
    // Side by side: what explains it, and its stars or the pictures that stand for them.
    int CountPanels() const { return (m_HasInfo ? 1 : 0) + std::max(m_Agents.Count(), m_Slides.Count()); }
    AGENT_ID Star() const { return m_Agents[std::max(m_Shown - (m_HasInfo ? 1 : 0), 0) % m_Agents.Count()]; }
    Routine Expire();
    Routine AskCounts();
    Routine Draw(GachaOffer offer, Ref<Label> caption = {});
    const GachaBoxParam* Box() const { return m_Offers.empty() ? nullptr : m_Offers.front().draw.box; }

    Ptr<EntityCampaign> m_Gacha;
    ARMS_KIND m_Kind{};
    std::vector<GachaOffer> m_Offers;
    List<AGENT_ID> m_Agents;
    int m_Shown = 0;  // the panel
    List<Ptr<Texture>> m_Slides;
    bool m_HasInfo = false, m_HasTurned = false;
    float m_Patience = 0;                         // seconds for which the first place is kept free for what explains it
    float m_Turn = 0;                             // until the next agent steps forward
    bool m_IsBusy = false, m_AsksCounts = false;  // until they came nobody knows what may still be drawn
};

}  // namespace zel
