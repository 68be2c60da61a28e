#include "engine/draw/texture.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_image.h>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/draw/screen.h"

namespace zel {

Pixels DecodePicture(std::string_view data, int width, int height) {
    if (data.empty()) return {};
    SDL_RWops* stream = SDL_RWFromConstMem(data.data(), static_cast<int>(data.size()));
    const bool drawing = data.substr(0, 1000).find("<svg") != data.npos;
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
    texture->m_DirtyBottom = pixels.height;
    texture->m_Pixels = std::move(pixels);
    return texture;
}

Ptr<Texture> Texture::Find(std::string_view name) {
    static auto* known = new std::unordered_map<std::string, std::weak_ptr<Texture>>;
    std::weak_ptr<Texture>& kept = (*known)[std::string(name)];
    if (Ptr<Texture> texture = kept.lock()) return texture;
    for (const char* type : {".svg", ".png", ".jpg"}) {
        const std::optional<std::string> data = ReadAsset(fmt::format("art/{}{}", name, type));
        if (!data) continue;
        Pixels pixels = DecodePicture(*data);
        if (pixels.width == 0) {
            LogError("art/{}{} is no picture", name, type);
            return {};
        }
        const int width = pixels.width, height = pixels.height;
        const float scale = PixelScale();
        if (type == std::string_view(".svg") && scale != 1)
            pixels = DecodePicture(*data, static_cast<int>(std::lround(static_cast<float>(width) * scale)),
                                   static_cast<int>(std::lround(static_cast<float>(height) * scale)));
        Ptr<Texture> texture = Make(std::string(name), std::move(pixels));
        texture->m_Width = width;
        texture->m_Height = height;
        kept = texture;
        return texture;
    }
    return {};
}

Texture::~Texture() { Screen::Release(m_Texture); }

void Texture::Write(int x, int y, const Pixels& part) {
    for (int row = 0; row < part.height; ++row) std::copy_n(part.Row(row), part.width, m_Pixels.Row(y + row) + x);
    if (m_DirtyTop == m_DirtyBottom) m_DirtyTop = y, m_DirtyBottom = y + part.height;
    m_DirtyTop = std::min(m_DirtyTop, y);
    m_DirtyBottom = std::max(m_DirtyBottom, y + part.height);
}

SDL_Texture* Texture::Handle() {
    if (m_DirtyTop == m_DirtyBottom) return m_Texture;
    if (!m_Texture) m_Texture = Screen::NewTexture(m_Pixels.width, m_Pixels.height);
    if (!m_Texture) return nullptr;
    const SDL_Rect rows{0, m_DirtyTop, m_Pixels.width, m_DirtyBottom - m_DirtyTop};
    SDL_UpdateTexture(m_Texture, &rows, m_Pixels.Row(m_DirtyTop), m_Pixels.width * 4);
    m_DirtyTop = m_DirtyBottom = 0;
    return m_Texture;
}

// ---------------------------------------------------------------------------------------------------------------------

namespace {
constexpr int kPage = 2048;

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
int g_Version = 1;
float g_Scale = 1;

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

bool Place(Page& page, int width, int height, int& x, int& y) {
    Shelf* best = nullptr;
    for (Shelf& shelf : page.shelves)
        if (shelf.height >= height && shelf.height <= height * 5 / 4 + 4 && shelf.x + width <= kPage &&
            (!best || shelf.height < best->height))
            best = &shelf;
    if (!best) {
        if (page.used + height > kPage) return false;
        best = &page.shelves.emplace_back(Shelf{page.used, height, 0});
        page.used += height;
    }
    x = best->x;
    y = best->y;
    best->x += width;
    return true;
}
}  // namespace

Region PackRegion(const Pixels& pixels) {
    if (pixels.width <= 0 || pixels.height <= 0) return {};
    if (pixels.width > kPage / 2 || pixels.height > kPage / 2) return {Texture::Make("", pixels)};
    const Pixels part = WithEdge(pixels);
    int x = 0, y = 0;
    Page* page = nullptr;
    for (Page& each : g_Pages)
        if (Place(each, part.width, part.height, x, y)) {
            page = &each;
            break;
        }
    if (!page) {
        page = &g_Pages.emplace_back(Page{Texture::Make("page", Pixels(kPage, kPage)), {}, 0});
        Place(*page, part.width, part.height, x, y);
    }
    page->texture->Write(x, y, part);
    const auto at = [](int pixel) { return static_cast<float>(pixel) / kPage; };
    return {page->texture, at(x + 1), at(y + 1), at(x + 1 + pixels.width), at(y + 1 + pixels.height)};
}

void ClearPackedRegions() {
    g_Pages.clear();
    ++g_Version;
}
int PackedVersion() { return g_Version; }

float PixelScale() { return g_Scale; }
void SetPixelScale(float scale) {
    if (std::abs(scale - g_Scale) < 0.01f) return;
    g_Scale = scale;
    ClearPackedRegions();
}

}  // namespace zel
