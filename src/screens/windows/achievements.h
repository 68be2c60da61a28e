// Orders and what they bring: the game's own, those of the day and the week, of events and campaigns, and of beginners.
//
//   co_await Open<AchievementsWindow>(ACV_TYPE::DAILY);
//   co_await Open<MissionWindow>(campaign);                            // a campaign with missions of its own
#pragma once

#include "data/actions/achievements.h"
#include "data/defs/achievement_kind.h"
#include "engine/widget/row_list.h"
#include "engine/widget/values.h"
#include "ui/common/window.h"
#include "ui/widgets/tabs.h"

namespace zel {

enum class ACV_TYPE : int;

class AgentFigure;
class ItemIcon;
class UICommonButton;
struct EntityCampaign;

// One line: what is asked for, how far one has come, and the reward.
class AcvRow : public Component {
    COMPONENT(AcvRow, Component)
    Ref<Label> Label_What, Label_Count, Label_Left;
    Ref<ProgressBar> Bar;
    Ref<ItemIcon> Reward;
    Ref<UICommonButton> Button_Take;
    Ref<SceneObject> Mark_Taken, Shine;

    void Show(const AcvLine& line);
};

// What the windows of orders share: they show lines, and hand over their rewards.
class AcvLists : public Window<> {
    COMPONENT(AcvLists, Window<>)
    Ref<RowList> List_Orders;
    Ref<Label> Label_Done;
    Ref<UICommonButton> Button_All;

    Routine OnClickTake(int row);
    Routine OnClickAll();
    bool IsBusy() const { return m_IsBusy; }  // rewards are being handed over

  protected:
    void show(ACV_TYPE type, const std::string& mission, bool fromTop);
    virtual void refresh() {}
    const List<AcvLine>& lines() const { return m_Lines; }

  private:
    Routine take(List<AcvLine> lines, bool only_next);
    List<AcvLine> m_Lines;
    ACV_TYPE m_Type{};
    std::string m_Mission;
    bool m_IsBusy = false;
};

class AchievementsWindow : public AcvLists {
    COMPONENT(AchievementsWindow, AcvLists)
    Ref<UITab> Tab_Type;
    Ref<SceneObject> Root_Orders, Root_Advert;
    Ref<Label> Label_Title, Label_About, Label_Chest, Label_Advert;
    Ref<Sprite> Sprite_Chest;
    List<Ref<SceneObject>> Badges;  // one for each tab but the last
    Ref<UICommonButton> Button_Play, Button_Offers;
    Ref<SceneObject> Button_Beginner;
    Ref<AgentFigure> Guide;  // stands beside it where there is room

    void OnOpen(ACV_TYPE type);
    void OnChangeType(int tab);
    Routine OnClickPlay();   // an advert for a chest
    void OnClickPlatform();  // those of the machine's game services
    void OnClickOffers();    // paid ones of others, where the operators have any
    Routine OnClickBeginner();
    Ref<SceneObject> FirstTake() const;

  protected:
    void refresh() override;
    void OnFrame() override;

  private:
    void makeRoom();
    void showAdvert();
    bool m_IsAdvert = false, m_IsPlaying = false, m_HasFailed = false;
};

class MissionWindow : public AcvLists {
    COMPONENT(MissionWindow, AcvLists)
    Ref<Label> Label_Title, Label_Term;
    Ref<AgentFigure> Face;
    Ref<SceneObject> Button_About;

    void OnOpen(Ptr<EntityCampaign> campaign);
    void OnClickAbout();

  private:
    Ptr<EntityCampaign> m_Campaign;
};

}  // namespace zel
