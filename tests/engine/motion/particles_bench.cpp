// One second of a large effect, a frame at a time.
#include <benchmark/benchmark.h>

#include "engine/motion/particles.h"
#include "engine/object/world.h"

using namespace zel;

static void ManyParticles(benchmark::State& state) {
    const Ref<SceneObject> object = SceneObject::New("effect");
    const Ref<ParticleSystem> effect = object->Add<ParticleSystem>();
    effect->looping = true;
    effect->most = static_cast<int>(state.range(0));
    // At 5000 the effect would give off 10000 particles a second that live for one second each, so
    // it presses against its limit.
    effect->rate = static_cast<float>(state.range(0)) * 2;
    effect->lifetime = 1;
    // Two seconds pass unmeasured, so that the timing starts with a full effect.
    for (int i = 0; i < 120; ++i) World::Frame(1 / 60.f);
    for (auto _ : state) World::Frame(1 / 60.f);
    state.counters["alive"] = effect->Count();
    World::Clear();
}
BENCHMARK(ManyParticles)->Arg(5000)->Unit(benchmark::kMicrosecond);
