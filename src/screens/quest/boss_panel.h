// The big boss on the map of its event, and what surprise events count: those that were beaten, and the tokens they
// left.
#pragma once

#include "data/defs/tables/rewards.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "engine/widget/values.h"
#include "ui/common/window.h"

namespace zel {

class ItemIcon;
enum class ENEMY_ID : int;
struct EntityBigBossData;
struct EntityEventData;
struct QuestAreaData;

using EventMarks = List<event_mark_incentive_tblRow>;

// Dark while nobody has found it; with its strength, its mood and the time left while the player's battle goes on.
class BossView : public Component {
    COMPONENT(BossView, Component)
    Ref<Sprite> Face, Aura;
    Ref<Label> Label_Name, Label_Hp, Label_Mood, Label_Time;
    Ref<ProgressBar> Bar, Bar_Mood;
    Ref<SceneObject> Root_Status, Mark_Search;

    void Show(const QuestAreaData& area, const Ptr<EntityBigBossData>& battle);
    void Expect(int lv);  // of the one that could be found; some change as they grow
    void Squeeze();       // for half the height

  protected:
    void OnFrame() override;

  private:
    void showFace();
    Ptr<EntityBigBossData> m_Battle;
    ENEMY_ID m_Boss{};
    int m_Level = 1;
};

class SurprisePanel : public Component {
    COMPONENT(SurprisePanel, Component)
    Ref<Label> Label_Title, Label_Count, Label_Next;
    Ref<ItemIcon> Item_Next;
    Ref<SceneObject> Button_Elsewhere;
    List<Ref<ItemIcon>> Tokens;

    void Show(int event_id, const EntityEventData& data, const EventMarks& marks, bool has_battle);
    void ShowTokens();  // after something was exchanged
    Routine OnClickMarks();

  private:
    int m_Event = 0, m_Count = 0;
    EventMarks m_Marks;
};

// All prizes for beaten shadows, those that are reached already marked.
class SurpriseMarksWindow : public Window<> {
    COMPONENT(SurpriseMarksWindow, Window<>)
    Ref<RowList> List_Marks;

    void OnOpen(int count, const EventMarks& marks);
};

}  // namespace zel
