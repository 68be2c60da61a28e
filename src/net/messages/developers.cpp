/*
 * Lists the fields of the point answer that several developers' commands share.
 */
#include "net/messages/developers.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(JsonResDebugAddEventPoint, status, prev_point, current_point)

}  // namespace zel
