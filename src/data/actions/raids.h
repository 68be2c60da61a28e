// What a battle against a big boss has brought, once it is over: whatever others did while the player was away.
//
//   const auto taken = Perform(TakeBossResult{result});
#pragma once

#include "data/actions/action.h"
#include "data/defs/reward.h"

namespace zel {

struct EntityBigBossResult;

struct TakeBossResult {
    struct Taken {
        List<QuestIncentiveData> rewards;  // of the finder's first clear
        List<std::string> messages;        // what has opened
    };
    Ptr<EntityBigBossResult> result;

    Refusal Check(const UserGameData& player) const;
    Taken Do(UserGameData& player) const;

  private:
    void clear(UserGameData& player, Taken& taken) const;
    void openExtremes(UserGameData& player, Taken& taken) const;
};

}  // namespace zel
