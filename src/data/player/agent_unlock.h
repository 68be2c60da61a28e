// Agents who join by themselves, once the player has come far enough.
#pragma once

#include "data/player/agent_def.h"

namespace zel {

struct SO_AgentInitialParam;
struct UserGameData;
struct UserQuestUnlockData;

namespace AgentUnlockChecker {
// Whoever joins brings a first gun, armour and tank. Saving is left to the caller.
void DoCheckAll(UserGameData& player);
bool CheckUnlock(const SO_AgentInitialParam& condition, int score, int mission, UserQuestUnlockData& quests);
}  // namespace AgentUnlockChecker

}  // namespace zel
