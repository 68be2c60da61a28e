// What a battle against a big boss has brought, once it is over: whatever others did while the player was away.
//
//   const auto taken = Perform(TakeBossResult{result});
#pragma once

#include "data/actions/action.h"
#include "data/defs/reward.h"

namespace zel {

struct EntityBigBossResult;
struct QuestStageData;

struct TakeBossResult {
    struct Taken {
        List<QuestIncentiveData> rewards;  // of the finder's first clear
        List<int> stories;                 // that it tells
        List<std::string> messages;        // what has opened
        bool is_first = false;             // nobody has to clear that stage again
    };
    Ptr<EntityBigBossResult> result;

    Refusal Check(const UserGameData& player) const;
    Taken Do(UserGameData& player) const;

  private:
    void clear(UserGameData& player, Taken& taken) const;
    bool clearBefore(UserGameData& player, Taken& taken) const;
    void reward(UserGameData& player, const QuestStageData& stage, Taken& taken) const;
    void clearArea(UserGameData& player, const QuestStageData& stage, int goods, Taken& taken) const;
    void openExtremes(UserGameData& player, Taken& taken) const;
};

}  // namespace zel
