// One home, one game: two would overwrite each other's records.
#pragma once

#include <string>

namespace zel {

// False when a game of this home runs already: it has taken the link, if there is one, and come to the front.
bool BeginOnlyGame(const std::string& link);

// Takes what later starts hand over. Every frame.
void ListenToOtherStarts();

}  // namespace zel
