/*
 * Takes components through their hooks, delayed calls and routines by way of the lists in the
 * shared world::State. Refresh compares the switches with what has already run and calls the hooks
 * that are due. Entries are blanked or lose their owner here rather than being erased, so places
 * in the lists stay valid. Routines that wait for another are kept in its outers, which GoOn
 * resumes and Stop sets free.
 */
#include "engine/object/component.h"

#include "engine/object/world_state.h"

namespace zel {

const TypeInfo& Component::StaticType() {
    static const TypeInfo type{"Component"};
    return type;
}

const std::string& Component::Name() const { return m_Host->Name(); }

void Component::SetEnabled(bool enabled) {
    m_Enabled = enabled;
    Refresh();
}

// Brings the hooks that have run in line with the object's and the component's switches.
void Component::Refresh() {
    if (m_Host->Active() && !m_Created) {
        // Set before the call, so that a Refresh from within OnCreate doesn't run it again.
        m_Created = true;
        World::Guard(*this, "OnCreate", [this] { OnCreate(); });
    }
    const bool live = m_Host->Active() && m_Enabled;
    if (live == m_Live) return;
    // Also set before the hooks: an OnEnable that calls SetEnabled(false) gets its OnDisable at
    // once, nested inside.
    m_Live = live;
    ++SceneObject::s_TreeVersion;
    world::State& state = world::Get();
    const ComponentHooks hooks = Type().hooks;
    const auto enlist = [&](std::vector<world::Turn>& list, int& index) {
        if (live) {
            index = static_cast<int>(list.size());
            list.push_back({this});
        } else if (index >= 0) {
            // Erasing would shift the others: if place 3 is blanked, the component at 4 keeps its
            // index.
            list[static_cast<std::size_t>(std::exchange(index, -1))] = {};
        }
    };
    if (hooks.frame) enlist(state.frames, m_FrameIndex);
    if (hooks.lateFrame) enlist(state.lateFrames, m_LateIndex);
    if (live && !m_Started) state.starting.emplace_back(this);
    if (live)
        World::Guard(*this, "OnEnable", [this] { OnEnable(); });
    else
        World::Guard(*this, "OnDisable", [this] { OnDisable(); });
}

void Component::Rest() {
    if (m_FrameIndex >= 0) world::Get().frames[static_cast<std::size_t>(m_FrameIndex)].rests = true;
}
void Component::Stir() {
    if (m_FrameIndex >= 0) world::Get().frames[static_cast<std::size_t>(m_FrameIndex)].rests = false;
}

void Component::Schedule(float seconds, float interval, std::function<void()> call, OperationKey key) {
    // Due by game time, so the wait stands still while the scale is 0. An interval of 0 comes from
    // Later.
    world::Get().delayed.push_back({this, Clock::Now() + static_cast<double>(seconds), interval, std::move(call), key});
}

// Calls given to Later as plain functions have an all-zero key; CancelAllLater reaches them by
// owner.
void Component::Cancel(const OperationKey& key) {
    for (world::DelayedCall& delayed : world::Get().delayed)
        if (delayed.key == key && delayed.owner == this) delayed.owner = nullptr;
}

void Component::CancelAllLater() {
    for (world::DelayedCall& delayed : world::Get().delayed)
        if (delayed.owner == this) delayed.owner = nullptr;
}

bool Component::Waits() const {
    const auto& delayed = world::Get().delayed;
    return std::any_of(delayed.begin(), delayed.end(), [this](const auto& each) { return each.owner == this; });
}

void Component::StopRoutines() {
    // By index: what a routine's end destroys may start or stop others.
    auto& routines = world::Get().routines;
    for (std::size_t i = 0; i < routines.size(); ++i)
        if (routines[i] && routines[i]->owner == this) std::shared_ptr(routines[i])->Stop();
}

void Component::Remove() { world::Get().doomed.emplace_back(this); }

// ---------------------------------------------------------------------------------------------------------------------

void StartRoutine(const std::shared_ptr<RoutineState>& state) { world::Get().routines.push_back(state); }

// Must be called from a catch block, since it rethrows the current exception to learn its type. A
// RoutineFailure stays silent.
void ReportRoutineFailure(RoutineState& state) {
    try {
        throw;
    } catch (const RoutineFailure&) {
    } catch (const std::exception& error) {
        if (state.owner) World::Report(*state.owner, "a routine", error.what());
    }
}

void RoutineState::Stop() {
    if (done || stopped) return;
    stopped = true;
    for (const auto& outer : std::exchange(outers, {})) outer->wait = Frame;
    // A coroutine can't be destroyed while it runs, so one that stops itself isn't released here.
    if (!running) Release();
}

void RoutineState::GoOn() {
    if (stopped || !owner) return;
    running = true;
    handle.resume();
    running = false;
    // Those that waited go on within the same call; the list is emptied first, so none is resumed
    // twice.
    if (done)
        for (const auto& outer : std::exchange(outers, {})) outer->GoOn();
}

void RoutineState::Release() {
    condition = nullptr;
    // Emptied before destroying, so a destructor that leads back here finds nothing to destroy.
    if (handle) std::exchange(handle, {}).destroy();
}

void RoutineAwaiter::await_suspend(std::coroutine_handle<>) {
    self->wait = wait.wait;
    self->seconds = wait.seconds;
    self->since = Clock::Frame();
    self->condition = std::move(wait.condition);
    // The coroutine counts as suspended from here on, so Stop may release it.
    self->running = false;
    if (inner) inner->outers.push_back(self->shared_from_this());
}

}  // namespace zel
