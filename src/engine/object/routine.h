// Routines: operations of a component that go on over many frames.
//
//   Routine SceneLogo::Play() {
//       co_await Seconds(6);
//       co_await Until([this] { return m_Loaded; });
//       co_await FadeOut();                       // another routine
//   }
//
// Calling one starts it. It runs to its first wait at once, then once a frame, and ends with its component or when its
// object becomes inactive.
#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

#include "engine/base/ref.h"

namespace zel {

class Component;

struct RoutineState : std::enable_shared_from_this<RoutineState> {
    std::coroutine_handle<> handle;
    Ref<Component> owner;
    enum Wait { Frame, EndOfFrame, Time, Condition, Inner } wait = Frame;
    float seconds = 0;
    int since = 0;  // the frame in which the wait began, which doesn't count
    std::function<bool()> condition;
    std::vector<std::shared_ptr<RoutineState>> outers;  // go on when this ends
    bool running = false, stopped = false, done = false;

    void Stop();
    void GoOn();
    void Release();  // ends the lives of its variables; not while it runs
};

class Routine {
  public:
    struct promise_type;

    bool Done() const { return !m_State || m_State->done || m_State->stopped; }
    void Stop() {
        if (m_State) m_State->Stop();
    }

  private:
    friend struct RoutineAwaiter;
    std::shared_ptr<RoutineState> m_State;
};

void StartRoutine(const std::shared_ptr<RoutineState>& state);
void ReportRoutineFailure(RoutineState& state);

// Compilers up to GCC 12 destroy twice what a lambda inside a co_await expression holds. References to the routine's
// own variables are safe there, [&], as is a lambda with a name.
template <class F>
concept AwaitSafe = std::is_lvalue_reference_v<F> || std::is_trivially_copyable_v<F>;

struct WaitFor {
    RoutineState::Wait wait;
    float seconds = 0;
    std::function<bool()> condition;
};
inline WaitFor NextFrame() { return {RoutineState::Frame}; }
inline WaitFor EndOfFrame() { return {RoutineState::EndOfFrame}; }
inline WaitFor Seconds(float seconds) { return {RoutineState::Time, seconds}; }  // of game time
template <AwaitSafe F>
WaitFor Until(F&& condition) {
    return {RoutineState::Condition, 0, std::forward<F>(condition)};
}

struct RoutineAwaiter {
    RoutineState* self;
    WaitFor wait;
    std::shared_ptr<RoutineState> inner;

    static std::shared_ptr<RoutineState> StateOf(const Routine& routine) { return routine.m_State; }
    bool await_ready() const {
        if (inner) return inner->done || inner->stopped;
        return wait.wait == RoutineState::Condition && wait.condition();
    }
    void await_suspend(std::coroutine_handle<>);
    void await_resume() const {}
};

struct Routine::promise_type {
    template <class Owner, class... A>
    promise_type(Owner& owner, A&&...) {
        state->owner = &owner;
    }

    Routine get_return_object() {
        state->handle = std::coroutine_handle<promise_type>::from_promise(*this);
        state->running = true;
        StartRoutine(state);
        Routine routine;
        routine.m_State = state;
        return routine;
    }
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept {
        state->done = true;
        state->running = false;
        return {};
    }
    void return_void() {}
    void unhandled_exception() { ReportRoutineFailure(*state); }
    RoutineAwaiter await_transform(WaitFor wait) { return {state.get(), std::move(wait), nullptr}; }
    RoutineAwaiter await_transform(const Routine& inner) {
        return {state.get(), {RoutineState::Inner}, RoutineAwaiter::StateOf(inner)};
    }

    std::shared_ptr<RoutineState> state = std::make_shared<RoutineState>();
};

}  // namespace zel
