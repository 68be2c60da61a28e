// Achievements as lists show them, and taking their rewards.
//
//   const List<AcvLine> lines = ListAchievements(player, ACV_TYPE::DAILY);
//   const auto taken = Perform(TakeAchievements{lines});             // all that is ready; {{line}}: the next step of
//   one
#pragma once

#include "data/actions/action.h"
#include "data/actions/rewards.h"
#include "data/player/achievements.h"
#include "engine/base/checked.h"

namespace zel {

enum class ACV_TYPE : int;

class AcvKindDataSet;
struct AcvTermsReward;
struct EntityAcvData;

// A kind with its next step, or, of campaigns, every single step.
struct AcvLine {
    Ptr<UserAcvRecordUnlockData> set;
    const AcvKindDataSet* data = nullptr;
    int step = 0;   // from 0
    int value = 0;  // how far one has come
    bool is_ready = false, is_taken = false;
    double left = 0;  // seconds until it ends; 0: it stays

    const AcvTermsReward& Reward() const;
};

// In their order: first what is ready, then what is open, and last what is done. `mission` names one of several sets of
// a campaign or event; empty: all that run.
List<AcvLine> ListAchievements(const UserGameData& player, ACV_TYPE type, const std::string& mission = "");
int CountReady(const UserGameData& player, ACV_TYPE type);  // kinds, for badges
// Rewards that were taken, also those of events that have ended.
int CountTaken(const UserGameData& player, ACV_TYPE type, const std::string& mission);
void CountReached(UserGameData& player);  // new missions begin with what was done already
std::string AcvTimeLeft(double seconds);  // "期限：あと3日", or nothing when there is no hurry

struct AcvReceived : Received {
    List<Ptr<EntityAcvData>> steps;  // for the server
};

struct TakeAchievements {
    List<AcvLine> lines;
    bool only_next = false;               // one step of each, and not all that were reached
    std::string from = "依頼達成で獲得";  // for the records
    Refusal Check(const UserGameData& player) const;
    AcvReceived Do(UserGameData& player) const;
};

// Those of events that have begun anew since, which no window lists any more.
struct TakeOldMissions {
    Refusal Check(const UserGameData& player) const;
    AcvReceived Do(UserGameData& player) const;
};

}  // namespace zel
