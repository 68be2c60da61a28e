// What a battle brings the player. It goes into the player's record, which is then saved.
#pragma once

#include "data/player/to_quest.h"
#include "net/messages/battle.h"

namespace zel {

struct BattleSetting;

// While it runs: tells of missions as soon as they are fulfilled.
void UpdateCurrentChallengeMission(BattleSetting& setting);

// After the battle: what is left to tell. `result` is the server's answer, or null.
ToQuest SaveLastResultAndUnlockCheck(BattleSetting& setting, const Ptr<JsonResChunkBattleResult>& result);
ToQuest SaveLastResultQuestSkip(BattleSetting& setting, const Ptr<JsonResChunkBattleResult>& result);

}  // namespace zel
