#include "battle/model/sides.h"

#include "data/player/quest_data.h"
#include "app/frame/trash.h"
#include "battle/model/turn_manager.h"
#include "data/defs/enums/agent.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleRules)
FIELDS(BattleShow)
FIELDS(BattleMemberView)
FIELDS(BattleScreen, m_ResBattleIcon, m_BattleIconPool, m_GridMap, m_Performer)

const QuestDifficultySet& BattleRules::Stage() const { return Sys::Battle()->Setting().GetStageData().QuestDiff(); }

void BattleRules::SetQuestStageData(const Ptr<QuestStageData>& stage) {
    BattleSetting& setting = Sys::Battle()->Setting();
    setting.m_QuestStageData = stage;
    setting.m_QuestStageID = stage->m_StageId;
}
Ptr<EnemyParam> BattleRules::CheckGetNormalEnemy(ENEMY_POP_TYPE) { return Make<EnemyParam>(); }

}  // namespace zel
