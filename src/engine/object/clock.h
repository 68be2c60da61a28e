// The clocks of the game. Waits that may stop use Delta, waits that must not use Nominal or Real.
#pragma once

#include <cstdint>

namespace zel {

class Clock {
  public:
    // Game time that the last frame took; 0 while the scale is 0. A hiccup counts as a third of a second at most.
    static float Delta() { return s_Delta; }
    // Game time since the start.
    static double Now() { return s_Now; }
    // 1 / the target rate, whatever the last frame really took.
    static float Nominal() { return 1.f / static_cast<float>(s_Rate); }
    // Seconds since the start that nothing stops.
    static double Real() { return s_Real; }
    static int Frame() { return s_Frame; }
    // Milliseconds of a running counter, for seeds.
    static std::int32_t Ticks();

    static int Rate() { return s_Rate; }
    static void SetRate(int framesPerSecond) { s_Rate = framesPerSecond > 0 ? framesPerSecond : 60; }
    static float Scale() { return s_Scale; }
    static void SetScale(float scale) { s_Scale = scale; }

  private:
    friend struct WorldAccess;
    static void Advance(float seconds);

    static inline float s_Delta = 0, s_Scale = 1;
    static inline double s_Now = 0, s_Real = 0;
    static inline int s_Frame = 0, s_Rate = 60;
};

}  // namespace zel
