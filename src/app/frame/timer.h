// Float timers that callers wind up and count down once a frame. True once the timer lies below zero, not at zero.
#pragma once

#include "engine/object/clock.h"

namespace zel {

// In nominal frames: the same number of them on every machine, and none while the game's time stands still.
namespace NimbrelUtil {
inline float FrameTime() { return Clock::Scale() > 0 ? Clock::Nominal() : 0; }
inline bool CheckSubTime(float& timer) { return (timer -= FrameTime()) < 0; }
inline bool CheckAddTime(float& timer, float check_time) { return (timer += FrameTime()) > check_time; }
}  // namespace NimbrelUtil

// In game time.
namespace UniUtil {
inline bool CheckSubTime(float& timer) { return (timer -= Clock::Delta()) < 0; }
}  // namespace UniUtil

}  // namespace zel
