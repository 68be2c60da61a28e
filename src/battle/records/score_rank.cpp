/*
 * Fills a ranking record from the battle's settings and its agent, which must be set, and stamps
 * it with the local time in seconds.
 */
#include "battle/records/score_rank.h"

#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"

namespace zel {

QuestScoreData CreateScoreRankData(const BattleSetting& setting) {
    return {.agent_id = setting.m_PlParam->_agent_id,
            .turn = setting.m_TurnNum,
            .score = setting.m_Score,
            .floor = setting.m_TowerFloor,
            .create_seconds = DateTime::LocalNow().ticks / DateTime::kTicksPerSecond};
}

}  // namespace zel
