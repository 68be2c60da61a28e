// Arms, accessories and other items.
#pragma once

#include "engine/record/enum.h"

namespace zel {

ENUM(ARMS_KIND, GUN, ARMOR, TANK, RING, CAMEO, BULLET, MAX_NUM)
ENUM(ITEM_RARE, NONE, N, R, SR, SSR, L, PR)

}  // namespace zel
