// For programs whose terminal players read.
#pragma once

#include "engine/base/log.h"

namespace zel {

// What matters less stays out of the standard error stream; a sink sees it all the same.
void SetLeastLogged(LogLevel level);

}  // namespace zel
