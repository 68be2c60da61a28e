// Services: one instance each, created once, kept across scenes. Each one's header says how Sys reaches it.
//
//   class SysSound : public Singleton<SysSound> { … };
//   SERVICE(Sound)
//
//   Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
//
// Whoever stands below a service asks for what it offers: Offered<SettingSource>().
#pragma once

#include "engine/object/scene_object.h"

// Sys::name() is null until the service exists; using a missing one ends the caller's call.
#define SERVICE(name)                                         \
    namespace Sys {                                           \
    inline Ref<Sys##name> name() { return Sys##name::WFI(); } \
    }

namespace zel {

namespace detail {
template <class T>
inline Ref<T> g_Service;

void Hold(Object* service);
void Forget(Object* service);
const std::vector<Ref<Object>>& Services();
int ServicesVersion();  // another number whenever one was held or forgotten
}  // namespace detail

// The services that implement an interface, in the order of their creation.
template <class Interface>
std::vector<Interface*> AllOffered() {
    std::vector<Interface*> found;
    for (const Ref<Object>& service : detail::Services())
        if (auto* offered = dynamic_cast<Interface*>(service.GetObject())) found.push_back(offered);
    return found;
}
// The first of them; null while there is none. Some are asked in every frame, so it stays known while it lives.
template <class Interface>
Interface* Offered() {
    static Ref<Object> service;
    static Interface* offered = nullptr;
    static int version = -1;
    if (service && version == detail::ServicesVersion()) return offered;
    version = detail::ServicesVersion();
    for (const Ref<Object>& each : detail::Services()) {
        service = each;
        offered = dynamic_cast<Interface*>(each.GetObject());
        if (offered) return offered;
    }
    service = nullptr;
    return nullptr;
}

class Service : public Component {
    COMPONENT(Service, Component)
    // Makes room for a new instance while this one still exists.
    virtual void Forget() = 0;
};

// What a service offers that has something to hold while the game is paused.
class Pausable {
  public:
    virtual void SetPause(bool flag) = 0;

  protected:
    ~Pausable() = default;
};

// Base of every service T.
template <class T>
class Singleton : public Service {
  public:
    // The registered instance, or the first one found in the scenes.
    static Ref<T> I();
    static Ref<T> WFI() { return detail::g_Service<T>; }
    // Forgets the instance; the object itself stays.
    static void Destroy() {
        detail::Forget(detail::g_Service<T>.GetObject());
        detail::g_Service<T> = nullptr;
    }
    void Forget() final { Destroy(); }

  protected:
    virtual void Initialize() = 0;

    // A second copy, such as a scene loaded again brings, destroys itself and never initialises.
    void OnCreate() override {
        Ref<T>& instance = detail::g_Service<T>;
        if (instance && instance != static_cast<T*>(this)) return Host().Destroy();
        instance = static_cast<T*>(this);
        detail::Hold(this);
        Initialize();
        if (!Host().Parent()) Host().Keep();
    }
};

Component* FindServiceObject(const TypeInfo& type);

template <class T>
Ref<T> Singleton<T>::I() {
    Ref<T>& instance = detail::g_Service<T>;
    if (!instance) instance = static_cast<T*>(FindServiceObject(T::StaticType()));
    return instance;
}

}  // namespace zel
