// What stands beside the stages on the maps of some events: the way of their points, or what all agents learn together.
#pragma once

#include "data/actions/training.h"
#include "data/defs/tables/rewards.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/values.h"
#include "screens/windows/event_ranking.h"

namespace zel {

class ItemIcon;
enum class SE_NAME : int;
struct EntityEventData;

using EventMarks = List<event_mark_incentive_tblRow>;

// Points fill a gauge; each mark on it brings a prize.
class PointsPanel : public Component {
    COMPONENT(PointsPanel, Component)
    Ref<Label> Label_Held, Label_All, Label_Step, Label_Next, Label_Plus, Label_Prize;
    Ref<ItemIcon> Item_Next;
    Ref<SceneObject> Mark_Story;
    Ref<ProgressBar> Gauge;

    void Show(int event_id, const EntityEventData& data, const EventMarks& marks);
    Routine Count(int from, int to);  // the gauge goes on, as far as the next mark
    void ShowHeld(int event_id);      // after something was bought

  private:
    float shareOf(int points) const;
    int m_Start = 0, m_Goal = 0;  // of the present step
};

// Levels of types or camps, and how far each is from the next one.
class TrainingPanel : public Component {
    COMPONENT(TrainingPanel, Component)
    Ref<Label> Label_Title;
    Ref<SceneObject> Root_Closed;
    Ref<RowList> List_Sides;

    void Show(Training training, int first);            // the row that is surely seen
    Routine Pour(List<PourExperience::Poured> poured);  // from what was there before
    Routine OnClickEffects();

  private:
    void fill(SceneObject& row, int i);
    Training m_Training{};
    List<TrainingState> m_Sides;
};

// The ranking beside the way up.
class RanksPanel : public Component {
    COMPONENT(RanksPanel, Component)
    Ref<EventRanks> Ranks;
};

// A mark or a level was reached. It ends by itself.
class StepShow : public Window<> {
    COMPONENT(StepShow, Window<>)
    Ref<Sprite> Rays, Seal, Emblem;
    Ref<Label> Label_Big, Label_Small;

    void OnOpen(const std::string& big, const std::string& text, SE_NAME sound, int camp = 0);  // whose emblem it wears

  private:
    Routine play(std::string big, std::string text, SE_NAME sound);
};

// What a new level has taught.
class LearnedWindow : public Window<> {
    COMPONENT(LearnedWindow, Window<>)
    Ref<Sprite> Icon;
    Ref<Label> Label_Whom, Label_What;

    void OnOpen(Training training, const PourExperience::Poured& poured);
};

}  // namespace zel
