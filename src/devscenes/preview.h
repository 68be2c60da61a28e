// Windows and templates without the game around them: with a sample player, alone or all in one sheet.
#pragma once

#include <string>

namespace zel {

// Somebody who has played for a while, in the data store, which is made if there is none.
void MakeSamplePlayer();

// A window with a preview of its own, by its class, or any template by its path. False when there is neither.
bool ShowPreview(const std::string& name);

// Shows it anew whenever a file below the assets has changed; called each frame.
void WatchPreview(const std::string& name);

// What was wrong since the preview began stands in the picture.
void ShowTroubles();

// Pictures of every window and template whose name holds `part`, at 4:3, 16:9 and 20:9, and sheets of them all. False
// when they can't be written.
bool MakeGallery(const std::string& folder, const std::string& part = "");

}  // namespace zel
