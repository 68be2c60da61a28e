// The course of a battle begins, once its setting, the computer and the screen are there.
#pragma once

namespace zel {

enum class BTL_TURN_STATE : int;

void BeginTurns(BTL_TURN_STATE first);

}  // namespace zel
