// What one may look up about a gacha, and the small choices beside it.
#pragma once

#include "data/actions/gacha_offers.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

struct EntityGachaHistory;

// What a box holds, and how likely each thing is.
class GachaRates : public Window<> {
    COMPONENT(GachaRates, Window<>)
    Ref<RowList> List_Rates;
    Ref<Label> Label_Sums, Label_Promise;

    void OnOpen(const GachaBoxParam* box);
    Routine OnClickItem(int row);

  private:
    std::vector<GachaLottery::Rate> m_Rates;  // without an item: the heading of those below, with their sum
};

class GachaHistoryWindow : public Window<> {
    COMPONENT(GachaHistoryWindow, Window<>)
    Ref<RowList> List_Draws;

    void OnOpen(const List<Ptr<EntityGachaHistory>>& draws);
    Routine OnClickDraw(int row);

  private:
    List<Ptr<EntityGachaHistory>> m_Draws;
};
Routine ShowGachaHistory(Component& owner);

// Which ticket, and how many? Answers the offer's number.
class GachaTickets : public Window<int> {
    COMPONENT(GachaTickets, Window<int>)
    Ref<RowList> List_Tickets;

    void OnOpen(const std::vector<GachaOffer>& offers);
    void OnClickTicket(int row);

  private:
    std::vector<GachaOffer> m_Offers;
};

// Points of a fair for the arms of one of its agents. Answers the item.
class GachaExchange : public Window<int> {
    COMPONENT(GachaExchange, Window<int>)
    Ref<RowList> List_Items;
    Ref<Label> Label_Points;

    void OnOpen(const Ptr<EntityCampaign>& campaign);
    void OnClickItem(int row);
    Routine OnClickAgent(int row);

  private:
    List<int> m_Items;
    bool m_IsEnough = false;
};
Routine ExchangeGachaPointsOf(Component& owner, Ptr<EntityCampaign> campaign);

}  // namespace zel
