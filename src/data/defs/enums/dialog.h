// Message boxes and their answers.
#pragma once

#include "engine/record/enum.h"

namespace zel {

ENUM(DIALOG_BUTTON_TYPE, OK_ONLY, YES_NO, MAX_NUM)
ENUM(DIALOG_BUTTON_RESULT, NONE, YES, NO, MAX_NUM, OK = 1, CANCEL = 2)

}  // namespace zel
