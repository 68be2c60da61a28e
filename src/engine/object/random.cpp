/*
 * Gives out random numbers from a 64-bit state that Next moves on with each draw, and keeps two
 * generators made at first use: Shared, seeded with 1, and Looks, seeded from the clock.
 */
#include "engine/object/random.h"

#include <bit>

#include "engine/object/clock.h"

namespace zel {

// PCG-XSH-RR: small, quick, and good enough for any table of chances.
void RandomSource::Seed(std::int32_t seed) {
    m_State = 0;
    Next();
    m_State += static_cast<std::uint32_t>(seed);
    Next();
}

std::uint32_t RandomSource::Next() {
    const std::uint64_t state = m_State;
    m_State = state * 6364136223846793005ULL + 1442695040888963407ULL;
    return std::rotr(static_cast<std::uint32_t>((state >> 18 ^ state) >> 27), static_cast<int>(state >> 59));
}

int RandomSource::Range(int from, int to) {
    const std::uint64_t draw = Next();
    const std::int64_t width = static_cast<std::int64_t>(to) - from;
    // Scales the 32-bit draw to the width without a division: for 10 to 16, a draw of 2147483648
    // gives 10 + 3 = 13. Both factors stay below 2^32, so the product fits 64 bits.
    return width > 0
               ? static_cast<int>(from + static_cast<std::int64_t>(draw * static_cast<std::uint64_t>(width) >> 32))
               : from;
}

float RandomSource::Range(float from, float to) {
    // 24 bits fit a float exactly, and the highest, 16777215, makes t exactly 1.
    const float t = static_cast<float>(Next() >> 8) / 16777215.f;
    return from + (to - from) * t;
}

RandomSource& Random::Shared() {
    static RandomSource shared(1);
    return shared;
}

RandomSource& Random::Looks() {
    static RandomSource looks(Clock::Ticks());
    return looks;
}

}  // namespace zel
