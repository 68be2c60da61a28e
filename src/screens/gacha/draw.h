// Drawing, from the question whether to the last word about what came.
//
//   co_await DrawGacha(*this, offer);
#pragma once

#include "data/actions/gacha_offers.h"
#include "engine/object/routine.h"
#include "engine/widget/label.h"

namespace zel {

// The button's caption, if there is one, tells when an advert is on its way.
Routine DrawGacha(Component& owner, GachaOffer offer, Ref<Label> caption = {});
bool HasAdvert();  // else nothing can be paid for with one

// Instead of whatever was to be done with a box that isn't there.
inline constexpr const char* kNoGacha = "ガチャが取得できませんでした";

// The lesson's draw: free, and always the new player's first weapon.
Routine PlayFirstGacha(Component& owner);

}  // namespace zel
