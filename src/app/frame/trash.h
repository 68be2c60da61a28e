// Making and destroying many objects at once stalls a frame; these spread the cost.
#pragma once

#include <deque>

#include "engine/object/template.h"

namespace zel {

// Hides what it is given at once and destroys it a few a frame.
class ObjectTrashBox : public Component {
    COMPONENT(ObjectTrashBox, Component)
    static constexpr int FRAME_TRASH_MAX = 5;

    void Add(Ref<SceneObject> object);
    void Add(const std::vector<Ref<SceneObject>>& objects);
    void Clean();
    void CleanAll();

  private:
    std::deque<Ref<SceneObject>> trashObjects;
};

// Ready copies of one template. Callers switch them on and off.
class Pool : public Component {
    COMPONENT(Pool, Component)
    Ref<SceneObject> Template;
    int maxCount = 0;

    Ref<SceneObject> Get();
    void Release(Ref<SceneObject> object);

  protected:
    void OnCreate() override;

  private:
    std::deque<Ref<SceneObject>> m_Queue;
};

}  // namespace zel
