// Round places that a board or a map looks for under the finger, apart from the kit's touches.
#pragma once

#include "engine/object/scene_object.h"

namespace zel {

class CircleCollider : public Component {
    COMPONENT(CircleCollider, Component)
    Vec2 center;
    float radius = 50;  // both in the units of its object

    // Of the enabled ones on that layer that hold the point, the one in which it lies deepest; or null.
    static Ref<CircleCollider> Hit(Vec3 world, SceneLayer layer);

  protected:
    void OnEnable() override { s_Enabled.push_back(this); }
    void OnDisable() override { std::erase(s_Enabled, this); }

  private:
    static inline std::vector<CircleCollider*> s_Enabled;
};

}  // namespace zel
