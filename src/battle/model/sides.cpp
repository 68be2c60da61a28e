/*
 * Gives the rules, performances and screen their shared base, with the stage read from the hub's
 * setting and changed there too.
 */
#include "battle/model/sides.h"

#include "battle/model/turn_manager.h"
#include "data/defs/enums/agent.h"
#include "data/player/enemy_book.h"
#include "data/player/quest_data.h"
#include "engine/base/checked.h"
#include "engine/base/ref.h"
#include "engine/record/fields.h"
#include "engine/record/type.h"

namespace zel {

FIELDS(BattleRules)
FIELDS(BattleShow)
FIELDS(BattleMemberView)
FIELDS(BattleScreen, (m_GridMap, Optional), (m_Performer, Optional))

const QuestDifficultySet& BattleRules::Stage() const { return Sys::Battle()->Setting().GetStageData().QuestDiff(); }

// Needs a stage that isn't null, since the id is taken from it; both must change together to
// agree.
void BattleRules::SetQuestStageData(const Ptr<QuestStageData>& stage) {
    BattleSetting& setting = Sys::Battle()->Setting();
    setting.m_QuestStageData = stage;
    setting.m_QuestStageID = stage->m_StageId;
}
Ptr<EnemyParam> BattleRules::CheckGetNormalEnemy(ENEMY_POP_TYPE) { return Make<EnemyParam>(); }

}  // namespace zel
