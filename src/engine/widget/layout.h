// Components that place the children of their object.
#pragma once

#include "engine/object/scene_object.h"
#include "engine/record/enum.h"

namespace zel {

// Children in cells of one size, to the right and down from the object's own place. Inactive ones are left out.
class Grid : public Component {
    COMPONENT(Grid, Component)
    NESTED_ENUM(Sorting, None, ByName, Custom)
    NESTED_ENUM(Arrangement, Horizontal, Vertical)  // a line fills to the right, or downwards

    Arrangement arrangement = Arrangement::Horizontal;
    float cellWidth = 200, cellHeight = 200;
    int maxPerLine = 0;  // 0: all in one
    Sorting sorting = Sorting::None;
    std::function<bool(SceneObject&, SceneObject&)> before;  // for Sorting::Custom

    // At once, also while this or its object is switched off.
    void Reposition();
    // The active ones as they are shown.
    std::vector<Ref<SceneObject>> GetChildList() const;

  protected:
    void OnStart() override { Reposition(); }
};

// "_" before digits before letters, "10" before "2".
bool BeforeByName(const SceneObject& a, const SceneObject& b);

// What the active widgets at and below an object cover, in the units of `space`. Empty when there are none.
Rect BoundsBelow(const SceneObject& object, const SceneObject& space);

}  // namespace zel
