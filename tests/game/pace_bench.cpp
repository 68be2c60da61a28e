// How long players wait and how often they tap, in game time: whoever changes a wait sees here what it does to the
// whole.
#include <benchmark/benchmark.h>

#include "app/frame/state_machine.h"
#include "battle/board/board_picture.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/turn.h"
#include "data/player/user_game_data.h"
#include "player.h"
#include "recording.h"
#include "ui/common/window.h"

namespace zel {
namespace {

// Plays through the game with the touches of Player and prints how much game time and how many
// taps each stretch took. Begin notes the counts of frames and taps, and Tell prints the
// difference without resetting it, so several calls of Tell in a row share one start. The methods
// build on each other: ToMap starts from home, Stage from the map, Fall, Flick and Victory from a
// battle that waits for a line, and Victory ends on the map again.
class Pace : public Player {
  public:
    using Player::GoHome;

    // No test runner calls SetUp and TearDown here, so the object does it over its own lifetime.
    // The members are already initialised at this point, and frames that SetUp lets pass go
    // through Pace::Frame.
    Pace() { SetUp(); }
    ~Pace() override { TearDown(); }
    // The test base class leaves this pure virtual, so without a body no Pace could be created.
    void TestBody() override {}
    void Frame() override {
        if (m_Recording) m_Recording->Frame();
        Player::Frame();
        if (std::getenv("PACE_STEPS")) TellStep();
    }
    // What the game is busy with: tells where the time goes.
    void TellStep() {
        std::string step = World::ActiveScene();
        if (IsInBattle())
            step += fmt::format(" {} {}{}", EnumText(Turn().TurnState()), Turn().TurnStateRno(),
                                Sys::Net() && Sys::Net()->IsBusy() ? " asks" : "");
        for (const char* thing : {"Missions", "Items", "Learnt", "Root_Controls"})
            if (World::Find(thing)) step += fmt::format(" {}", thing);
        if (const Ref<WindowBase> window = World::FindComponent<WindowBase>()) step += " " + window->Name();
        // Prints only when the scene or the number of taps has changed, not on each frame.
        if (step == m_Step && m_StepTaps == taps) return;
        m_Step = step, m_StepTaps = taps;
        fmt::print("    {:6.2f} {:2} {}\n", Seconds(), taps - m_Taps, step);
    }

    // Each mark tells the time since the last one, or since the start.
    void Begin() { m_Frames = frames, m_Taps = taps; }
    // The wanted time is printed beside the measured one and not compared, so a slow stretch
    // doesn't fail the run.
    void Tell(const char* what, double wanted) {
        fmt::print("{:<58} {:6.2f} s {:3} taps   wanted {:6.2f}\n", what, Seconds(), taps - m_Taps, wanted);
        std::fflush(stdout);
    }
    // Counts frames at their nominal length, so the speed of the machine doesn't matter: 150
    // frames of 0.02 s would be 3 s.
    double Seconds() const { return (frames - m_Frames) * static_cast<double>(Clock::Nominal()); }

    void FirstStart() {
        Begin();
        Start("SceneTitle");
        EnterAnew();
        PlayUntil(IsLineAsked);
        Tell("new player to the first line of one's own", 25);
        PlayUntil(
            [&] { return CurrentPlayer().m_TutorialData._status == TUTORIAL_STATUS::FIRST_LABO && SpeakingGuide(); });
        // There is no new Begin, so the 110 seconds include the 25 up to the first line.
        Tell("… to home", 110);
    }

    void ToMap() {
        Touch("クエスト");
        PlayUntil([&] { return Find("出撃準備", true).has_value(); });
    }
    void Stage(bool early_tap) {
        Touch("出撃準備");
        // The condition does some of the playing: PlayUntil asks it before acting itself, so these
        // two buttons are tapped here first.
        PlayUntil([&] {
            for (const char* button : {"バトル開始", "出発する"})  // though somebody else would do better there
                if (const auto place = Find(button, true)) Tap(*place);
            return IsInBattle() && Turn().TurnState() == BTL_TURN_STATE::BTL_START;
        });
        Begin();
        if (early_tap) Pass(0.3f), Tap({800, 450});
        Wait(IsLineAsked);
        Tell(early_tap ? "… with an early tap" : "start of a stage to the first line", early_tap ? 3.3 : 4);
    }
    void Victory() {
        while (!IsOver()) {
            // One hit point is left to each enemy and the player's own are filled up before each
            // line, so the battle is short and can't be lost through slow attrition.
            for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList) em->Param()._hp = 1;
            Setting().m_PlParam->_hp = Setting().m_PlParam->_hp_max;
            const IconList line = BestLine();
            Draw(line);
            // Set anew before each release, so after the loop the time runs from the line that
            // won. Both marks below count from there.
            Begin();
            Input::Release(1);
            Wait([] { return IsLineAsked() || IsOver(); });
        }
        Wait([&] { return Find("OK", true) || Find("次へ", true); });
        Tell("winning line to the first thing that takes a tap", 6);
        PlayUntil([&] { return Find("出撃準備", true) || Find("専用任務", true); });  // a lesson may lead to the events
        Tell("… to the map", 9);
    }
    void Fall() {
        const BoardPicture& board = PictureOfBoard();
        PanelPicture& panel = PictureOf(*Sys::Battle()->m_GridMap->GetIcon(0, 0));
        // Lifts the picture of one panel by three rows and leaves the board itself alone; what is
        // timed is its way back until it stops.
        panel.Host().SetPosition(panel.Host().Position() + Vec3{0, 3 * board.m_IconHeight, 0});
        Begin();
        Frame();
        Wait([&] {
            Sys::Battle()->m_IconManager->Execute();
            return panel.m_State == PanelPicture::STATE::STOP;
        });
        Tell("fall of three rows", 0.25);
    }
    void Flick() {
        for (int col = 0; col < 6; ++col) {
            BattleIcon& icon = *Sys::Battle()->m_GridMap->GetIcon(3, col);
            // A row of one kind can be joined from end to end, whatever the board held before.
            icon.m_Kind = BTL_ICON_KIND::HERB;
        }
        const auto at = [](int col) { return PlaceOf(Sys::Battle()->m_GridMap->GetIcon(3, col)); };
        Input::Press(1, at(0));
        Frame();
        // The finger goes from column 0 to 3 and then to 5, with one frame for each move. Six
        // panels are joined only if those it jumped over count too.
        for (const int col : {3, 5}) Input::Move(1, at(col)), Frame();
        Frame();
        fmt::print("{:<58} {:6} of 6\n", "panels joined by a flick over three a frame",
                   Turn().m_ComboChecker->ComboCount());
        // The line is given up, not released, so no turn is spent and Victory can go on from the
        // same board.
        Input::Cancel();
        Frame();
        Frame();
    }

  private:
    std::unique_ptr<Recording> m_Recording = Recording::IfWanted();
    int m_Frames = 0, m_Taps = 0, m_StepTaps = 0;
    std::string m_Step;
};

void NewPlayer(benchmark::State& state) {
    for (auto _ : state) Pace().FirstStart();
}
void Battle(benchmark::State& state) {
    for (auto _ : state) {
        Pace pace;
        pace.GoHome();
        pace.ToMap();
        pace.Stage(true);
        pace.Victory();
        pace.Stage(false);
        // Fall and Flick need a board that waits for a line, which is where Stage leaves off, so
        // they stand between Stage and Victory.
        pace.Fall();
        pace.Flick();
        pace.Victory();
        // The fifth brings an agent and a lesson, the tenth the next area with its story: these take longer.
        for (int stage = 3; stage <= 10; ++stage) {
            pace.Stage(false);
            pace.Victory();
        }
    }
}
// One iteration plays the whole course once. The figures to read are the lines from Tell, since
// the benchmark's own timer measures the machine.
BENCHMARK(Battle)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(NewPlayer)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
