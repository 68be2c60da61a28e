// What the exchange and its neighbours offer now, or the games that one plays together with. Answers with the campaign
// that the player wants to see.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tabs.h"

namespace zel {

struct EntityCampaign;

class ExchangesWindow : public Window<Ptr<EntityCampaign>> {
    COMPONENT(ExchangesWindow, Window<Ptr<EntityCampaign>>)
    Ref<RowList> List_Offers;
    Ref<Label> Label_Title;
    Ref<UITab> Tab_Kind;

    void OnOpen();
    void OnOpen(const List<Ptr<EntityCampaign>>& games);
    void OnChangeKind(int kind);
    void OnClickOffer(int row) { Answer(m_Offers[row]); }

  private:
    void show(bool events);
    void fill();
    List<Ptr<EntityCampaign>> m_Offers;
};

}  // namespace zel
