/*
 * Checks text layout, decoding of pictures, sprites, line geometry, input events and the way from
 * a DrawList to the screen. The drawing tests open a window of known size, put textured or plain
 * triangles into a list, run it through Begin, Draw and Shot, and compare single pixels, read as
 * Row(y)[x] in the form 0xAARRGGBB. Screen is one state shared by the whole process, so a test
 * that opens it also closes it, by itself or through the Picture fixture. The tests of text, atlas
 * and lines open no window.
 */
#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>
#include <gtest/gtest.h>

#include "engine/base/input.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"
#include "engine/draw/font.h"
#include "engine/draw/line.h"
#include "engine/draw/screen.h"

using namespace zel;

// Puts the laid-out glyphs back into one string, with a bar wherever a new line starts, so that
// line breaks can be compared as text. A newline in the source shows only as the step down to the
// next glyph, so several empty lines in a row would give a single bar.
static std::string Lines(const TextLayout& layout) {
    std::string text;
    float y = -1;
    for (const auto& glyph : layout.glyphs) {
        // The start value of -1 keeps the first glyph from getting a bar. The tolerance of 1 keeps
        // small differences in height within a line from counting as a break.
        if (y >= 0 && glyph.at.y > y + 1) text += '|';
        y = glyph.at.y;
        AppendCharacter(text, glyph.code);
    }
    return text;
}

// Each case gives a text, the width it may take and the expected breaks. If a kana is as wide as
// the letter size of 24, four of them fit into 100 (96), yet the first case wants three and two,
// because four would leave one letter alone on the second line.
TEST(Text, BreaksWhereReadersExpectIt) {
    struct {
        const char* text;
        int width;
        const char* lines;
    } const cases[] = {
        {"あいうえお", 100, "あいう|えお"},                          // no letter is left alone
        {"あいう、えおかきく", 160, "あいう、|えおかきく"},          // behind a pause, where one is near
        {"強い武具を装備しました", 190, "強い武具を|装備しました"},  // behind a phrase
        {"一\n二\n三\n四\n強い武具を装備しました", 190, "一|二|三|四|強い武具を|装備しました"},  // in long texts, too
        {"ボスを8ターン以内に倒す", 210, "ボスを8ターン|以内に倒す"},
        {"ハートのいくつかを、金にする", 240, "ハートのいくつかを、|金にする"},  // a pause that needs more room
        {"終わるのを、待っている。気は、長い。", 400, "終わるのを、待っている。|気は、長い。"},  // not the last one
        {"あいうえ。お", 100, "あいう|え。お"},  // no full stop at a line's start
        {"あいう「えお」", 100, "あいう|「えお」"},
        {"敵に、ときどき「かんざし」がささる。ささった敵には、強い", 550,
         "敵に、ときどき「かんざし」がささる。|ささった敵には、強い"},  // nor a particle
        {"あ hello いう", 100, "あ hello |いう"},
        {"abcdefghijklmnop", 100, "abcdefg|hijklmn|op"},  // longer than a line: breaks anyway
        {"あいカキクけ", 100, "あい|カキクけ"},           // nor inside a foreign word
        {"あ\nい", 100, "あ|い"},
        {"あいうえお\nかきくけ", 100, "あいう|えお|かきくけ"},  // each paragraph for itself
        {"", 100, ""},
    };
    for (const auto& c : cases) {
        TextLayout layout;
        LayOutText(layout, c.text, {.size = 24, .overflow = TextOverflow::Growing, .width = c.width});
        EXPECT_EQ(Lines(layout), c.lines) << c.text;
        // The breaks alone could be right while a line sticks out, so the width is checked, too.
        // Half a pixel is left for rounding of the summed advances.
        EXPECT_LE(layout.width, static_cast<float>(c.width) + 0.5f) << c.text;
    }
}

// Colours nest: a tag in brackets puts a new colour on top, and [-] goes back to the one before.
// So c is red again after the blue b, and d, after the second [-], has no colour of its own. [x]
// is no colour and stays in the text as written.
TEST(Text, Markup) {
    TextLayout layout;
    LayOutText(layout, "[ff0000]a[0000FF80]b[-]c[-]d[x]", {.overflow = TextOverflow::Free});
    EXPECT_EQ(Lines(layout), "abcd[x]");
    EXPECT_EQ(layout.glyphs[0].color, Color::Hex(0xFF0000));
    // The last two of eight digits are the opacity: 0x80 is 128, and 128 / 255 is about 0.502.
    EXPECT_NEAR(layout.glyphs[1].color.a, 0.5f, 0.01f);
    EXPECT_EQ(layout.glyphs[2].color, Color::Hex(0xFF0000));
    EXPECT_FALSE(layout.glyphs[3].colored);
}

// Text that doesn't fit its box is set in smaller letters. The calls after the first leave out the
// overflow and still expect this, so they also depend on shrinking being the default of TextStyle.
TEST(Text, Overflow) {
    TextLayout layout;
    const TextStyle style{.size = 40, .overflow = TextOverflow::Shrink, .width = 200, .height = 60};
    LayOutText(layout, "ながいながいながいテキスト", style);
    EXPECT_LT(layout.size, 40);
    EXPECT_LE(layout.height, 60.5f);
    // Smaller letters keep words whole, where larger ones would fit, too.
    LayOutText(layout, "敵すべてを、しばらくしばって、電気もはしらせる。", {.size = 24, .width = 350, .height = 90});
    // The first line has 15 full-width signs. At size 24 they need 360, more than the 350 there
    // are, so the size has to fall to about 23.3 before the phrase stays in one piece.
    EXPECT_EQ(Lines(layout), "敵すべてを、しばらくしばって、|電気もはしらせる。");
    EXPECT_LT(layout.size, 24);
    // Where that isn't enough, one more line does.
    LayOutText(layout, "敵すべてを撃ち、1ターンしびれさせる。第二案も、突撃。",
               {.size = 22, .width = 320, .height = 90});
    EXPECT_EQ(Lines(layout), "敵すべてを撃ち、|1ターンしびれさせる。|第二案も、突撃。");
    // 0xFF occurs nowhere in UTF-8, and E3 81 begins a sequence of three bytes whose last one is
    // missing. A reader that trusts the length told by the first byte would step over the end of
    // the string.
    LayOutText(layout, "\xFF\xE3\x81", style);  // broken bytes are shown, not read past
    EXPECT_GE(layout.glyphs.size(), 1u);
    // Two lines of size 24 fit into a height of 60, three would need at least 72. The newline at
    // the end must therefore not count as a third line, or the letters would shrink.
    LayOutText(layout, "12\n34\n", {.size = 24, .width = 100, .height = 60});
    EXPECT_EQ(layout.size, 24) << "a line in which nothing stands took room";
}

TEST(Screen, DrawsIntoMemory) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 64, .height = 64, .hidden = true}));
    DrawList list;
    // A vertex is x and y, then red, green, blue and alpha as bytes, then the texture coordinates.
    // The four corners cover the left half of the window, from x 0 to 32.
    const Vertex corners[] = {{0, 0, 255, 0, 0, 255, 0, 0},
                              {32, 0, 255, 0, 0, 255, 0, 0},
                              {32, 64, 255, 0, 0, 255, 0, 0},
                              {0, 64, 255, 0, 0, 255, 0, 0}};
    const int indices[] = {0, 1, 2, 0, 2, 3};
    // Without a texture the colours of the vertices are drawn as they are, and without a clip the
    // whole window is open to them.
    list.Triangles(nullptr, Blend::Normal, nullptr, corners, 4, indices, 6);
    Screen::Begin({0, 0, 1, 1});
    Screen::Draw(list);
    Screen::Present();
    const Pixels shot = Screen::Shot();
    // Column 10 lies in the red rectangle, column 50 in the part that still has the blue given to
    // Begin.
    EXPECT_EQ(shot.Row(32)[10], 0xFFFF0000);
    EXPECT_EQ(shot.Row(32)[50], 0xFF0000FF);
    const SpriteData& tile = StandInSprite("something", 40, 40);
    EXPECT_TRUE(SpriteRegion(tile));
    EXPECT_FALSE(Atlas::Find("no such atlas"));
    // A picture that can't be decoded comes back with a width of 0, which is what callers have to
    // look at.
    EXPECT_EQ(DecodePicture("no picture").width, 0);
    const std::string drawing =
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"><path d="M0 0h8v8z"/></svg>)";
    EXPECT_EQ(DecodePicture(drawing).width, 8);
    // Without its last three characters the text ends in "</s", so the drawing itself is complete
    // and only the closing tag is broken. That is already enough to refuse it.
    EXPECT_EQ(DecodePicture(drawing.substr(0, drawing.size() - 3)).width, 0) << "it breaks off";
    // Only what stands before the mark is cut off round.
    const Pixels face = DecodePicture(
        R"(<svg xmlns="http://www.w3.org/2000/svg" width="20" height="20"><path d="M0 0h20v20H0z" fill="#f00"/><!-- round .4 --><path d="M0 0h20v2H0zM8 8h4v4H8z" fill="#00f"/></svg>)");
    // The red square stands before the mark, the blue strip and the small blue square behind it.
    // So the upper left corner is blue up to the very edge, the lower left one is transparent
    // because the red was rounded there, the middle is blue, and column 4 of row 10 shows the red
    // between.
    EXPECT_EQ(face.Row(0)[0], 0xFF0000FF);
    EXPECT_EQ(face.Row(19)[0] >> 24, 0u);
    EXPECT_EQ(face.Row(10)[10], 0xFF0000FF);
    EXPECT_EQ(face.Row(10)[4], 0xFFFF0000);
    Screen::Close();
}

// A window of 64 x 64 pixels, and what it shows of single pictures.
class Picture : public testing::Test {
  protected:
    // Open is a function of its own because a test also calls it to get a second window. If the
    // assertion in it fails here, GoogleTest skips the body of the test and still runs TearDown.
    void SetUp() override { Open(); }
    void TearDown() override { Screen::Close(); }
    static void Open() { ASSERT_TRUE(Screen::Open({.title = "test", .width = 64, .height = 64, .hidden = true})); }

    // Fills the window with a part of the texture.
    static void Add(DrawList& list, const Region& region, const Rect* clip = nullptr) {
        // White corners leave the colours of the texture unchanged. The coordinates go with the
        // corners clockwise from the upper left, and a Region made of a texture alone relies on
        // its defaults to span the whole picture.
        const Vertex corners[] = {{0, 0, 255, 255, 255, 255, region.u0, region.v0},
                                  {64, 0, 255, 255, 255, 255, region.u1, region.v0},
                                  {64, 64, 255, 255, 255, 255, region.u1, region.v1},
                                  {0, 64, 255, 255, 255, 255, region.u0, region.v1}};
        const int indices[] = {0, 1, 2, 0, 2, 3};
        list.Triangles(region.texture, Blend::Normal, clip, corners, 4, indices, 6);
    }
    // Draws one whole frame and reads it back. Begin without a colour gives opaque black, which
    // tests expect wherever nothing was drawn. As it presents a frame, it also serves to let time
    // pass for textures that are still being decoded.
    static Pixels Show(const DrawList& list) {
        Screen::Begin();
        Screen::Draw(list);
        Screen::Present();
        return Screen::Shot();
    }
    // Red on the left, green on the right.
    static Ptr<Texture> RedGreen() {
        Pixels pixels(32, 32, 0xFFFF0000);
        // Columns 16 to 31 of each row become green. Stretched from 32 to the 64 pixels of the
        // window, the border between the colours lies at x 32.
        for (int y = 0; y < 32; ++y) std::fill_n(pixels.Row(y) + 16, 16, 0xFF00FF00);
        return Texture::Make("red and green", std::move(pixels));
    }
};

TEST_F(Picture, TexturesOutliveTheWindow) {
    DrawList list;
    // The handle of the texture is a temporary that ends with this statement. From here on the
    // list itself has to keep the texture alive.
    Add(list, {RedGreen()});
    EXPECT_EQ(Show(list).Row(32)[8], 0xFFFF0000);
    // What was uploaded for the first window can't be used with the second. The same list must
    // still show the same colours, so the pixels have to be kept for another upload.
    Screen::Close();
    Open();
    EXPECT_EQ(Show(list).Row(32)[8], 0xFFFF0000);
}

// Whoever gets a file from the network or a pack knows its size at once and sees it soon, or that it is damaged.
TEST_F(Picture, FilesAreDecodedBesideTheGame) {
    // Writes a white picture of 40 x 30 with the given function and returns the bytes of the file.
    const auto file = [](auto save) {
        // The stream writes into this fixed memory and can't make it grow, so the string must be
        // larger than any of the files.
        std::string bytes(20000, ' ');
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, 40, 30, 32, SDL_PIXELFORMAT_ARGB8888);
        SDL_FillRect(surface, nullptr, 0xFFFFFFFF);
        SDL_RWops* stream = SDL_RWFromMem(bytes.data(), static_cast<int>(bytes.size()));
        EXPECT_EQ(save(surface, stream), 0);
        // The position of the stream is the number of bytes written. It has to be asked before the
        // stream is closed, and the rest of the 20000 bytes is then cut away.
        bytes.resize(static_cast<std::size_t>(SDL_RWtell(stream)));
        SDL_RWclose(stream);
        SDL_FreeSurface(surface);
        return bytes;
    };
    // The 0 tells SDL_image not to close the stream after saving. With a 1, asking for the
    // position and closing it above would touch a stream that is gone.
    const std::string png = file([](auto* surface, auto* stream) { return IMG_SavePNG_RW(surface, stream, 0); });
    // "known" means that the size can be read from the start of the file, "good" that the pixels
    // can be decoded. Half a PNG still has its header, so it is known but not good; a text that is
    // no picture is neither.
    const struct {
        const char* what;
        std::string bytes;
        bool known, good;
    } cases[] = {
        {"PNG", png, true, true},
        {"JPEG", file([](auto* surface, auto* stream) { return IMG_SaveJPG_RW(surface, stream, 0, 90); }), true, true},
        {"SVG",
         R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="30"><path fill="#fff" d="M0 0h40v30H0z"/></svg>)",
         true, true},
        {"cut off", png.substr(0, png.size() / 2), true, false},
        {"none", "404 not found", false, false},
    };
    for (const auto& [what, bytes, known, good] : cases) {
        SCOPED_TRACE(what);
        const Ptr<Texture> texture = Texture::Read(what, bytes);
        // An unknown file gives no texture at all. This must be an assertion, since the lines
        // below use the pointer.
        ASSERT_EQ(texture != nullptr, known);
        if (!known) continue;
        // The size is there before any frame was drawn, so a layout can count on it while the
        // picture is still on its way.
        EXPECT_EQ(std::pair(texture->Width(), texture->Height()), std::pair(40, 30));
        DrawList list;
        // Frames are drawn until the texture is ready. A damaged file has to become ready as well,
        // or the loop would not end; it then tells of the damage by a width of 0 and draws
        // nothing, which leaves the black ground.
        Add(list, {texture});
        while (!texture->IsReady()) Show(list);
        EXPECT_EQ(texture->Width() > 0, good);
        EXPECT_EQ(Show(list).Row(32)[32], good ? 0xFFFFFFFF : 0xFF000000);
    }
}

TEST_F(Picture, DrawingsFromElsewhereHaveWords) {
    // Draws one sign at x 100 of a picture 200 wide, and tells whether there is ink on the left
    // and on the right of that point. Text that starts there lies on the right, text that ends
    // there on the left, and centred text on both sides.
    const auto ink = [](const std::string& anchor) {
        const Ptr<Texture> drawing = Texture::Read(
            anchor, R"(<svg xmlns="http://www.w3.org/2000/svg" width="200" height="40"><rect width="200" height="40" )"
                    R"(fill="#ffffff"/><text x="100" y="30" font-size="24" fill="#000000" text-anchor=")" +
                        anchor + R"(">灯</text></svg>)");
        std::pair<bool, bool> sides;
        // Only full black counts, so the grey pixels at the edges of the strokes can't mark a side
        // by mistake.
        for (int y = 0; y < 40; ++y)
            for (int x = 0; x < 200; ++x)
                if (drawing->Data().Row(y)[x] == 0xFF000000) (x < 100 ? sides.first : sides.second) = true;
        return sides;
    };
    EXPECT_EQ(ink("start"), std::pair(false, true));
    EXPECT_EQ(ink("middle"), std::pair(true, true));
    EXPECT_EQ(ink("end"), std::pair(true, false));
}

TEST_F(Picture, RepeatsClipsAndBlurs) {
    DrawList list;
    const Rect clip{0, 0, 64, 32};
    // The coordinates run from -0.5 to 1.5 over 64 pixels, so one copy of the picture is 32 wide.
    // At x 8 that is -0.25, which wraps round to 0.75 and is green; at x 24 it is 0.25 and red.
    Add(list, {RedGreen(), -0.5f, 0, 1.5f, 3}, &clip);
    Pixels shot = Show(list);
    // Rows 2 and 15 lie in the first copy from above, row 29 in the second (3 * 29 / 64 is about
    // 1.36). The first pair names its type, so that the others can be plain braces.
    for (const auto& [x, color] : {std::pair(8, 0xFF00FF00), {24, 0xFFFF0000}, {40, 0xFF00FF00}, {56, 0xFFFF0000}})
        for (const int y : {2, 15, 29}) EXPECT_EQ(shot.Row(y)[x], color) << x << ' ' << y;
    // Row 33 is below the clip, which ends at 32, and stays black.
    EXPECT_EQ(shot.Row(33)[8], 0xFF000000);

    list.Clear();
    Add(list, {RedGreen()});
    // Blurs what the list holds so far, so it has to come after Add.
    list.Blur(0.5f);
    shot = Show(list);
    EXPECT_GT(shot.Row(32)[33] >> 16 & 255, 40u);  // some of the red has come over
    // Column 60 is 28 pixels from the border of the colours, out of reach of so small a blur.
    EXPECT_EQ(shot.Row(32)[60], 0xFF00FF00);
}

// A window is drawn without a detour until something blurs it.
TEST_F(Picture, WindowsShowWhatHiddenOnesDo) {
    DrawList sharp, blurred;
    for (DrawList* list : {&sharp, &blurred}) Add(*list, {RedGreen()});
    blurred.Blur(0.5f);
    std::vector<Pixels> seen;
    // Both variables must be set before the window is opened. The fixture already has one open
    // with other drivers, so the loop closes it first.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_RENDER_DRIVER", "opengles2", 1);
    for (const bool hidden : {true, false}) {
        Screen::Close();
        ASSERT_TRUE(Screen::Open({.title = "test", .width = 64, .height = 64, .hidden = hidden}));
        // The order covers the first blurred frame after a sharp one, a second blurred one, and
        // the way back to a sharp one.
        for (const DrawList* list : {&sharp, &blurred, &blurred, &sharp}) {
            Screen::Begin();
            Screen::Draw(*list);
            // The picture is taken before Present, because SDL doesn't promise that a frame can
            // still be read after it was handed to a visible window.
            seen.push_back(Screen::Shot());
            Screen::Present();
        }
    }
    for (const char* name : {"SDL_VIDEODRIVER", "SDL_RENDER_DRIVER"}) unsetenv(name);
    // If blurring did nothing, the comparisons below would prove little. Pictures 0 to 3 come from
    // the hidden window, 4 to 7 from the visible one, in the same order.
    EXPECT_NE(seen[0].argb, seen[1].argb);
    for (std::size_t i = 0; i < 4; ++i) EXPECT_EQ(seen[i].argb, seen[i + 4].argb) << i;
}

TEST(Screen, ShowsLargePicturesWithoutAGpu) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    setenv("SDL_RENDER_DRIVER", "software", 1);
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 1280, .height = 720}));
    // The drivers are chosen while the window opens, so the variables can go at once and don't
    // reach later tests.
    for (const char* name : {"SDL_VIDEODRIVER", "SDL_RENDER_DRIVER"}) unsetenv(name);
    // Makes sure that the wish for the software renderer was followed; otherwise the rest would
    // test something else.
    EXPECT_EQ(Screen::Driver(), "software");
    Pixels pixels(2048, 1024, 0xFFFF0000);
    for (int y = 0; y < 1024; ++y) std::fill_n(pixels.Row(y) + 1024, 1024, 0xFF00FF00);
    // The third corner is at 1270 instead of 1280, so the shape is no rectangle and has to go
    // through the drawing of triangles. The border of the colours moves only from 640 to 635, far
    // from the columns 300 and 1000 that are looked at.
    const Vertex corners[] = {{0, 0, 255, 255, 255, 255, 0, 0},
                              {1280, 0, 255, 255, 255, 255, 1, 0},
                              {1270, 720, 255, 255, 255, 255, 1, 1},  // SDL copies rectangles another way
                              {0, 720, 255, 255, 255, 255, 0, 1}};
    const int indices[] = {0, 1, 2, 0, 2, 3};
    DrawList list;
    const Ptr<Texture> texture = Texture::Make("large", std::move(pixels));
    list.Triangles(texture, Blend::Normal, nullptr, corners, 4, indices, 6);
    Screen::Begin();
    Screen::Draw(list);
    const Pixels shot = Screen::Shot();
    for (const int y : {10, 350, 700}) {
        EXPECT_EQ(shot.Row(y)[300], 0xFFFF0000) << y;
        EXPECT_EQ(shot.Row(y)[1000], 0xFF00FF00) << y;
    }
    Screen::Close();
}

TEST_F(Picture, TellsWhatTheUserDoes) {
    // Puts an event into the queue of SDL, where it waits for PumpEvents, and tells whether it was
    // accepted.
    const auto send = [](Uint32 type, auto fill) {
        SDL_Event event{};
        event.type = type;
        fill(event);
        return SDL_PushEvent(&event) == 1;
    };
    // These 22 signs take 66 bytes in UTF-8, while a plain editing event has room for 32. The
    // extended event carries a pointer instead, and its text is copied with SDL_strdup because the
    // receiver has to free it with SDL_free.
    const std::string composed = "にほんごのながいぶんしょうをへんかんするまえ";  // more than fits into a plain event
    send(SDL_MOUSEBUTTONDOWN,
         [](SDL_Event& e) { e.button.button = SDL_BUTTON_LEFT, e.button.x = 10, e.button.y = 20; });
    send(SDL_KEYDOWN, [](SDL_Event& e) { e.key.keysym.sym = SDLK_ESCAPE; });
    // Where SDL 3 plays SDL 2, it takes such an event from input methods only.
    const bool composes =
        send(SDL_TEXTEDITING_EXT, [&](SDL_Event& e) { e.editExt.text = SDL_strdup(composed.c_str()); });
    EXPECT_TRUE(Screen::PumpEvents());
    ASSERT_EQ(Input::Touches().size(), 1u);
    // SDL counts y from above, Input from below: 64 - 20 is 44.
    EXPECT_EQ(Input::Touches()[0].position, (Vec2{10, 44}));
    EXPECT_TRUE(Input::Held(Key::Escape));
    EXPECT_EQ(Input::Composing(), composes ? composed : "");
    send(SDL_QUIT, [](SDL_Event&) {});
    EXPECT_FALSE(Screen::PumpEvents());
}

// What is no longer shown makes room; what is on the screen is not thrown out again and again, however much it is.
TEST_F(Picture, PackedPicturesMakeRoom) {
    const Pixels large(1000, 1000, 0xFFFFFFFF);
    // Plays a frame: trims first, then packs the given number of pictures, and tells whether the
    // version changed. The packed pictures are shared by the process, so only the change counts,
    // not the number itself, and each result depends on the frames before.
    const auto frame = [&](int pictures) {
        // Read before trimming, so that a change made by either of the two calls below is noticed.
        const int version = PackedVersion();
        TrimPackedRegions();
        for (int i = 0; i < pictures; ++i) PackRegion(large);
        return PackedVersion() != version;
    };
    frame(17);
    EXPECT_TRUE(frame(17));
    EXPECT_FALSE(frame(0));
    EXPECT_FALSE(frame(12));
    frame(12);
    EXPECT_TRUE(frame(1));
}

TEST(Atlas, SpritesShareDrawingsInColoursOfTheirOwn) {
    const Ptr<Atlas> items = Atlas::Find("Items");
    // Gives the SVG text of a sprite, or nothing if the atlas has no sprite of that name.
    const auto drawing = [&](const char* name) {
        const SpriteData* sprite = items->GetSprite(name);
        return sprite ? DrawingOf(*sprite) : "";
    };
    const std::string red = drawing("tea"), blue = drawing("1003");
    // Both sprites use one drawing, in which a colour is replaced by another. As "#" with six
    // digits gives way to the same length, the sizes must agree although the texts differ.
    EXPECT_NE(red.find("#ff6b5a"), red.npos);
    EXPECT_EQ(blue.find("#ff6b5a"), blue.npos);
    EXPECT_EQ(blue.size(), red.size());
    EXPECT_EQ(drawing("1003_256"), blue);  // its second name
    EXPECT_EQ(drawing("20025"), "");       // between steps of ten
    // Parts are taken in turn, have the sprite's colours, too, and lie where the drawing keeps a place for them.
    const auto inside = [&](const char* name) {
        const std::string all = drawing(name);
        const std::size_t from = all.find('>') + 1;
        return all.substr(from, all.rfind("</svg>") - from);
    };
    EXPECT_NE(drawing("20021").find("scale(.94)\">" + inside("3102").substr(0, 30)), red.npos);
    EXPECT_NE(drawing("20031").find("#6fb8ff"), red.npos);
    EXPECT_NE(drawing("20021"), drawing("20031"));
    EXPECT_NE(drawing("4001").find("<svg"), red.npos);  // out of another folder
    // A drawing that isn't red names what they take the place of.
    const std::string bolt = DrawingOf(*Atlas::Find("UICmn_01")->GetSprite("skill_THUNDER_BOLT"));
    EXPECT_NE(bolt.find("fill=\"#6fb8ff\""), bolt.npos);
}

TEST(Line, PiecesMeetAtTheirCorners) {
    std::vector<LinePiece> pieces;
    // The second point comes twice. It must not make a piece of its own, as a piece without length
    // has no direction, so four points give two pieces.
    const Vec2 points[] = {{0, 0}, {10, 0}, {10, 0}, {10, 10}};
    MakeLine(pieces, points, {.startWidth = 2, .endWidth = 2, .textureOffset = {0.5f, 0}, .textureScale = {4, 1}});
    ASSERT_EQ(pieces.size(), 2u);
    // With a width of 2 each side lies 1 away from the line. On the inside of the bend at (10, 0)
    // the sides therefore cross at (9, 1). Corners 2 and 3 end a piece, and 1 and 0 begin the
    // next, so they have to be equal or a gap would show.
    EXPECT_NEAR((pieces[0].corners[2] - Vec2{9, 1}).Length(), 0, 0.001f);  // the inner side of the bend
    EXPECT_EQ(pieces[0].corners[2], pieces[1].corners[1]);
    EXPECT_EQ(pieces[0].corners[3], pieces[1].corners[0]);
    EXPECT_NEAR(pieces[0].at[0].x, 0.5f, 0.001f);
    // The texture runs along the whole line, from the offset 0.5 to 0.5 + 4, not from the start
    // again for each piece.
    EXPECT_NEAR(pieces[1].at[2].x, 4.5f, 0.001f);
    for (const std::size_t few : {0u, 1u}) {
        // The vector still holds the pieces from above when this first runs, so MakeLine has to
        // empty it even if there is nothing to draw.
        MakeLine(pieces, std::span(points).first(few), {});
        EXPECT_TRUE(pieces.empty());
    }
    // These are the two equal points: a line without any length gives no pieces.
    MakeLine(pieces, std::span(points).subspan(1, 2), {});
    EXPECT_TRUE(pieces.empty());
}

// Names come in all scripts.
TEST(Text, SignsThatBelongTogetherHaveOnePicture) {
    // The number is that of the glyphs, not of the code points. The woman, the joiner and the
    // rocket make one picture and the face another, so four code points give 2; the four letters
    // of the flags make two pairs.
    struct {
        const char* text;
        std::size_t signs;
    } const cases[] = {
        {"e\u0301a", 2},                                       // an accent of its own
        {"\u0623\u062D\u0645\u062F \u0639\u0644\u064A x", 3},  // two Arabic words run to the left, then a space
        {"\u0E17\u0E35\u0E48", 1},
        {"\U0001F469\u200D\U0001F680\U0001F600", 2},
        {"\u304B\u3099\u304D", 2},
        {"\U0001F1EF\U0001F1F5\U0001F1E9\U0001F1EA", 2},  // flags
    };
    for (const auto& c : cases) {
        TextLayout layout;
        LayOutText(layout, c.text, {.overflow = TextOverflow::Free});
        ASSERT_EQ(layout.glyphs.size(), c.signs) << c.text;
        EXPECT_GT(layout.glyphs[0].advance, 5) << c.text;
        // The code of a glyph can stand for a whole group of characters, so it has to come from
        // the layout, not from the text.
        const GlyphImage& image = GetGlyph(layout.glyphs[0].code, true, 24);
        EXPECT_TRUE(image.region) << c.text;
        EXPECT_LT(image.height, 45) << c.text;
    }
    // Glyph 0 has the marks, glyph 1 is the space, and glyph 2 is the sign to compare with. A mark
    // must not add to the width.
    for (const char* text : {"e\u0301\u0302 e\u0301", "\U0001F44D\U0001F3FD \U0001F44D", "\u304B\u20E3 \u304B"}) {
        TextLayout layout;
        LayOutText(layout, text, {.overflow = TextOverflow::Free});
        EXPECT_EQ(layout.glyphs[0].advance, layout.glyphs[2].advance) << "a mark that the font lacks leaves a box";
    }
    for (const auto& [text, is_picture] : {std::pair{"\u2764\uFE0F", true},
                                           {"\u2764", false},
                                           {"1\uFE0F\u20E3", true},
                                           {"\u3042\uFE0F", false},
                                           {"1\uFE0F", false},
                                           {"\u00A9\uFE0F", false},
                                           {"\u2122\uFE0F", false},
                                           {"\u203C\uFE0F", true}}) {
        TextLayout layout;
        LayOutText(layout, text, {.overflow = TextOverflow::Free});
        EXPECT_EQ(GetGlyph(layout.glyphs[0].code, true, 24).isPicture, is_picture) << text;
    }
    // No font has a sign for U+1FFFF, so it shows as a box. If the card had the same width, it
    // would probably be a box, too.
    TextLayout card;
    LayOutText(card, "\U0001F0A1\U0001FFFF", {.overflow = TextOverflow::Free});
    EXPECT_NE(card.glyphs[0].advance, card.glyphs[1].advance) << "what no emoji font has is in others, and no box";
}
