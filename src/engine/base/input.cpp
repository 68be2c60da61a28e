#include "engine/base/input.h"

#include <algorithm>

namespace zel {

void Input::Press(int id, Vec2 position) {
    s_Pointer = position;
    s_Touches.push_back({id, position, {}, Touch::Began});
}

void Input::Move(int id, Vec2 position) {
    s_Pointer = position;
    for (Touch& touch : s_Touches) {
        if (touch.id != id || touch.phase >= Touch::Ended) continue;
        touch.delta = touch.delta + (position - touch.position);
        touch.position = position;
        if (touch.phase != Touch::Began) touch.phase = Touch::Moved;
    }
}

void Input::Release(int id) {
    for (Touch& touch : s_Touches) {
        if (touch.id != id || touch.phase >= Touch::Ended) continue;
        // A tap within one frame is still seen to begin; its end follows in the next one.
        if (touch.phase == Touch::Began)
            s_Releasing.push_back(id);
        else
            touch.phase = Touch::Ended;
    }
}

void Input::Cancel() {
    for (Touch& touch : s_Touches) touch.phase = Touch::Canceled;
}

void Input::SetKey(Key key, bool down) {
    s_Held[static_cast<int>(key)] = down;
    s_Pressed[static_cast<int>(key)] |= down;
}

void Input::NextFrame() {
    std::erase_if(s_Touches, [](const Touch& touch) { return touch.phase >= Touch::Ended; });
    for (Touch& touch : s_Touches) {
        touch.delta = {};
        touch.phase = std::find(s_Releasing.begin(), s_Releasing.end(), touch.id) == s_Releasing.end()
                          ? Touch::Stationary
                          : Touch::Ended;
    }
    s_Releasing.clear();
    s_Wheel = 0;
    s_Secondary = false;
    std::fill(std::begin(s_Pressed), std::end(s_Pressed), false);
    s_Typed.clear();
}

}  // namespace zel
