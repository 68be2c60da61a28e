// Text: laid out in UI units whatever the window's size, drawn from glyphs made for its pixels.
//
// [RRGGBB] or [RRGGBBAA] begins a colour and [-] ends it; they nest and may stay open. Other brackets are just text.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/texture.h"
#include "engine/record/enum.h"

namespace zel {

ENUM(TextAlign, Left, Center, Right)
ENUM(TextOverflow,
     Shrink,   // the widget's size holds; a text that doesn't fit is made smaller
     Clamp,    // the size holds; lines that don't fit are left out
     Free,     // as wide and high as the text
     Growing)  // the width holds, the height follows

struct TextStyle {
    int size = 24;
    bool bold = true, markup = true;
    TextAlign align = TextAlign::Left;
    TextOverflow overflow = TextOverflow::Shrink;
    int width = 0, height = 0;  // 0: no limit
    int spacingX = 0, spacingY = 0;
    int maxLines = 0;  // 0: no limit

    bool operator==(const TextStyle&) const = default;
};

struct TextLayout {
    struct Glyph {
        char32_t code;
        Vec2 at;  // its baseline's start; x to the right from 0, y down from the top
        float advance;
        Color color;  // white unless marked up; alpha always counts
        bool colored;
        int source;  // the byte in the text where it stands
    };
    std::vector<Glyph> glyphs;
    float width = 0, height = 0;
    float size = 0;  // after shrinking
    int lines = 0;
};

// Opens the fonts beside the game, so that the first text needn't wait for them.
void PrepareFonts();

void LayOutText(TextLayout& layout, std::string_view text, const TextStyle& style);

// A glyph's picture for a text size, its offset from the baseline's start and its size, all in UI units.
struct GlyphImage {
    Region region;
    float left, top, width, height;
    bool isPicture = false;  // in colours of its own, as emoji are
};
// `outline` widens it by that many units for the copy behind.
const GlyphImage& GetGlyph(char32_t code, bool bold, float size, float outline = 0);

}  // namespace zel
