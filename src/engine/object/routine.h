// Routines: operations of a component that go on over many frames.
//
//   Routine SceneLogo::Play() {
//       co_await Seconds(6);
//       co_await Until([this] { return m_Loaded; });
//       co_await FadeOut();                       // another routine
//   }
//
// Calling one starts it. It runs to its first wait at once, then once a frame, and ends with its component or when its
// object becomes inactive. One that gives something back is a Reply:
//
//   Reply<int> Shop::AskNumber(int most) { …; co_return number; }
//   const int number = co_await AskNumber(10);    // 0, the empty value, when it was ended before it could answer
//
// What an inner routine throws ends those that wait for it, too. Functions outside a component take one first, which
// the routine then belongs to.
#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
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
    bool running = false, stopped = false, done = false, failed = false;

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
    template <class T>
    friend class Reply;
    std::shared_ptr<RoutineState> m_State;
};

// Told already: an inner routine has failed.
struct RoutineFailure : std::runtime_error {
    RoutineFailure() : runtime_error("an inner routine has failed") {}
};

void StartRoutine(const std::shared_ptr<RoutineState>& state);
void ReportRoutineFailure(RoutineState& state);

// Compilers up to GCC 12 get some of this wrong without a word. Inside a co_await expression they destroy twice
//   - a text or list that is chosen there:                    Tell(why.empty() ? "…" : why)
//   - a struct without a constructor that holds such:         Show({name, 3})
//   - what a lambda holds; references to the routine's own variables, [&], are safe.
// A variable of its own, made before, helps each of them. Besides,
//   - `while (a && co_await b)` and `co_return a && co_await b` run b whatever a says: ask for a first;
//   - a routine without any variable that waits in the condition of an `if` or `while` crashes or never goes on. A name
//     for the answer helps:
//
//   if (const bool yes = co_await Confirm(…); !yes) co_return;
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
    void await_resume() const {
        if (inner && inner->failed) throw RoutineFailure();
    }
};

// What all routines have in common.
struct RoutinePromise {
    std::shared_ptr<RoutineState> state = std::make_shared<RoutineState>();

    template <class Owner, class... A>
    RoutinePromise(Owner& owner, A&&...) {
        state->owner = &owner;
    }

    void Start(std::coroutine_handle<> handle) {
        state->handle = handle;
        state->running = true;
        StartRoutine(state);
    }
    std::suspend_never initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept {
        state->done = true;
        state->running = false;
        return {};
    }
    void unhandled_exception() {
        state->failed = true;
        ReportRoutineFailure(*state);
    }
    RoutineAwaiter await_transform(WaitFor wait) { return {state.get(), std::move(wait), nullptr}; }
    RoutineAwaiter await_transform(const Routine& inner) {
        return {state.get(), {RoutineState::Inner}, RoutineAwaiter::StateOf(inner)};
    }
    // Others bring their own way to wait.
    template <class W>
    auto await_transform(W&& what) -> decltype(what.WaitIn(*state)) {
        return what.WaitIn(*state);
    }
};

struct Routine::promise_type : RoutinePromise {
    using RoutinePromise::RoutinePromise;
    Routine get_return_object() {
        Start(std::coroutine_handle<promise_type>::from_promise(*this));
        Routine routine;
        routine.m_State = state;
        return routine;
    }
    void return_void() {}
};

template <class T>
class Reply {
  public:
    struct promise_type : RoutinePromise {
        using RoutinePromise::RoutinePromise;
        Reply get_return_object() {
            Start(std::coroutine_handle<promise_type>::from_promise(*this));
            Reply reply;
            reply.m_Routine.m_State = state;
            reply.m_Value = value;
            return reply;
        }
        void return_value(T given) { *value = std::move(given); }
        std::shared_ptr<T> value = std::make_shared<T>();
    };

    struct Awaiter : RoutineAwaiter {
        std::shared_ptr<T> value;
        T await_resume() const {
            RoutineAwaiter::await_resume();
            return *value;
        }
    };
    Awaiter WaitIn(RoutineState& outer) const {
        return {{&outer, {RoutineState::Inner}, RoutineAwaiter::StateOf(m_Routine)}, m_Value};
    }

    bool Done() const { return m_Routine.Done(); }
    void Stop() { m_Routine.Stop(); }

  private:
    Routine m_Routine;
    std::shared_ptr<T> m_Value;
};

}  // namespace zel
