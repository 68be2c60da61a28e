// What a turn costs: the search for a line on a full board, which people wait for, and all that follows from it; 50 µs
// of that are wanted.
#include <benchmark/benchmark.h>

#include <chrono>

#include "app/frame/state_machine.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/battle_setting.h"
#include "battle/simulate/simulate.h"
#include "engine/net/files.h"
#include "engine/widget/finisher.h"

namespace zel {
namespace {

using Time = std::chrono::steady_clock;

class AutomaticPlayer : public SimulatedPlayer {
  public:
    bool UseSkill() override { return false; }
    IconList Trace() override {
        const Time::time_point start = Time::now();
        if (Sys::Battle()->Setting().m_TurnNum > 1) playing += start - m_Traced;
        ++turns;
        Sys::Battle()->m_IconManager->FindTraces();
        Computer().DoComputeAutoTrace();
        searching += (m_Traced = Time::now()) - start;
        return Computer().m_ReqFlushComboList;
    }
    int turns = 0;
    std::chrono::duration<double> searching{}, playing{};

  private:
    Time::time_point m_Traced;
};

void Turn(benchmark::State& state) {
    std::string folder = "/tmp/turns-XXXXXX";  // nobody's save is touched
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder");
    SetPlayerFolder(folder);
    InstallTemplateFinisher();
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 60);
    AutomaticPlayer player;
    int seed = 0;
    for (auto _ : state) simulation.Fight({{AGENT_ID{1}}, 45}, ++seed, player);
    state.counters["search"] = player.searching.count() / player.turns;
    state.counters["play"] = player.playing.count() / player.turns;
    state.SetLabel("wanted: play 50u");
}
BENCHMARK(Turn)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace zel
