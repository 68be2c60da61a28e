/*
 * Plays a finger over a dealt board and checks which cells the trace checker joins into a line,
 * when it hands that line over, and whether its forecasts agree with the battle computer. Drag
 * puts the finger down and leads it from cell to cell, Line reads what has been joined so far, and
 * Release lifts the finger and tells whether a line was accepted. An accepted line stays in the
 * checker's m_ComboList, from which the forecast test hands it to the computer. The board, the
 * leader's record and the checker are shared, so later steps of a test build on what earlier ones
 * left.
 */
#include <gmock/gmock.h>

#include "../shown_board.h"
#include "app/services/effect.h"
#include "app/services/input.h"
#include "battle/agent/setup.h"
#include "battle/board/enemy_picture.h"
#include "battle/compute/computer.h"
#include "battle/model/enemy.h"
#include "battle/model/screen.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/trace/checker.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "engine/base/input.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using Path = std::vector<std::pair<int, int>>;  // cells

// A finger on the board, one cell a frame.
class TraceTest : public ShownBoardTest {
  protected:
    // The services come first and the trace object next, then the leader and the cells, and only
    // then are the computer and the checker set up, so that both start from a finished board. The
    // checker is put into FREE by hand, the state to which it also returns after a trace.
    TraceTest() {
        m_Services->Add<SysInput>(), m_Services->Add<SysEffect>();
        const Ref<SceneObject> screen = &Battle().m_UIController->Host();
        screen->SetScale(View::kWorldPerUnit);
        SetTemplateFinisher([](SceneObject&) {});
        m_Trace = Instantiate(ReadTemplate("trace", kTrace))->GetBelow<TraceComboChecker>(true);

        PlayerParam& pl = Leader();
        Init(pl, Params::Battle()->PlInitialParam);
        SetAgentParam(pl, *AgentDef::GetSampleStatus(AGENT_ID{1}), false);
        ApplyFixParam(pl);
        // Life and armour stay below their maximum to leave room for recovery, and critical hits
        // are ruled out so that a forecast of damage can be compared with the outcome to the
        // point.
        pl._hp = 500, pl._hp_max = 1000, pl._durability = 100, pl._durability_max = 400;
        pl._recover_herb = pl._recover_repair = 5;
        pl._critical = pl._critical_add = 0;
        // Each string is a row, counted from 0 at the top of the list. The X at row 1, column 1 is
        // the enemy among the A panels; H fills rows 2 and 3, R rows 4 and 5, and E the right
        // half.
        Deal({"AAAEEE", "AXAEEE", "HHHEEE", "HHHEEE", "RRREEE", "RRREEE"});
        Computer().SetUp();
        m_Trace->SetUp();
        m_Trace->SetState(TraceComboChecker::STATE::FREE);
        View::Entries();  // looks for the cameras, as there is no picture
    }
    // Execute has to run before NextFrame, which ends the input of this frame. The result is true
    // in the frame in which the checker hands over a line.
    bool Frame() {
        World::Frame(1 / 60.f);
        const bool done = m_Trace->Execute();
        Input::NextFrame();
        return done;
    }
    static Vec2 PixelOf(int row, int col) { return View::ToPixel(At(row, col).Host().WorldPosition()); }
    // The first cell is visited twice, by the press and by the first move, which must not lengthen
    // the line. The finger is still down at the end, so that Line can be read before Release.
    void Drag(const Path& path) {
        Input::Press(1, PixelOf(path[0].first, path[0].second));
        Frame();
        for (const auto& [row, col] : path) {
            Input::Move(1, PixelOf(row, col));
            Frame();
        }
    }
    // Both frames run whatever the first returns, because each is stored before the two are
    // joined. A line may thus be reported in either of them.
    bool Release() {
        Input::Release(1);
        const bool first = Frame(), second = Frame();
        return first || second;
    }
    Path Line() const {
        Path line;
        for (const Ref<BattleIcon>& icon : m_Trace->m_ComboList) line.push_back({icon->m_Row, icon->m_Col});
        return line;
    }
    Ref<TraceComboChecker> m_Trace;

  private:
    // A few children stand in for many fields: L alone serves as label, back, signs, title and
    // words, and the eight places of the switcher take turns with A and P.
    static constexpr const char* kTrace = R"({"name": "Trace",
        "TraceComboChecker": {"m_Trace_Focus": "Finger", "m_Label_TotalPlAtk": "A", "m_Label_TotalPercent": "P",
            "m_Label_TotalKind": "K", "m_LimitCombo": "L", "m_Switch_TotalKind": "K", "m_Anim_TotalKind": "K",
            "m_LineSpriteEffecter": "Line", "m_LineEffecter": "Line"},
        "children": [
            {"name": "Finger", "BattleUITraceFocus": {}}, {"name": "A", "Label": {}}, {"name": "P", "Label": {}},
            {"name": "K", "Label": {}, "AnimLocalScale": {}, "UIObjectSwitcher": {"m_Objects": ["A", "P", "A", "P", "A", "P", "A", "P"]}},
            {"name": "L", "Label": {}, "Sprite": {},
             "TraceLimitCombo": {"m_Finger": "Finger", "m_Back": "L", "m_Sign_Left": "L", "m_Sign_Right": "L", "m_Title": "L", "m_Words": "L"}},
            {"name": "Line", "BattleUITraceLineSpriteEffecter": {"_Res_Line": "S", "_Res_PointEffect": "S"},
             "BattleUITraceLineEffecter": {"_Res_Line": "B"},
             "children": [{"name": "S", "Sprite": {}}, {"name": "B", "Polyline": {}}]}]})";
};

// The table gives the path of the finger, the line that should come of it and whether it counts.
// Going back a cell takes the last one off, and the two cells left are too few, so the count falls
// to 0. Moving from column 0 straight to column 2 still picks up the cell between them.
TEST_F(TraceTest, LinesFollowTheFinger) {
    const struct {
        const char* what;
        Path finger, line;
        bool counts;
    } cases[] = {
        {"on", {{2, 0}, {2, 1}, {3, 2}}, {{2, 0}, {2, 1}, {3, 2}}, true},
        {"one back", {{2, 0}, {2, 1}, {2, 2}, {2, 1}}, {{2, 0}, {2, 1}}, false},
        {"never across itself", {{2, 0}, {2, 1}, {3, 1}, {2, 0}}, {{2, 0}, {2, 1}, {3, 1}}, true},
        {"quickly", {{2, 0}, {2, 2}}, {{2, 0}, {2, 1}, {2, 2}}, true},
        {"in one kind", {{3, 0}, {3, 1}, {4, 1}, {3, 2}}, {{3, 0}, {3, 1}, {3, 2}}, true},
        {"through enemies with guns", {{0, 0}, {1, 1}, {0, 2}}, {{0, 0}, {1, 1}, {0, 2}}, true},
    };
    // Nothing is computed between the cases, so all of them find the same board.
    for (const auto& [what, finger, line, counts] : cases) {
        SCOPED_TRACE(what);
        Drag(finger);
        EXPECT_EQ(Line(), line);
        EXPECT_EQ(Release(), counts);
        EXPECT_EQ(m_Trace->ComboCount(), counts ? static_cast<int>(line.size()) : 0);
        EXPECT_EQ(m_Trace->m_State, TraceComboChecker::STATE::FREE);

        // In one long frame, right after a tap and before the mouse goes on.
        Input::Press(1, PixelOf(5, 5)), Input::Release(1);
        // Two frames let the tap pass through before the real trace is queued.
        Frame(), Frame();
        Input::Press(1, PixelOf(finger[0].first, finger[0].second));
        // All moves and the release are queued without a frame between them, so the checker has to
        // work through them in order. The move after the release must not add a cell.
        for (const auto& [row, col] : finger) Input::Move(1, PixelOf(row, col));
        Input::Release(1), Input::Move(1, PixelOf(5, 0));
        int lines = 0;
        // The sum of the results shows that the line is reported exactly once when it counts, and
        // not at all when it doesn't.
        for (int frame = 0; frame < 7; ++frame) lines += Frame();
        EXPECT_EQ(lines, counts);
        EXPECT_EQ(m_Trace->ComboCount(), counts ? static_cast<int>(line.size()) : 0);
    }
}

TEST_F(TraceTest, SomeTracesAreNotTaken) {
    Battle().m_UIController->isOpenPause = true;
    Drag({{2, 0}, {2, 1}, {2, 2}});
    EXPECT_TRUE(Line().empty());
    Release();
    Battle().m_UIController->isOpenPause = false;

    // The box covers the board and takes touches itself, so the finger doesn't reach the cells
    // behind it.
    const Ref<Widget> box = SceneObject::New("Box", &Battle().m_UIController->Host())->Add<Widget>();
    box->depth = 1000;
    box->width = box->height = 2000;
    box->Host().Add<TouchArea>();
    Drag({{2, 0}, {2, 1}, {2, 2}});
    EXPECT_TRUE(Line().empty()) << "behind a box";
    Release();
    box->Host().DestroyNow();

    Drag({{2, 0}, {2, 1}, {2, 2}});
    // Drop gives up the line while the finger is still down; lifting it afterwards must not hand
    // anything over.
    m_Trace->Drop();
    EXPECT_FALSE(Release());
    EXPECT_TRUE(Line().empty());

    // The rock lies between columns 0 and 2. The line starts at column 0, can't enter column 1,
    // and column 2 is too far away to be joined.
    At(2, 1).ApplyStatus(BTL_ICON_STATUS::ROCK, false);
    Drag({{2, 0}, {2, 1}, {2, 2}});
    EXPECT_THAT(Line(), testing::SizeIs(1)) << "no neighbour";
    Release();

    Drag({{3, 0}, {3, 1}, {3, 2}});
    Input::Cancel();  // another window came to the front
    EXPECT_FALSE(Frame() || Frame());
    EXPECT_TRUE(Line().empty());

    // With a locked trace, a start outside the three given cells joins nothing. The second path
    // strays to row 5 on its way, and the line is accepted nevertheless.
    Board().m_IconLockTrace = {&At(4, 0), &At(4, 1), &At(4, 2)};
    Drag({{3, 0}, {3, 1}, {3, 2}});
    EXPECT_TRUE(Line().empty());
    Release();
    Drag({{4, 0}, {4, 1}, {5, 1}, {4, 2}});
    EXPECT_TRUE(Release());
}

TEST_F(TraceTest, FromFifteenSuppliesOnTheLineTellsWhatElseItBrings) {
    const auto part = [](const char* name) { return World::Find("Trace")->FindBelow(name); };
    Path snake;
    // Even rows run from column 3 to 5 and odd ones back from 5 to 3, so each step goes to a
    // neighbour. Five rows of three make fifteen cells.
    for (int row = 0; row < 5; ++row)
        for (int i = 0; i < 3; ++i) snake.push_back({row, row % 2 ? 5 - i : 3 + i});
    // Fourteen cells are drawn first, to show that the notice is still hidden one short of the
    // limit.
    Drag({snake.begin(), snake.end() - 1});
    EXPECT_FALSE(part("L")->ActiveSelf());
    Input::Move(1, PixelOf(snake.back().first, snake.back().second));
    Frame();
    EXPECT_TRUE(part("L")->ActiveSelf());
    EXPECT_THAT(part("L")->Get<Label>()->text, testing::HasSubstr("スキル"));
    Release();
    // Half a second is time enough for the notice to go away.
    for (int frame = 0; frame < 30; ++frame) Frame();
    EXPECT_FALSE(part("L")->ActiveSelf());
}

// The preview reckons by itself. It has to come to what the computer makes of the line.
TEST_F(TraceTest, WhatIsForetoldHappens) {
    EnemyParam& foe = At(1, 1).m_Enemy->Param();
    // So much life keeps the enemy standing, so that the whole blow can be read from what is lost.
    foe._hp = foe._hp_max = 100000;
    Drag({{0, 0}, {0, 1}, {0, 2}, {1, 1}});
    const int dmg = m_Trace->calcEmDmgVal(*At(1, 1).m_Enemy);
    EXPECT_GT(dmg, 100);
    EXPECT_FALSE(PictureOf(At(1, 1)).m_EnemyLook->m_IsDispEmDeath);
    foe._hp = dmg;  // just enough
    // The forecast has to be made anew for the changed life: stepping back to the cell before
    // takes the enemy off the line, and stepping on again adds it.
    Input::Move(1, PixelOf(0, 2));
    Frame();
    Input::Move(1, PixelOf(1, 1));
    Frame();
    EXPECT_TRUE(PictureOf(At(1, 1)).m_EnemyLook->m_IsDispEmDeath);
    ASSERT_TRUE(Release());
    // Life is put back before computing, as the blow would otherwise end at 0 and hide any damage
    // beyond it.
    foe._hp = 100000;
    Computer().RequestFlush(m_Trace->m_ComboList);
    Computer().DoComputePl();
    EXPECT_EQ(foe._hp, 100000 - dmg);
    Leader()._is_god_breaker_mode = Leader()._is_god_breaker_step = 1;  // for traces alone
    // The accepted line is still in the checker, so the same cells are reckoned again under the
    // new mode without another trace.
    const int more = m_Trace->calcEmDmgVal(*At(1, 1).m_Enemy);
    EXPECT_GT(more, dmg);
    Computer().RequestFlush(m_Trace->m_ComboList);
    Computer().DoComputePl();
    EXPECT_EQ(foe._hp, 100000 - dmg - more);

    Leader()._energy_num = 10;
    Leader()._next_energy_num = 100;
    Leader()._is_vacation_b = 3;  // panels hold more
    Drag({{0, 3}, {0, 4}, {0, 5}});
    // The forecast is read while the finger is down and before the computer changes the gauge. The
    // rate is cut to a whole percent for the comparison, not rounded.
    const int percent = m_Trace->calcTotalPercentVal();
    ASSERT_TRUE(Release());
    Computer().RequestFlush(m_Trace->m_ComboList);
    Computer().DoComputePl();
    EXPECT_EQ(static_cast<int>(Leader().GetCurrentEngGaugeRate() * 100), percent);

    Leader()._is_armor_break = true;
    Leader()._has_ex_skill = true;  // which only keeps energy out
    Leader()._next_repair_num = 100;
    // Three R panels on a broken armour fill the repair gauge, so here the same forecast method
    // speaks of repair instead of energy.
    Drag({{4, 0}, {4, 1}, {4, 2}});
    const int repaired = m_Trace->calcTotalPercentVal();
    EXPECT_GT(repaired, 0);
    ASSERT_TRUE(Release());
    Computer().RequestFlush(m_Trace->m_ComboList);
    Computer().DoComputePl();
    EXPECT_EQ(static_cast<int>(Leader().GetCurrentRepairGaugeRate() * 100), repaired);
}

}  // namespace
}  // namespace zel
