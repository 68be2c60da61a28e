// Where the machine itself keeps players waiting: what each part of a first start costs it, and its longest frames.
#include <benchmark/benchmark.h>

#include "hidden_window.h"
#include "player.h"

namespace zel {
namespace {

class Hitches : public Player {
  public:
    Hitches() { SetUp(); }
    ~Hitches() override { TearDown(); }
    void TestBody() override {}

    void Play() {
        Start("SceneTitle");
        WaitFor("TOUCH TO START");
        Tell("to the title");
        EnterAnew();
        Tell("… to the end of the film");
        PlayUntil(IsLineAsked);
        Tell("… to the first line");
        LeaveFirstBattle();
        WaitForHome();
        Tell("… to home");
        for (const char* door : {"クエスト"}) Touch(door);
        PlayUntil([&] { return Find("出撃準備", true).has_value(); });
        Tell("… to the map");
    }

  private:
    void Frame() override {
        WaitForNetwork(0.02f);
        const double start = UsedTime();
        World::Frame(Clock::Nominal());
        Screen::Present();
        m_Lengths.push_back(UsedTime() - start);
        Input::NextFrame();
        ++frames;
    }
    // A usual frame's cost is that of the machine's GPU, which may be none; what lies above it is ours.
    void Tell(const char* what) {
        std::vector<double> lengths = std::exchange(m_Lengths, {});
        std::ranges::sort(lengths, std::greater());
        const double usual = lengths[lengths.size() / 2];
        double above = 0;
        for (const double length : lengths)
            if (length > usual * 2) above += length - usual;
        fmt::print("{:<28} {:5} frames of {:4.1f} ms, {:5.0f} ms more in hitches; longest", what, lengths.size(), usual,
                   above);
        for (std::size_t i = 0; i < std::min(lengths.size(), std::size_t{6}); ++i) fmt::print(" {:.0f}", lengths[i]);
        fmt::print("\n");
        std::fflush(stdout);
    }
    HiddenWindow m_Window{1280, 720};
    std::vector<double> m_Lengths;
};

void FirstStart(benchmark::State& state) {
    for (auto _ : state) Hitches().Play();
}
BENCHMARK(FirstStart)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace zel
