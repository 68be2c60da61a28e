// A campaign together with another game: the account there is entered here, both games set missions, and the rewards
// come once it was counted. Its number tells how far it is: 1 it runs, 2 it is being counted, 3 rewards are sent.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

class InputField;
struct EntityCampaign;
struct EntityCollaboData;
struct EntityCollaboMission;

class CollaboWindow : public Window<> {
    COMPONENT(CollaboWindow, Window<>)
    Ref<Picture> Picture_Main, Picture_Download;
    Ref<RowList> List_Missions;
    Ref<Label> Label_Title, Label_Schedule, Label_End, Label_OwnId, Label_Id, Label_About;
    Ref<InputField> Input_Id;
    Ref<SceneObject> Root_Enter, Root_Entered, Root_Late, Root_Download, Button_About, Button_More;

    void OnOpen(const Ptr<EntityCampaign>& campaign);
    void OnChangeGame(int game);
    Routine OnClickEnter();
    void OnClickCopy();
    void OnClickDownload();
    Routine OnClickAbout();
    Routine OnClickMore();
    Routine OnClickReward(int row);

  private:
    Routine Refill();
    bool CountMissions();  // what the player has done already; true: there is something new
    void Show();
    void FillRow(SceneObject& row, const EntityCollaboMission& mission);
    List<Ptr<EntityCollaboMission>> Missions() const;
    std::string Filled(std::string text) const;

    Ptr<EntityCampaign> m_Campaign;
    Ptr<EntityCollaboData> m_Data;
    int m_Game = 0;  // 0: this one, 1: the other
    bool m_IsBusy = false;
};

}  // namespace zel
