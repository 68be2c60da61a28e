// Whole files that reach the disk beside the game, which can't wait for a busy one.
#pragma once

#include <future>

#include "engine/net/files.h"

namespace zel {

// As folder.Write. Whoever asks the folder for the file finds it; what is written, deleted or sent to a server
// afterwards comes after it.
std::future<bool> WriteLater(const Folder& folder, std::string_view name, std::string bytes);

// Everything that WriteLater took is on the disk afterwards.
void FinishWrites();

}  // namespace zel
