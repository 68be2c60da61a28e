// What draws SVG knows no letters, so the texts of a drawing are written over it, in the game's own font:
//
//   <text x="550" y="80" font-size="44" fill="#ffffff" text-anchor="middle">影の夜市</text>
//
// They stand above all the rest. Main thread only.
#pragma once

#include <string_view>

#include "engine/draw/texture.h"

namespace zel {

void WriteTexts(Pixels& picture, std::string_view drawing, float scale);

}  // namespace zel
