// Where achievements belong, and what they give.
#pragma once

#include "engine/record/enum.h"

namespace zel {

enum class PLATFORM : int;

ENUM(ACV_TYPE, IN_GAME, PLATFORM, DAILY, WEEKLY, EVENT, AGENT, COLLABO, BEGINNER, CAMPAIGN, FREE, MAX_NUM)
ENUM(ACV_REWARD_KIND, GOLD, GEM, PLATFORM_PT, MAX_NUM)

}  // namespace zel
