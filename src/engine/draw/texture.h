// Pictures. They are measured in UI units; how many pixels that takes follows from the window.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/checked.h"
#include "engine/base/math.h"

struct SDL_Texture;

namespace zel {

// Straight alpha, 0xAARRGGBB, from the top row down.
struct Pixels {
    int width = 0, height = 0;
    std::vector<std::uint32_t> argb;

    Pixels() = default;
    Pixels(int w, int h, std::uint32_t fill = 0)
        : width(w), height(h), argb(static_cast<std::size_t>(w) * static_cast<std::size_t>(h), fill) {}
    std::uint32_t* Row(int y) { return argb.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(width); }
    const std::uint32_t* Row(int y) const { return const_cast<Pixels*>(this)->Row(y); }
};

// Draws an SVG at that size, or at its own when it is 0; reads a PNG or JPEG. Empty when the data is no picture.
Pixels DecodePicture(std::string_view data, int width = 0, int height = 0);
// As the file's head tells, without decoding the rest; 0 when it doesn't, or a drawing breaks off.
std::pair<int, int> SizeOfPicture(std::string_view data);
bool WritePng(const std::string& path, const Pixels& pixels);

class Texture {
  public:
    // The picture below assets/art, "title/background"; read once, kept while somebody holds it. Null when there is
    // none.
    static Ptr<Texture> Find(std::string_view name);
    // A picture file from elsewhere: the network, a pack. It is decoded beside the game and shows nothing until then.
    // Null when it is no picture.
    static Ptr<Texture> Read(std::string name, std::string file);
    // Pixels from elsewhere: a film, a page of glyphs.
    static Ptr<Texture> Make(std::string name, Pixels pixels);
    ~Texture();

    int Width() const { return m_Width; }
    int Height() const { return m_Height; }
    // False while a file that was Read is being decoded. One that turns out to be damaged has no width afterwards.
    bool IsReady();

    void Write(int x, int y, const Pixels& part);
    const Pixels& Data();
    // Frees its memory at once, whoever still holds it; from then on it shows nothing.
    void Release();

    SDL_Texture* Handle();  // uploads what is new; null when there is nothing to show

  private:
    void await(std::string file, int width, int height);
    void Render(float scale);  // the file
    void Replace(Pixels pixels);

    std::string m_Name;
    int m_Width = 0, m_Height = 0;
    Pixels m_Pixels;
    std::string m_File;  // what there is still to decode, or to draw anew for another window: its path, or itself
    float m_Scale = 0;   // … and for which pixel scale that was done
    SDL_Texture* m_Texture = nullptr;
    int m_Device = 0;                       // on which m_Texture lies
    int m_DirtyTop = 0, m_DirtyBottom = 0;  // rows to upload
};

// A part of a texture.
struct Region {
    Ptr<Texture> texture;
    float u0 = 0, v0 = 0, u1 = 1, v1 = 1;

    explicit operator bool() const { return texture != nullptr; }
    Region Part(float left, float top, float right, float bottom) const {
        return {texture, u0 + (u1 - u0) * left, v0 + (v1 - v0) * top, u0 + (u1 - u0) * right, v0 + (v1 - v0) * bottom};
    }
};

// Sprites and glyphs share a few large textures, so that a screen needs few draw calls.
Region PackRegion(const Pixels& pixels);
// After the pixel scale has changed: everything packed is gone and packed anew when next needed.
void ClearPackedRegions();
// The same when most of it is no longer on the screen. The screen does this before each frame.
void TrimPackedRegions();
// Another number after each clearing.
int PackedVersion();

// Pixels per UI unit at which pictures are drawn.
float PixelScale();
void SetPixelScale(float scale);

}  // namespace zel
