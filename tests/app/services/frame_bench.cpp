// A full screen: what a frame costs before the GPU gets it, and what it allocates. There is no window: where a program
// plays the GPU, its part would hide ours.
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <new>

#include "app/frame/app.h"
#include "app/services/effect.h"
#include "engine/motion/tween.h"
#include "engine/object/world.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/view.h"

// Counts the calls of the operator new below in the whole program, libraries included. Array new
// ends up there too, by the default of the standard. Direct calls of malloc and the operators for
// over-aligned types aren't counted.
static std::int64_t g_Allocations = 0;
void* operator new(std::size_t size) {
    ++g_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// The compiler forgets that both are ours.
#pragma GCC diagnostic ignored "-Wmismatched-new-delete"
void operator delete(void* memory) noexcept { std::free(memory); }
// Memory from malloc must go back through free, so the sized form is replaced along with the plain
// one.
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

using namespace zel;

// The argument picks the load: 0 is a screen at rest, 1 adds tweens and effects, 2 also switches
// one widget on or off in every frame.
static void Frame(benchmark::State& state) {
    const bool moving = state.range(0) != 0, changing = state.range(0) == 2;
    const Ref<SceneObject> services = SceneObject::New("Services");
    services->Add<SysApp>();
    const Ref<SysEffect> effects = services->Add<SysEffect>();
    const Ref<SceneObject> root = SceneObject::New("Root");
    root->SetScale(View::kWorldPerUnit);
    const Ptr<Atlas> atlas = Atlas::Find("Common");
    std::vector<Ref<SceneObject>> widgets;
    Ref<SceneObject> panel;
    for (int i = 0; i < 1500; ++i) {
        // A new panel for every hundred widgets makes 15, with depths from 0 to 1400. As 0 is a
        // multiple too, the first widget already has one.
        if (i % 100 == 0) {
            panel = SceneObject::New("Panel", root);
            panel->Add<Panel>()->depth = i;
        }
        const Ref<SceneObject> object = SceneObject::New("Widget", panel);
        // 50 columns and 30 rows: the first widget is at (-750, -420), the last at (720, 392).
        object->SetPosition({static_cast<float>(i % 50 * 30 - 750), static_cast<float>(i / 50 * 28 - 420), 0});
        if (i % 4 == 0) {
            // i is a multiple of 4 here, so 375 labels share 10 different texts.
            object->Add<Label>()->text = "レベル" + std::to_string(i % 40);
        } else {
            object->Add<Sprite>()->Set(atlas, "button");
        }
        widgets.push_back(object);
    }
    for (int i = 0; moving && i < 400; ++i) {
        // Takes every seventh widget from 0 to 1393. Both halves of the loop meet the same 200, so
        // each of these is moved and scaled at once.
        const Ref<SceneObject> object = widgets[static_cast<std::size_t>(i % 200 * 7)];
        if (i < 200)
            Tween::Position(object, object->Position() + Vec3{0, 20, 0}, 1).Loops(-1, LoopType::Yoyo);
        else
            Tween::Scale(object, Vec3{1.2f, 1.2f, 1}, 1).Loops(-1, LoopType::Yoyo);
    }
    // Without the flag the effects could end during the measurement, and later frames would be
    // cheaper than the first.
    for (int i = 0; moving && i < 20; ++i)
        if (const auto effect = effects->CreateEffect(Effect(i + 1), 0, 0)) effect->m_IsNotAutoKill = true;

    const auto frame = [&] {
        // Widget 0 is a label and, as this happens only when things move, also one of those with
        // tweens.
        if (changing) widgets[0]->SetActive(!widgets[0]->ActiveSelf());
        World::Frame(1 / 60.f);
        View::Draw();
    };
    // What is allocated once, in the first frames, shall not count.
    for (int i = 0; i < 10; ++i) frame();
    const std::int64_t before = g_Allocations;
    for (auto _ : state) frame();
    const std::int64_t allocations = g_Allocations - before;
    // The average per measured frame; `before` was read after the ten frames ahead.
    state.counters["allocations"] = static_cast<double>(allocations) / static_cast<double>(state.iterations());
    World::Clear();
}
BENCHMARK(Frame)->ArgName("moving")->Arg(0)->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);

// Bombs on all 36 panels of the board, over and over again. `worst` is the frame in which they all begin.
static void ThickestShow(benchmark::State& state) {
    const Ref<SceneObject> services = SceneObject::New("Services");
    services->Add<SysApp>();
    const Ref<SysEffect> effects = services->Add<SysEffect>();
    int frames = 0, most = 0;
    double worst = 0;
    const auto frame = [&] {
        // A new round every 45 frames, which is 0.75 s. The count runs on through all three loops:
        // with 90 and 45 frames ahead, the measurement starts at frame 135, exactly with a new
        // round.
        if (frames++ % 45 == 0)
            for (int i = 0; i < 36; ++i)
                effects->CreateEffect(Effect(177), static_cast<float>(i % 6 * 140), static_cast<float>(i / 6 * 140),
                                      0.4f, EFFECT_LAYER::NORMAL, true);
        World::Frame(1 / 60.f);
        View::Draw();
    };
    for (int i = 0; i < 90; ++i) frame();
    // Looks for the highest number of particles in one whole round, outside the measured loop
    // because the counting itself takes time.
    for (int i = 0; i < 45; ++i) {
        frame();
        int particles = 0;
        for (const Ref<ParticleSystem>& each : effects->RootObj()->GetAllBelow<ParticleSystem>())
            particles += each->Count();
        most = std::max(most, particles);
    }
    state.counters["particles"] = most;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        frame();
        worst = std::max(worst,
                         std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count());
    }
    state.counters["worst"] = worst;
    World::Clear();
}
// 450 frames are ten whole rounds, so the share of expensive frames is the same in every run.
BENCHMARK(ThickestShow)->Unit(benchmark::kMillisecond)->Iterations(450);
