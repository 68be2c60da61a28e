// What fingers, pointer and keys do, as of this frame. The window feeds it; so do tests and the developer's walk.
#pragma once

#include <string>
#include <vector>

#include "engine/base/math.h"

namespace zel {

// Positions are in pixels of the window, from its lower left corner.
struct Touch {
    enum Phase { Began, Moved, Stationary, Ended, Canceled };
    int id = 0;
    Vec2 position, delta;  // the delta since the last frame
    Phase phase = Began;
    std::vector<Vec2> way;  // every place since the last frame; windows tell several in one
    int press = 0;          // tells apart what one finger does within a long frame
    bool released = false;  // and so it stays where it is
};

enum class Key {
    Escape,
    Left,
    Right,
    Up,
    Down,
    Space,
    Enter,
    Backspace,
    Delete,
    Home,
    End,
    Tab,
    N,
    L,
    Copy,  // these as the desktop has them: Ctrl+C …
    Cut,
    Paste,
    SelectAll,
    Count
};

class Input {
  public:
    // A released touch stays listed for one frame, as Ended.
    static const std::vector<Touch>& Touches() { return s_Touches; }
    static Vec2 Pointer() { return s_Pointer; }
    static float Wheel() { return s_Wheel; }
    static bool SecondaryPressed() { return s_Secondary; }
    static bool Held(Key key) { return s_Held[static_cast<int>(key)]; }
    static bool Pressed(Key key) { return s_Pressed[static_cast<int>(key)]; }  // in this frame, repeats included
    static const std::string& Typed() { return s_Typed; }                      // in this frame
    static const std::string& Composing() { return s_Composing; }  // text that an input method still changes

    static void Press(int id, Vec2 position);
    static void Move(int id, Vec2 position);
    static void Release(int id);
    static void Cancel();  // all touches, as when the window loses them
    static void MovePointer(Vec2 position) { s_Pointer = position; }
    // A pinch as well while no finger is down: two touches that move in this frame only.
    static void TurnWheel(float steps);
    static void PressSecondary() { s_Secondary = true; }
    static void SetKey(Key key, bool down);
    static void Type(const std::string& text) { s_Typed += text; }
    static void Compose(std::string text) { s_Composing = std::move(text); }

    // Ends the frame: what happened in it is over.
    static void NextFrame();

  private:
    static void EndPinch();

    static inline std::vector<Touch> s_Touches;
    static inline int s_Presses = 0;
    static inline Vec2 s_Pointer;
    static inline float s_Wheel = 0;
    static inline bool s_Secondary = false;
    static inline bool s_Held[static_cast<int>(Key::Count)] = {}, s_Pressed[static_cast<int>(Key::Count)] = {};
    static inline std::string s_Typed, s_Composing;
};

}  // namespace zel
