// Something has grown: what was used up flies into it, there is a flash, and its figures climb. A touch hurries it on.
//
//   GrownShow show{.title = "強化成功！", .atlas = "Faces", .sprite = "agent_stand_01"};
//   co_await Open<GrownWindow>(show);
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class ProgressBar;
class StarRow;

// A figure before and after.
struct GrownLine {
    std::string name;
    int before = 0, after = 0;
};

struct GrownShow {
    std::string title;
    bool is_great = false;
    std::string atlas, sprite;
    int width = 300, height = 300;
    List<int> used;  // items; the first ten are seen to fly
    List<GrownLine> lines;
    float level = 0, new_level = 0;  // with the share of the next one; 0: it has none
    int highest = 0;
    int exp = 0;                                    // gained
    int stars = -1, new_stars = 0, most_stars = 0;  // -1: it has none
    List<std::string> news;                         // told at the end
    bool is_evolution = false;                      // else it was fed
};

class GrownWindow : public Window<> {
    COMPONENT(GrownWindow, Window<>)
    Ref<Label> Label_Grown, Label_Names, Label_Before, Label_After, Label_Level, Label_News;
    Ref<Sprite> Thing, Glow;
    Ref<ProgressBar> Bar;
    Ref<StarRow> Stars;
    Ref<SceneObject> Root_Things, Root_Result, Root_Level, Button_Ok;

    void OnOpen(const GrownShow& show);
    void OnClickOn() { m_Hurry = true; }
    void OnClickOk() { Answer(); }

  private:
    Routine Play();
    Routine Wait(float seconds);
    void Count(float share);
    void Shine(int effect, float scale, float above);
    GrownShow m_Show;
    bool m_Hurry = false;
    int m_Level = 0;
};

}  // namespace zel
