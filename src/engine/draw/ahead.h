// What would make a frame late when it is first needed is made before.
#pragma once

#include <functional>
#include <vector>

#include "engine/draw/atlas.h"

namespace zel {

// Paints them beside the game; the answer tells whether that is done. They take their places once they are shown.
std::function<bool()> PaintAhead(const std::vector<const SpriteData*>& sprites);

// Without a GPU, a page for sprites takes longer to make than a frame has, unless its memory is ready. So the next one
// is there before it is needed.
void MakePageAhead();

// The window has another size. While that goes on, as under a hand that draws at its edge, pictures are only stretched;
// a moment later they are painted anew.
void NoteNewSize();

}  // namespace zel
