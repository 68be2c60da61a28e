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
// At the end of the frame; until then they are still there.
void DestroyChildObject(const SceneObject& parent);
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

// Replaces a grid's rows by `num` copies; the callback fills each.
void RemakeGridList(Grid& grid, Ref<SceneObject> list_base, int num,
                    const std::function<void(Ref<SceneObject>, int)>& callback = {});
template <class T, class Fill>
void RemakeGridList(Grid& grid, Ref<SceneObject> list_base, int num, const Fill& fill) {
    RemakeGridList(grid, list_base, num, [&](Ref<SceneObject> row, int i) { fill(row->Get<T>(), i); });
}

void ResetTrans(SceneObject& target);
// At the parent's origin in its scale, unless the target keeps its own.
void SetTransParent(Ref<SceneObject> target, Ref<SceneObject> parent, bool keep_local_pos = false,
                    bool keep_local_scale = false);
void ResetScrollView(ScrollView& sv, float offset = 0);
void DestroyChildObject(const SceneObject& parent);  // the parent is empty when this returns

}  // namespace NimbrelUtil

}  // namespace zel
