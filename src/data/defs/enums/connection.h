// How requests to the game server end.
#pragma once

#include "engine/record/enum.h"

namespace zel {

ENUM(APP_ERROR_CODE, NONE, ERROR, NO_LOGIN, NO_USER, BACK_HOME, MAINTENANCE, OLD_APP_VERSION, BAD_VALIDATION,
     BAD_CONDITION, SESSION_ERROR, MAX_NUM)
ENUM(WWW_RESULT, NONE, IDLE, BUSY, SUCCESS, FAIL, TIMEOUT, APP_ERROR, MAX_NUM)

}  // namespace zel
