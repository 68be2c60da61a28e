// Widgets that show pictures.
#pragma once

#include "engine/draw/atlas.h"
#include "engine/draw/line.h"
#include "engine/widget/widget.h"

namespace zel {

// A sprite of an atlas. One that nobody has drawn yet is a tile with its name.
class Sprite : public Widget {
    COMPONENT(Sprite, Widget)
    NESTED_ENUM(Style, Simple, Sliced, Tiled, Filled)
    NESTED_ENUM(Direction, Horizontal, Vertical, Radial)

    Ptr<Atlas> atlas;
    std::string sprite;
    Style style = Style::Simple;  // one with borders is always sliced when it is simple
    Direction direction = Direction::Horizontal;
    float fill = 1;       // the share that is shown, of a filled one
    bool invert = false;  // fills from the other end
    bool flip = false;    // mirrored
    Blend blend = Blend::Normal;

    void Set(std::string_view name) { sprite = name; }
    void Set(Ptr<Atlas> newAtlas, std::string_view name) {
        atlas = std::move(newAtlas);
        sprite = name;
    }
    const SpriteData* GetSprite() const;  // null when the atlas has none of that name
    void MakePixelPerfect();              // takes the sprite's own size

    void Fill(QuadWriter& out) override;
    std::uint64_t Fingerprint() override;

  private:
    const SpriteData* Shown() const;
    void FillRadial(QuadWriter& out, const Rect& place, const Region& region) const;
};

// A whole picture, from a file, the network or a film.
class Picture : public Widget {
    COMPONENT(Picture, Widget)
    Ptr<Texture> texture;
    Rect uv{0, 0, 1, 1};  // the part shown, from the upper left corner
    Blend blend = Blend::Normal;

    void Fill(QuadWriter& out) override;
    std::uint64_t Fingerprint() override;
};

// A line through points in the units of its object, plain or with a picture along it.
class Polyline : public Widget {
    COMPONENT(Polyline, Widget)
    List<Vec2> points;
    LineStyle style;
    Ptr<Texture> texture;
    Blend blend = Blend::Normal;

    void Fill(QuadWriter& out) override;
    std::uint64_t Fingerprint() override;
};

// A plain or graduated area; without a second colour, one of the widget's own.
class Shade : public Widget {
    COMPONENT(Shade, Widget)
    Color top{1, 1, 1, 1}, bottom{1, 1, 1, 1};  // times the widget's colour

    void Fill(QuadWriter& out) override { out.Gradient(Bounds(), bottom, top); }
    std::uint64_t Fingerprint() override;
};

}  // namespace zel
