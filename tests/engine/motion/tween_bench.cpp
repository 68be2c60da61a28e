// A battle's worth of running tweens, for each step of the clock.
#include <benchmark/benchmark.h>

#include "engine/motion/tween.h"
#include "engine/object/scene_object.h"

using namespace zel;

static void RunningTweens(benchmark::State& state) {
    const Ref<SceneObject> object = SceneObject::New("object");
    // The tweens keep references to these elements, so the vector gets its full size first and
    // must not grow afterwards.
    std::vector<float> values(static_cast<std::size_t>(state.range(0)));
    for (float& value : values)
        Tween::To(
            object, [&value] { return value; }, [&value](float v) { value = v; }, 1.f, 1)
            .SetEase(Ease::OutQuad)
            .Loops(-1, LoopType::Yoyo);
    // Endless loops keep the number of running tweens the same however often this is repeated.
    for (auto _ : state) Tween::Step(1 / 60.f);
    // The tweens end with their object, and one more step clears them away while the values they
    // refer to still exist.
    object->DestroyNow();
    Tween::Step(1 / 60.f);
}
BENCHMARK(RunningTweens)->Arg(400)->Unit(benchmark::kMicrosecond);

// Short tweens that follow one another, as performances start them.
static void TweensStartedAndEnded(benchmark::State& state) {
    const Ref<SceneObject> object = SceneObject::New("object");
    float value = 0;
    int ended = 0;
    for (auto _ : state) {
        Tween::To(
            object, [&value] { return value; }, [&value](float v) { value = v; }, 1.f, 0)
            .OnComplete([&ended] { ++ended; });
        // A tween of length 0 is due to end in this step, so a round covers a whole life from
        // start to completion.
        Tween::Step(1 / 60.f);
    }
    benchmark::DoNotOptimize(ended);
    object->DestroyNow();
}
BENCHMARK(TweensStartedAndEnded)->Unit(benchmark::kMicrosecond);
