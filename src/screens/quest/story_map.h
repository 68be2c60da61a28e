// The story's map: areas with their stages on the way, what they give, and what of them is done.
#pragma once

#include "data/actions/quests_party.h"
#include "data/defs/reward.h"
#include "data/player/stage_marks.h"
#include "engine/record/dictionary.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "screens/quest/map.h"

namespace zel {

class StoryMap;
struct QuestAreaData;
struct QuestStageData;

// Who joins when a stage is cleared, by stage; also those who are there already, if asked for.
Dictionary<int, AGENT_ID> Newcomers(bool with_known = false);

// One stage on a map, the story's or an event's.
class StagePoint : public Component {
    COMPONENT(StagePoint, Component)
    Ref<Sprite> Body, Face, Gift;
    Ref<SceneObject> Lock, Next, Selected, Boss, Complete, Stars, Balloon, Present;
    Ref<Label> Label_Number, Label_When;
    List<Ref<Sprite>> StarMarks;

    void Show(const QuestStageData& stage, const StageMarks& marks, AGENT_ID brings);
    void Select(bool selected) { Selected->SetActive(selected); }
    void KeepAway(bool away);  // its area isn't open yet
    void Pop();                // it opens
    Routine OnClickAgent();
    Routine OnClickPresent();

    int stage_id = 0;
    bool is_open = false;
    AGENT_ID agent{};  // joins when it is cleared

  private:
    QuestIncentiveData m_Gift;
};

// An area: where its stages lie, and its landmark, which stands in the dusk until the area opens.
class QuestArea : public Component {
    COMPONENT(QuestArea, Component)
    List<Vec2> points;  // in the map's units, from its middle
    Ref<Sprite> Land;
    Ref<Label> Label_Area;
    Ref<SceneObject> Plate;

    void Show(const QuestAreaData& area, bool is_open, const Color& light);  // the hour's
    void LightUp(float seconds);

    int area_id = 0;
    List<Ref<StagePoint>> stages;
    List<List<Ref<Sprite>>> roads;  // the stones that lead to each stage

  private:
    Color m_Light;
};

class StoryMap : public Component {
    COMPONENT(StoryMap, Component)
    Ref<SceneObject> Point, Stone;  // copied for each
    Ref<Picture> Ground, Beyond;

    void Show(int first_area, bool is_hard);  // as far as the player has come
    void Select(int stage_id, float seconds = 0);
    Ref<StagePoint> Find(int stage_id) const;
    Ref<StagePoint> Selected() const { return m_Selected; }
    std::function<void()> onSelect;

    void Close(int stage_id);  // as if it hadn't opened yet
    // The road to it lights up, stone by stone, and it opens. The camera goes along.
    Routine OpenStage(int stage_id);
    Routine OpenArea(int area_id, bool travels);  // it lights up, and the player travels through it once

    void OnClickPoint(Ref<SceneObject> point);

  protected:
    void OnLateFrame() override;

  private:
    // Only there while it may be seen: the whole map at once would cost each frame more than all else.
    struct Piece {
        Ref<SceneObject> object;
        Rect room;  // in the map's units
    };
    void Build();
    void Light(const List<Ref<Sprite>>& road, bool lit);
    QuestMap& Map() const { return *Get<QuestMap>(); }
    List<Ref<QuestArea>> m_Areas;
    std::vector<Piece> m_Pieces;
    Rect m_Sight;
    Ref<StagePoint> m_Selected;
};

}  // namespace zel
