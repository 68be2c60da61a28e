// Memory comes from the system page by page, when it is first written to. On some machines that takes longer than a
// frame for as much as a background needs, so some is written to ahead, beside the game.
#pragma once

namespace zel {

// The main thread calls this in each frame. What it allocates next finds its memory ready. False while some is still
// being made so.
bool KeepMemoryReady();

}  // namespace zel
