#include "engine/base/input.h"

#include <algorithm>
#include <utility>

namespace zel {

static constexpr int kPinch = -2;  // the id of both touches that stand for the wheel

void Input::EndPinch() {
    std::erase_if(s_Touches, [](const Touch& touch) { return touch.id == kPinch; });
}

void Input::TurnWheel(float steps) {
    s_Wheel += steps;
    EndPinch();
    if (!s_Touches.empty()) return;
    constexpr float kApart = 200, kStep = 20;  // pixels to each side of the pointer
    for (const float side : {-1.f, 1.f}) {
        const Vec2 way{side * kStep * s_Wheel, 0};
        s_Touches.push_back({kPinch, s_Pointer + Vec2{side * kApart, 0} + way, way, Touch::Moved, {}});
    }
}

void Input::Press(int id, Vec2 position) {
    s_Pointer = position;
    Take({id, Touch::Began, position});
}

void Input::Move(int id, Vec2 position) {
    s_Pointer = position;
    Take({id, Touch::Moved, position});
}

void Input::Release(int id) { Take({id, Touch::Ended, {}}); }

void Input::Take(const Event& event) {
    const auto touch = std::ranges::find(s_Touches, event.id, &Touch::id);
    const bool is_listed = touch != s_Touches.end();
    if (std::ranges::count(s_Waiting, event.id, &Event::id) > 0 ||
        (event.phase == Touch::Began && is_listed && touch->released)) {
        s_Waiting.push_back(event);
    } else if (event.phase == Touch::Began && !is_listed) {
        EndPinch();
        s_Touches.push_back({event.id, event.position, {}, Touch::Began, {event.position}});
    } else if (!is_listed || touch->released) {
        return;
    } else if (event.phase == Touch::Ended) {
        touch->released = true;
        // A tap within one frame is still seen to begin; its end follows in the next one.
        if (touch->phase != Touch::Began) touch->phase = Touch::Ended;
    } else {
        touch->delta = touch->delta + (event.position - touch->position);
        touch->position = event.position;
        touch->way.push_back(event.position);
        if (touch->phase != Touch::Began) touch->phase = Touch::Moved;
    }
}

void Input::Cancel() {
    s_Waiting.clear();
    for (Touch& touch : s_Touches) touch.phase = Touch::Canceled, touch.released = true;
}

void Input::SetKey(Key key, bool down) {
    s_Held[static_cast<int>(key)] = down;
    s_Pressed[static_cast<int>(key)] |= down;
}

void Input::NextFrame() {
    EndPinch();
    std::erase_if(s_Touches, [](const Touch& touch) { return touch.phase >= Touch::Ended; });
    for (Touch& touch : s_Touches) {
        touch.delta = {};
        touch.way.clear();
        touch.phase = touch.released ? Touch::Ended : Touch::Stationary;
    }
    for (const Event& event : std::exchange(s_Waiting, {})) Take(event);
    s_Wheel = 0;
    s_Secondary = false;
    std::fill(std::begin(s_Pressed), std::end(s_Pressed), false);
    s_Typed.clear();
}

}  // namespace zel
