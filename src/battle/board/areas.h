// Rectangles on the ground: how they look, and what players are told of them.
#pragma once

#include "data/defs/enums/panel.h"
#include "engine/base/math.h"

namespace zel {

struct GroundArea {
    BTL_MAP_RECT_STATUS status;
    Color colour;
    const char *sign, *name, *text;  // the sign is a picture of the board
};
const GroundArea& AreaOf(BTL_MAP_RECT_STATUS status);

}  // namespace zel
