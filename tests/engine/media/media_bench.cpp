/*
 * Measures how long the sound bank takes to make single effects and whole tunes, each asked for by
 * name in every round.
 */
#include <benchmark/benchmark.h>

#include "engine/media/sound_bank.h"

using namespace zel;

static void Effect(benchmark::State& state, const char* name) {
    for (auto _ : state) benchmark::DoNotOptimize(SoundBank::Game().Sound(name));
}
BENCHMARK_CAPTURE(Effect, button, "lab_002_select_small")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Effect, explosion, "bossexplode")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Effect, fanfare, "animation_gacha_rarity_ssr")->Unit(benchmark::kMillisecond);

// The rate is minutes of music per second of work.
static void Tune(benchmark::State& state, const char* name) {
    double minutes = 0;
    // The length is in samples, so it is divided by the rate and by 60. Minutes add up over all
    // rounds, because kIsRate divides the sum by the time of the whole run.
    for (auto _ : state) minutes += SoundBank::Game().Music(name, true).length / 60. / kSoundRate;
    state.counters["minutes"] = benchmark::Counter(minutes, benchmark::Counter::kIsRate);
}
BENCHMARK_CAPTURE(Tune, title, "bgm_001")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Tune, battle, "bgm_002")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Tune, home, "bgm_003")->Unit(benchmark::kMillisecond);
