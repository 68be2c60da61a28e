// From the player's choice to a battle that can begin. `setting` is the hub's own, as agents look into it.
//
//   TakeOrder(setting, order);  SetUp(setting, false);         or, after a saved battle was read,
//   SetUpContinue(setting);
#pragma once

#include "data/player/battle_order.h"
#include "engine/base/checked.h"

namespace zel {

struct BattleSetting;
struct EntityBigBossData;
struct QuestStageData;

// What is left of an earlier battle ends here; the party stays.
void SetQuestStageData(BattleSetting& setting, int stage_id);
void SetQuestStageData(BattleSetting& setting, const Ptr<QuestStageData>& stage);
void SetQuestBigBossContinue(BattleSetting& setting, const EntityBigBossData& data);  // of a raid that goes on

void TakeOrder(BattleSetting& setting, const BattleOrder& order);  // party, cats and stage

void SetUp(BattleSetting& setting, bool is_rescue);
void SetUpContinue(BattleSetting& setting);

}  // namespace zel
