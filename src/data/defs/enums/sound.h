// When sounds are loaded.
#pragma once

#include "engine/record/enum.h"

namespace zel {

ENUM(SOUND_LOAD, DEFAULT, ANY, BATTLE, NEED, MAX_NUM)

}  // namespace zel
