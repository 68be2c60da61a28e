#include "battle/model/turn_manager.h"

#include <gmock/gmock.h>

#include "../board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/panel.h"
#include "battle/model/screen.h"
#include "data/defs/enums/turn.h"
#include "data/player/data_store.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"

namespace zel {

namespace {
std::string g_Told;
}

// Two states that tell what becomes of them, and the one between them.
struct State_BattleTurn_Idle : BattleTurnState {
    COMPONENT(State_BattleTurn_Idle, BattleTurnState)
};
struct State_BattleTurn_EnemyTurnCheck : BattleTurnState {
    COMPONENT(State_BattleTurn_EnemyTurnCheck, BattleTurnState)
    void Enter() override { m_Rno = 0, g_Told += "enter check, "; }
    void Exit() override { g_Told += "exit check, "; }
    void Move() override { g_Told += fmt::format("check {}, ", m_Rno); }
};
struct State_BattleTurn_TurnEnd : BattleTurnState {
    COMPONENT(State_BattleTurn_TurnEnd, BattleTurnState)
    void Enter() override { m_Rno = 0; }
    // Counting up after each move shows in the log at which step the state was entered or resumed.
    // It tells nothing of its exit, so leaving it is silent.
    void Move() override { g_Told += fmt::format("end {}, ", m_Rno++); }
};
FIELDS(State_BattleTurn_Idle)
FIELDS(State_BattleTurn_EnemyTurnCheck)
FIELDS(State_BattleTurn_TurnEnd)

namespace {

using enum BTL_TURN_STATE;

class TurnManagerTest : public BoardTest {
  protected:
    TurnManagerTest() {
        g_Told.clear();
        SceneObject::New("Screen")->Add<BattleScreen>();
        Battle().SetUpUI();
        Battle().SetUp();
    }
    static BattleTurnManager& Turns() { return *Battle().m_TurnManager; }
    // Reading empties the log, so each expectation covers only what happened since the last one.
    static std::string Told() { return std::exchange(g_Told, ""); }
};

TEST_F(TurnManagerTest, AQueuedStateBeginsAtOnce) {
    Battle().Execute();
    EXPECT_EQ(Told(), "") << "the battle hasn't begun";
    Battle().IsActive = true;
    Turns().AddTurnQueue({TURN_END});
    // The interrupt goes ahead of TURN_END, though it was added later.
    Turns().AddTurnQueueInterrupt({ENEMY_TURN_CHECK, IDLE});
    Battle().Execute();
    EXPECT_EQ(Told(), "enter check, check 0, ");
    Turns().NextState();
    Battle().Execute();
    // IDLE was queued between the two, yet it takes no turn of its own: a single Execute already
    // moves TURN_END.
    EXPECT_EQ(Told(), "exit check, end 0, ");
    EXPECT_EQ(Turns().TurnState(), TURN_END);
}

TEST_F(TurnManagerTest, AReservedStateGoesOnWhereItWasLeft) {
    Battle().IsActive = true;
    Turns().AddTurnQueue({TURN_END});
    // This leaves the queue alone. The first move then reads step 2, not the 0 that Enter sets.
    Turns().SetState(TURN_END, 2);
    Battle().Execute();
    // The move has raised the step from 2 to 3, and 3 is what comes back after the check.
    Turns().SetReserveState(TURN_END, Turns().TurnStateRno());
    Turns().SetState(ENEMY_TURN_CHECK);
    Turns().NextState();
    Battle().Execute();
    EXPECT_EQ(Told(), "end 2, enter check, exit check, end 3, ");
    EXPECT_FALSE(Turns().CheckReserveState());
    // The reservation is used up by now, so this takes the TURN_END still queued, which starts
    // from 0. After it the queue is empty.
    Turns().NextState();
    EXPECT_EQ(Turns().TurnStateRno(), 0) << "the queue waited";
    Turns().NextState();
    EXPECT_EQ(Turns().TurnState(), IDLE);
}

TEST_F(TurnManagerTest, DeadBossesNoLongerAct) {
    Deal({"XXXEEE", "AAAAAA", "RRRRRR", "HHHHHH", "EEEEEE", "RRRRRR"});
    const EnemyList& all = Battle().m_EnemyManager->m_EmList;
    // The two dead ones are neighbours in the list, so removing the first mustn't skip the second.
    all[0]->SetDeath(), all[1]->SetDeath();
    Turns().m_ReqActBossExt1List = all;
    Turns().UpdateReqActBossList();
    EXPECT_THAT(Turns().m_ReqActBossExt1List, testing::ElementsAre(all[2]));
}

}  // namespace
}  // namespace zel
