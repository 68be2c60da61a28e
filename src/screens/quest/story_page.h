// The page of the story: its map, and the stage that is chosen there. It asks what the player wants:
//
//   const auto page = Open<StoryPage>(is_hard);
//   while (const auto wish = co_await page) …
#pragma once

#include "data/defs/enums/menu.h"
#include "screens/quest/story_map.h"
#include "ui/common/window.h"

namespace zel {

struct StoryWish {
    enum Kind { Prepare, Difficulty, Shadows, Tower, Matches, Menu } kind = Prepare;
    int stage_id = 0;
    MAIN_MENU_KIND menu = MAIN_MENU_KIND::MAX_NUM;  // a page of the menu, as the rescue list is
};

class StoryPage : public Window<StoryWish> {
    COMPONENT(StoryPage, Window<StoryWish>)
    Ref<SceneObject> Root_Map, Root_Controls, Button_Home, Button_Tower, Button_Rescue, Button_Shadows, Button_Matches,
        Badge_Matches, Mark_Tower, Button_Hard, Button_Back, Button_Forward;
    Ref<Label> Label_Stage, Label_StageName, Label_Cost, Label_Hard, Label_Lock, Label_Party;
    Ref<Sprite> Sprite_Type, Sprite_Go;

    void OnOpen(bool hard);
    // The map of that stage, with the stage in the middle; 0: where the player is.
    void ShowStage(int stage_id);
    void Refresh();
    void ShowControls(bool shown);
    StoryMap& Map() const { return *m_Map; }

    void OnClickPrepare();
    void OnClickHard() { Answer({StoryWish::Difficulty}); }
    void OnClickTower() { Answer({StoryWish::Tower}); }
    void OnClickRescue();
    void OnClickShadows() { Answer({StoryWish::Shadows}); }
    void OnClickMatches() { Answer({StoryWish::Matches}); }
    void OnClickBack() { turn(-1); }
    void OnClickForward() { turn(1); }

  private:
    void load(int map);
    void turn(int by);
    void tellStage();
    void countMatches();
    bool HasMap(int map) const;
    bool isMapDone() const;  // the way to the next one is free

    bool m_IsHard = false, m_HasCounted = false;
    int m_MapNo = 0;
    Ref<StoryMap> m_Map;
};

}  // namespace zel
