// The base of everything that is seen on a screen, and the panel that draws it.
//
// Members are plain: set them, and the next frame shows it. Widgets are measured in UI units; the design view is 900 of
// them high. Within a panel the greater depth lies on top, at equal depths the one further down the tree.
#pragma once

#include <array>

#include "engine/draw/screen.h"
#include "engine/object/scene_object.h"

namespace zel {

class Panel;
class QuadWriter;

class Widget : public Component {
    COMPONENT(Widget, Component)
    int width = 100, height = 100;
    int depth = 0;
    Color color;
    Vec2 pivot{0.5f, 0.5f};   // which point of the widget lies on its object's position
    int queue = kPanelQueue;  // greater ones lie over all panels, whatever their depth
    static constexpr int kPanelQueue = 3000;

    float Alpha() const { return color.a; }
    void SetAlpha(float alpha) { color.a = alpha; }

    virtual int Width() const { return width; }
    virtual int Height() const { return height; }
    // In the units of its object: x and y of the lower left corner, width and height.
    Rect Bounds() const;
    // Bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;

    // The panel that draws this, or null.
    Ref<Panel> FindPanel() const { return Host().GetAbove<Panel>(); }

    // Adds what is to be seen; the writer has the widget's place, colour and alpha. Called when Fingerprint or any
    // member above has changed.
    virtual void Fill(QuadWriter&) {}
    // A number that changes whenever Fill would give something else.
    virtual std::uint64_t Fingerprint() { return 0; }

  private:
    friend class View;
    friend class QuadWriter;

    struct Run {
        Ptr<Texture> texture;
        Blend blend;
        int vertices, indices;
        int place;  // of the first vertex in the list of all that is drawn
        bool operator==(const Run&) const = default;
    };
    struct Shape {
        std::vector<Run> runs;
        std::vector<Vertex> vertices;  // in pixels
        std::vector<Vec2> corners;     // the same in the units of its object: what only moves needn't be filled again
        std::vector<int> indices;
    };
    // From what the shape was made. Every frame compares it for every widget, so it is small.
    struct Look {
        std::uint64_t own = 0;  // a number made of Fingerprint and the members above
        std::uint32_t placement = 0;
        int view = 0, depth = 0, queue = 0;
        bool operator==(const Look&) const = default;
    };
    Look m_Look;
    std::unique_ptr<Shape> m_Shape;  // what Fill gave last; null when that is nothing
};

// Names are short, and taken by eight letters at once.
inline std::uint64_t TextBits(std::string_view text) {
    const auto take = [&](std::size_t at, std::size_t bytes) {
        std::uint64_t part = 0;
        std::memcpy(&part, text.data() + at, bytes);
        return part;
    };
    constexpr std::uint64_t kFactor = 0x9FB21C651E98DF25ull;
    std::uint64_t hash = text.size() * kFactor;
    if (text.size() < 8) {
        for (const char letter : text) hash = hash << 8 ^ hash >> 56 ^ static_cast<unsigned char>(letter);
        return hash * kFactor;
    }
    for (std::size_t at = 0; at + 8 < text.size(); at += 8) hash = (hash ^ hash >> 29 ^ take(at, 8)) * kFactor;
    return (hash ^ hash >> 29 ^ take(text.size() - 8, 8)) * kFactor;
}

// For Fingerprint: a number made of all values that shape a look. Each has a factor of its own, so that the processor
// needn't wait for one before it takes the next: every widget is asked in every frame.
template <class... T>
std::uint64_t Mix(const T&... values) {
    const auto bits = [](const auto& value) -> std::uint64_t {
        using V = std::decay_t<decltype(value)>;
        if constexpr (std::is_same_v<V, Color>) {
            const auto [redGreen, blueAlpha] = std::bit_cast<std::array<std::uint64_t, 2>>(value);
            return redGreen * 0xD1342543DE82EF95ull + blueAlpha;
        } else if constexpr (std::is_pointer_v<V>)
            return reinterpret_cast<std::uintptr_t>(value);
        else if constexpr (std::is_convertible_v<V, std::string_view>)
            return TextBits(value);
        else if constexpr (std::is_floating_point_v<V>)
            return std::bit_cast<std::uint32_t>(value);
        else
            return static_cast<std::uint64_t>(value);
    };
    std::uint64_t hash = 0, factor = 0x9E3779B97F4A7C15ull;
    ((hash += (bits(values) + 1) * factor, factor = factor * 0xAF251AF3B0F025B5ull), ...);
    return hash ^ hash >> 32;
}

// Takes a widget's picture in the units of its object.
class QuadWriter {
  public:
    Blend blend = Blend::Normal;
    Color color;  // of the widget, with its final alpha

    void Quad(const Rect& place, const Region& region, Color tint = {});
    // Corners in order around a convex shape, with their places in the region from 0 to 1, v down from the top.
    void Shape(const Vec2* corners, const Vec2* at, int count, const Region& region, Color tint = {});
    // Each corner with its own colour.
    void Gradient(const Rect& place, Color bottom, Color top);

  private:
    friend class View;
    explicit QuadWriter(Widget::Shape& shape, const Matrix& toPixels) : m_Shape(shape), m_ToPixels(toPixels) {}
    Vertex* Grow(const Ptr<Texture>& texture, int vertices, int triangles, int** indices, int* base);
    Vertex Corner(Vec2 place, float u, float v, Color tint) const;

    Widget::Shape& m_Shape;
    Matrix m_ToPixels;
};

// Draws the widgets below it, up to the next panels. Panels are ordered by depth, whatever their nesting.
class Panel : public Component {
    COMPONENT(Panel, Component)
    int depth = 0;
    float alpha = 1;

    // The window through which the widgets are seen, about clipOffset, in the panel's units. Moving what is inside
    // means changing the panel's position and clipOffset by opposite amounts; neither follows the other.
    bool clips = false;
    Vec2 clipSize{400, 400}, clipOffset;

    Rect ClipRect() const {
        return {clipOffset.x - clipSize.x / 2, clipOffset.y - clipSize.y / 2, clipSize.x, clipSize.y};
    }
    // Of the clipping, or of the whole view when there is none: bottom left, top left, top right, bottom right.
    std::array<Vec3, 4> WorldCorners() const;
};

}  // namespace zel
