// What screens do with objects and widgets all the time.
#pragma once

#include "engine/object/world.h"
#include "engine/record/dictionary.h"
#include "engine/widget/layout.h"
#include "engine/widget/scroll.h"
#include "engine/widget/sprite.h"

namespace zel {

namespace UniUtil {

void DestroyChildToTrashBox(const SceneObject& parent);
void DestroyImmediateChildObject(const SceneObject& parent);

template <class T>
Ref<T> GetComponentWithTag(std::string_view tag) {
    const Ref<SceneObject> object = World::FindTagged(tag);
    return object ? object->Get<T>() : Ref<T>();
}

// Of the machine, for the server: key and value in its order.
Dictionary<std::string, std::string> GetSysInfo();

}  // namespace UniUtil

namespace NimbrelUtil {

// The controller of the present screen, or null.
template <class T>
Ref<T> GetUIController() {
    return UniUtil::GetComponentWithTag<T>("UIController");
}

void ResetTrans(SceneObject& target);
// At the parent's origin in its scale, unless the target keeps its own.
void SetTransParent(Ref<SceneObject> target, Ref<SceneObject> parent, bool keep_local_pos = false,
                    bool keep_local_scale = false);
void ResetScrollView(ScrollView& sv, float offset = 0);
void DestroyChildObject(const SceneObject& parent);  // the parent is empty when this returns

}  // namespace NimbrelUtil

}  // namespace zel
