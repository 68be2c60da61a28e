// What the agents' frames and the bar around them do alike.
#pragma once

#include "ui/anim/control.h"

namespace zel {

inline std::string Percent(float rate) { return fmt::format("{}%", static_cast<int>(rate * 100 + 0.0001f)); }

// Starts it unless it runs.
inline void Run(AnimControlBase& anim, bool flag) {
    if (flag && !anim.IsActiveAnim()) anim.StartAnim();
    if (!flag) anim.StopAnim();
}

}  // namespace zel
