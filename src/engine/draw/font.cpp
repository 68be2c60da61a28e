#include "engine/draw/font.h"

#include <SDL2/SDL_ttf.h>

#include <charconv>
#include <filesystem>

#include "engine/base/log.h"
#include "engine/base/text.h"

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
    for (std::filesystem::recursive_directory_iterator it("/usr/share/fonts", failed), end; it != end && !failed;
         it.increment(failed))
        if (const std::string path = it->path();
            (path.ends_with(".ttf") || path.ends_with(".otf") || path.ends_with(".ttc")) && (any.empty() || path < any))
            any = path;
    LogError("the font Noto Sans CJK is missing (package fonts-noto-cjk); texts {}",
             any.empty() ? "will be empty" : "use " + any);
    return any;
}

// Null when there is no font at all.
TTF_Font* Font(bool bold, int size) {
    struct Face {
        TTF_Font* font = nullptr;
        int size = 0;
    };
    static auto* faces = [] {
        auto* opened = new std::array<Face, 2>;
        if (TTF_Init() != 0) return LogError("no texts: {}", TTF_GetError()), opened;
        for (const bool weight : {false, true}) {
            const std::string path = FindFontFile(weight);
            if (path.empty()) continue;
            TTF_Font* font = (*opened)[weight].font = TTF_OpenFont(path.c_str(), kMeasureSize);
            if (!font) LogError("{}: {}", path, TTF_GetError());
            if (font) TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
        }
        return opened;
    }();
    Face& face = (*faces)[bold];
    if (face.font && std::exchange(face.size, size) != size) TTF_SetFontSize(face.font, size);
    return face.font;
}

float Advance(char32_t code, bool bold) {
    static auto* known = new std::unordered_map<char32_t, float>[2];
    const auto [it, fresh] = known[bold].try_emplace(code, 0.f);
    if (fresh) {
        int advance = kMeasureSize;
        if (TTF_Font* font = Font(bold, kMeasureSize))
            TTF_GlyphMetrics32(font, code, nullptr, nullptr, nullptr, nullptr, &advance);
        it->second = static_cast<float>(advance) / kMeasureSize;
    }
    return it->second;
}

// Part of a word that stays on one line when it can.
bool IsWordPart(char32_t c) { return c > ' ' && c < 0x2000 && c != U'-' && c != U'/'; }
// Never at the start of a line.
bool IsClosing(char32_t c) {
    static constexpr std::u32string_view kClosing =
        U"、。，．・：；？！゛゜ヽヾゝゞ々ー）］｝〕〉》」』】ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ!),.:;?]}"
        U"…％%";
    return kClosing.find(c) != kClosing.npos;
}
// Never at the end of one.
bool IsOpening(char32_t c) {
    static constexpr std::u32string_view kOpening = U"（［｛〔〈《「『【([{";
    return kOpening.find(c) != kOpening.npos;
}

constexpr float kLineHeight = 1.25f, kAscent = 0.95f;

struct Character {
    char32_t code;
    Color color;
    bool colored;
    int source;
};

// "[FF0000]", "[ff000080]" or "[-]" at the front.
bool TakeMarkup(std::string_view& text, std::vector<Color>& colors) {
    if (text.starts_with("[-]")) {
        if (colors.size() > 1) colors.pop_back();
        text.remove_prefix(3);
        return true;
    }
    const std::size_t end = text.find(']');
    if (end != 7 && end != 9) return false;
    std::uint32_t value = 0;
    if (std::from_chars(text.data() + 1, text.data() + end, value, 16).ptr != text.data() + end) return false;
    Color color = Color::Hex(end == 9 ? value >> 8 : value);
    if (end == 9) color.a = static_cast<float>(value & 255) / 255;
    colors.push_back(color);
    text.remove_prefix(end + 1);
    return true;
}

void ReadCharacters(std::vector<Character>& out, std::string_view text, bool markup) {
    out.clear();
    std::vector<Color> colors{{}};
    const char* start = text.data();
    while (!text.empty()) {
        if (markup && text.front() == '[' && TakeMarkup(text, colors)) continue;
        const int source = static_cast<int>(text.data() - start);
        out.push_back({TakeCharacter(text), colors.back(), colors.size() > 1, source});
    }
}

// Places the characters for one text size; false when they need more than the style's height.
bool Place(TextLayout& out, const std::vector<Character>& characters, const TextStyle& style, float size) {
    out.glyphs.clear();
    out.size = size;
    out.width = 0;
    const float limit =
        style.width > 0 && style.overflow != TextOverflow::Free ? static_cast<float>(style.width) : 1e9f;
    const float line = size * kLineHeight + static_cast<float>(style.spacingY);
    std::size_t lineStart = 0;
    float x = 0, y = size * kAscent + size * (kLineHeight - 1.2f) / 2;
    out.lines = 1;
    std::vector<std::pair<std::size_t, float>> lines;  // first glyph of the next line, width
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
            continue;
        }
        const float advance = Advance(c.code, style.bold) * size + static_cast<float>(style.spacingX);
        if (x + advance > limit + 0.01f && out.glyphs.size() > lineStart && c.code != U' ') {
            // Back to where the line may break: not inside a word, not before a closing sign, not behind an opening
            // one.
            std::size_t next = out.glyphs.size();
            const auto mayBreak = [&](std::size_t at) {
                const char32_t before = out.glyphs[at - 1].code,
                               after = at < out.glyphs.size() ? out.glyphs[at].code : c.code;
                return !(IsWordPart(before) && IsWordPart(after)) && !IsClosing(after) && !IsOpening(before);
            };
            while (next > lineStart && !mayBreak(next)) --next;
            if (next == lineStart) next = out.glyphs.size();
            close(next);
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
        const float shift =
            style.align == TextAlign::Left ? 0 : (room - width) * (style.align == TextAlign::Center ? 0.5f : 1);
        for (; i < next; ++i) out.glyphs[i].at.x += shift;
    }
    return (style.height <= 0 || out.height <= static_cast<float>(style.height) + 0.5f) &&
           (style.maxLines <= 0 || out.lines <= style.maxLines) && out.width <= limit + 0.5f;
}

}  // namespace

void LayOutText(TextLayout& out, std::string_view text, const TextStyle& style) {
    static std::vector<Character> characters;
    ReadCharacters(characters, text, style.markup);
    float size = static_cast<float>(style.size);
    if (style.overflow == TextOverflow::Shrink) {
        while (!Place(out, characters, style, size) && size > 8) size = std::max(size * 0.93f, 8.f);
        return;
    }
    Place(out, characters, style, size);
    if (style.overflow == TextOverflow::Clamp && style.height > 0)
        std::erase_if(out.glyphs, [&](const auto& glyph) { return glyph.at.y > static_cast<float>(style.height); });
}

const GlyphImage& GetGlyph(char32_t code, bool bold, float size, float outline) {
    static auto* known = new std::unordered_map<std::uint64_t, GlyphImage>;
    static int version = 0;
    if (std::exchange(version, PackedVersion()) != PackedVersion()) known->clear();
    const int pixels = std::clamp(static_cast<int>(std::lround(size * PixelScale())), 6, 400);
    const int border = outline > 0 ? std::max(static_cast<int>(std::lround(outline * PixelScale())), 1) : 0;
    const std::uint64_t key = static_cast<std::uint64_t>(code) << 32 | static_cast<std::uint64_t>(pixels) << 8 |
                              static_cast<std::uint64_t>(border) << 1 | bold;
    const auto [it, fresh] = known->try_emplace(key, GlyphImage{});
    GlyphImage& glyph = it->second;
    TTF_Font* font = fresh && code > U' ' && code != U'　' ? Font(bold, pixels) : nullptr;
    if (!font) return glyph;
    int left = 0, top = 0, ascent = TTF_FontAscent(font);
    TTF_GlyphMetrics32(font, code, &left, nullptr, nullptr, &top, nullptr);
    TTF_SetFontOutline(font, border);
    SDL_Surface* surface = TTF_RenderGlyph32_Blended(font, code, {255, 255, 255, 255});
    TTF_SetFontOutline(font, 0);
    if (!surface) return glyph;
    // The picture spans the whole line; only the part with ink is kept.
    Pixels ink(surface->w, surface->h);
    for (int y = 0; y < surface->h; ++y)
        std::memcpy(ink.Row(y), static_cast<char*>(surface->pixels) + y * surface->pitch,
                    static_cast<std::size_t>(surface->w) * 4);
    SDL_FreeSurface(surface);
    int first = ink.height, last = -1;
    for (int y = 0; y < ink.height; ++y)
        if (std::any_of(ink.Row(y), ink.Row(y) + ink.width, [](std::uint32_t p) { return p >> 24; })) {
            first = std::min(first, y);
            last = y;
        }
    if (last < 0) return glyph;
    Pixels part(ink.width, last - first + 1);
    std::copy_n(ink.Row(first), part.argb.size(), part.argb.data());
    for (std::uint32_t& pixel : part.argb) pixel |= 0x00FFFFFF;
    const float scale = static_cast<float>(pixels) / size;
    glyph = {PackRegion(part), static_cast<float>(std::min(left, 0) - border) / scale,
             static_cast<float>(first - ascent - border) / scale, static_cast<float>(part.width) / scale,
             static_cast<float>(part.height) / scale};
    return glyph;
}

}  // namespace zel
