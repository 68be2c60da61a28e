#include "engine/widget/sprite.h"

#include "engine/draw/font.h"
#include "engine/draw/late_sprites.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(Sprite, atlas, sprite, style, direction, fill, invert, flip, blend)
FIELDS(Picture, texture, uv, blend)
FIELDS(Polyline, points, style, texture, blend)
FIELDS(Shade, top, bottom)

namespace {
// On the tile that stands in for a sprite.
void WriteName(QuadWriter& out, const Rect& place, std::string_view name) {
    TextLayout layout;
    // A tile of 100 by 60 gets 15, a quarter of its shorter side.
    const int size = std::max(static_cast<int>(std::min(place.width, place.height) / 4), 9);
    LayOutText(layout, name,
               {.size = size,
                .align = TextAlign::Center,
                .width = static_cast<int>(place.width * 0.86f),
                .height = static_cast<int>(place.height * 0.86f)});
    const float left = place.x + place.width * 0.07f, top = place.y + (place.height + layout.height) / 2;
    for (const TextLayout::Glyph& glyph : layout.glyphs)
        if (const GlyphImage& image = GetGlyph(glyph.code, true, layout.size); image.region)
            out.Quad({left + glyph.at.x + image.left, top - glyph.at.y - image.top - image.height, image.width,
                      image.height},
                     image.region);
}
}  // namespace

const SpriteData* Sprite::GetSprite() const { return atlas ? atlas->GetSprite(sprite) : nullptr; }

const SpriteData* Sprite::Shown() const {
    if (sprite.empty()) return nullptr;
    if (const SpriteData* found = GetSprite()) return found;
    // An atlas that stands by for one not loaded shows nothing.
    if (atlas && (atlas->Replacement() ? atlas->Replacement() : atlas)->Name() == "AtlasDummy") return nullptr;
    if (atlas) MissSprite(atlas->Name(), sprite);
    // Fill goes on using this address, so what StandInSprite hands back has to outlive the call.
    // Without an atlas no miss is noted.
    return &StandInSprite(sprite, width, height);
}

void Sprite::MakePixelPerfect() {
    if (const SpriteData* data = GetSprite()) {
        width = data->width;
        height = data->height;
    }
}

// By its name: looking the sprite up in every frame would cost more than all the rest.
std::uint64_t Sprite::Fingerprint() { return Mix(atlas.get(), sprite, style, direction, fill, invert, flip, blend); }

void Sprite::Fill(QuadWriter& out) {
    const SpriteData* data = Shown();
    if (!data) return;
    Region region = SpriteRegion(*data);
    // Swapped before parts are cut, so that all the styles below come out mirrored.
    if (flip) std::swap(region.u0, region.u1);
    out.blend = blend;
    Rect place = Bounds();
    const SpriteData::Sides& b = data->border;
    if (style == Style::Filled) {
        const float part = std::clamp(fill, 0.f, 1.f);
        if (part <= 0) return;
        if (direction == Direction::Radial) return FillRadial(out, place, region);
        if (direction == Direction::Horizontal) {
            // Picture and place are cut by the same share, so nothing is squeezed. At 0.25 and
            // inverted, the right quarter of the picture lands on the right quarter of the place.
            region = invert ? region.Part(1 - part, 0, 1, 1) : region.Part(0, 0, part, 1);
            if (invert) place.x += place.width * (1 - part);
            place.width *= part;
        } else {
            // Fills from the bottom up, or from the top down when inverted.
            region = invert ? region.Part(0, 0, 1, part) : region.Part(0, 1 - part, 1, 1);
            if (invert) place.y += place.height * (1 - part);
            place.height *= part;
        }
        return out.Quad(place, region);
    }
    // Tiles start at the upper left and the last ones are cut: a width of 100 takes tiles of 40 as
    // 40, 40 and half a tile. With a size of 0 the loops would never advance.
    if (style == Style::Tiled && data->width > 0 && data->height > 0) {
        const float w = static_cast<float>(data->width), h = static_cast<float>(data->height);
        for (float y = 0; y < place.height; y += h)
            for (float x = 0; x < place.width; x += w) {
                const float tw = std::min(w, place.width - x), th = std::min(h, place.height - y);
                out.Quad({place.x + x, place.y + place.height - y - th, tw, th}, region.Part(0, 0, tw / w, th / h));
            }
        return;
    }
    if (b.left + b.top + b.right + b.bottom == 0) {
        out.Quad(place, region);
        if (!GetSprite()) WriteName(out, place, sprite);
        return;
    }
    // Corners keep their size as long as they fit.
    const float w = static_cast<float>(data->width), h = static_cast<float>(data->height);
    // Borders of 30 and 30 on a width of 40 shrink to 20 each, and the empty middle is skipped
    // below. The 1 avoids dividing by 0 where this axis has no borders.
    const float sx = std::min(1.f, place.width / std::max(static_cast<float>(b.left + b.right), 1.f));
    const float sy = std::min(1.f, place.height / std::max(static_cast<float>(b.top + b.bottom), 1.f));
    const float xs[] = {0, static_cast<float>(b.left) * sx, place.width - static_cast<float>(b.right) * sx,
                        place.width};
    const float ys[] = {0, static_cast<float>(b.top) * sy, place.height - static_cast<float>(b.bottom) * sy,
                        place.height};
    // Not scaled like the places above, so a squeezed corner still shows its whole piece of the
    // picture.
    const float us[] = {0, static_cast<float>(b.left) / w, 1 - static_cast<float>(b.right) / w, 1};
    const float vs[] = {0, static_cast<float>(b.top) / h, 1 - static_cast<float>(b.bottom) / h, 1};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const float pw = xs[column + 1] - xs[column], ph = ys[row + 1] - ys[row];
            if (pw <= 0 || ph <= 0) continue;
            out.Quad({place.x + xs[column], place.y + place.height - ys[row + 1], pw, ph},
                     region.Part(us[column], vs[row], us[column + 1], vs[row + 1]));
        }
}

// A slice of the whole circle, clockwise from the top: a fan from the middle along the edge of the rectangle.
void Sprite::FillRadial(QuadWriter& out, const Rect& place, const Region& region) const {
    constexpr float kTurn = 6.28318531f;
    const float end = std::clamp(fill, 0.f, 1.f);
    // Between two corners the edge is straight, so one triangle covers each stretch. A fill of 0.5
    // stops at 0, 0.125, 0.375 and 0.5, which makes three.
    std::vector<float> stops{0};
    for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f})
        if (corner < end) stops.push_back(corner);
    stops.push_back(end);
    const auto edge = [&](float turn) {
        const float x = std::sin(turn * kTurn) * (invert ? -1.f : 1.f), y = std::cos(turn * kTurn);
        // Stretches the direction until it meets the edge of a unit square: a quarter turn gives
        // (1, 0.5). Scaling to the place comes later, so 0.125 hits the corner of an oblong too.
        const float reach = 0.5f / std::max(std::abs(x), std::abs(y));
        return Vec2{0.5f + x * reach, 0.5f + y * reach};
    };
    for (std::size_t i = 1; i < stops.size(); ++i) {
        const Vec2 parts[] = {{0.5f, 0.5f}, edge(stops[i - 1]), edge(stops[i])};
        Vec2 corners[3], at[3];
        for (int c = 0; c < 3; ++c) {
            corners[c] = {place.x + parts[c].x * place.width, place.y + parts[c].y * place.height};
            at[c] = {parts[c].x, 1 - parts[c].y};
        }
        out.Shape(corners, at, 3, region);
    }
}

// ---------------------------------------------------------------------------------------------------------------------

std::uint64_t Picture::Fingerprint() { return Mix(texture.get(), uv.x, uv.y, uv.width, uv.height, blend); }

void Picture::Fill(QuadWriter& out) {
    if (!texture) return;
    out.blend = blend;
    // uv holds a corner and a size, while Part takes two corners.
    out.Quad(Bounds(), Region{texture}.Part(uv.x, uv.y, uv.x + uv.width, uv.y + uv.height));
}

std::uint64_t Polyline::Fingerprint() {
    std::uint64_t look = Mix(texture.get(), blend, style.startWidth, style.endWidth, style.textureOffset.x,
                             style.textureOffset.y, style.textureScale.x, style.textureScale.y);
    // Chained from point to point, so that their order counts too.
    for (const Vec2 point : points) look = Mix(look, point.x, point.y);
    return look;
}

void Polyline::Fill(QuadWriter& out) {
    std::vector<LinePiece> pieces;
    MakeLine(pieces, points, style);
    out.blend = blend;
    for (const LinePiece& piece : pieces)
        out.Shape(piece.corners, piece.at, 4, texture ? Region{texture} : WhiteRegion());
}

std::uint64_t Shade::Fingerprint() { return Mix(top, bottom); }

}  // namespace zel
