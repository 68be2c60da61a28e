// What the bar, the frames of agents and that of a great shadow do alike.
#pragma once

#include "ui/anim/control.h"

namespace zel {

enum class BTL_PL_STATUS_APPEAR_SPRITE : int;

inline std::string Percent(float rate) { return fmt::format("{}%", static_cast<int>(rate * 100 + 0.0001f)); }

// Whether the number that comes with a word is one of turns, as that of its icon; others are levels.
bool CountsTurns(BTL_PL_STATUS_APPEAR_SPRITE word);

// Starts it unless it runs.
inline void Run(AnimControlBase& anim, bool flag) {
    if (flag && !anim.IsActiveAnim()) anim.StartAnim();
    if (!flag) anim.StopAnim();
}

}  // namespace zel
