// The first battle leads the player by the hand, and the second one begins with a lesson.
#pragma once

#include <functional>

namespace zel {

// Set by the scene of battles: downloads what is missing, then calls back.
inline std::function<void(std::function<void()> done)> BringMissingPacks;

// At the end of the set-up of a new battle: the board that its lesson needs, and who stands on it.
void PrepareLesson();

}  // namespace zel
