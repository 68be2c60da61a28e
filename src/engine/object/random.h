// Random numbers. The shared generator drives everything that a battle's seed must bring back; use it on the main
// thread only. A generator of one's own serves everywhere else.
#pragma once

#include <cstdint>

#include "engine/base/math.h"

namespace zel {

class RandomSource {
  public:
    explicit RandomSource(std::int32_t seed) { Seed(seed); }

    void Seed(std::int32_t seed);
    std::uint32_t Next();
    // From `from` to below `to`; an empty range gives `from`, and still takes a draw.
    int Range(int from, int to);
    // From `from` to `to`, both included.
    float Range(float from, float to);

  private:
    std::uint64_t m_State = 0;
};

namespace Random {
RandomSource& Shared();
// Decides what is only looked at: a battle's seed must not change the pictures, nor the other way round.
RandomSource& Looks();
inline void Seed(std::int32_t seed) { Shared().Seed(seed); }
inline int Range(int from, int to) { return Shared().Range(from, to); }
inline float Range(float from, float to) { return Shared().Range(from, to); }
}  // namespace Random

}  // namespace zel
