#include <gtest/gtest.h>

#include "engine/draw/atlas.h"
#include "engine/draw/font.h"
#include "engine/draw/screen.h"

using namespace zel;

static std::string Lines(const TextLayout& layout) {
    std::string text;
    float y = -1;
    for (const auto& glyph : layout.glyphs) {
        if (y >= 0 && glyph.at.y > y + 1) text += '|';
        y = glyph.at.y;
        AppendCharacter(text, glyph.code);
    }
    return text;
}

TEST(Text, BreaksWhereReadersExpectIt) {
    struct {
        const char* text;
        int width;
        const char* lines;
    } const cases[] = {
        {"あいうえお", 100, "あいうえ|お"},
        {"あいうえ。お", 100, "あいう|え。お"},  // no full stop at a line's start
        {"あいう「えお」", 100, "あいう|「えお」"},
        {"あ hello いう", 100, "あ hello |いう"},
        {"abcdefghijklmnop", 100, "abcdefg|hijklmn|op"},  // longer than a line: breaks anyway
        {"あ\nい", 100, "あ|い"},
        {"", 100, ""},
    };
    for (const auto& c : cases) {
        TextLayout layout;
        LayOutText(layout, c.text, {.size = 24, .overflow = TextOverflow::Growing, .width = c.width});
        EXPECT_EQ(Lines(layout), c.lines) << c.text;
        EXPECT_LE(layout.width, 100.5f) << c.text;
    }
}

TEST(Text, Markup) {
    TextLayout layout;
    LayOutText(layout, "[ff0000]a[0000FF80]b[-]c[-]d[x]", {.overflow = TextOverflow::Free});
    EXPECT_EQ(Lines(layout), "abcd[x]");
    EXPECT_EQ(layout.glyphs[0].color, Color::Hex(0xFF0000));
    EXPECT_NEAR(layout.glyphs[1].color.a, 0.5f, 0.01f);
    EXPECT_EQ(layout.glyphs[2].color, Color::Hex(0xFF0000));
    EXPECT_FALSE(layout.glyphs[3].colored);
}

TEST(Text, Overflow) {
    TextLayout layout;
    const TextStyle style{.size = 40, .overflow = TextOverflow::Shrink, .width = 200, .height = 60};
    LayOutText(layout, "ながいながいながいテキスト", style);
    EXPECT_LT(layout.size, 40);
    EXPECT_LE(layout.height, 60.5f);
    LayOutText(layout, "\xFF\xE3\x81", style);  // broken bytes are shown, not read past
    EXPECT_GE(layout.glyphs.size(), 1u);
}

TEST(Screen, DrawsIntoMemory) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 64, .height = 64, .hidden = true}));
    DrawList list;
    const Vertex corners[] = {{0, 0, 255, 0, 0, 255, 0, 0},
                              {32, 0, 255, 0, 0, 255, 0, 0},
                              {32, 64, 255, 0, 0, 255, 0, 0},
                              {0, 64, 255, 0, 0, 255, 0, 0}};
    const int indices[] = {0, 1, 2, 0, 2, 3};
    list.Triangles(nullptr, Blend::Normal, nullptr, corners, 4, indices, 6);
    Screen::Begin({0, 0, 1, 1});
    Screen::Draw(list);
    Screen::Present();
    const Pixels shot = Screen::Shot();
    EXPECT_EQ(shot.Row(32)[10], 0xFFFF0000);
    EXPECT_EQ(shot.Row(32)[50], 0xFF0000FF);
    const SpriteData& tile = StandInSprite("something", 40, 40);
    EXPECT_TRUE(SpriteRegion(tile));
    EXPECT_FALSE(Atlas::Find("no such atlas"));
    EXPECT_EQ(DecodePicture("no picture").width, 0);
    Screen::Close();
}
