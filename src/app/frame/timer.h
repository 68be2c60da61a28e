// Float timers that callers wind up and count down once a frame. True once the timer lies below zero, not at zero.
#pragma once

#include "engine/object/clock.h"

namespace zel {

// In nominal frames: the same number of them on every machine, also while the game's time stands still.
namespace NimbrelUtil {
inline bool CheckSubTime(float& timer) {
    timer -= Clock::Nominal();
    return timer < 0;
}
inline bool CheckAddTime(float& timer, float check_time) {
    timer += Clock::Nominal();
    return timer > check_time;
}
}  // namespace NimbrelUtil

// In game time, or in whatever the caller counts.
namespace UniUtil {
inline bool CheckSubTime(float& timer, float sub_time) { return (timer -= sub_time) < 0; }
inline bool CheckSubTime(float& timer) { return CheckSubTime(timer, Clock::Delta()); }
inline bool CheckSubTime(float& timer, float amount, float check_time) { return (timer += amount) > check_time; }  // up
inline bool CheckAddTime(float& timer, float check_time) { return CheckSubTime(timer, Clock::Delta(), check_time); }
}  // namespace UniUtil

}  // namespace zel
