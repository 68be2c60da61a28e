// Whoever has just joined may be made strong at once: for some hours the shop sells what it takes. The answer to the
// draw opens that offer. The server's list of campaigns doesn't know for whom it is open, so this device remembers.
//
//   OpenMaxPack({answer.start, answer.end, agent});
//   SetCampaign(…), RestoreMaxPack();
#pragma once

#include "data/defs/nimbrel_def.h"
#include "engine/record/codec.h"
#include "engine/record/date.h"

namespace zel {

struct MaxPack {
    RECORD(MaxPack)
    DateTime start, end;
    int agent = 0;
};

inline constexpr const char* kMaxPack = NimbrelDef::AGENT_MAX_PACK_NAME;  // the campaign and what it sells

void OpenMaxPack(const MaxPack& pack);
void RestoreMaxPack();
bool IsMaxPackOpen();  // and not bought yet

}  // namespace zel
