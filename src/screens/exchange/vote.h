// A vote: first what it is about and how long it lasts, then the candidates. A ticket is a vote, or several are.
#pragma once

#include "engine/widget/row_list.h"
#include "screens/exchange/deal.h"
#include "ui/widgets/tiles.h"

namespace zel {

class VotePage : public Window<> {
    COMPONENT(VotePage, Window<>)
    Ref<Picture> Picture_Back, Picture_About;
    Ref<RowList> List_People;
    Ref<Label> Label_Title, Label_Tickets, Label_TicketsToo, Label_Stones, Label_TicketsEnd, Label_End;
    Ref<SceneObject> Root_Top, Root_List, Cover, Button_About, Button_Vote, Button_Results, Button_Posts, Over;

    void OnOpen(const Ptr<EntityCampaign>& campaign);
    Routine OnClickPerson(int row);
    Routine OnClickFace(int row);
    Routine OnClickAbout();
    Routine OnClickResults();
    void OnClickPosts();
    void OnClickVote() { Turn(true); }
    void OnClickBack();  // from the candidates to the first page, and out

  private:
    void Turn(bool to_list);
    Routine Begin();
    Routine ShowOnce(std::string key, List<std::string> files);  // again only when they have changed
    void ShowHeld();
    void Show(const ExchangeStand& stand);
    ExchangeStand m_Stand;
    List<Ptr<EntityExchangeGoods>> m_People;
    bool m_IsBusy = false;
};

}  // namespace zel
