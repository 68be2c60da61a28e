// Windows are asked, and answer. Whoever opens one hands it what it needs and waits for what the player wants:
//
//   const std::optional<Party> party = co_await Open<PartyWindow>(stage);     // nothing: the player went back
//
//   class PartyWindow : public Window<Party> {                      // Window<> answers yes (true) or nothing (false)
//       COMPONENT(PartyWindow, Window<Party>)
//       Ref<Label> Label_Stage;                                     // the template's child of that name
//       void OnOpen(const Stage& stage) { Label_Stage->text = stage.name; }
//       void OnClickGo() { Answer(m_Party); }                       // OnClickClose goes back
//   };
//   FIELDS(PartyWindow, Label_Stage, OnClickGo)
//
// Its template is the file of its class's name, anywhere below assets/Prefab. A window stays open as long as somebody
// holds it, so a list to which one returns is a variable:
//
//   const auto list = Open<AgentList>(agents);
//   while (const std::optional<int> id = co_await list) co_await Open<AgentWindow>(*id);
//
// Windows stand on each other in the order of opening, and go with the scene, or with the routine that opened them.
#pragma once

#include <optional>

#include "engine/object/component.h"
#include "engine/object/scene_object.h"
#include "engine/widget/depth.h"

namespace zel {

class WindowBase : public Component {
    COMPONENT(WindowBase, Component)
    NESTED_ENUM(Entry, Pop, Fade, Rise)

    // For templates. Panels inside the window count their depths from it.
    int depth = Depth(Level::window);
    float dim = 0.7f;  // how dark it makes what is behind
    Entry entry = Entry::Pop;
    bool closesBeside = false;  // a tap beside it goes back

    void OnClickClose();                      // by a button, which has its own sound
    void OnClickBeside();                     // by a tap that meets nothing else, with a sound
    void Back() { Settle(); }                 // no answer
    bool IsAsked() const { return m_Asked; }  // somebody waits
    void Fit();                               // the screen has another shape

  protected:
    bool Settle() { return std::exchange(m_Asked, false); }  // false: nobody waits, the press was one too many

  private:
    friend class Staying;
    template <class W>
    friend class Opened;
    static Component* MakeOne(const TypeInfo& type);
    void Enter();
    void Leave();

    bool m_Asked = false, m_Leaves = false;
    int m_Stays = 0;
    Ref<SceneObject> m_Frame;               // holds the dimming and the window
    Vec3 m_Scale{1, 1, 1};                  // where there is room enough
    std::vector<Ref<SceneObject>> m_Below;  // the frames of windows that this page covers
    int m_Lowered = 0;                      // by how much they were, and this one with them
};

// While one lives its window can't be closed by a touch: what was begun there, such as a purchase, would end with it.
class Staying {
  public:
    explicit Staying(Component* owner);  // not every owner is a window
    Staying(const Staying&) = delete;
    ~Staying() {
        if (m_Window) --m_Window->m_Stays;
    }

  private:
    Ref<WindowBase> m_Window;
};

template <class T = void>
class Window : public WindowBase {
  public:
    using Result = std::optional<T>;
    void Answer(T answer) {
        if (Settle()) m_Answer = std::move(answer);
    }
    Result TakeAnswer() { return std::exchange(m_Answer, {}); }

  private:
    Result m_Answer;
};
template <>
class Window<void> : public WindowBase {
  public:
    using Result = bool;
    void Answer() { m_Answer = Settle(); }
    Result TakeAnswer() { return std::exchange(m_Answer, false); }

  private:
    bool m_Answer = false;
};

// An open window. It closes when this goes.
template <class W>
class [[nodiscard]] Opened {
  public:
    template <class... A>
    explicit Opened(std::in_place_t, A&&... arguments)
        : m_Window(static_cast<W*>(WindowBase::MakeOne(W::StaticType()))) {
        try {
            if constexpr (requires(W & window) { window.OnOpen(std::forward<A>(arguments)...); })
                m_Window->OnOpen(std::forward<A>(arguments)...);
            else
                static_assert(sizeof...(A) == 0, "the window has no OnOpen for these");
            m_Window->Enter();
        } catch (...) {
            m_Window->Leave();
            throw;
        }
    }
    Opened(const Opened&) = delete;
    ~Opened() {
        if (m_Window) m_Window->Leave();
    }

    explicit operator bool() const { return static_cast<bool>(m_Window); }
    W* operator->() const { return m_Window.operator->(); }

    struct Awaiter : RoutineAwaiter {
        Ref<W> window;
        typename W::Result await_resume() const {
            RoutineAwaiter::await_resume();
            return window ? window->TakeAnswer() : typename W::Result{};
        }
    };
    Awaiter WaitIn(RoutineState& routine) const {
        if (m_Window) m_Window->m_Asked = true;
        const auto answered = [window = m_Window] { return !window || !window->IsAsked(); };
        return {{&routine, {RoutineState::Condition, 0, answered}, nullptr}, m_Window};
    }

  private:
    Ref<W> m_Window;
};

template <class W, class... A>
Opened<W> Open(A&&... arguments) {
    return Opened<W>(std::in_place, std::forward<A>(arguments)...);
}

}  // namespace zel
