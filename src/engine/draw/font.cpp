/*
 * Lays out texts and draws their letters. LayOutText turns UTF-8 with colour marks into
 * characters, gives signs that need each other a single code, and places them in lines by advances
 * measured at one fixed size; Balance then places short paragraphs again with better line ends.
 * GetGlyph draws such a code at the window's scale and keeps it until the packed textures change,
 * while WriteTexts puts the words of an SVG into its picture. The fonts are opened on a thread of
 * their own, for which the first measurement waits. Faces and caches have no lock and belong to
 * one thread.
 */
#include "engine/draw/font.h"

#include <SDL2/SDL_ttf.h>
#include <fcntl.h>
#include <fontconfig/fontconfig.h>
#include <hb.h>
#include <sys/mman.h>
#include <unistd.h>

#include <charconv>
#include <filesystem>
#include <future>
#include <span>

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/lettering.h"
#include "engine/draw/marks.h"

namespace zel {

namespace {

// Advances are measured once at this size and scaled, so that a layout is the same in every window.
constexpr int kMeasureSize = 64;

std::string FindFontFile(bool bold) {
    for (const char* folder :
         {"/usr/share/fonts/opentype/noto", "/usr/share/fonts/noto-cjk", "/usr/share/fonts/noto"}) {
        const std::string path = fmt::format("{}/NotoSansCJK-{}.ttc", folder, bold ? "Bold" : "Regular");
        if (std::filesystem::exists(path)) return path;
    }
    std::string any;
    std::error_code failed;
    // The first path by the alphabet is taken, since the order within a folder isn't fixed and the
    // same font should come each time. An error ends the search with what has been found so far.
    for (std::filesystem::recursive_directory_iterator it("/usr/share/fonts", failed), end; it != end && !failed;
         it.increment(failed))
        if (const std::string path = it->path();
            (path.ends_with(".ttf") || path.ends_with(".otf") || path.ends_with(".ttc")) && (any.empty() || path < any))
            any = path;
    LogError("the font Noto Sans CJK is missing (package fonts-noto-cjk); texts {}",
             any.empty() ? "will be empty" : "use " + any);
    return any;
}

// A font's file stays open to the end.
std::span<const std::byte> MapFile(const std::string& path) {
    // The mapping outlives the closed file, and nothing unmaps it, because a font reads from it as
    // long as it is in use. A file that is missing or empty gives an empty span; mmap doesn't take
    // a size of 0.
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return {};
    const off_t size = lseek(file, 0, SEEK_END);
    void* const bytes =
        size > 0 ? mmap(nullptr, static_cast<std::size_t>(size), PROT_READ, MAP_PRIVATE, file, 0) : MAP_FAILED;
    close(file);
    if (bytes == MAP_FAILED) return {};
    return {static_cast<const std::byte*>(bytes), static_cast<std::size_t>(size)};
}

// One font serves all text sizes, and `size` is the one that it is set to now. So Resize has to
// come before anything is measured or drawn.
struct Face {
    TTF_Font* font = nullptr;  // null when there is none at all
    bool isPictures = false;   // in colours and sizes of its own, as emoji are
    int size = kMeasureSize;

    void Open(const std::string& path, int index = 0) {
        // In memory: it is read in thousands of small pieces, all over the file.
        const std::span<const std::byte> file = MapFile(path);
        SDL_RWops* const bytes = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
        // The 1 lets the library free the reader, also when opening fails. The bytes below it stay
        // mapped.
        font = TTF_OpenFontIndexRW(bytes, 1, kMeasureSize, index);
        if (!font) return LogError("{}: {}", path, TTF_GetError());
        TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
    }
    // Fonts of pictures keep the size that they have; their pictures are shrunk after drawing. For
    // the others, the size is set only when it changes.
    void Resize(int wanted) {
        if (font && !isPictures && std::exchange(size, wanted) != wanted) TTF_SetFontSize(font, wanted);
    }
};

// Letters that join, marks on letters and the like are one sign with one picture: its code counts from here.
constexpr char32_t kFirstJoined = 0x110000;
std::vector<std::u32string>& Joined() {
    static auto* joined = new std::vector<std::u32string>;
    return *joined;
}
// The same signs get the same code again. Codes start one above the last of Unicode, 0x10FFFF, so
// they meet no real sign, and they aren't given back, as layouts and caches hold them.
char32_t JoinedCode(const std::u32string& signs) {
    static auto* codes = new std::map<std::u32string, char32_t>;
    const auto [it, fresh] = codes->try_emplace(signs, kFirstJoined + static_cast<char32_t>(Joined().size()));
    if (fresh) Joined().push_back(signs);
    return it->second;
}
std::u32string SignsOf(char32_t code) {
    return code < kFirstJoined ? std::u32string(1, code) : Joined()[code - kFirstJoined];
}

// Another font of the system that has the sign; null when the one nearest to that family lacks it.
Face* FindOther(char32_t sign, bool bold, const char* family) {
    // By file and index, so that a font is opened once, however many signs are taken from it.
    static auto* opened = new std::map<std::pair<std::string, int>, Face>;
    FcPattern* wanted = FcPatternCreate();
    FcCharSet* signs = FcCharSetCreate();
    FcCharSetAddChar(signs, sign);
    FcPatternAddCharSet(wanted, FC_CHARSET, signs);
    FcPatternAddString(wanted, FC_FAMILY, reinterpret_cast<const FcChar8*>(family));
    FcPatternAddInteger(wanted, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
    // Both substitutions have to come before the match: they fill in what the system's settings
    // and defaults say about the pattern.
    FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
    FcDefaultSubstitute(wanted);
    FcResult result;
    FcPattern* found = FcFontMatch(nullptr, wanted, &result);
    Face* face = nullptr;
    FcCharSet* has = nullptr;
    FcChar8* path = nullptr;
    int index = 0;
    FcBool colored = FcFalse;
    // The match is the nearest font, even if it lacks the sign, so its set of signs is asked as
    // well.
    if (found && FcPatternGetCharSet(found, FC_CHARSET, 0, &has) == FcResultMatch && FcCharSetHasChar(has, sign) &&
        FcPatternGetString(found, FC_FILE, 0, &path) == FcResultMatch) {
        FcPatternGetInteger(found, FC_INDEX, 0, &index);
        FcPatternGetBool(found, FC_COLOR, 0, &colored);
        // The upper half of the index can name a variation of the font; the lower half is the
        // place in the file. The key copies the path, which belongs to `found` and goes with it.
        const auto [it, fresh] = opened->try_emplace({reinterpret_cast<const char*>(path), index & 0xFFFF});
        face = &it->second;
        if (fresh) {
            face->Open(it->first.first, it->first.second);
            face->isPictures = colored;
        }
    }
    if (found) FcPatternDestroy(found);
    FcCharSetDestroy(signs);
    FcPatternDestroy(wanted);
    // A font that couldn't be opened stays in the map, so it isn't tried again for the next sign.
    return face && face->font ? face : nullptr;
}

// The game's own font, and the list of the others. Its first sign takes as long as a hundred later ones.
std::array<Face, 2>* OpenFonts() {
    // Comes back even when nothing could be opened. The faces then have no font, which FaceFor and
    // its callers allow for.
    auto* faces = new std::array<Face, 2>;
    if (TTF_Init() != 0) return LogError("no texts: {}", TTF_GetError()), faces;
    for (const bool weight : {false, true}) {
        if (const std::string path = FindFontFile(weight); !path.empty()) (*faces)[weight].Open(path);
        if (TTF_Font* const font = (*faces)[weight].font)
            SDL_FreeSurface(TTF_RenderGlyph32_Blended(font, U'あ', {255, 255, 255, 255}));
    }
    // Reads the system's list of fonts here, on this thread, or the first FindOther would have to
    // wait for it.
    FcInit();
    return faces;
}
std::shared_future<std::array<Face, 2>*> Fonts() {
    // A program that ends at once waits for them, too.
    static const std::shared_future<std::array<Face, 2>*> fonts = std::async(std::launch::async, OpenFonts).share();
    return fonts;
}

// The game's own font where it has the sign, unless that is asked for as a picture. Of letters, emoji fonts have only
// dark ones, but for those on keys.
Face& FaceFor(char32_t code, bool bold) {
    // Waits here if the fonts are still being opened.
    static auto* own = Fonts().get();
    // Four maps: plain, bold, plain as a picture, bold as a picture. The key is the first sign
    // alone, so joined signs that begin alike share a font.
    static auto* others = new std::unordered_map<char32_t, Face*>[4];
    Face& face = (*own)[bold];
    const std::u32string signs = SignsOf(code);
    const char32_t sign = signs[0];
    // U+20E3 is the frame of a key: "1" with it is a picture. U+FE0F asks for the coloured form,
    // which a letter such as © doesn't get here.
    const bool is_letter = (sign < 0x2000 || sign == U'™') && signs.find(0x20E3) == signs.npos;
    const bool as_picture = !is_letter && signs.find(0xFE0F) != signs.npos;
    const bool is_own = face.font && TTF_GlyphIsProvided32(face.font, sign);
    if (!face.font || sign <= U' ' || (is_own && !as_picture)) return face;
    const auto [it, fresh] = others[bold + 2 * as_picture].try_emplace(sign, nullptr);
    Face*& other = it->second;
    constexpr char32_t kFirstEmoji = 0x1F000;  // others have pictures of some, but none in colours
    // Emoji fonts are asked first where a picture is wanted. If what they give has no colours, the
    // game's own font is preferred when it has the sign; then any other font. A null is kept as
    // well, so a sign that no font has is searched for once.
    if (fresh && (as_picture || sign >= kFirstEmoji)) other = FindOther(sign, bold, "emoji");
    if (fresh && is_own && !(other && other->isPictures)) other = &face;
    if (fresh && !other) other = FindOther(sign, bold, "sans-serif");
    return other ? *other : face;
}

// Belongs to the sign before it.
bool IsMark(char32_t c) {
    if (c < 0x300) return false;
    // The joiner and the skin tones aren't marks by their category, though they belong to the sign
    // before them.
    if (c == 0x200D || (c >= 0x1F3FB && c <= 0x1F3FF)) return true;
    const hb_unicode_general_category_t kind = hb_unicode_general_category(hb_unicode_funcs_get_default(), c);
    return kind == HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK || kind == HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK ||
           kind == HB_UNICODE_GENERAL_CATEGORY_ENCLOSING_MARK;
}

// As the font can draw it: marks that it lacks would be empty boxes.
std::u32string Drawable(TTF_Font* font, const std::u32string& signs) {
    hb_unicode_funcs_t* const unicode = hb_unicode_funcs_get_default();
    std::u32string drawn(1, signs[0]);
    for (const char32_t sign : signs.substr(1)) {
        const bool chooses = (sign >= 0xFE00 && sign < 0xFE10) || sign >= 0xE0100;  // another shape of the letter
        // か with the mark U+3099 becomes the single sign が if the font has that. Otherwise the
        // mark stays if the font has it, and is left out if not.
        hb_codepoint_t whole = 0;
        if (chooses || sign == 0x200D || !IsMark(sign))
            drawn += sign;
        else if (hb_unicode_compose(unicode, drawn.back(), sign, &whole) && TTF_GlyphIsProvided32(font, whole))
            drawn.back() = whole;
        else if (TTF_GlyphIsProvided32(font, sign))
            drawn += sign;
    }
    return drawn;
}

// The text for the font, which now knows which way it runs.
std::string Prepare(TTF_Font* font, char32_t code) {
    std::string text;
    for (const char32_t sign : Drawable(font, SignsOf(code))) AppendCharacter(text, sign);
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), SignsOf(code)[0]);
    // Four letters and the zero at the end, which hb_tag_to_string doesn't write.
    char tag[5] = {};
    hb_tag_to_string(hb_script_to_iso15924_tag(script), tag);
    // Script and direction stay set in the shared font until the next call, so each joined text
    // has to be prepared right before it is measured or drawn.
    TTF_SetFontScriptName(font, tag);
    TTF_SetFontDirection(
        font, hb_script_get_horizontal_direction(script) == HB_DIRECTION_RTL ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
    return text;
}

// Pictures are this much higher than the text's size.
constexpr float kPictureHeight = 1.15f;

// In parts of the text's size, so 0.5 is 10 units at size 20. Kept for each code to the end.
float Advance(char32_t code, bool bold) {
    static auto* known = new std::unordered_map<char32_t, float>[2];
    const auto [it, fresh] = known[bold].try_emplace(code, 0.f);
    if (fresh) {
        // These stay when there is no font: a sign then counts as wide as it is high.
        int advance = kMeasureSize, height = kMeasureSize;
        Face& face = FaceFor(code, bold);
        face.Resize(kMeasureSize);
        if (face.font && (code >= kFirstJoined || face.isPictures))
            TTF_SizeUTF8(face.font, Prepare(face.font, code).c_str(), &advance, &height);
        else if (face.font)
            TTF_GlyphMetrics32(face.font, code, nullptr, nullptr, nullptr, nullptr, &advance);
        // The fonts of pictures have sizes of their own, so the height is what counts: a square
        // picture gets 1.15, whatever size it was drawn in.
        const float unit = face.isPictures ? static_cast<float>(std::max(height, 1)) / kPictureHeight : kMeasureSize;
        it->second = static_cast<float>(advance) / unit;
    }
    return it->second;
}

// Each pixel is the mean of those that it covers.
Pixels Shrunk(const Pixels& picture, int height) {
    const int width = std::max(picture.width * height / picture.height, 1);
    Pixels small(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            std::uint32_t sum[4] = {}, count = 0;
            // Ten rows shrunk to four take the rows 0-1, 2-4, 5-6 and 7-9. The lower bound keeps
            // at least one pixel in each, so `count` isn't 0.
            const int bottom = std::max((y + 1) * picture.height / height, y * picture.height / height + 1),
                      right = std::max((x + 1) * picture.width / width, x * picture.width / width + 1);
            for (int from = y * picture.height / height; from < bottom; ++from)
                for (int at = x * picture.width / width; at < right; ++at, ++count) {
                    const std::uint32_t pixel = picture.Row(from)[at], alpha = pixel >> 24;
                    // Colours count by their alpha. One full red pixel and one clear black one
                    // give red at half alpha, not a dark red, so rims stay clean.
                    for (int i = 0; i < 3; ++i) sum[i] += (pixel >> (8 * i) & 255) * alpha;
                    sum[3] += alpha;
                }
            std::uint32_t& out = small.Row(y)[x];
            // Nothing but clear pixels: the sum would be a divisor of 0 below.
            if (sum[3] == 0) continue;
            for (int i = 0; i < 3; ++i) out |= sum[i] / sum[3] << (8 * i);
            out |= sum[3] / count << 24;
        }
    return small;
}

// Part of a word that stays on one line when it can.
bool IsWordPart(char32_t c) { return c > ' ' && c < 0x2000 && c != U'-' && c != U'/'; }
// The dot ・ lies within this range but parts words, so a line may end behind it.
bool IsKatakana(char32_t c) { return c >= U'ァ' && c <= U'ー' && c != U'・'; }
// Never at the start of a line.
bool IsClosing(char32_t c) {
    static constexpr std::u32string_view kClosing =
        U"、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝〕〉》」』】ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ!),.:;?]}"
        U"…％%";
    return kClosing.find(c) != kClosing.npos;
}
bool IsHiragana(char32_t c) { return c >= U'ぁ' && c <= U'ゟ'; }
// A word with what hangs on it, "武具を|装備", or at least a word, "ターン|以内".
bool EndsPhrase(char32_t before, char32_t after) {
    // を ends a phrase even before hiragana; other hiragana does so only when something else
    // follows.
    return ((IsHiragana(before) || before == U'」') && !IsHiragana(after)) || before == U'を' || before == U' ';
}
// ターンの stays whole, since hiragana behind a word belongs to it.
bool EndsWord(char32_t before, char32_t after) { return IsKatakana(before) && !IsHiragana(after); }
bool IsPause(char32_t c) { return std::u32string_view(U"、。，．！？…").find(c) != std::u32string_view::npos; }
bool EndsSentence(char32_t before, char32_t) { return before == U'。' || before == U'！' || before == U'？'; }
// Never at the end of one.
bool IsOpening(char32_t c) {
    static constexpr std::u32string_view kOpening = U"（［｛〔〈《「『【([{";
    return kOpening.find(c) != kOpening.npos;
}

constexpr float kLineHeight = 1.25f, kAscent = 0.95f;

// The code may be one of JoinedCode. `source` is where its first sign begins in the text, in
// bytes, and `colored` tells that a mark has set the colour.
struct Character {
    char32_t code;
    Color color;
    bool colored;
    int source;
};

// "[FF0000]", "[ff000080]" or "[-]" at the front.
bool TakeMarkup(std::string_view& text, std::vector<Color>& colors) {
    if (text.starts_with("[-]")) {
        // The first colour stays, so there is one to go back to even after too many "[-]".
        if (colors.size() > 1) colors.pop_back();
        text.remove_prefix(3);
        return true;
    }
    const std::size_t end = text.find(']');
    // Six digits or eight between the brackets; the test of the end below refuses letters that
    // aren't digits, so "[abcxyz]" stays text.
    if (end != 7 && end != 9) return false;
    std::uint32_t value = 0;
    if (std::from_chars(text.data() + 1, text.data() + end, value, 16).ptr != text.data() + end) return false;
    // "[ff000080]" is split into ff0000 and 80, an alpha of 128 / 255, about a half.
    Color color = Color::Hex(end == 9 ? value >> 8 : value);
    if (end == 9) color.a = static_cast<float>(value & 255) / 255;
    colors.push_back(color);
    text.remove_prefix(end + 1);
    return true;
}

// The scripts from Hebrew on that run from right to left and, in the higher ranges, the ready-made
// shapes of their letters.
bool RunsLeft(char32_t c) {
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFF00);
}
// Letters whose shape depends on their neighbours.
bool Joins(char32_t c) { return (c >= 0x590 && c < 0x10A0) || (c >= 0x1780 && c < 0x1B00) || RunsLeft(c); }
// Two of them are a flag.
bool IsFlagLetter(char32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; }

// Works in place: `out` doesn't overtake `i`, as each new character uses up at least one old one.
void JoinCharacters(std::vector<Character>& all) {
    const auto may_join = [](const Character& c) { return Joins(c.code) || IsMark(c.code) || IsFlagLetter(c.code); };
    if (std::ranges::none_of(all, may_join)) return;
    std::size_t out = 0;
    for (std::size_t i = 0; i < all.size(); ++out) {
        Character character = all[i];
        std::u32string signs(1, all[i++].code);
        // A joined sign has one picture and so one colour; where the colour changes, the run ends.
        while (i < all.size() && signs.back() > U' ' && all[i].color == character.color) {
            const char32_t before = signs.back(), next = all[i].code;
            // Words that run to the left are joined across their spaces, or they would be placed
            // from left to right and read in the wrong order.
            const bool words = next == U' ' && RunsLeft(before) && i + 1 < all.size() && RunsLeft(all[i + 1].code);
            // Just the first two letters make a pair, so four in a row become two flags.
            const bool flag = signs.size() == 1 && IsFlagLetter(before) && IsFlagLetter(next);
            if (!(IsMark(next) || before == 0x200D || (Joins(before) && Joins(next)) || words || flag)) break;
            signs += next;
            ++i;
            // The letter behind the space is taken along, because the loop would stop at a space.
            if (words) signs += all[i++].code;
        }
        if (signs.size() > 1) character.code = JoinedCode(signs);
        all[out] = character;
    }
    all.resize(out);
}

void ReadCharacters(std::vector<Character>& out, std::string_view text, bool markup) {
    out.clear();
    std::vector<Color> colors{{}};
    const char* start = text.data();
    while (!text.empty()) {
        if (markup && text.front() == '[' && TakeMarkup(text, colors)) continue;
        const int source = static_cast<int>(text.data() - start);
        // `source` is read before TakeCharacter moves the text on. A bracket that begins no mark
        // gets here as a plain character.
        out.push_back({TakeCharacter(text), colors.back(), colors.size() > 1, source});
    }
    JoinCharacters(out);
}

// How a paragraph's lines end: as late as they can, at most so wide, or better behind a comma or a full stop that is
// near, or else behind a phrase; or only behind full stops.
struct LineEnds {
    float widest = 1e9f;
    enum { Anywhere, AtPhrases, AtPauses, AtFullStops } best = Anywhere;
};

// Places the characters for one text size; false when they need more than the style's height. `torn` counts lines that
// find neither a pause nor a phrase to end at.
bool Place(TextLayout& out, std::span<const Character> characters, const TextStyle& style, float size,
           std::span<const LineEnds> paragraphs = {}, int* torn = nullptr) {
    out.glyphs.clear();
    out.size = size;
    out.width = 0;
    const float room_for_lines =
        style.width > 0 && style.overflow != TextOverflow::Free ? static_cast<float>(style.width) : 1e9f;
    LineEnds ends;
    float limit = room_for_lines;
    // Paragraphs without an entry of their own keep the ends of the one before, or the defaults.
    const auto begin = [&](std::size_t paragraph) {
        if (paragraph < paragraphs.size()) ends = paragraphs[paragraph];
        limit = std::min(room_for_lines, ends.widest);
    };
    std::size_t paragraph = 0;
    begin(paragraph);
    const float line = size * kLineHeight + static_cast<float>(style.spacingY);
    std::size_t lineStart = 0;
    // `y` is the base line. At size 20 the first lies at 19 + 0.5, as half of what the line height
    // has above 1.2 goes on top.
    float x = 0, y = size * kAscent + size * (kLineHeight - 1.2f) / 2;
    out.lines = 1;
    std::vector<std::pair<std::size_t, float>> lines;  // first glyph of the next line, width
    // Spaces at the end of a line don't count for its width, or centred lines would stand too far
    // left.
    const auto close = [&](std::size_t next) {
        float width = 0;
        for (std::size_t i = lineStart; i < next; ++i)
            if (out.glyphs[i].code != U' ') width = out.glyphs[i].at.x + out.glyphs[i].advance;
        lines.emplace_back(next, width);
        out.width = std::max(out.width, width);
        lineStart = next;
    };
    for (const Character& c : characters) {
        if (c.code == U'\n') {
            close(out.glyphs.size());
            x = 0;
            y += line;
            ++out.lines;
            begin(++paragraph);
            continue;
        }
        const float advance = Advance(c.code, style.bold) * size + static_cast<float>(style.spacingX);
        // A space may hang over the edge, so that no line begins with one. A line has at least one
        // sign, even one wider than the limit, or this would go on forever.
        if (x + advance > limit + 0.01f && out.glyphs.size() > lineStart && c.code != U' ') {
            // Back to where the line may break: not inside a word, not before a closing sign, not behind an opening
            // one.
            std::size_t next = out.glyphs.size();
            // Tells whether a line may end between the glyph before `at` and the next; behind the
            // last one placed, the next is `c`.
            const auto mayBreak = [&](std::size_t at) {
                const char32_t before = out.glyphs[at - 1].code,
                               after = at < out.glyphs.size() ? out.glyphs[at].code : c.code;
                return !(IsWordPart(before) && IsWordPart(after)) && !(IsKatakana(before) && IsKatakana(after)) &&
                       !IsClosing(after) && !IsOpening(before);
            };
            while (next > lineStart && !mayBreak(next)) --next;
            // A word longer than the line has no such place and is cut at the edge.
            if (next == lineStart) next = out.glyphs.size();
            // Goes back from the break found so far to a better one, and moves `next` only if
            // there is one. Places in the left 45 percent aren't considered, since the line would
            // be too short: with a limit of 200, the search ends at 90.
            const auto goBack = [&](const auto& isBetter) {
                for (std::size_t at = next; at > lineStart && out.glyphs[at - 1].at.x > limit * 0.45f; --at)
                    if (isBetter(out.glyphs[at - 1].code, at < out.glyphs.size() ? out.glyphs[at].code : c.code) &&
                        mayBreak(at))
                        return next = at, true;
                return false;
            };
            const auto is_pause = [](char32_t before, char32_t) { return IsPause(before); };
            // The calls have an effect: the first that succeeds sets the break. Pauses fall back
            // on phrases and those on words; full stops fall back on nothing, and the line counts
            // as torn.
            const bool is_whole =
                ends.best == LineEnds::Anywhere || (ends.best == LineEnds::AtPauses && goBack(is_pause)) ||
                (ends.best == LineEnds::AtFullStops ? goBack(EndsSentence) : goBack(EndsPhrase) || goBack(EndsWord));
            if (torn && !is_whole) ++*torn;
            close(next);
            // What lies behind the break moves to the new line. With glyphs at 0, 20, 40 and 60
            // and x at 80, a break before the last puts it at 0 and x at 20.
            const float back = next < out.glyphs.size() ? out.glyphs[next].at.x : x;
            y += line;
            ++out.lines;
            for (std::size_t i = next; i < out.glyphs.size(); ++i) out.glyphs[i].at = {out.glyphs[i].at.x - back, y};
            x -= back;
        }
        out.glyphs.push_back({c.code, {x, y}, advance, c.color, c.colored, c.source});
        x += advance;
    }
    close(out.glyphs.size());
    out.height = static_cast<float>(out.lines) * line;
    const float room =
        style.overflow == TextOverflow::Free || style.width == 0 ? out.width : static_cast<float>(style.width);
    std::size_t i = 0;
    for (const auto& [next, width] : lines) {
        // In a room of 200, a line of 150 moves by 25 when centred and by 50 at the right. Without
        // a fixed width, the widest line is the room.
        const float shift =
            style.align == TextAlign::Left ? 0 : (room - width) * (style.align == TextAlign::Center ? 0.5f : 1);
        for (; i < next; ++i) out.glyphs[i].at.x += shift;
    }
    // Half a unit is allowed for rounding. The width can be too large where a single sign is wider
    // than the room.
    return (style.height <= 0 || out.height <= static_cast<float>(style.height) + 0.5f) &&
           (style.maxLines <= 0 || out.lines <= style.maxLines) && out.width <= room_for_lines + 0.5f;
}

}  // namespace

// Short paragraphs look better with lines of about the same length than with one letter alone in the last: each keeps
// its number of lines, broken at pauses where that works out. What players write themselves stays as it is. Tells how
// many lines end within a phrase all the same. A paragraph that has such may take one more line, as long as all fit.
static int Balance(TextLayout& out, const std::vector<Character>& characters, const TextStyle& style, float size,
                   bool may_add = false) {
    constexpr int kShort = 4;
    if (!style.markup || out.lines < 2 || style.width <= 0 || style.overflow == TextOverflow::Free) return 0;
    const auto all = static_cast<float>(style.width);
    std::vector<LineEnds> paragraphs;
    TextLayout part;
    int all_torn = 0;
    // The end itself is let in, so that an empty last paragraph gets an entry: Place counts one
    // more at each line feed.
    for (auto from = characters.begin(); from <= characters.end();) {
        const auto to = std::ranges::find(from, characters.end(), U'\n', &Character::code);
        const std::span<const Character> own(from, to);
        int torn = 0;
        // Places this paragraph alone and leaves the count of torn lines in `torn`. Full stops are
        // accepted only if they work for each line.
        const auto fits = [&](const LineEnds& ends, int lines) {
            torn = 0;
            Place(part, own, style, size, {&ends, 1}, &torn);
            return part.lines <= lines && part.width <= ends.widest + 0.5f &&
                   (torn == 0 || ends.best != LineEnds::AtFullStops);
        };
        LineEnds& ends = paragraphs.emplace_back();
        // A trial at full width, of which only the measures are used: the widest line and the
        // fewest lines possible.
        fits({all}, 1);
        const float widest = part.width;
        const int least = part.lines;
        // 0 skips the search for a single line and for more than four. Otherwise it begins above
        // what the breaks could count, as three lines have two, so the first better way that fits
        // is taken.
        int fewest = least > 1 && least <= kShort ? least : 0;
        for (int lines = least; lines <= least + may_add && fewest > 0; ++lines) {
            // Halves the range six times to find the narrowest width that needs no more lines.
            // `wide` fits at each step; between 100 and 200 it ends within about 1.6 of the bound.
            float narrow = widest / 2, wide = all;
            for (int step = 0; step < 6; ++step) {
                const float middle = (narrow + wide) / 2;
                (fits({middle}, lines) ? wide : narrow) = middle;
            }
            // Pauses and phrases may ask for a little more room, and a full stop for half as much again: the last comma
            // before the edge would leave a word alone.
            const float more = std::min(wide * 1.25f, all);
            if (lines == least) ends = {wide};
            // In order of preference: a later one has to tear fewer lines to win. Once nothing is
            // torn, the outer loop ends, too.
            for (const LineEnds& better : {LineEnds{more, LineEnds::AtPauses},
                                           {std::min(wide * 1.5f, all), LineEnds::AtFullStops},
                                           {all, LineEnds::AtPauses},
                                           {more, LineEnds::AtPhrases},
                                           {all, LineEnds::AtPhrases}})
                if (fits(better, lines) && torn < fewest) {
                    ends = better;
                    fewest = torn;
                }
        }
        all_torn += fewest;
        if (to == characters.end()) break;
        from = to + 1;
    }
    // The trials went into `part`; this places the whole text with the ends that were chosen.
    const bool fits_all = Place(out, characters, style, size, paragraphs);
    return fits_all || !may_add ? all_torn : out.lines;  // what is too high is as good as torn everywhere
}

std::string WithoutMarks(std::string_view text) {
    std::string plain;
    std::vector<Color> colors{{}};
    for (std::string_view rest = text; !rest.empty();) {
        if (rest.front() == '[' && TakeMarkup(rest, colors)) continue;
        plain += rest.front();
        rest.remove_prefix(1);
    }
    // "[f[-]f0000]" becomes "[ff0000]", which is a mark itself. Each round is shorter than the
    // last, and the first that takes nothing away is the end.
    return plain.size() == text.size() ? plain : WithoutMarks(plain);  // two halves may have met
}

// Starts the opening and doesn't wait. The static future keeps the work, so nothing is held up
// when this copy goes.
void PrepareFonts() { Fonts(); }

void LayOutText(TextLayout& out, std::string_view text, const TextStyle& style) {
    // Kept between calls for its memory, so this must not run on two threads or within itself.
    static std::vector<Character> characters;
    ReadCharacters(characters, text, style.markup);
    if (!characters.empty() && characters.back().code == U'\n') characters.pop_back();  // nothing stands in that line
    float size = static_cast<float>(style.size);
    // Each step is 7 percent smaller, 20, 18.6, 17.3 and so on. At 8 it stops, and the text stays
    // as it is even if it doesn't fit.
    if (style.overflow == TextOverflow::Shrink) {
        while (!Place(out, characters, style, size) && size > 8) size = std::max(size * 0.93f, 8.f);
        int torn = Balance(out, characters, style, size);
        // Whole words are worth letters that are a little smaller, or else one more line.
        TextLayout other;
        float smaller = size;
        // Steps 1 to 3 go down to 0.86 of the size. Step 4 starts again at the full size with one
        // more line allowed, and 5 to 7 shrink that. A layout is taken only if it tears fewer
        // lines.
        for (int step = 1; step < 8 && torn > 0; ++step) {
            const bool may_add = step >= 4;
            smaller = step == 4 ? size : smaller * 0.95f;
            Place(other, characters, style, smaller);
            if (const int left = Balance(other, characters, style, smaller, may_add); left < torn) {
                out = other;
                torn = left;
            }
        }
        return;
    }
    Place(out, characters, style, size);
    Balance(out, characters, style, size);
    // Lines whose base lies below the height go as a whole, while `lines` and `height` still count
    // them.
    if (style.overflow == TextOverflow::Clamp && style.height > 0)
        std::erase_if(out.glyphs, [&](const auto& glyph) { return glyph.at.y > static_cast<float>(style.height); });
}

// An empty image when there is nothing to draw. The reference holds until the textures are packed
// anew, as the map is cleared then.
const GlyphImage& GetGlyph(char32_t code, bool bold, float size, float outline) {
    static auto* known = new std::unordered_map<std::uint64_t, GlyphImage>;
    static int version = 0;
    if (std::exchange(version, PackedVersion()) != PackedVersion()) known->clear();
    const int pixels = std::clamp(static_cast<int>(std::lround(size * PixelScale())), 6, 400);
    const int border = outline > 0 ? std::max(static_cast<int>(std::lround(outline * PixelScale())), 1) : 0;
    // The border has seven bits, up to 127 pixels, before it would run into the size; `bold` has
    // the lowest.
    const std::uint64_t key = static_cast<std::uint64_t>(code) << 32 | static_cast<std::uint64_t>(pixels) << 8 |
                              static_cast<std::uint64_t>(border) << 1 | bold;
    const auto [it, fresh] = known->try_emplace(key, GlyphImage{});
    GlyphImage& glyph = it->second;
    // Blanks keep their empty image, and so does a sign that failed before: it isn't tried again
    // in this version.
    if (!fresh || code <= U' ' || code == U'　') return glyph;
    Face& face = FaceFor(code, bold);
    TTF_Font* const font = face.font;
    if (!font || (face.isPictures && border > 0)) return glyph;
    face.Resize(pixels);
    int left = 0;
    const int ascent = TTF_FontAscent(font);
    const bool joined = code >= kFirstJoined || face.isPictures;
    // Measured before the outline is set, as that would change the numbers.
    if (!joined) TTF_GlyphMetrics32(font, code, &left, nullptr, nullptr, nullptr, nullptr);
    TTF_SetFontOutline(font, border);
    SDL_Surface* surface = joined ? TTF_RenderUTF8_Blended(font, Prepare(font, code).c_str(), {255, 255, 255, 255})
                                  : TTF_RenderGlyph32_Blended(font, code, {255, 255, 255, 255});
    // The font is shared, and an outline left on would make the next letters and advances wider.
    TTF_SetFontOutline(font, 0);
    if (!surface) return glyph;
    // The picture spans the whole line; only the part with ink is kept.
    Pixels ink(surface->w, surface->h);
    // Row by row, because a row of the surface may be longer in memory than its pixels.
    for (int y = 0; y < surface->h; ++y)
        std::memcpy(ink.Row(y), static_cast<char*>(surface->pixels) + y * surface->pitch,
                    static_cast<std::size_t>(surface->w) * 4);
    SDL_FreeSurface(surface);
    if (face.isPictures) {
        const float height = size * kPictureHeight;
        // Not made larger than it was drawn; a big text stretches the picture when it is shown.
        const Pixels picture = Shrunk(ink, std::clamp(static_cast<int>(height * PixelScale()), 1, ink.height));
        const float width = height * static_cast<float>(ink.width) / static_cast<float>(ink.height);
        return glyph = {PackRegion(picture), 0, -size * 0.95f, width, height, true};
    }
    // Empty rows above and below are cut off, while the width stays. If no row has ink, `last`
    // stays -1 and the image stays empty.
    int first = ink.height, last = -1;
    for (int y = 0; y < ink.height; ++y)
        if (std::any_of(ink.Row(y), ink.Row(y) + ink.width, [](std::uint32_t p) { return p >> 24; })) {
            first = std::min(first, y);
            last = y;
        }
    if (last < 0) return glyph;
    Pixels part(ink.width, last - first + 1);
    std::copy_n(ink.Row(first), part.argb.size(), part.argb.data());
    // The shape is in the alpha alone. Clear pixels are white as well, so smoothing at the edges
    // brings in nothing dark.
    for (std::uint32_t& pixel : part.argb) pixel |= 0x00FFFFFF;
    // From the pixels really used, after rounding and bounds, back to units. With 30 pixels above
    // the base, ink from row 8 on and a scale of 1.5, the top lies at -22 / 1.5, or -14.7.
    const float scale = static_cast<float>(pixels) / size;
    glyph = {PackRegion(part), static_cast<float>(std::min(left, 0) - border) / scale,
             static_cast<float>(first - ascent - border) / scale, static_cast<float>(part.width) / scale,
             static_cast<float>(part.height) / scale};
    return glyph;
}

void WriteTexts(Pixels& picture, std::string_view drawing, float scale) {
    if (picture.argb.empty()) return;
    // Uses the picture's own memory, so the words land in it directly, and freeing the surface
    // leaves the pixels alone.
    SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(picture.argb.data(), picture.width, picture.height,
                                                                    32, picture.width * 4, SDL_PIXELFORMAT_ARGB8888);
    // Plain text is taken, up to the next tag. Each round moves `drawing` on, so the loop ends.
    for (std::size_t at; (at = drawing.find("<text ")) != drawing.npos;) {
        drawing.remove_prefix(at);
        const std::string_view tag = TakeUntil(drawing, '>'), text = TakeUntil(drawing, '<');
        // The name is given with its space, equals sign and quote, as in Attribute. What is
        // missing comes back empty, and `number` makes 0 of it.
        const auto value = [tag](std::string_view name) {
            const std::size_t begin = tag.find(name);
            std::string_view rest = begin == tag.npos ? "" : tag.substr(begin + name.size());
            return TakeUntil(rest, '"');
        };
        const auto number = [&](std::string_view name) {
            return static_cast<float>(ParseNumber(value(name)).value_or(0)) * scale;
        };
        Face& face = FaceFor(U'あ', true);
        if (!face.font || text.empty()) continue;
        // Called for what it sets: an earlier text may have left another script or direction in
        // this font.
        Prepare(face.font, U'あ');
        face.Resize(std::clamp(static_cast<int>(std::lround(number(" font-size=\""))), 6, 400));
        // Black, if the text names no colour with "#".
        std::uint32_t color = 0;
        const std::string_view fill = value(" fill=\"#");
        std::from_chars(fill.data(), fill.data() + fill.size(), color, 16);
        SDL_Surface* const words = TTF_RenderUTF8_Blended(
            face.font, std::string(text).c_str(),
            {static_cast<Uint8>(color >> 16), static_cast<Uint8>(color >> 8), static_cast<Uint8>(color), 255});
        if (!words) continue;
        const std::string_view anchor = value(" text-anchor=\"");
        // For words 100 wide, "middle" starts them 50 before x and "end" 100 before it.
        const int left = anchor == "middle" ? words->w / 2 : anchor == "end" ? words->w : 0;
        // In an SVG, y is the base line, whereas a surface is placed by its top, which is higher
        // by the ascent.
        SDL_Rect place{static_cast<int>(number(" x=\"")) - left,
                       static_cast<int>(number(" y=\"")) - TTF_FontAscent(face.font), words->w, words->h};
        SDL_BlitSurface(words, nullptr, surface, &place);
        SDL_FreeSurface(words);
    }
    SDL_FreeSurface(surface);
}

}  // namespace zel
