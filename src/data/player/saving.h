// What a save is worth to a player.
#pragma once

#include <string>

namespace zel {

// Whether there is none yet, a game can read it, or a later one has written it.
bool IsWholeSave(const std::string& json);

}  // namespace zel
