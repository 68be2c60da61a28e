/*
 * Sets up the turn manager and the screen and marks the battle as active before it enters the
 * first state, so that this state finds them ready.
 */
#include "battle/flow/begin.h"

#include "battle/model/hub.h"
#include "battle/model/turn_manager.h"
#include "battle/ui/screen.h"

namespace zel {

void BeginTurns(BTL_TURN_STATE first) {
    SysBattle& battle = *Sys::Battle();
    battle.m_TurnManager->SetUp();
    BattleUIController& screen = static_cast<BattleUIController&>(*battle.m_UIController);
    screen.SetUp(battle.m_Setting);
    screen.m_UIStatus->InitialApplyImmediate(false, false);
    battle.IsActive = true;
    battle.m_TurnManager->SetState(first);
}

}  // namespace zel
