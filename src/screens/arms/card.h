// Who or what is growing, with its figures and what they are about to become:
// {"template": "Prefab/UI/Arms/GrowthCard"}.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "screens/arms/grown.h"

namespace zel {

class GrowthCard : public Component {
    COMPONENT(GrowthCard, Component)
    Ref<Label> Label_Who, Label_Level, Label_Next, Label_Names, Label_Values, Label_Gains;
    Ref<ProgressBar> Bar;
    Ref<StarRow> Stars;
    Ref<SceneObject> Root_Level, Root_Lines;

    void ShowName(const std::string& name, int stars, int most_stars);
    void ShowLines(const List<GrownLine>& lines);
    // Where a level begins and ends, in experience; `highest` may grow, too.
    struct Level {
        int before = 0, now = 0, exp = 0, begin = 0, end = 0, highest = 0, new_highest = 0;
        float Share() const;
    };
    void ShowLevel(const Level& level);

  private:
    int m_Shown = 0;  // the level
};

}  // namespace zel
