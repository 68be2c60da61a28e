// The frame loop, the scenes, and how to find things in them.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/object/scene_object.h"

namespace zel {

// A scene that loads behind the present one and waits for leave to take its place.
struct SceneLoad {
    std::string name;
    float progress = 0;  // stops at 0.9 until mayActivate
    bool mayActivate = false;
    bool cancelled = false;  // set by whoever no longer wants it
    bool done = false, failed = false;
};

class World {
  public:
    // Runs one frame: fixed steps (tweens), starts, frames, routines and delayed calls, starts of what they made, late
    // frames, drawing, the ends of the frame, destruction, scene changes.
    static void Frame(float seconds);

    enum class Phase { FixedStep, BeforeFrame, AfterFrame, Draw };
    static void On(Phase phase, std::function<void()> call);

    // Scenes stand under assets/scenes. A change happens at the end of the frame: the old objects go, the new ones
    // wake.
    static void LoadScene(std::string name);
    static void AddScene(std::string name);
    static void RemoveScene(std::string name);
    static Ptr<SceneLoad> LoadSceneBehind(std::string name);
    static const std::string& ActiveScene();

    // Finds see active objects only. A name that starts with "/" is a path from a root.
    static Ref<SceneObject> Find(std::string_view name);
    static Ref<SceneObject> FindTagged(std::string_view tag);
    static std::vector<Ref<SceneObject>> FindAllTagged(std::string_view tag);
    template <class T>
    static Ref<T> FindComponent() {
        return static_cast<T*>(FindComponent(T::StaticType()));
    }
    static Component* FindComponent(const TypeInfo& type);
    static std::vector<Ref<SceneObject>> Roots();

    static void Pause(bool paused);
    static void Quit();  // tells the components; the program ends itself

    // Destroys everything, so that a test starts from nothing.
    static void Clear();

    // Runs a call of a component. What it throws is logged with its name and ends here.
    template <class F>
    static bool Guard(const Component& component, const char* what, F&& call) {
        try {
            call();
            return true;
        } catch (const std::exception& error) {
            Report(component, what, error.what());
            return false;
        }
    }
    // The same for what belongs to no component.
    template <class F>
    static bool Guard(const char* what, F&& call) {
        try {
            call();
            return true;
        } catch (const std::exception& error) {
            Report(what, error.what());
            return false;
        }
    }
    static void Report(const Component& component, const char* what, const char* error);
    static void Report(const char* what, const char* error);
};

}  // namespace zel
