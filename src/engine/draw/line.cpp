/*
 * Turns a path of points into four-cornered pieces, one for each stretch between points that
 * differ. The path's whole length is measured first, since width and texture are spread over it.
 * Each inner joint's corners then close one piece and open the next.
 */
#include "engine/draw/line.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(LineStyle, startWidth, endWidth, textureOffset, textureScale)

void MakeLine(std::vector<LinePiece>& out, std::span<const Vec2> points, const LineStyle& style) {
    out.clear();
    float length = 0;
    for (std::size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).Length();
    // Also catches a NaN; past here next(1) surely finds a point.
    if (!(length > 0)) return;

    // Skips points equal to the one before, as unit() would divide by zero there.
    const auto next = [&](std::size_t from) {
        while (from < points.size() && (points[from] - points[from - 1]).Length() == 0) ++from;
        return from;
    };
    const auto unit = [](Vec2 way) { return way * (1 / way.Length()); };
    // The two corners at a joint lie on the line that halves its angle, so that the pieces meet without a gap.
    const auto joint = [&](std::size_t point, Vec2 before, Vec2 after, float gone, Vec2* corners, Vec2* at) {
        constexpr float kLongest = 2;  // of a sharp bend's corner, in half widths
        const Vec2 sum = before + after;
        // Straight back, the ways cancel out and have no middle.
        const Vec2 along = sum.Length() > 0.01f ? unit(sum) : after;
        // Keeps the width through the bend: a right angle gives 1.41, a turn of 120 degrees
        // reaches the limit.
        const float stretch = std::min(1 / std::max(along.x * after.x + along.y * after.y, 0.01f), kLongest);
        const float share = gone / length;
        const Vec2 side = Vec2{-along.y, along.x} * (Lerp(style.startWidth, style.endWidth, share) / 2 * stretch);
        const float u = share * style.textureScale.x + style.textureOffset.x;
        corners[0] = points[point] - side;
        corners[1] = points[point] + side;
        at[0] = {u, style.textureScale.y + style.textureOffset.y};
        at[1] = {u, style.textureOffset.y};
    };

    std::size_t end = next(1);
    Vec2 way = unit(points[end] - points[end - 1]);
    Vec2 corners[2], at[2];
    joint(end - 1, way, way, 0, corners, at);
    for (float gone = 0; end < points.size();) {
        gone += (points[end] - points[end - 1]).Length();
        const std::size_t following = next(end + 1);
        // At the last point the way goes on unchanged, which cuts the end square.
        const Vec2 turn = following < points.size() ? unit(points[following] - points[following - 1]) : way;
        LinePiece& piece = out.emplace_back(LinePiece{{corners[0], corners[1]}, {at[0], at[1]}});
        joint(end, way, turn, gone, corners, at);
        // Swapped, so that the corners run round the piece.
        piece.corners[2] = corners[1], piece.corners[3] = corners[0];
        piece.at[2] = at[1], piece.at[3] = at[0];
        way = turn;
        end = following;
    }
}

}  // namespace zel
