/*
 * Reaches the coming battle's stage through the hub's setting, which holds it for all who ask, and
 * supplies plain answers that a fuller computer overrides.
 */
#include "battle/model/rules.h"

#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "engine/base/checked.h"
#include "engine/base/ref.h"
#include "engine/record/fields.h"
#include "engine/record/type.h"

namespace zel {

FIELDS(BattleRules)

const QuestDifficultySet& BattleRules::Stage() const { return Sys::Battle()->Setting().GetStageData().QuestDiff(); }

// The stage must not be null, as its id is read here; stage and id are set together so that they
// agree.
void BattleRules::SetQuestStageData(const Ptr<QuestStageData>& stage) {
    BattleSetting& setting = Sys::Battle()->Setting();
    setting.m_QuestStageData = stage;
    setting.m_QuestStageID = stage->m_StageId;
}
Ptr<EnemyParam> BattleRules::CheckGetNormalEnemy(ENEMY_POP_TYPE) { return Make<EnemyParam>(); }

}  // namespace zel
