// Rankings that this device keeps of its own battles, in enciphered files.
#pragma once

#include "data/player/quest_score.h"

namespace zel {

struct BattleSetting;
struct QuestAreaData;

struct BattleSaveScoreRankData {
    RECORD(BattleSaveScoreRankData)
    List<QuestScoreData> _dataList;
};

QuestScoreData CreateScoreRankData(const BattleSetting& setting);  // of a battle that is over

// Each tower has a ranking of its own; all other battles share one.
std::string ScoreRankFile(const QuestAreaData& area);
std::string ScoreRankFile(BattleSetting& setting);

}  // namespace zel
