/*
 * Lists the members that are written and read for each finished battle.
 */
#include "data/player/quest_score.h"

namespace zel {

FIELDS(QuestScoreData, agent_id, turn, score, floor, create_seconds)

}  // namespace zel
