// The refining towers, which begin anew with each run: at their foot, or higher up for those who came far.
#pragma once

#include "data/actions/action.h"
#include "data/defs/reward.h"
#include "engine/base/checked.h"

namespace zel {

// Where the next run may begin for whoever reached that floor in the last.
List<int> FloorsToBeginAt(int reached);

// The server counts floors as won that the player hasn't been paid for: those below the one where the run began.
struct CatchUpFloors {
    int area_id = 0, won = 0;

    Refusal Check(const UserGameData& player) const;
    List<QuestIncentiveData> Do(UserGameData& player) const;  // the prizes of their first clears
};

}  // namespace zel
