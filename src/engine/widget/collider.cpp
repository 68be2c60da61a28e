/*
 * Finds the circle under a point by distance in radii, which lets circles of different sizes
 * compete evenly.
 */
#include "engine/widget/collider.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(CircleCollider, center, radius)

Ref<CircleCollider> CircleCollider::Hit(Vec3 world, SceneLayer layer) {
    Ref<CircleCollider> best;
    float nearest = 1;  // the edge, in radii
    for (CircleCollider* each : s_Enabled) {
        if (each->Host().Layer() != layer || each->radius <= 0) continue;
        const float distance = (each->Host().ToLocal(world).XY() - each->center).Length() / each->radius;
        // 30 from the centre at radius 50 is 0.6; equals go to the later one.
        if (distance > nearest) continue;
        nearest = distance;
        best = each;
    }
    return best;
}

}  // namespace zel
