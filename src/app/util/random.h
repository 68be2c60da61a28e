// Random decisions, all drawn from the shared generator unless said otherwise.
#pragma once

#include <span>

#include "engine/base/checked.h"
#include "engine/object/random.h"

namespace zel::UniUtil {

// True in `rate` of 100 cases.
bool CheckRate(int rate);
bool CheckRate(float rate);

// An index picked by its weight. When all weights are 0, any; -1 when there are none.
int DevideRandom(std::span<const int> devide);
int DevideRandom(std::span<const float> devide);

template <class T>
const T& GetRandom(const std::vector<T>& list) {
    if (list.empty()) ThrowOutOfRange(0, 0);
    return list[static_cast<std::size_t>(Random::Range(0, static_cast<int>(list.size())))];
}

// Draws an element and takes it out of the list.
template <class T>
T TakeRandom(std::vector<T>& list) {
    if (list.empty()) ThrowOutOfRange(0, 0);
    const auto at = list.begin() + Random::Range(0, static_cast<int>(list.size()));
    T taken = std::move(*at);
    list.erase(at);
    return taken;
}

template <class T>
std::vector<T> Shuffle(std::vector<T> list) {
    for (int n = static_cast<int>(list.size()); n > 1; --n)
        std::swap(list[static_cast<std::size_t>(n - 1)], list[static_cast<std::size_t>(Random::Looks().Range(0, n))]);
    return list;
}
template <class T>
std::vector<T> GetRandomList(const std::vector<T>& list, int num) {
    std::vector<T> shuffled = Shuffle(list);
    if (static_cast<int>(shuffled.size()) > num) shuffled.resize(static_cast<std::size_t>(std::max(num, 0)));
    return shuffled;
}

}  // namespace zel::UniUtil
