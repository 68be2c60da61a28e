#include "engine/widget/label.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(Label, text, fontSize, bold, markup, align, overflow, spacingX, spacingY, maxLines, effect, effectColor,
       effectSize, top)

const TextLayout& Label::Layout() const {
    const TextStyle style{fontSize, bold, markup, align, overflow, width, height, spacingX, spacingY, maxLines};
    if (m_Version == 0 || style != m_Style || text != m_LaidOut) {
        m_Style = style;
        m_LaidOut = text;
        TextStyle asked = style;
        if (overflow == TextOverflow::Growing || overflow == TextOverflow::Free) asked.height = 0;
        LayOutText(m_Layout, text, asked);
        ++m_Version;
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
    return {bounds.x, bounds.y + bounds.height - (top ? 0 : room / 2)};
}

std::uint64_t Label::Fingerprint() {
    Layout();
    return Mix(m_Version, effect, effectColor, effectSize, top);
}

void Label::Fill(QuadWriter& out) {
    const TextLayout& layout = Layout();
    const Vec2 origin = TextOrigin();
    const auto draw = [&](float outline, Vec2 offset, const Color* plain) {
        for (const TextLayout::Glyph& glyph : layout.glyphs) {
            const GlyphImage& image = GetGlyph(glyph.code, bold, layout.size, outline);
            if (!image.region) continue;
            const Rect place{origin.x + glyph.at.x + image.left + offset.x,
                             origin.y - glyph.at.y - image.top - image.height + offset.y, image.width, image.height};
            out.Quad(place, image.region, plain ? plain->WithAlpha(plain->a * glyph.color.a) : glyph.color);
        }
    };
    const Color own = out.color;
    if (effect != Effect::None) {
        // The effect has its own colour; of the widget's it takes the alpha.
        out.color = {1, 1, 1, own.a};
        effect == Effect::Outline ? draw(effectSize, {}, &effectColor)
                                  : draw(0, {effectSize, -effectSize}, &effectColor);
        out.color = own;
    }
    draw(0, {}, nullptr);
}

}  // namespace zel
