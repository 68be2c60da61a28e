/*
 * Lets agents join whose terms the player has met, and brings the achievement record up to date on
 * the way. DoCheckAll reads score and missions once, then goes through the agents by number, asks
 * CheckUnlock about those still locked, and hands whoever qualifies to UserGameData::ObtainAgent.
 */
#include "data/player/agent_unlock.h"

#include "data/defs/enums/agent.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/user_game_data.h"

namespace zel {

bool AgentUnlockChecker::CheckUnlock(const SO_AgentInitialParam& condition, int score, int mission,
                                     UserQuestUnlockData& quests) {
    // Agents from a gacha or an event come by those ways, whatever the player has reached.
    if (condition._terms_ptn == AGENT_UNLOCK_TERMS_PTN::GACHA || condition._terms_ptn == AGENT_UNLOCK_TERMS_PTN::EVENT)
        return false;
    const int stage = condition._terms_stage_id, other = condition._terms_stage_id_2;  // one of them is enough
    // Stage 0 asks for no stage, and then the second stage isn't looked at either. Score and
    // missions must be met in addition.
    return (stage == 0 || quests.IsStageClear(stage, false) || (other > 0 && quests.IsStageClear(other, false))) &&
           score >= condition._terms_score && mission >= condition._terms_mission;
}

void AgentUnlockChecker::DoCheckAll(UserGameData& player) {
    UserAcvRecord& record = player.m_AcvRecord;
    UserAgentUnlockData& agents = player.m_AgentUnlockData;
    const int score = record.GetMaxBtlScore(), mission = record.GetIngameUnlockedNum();
    for (int i = 1; i <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++i) {
        const AGENT_ID id{i};
        if (!AgentDef::FindAgent(id)) continue;
        const AgentUnlockParam& agent = *agents.GetParam(id);
        // An agent already marked as able to join is passed over, so it isn't obtained a second
        // time.
        if (agent.IsLock() && agent._is_able_unlock == 0 &&
            CheckUnlock(AgentDef::GetUnlockCondition(id), score, mission, player.m_QuestUnlockData)) {
            agents.SetAbleUnlock(id);
            player.ObtainAgent(id);
        }
        // Read after the joining, so that a newcomer goes into the record with the values it has
        // by then.
        record.SetValue(ACV_KIND::MAX_LEVEL_AGENT, agent._lv);
        record.SetValueAgent(id, agent._lv);
        record.SetValue(ACV_KIND::MAX_TOTAL_STATUS, agent.GetTotalPower());
    }
    // Counted after the loop for the same reason: those who have just joined are included.
    record.SetAgentNum(agents.GetUnlockNum());
}

}  // namespace zel
