// The map of an event: one of its areas with all stages, and beside it what is special about events of that kind. One
// map serves all kinds; how they differ stands in a table (event_map.cpp). It asks what the player wants:
//
//   const auto map = Open<EventMap>(area, stage_id);      // 0: the next one to win
//   while (const auto wish = co_await map) …              // nothing: back to the towers
//
// What stands beside the stages is a panel, a template that the table names. Whoever opened the map fills it:
//
//   map->Panel<PointsPanel>()->Show(data, marks);
#pragma once

#include "data/player/event_def.h"
#include "data/player/stage_marks.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "screens/quest/story_map.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class ItemIcon;
class UISerifSwitcher;
struct EntityCampaign;
struct EntityEventQuest;

struct MapWish {
    enum Kind { Prepare, Area, Returned, Missions, Gacha, Exchange, Rescue, EndHunt } kind = Prepare;
    StageChoice choice;
    int area_id = 0;               // of Area: the next one
    Ptr<EntityCampaign> campaign;  // of Gacha and Exchange
};

class EventMap : public Window<MapWish> {
    COMPONENT(EventMap, Window<MapWish>)
    Ref<Picture> Place, Picture_Chara, Picture_Gacha;
    Ref<AgentFigure> Figure;
    Ref<UISerifSwitcher> Says;
    Ref<Label> Label_Event, Label_Area, Label_Words, Label_Time, Label_Stage, Label_Party, Label_Cost, Label_Keys,
        Label_Lock, Label_Way, Label_Gacha, Label_Go;
    Ref<Sprite> Sprite_Type, Sprite_Go, Sprite_Key;
    Ref<ItemIcon> Item_First;
    Ref<RowList> List_Road, List_Floors;
    Ref<SceneObject> Root_Panel, Root_Road, Root_Floors, Mark_First, Button_Way, Button_Stories, Button_Pages,
        Button_Gacha, Button_Exchange, Button_Ranking, Button_Rescue, Button_Area;

    void OnOpen(const QuestAreaData& area, int stage_id);
    void Refresh();  // after what was won or spent meanwhile
    void Select(int stage_id);
    const QuestAreaData& Area() const { return *m_Area; }
    void ShowFigure(int number);                             // who stands there, and says what, from then on
    void ShowRank(const std::string& text, bool is_ranked);  // on the way to the ranking
    Routine ShowPages(bool quiet = true);                    // what the event is about

    template <class T>
    Ref<T> Panel() const {
        return Root_Panel->GetBelow<T>(true);
    }

    void OnClickPoint(Ref<SceneObject> point);
    void OnClickFloor(int row);
    void OnClickWay();  // how hard it is played
    Routine OnClickGo();
    Routine OnClickStories();
    Routine OnClickPages();
    Routine OnClickRanking();
    void OnClickMissions() { Answer({.kind = MapWish::Missions}); }
    void OnClickGacha() { Answer({.kind = MapWish::Gacha, .campaign = m_Gacha}); }
    void OnClickExchange() { Answer({.kind = MapWish::Exchange, .campaign = exchange()}); }
    void OnClickRescue();
    void OnClickEnd() { Answer({.kind = MapWish::EndHunt}); }  // the battle against its big boss
    void OnClickElsewhere();                                   // where sudden shadows come
    void OnClickArea() { Answer({.kind = MapWish::Area, .area_id = m_Next}); }

  protected:
    void OnFrame() override;

  private:
    StageMarks marksOf(int stage_id) const;
    void fitBoss();
    void showRoad();
    void showStage();
    void showBackground();
    void findGacha();
    Ptr<EntityCampaign> exchange() const;
    int nextArea() const;  // behind this one, once it is cleared; 0: none

    Ptr<QuestAreaData> m_Area;
    Ptr<EntityEventQuest> m_Event;
    EventDef::Setting m_Setting;
    EX_QUEST_DIFFICULTY m_Way{};
    List<int> m_Stages;
    Dictionary<int, AGENT_ID> m_Newcomers;  // who joins where
    int m_Selected = 0, m_Next = 0;
    bool m_HasFloors = false, m_IsNarrow = false;
    float m_Width = 0;  // of the view for which it was laid out
    Ptr<EntityCampaign> m_Gacha;
};

// The stories of an event, to be read again.
class EventStoriesWindow : public Window<> {
    COMPONENT(EventStoriesWindow, Window<>)
    Ref<RowList> List_Stories;

    void OnOpen(const List<int>& stories, bool are_all_open);  // else those that the player has seen
    Routine OnClickStory(int row);

  private:
    bool isOpen(int story) const;
    List<int> m_Stories;
    bool m_AreAllOpen = false;
};

}  // namespace zel
