#include "net/messages/developers.h"

namespace zel {

FIELDS(JsonResDebugAddEventPoint, status, prev_point, current_point)

}  // namespace zel
