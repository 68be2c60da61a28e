#include "engine/draw/texture.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include <charconv>
#include <chrono>
#include <cstdlib>
#include <future>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/ahead.h"
#include "engine/draw/lettering.h"
#include "engine/draw/screen.h"

namespace zel {

static Pixels Decode(std::string_view data, bool drawing, int width, int height) {
    SDL_RWops* stream = SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
    SDL_Surface* raw = drawing && width > 0 ? IMG_LoadSizedSVG_RW(stream, width, height) : IMG_Load_RW(stream, 0);
    SDL_RWclose(stream);
    if (!raw) return {};
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(raw, SDL_PIXELFORMAT_ARGB8888, 0);
    SDL_FreeSurface(raw);
    if (!surface) return {};
    Pixels pixels(surface->w, surface->h);
    for (int y = 0; y < surface->h; ++y)
        std::memcpy(pixels.Row(y), static_cast<char*>(surface->pixels) + y * surface->pitch,
                    static_cast<std::size_t>(surface->w) * 4);
    SDL_FreeSurface(surface);
    return pixels;
}

// What draws SVG can't cut anything off. So whatever stands before <!-- round .47 --> ends at a circle, which it fills:
// around the picture's middle, that part of its width away.
constexpr std::string_view kRound = "<!-- round ";
static Pixels DecodeRound(std::string_view drawing, std::size_t mark, int width, int height) {
    std::string_view rest = drawing.substr(mark + kRound.size());
    const float radius = ParseNumber<float>(TakeWord(rest)).value_or(0);
    const std::string_view frame = drawing.substr(0, drawing.find('>', drawing.find("<svg")) + 1);
    const Pixels below = Decode(fmt::format("{}</svg>", drawing.substr(0, mark)), true, width, height);
    Pixels all = Decode(fmt::format("{}{}", frame, rest.substr(rest.find('>') + 1)), true, width, height);
    if (below.argb.size() != all.argb.size()) return {};
    const auto from_middle = [](int at, int size) { return static_cast<float>(2 * at + 1 - size) / 2; };
    for (int y = 0; y < all.height; ++y)
        for (int x = 0; x < all.width; ++x) {
            std::uint32_t& pixel = all.Row(y)[x];
            const std::uint32_t under = below.Row(y)[x], alpha = pixel >> 24;
            if (alpha == 255 || std::hypot(from_middle(x, all.width), from_middle(y, all.height)) >
                                    radius * static_cast<float>(all.width))
                continue;
            std::uint32_t mixed = 0xFF000000;
            for (int shift = 0; shift < 24; shift += 8)
                mixed |= ((pixel >> shift & 255) * alpha + (under >> shift & 255) * (255 - alpha)) / 255 << shift;
            pixel = mixed;
        }
    return all;
}

Pixels DecodePicture(std::string_view data, int width, int height) {
    const bool drawing = data.substr(0, 1000).find("<svg") != data.npos;
    // One that breaks off would be drawn as far as it goes, and nobody would know.
    if (data.empty() || (drawing && data.rfind("</svg>") == data.npos)) return {};
    const std::size_t round = drawing ? data.find(kRound) : data.npos;
    return round == data.npos ? Decode(data, drawing, width, height) : DecodeRound(data, round, width, height);
}

bool WritePng(const std::string& path, const Pixels& pixels) {
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(pixels.argb.data()), pixels.width, pixels.height,
                                           32, pixels.width * 4, SDL_PIXELFORMAT_ARGB8888);
    const bool written = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    return written;
}

Ptr<Texture> Texture::Make(std::string name, Pixels pixels) {
    Ptr<Texture> texture = zel::Make<Texture>();
    texture->m_Name = std::move(name);
    texture->m_Width = pixels.width;
    texture->m_Height = pixels.height;
    texture->Replace(std::move(pixels));
    return texture;
}

static std::pair<int, int> SizeOfDrawing(std::string_view data) {
    const std::size_t begin = data.find("<svg");
    if (begin == data.npos || data.rfind("</svg>") == data.npos) return {};
    const std::string_view tag = data.substr(begin, data.find('>', begin) - begin);
    const auto number = [tag](std::string_view name) {
        const std::size_t at = tag.find(name);
        if (at == tag.npos) return 0;
        const std::string_view rest = tag.substr(at + name.size());
        const std::string_view value = rest.substr(0, rest.find('"'));
        int result = 0;
        const auto end = std::from_chars(value.data(), value.data() + value.size(), result).ptr;
        return end == value.data() + value.size() ? result : 0;
    };
    const int width = number(" width=\""), height = number(" height=\"");
    return width > 0 && height > 0 ? std::pair(width, height) : std::pair(0, 0);
}

std::pair<int, int> SizeOfPicture(std::string_view data) {
    const auto number = [data](std::size_t at, std::size_t bytes) {
        int value = 0;
        for (; bytes > 0 && at < data.size(); ++at, --bytes) value = value << 8 | static_cast<std::uint8_t>(data[at]);
        return value;
    };
    if (data.starts_with("\x89PNG")) return {number(16, 4), number(20, 4)};
    if (!data.starts_with("\xFF\xD8")) return SizeOfDrawing(data);
    // A JPEG is a row of segments; those from C0 to CF tell how it is packed, but for three.
    for (std::size_t at = 2; at + 9 < data.size() && number(at, 1) == 0xFF;
         at += 2 + static_cast<std::size_t>(number(at + 2, 2)))
        if (const int kind = number(at + 1, 1);
            kind >= 0xC0 && kind < 0xD0 && kind != 0xC4 && kind != 0xC8 && kind != 0xCC)
            return {number(at + 7, 2), number(at + 5, 2)};
    return {};
}

static bool IsOwn(std::string_view file) { return file.starts_with("art/"); }

// What is larger than the GPU's textures is painted less sharply, as it would not be seen at all.
static float FittingScale(int width, int height, float scale) {
    return std::min(scale, static_cast<float>(Screen::LargestTexture()) / static_cast<float>(std::max(width, height)));
}

// Only drawings heed the scale.
static Pixels Paint(const std::string& file, int width, int height, float scale) {
    const auto pixels = [scale = FittingScale(width, height, scale)](int units) {
        return std::max(static_cast<int>(std::lround(static_cast<float>(units) * scale)), 1);
    };
    return DecodePicture(IsOwn(file) ? ReadAsset(file).value_or("") : file, pixels(width), pixels(height));
}

namespace {
// A background takes longer than a frame may. So pictures are painted beside the game as soon as somebody has them,
// which is while a fade still hides the scene that is to show them.
struct Painting {
    float scale;
    std::future<Pixels> pixels;
};
std::unordered_map<const Texture*, Painting>& Paintings() {
    static auto* paintings = new std::unordered_map<const Texture*, Painting>;  // textures may end with the program
    return *paintings;
}

void StopPainting(const Texture* texture) {
    const auto painting = Paintings().find(texture);
    if (painting == Paintings().end()) return;
    // Nobody waits for what isn't wanted any more, until the program ends; some textures end later still.
    static auto& unwanted = *new std::vector<std::future<Pixels>>;
    [[maybe_unused]] static const int at_end = std::atexit([] { unwanted.clear(); });
    std::erase_if(unwanted,
                  [](auto& pixels) { return pixels.wait_for(std::chrono::seconds(0)) == std::future_status::ready; });
    if (painting->second.pixels.valid()) unwanted.push_back(std::move(painting->second.pixels));
    Paintings().erase(painting);
}
}  // namespace

Ptr<Texture> Texture::Find(std::string_view name) {
    static auto* known = new std::unordered_map<std::string, std::weak_ptr<Texture>>;
    std::weak_ptr<Texture>& kept = (*known)[std::string(name)];
    if (Ptr<Texture> texture = kept.lock()) return texture;
    for (const char* type : {".svg", ".png", ".jpg"}) {
        const std::string path = fmt::format("art/{}{}", name, type);
        const std::optional<std::string> data = ReadAsset(path);
        if (!data) continue;
        const auto [width, height] = SizeOfPicture(*data);
        Ptr<Texture> texture = Make(std::string(name), width > 0 ? Pixels() : DecodePicture(*data));
        if (width > 0) texture->await(path, width, height);
        if (texture->m_Width == 0) {
            LogError("{} is no picture", path);
            return {};
        }
        kept = texture;
        return texture;
    }
    return {};
}

Ptr<Texture> Texture::Read(std::string name, std::string file) {
    const auto [width, height] = SizeOfPicture(file);
    Ptr<Texture> texture = Make(std::move(name), width > 0 ? Pixels() : DecodePicture(file));
    if (width > 0) texture->await(std::move(file), width, height);
    return texture->m_Width > 0 ? texture : nullptr;
}

void Texture::await(std::string file, int width, int height) {
    m_Width = width, m_Height = height;
    m_File = std::move(file);
    // How large drawings are wanted is certain only when they are first used; without a screen, nobody may ever look.
    // Pictures from elsewhere may be damaged, which only shows when they are decoded.
    if (Screen::IsOpen() || (!IsOwn(m_File) && SizeOfDrawing(m_File).first == 0))
        Paintings()[this] = {PixelScale(), std::async(std::launch::async, Paint, m_File, width, height, PixelScale())};
}

bool Texture::IsReady() {
    const auto painting = Paintings().find(this);
    if (painting == Paintings().end()) return true;
    if (painting->second.pixels.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    Render(painting->second.scale);
    return true;
}

Texture::~Texture() { Release(); }

void Texture::Release() {
    StopPainting(this);
    Replace({});
    m_File.clear();
}

namespace {
// What has been written into textures that only the GPU has, as the pages of sprites and glyphs: those have a size, but
// no pixels of their own.
struct Patch {
    int x, y;
    Pixels pixels;
};
std::unordered_map<const Texture*, std::vector<Patch>>& Patches() {
    static auto* patches = new std::unordered_map<const Texture*, std::vector<Patch>>;
    return *patches;
}

void Upload(SDL_Texture* texture, int x, int y, const Pixels& pixels) {
    const SDL_Rect place{x, y, pixels.width, pixels.height};
    SDL_UpdateTexture(texture, &place, pixels.argb.data(), pixels.width * 4);
}

// Hundreds of glyphs may be new at once: those side by side go together.
void Upload(SDL_Texture* texture, std::vector<Patch> patches) {
    std::ranges::sort(patches, {}, [](const Patch& patch) { return std::pair(patch.y, patch.x); });
    for (std::size_t first = 0, next; first < patches.size(); first = next) {
        int end = patches[first].x, height = 0;
        for (next = first; next < patches.size() && patches[next].y == patches[first].y && patches[next].x == end;
             ++next) {
            end += patches[next].pixels.width;
            height = std::max(height, patches[next].pixels.height);
        }
        if (next == first + 1) {
            Upload(texture, patches[first].x, patches[first].y, patches[first].pixels);
            continue;
        }
        Pixels row(end - patches[first].x, height);
        for (std::size_t i = first; i < next; ++i)
            for (int y = 0; y < patches[i].pixels.height; ++y)
                std::copy_n(patches[i].pixels.Row(y), patches[i].pixels.width,
                            row.Row(y) + patches[i].x - patches[first].x);
        Upload(texture, patches[first].x, patches[first].y, row);
    }
}
}  // namespace

void Texture::Replace(Pixels pixels) {
    Patches().erase(this);
    if (m_Texture && m_Device == Screen::Device()) SDL_DestroyTexture(m_Texture);
    m_Texture = nullptr;
    m_Pixels = std::move(pixels);
    m_DirtyTop = 0;
    m_DirtyBottom = m_Pixels.height;
}

void Texture::Write(int x, int y, const Pixels& part) {
    if (m_Pixels.argb.empty()) return;  // released: it was too large for the GPU
    for (int row = 0; row < part.height; ++row) std::copy_n(part.Row(row), part.width, m_Pixels.Row(y + row) + x);
    if (m_DirtyTop == m_DirtyBottom) m_DirtyTop = y, m_DirtyBottom = y + part.height;
    m_DirtyTop = std::min(m_DirtyTop, y);
    m_DirtyBottom = std::max(m_DirtyBottom, y + part.height);
}

void Texture::Render(float scale) {
    const bool isDrawing = IsOwn(m_File) ? m_File.ends_with(".svg") : SizeOfDrawing(m_File).first > 0;
    const auto painting = Paintings().find(this);
    const bool fits = painting != Paintings().end() && (!isDrawing || painting->second.scale == scale);
    Pixels pixels = fits ? painting->second.pixels.get() : Paint(m_File, m_Width, m_Height, scale);
    if (isDrawing && !IsOwn(m_File)) WriteTexts(pixels, m_File, FittingScale(m_Width, m_Height, scale));
    Replace(std::move(pixels));
    StopPainting(this);
    m_Scale = scale;
    if (m_Pixels.argb.empty()) {
        LogError("{} is damaged", m_Name);
        m_Width = m_Height = 0;
    }
    if (!isDrawing || m_Width == 0) m_File.clear();
}

const Pixels& Texture::Data() {
    if (m_Pixels.argb.empty() && !m_File.empty()) Render(1);
    return m_Pixels;
}

// When the window has got another size, the old picture is stretched until the new one is painted.
static std::chrono::steady_clock::time_point g_NewSize;
static bool IsPaintedAnew(const Texture* texture, const std::string& file) {
    constexpr auto kLongest = std::chrono::seconds(3);
    if (std::chrono::steady_clock::now() - g_NewSize > kLongest) return true;
    const auto painting = Paintings().find(texture);
    if (painting != Paintings().end()) {
        if (painting->second.pixels.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        if (painting->second.scale == PixelScale()) return true;
    }
    Paintings()[texture] = {
        PixelScale(), std::async(std::launch::async, Paint, file, texture->Width(), texture->Height(), PixelScale())};
    return false;
}

SDL_Texture* Texture::Handle() {
    const bool is_new = m_Scale == 0;
    // The game's own were wanted before they were to be seen, and miss no frame.
    if (is_new && !IsOwn(m_File) && !IsReady()) return nullptr;
    if (!m_File.empty() && m_Scale != PixelScale() && (is_new || IsPaintedAnew(this, m_File))) Render(PixelScale());
    if (m_Device != Screen::Device()) {  // the old one took its textures with it
        m_Device = Screen::Device();
        m_Texture = nullptr;
        m_DirtyTop = 0;
        m_DirtyBottom = m_Pixels.height;
    }
    const auto patches = Patches().find(this);
    if (m_DirtyTop == m_DirtyBottom && patches == Patches().end()) return m_Texture;
    if (!Screen::IsOpen()) return nullptr;
    if (!m_Texture) m_Texture = Screen::NewTexture(m_Pixels.width, m_Pixels.height);
    if (!m_Texture) {
        LogError("{} ({} x {}) doesn't fit on the GPU: {}", m_Name, m_Pixels.width, m_Pixels.height, SDL_GetError());
        Release();
        return nullptr;
    }
    if (m_Pixels.argb.empty()) {
        if (patches != Patches().end()) Upload(m_Texture, std::move(patches->second));
        Patches().erase(this);
    } else {
        const SDL_Rect rows{0, m_DirtyTop, m_Pixels.width, m_DirtyBottom - m_DirtyTop};
        SDL_UpdateTexture(m_Texture, &rows, m_Pixels.Row(m_DirtyTop), m_Pixels.width * 4);
    }
    m_DirtyTop = m_DirtyBottom = 0;
    return m_Texture;
}

// ---------------------------------------------------------------------------------------------------------------------

namespace {
// Without a GPU, larger pages take too long to make; smaller ones cost more calls to draw.
constexpr int kWide = 2048, kHigh = 1024;
constexpr std::size_t kUsualPages = 8;

// Shelves: each row of a page takes pictures of about one height.
struct Shelf {
    int y, height, x;
};
struct Page {
    Ptr<Texture> texture;
    std::vector<Shelf> shelves;
    int used = 0;
};
std::vector<Page> g_Pages;
std::vector<Ptr<Texture>> g_Large;  // what fills half a page or more has its own texture
std::size_t g_LargePixels = 0, g_MostPages = kUsualPages;
bool g_Cleared = false;
int g_Version = 1;
float g_Scale = 1, g_WantedScale = 1;
std::chrono::steady_clock::time_point g_StretchedUntil;

std::size_t UsedPages() {
    const auto used = std::ranges::count_if(g_Pages, [](const Page& page) { return page.used > 0; });
    return static_cast<std::size_t>(used) + g_LargePixels / (kWide * kHigh);
}

// With its edge repeated around it, so that filtering never mixes in a neighbour.
Pixels WithEdge(const Pixels& pixels) {
    Pixels out(pixels.width + 2, pixels.height + 2);
    for (int y = 0; y < out.height; ++y) {
        const std::uint32_t* from = pixels.Row(std::clamp(y - 1, 0, pixels.height - 1));
        std::uint32_t* to = out.Row(y);
        to[0] = from[0];
        std::copy_n(from, pixels.width, to + 1);
        to[pixels.width + 1] = from[pixels.width - 1];
    }
    return out;
}

Page& AddPage() {
    Pixels only_size;
    only_size.width = kWide, only_size.height = kHigh;
    return g_Pages.emplace_back(Page{Texture::Make("page", std::move(only_size)), {}, 0});
}

bool Place(Page& page, int width, int height, int& x, int& y) {
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= height && shelf.height <= height * 5 / 4 + 4 && shelf.x + width <= kWide &&
            (!best || shelf.height < best->height))
            best = &shelf;
    if (!best) {
        if (page.used + height > kHigh) return false;
        best = &page.shelves.emplace_back(Shelf{page.used, height, 0});
        page.used += height;
    }
    x = best->x;
    y = best->y;
    best->x += width;
    return true;
}
}  // namespace

void MakePageAhead() {
    if (std::ranges::all_of(g_Pages, &Page::used)) AddPage().texture->Handle();
}

Region PackRegion(const Pixels& pixels) {
    if (pixels.width <= 0 || pixels.height <= 0) return {};
    if (pixels.width > kWide / 2 || pixels.height > kHigh * 3 / 4) {
        g_LargePixels += pixels.argb.size();
        return {g_Large.emplace_back(Texture::Make("sprite", pixels))};
    }
    Pixels part = WithEdge(pixels);
    int x = 0, y = 0;
    Page* page = nullptr;
    for (Page& each : g_Pages)
        if (Place(each, part.width, part.height, x, y)) {
            page = &each;
            break;
        }
    if (!page) {
        page = &AddPage();
        Place(*page, part.width, part.height, x, y);
    }
    Patches()[page->texture.get()].push_back({x, y, std::move(part)});
    const auto at = [](int pixel, int all) { return static_cast<float>(pixel) / static_cast<float>(all); };
    return {page->texture, at(x + 1, kWide), at(y + 1, kHigh), at(x + 1 + pixels.width, kWide),
            at(y + 1 + pixels.height, kHigh)};
}

void ClearPackedRegions() {
    // Hidden widgets may keep a region for long, but not its memory. What the next frame needs at once stays, since a
    // GPU takes longer than a frame to make a page.
    constexpr std::size_t kKept = 4;
    while (g_Pages.size() > kKept) {
        g_Pages.back().texture->Release();
        g_Pages.pop_back();
    }
    for (Page& page : g_Pages) {
        Patches().erase(page.texture.get());
        page.shelves.clear();
        page.used = 0;
    }
    for (const Ptr<Texture>& texture : g_Large) texture->Release();
    g_Large.clear();
    g_LargePixels = 0;
    g_Cleared = true;
    ++g_Version;
}
void TrimPackedRegions() {
    if (g_WantedScale != g_Scale) SetPixelScale(g_WantedScale);
    // After a clearing, the next frame packs just what it shows.
    if (std::exchange(g_Cleared, false)) g_MostPages = std::max(kUsualPages, UsedPages() * 2);
    if (UsedPages() > g_MostPages) ClearPackedRegions();
}
int PackedVersion() { return g_Version; }

float PixelScale() { return g_Scale; }
void SetPixelScale(float scale) {
    g_WantedScale = std::abs(scale - g_Scale) < 0.01f ? g_Scale : scale;
    if (g_WantedScale == g_Scale || std::chrono::steady_clock::now() < g_StretchedUntil) return;
    g_Scale = g_WantedScale;
    ClearPackedRegions();
}
void NoteNewSize() {
    constexpr auto kPause = std::chrono::milliseconds(300);
    const auto now = std::chrono::steady_clock::now();
    if (now - std::exchange(g_NewSize, now) < kPause) g_StretchedUntil = now + kPause;
}

}  // namespace zel
