/*
 * Finds the look and the words for a rectangle's status by walking a short fixed table, whose
 * entries last as long as the program, so callers may keep the reference.
 */
#include "battle/board/areas.h"

namespace zel {

const GroundArea& AreaOf(BTL_MAP_RECT_STATUS status) {
    using enum BTL_MAP_RECT_STATUS;
    static const GroundArea kAreas[] = {
        {RINPUN, {1, 0.55f, 0.85f, 1}, "cell_cloud", "りんぷん", "なぞると、はじけて傷つく。しびれることもある。"},
        {PLUTO, {0.62f, 0.4f, 1, 1}, "cell_skull", "くらい床", "なぞると、はじけて傷つく。しびれることもある。"},
        {ROCKFALL, {0.8f, 0.62f, 0.42f, 1}, "cell_spikes", "落石", "なぞると、落ちてくる岩でシールドが傷つく。"},
        {BAKUFUN, {1, 0.82f, 0.25f, 1}, "cell_bomb", "はじける粉", "なぞると、はじけて傷つき、傷がひらく。"},
        {MOUKA, {1, 0.4f, 0.2f, 1}, "fire", "猛火", "なぞると、HPもシールドも大きくけずられる。"}};
    static const GroundArea kOurs{NORMAL, {0.45f, 1, 0.75f, 1}, "cell_good", "仲間の陣", "仲間の力がはたらく場所。"};
    for (const GroundArea& area : kAreas)
        if (area.status == status) return area;
    // A status without a row, NORMAL included, gets this entry.
    return kOurs;
}

}  // namespace zel
