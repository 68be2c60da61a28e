/*
 * Measures two costs of drawing: filling a list with many small pictures and handing it over, and
 * laying out a paragraph with colour marks and two scripts. Both use their list or layout again in
 * each round, so memory it keeps is not counted as new each time.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/draw/font.h"
#include "engine/draw/screen.h"

using namespace zel;

// A full screen's 1,500 pictures, until they are handed to the GPU; where a program plays the GPU, its part would hide
// ours.
static void DrawFrame(benchmark::State& state) {
    Screen::Open({.title = "bench", .width = 640, .height = 360, .hidden = true});
    const Region& region = GetGlyph(U'あ', true, 24).region;
    const int indices[] = {0, 1, 2, 0, 2, 3};
    DrawList list;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        list.Clear();
        for (int i = 0; i < 1500; ++i) {
            // 60 pictures stand in a row, 10 apart: number 61 is at 10, 10.
            const float x = static_cast<float>(i % 60 * 10), y = static_cast<float>(i / 60 * 10);
            const Vertex corners[] = {{x, y, 255, 255, 255, 255, region.u0, region.v0},
                                      {x + 2, y, 255, 255, 255, 255, region.u1, region.v0},
                                      {x + 2, y + 2, 255, 255, 255, 255, region.u1, region.v1},
                                      {x, y + 2, 255, 255, 255, 255, region.u0, region.v1}};
            // The height falls by one after each hundred pictures, from 360 to 346, so the clip
            // changes 14 times within a frame.
            const Rect clip{0, 0, 640, static_cast<float>(360 - i / 100)};  // 15 panels
            list.Triangles(region.texture, Blend::Normal, &clip, corners, 4, indices, 6);
        }
        Screen::Begin();
        Screen::Draw(list);
        // The time is taken before Present, so waiting for the screen is left out.
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        Screen::Present();
    }
    Screen::Close();
}
BENCHMARK(DrawFrame)->UseManualTime()->Unit(benchmark::kMicrosecond);

static void LayOutParagraph(benchmark::State& state) {
    std::string text;
    for (int i = 0; i < 10; ++i)
        text += "[ffd060]ネコたち[-]が焚き火のそばで待っています。The camp cats are waiting.\n";
    TextLayout layout;
    // The width of 400 makes the lines wrap, and the text may grow downwards.
    for (auto _ : state) LayOutText(layout, text, {.overflow = TextOverflow::Growing, .width = 400});
}
BENCHMARK(LayOutParagraph)->Unit(benchmark::kMicrosecond);
