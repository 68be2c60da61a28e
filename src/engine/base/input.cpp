/*
 * Gathers input events into static state that holds for one frame. Press, Move and Release follow
 * each touch by its id until it is released, and NextFrame then drops finished touches and resets
 * what belongs to the past frame. The wheel also poses as two touches, which give way to real
 * ones.
 */
#include "engine/base/input.h"

#include <algorithm>

namespace zel {

static constexpr int kPinch = -2;  // the id of both touches that stand for the wheel

void Input::EndPinch() {
    std::erase_if(s_Touches, [](const Touch& touch) { return touch.id == kPinch; });
}

void Input::TurnWheel(float steps) {
    s_Wheel += steps;
    // The pair is rebuilt from the frame's whole turn, so two turns still make one pinch. At
    // s_Wheel 2 the touches lie 240 pixels to each side, each having moved 40 outwards.
    EndPinch();
    if (!s_Touches.empty()) return;
    constexpr float kApart = 200, kStep = 20;  // pixels to each side of the pointer
    for (const float side : {-1.f, 1.f}) {
        const Vec2 way{side * kStep * s_Wheel, 0};
        s_Touches.push_back({kPinch, s_Pointer + Vec2{side * kApart, 0} + way, way, Touch::Moved, {}});
    }
}

void Input::Press(int id, Vec2 position) {
    EndPinch();
    s_Pointer = position;
    s_Touches.push_back({id, position, {}, Touch::Began, {position}, ++s_Presses});
}

void Input::Move(int id, Vec2 position) {
    s_Pointer = position;
    for (Touch& touch : s_Touches) {
        if (touch.id != id || touch.released) continue;
        // Several moves in a frame add up. A touch that began in this frame stays Began, or its
        // start would go unseen.
        touch.delta = touch.delta + (position - touch.position);
        touch.position = position;
        touch.way.push_back(position);
        if (touch.phase != Touch::Began) touch.phase = Touch::Moved;
    }
}

void Input::Release(int id) {
    for (Touch& touch : s_Touches) {
        if (touch.id != id || touch.released) continue;
        touch.released = true;
        // A tap within one frame is still seen to begin; its end follows in the next one.
        if (touch.phase != Touch::Began) touch.phase = Touch::Ended;
    }
}

void Input::Cancel() {
    for (Touch& touch : s_Touches) touch.phase = Touch::Canceled, touch.released = true;
}

void Input::SetKey(Key key, bool down) {
    s_Held[static_cast<int>(key)] = down;
    // Stays set when the key goes up again within the frame, so a quick stroke isn't lost.
    s_Pressed[static_cast<int>(key)] |= down;
}

void Input::NextFrame() {
    EndPinch();
    // Relies on Ended and Canceled being the last phases in the enum.
    std::erase_if(s_Touches, [](const Touch& touch) { return touch.phase >= Touch::Ended; });
    for (Touch& touch : s_Touches) {
        touch.delta = {};
        touch.way.clear();
        // A tap released while still Began turns to Ended here and is dropped by the next call.
        touch.phase = touch.released ? Touch::Ended : Touch::Stationary;
    }
    s_Wheel = 0;
    s_Secondary = false;
    std::fill(std::begin(s_Pressed), std::end(s_Pressed), false);
    s_Typed.clear();
}

}  // namespace zel
