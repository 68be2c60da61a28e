/*
 * Sells more room for arms, up to a cap, for gems.
 */
#include "data/actions/room.h"

#include "data/player/user_game_data.h"

namespace zel {

Refusal WidenArmsBox::Check(const UserGameData& player) const {
    const int room = player.m_Inventory._arms->_max_count;
    if (room >= kMost) return "武具最大所持数が上限です\nこれ以上拡張は出来ません";
    if (player.m_GemData.GetAmount() < Price(room)) return "ジェムが不足しています";
    return {};
}
void WidenArmsBox::Do(UserGameData& player) const {
    int& room = player.m_Inventory._arms->_max_count;
    // Pay first: room is a reference, and the price depends on its old value. From 1950 it costs
    // 700, and 2100 is cut to 2000.
    player.SubGem(Price(room), false);
    room = std::min(Wider(room), kMost);
}

}  // namespace zel
