// Where one draws: the usual boxes, those of campaigns, and the cats. With what they hold, how likely it is, and what
// was drawn before.
#pragma once

#include "data/actions/gacha.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class PriceTag;
class TabRow;
enum class GACHA_TYPE : int;

class GachaPage : public Window<> {
    COMPONENT(GachaPage, Window<>)
    Ref<RowList> List_Gachas;
    Ref<TabRow> Tab_Kind;
    Ref<Label> Label_Gacha, Label_Text, Label_Period, Label_Points, Label_Single, Label_Multi, Label_Daily,
        Label_Tickets;
    Ref<PriceTag> Price_Single, Price_Multi, Price_Daily;
    Ref<SceneObject> Button_Single, Button_Multi, Button_Daily, Button_Ticket, Button_Points, Root_Figures;

    void OnOpen(const std::string& child);  // the code of a campaign, or nothing
    void OnClickGacha(int row);
    void OnChangeKind(int tab);
    Routine OnClickSingle();
    Routine OnClickMulti();
    Routine OnClickDaily();
    Routine OnClickTicket();
    Routine OnClickRates();
    Routine OnClickHistory();
    Routine OnClickPoints();

  private:
    struct Offer {
        std::string title, text;
        Ptr<EntityCampaign> campaign;  // null for the usual boxes
        GACHA_TYPE type{};
        int num = 0;
        bool has_kinds = true;
    };
    void FindOffers();
    void Refresh();
    const GachaBoxParam* BoxOf(bool multi) const;
    Routine Draw(GachaDraw draw);

    List<Offer> m_Offers;
    Offer m_Offer;
    ARMS_KIND m_Kind{};
    bool m_IsBusy = false;
};

// What a box holds: {rates}
class GachaRates : public Window<> {
    COMPONENT(GachaRates, Window<>)
    Ref<RowList> List_Rates;
    Ref<Label> Label_Sums, Label_Promise;

    void OnOpen(const GachaBoxParam* box);
    Routine OnClickItem(int row);

  private:
    std::vector<GachaLottery::Rate> m_Rates;
};

class GachaHistoryWindow : public Window<> {
    COMPONENT(GachaHistoryWindow, Window<>)
    Ref<RowList> List_Draws;
};

// Which ticket for this box? Answers its number.
class GachaTickets : public Window<int> {
    COMPONENT(GachaTickets, Window<int>)
    Ref<RowList> List_Tickets;

    void OnOpen(const List<int>& tickets);
    void OnClickTicket(int row) { Answer(m_Tickets[static_cast<std::size_t>(row)]); }

  private:
    List<int> m_Tickets;
};

// Points of a campaign for the weapon of one of its agents. Answers the item.
class GachaExchange : public Window<int> {
    COMPONENT(GachaExchange, Window<int>)
    Ref<RowList> List_Items;
    Ref<Label> Label_Points;

    void OnOpen(const Ptr<EntityCampaign>& campaign);
    void OnClickItem(int row) { Answer(m_Items[static_cast<std::size_t>(row)]); }

  private:
    List<int> m_Items;
};

// Tells the server what was drawn, and lets the player see it.
Routine ShowDraw(Component& owner, GachaDraw draw, GachaDrawn drawn);

// The lesson's draw: free, and always the new player's first weapon. Nothing happens where there is one already.
Routine PlayFirstGacha(Component& owner);

}  // namespace zel
