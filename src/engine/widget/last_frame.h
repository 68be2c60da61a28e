#pragma once

namespace zel {

// Draws the triangles of View's last frame once more, without looking at any widget: what a frame costs at least.
void DrawLastFrameAgain();

}  // namespace zel
