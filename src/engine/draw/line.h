// Lines of any width with a picture along them.
#pragma once

#include <span>
#include <vector>

#include "engine/base/math.h"
#include "engine/record/type.h"

namespace zel {

struct LineStyle {
    RECORD(LineStyle)
    float startWidth = 1, endWidth = 1;
    // The picture runs once from the first point to the last; scaled, it repeats.
    Vec2 textureOffset, textureScale{1, 1};
};

// One stretch of the line: corners in order around it, with their places in the picture, v down from the top.
struct LinePiece {
    Vec2 corners[4], at[4];
};

// Points that lie on one another count as one; fewer than two give nothing.
void MakeLine(std::vector<LinePiece>& out, std::span<const Vec2> points, const LineStyle& style);

}  // namespace zel
