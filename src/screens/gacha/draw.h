// Drawing, from the question whether to the last word about what came.
//
//   co_await DrawGacha(*this, offer);
#pragma once

#include "data/actions/gacha_offers.h"
#include "engine/object/routine.h"

namespace zel {

Routine DrawGacha(Component& owner, GachaOffer offer);

// The lesson's draw: free, and always the new player's first weapon. Nothing happens where there is one already.
Routine PlayFirstGacha(Component& owner);

}  // namespace zel
