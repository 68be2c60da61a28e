// Which boards can be played.
#pragma once

namespace zel {

// Whether three panels of the kind hang together, straight or across, on a square board of numbers.
template <class Map>
bool IsAbleChain(int kind, const Map& map) {
    const int size = static_cast<int>(map.size());
    const auto is = [&](int row, int col) {
        return row >= 0 && row < size && col >= 0 && col < size &&
               map[static_cast<std::size_t>(row)][static_cast<std::size_t>(col)] == kind;
    };
    for (int row = 0; row < size; ++row)
        for (int col = 0; col < size; ++col) {
            if (!is(row, col)) continue;
            int neighbours = -1;  // it counts itself
            for (int r = row - 1; r <= row + 1; ++r)
                for (int c = col - 1; c <= col + 1; ++c) neighbours += is(r, c);
            if (neighbours >= 2) return true;
        }
    return false;
}

}  // namespace zel
