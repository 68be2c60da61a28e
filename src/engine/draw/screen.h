// The window, or a picture of one where there is no display, and drawing into it.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/draw/texture.h"
#include "engine/record/enum.h"

namespace zel {

// In pixels, from the upper left corner; laid out as the GPU takes it.
struct Vertex {
    float x, y;
    std::uint8_t r, g, b, a;
    float u, v;
};

ENUM(Blend, Normal, Additive, Multiply)

// Triangles to draw, gathered into as few calls as their order allows.
class DrawList {
  public:
    void Clear();
    // A texture repeats outside 0 to 1. Gives the place for Change.
    int Triangles(const Ptr<Texture>& texture, Blend blend, const Rect* clip, const Vertex* vertices, int count,
                  const int* indices, int indexCount);
    // Moves and colours the corners that were put there. False, with nothing done, when that takes other triangles.
    bool Change(int place, const Vertex* vertices, int count);
    // What is drawn so far, out of focus.
    void Blur(float strength);

  private:
    friend class Screen;
    static constexpr int kRepeated = -1;  // a place whose texture repeats: its corners are many more
    struct Batch {
        Ptr<Texture> texture;
        Blend blend;
        bool clipped;
        Rect clip;
        int firstVertex, vertices, firstIndex, indices;
        float blur;
    };
    void Repeat(Batch& batch, Vertex a, Vertex b, Vertex c);

    std::vector<Vertex> m_Vertices;
    std::vector<int> m_Indices;  // each batch counts from its own first vertex
    std::vector<Batch> m_Batches;
};

class Screen {
  public:
    struct Options {
        std::string title;
        int width = 1280, height = 720;
        bool hidden = false;  // draws into memory: for tests and pictures
    };
    // False, with the reason in the log, when there is no display.
    static bool Open(const Options& options);
    static void Close();
    static bool IsOpen();

    // Hands what the user did to Input. False once the window is to close.
    static bool PumpEvents();
    static int Width();
    static int Height();
    static void Resize(int width, int height);
    static bool Minimised();
    static std::string Driver();  // what draws: "opengl", "software" …
    static int LargestTexture();  // how many pixels wide and high the GPU takes one; any thread may ask
    static void SetFullscreen(bool full);
    static void Raise();  // to the front of the desktop
    static void SetClipboard(const std::string& text);
    static std::string Clipboard();
    static void KeepAwake(bool awake);  // else the desktop decides when nobody touches it any more
    // Where the text being typed stands, so that the input method's window finds room beside it. An empty one ends
    // typing.
    static void SetTextArea(const Rect& pixels);

    static void Begin(Color background = {0, 0, 0, 1});
    static void Draw(const DrawList& list);
    static void Present();
    // What has been drawn since Begin. A window keeps that only until it is presented: co_await EndOfFrame() first.
    static Pixels Shot();

  private:
    friend class Texture;
    static SDL_Texture* NewTexture(int width, int height);
    // Another number after all textures were lost.
    static int Device();
};

}  // namespace zel
