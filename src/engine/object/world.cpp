/*
 * Runs the world frame by frame and carries scenes in and out. World::Frame moves the clock, then
 * gives components, routines, delayed calls and registered phases their turns in a fixed order.
 * Doomed objects and requested scene changes wait in the shared State until the end of the frame,
 * so the loops before that don't lose what they walk over. WorldAccess does the work that needs
 * the inner fields of components and objects, and calls into a component's own code go through
 * World::Guard. Destroyed components are put aside first and freed in Bury.
 */
#include "engine/object/world.h"

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "engine/object/template.h"
#include "engine/object/world_state.h"

namespace zel {

using world::State;

State& world::Get() {
    // Never destroyed: components may still ask for it while the program ends.
    static State* state = new State;
    return *state;
}

void World::Report(const Component& component, const char* what, const char* error) {
    LogError("{} on '{}' failed in {}: {}", component.Type().name, component.Name(), what, error);
}
void World::Report(const char* what, const char* error) { LogError("{} failed: {}", what, error); }

void World::On(Phase phase, std::function<void()> call) {
    world::Get().phases[static_cast<std::size_t>(phase)].push_back(std::move(call));
}

// The one place that reaches into components and objects.
struct WorldAccess {
    static void Advance(float seconds) { Clock::Advance(seconds); }
    static void Start(Component& component) {
        // The flag is set before the call, so OnStart runs once at most, even when it fails.
        if (std::exchange(component.m_Started, true)) return;
        World::Guard(component, "OnStart", [&] { component.OnStart(); });
    }
    static void Frame(Component& component) {
        if (component.m_Started) World::Guard(component, "OnFrame", [&] { component.OnFrame(); });
    }
    static void LateFrame(Component& component) {
        if (component.m_Started) World::Guard(component, "OnLateFrame", [&] { component.OnLateFrame(); });
    }
    static Component* Find(SceneObject& object, const TypeInfo& type) { return object.FindComponent(type); }
    // Depth first.
    template <class Test>
    static SceneObject* FindActive(const std::vector<std::unique_ptr<SceneObject>>& objects, const Test& test) {
        for (const auto& object : objects) {
            // An inactive object hides all that stands below it. A test that returns false
            // throughout sees every active object, as FindAllTagged uses it.
            if (!object->m_Active) continue;
            if (test(*object)) return object.get();
            if (SceneObject* found = FindActive(object->m_Children, test)) return found;
        }
        return nullptr;
    }

    // Closes the gaps left by those that quit their turn and renumbers the rest: of A, gap, C, C
    // moves from 2 to 1. Moves entries, so it must not run inside RunAll.
    static void Compact() {
        State& state = world::Get();
        const auto close = [](std::vector<world::Turn>& turns, int Component::*index) {
            if (std::erase_if(turns, [](const world::Turn& turn) { return !turn.component; }) == 0) return;
            for (std::size_t i = 0; i < turns.size(); ++i) turns[i].component->*index = static_cast<int>(i);
        };
        close(state.frames, &Component::m_FrameIndex);
        close(state.lateFrames, &Component::m_LateIndex);
    }

    static void Destroy(Component& component) {
        SceneObject& host = component.Host();
        component.SetEnabled(false);
        if (component.m_Created) World::Guard(component, "OnDestroy", [&] { component.OnDestroy(); });
        component.StopRoutines();
        // Again, because OnDestroy may have enabled it.
        component.SetEnabled(false);
        component.Vanish();
        const auto it = std::find_if(host.m_Components.begin(), host.m_Components.end(),
                                     [&](const auto& each) { return each.get() == &component; });
        // Kept until Bury, so that pointers to it stay valid for code still running.
        world::Get().buriedComponents.push_back(std::move(*it));
        host.m_Components.erase(it);
    }

    // Keeps its objects' order: the first of the file wakes first.
    static void Wake(const std::vector<Ref<SceneObject>>& roots, int scene) {
        // All roots know their scene before the first wakes. Waking one may destroy another, hence
        // the check below.
        for (const Ref<SceneObject>& root : roots) root->m_Scene = scene;
        for (const Ref<SceneObject>& root : roots)
            if (root) root->RefreshActive();
    }
    static void DestroyScene(int id) {
        // An id of 0 means every scene; kept objects stay in either case. Roots() is a copy, so
        // the list may change meanwhile, and a root destroyed along with another reads null.
        for (const Ref<SceneObject>& root : World::Roots())
            if (root && root->m_Scene != world::kKeptScene && (id == 0 || root->m_Scene == id)) root->DestroyNow();
    }

    template <class Call>
    static void Tell(const char* what, const Call& call) {
        // Gathered first, because a call may create or destroy others: those gone by then are
        // passed over, those new aren't told.
        std::vector<Ref<Component>> components;
        for (const Ref<SceneObject>& root : World::Roots())
            root->ForEachBelow(true, [&](Component* component) {
                if (component->m_Created) components.emplace_back(component);
            });
        for (const Ref<Component>& component : components)
            if (component) World::Guard(*component, what, [&] { call(*component); });
    }
    static void Pause(bool paused) {
        Tell("OnPause", [paused](Component& component) { component.OnPause(paused); });
    }
    static void Quit() {
        Tell("OnQuit", [](Component& component) { component.OnQuit(); });
    }
};
using Access = WorldAccess;

namespace {

void RunPhase(World::Phase phase) {
    auto& calls = world::Get().phases[static_cast<std::size_t>(phase)];
    for (std::size_t i = 0; i < calls.size(); ++i) World::Guard("a part of the frame", calls[i]);
}

void RunStarts() {
    auto& starting = world::Get().starting;
    // The size is read afresh, so components that join during an OnStart are started in the same
    // pass; the reference is copied because the list may move. Inactive ones leave the list
    // unstarted.
    for (std::size_t i = 0; i < starting.size(); ++i) {
        const Ref<Component> component = starting[i];
        if (component && component->ActiveAndEnabled()) Access::Start(*component);
    }
    starting.clear();
}

// Those that join while the loop runs wait for the next frame.
template <class Call>
void RunAll(const std::vector<world::Turn>& turns, const Call& call) {
    const std::size_t count = turns.size();
    for (std::size_t i = 0; i < count; ++i)
        if (turns[i].component && !turns[i].rests) call(*turns[i].component);
}

void RunDelayedCalls() {
    State& state = world::Get();
    const std::size_t count = state.delayed.size();
    for (std::size_t i = 0; i < count; ++i) {
        const Ref<Component> owner = state.delayed[i].owner;
        if (!owner || state.delayed[i].due > Clock::Now()) continue;
        // Taken out before it runs, since it may add delayed calls and move the list.
        std::function<void()> call;
        if (state.delayed[i].interval > 0) {
            call = state.delayed[i].call;
            // Counts from the due time, not from now, so lateness doesn't add up: due at 10, every
            // 2, run at 10.5, next at 12. After a long gap it catches up one call a frame.
            state.delayed[i].due += static_cast<double>(state.delayed[i].interval);
        } else {
            call = std::move(state.delayed[i].call);
            state.delayed[i].owner = nullptr;
        }
        World::Guard(*owner, "a delayed call", call);
    }
    std::erase_if(state.delayed, [](const auto& each) { return !each.owner; });
}

bool Ready(RoutineState& routine, bool endOfFrame) {
    // A wait that began in this frame ends in a later one; only EndOfFrame may end in the same.
    if (routine.wait != RoutineState::EndOfFrame && routine.since == Clock::Frame()) return false;
    switch (routine.wait) {
        case RoutineState::Frame:
            return !endOfFrame;
        case RoutineState::EndOfFrame:
            return endOfFrame;
        case RoutineState::Time:
            // Counts down in the main pass only, or each frame would count twice. 0.05 seconds
            // with frames of 0.02 leave 0.03, 0.01 and -0.01, so it goes on in the third.
            return !endOfFrame && (routine.seconds -= Clock::Delta()) <= 0;
        case RoutineState::Condition: {
            if (endOfFrame) return false;
            bool ready = false;
            routine.running = true;
            const bool sound =
                World::Guard(*routine.owner, "a routine's condition", [&] { ready = routine.condition(); });
            routine.running = false;
            if (!sound) {
                routine.failed = true;
                routine.Stop();
            }
            return ready;
        }
        case RoutineState::Inner:
            return false;  // the inner one wakes it
    }
    return false;
}

void RunRoutines(bool endOfFrame) {
    auto& routines = world::Get().routines;
    const std::size_t count = routines.size();
    for (std::size_t i = 0; i < count; ++i) {
        // The shared pointer keeps the routine alive and in reach when others join and move the
        // list; those wait for the next pass.
        const std::shared_ptr<RoutineState> routine = routines[i];
        if (!routine->owner) routine->Stop();
        if (!routine->stopped && !routine->done && Ready(*routine, endOfFrame)) routine->GoOn();
    }
    std::erase_if(routines, [](const auto& routine) {
        if (!routine->done && !routine->stopped) return false;
        routine->Release();
        return true;
    });
}

// Fixed steps of the nominal length. Rounding keeps it at one a frame while frames merely tremble.
void RunFixedSteps() {
    State& state = world::Get();
    // The debt is measured in nominal steps. Frames of 1.2 steps leave 0.2, then 0.4, then reach
    // 1.6, which rounds to 2 steps and leaves -0.4.
    state.stepDebt += Clock::Delta() / Clock::Nominal();
    const int steps = static_cast<int>(std::lround(state.stepDebt));
    state.stepDebt -= static_cast<float>(steps);
    for (int i = 0; i < steps; ++i) RunPhase(World::Phase::FixedStep);
}

// What a destructor destroys in turn waits for the next time.
void Bury() {
    State& state = world::Get();
    // The list is taken out before it is cleared, so a destructor adds to a fresh one.
    if (!state.buried.empty()) std::exchange(state.buried, {}).clear();
    if (!state.buriedComponents.empty()) std::exchange(state.buriedComponents, {}).clear();
}

void RunDestruction() {
    State& state = world::Get();
    // An OnDestroy may doom more, so this goes on until nobody is left. One that went down with
    // its parent reads null, and both casts give null.
    while (!state.doomed.empty()) {
        for (const Ref<Object>& object : std::exchange(state.doomed, {})) {
            if (auto* sceneObject = dynamic_cast<SceneObject*>(object.Get())) sceneObject->DestroyNow();
            if (auto* component = dynamic_cast<Component*>(object.Get())) Access::Destroy(*component);
        }
    }
    Bury();
}

std::vector<std::unique_ptr<SceneObject>> BuildScene(const std::string& name) {
    const std::string path = "scenes/" + name + ".json";
    const std::optional<std::string> text = ReadAsset(path);
    if (!text) {
        LogError("there is no scene {}", path);
        return {};
    }
    return BuildTemplate(path, *text);
}

void EnterScene(const std::string& name, std::vector<std::unique_ptr<SceneObject>> built, bool single) {
    State& state = world::Get();
    // The new scene is already built but asleep, so the old scenes' objects go before any new one
    // wakes.
    if (single) {
        Access::DestroyScene(0);
        state.scenes.clear();
    }
    const int id = ++state.lastScene;
    if (single || state.scenes.empty()) state.activeScene = id;
    state.scenes.push_back({id, name});
    std::vector<Ref<SceneObject>> roots;
    for (auto& root : built) {
        roots.emplace_back(root.get());
        state.roots.push_back(std::move(root));
    }
    Access::Wake(roots, id);
}

void RunSceneChanges() {
    State& state = world::Get();
    std::erase_if(state.behind,
                  [](const State::Behind& behind) { return behind.load->cancelled || behind.load->failed; });
    for (std::size_t i = 0; i < state.behind.size(); ++i) {
        State::Behind& behind = state.behind[i];
        // Progress serves as the state: below 0.9 the scene is built whole in this one frame; at
        // 0.9 it waits asleep for mayActivate and enters in a later frame at the earliest. An
        // empty build counts as failed and is dropped at the start of the next pass.
        if (behind.load->progress < 0.9f) {
            behind.roots = BuildScene(behind.load->name);
            behind.load->failed = behind.roots.empty();
            behind.load->progress = 0.9f;
        } else if (behind.load->mayActivate) {
            const Ptr<SceneLoad> load = behind.load;
            auto roots = std::move(behind.roots);
            // Off the list before EnterScene, as waking components may ask for further loads. The
            // break follows because the indices have shifted; others take their turn in the next
            // frame.
            state.behind.erase(state.behind.begin() + static_cast<std::ptrdiff_t>(i));
            load->progress = 1;
            load->done = true;
            EnterScene(load->name, std::move(roots), true);
            break;
        }
    }
    // Changes asked for while these are carried out wait for the next frame.
    for (const State::Change& change : std::exchange(state.changes, {})) {
        if (change.kind == State::Change::Remove) {
            const auto it = std::find_if(state.scenes.begin(), state.scenes.end(),
                                         [&](const auto& scene) { return scene.name == change.name; });
            if (it == state.scenes.end()) continue;
            const int id = it->id;
            state.scenes.erase(it);
            Access::DestroyScene(id);
        } else if (auto roots = BuildScene(change.name); !roots.empty()) {
            EnterScene(change.name, std::move(roots), change.kind == State::Change::Single);
        }
    }
}

}  // namespace

void World::Frame(float seconds) {
    Access::Advance(seconds);
    RunFixedSteps();
    RunPhase(Phase::BeforeFrame);
    RunStarts();
    State& state = world::Get();
    RunAll(state.frames, [](Component& component) { Access::Frame(component); });
    RunRoutines(false);
    RunDelayedCalls();
    RunStarts();  // whoever came meanwhile is in order before anybody sees them
    RunAll(state.lateFrames, [](Component& component) { Access::LateFrame(component); });
    RunPhase(Phase::AfterFrame);
    RunPhase(Phase::Draw);
    RunRoutines(true);
    // After drawing, so a doomed object stays whole for the rest of its frame. Scene changes come
    // next, and Bury once more for what they destroyed.
    RunDestruction();
    RunSceneChanges();
    Bury();
    Access::Compact();
}

void World::LoadScene(std::string name) {
    world::Get().changes.push_back({State::Change::Single, std::move(name), nullptr});
}
void World::AddScene(std::string name) {
    world::Get().changes.push_back({State::Change::Add, std::move(name), nullptr});
}
void World::RemoveScene(std::string name) {
    world::Get().changes.push_back({State::Change::Remove, std::move(name), nullptr});
}

Ptr<SceneLoad> World::LoadSceneBehind(std::string name) {
    auto load = Make<SceneLoad>();
    load->name = std::move(name);
    world::Get().behind.push_back({load, {}});
    return load;
}

const std::string& World::ActiveScene() {
    static const std::string kNone;
    for (const State::Scene& scene : world::Get().scenes)
        if (scene.id == world::Get().activeScene) return scene.name;
    return kNone;
}

// ---------------------------------------------------------------------------------------------------------------------

std::vector<Ref<SceneObject>> World::Roots() {
    std::vector<Ref<SceneObject>> roots;
    for (const auto& root : world::Get().roots) roots.emplace_back(root.get());
    return roots;
}

Ref<SceneObject> World::Find(std::string_view name) {
    if (!name.starts_with('/'))
        return Access::FindActive(world::Get().roots, [name](SceneObject& object) { return object.Name() == name; });
    name.remove_prefix(1);
    // "/Menu/Body" looks for "Body" below an active root "Menu". The min keeps substr in range
    // when there is no second slash; of several roots called alike, the next is tried if one has
    // no such active child.
    const std::size_t slash = std::min(name.find('/'), name.size());
    for (const Ref<SceneObject>& root : Roots()) {
        if (!root->Active() || root->Name() != name.substr(0, slash)) continue;
        const Ref<SceneObject> found = root->FindChild(name.substr(std::min(slash + 1, name.size())));
        if (found && found->Active()) return found;
    }
    return {};
}

Ref<SceneObject> World::FindTagged(std::string_view tag) {
    return Access::FindActive(world::Get().roots, [tag](SceneObject& object) { return object.Tag() == tag; });
}

std::vector<Ref<SceneObject>> World::FindAllTagged(std::string_view tag) {
    std::vector<Ref<SceneObject>> found;
    Access::FindActive(world::Get().roots, [&](SceneObject& object) {
        if (object.Tag() == tag) found.emplace_back(&object);
        return false;
    });
    return found;
}

Component* World::FindComponent(const TypeInfo& type) {
    Component* found = nullptr;
    Access::FindActive(world::Get().roots, [&](SceneObject& object) {
        // Overwritten by each test, so it is null after a walk without a hit.
        found = Access::Find(object, type);
        return found != nullptr;
    });
    return found;
}

void World::Pause(bool paused) { Access::Pause(paused); }
void World::Quit() { Access::Quit(); }

void World::Clear() {
    State& state = world::Get();
    while (!state.roots.empty()) Ref<SceneObject>(state.roots.back().get())->DestroyNow();
    RunDestruction();
    RunRoutines(false);
    // The registered phases are carried over; all else starts fresh.
    auto phases = std::move(state.phases);
    state = State();
    state.phases = std::move(phases);
    // The templates went with the old State; the map of known ones still has to forget them.
    ForgetTemplates();
}

}  // namespace zel
