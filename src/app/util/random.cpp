/*
 * Turns draws from the shared generator into yes-or-no answers and weighted picks. A pick lays the
 * weights end to end, draws a point on that line and walks along until it finds the stretch that
 * holds it.
 */
#include "app/util/random.h"

#include <numeric>

namespace zel::UniUtil {

bool CheckRate(int rate) { return Random::Range(0, 100) < rate; }
bool CheckRate(float rate) { return (Random::Range(0.f, 1.f) + 0.00000001f) * 100 < rate; }

// Battles replay from their seed, so the number of draws counts: the first is made even when it decides nothing.
int DevideRandom(std::span<const int> devide) {
    const int sum = std::accumulate(devide.begin(), devide.end(), 0);
    const int drawn = Random::Range(0, sum);
    if (sum == 0) return devide.empty() ? -1 : Random::Range(0, static_cast<int>(devide.size()));
    int reached = 0;
    // A weight of 0 spans nothing here and can't be picked: with 2, 0, 3 a draw of 2 passes the
    // first two and gives index 2.
    for (std::size_t i = 0; i < devide.size(); ++i) {
        if (reached <= drawn && drawn < reached + devide[i]) return static_cast<int>(i);
        reached += devide[i];
    }
    return -1;
}

int DevideRandom(std::span<const float> devide) {
    const float sum = std::accumulate(devide.begin(), devide.end(), 0.f);
    const float drawn = Random::Range(0.f, sum);
    if (sum == 0) return devide.empty() ? -1 : Random::Range(0, static_cast<int>(devide.size()));
    float reached = 0;
    for (std::size_t i = 0; i < devide.size(); ++i) {
        if (reached <= drawn && drawn <= reached + devide[i]) return static_cast<int>(i);
        reached += devide[i];
    }
    return -1;
}

}  // namespace zel::UniUtil
