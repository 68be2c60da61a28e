// Whoever has just joined may be made strong at once: for some hours the shop sells what it takes. The answer to the
// draw opens that offer; from the next look on it stands in the server's list of campaigns.
//
//   OpenMaxPack({answer.start, answer.end, agent});
#pragma once

#include "engine/record/date.h"

namespace zel {

struct MaxPack {
    DateTime start, end;
    int agent = 0;
};

void OpenMaxPack(const MaxPack& pack);
bool IsMaxPackOpen();  // and not bought yet

}  // namespace zel
