// What a frame costs besides the GPU's work, where players spend their time, and what it would cost at least: the same
// triangles drawn without a game. Wanted is half as much again as that.
#include <benchmark/benchmark.h>

#include "engine/widget/last_frame.h"
#include "hidden_window.h"
#include "player.h"

namespace zel {
namespace {

class FrameCosts : public Player {
  public:
    FrameCosts() {
        SetUp();
        GoHome();
    }
    ~FrameCosts() override { TearDown(); }
    void TestBody() override {}

    void Tell(const char* where) {
        Pass(2);
        const HiddenWindow window(1600, 900);
        const double whole = usual([] { World::Frame(Clock::Nominal()); });
        const double bare = usual([] {
            Screen::Begin();
            DrawLastFrameAgain();
        });
        fmt::print("{:<8} {:5.1f} µs a frame, bare {:4.1f}: {:4.2f} times   wanted 1.5\n", where, whole, bare,
                   whole / bare);
        std::fflush(stdout);
    }
    void ToMap() {
        Touch("クエスト");
        PlayUntil([&] { return Find("出撃準備", true).has_value(); });
    }
    void ToBattle() {
        Touch("出撃準備");
        PlayUntil([&] {
            for (const char* button : {"バトル開始", "出発する"})
                if (const auto place = Find(button, true)) Tap(*place);
            return IsInBattle() && IsLineAsked();
        });
    }

  private:
    // In microseconds.
    static double usual(const std::function<void()>& draw) {
        std::vector<double> costs;
        for (int i = 0; i < 400; ++i) {
            const double start = UsedTime();
            draw();
            costs.push_back((UsedTime() - start) * 1000);
            Screen::Present();
            Input::NextFrame();
        }
        std::ranges::sort(costs);
        return costs[costs.size() / 4];
    }
};

void FrameCost(benchmark::State& state) {
    for (auto _ : state) {
        FrameCosts frames;
        frames.Tell("home");
        frames.ToMap();
        frames.Tell("map");
        frames.ToBattle();
        frames.Tell("battle");
    }
}
BENCHMARK(FrameCost)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
