// Vectors, colours, rectangles and placements. Single precision throughout.
#pragma once

#include <cmath>
#include <cstdint>

namespace zel {

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;

    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec3&) const = default;
    constexpr Vec2 XY() const { return {x, y}; }
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
};

struct Color {
    float r = 1, g = 1, b = 1, a = 1;

    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

    // 0xRRGGBB, opaque.
    static constexpr Color Hex(std::uint32_t rgb) {
        return {static_cast<float>(rgb >> 16 & 255) / 255.f, static_cast<float>(rgb >> 8 & 255) / 255.f,
                static_cast<float>(rgb & 255) / 255.f, 1};
    }
};

struct Rect {
    float x = 0, y = 0, width = 0, height = 0;

    constexpr bool operator==(const Rect&) const = default;
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
};

template <class T>
constexpr T Lerp(const T& a, const T& b, float t) {
    return a + (b - a) * t;
}
constexpr Color Lerp(const Color& a, const Color& b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}

// An affine placement in space: three axes and an origin. Screens are flat, but cards turn about any axis.
struct Matrix {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;

    constexpr bool operator==(const Matrix&) const = default;
    constexpr Vec3 Direction(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    constexpr Vec3 Point(Vec3 p) const { return Direction(p) + origin; }
    constexpr Matrix operator*(const Matrix& m) const {
        return {Direction(m.x), Direction(m.y), Direction(m.z), Point(m.origin)};
    }

    // The identity stands in for a placement squashed flat (scale 0), which has no inverse.
    Matrix Inverse() const;

    // Degrees; turned about z first, then x, then y.
    static Matrix Placement(Vec3 position, Vec3 degrees, Vec3 scale);
};

}  // namespace zel
