#pragma once

#include "engine/draw/font.h"
#include "engine/widget/widget.h"

namespace zel {

// A text. Sizes are right as soon as the text is set.
class Label : public Widget {
    COMPONENT(Label, Widget)
    NESTED_ENUM(Effect, None, Shadow, Outline)

    std::string text;
    int fontSize = 28;
    bool bold = true, markup = true;
    TextAlign align = TextAlign::Center;
    TextOverflow overflow = TextOverflow::Shrink;
    int spacingX = 0, spacingY = 0, maxLines = 0;
    Effect effect = Effect::None;
    Color effectColor{0, 0, 0, 0.8f};
    float effectSize = 2;
    bool top = false;  // stands at the widget's upper edge instead of in its middle

    int Width() const override;   // of the text when it resizes freely
    int Height() const override;  // … or grows
    const TextLayout& Layout() const;
    // Where the text's box begins: the upper left corner, in the units of the object.
    Vec2 TextOrigin() const;

    void Fill(QuadWriter& out) override;
    std::uint64_t Fingerprint() override;

  private:
    std::uint64_t LayoutKey() const;

    mutable std::uint64_t m_LaidOut = 0;  // the key of m_Layout
    mutable TextLayout m_Layout;
};

}  // namespace zel
