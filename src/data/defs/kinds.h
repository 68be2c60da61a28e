// Kinds that ids.h only names, for whoever needs their members.
#pragma once

#include "data/defs/ids.h"
#include "engine/record/enum.h"

namespace zel {

ENUM(ACV_TYPE, IN_GAME, PLATFORM, DAILY, WEEKLY, EVENT, AGENT, COLLABO, BEGINNER, CAMPAIGN, FREE, MAX_NUM)
ENUM(ARMS_KIND, GUN, ARMOR, TANK, RING, CAMEO, BULLET, MAX_NUM)
ENUM(QUEST_KIND, STORY, TUTORIAL, TOWER, EX_TOWER, HARD_STORY, BIG_BOSS, MAX_NUM)
ENUM(QUEST_RESULT, NONE, LOSE, WIN)

}  // namespace zel
