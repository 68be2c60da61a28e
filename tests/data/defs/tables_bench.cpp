/*
 * Measures how long content takes to load and to read. Start and EnemiesOfABattle load their
 * tables anew in each round and are shown in milliseconds. Row loads one table beforehand and
 * times just the access to a row. DoNotOptimize keeps the compiler from dropping results that
 * nobody uses.
 */
#include <benchmark/benchmark.h>

#include "data/defs/params.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/quests.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"

namespace zel {
namespace {

// Everything that the game reads before its title appears.
void Start(benchmark::State& state) {
    for (auto _ : state) {
        Params::LoadAtStart();
        benchmark::DoNotOptimize(LoadTable<item_master_tbl>("Data/Arms/item_master_tbl"));
        benchmark::DoNotOptimize(LoadTable<skill_master_tbl>("Data/Arms/skill_master_tbl"));
        benchmark::DoNotOptimize(LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl"));
        benchmark::DoNotOptimize(LoadTable<camp_cat_master_tbl>("Data/Arms/camp_cat_master_tbl"));
        benchmark::DoNotOptimize(LoadTable<Novel_Tbl>("Data/Setting/Novel_Tbl"));
        benchmark::DoNotOptimize(LoadTable<Acv_Tbl>("Data/Setting/Acv_tbl"));
        benchmark::DoNotOptimize(LoadTable<Trace_Logic_Condition>("Data/Battle/Trace_Logic_Condition"));
    }
}
BENCHMARK(Start)->Unit(benchmark::kMillisecond);

void EnemiesOfABattle(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(SO_EnemyReferenceData::Load("Data/Enemy/EnemyReferenceData_Normal"));
}
BENCHMARK(EnemiesOfABattle)->Unit(benchmark::kMillisecond);

void Row(benchmark::State& state) {
    // Loaded outside the loop, so it isn't timed. The table must stay alive as long as the
    // reference to its rows is used.
    const auto table = LoadTable<agent_growth_tbl>("Data/Agent/Agent_growth_tbl_Attack");
    const List<agent_growth_tblRow>& rows = table->Find("ag_no1");
    std::size_t level = 0;
    // The index moves on in each round, from 1 to 89 and then to 0, so the sheet must have at
    // least 90 rows.
    for (auto _ : state) benchmark::DoNotOptimize(rows[level = (level + 1) % 90]._hp);
}
BENCHMARK(Row);

}  // namespace
}  // namespace zel
