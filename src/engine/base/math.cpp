/*
 * Inverts affine placements and builds them from position, angles and scale.
 */
#include "engine/base/math.h"

namespace zel {

namespace {
constexpr Vec3 Cross(Vec3 a, Vec3 b) { return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x}; }
constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
}  // namespace

Matrix Matrix::Inverse() const {
    const Vec3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
    const float determinant = Dot(x, yz);
    // The determinant is the volume the axes span; near zero, dividing by it would blow up.
    if (std::abs(determinant) < 1e-20f) return {};
    const float f = 1 / determinant;
    Matrix inverse{{yz.x * f, zx.x * f, xy.x * f}, {yz.y * f, zx.y * f, xy.y * f}, {yz.z * f, zx.z * f, xy.z * f}, {}};
    // Needs the inverted axes first, as Direction uses them. With scale 2 and origin x 10, the
    // axis becomes 0.5 and the origin -5, so 10 maps back to 0.
    inverse.origin = -inverse.Direction(origin);
    return inverse;
}

Matrix Matrix::Placement(Vec3 position, Vec3 degrees, Vec3 scale) {
    // Without a turn the axes are just the scale, which spares the sines and cosines.
    if (degrees == Vec3{}) return {{scale.x, 0, 0}, {0, scale.y, 0}, {0, 0, scale.z}, position};
    constexpr float kRadians = 3.14159265358979f / 180;
    const float cx = std::cos(degrees.x * kRadians), sx = std::sin(degrees.x * kRadians);
    const float cy = std::cos(degrees.y * kRadians), sy = std::sin(degrees.y * kRadians);
    const float cz = std::cos(degrees.z * kRadians), sz = std::sin(degrees.z * kRadians);
    // Each row is one turned axis, scaled afterwards. At 90 degrees about z alone, the x axis
    // becomes (0, 1, 0), so positive angles turn x towards y.
    return {Vec3{cy * cz + sy * sx * sz, cx * sz, cy * sx * sz - sy * cz} * scale.x,
            Vec3{sy * sx * cz - cy * sz, cx * cz, cy * sx * cz + sy * sz} * scale.y,
            Vec3{sy * cx, -sx, cy * cx} * scale.z, position};
}

}  // namespace zel
