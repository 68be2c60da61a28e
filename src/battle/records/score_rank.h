// What a battle leaves for the rankings.
#pragma once

#include "data/player/quest_score.h"

namespace zel {

struct BattleSetting;

QuestScoreData CreateScoreRankData(const BattleSetting& setting);  // of a battle that is over

}  // namespace zel
