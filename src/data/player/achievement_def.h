// Finds the steps of achievements.
#pragma once

#include "data/defs/achievement_kind.h"
#include "data/defs/enums/achievement.h"
#include "data/player/achievement_steps.h"

namespace zel::AchievementDef {

std::string GetTypeTextName(ACV_TYPE type);  // "【デイリー】"
// How the server calls a kind: "total_quest_clear", "agent_105". Nothing for kinds it doesn't know.
std::optional<std::string> GetAcvDataKey(ACV_TYPE type, int kind);
// The name of a member of the enumeration that belongs to the type.
std::string GetKindName(ACV_TYPE type, int kind);

// Null when there is none. `event_id` matters to sets of days, weeks and events; `key` to those of collaborations,
// campaigns and beginners.
const AcvKindDataSet* GetTypeDataSet(ACV_TYPE type, int kind, int event_id, const std::string& key);
inline const AcvKindDataSet* GetKindDataSet(ACV_KIND kind) {
    return GetTypeDataSet(ACV_TYPE::IN_GAME, static_cast<int>(kind), 0, "");
}
inline const AcvKindDataSet* GetKindCampaignDataSet(const std::string& key, ACV_KIND kind) {
    return GetTypeDataSet(ACV_TYPE::CAMPAIGN, static_cast<int>(kind), 0, key);
}

}  // namespace zel::AchievementDef
