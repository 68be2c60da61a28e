// More room for arms, for gems.
#pragma once

#include "data/actions/action.h"

namespace zel {

struct WidenArmsBox {
    static constexpr int kMost = 2000;
    static int Price(int room) { return room < 1500 ? 100 : 700; }
    static int Wider(int room) { return room % 100 == 0 ? room + 100 : room + 200 - room % 100; }  // whole hundreds

    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

}  // namespace zel
