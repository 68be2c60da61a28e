// Help pages that a player sees once, when the thing that they explain first turns up in a battle.
#pragma once

#include "battle/flow/state.h"

namespace zel {

enum class BTL_TURN_STATE : int;
enum class EXTRA_INFO : int;

class BattleTurnManager;

// Does the battle, as it stands, call for this page?
bool IsExtraInfoDue(EXTRA_INFO info);

// Between two moves: when pages have to be shown, the turn shows them and then comes back to that state. True: it has
// gone there.
bool DetourToExtraInfo(BattleTurnManager& turn, BTL_TURN_STATE back_to);

// Pages that no look at the battle tells: the next detour shows them.
void CallForExtraInfo(EXTRA_INFO info);
// Somebody doesn't know what to trace: after a while the first stages tell it. `idle` is for its use.
bool DetourWhenIdle(BattleTurnManager& turn, float& idle);

}  // namespace zel
