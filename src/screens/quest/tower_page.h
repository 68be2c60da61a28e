// What is on beside the story: a drawn map with the places of all events, and their banners one above the other.
// Whoever chooses an event gets to see its areas. It asks what the player wants:
//
//   const auto page = Open<TowerPage>(event_id);          // 0: all of them; otherwise the areas of that one
//   while (const auto wish = co_await page) …             // nothing: home
#pragma once

#include "data/player/quest_data.h"
#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class FocusColumn;
class ItemIcon;
class QuestMap;
class TabRow;
enum class EX_TOWER_TAB : int;
struct EntityEventQuest;

// What a banner says, be it of an event or of one of its areas.
struct BannerWords {
    enum Mark { None, New, Clear, Result } mark = None;
    std::string name, words, time, large, small;  // the last two are pictures of the server
    std::string icon, place;                      // of an area: its mark, and where its battles are
    std::string why;                              // it can't be entered
    Color tint;                                   // of that place, where several areas share it
    bool is_dark = false, is_hard = false;
    bool has_shadows = false;  // sudden ones come after its battles
    int key = 0;               // an item that opens it
    std::string keys;          // how many
};
// The event's large picture, as soon as the server has sent it; until then what is behind it shows.
void ShowBanner(const Ref<Picture>& picture, EntityEventQuest& event);

class EventBanner : public Component {
    COMPONENT(EventBanner, Component)
    Ref<Picture> Picture_Large, Picture_Small;
    Ref<Sprite> Icon, Mark, Key_Large, Key_Small;
    Ref<SceneObject> Shadows_Large, Shadows_Small;
    Ref<Label> Label_Name, Label_SmallName, Label_Words, Label_Time, Label_Mark, Label_Keys, Label_SmallKeys,
        Label_SmallMark;

    void Show(const BannerWords& words);
};

struct TowerWish {
    enum Kind { Area, Story, Adventures, Shadows } kind = Area;
    int area_id = 0;
};

class TowerPage : public Window<TowerWish> {
    COMPONENT(TowerPage, Window<TowerWish>)
    Ref<QuestMap> Map;
    Ref<SceneObject> Walker, Button_Home, Button_Back, Button_Adventures, Button_Shadows, Root_Event, Root_Keys,
        Label_None;
    Ref<TabRow> Tab_Kind;
    Ref<FocusColumn> Column;
    Ref<Sprite> Wheel_Large, Wheel_Small;
    Ref<Picture> Picture_Event;
    Ref<Label> Label_Event, Label_EventWords, Label_Keys, Label_Shadows;
    List<Ref<ItemIcon>> Keys;

    void OnOpen(int event_id);
    void ShowEvents(int focus = 0);  // the event on which it begins
    void ShowEvents(EX_TOWER_TAB tab);
    void ShowAreas(int event_id, int focus);  // the area
    void Refresh();                           // after what was won meanwhile

    void OnClickBanner(int row);
    void OnChangeTab(int tab);
    void OnClickBack();  // from the areas to the events
    void OnClickStory() { Answer({TowerWish::Story}); }
    void OnClickShadows();
    void OnClickAdventures() { Answer({TowerWish::Adventures}); }

  protected:
    void OnFrame() override;
    void OnDestroy() override;

  private:
    List<Ptr<EntityEventQuest>> eventsOf(EX_TOWER_TAB tab) const;
    BannerWords wordsOf(EntityEventQuest& event) const;
    BannerWords wordsOf(const QuestAreaData& area) const;
    void showTabs();
    void showKeys(const EntityEventQuest& event);
    void showShadows();
    void showPlaces();
    Ref<SceneObject> placeOf(int event_id) const;
    void walkTo(int event_id, float seconds);
    void approach(int event_id);

    int m_Event = 0;  // whose areas are shown; 0: the events
    List<Ptr<EntityEventQuest>> m_Events;
    List<Ptr<QuestAreaData>> m_Areas;
    List<BannerWords> m_Words;  // of the banners
    Tween m_Walk;
};

}  // namespace zel
