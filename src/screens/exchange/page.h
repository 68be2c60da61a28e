// An exchange: what it gives, for what, and why something can't be had.
//
//   co_await ShowExchange(*this, "exchange_gold_piece", 0);              // ui/common/page.h: opens it from anywhere
#pragma once

#include "engine/widget/row_list.h"
#include "screens/exchange/deal.h"

namespace zel {

class AgentFigure;
class TabRow;
class UISerifSwitcher;

class ExchangePage : public Window<> {
    COMPONENT(ExchangePage, Window<>)
    Ref<RowList> List_Goods;
    Ref<TabRow> Tab_Half;
    Ref<Label> Label_Title, Label_Text, Label_Left;
    Ref<AgentFigure> Figure;
    Ref<UISerifSwitcher> Balloon;
    Ref<SceneObject> Root_Held, Button_About, Button_More, Button_Rules, Button_Event, Button_Filter;

    void OnOpen(const Ptr<EntityCampaign>& campaign, bool is_latter);
    // Of an agent who was chosen: only their goods, of a stand that was asked for already.
    void OnOpen(const ExchangeStand& stand, AGENT_ID agent);
    void OnChangeHalf(int half);
    Routine OnClickGoods(int row);
    Routine OnClickThing(int row);
    Routine OnClickFilter();
    Routine OnClickAbout();
    Routine OnClickMore();
    Routine OnClickRules();
    Routine OnClickHelp();
    void OnClickEvent();
    bool HasExchanged() const { return m_HasExchanged; }

  protected:
    void OnFrame() override;

  private:
    void Begin(const Ptr<EntityCampaign>& campaign, bool is_latter);
    void ShowSpeaker(AGENT_ID agent);
    void ShowHalves(bool is_latter);
    Routine Refill(bool is_first = false);  // with what the server tells now
    void Show();
    void FillRow(SceneObject& row, const EntityExchangeGoods& goods);

    ExchangeStand m_Stand;
    ExchangeStand::Order m_Order;
    List<Ptr<EntityExchangeGoods>> m_Goods;
    bool m_IsLatter = false, m_IsBusy = false, m_HasExchanged = false;
};

// The pages that tell about a campaign's pictures; the row says which currency it is.
void ShowHeld(SceneObject& root, const ExchangeStand& stand);

}  // namespace zel
