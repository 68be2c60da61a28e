// A bag that is full: the page has to be there within a frame or two, and scroll without a hitch.
#include <benchmark/benchmark.h>

#include "app/frame/service.h"
#include "data/actions/action.h"
#include "data/defs/params.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/net/files.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"
#include "engine/widget/row_list.h"
#include "screens/arms/page.h"

namespace zel {
namespace {

// Times the opening of the arms page and its scrolling, both with a bag filled to its limit. Both
// benchmarks call Fill before their timed loops, and its static flag lets the setup run once per
// process. The player folder is set before anything is loaded, and the params and SystemInstance
// come before the data store that is taken from Sys.
void Fill() {
    static bool is_full = false;
    if (std::exchange(is_full, true)) return;
    std::string folder = "/tmp/arms-XXXXXX";  // nobody's save is touched
    if (mkdtemp(folder.data())) SetPlayerFolder(folder);
    InstallTemplateFinisher();
    Params::LoadAtStart();
    SceneObject::New("SystemInstance")->Add<SystemInstance>();
    SystemInstance::I()->LoadSubSystem();
    SysDataStore& store = *Sys::DataStore();
    store.LoadAssetBundleMasterData();
    store.InitUserGameDataSetting();
    ArmsInventoryList& arms = *store.m_UserGameData->m_Inventory._arms;
    // The ids repeat after twelve items: i = 7 gives 3001 + 3 + 20 + 100 = 3124. The loop ends
    // because AddItem raises Count.
    for (int i = 0; arms.Count() < arms._max_count; ++i)
        arms.AddItem(3001 + i % 4 + 20 * (i % 3) + 100 * (i % 2), 1, true);
}

void OpenFullBag(benchmark::State& state) {
    Fill();
    for (auto _ : state) {
        const auto page = Open<ArmsPage>("");
        World::Frame(Clock::Nominal());
    }
    state.counters["arms"] = CurrentPlayer().m_Inventory._arms->Count();
}
BENCHMARK(OpenFullBag)->Iterations(20)->Unit(benchmark::kMillisecond);

void ScrollFullBag(benchmark::State& state) {
    Fill();
    const auto page = Open<ArmsPage>("");
    // Sixty frames go by untimed, so the cost of opening stays out of the scrolling figures.
    for (int i = 0; i < 60; ++i) World::Frame(Clock::Nominal());
    for (auto _ : state) {
        // Over 240 iterations this moves the list by 21600, about 120 rows.
        page->List_Things->View()->MoveRelative({0, 90});  // half a row
        World::Frame(Clock::Nominal());
    }
    int last = 0;
    // Finds the highest index for which RowAt gives a row, which shows how far the scrolling came.
    for (int row = 0; row < page->List_Things->Count(); ++row)
        if (page->List_Things->RowAt(row)) last = row;
    state.counters["last"] = last;
}
BENCHMARK(ScrollFullBag)->Iterations(240)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace zel
