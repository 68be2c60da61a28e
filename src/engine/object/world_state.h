// What the frame loop keeps. For the files of this folder only.
#pragma once

#include "engine/object/clock.h"
#include "engine/object/world.h"

namespace zel::world {

struct DelayedCall {
    Ref<Component> owner;
    double due;
    float interval;
    std::function<void()> call;
    std::array<std::byte, 16> key;
};

// A component's place in the frame loop.
struct Turn {
    Component* component = nullptr;  // null: left empty until the frame ends
    bool rests = false;
};

struct State {
    std::vector<std::unique_ptr<SceneObject>> roots;
    std::vector<std::unique_ptr<SceneObject>> templates;
    // Destroyed things stay here until the frame ends: their own calls may still be running.
    std::vector<std::unique_ptr<SceneObject>> buried;
    std::vector<std::unique_ptr<Component>> buriedComponents;
    std::vector<Ref<Object>> doomed;

    std::vector<Turn> frames, lateFrames;
    std::vector<Ref<Component>> starting;
    std::vector<std::shared_ptr<RoutineState>> routines;
    std::vector<DelayedCall> delayed;
    std::array<std::vector<std::function<void()>>, 4> phases;
    float stepDebt = 0;

    struct Scene {
        int id;
        std::string name;
    };
    std::vector<Scene> scenes;
    int activeScene = 1, lastScene = 1;
    struct Change {
        enum { Single, Add, Remove } kind;
        std::string name;
        Ptr<SceneLoad> load;
    };
    std::vector<Change> changes;
    struct Behind {
        Ptr<SceneLoad> load;
        std::vector<std::unique_ptr<SceneObject>> roots;
    };
    std::vector<Behind> behind;
};
State& Get();

inline constexpr int kKeptScene = -1;

}  // namespace zel::world
