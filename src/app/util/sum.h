// What players have stays within what a number can hold, whatever is added to it.
#pragma once

#include <algorithm>
#include <cstdint>

namespace zel {

inline int Sum(int a, int b) {
    constexpr std::int64_t kMost = 2'000'000'000;
    return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{a} + b, 0, kMost));
}

}  // namespace zel
