// Saves the player's record, and waits until the server has it: what is told to it next may build on that.
#pragma once

#include "engine/object/routine.h"

namespace zel {

Routine SaveAndWait(Component& owner);  // asks the player to try again when it takes too long

}  // namespace zel
