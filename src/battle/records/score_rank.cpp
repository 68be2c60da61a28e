#include "battle/records/score_rank.h"

#include <fmt/format.h>

#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/mode.h"
#include "data/player/quest_data.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleSaveScoreRankData, _dataList)

static std::string FileOf(const QuestAreaData& area, bool is_tower) {
    return is_tower ? fmt::format("btl_rank_tower_{}.dat", area.m_AreaNo) : "btl_rank.dat";
}

QuestScoreData CreateScoreRankData(const BattleSetting& setting) {
    return {.agent_id = setting.m_PlParam->_agent_id,
            .turn = setting.m_TurnNum,
            .score = setting.m_Score,
            .floor = setting.m_TowerFloor,
            .create_seconds = DateTime::LocalNow().ticks / DateTime::kTicksPerSecond};
}

std::string ScoreRankFile(const QuestAreaData& area) { return FileOf(area, area.m_QuestKind == QUEST_KIND::TOWER); }
std::string ScoreRankFile(BattleSetting& setting) {
    return FileOf(setting.GetStageData().AreaData(), setting.m_IsInfinityTower);
}

}  // namespace zel
