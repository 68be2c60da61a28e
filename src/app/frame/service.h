// The services of the game: one instance each, created once, kept across scenes and reached through Sys.
//
//   Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
#pragma once

#include "engine/object/scene_object.h"

namespace zel {

namespace detail {
template <class T>
inline Ref<T> g_Service;
}

// Null until the service exists; using a missing one ends the caller's call.
struct Sys {
#define SERVICE(name) \
    static Ref<class Sys##name> name() { return detail::g_Service<class Sys##name>; }
    SERVICE(App)
    SERVICE(Input)
    SERVICE(Sound)
    SERVICE(Scene)
    SERVICE(Fade)
    SERVICE(DataStore)
    SERVICE(Tween)
    SERVICE(CmnUI)
    SERVICE(Battle)
    SERVICE(Effect)
    SERVICE(Pause)
    SERVICE(IAP)
    SERVICE(Net)
    SERVICE(Social)
    SERVICE(External)
#undef SERVICE
    static Ref<class SysLocalStorage> LS() { return detail::g_Service<class SysLocalStorage>; }
};

class Service : public Component {
    COMPONENT(Service, Component)
    // Makes room for a new instance while this one still exists.
    virtual void Forget() = 0;
};

// Base of every service T.
template <class T>
class Singleton : public Service {
  public:
    // The registered instance, or the first one found in the scenes.
    static Ref<T> I();
    static Ref<T> WFI() { return detail::g_Service<T>; }
    // Forgets the instance; the object itself stays.
    static void Destroy() { detail::g_Service<T> = nullptr; }
    void Forget() final { Destroy(); }

  protected:
    virtual void Initialize() = 0;

    // A second copy, such as a scene loaded again brings, destroys itself and never initialises.
    void OnCreate() override {
        Ref<T>& instance = detail::g_Service<T>;
        if (instance && instance != static_cast<T*>(this)) return Host().Destroy();
        instance = static_cast<T*>(this);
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

// Creates the services in their order. Root services exist from the title scene's first moment, the others from the end
// of its set-up.
class SystemInstance : public Singleton<SystemInstance> {
    COMPONENT(SystemInstance, Singleton<SystemInstance>)

    void LoadSystem();
    void LoadSubSystem();
    // Replaces the services that hold a player's data by fresh ones.
    static void Restart();

  protected:
    void Initialize() override { LoadSystem(); }

  private:
    void createInstance(const char* type);

    bool m_IsRootLoaded = false, m_IsSubLoaded = false;
};

// Base of the game's own per-frame objects: they stand still while the game is paused.
class AppBehaviour : public Component {
    COMPONENT(AppBehaviour, Component)
    bool m_IsNotPause = false;  // goes on all the same

  protected:
    virtual void moveUpdate() {}
    virtual void moveLateUpdate() {}

    void OnFrame() override;
    void OnLateFrame() override;

  private:
    bool Moves() const;
};

}  // namespace zel
