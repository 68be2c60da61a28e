/*
 * Moves the game's clocks on by one frame.
 */
#include "engine/object/clock.h"

#include <algorithm>
#include <chrono>

namespace zel {

std::int32_t Clock::Ticks() {
    const auto now = std::chrono::steady_clock::now().time_since_epoch();
    return static_cast<std::int32_t>(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
}

void Clock::Advance(float seconds) {
    s_Real += static_cast<double>(seconds);
    // At scale 0.5, a frame of 2 seconds gives 1/6, while Real gains 2.
    s_Delta = std::min(seconds, 1 / 3.f) * s_Scale;
    s_Now += static_cast<double>(s_Delta);
    ++s_Frame;
}

}  // namespace zel
