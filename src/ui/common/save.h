// Saves the player's record, and waits until the server has it: what is told to it next may build on that.
#pragma once

#include "engine/object/routine.h"

namespace zel {

// Both ask the player to try again when it takes too long.
Routine SaveAndWait(Component& owner);
Routine WaitUntilSaved(Component& owner);  // what is under way already

}  // namespace zel
