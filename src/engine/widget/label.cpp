/*
 * Lays out a text on demand and draws it glyph by glyph. Layout keeps its result until a hash of
 * the fields it depends on changes; the size, the origin and the drawing all go through it, so
 * they agree with each other at any moment. Fingerprint adds to that hash the fields that change
 * only the drawing.
 */
#include "engine/widget/label.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(Label, text, fontSize, bold, markup, align, overflow, spacingX, spacingY, maxLines, effect, effectColor,
       effectSize, top)

std::uint64_t Label::LayoutKey() const {
    // A new field that LayOutText depends on must be added here too, or the old layout stays in
    // use after it changes.
    return Mix(text, fontSize, bold, markup, align, overflow, width, height, spacingX, spacingY, maxLines);
}

const TextLayout& Label::Layout() const {
    if (const std::uint64_t key = LayoutKey(); std::exchange(m_LaidOut, key) != key) {
        const bool anyHeight = overflow == TextOverflow::Growing || overflow == TextOverflow::Free;
        LayOutText(
            m_Layout, text,
            {fontSize, bold, markup, align, overflow, width, anyHeight ? 0 : height, spacingX, spacingY, maxLines});
    }
    return m_Layout;
}

int Label::Width() const {
    return overflow == TextOverflow::Free ? static_cast<int>(std::ceil(Layout().width)) : width;
}
int Label::Height() const {
    return overflow == TextOverflow::Free || overflow == TextOverflow::Growing
               ? static_cast<int>(std::ceil(Layout().height))
               : height;
}

Vec2 Label::TextOrigin() const {
    const Rect bounds = Bounds();
    const float room = bounds.height - Layout().height;
    // The vertical axis points up. A text 40 high in a widget of 100 leaves 60, so it begins 30
    // below the upper edge; one that is too high stands out equally above and below.
    return {bounds.x, bounds.y + bounds.height - (top ? 0 : room / 2)};
}

std::uint64_t Label::Fingerprint() { return Mix(LayoutKey(), effect, effectColor, effectSize, top); }

void Label::Fill(QuadWriter& out) {
    const TextLayout& layout = Layout();
    const Vec2 origin = TextOrigin();
    // The effect and pictures have colours of their own; of the widget's they take the alpha.
    const Color own = std::exchange(out.color, {1, 1, 1, out.color.a});
    const auto draw = [&](float outline, Vec2 offset, const Color* plain) {
        for (const TextLayout::Glyph& glyph : layout.glyphs) {
            const GlyphImage& image = GetGlyph(glyph.code, bold, layout.size, outline);
            if (!image.region) continue;
            const Rect place{origin.x + glyph.at.x + image.left + offset.x,
                             origin.y - glyph.at.y - image.top - image.height + offset.y, image.width, image.height};
            // The widget's alpha is already in out.color; WithAlpha(1) keeps it from counting
            // twice.
            const Color tint = plain ? *plain : image.isPicture ? Color() : (own * glyph.color).WithAlpha(1);
            out.Quad(place, image.region, tint.WithAlpha(tint.a * glyph.color.a));
        }
    };
    // The effect goes first, so that the text itself lies over it.
    if (effect == Effect::Outline) draw(effectSize, {}, &effectColor);
    if (effect == Effect::Shadow) draw(0, {effectSize, -effectSize}, &effectColor);
    draw(0, {}, nullptr);
}

}  // namespace zel
