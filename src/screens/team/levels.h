// What a team earns: with every level something for all its members, and each month a place in the ranking.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "net/messages/teams.h"
#include "ui/common/window.h"

namespace zel {

class TeamLevelsWindow : public Window<> {
    COMPONENT(TeamLevelsWindow, Window<>)
    Ref<Label> Label_Level;
    Ref<RowList> List_Levels;

    void OnOpen(int level);
    Routine OnClickSum();

  private:
    int m_Level = 0;
};

// All that the team has by now, added up.
class TeamEffectsWindow : public Window<> {
    COMPONENT(TeamEffectsWindow, Window<>)
    Ref<RowList> List_Effects;
    void OnOpen(int level);
};
List<std::string> TeamEffects(int level);

// After a month: the place, the emblem that it brings, and what has come to the mail box.
class TeamRankWindow : public Window<> {
    COMPONENT(TeamRankWindow, Window<>)
    Ref<SceneObject> Root_Place, Root_Emblem, Root_Gifts, Button_Done, Gift;
    Ref<Sprite> Emblem;
    Ref<Label> Label_Place;

    void OnOpen(const JsonResChunkGetTeamRankIncentive& result, int team_rank);
    void OnClickDone() { Answer(); }

  private:
    Routine perform();
    List<Ref<SceneObject>> m_Gifts;
};

// Fetches that, shows it, and marks the team's change of rank as seen.
Routine ShowRankChange(Component& owner);

}  // namespace zel
