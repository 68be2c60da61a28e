// Something has grown: what was used up flies into it, there is a flash, and its figures climb. One touch passes over
// what was used up, a second one over the levels.
//
//   GrownShow show{.title = "強化成功！", .atlas = "Faces", .sprite = "agent_stand_01"};
//   co_await Open<GrownWindow>(show);
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class ClipPlayer;
class EffectBase;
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
    std::string atlas, sprite;  // of what becomes another, as it was
    int width = 300, height = 300;
    std::string step;  // "進化Lv0 → 進化Lv1": told above its figures
    List<int> used;    // items; the first ten are seen to fly
    List<GrownLine> lines;
    float level = 0, new_level = 0;  // with the share of the next one; 0: it has none
    int highest = 0;
    int exp = 0;                                    // gained
    int stars = -1, new_stars = 0, most_stars = 0;  // -1: it has none
    List<std::string> news;                         // told at the end
    std::string change;                             // how it becomes another, "Evolve" or "Bloom"; else it was fed
};

class GrownWindow : public Window<> {
    COMPONENT(GrownWindow, Window<>)
    Ref<Label> Label_Grown, Label_Names, Label_Before, Label_After, Label_Level, Label_Step, Label_News;
    Ref<Sprite> Thing, Glow;
    Ref<ProgressBar> Bar;
    Ref<StarRow> Stars;
    Ref<SceneObject> Root_Things, Root_Result, Root_Level, Button_Ok;
    Ref<ClipPlayer> Change;

    void OnOpen(const GrownShow& show);
    void OnClickOn() { m_Hurry = m_MayHurry; }
    void OnClickOk() { Answer(); }

  private:
    Routine Play();
    Routine Wait(float seconds);
    Routine UseUp();
    Routine Turn();
    void Count(float share);
    Ref<EffectBase> Shine(int effect, float scale, float above);
    GrownShow m_Show;
    bool m_Hurry = false, m_MayHurry = true;
    int m_Level = 0;
    double m_Shone = 0;  // when a level last did
};

}  // namespace zel
