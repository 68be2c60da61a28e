// For what measures frames: a window that nobody sees, into which each frame draws while it is open.
#pragma once

#include <ctime>

#include "engine/draw/screen.h"
#include "engine/object/world.h"
#include "engine/widget/view.h"

namespace zel {

struct HiddenWindow {
    HiddenWindow(int width, int height) {
        Screen::Open({.title = "measured", .width = width, .height = height, .hidden = true});
        [[maybe_unused]] static const bool draws = (World::On(World::Phase::Draw,
                                                              [] {
                                                                  if (!s_IsOpen || !Screen::IsOpen()) return;
                                                                  Screen::Begin();
                                                                  View::Draw();
                                                              }),
                                                    true);
        s_IsOpen = true;
    }
    ~HiddenWindow() {
        s_IsOpen = false;
        Screen::Close();
    }

  private:
    static inline bool s_IsOpen = false;  // others' windows are drawn by themselves
};

// Milliseconds of the processor, which others may want, too.
inline double UsedTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
}

}  // namespace zel
