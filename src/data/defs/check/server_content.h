// Checks what the server opens and gives away: events, their exchanges and rewards, and the people who are always
// there.
#pragma once

#include "data/defs/check/tables.h"

namespace zel {

struct EventCmnParam;

void CheckServerContent(const ContentTables& tables, const EventCmnParam& params, Problems& problems);

}  // namespace zel
