// What an agent's way to fight and guns of its own do to whom it traces, besides the marks of its shots; and what comes
// of marks that somebody has put on an enemy before.
#pragma once

#include "battle/model/lists.h"

namespace zel {

class Enemy;
struct BattleIconComputeResult;
struct BattlePursueParam;
struct PlayerParam;

void LeaveOwnMarks(const PlayerParam& pl, const IconList& traced, Enemy& em, BattleIconComputeResult& result);
float KillRateOfOwnGuns(const PlayerParam& pl, const IconList& traced);  // a part of one

// Those who bear a mark are struck once more by whoever has put it on them, as hard as its stock was then. Still
// without a target.
List<BattlePursueParam> PursuitsOfMarked(const Enemy& em, const List<Ptr<PlayerParam>>& party);

}  // namespace zel
