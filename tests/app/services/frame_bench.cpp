// A full screen: what a frame costs before the GPU gets it, and what it allocates. There is no window: where a program
// plays the GPU, its part would hide ours.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "app/frame/app.h"
#include "app/services/effect.h"
#include "engine/motion/tween.h"
#include "engine/object/world.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/view.h"

static std::int64_t g_Allocations = 0;
void* operator new(std::size_t size) {
    ++g_Allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
// The compiler forgets that both are ours.
#pragma GCC diagnostic ignored "-Wmismatched-new-delete"
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

using namespace zel;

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
        if (i % 100 == 0) {
            panel = SceneObject::New("Panel", root);
            panel->Add<Panel>()->depth = i;
        }
        const Ref<SceneObject> object = SceneObject::New("Widget", panel);
        object->SetPosition({static_cast<float>(i % 50 * 30 - 750), static_cast<float>(i / 50 * 28 - 420), 0});
        if (i % 4 == 0) {
            object->Add<Label>()->text = "レベル" + std::to_string(i % 40);
        } else {
            object->Add<Sprite>()->Set(atlas, "button");
        }
        widgets.push_back(object);
    }
    for (int i = 0; moving && i < 400; ++i) {
        const Ref<SceneObject> object = widgets[static_cast<std::size_t>(i % 200 * 7)];
        if (i < 200)
            Tween::Position(object, object->Position() + Vec3{0, 20, 0}, 1).Loops(-1, LoopType::Yoyo);
        else
            Tween::Scale(object, Vec3{1.2f, 1.2f, 1}, 1).Loops(-1, LoopType::Yoyo);
    }
    for (int i = 0; moving && i < 20; ++i)
        if (const auto effect = effects->CreateEffect(Effect(i + 1), 0, 0)) effect->m_IsNotAutoKill = true;

    const auto frame = [&] {
        if (changing) widgets[0]->SetActive(!widgets[0]->ActiveSelf());
        World::Frame(1 / 60.f);
        View::Draw();
    };
    for (int i = 0; i < 10; ++i) frame();
    const std::int64_t before = g_Allocations;
    for (auto _ : state) frame();
    const std::int64_t allocations = g_Allocations - before;
    state.counters["allocations"] = static_cast<double>(allocations) / static_cast<double>(state.iterations());
    World::Clear();
}
BENCHMARK(Frame)->ArgName("moving")->Arg(0)->Arg(1)->Arg(2)->Unit(benchmark::kMillisecond);
