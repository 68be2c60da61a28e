// A component gives a scene object its behaviour. The frame loop calls its hooks; a hook that throws is logged with the
// component's name and costs that call only.
#pragma once

#include <functional>

#include "engine/base/ref.h"
#include "engine/object/routine.h"
#include "engine/record/type.h"

namespace zel {

class SceneObject;

class Component : public Object {
  public:
    static const TypeInfo& StaticType();
    virtual const TypeInfo& Type() const { return StaticType(); }

    SceneObject& Host() const { return *m_Host; }
    const std::string& Name() const;  // the host's
    template <class T>
    Ref<T> Get() const;  // another component of the host

    bool Enabled() const { return m_Enabled; }
    void SetEnabled(bool enabled);
    bool ActiveAndEnabled() const { return m_Live; }

    // Calls `operation` after some seconds of game time, also while the host is inactive; never once this is destroyed.
    // Several may wait.   Later(0.5f, &CmnUIDialog::Close);
    template <class T>
    void Later(float seconds, void (T::*operation)()) {
        Schedule(
            seconds, 0, [self = static_cast<T*>(this), operation] { (self->*operation)(); }, KeyOf(operation));
    }
    void Later(float seconds, std::function<void()> call) { Schedule(seconds, 0, std::move(call), {}); }
    template <class T>
    void Every(float seconds, void (T::*operation)()) {
        Schedule(
            seconds, seconds, [self = static_cast<T*>(this), operation] { (self->*operation)(); }, KeyOf(operation));
    }
    template <class T>
    void CancelLater(void (T::*operation)()) {
        Cancel(KeyOf(operation));
    }
    void CancelAllLater();
    bool Waits() const;  // for a delayed call

    // Ends the routines that this component runs.
    void StopRoutines();

    // Takes this component off its host at the end of the frame.
    void Remove();

  protected:
    Component() = default;

    // Spares it the OnFrame calls until something stirs it, or until it is enabled anew.
    void Rest();
    void Stir();

    virtual void OnCreate() {}            // once, when the object is first active, before anyone can use the component
    virtual void OnStart() {}             // once, before the first OnFrame
    virtual void OnFrame() {}             // every frame while active and enabled
    virtual void OnLateFrame() {}         // after every OnFrame
    virtual void OnEnable() {}            // active and enabled from now on
    virtual void OnDisable() {}           // no longer so
    virtual void OnDestroy() {}           // references to this still work; only for components that had their OnCreate
    virtual void OnPause(bool paused) {}  // the window was minimised or came back
    virtual void OnQuit() {}              // the program ends

  private:
    friend struct WorldAccess;
    friend class SceneObject;
    friend struct TemplateBuilder;

    using OperationKey = std::array<std::byte, 16>;
    template <class T>
    static OperationKey KeyOf(void (T::*operation)()) {
        OperationKey key{};
        std::memcpy(key.data(), &operation, sizeof operation);
        return key;
    }
    void Schedule(float seconds, float interval, std::function<void()> call, OperationKey key);
    void Cancel(const OperationKey& key);
    void Refresh();

    SceneObject* m_Host = nullptr;
    bool m_Enabled = true, m_Created = false, m_Started = false, m_Live = false;
    int m_FrameIndex = -1, m_LateIndex = -1;  // places in the frame loop's lists
};

// Wraps a callback so that it is silent once its component is gone.
template <class... A, class F>
auto Bound(const Component* component, F call) {
    return [ref = Ref<const Component>(component), call = std::move(call)](auto&&... arguments) mutable {
        if (ref) call(std::forward<decltype(arguments)>(arguments)...);
    };
}

// First line of every component class.
#define COMPONENT(T, ...)                                                                  \
  public:                                                                                  \
    using Super = __VA_ARGS__;                                                             \
    static const ::zel::TypeInfo& StaticType();                                            \
    const ::zel::TypeInfo& Type() const override { return StaticType(); }                  \
    static constexpr ::zel::ComponentHooks HooksOf() {                                     \
        return {!std::is_same_v<decltype(&T::OnFrame), void (::zel::Component::*)()>,      \
                !std::is_same_v<decltype(&T::OnLateFrame), void (::zel::Component::*)()>}; \
    }

}  // namespace zel
