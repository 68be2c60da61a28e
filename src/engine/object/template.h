// Templates: object trees in JSON files below assets/, copied into the scene as often as needed.
//
//   {
//     "name": "Dialog", "active": false, "tag": "…", "layer": "UI", "at": [0, 40], "turn": 15, "scale": 1.2,
//     "template": "Prefab/UI/Frame",              // starts as a copy of that one; what follows changes the copy
//     "Panel": {"depth": 400},                    // a component and its members
//     "CmnUIYesNoDialog": {"Label_Title": "Body/Title"},
//     "children": [{"name": "Body", "children": […]}]
//   }
//
// References name an object by its path from the referring one, or by a name or path anywhere in the template;
// "@Prefab/UI/Row" is another template. One that isn't set leads to what is called like the member itself, with or
// without "m_". Comments (//) are allowed.
//
// Parts with parameters (parts.h), values and looks for all, and objects that are left out say the same in fewer words:
//
//   {"button": "はい", "at": [170, -140], "click": "OnClickYes"}        // Prefab/UI/Parts/Button, told what it says
//   {"Label": {"look": "title", "color": "=gold"}, "if": "=caption"}
#pragma once

#include <functional>
#include <string_view>

#include "engine/object/scene_object.h"

namespace zel {

// The template at "Prefab/UI/Dialog", which nobody changes; null when there is none. Read once.
Ref<SceneObject> FindTemplate(std::string_view path);

// A template from a text. Errors are logged under that name.
Ref<SceneObject> ReadTemplate(std::string_view name, std::string_view text);

// A deep copy of a template or of a living object. References inside it lead to the copy, others stay. Without a parent
// the copy is a root of the scene. It wakes here unless it or its parent is inactive. Null when either is gone.
Ref<SceneObject> Instantiate(Ref<SceneObject> original, Ref<SceneObject> parent = {});

// The same, giving the copy of this component.
template <class T>
Ref<T> Instantiate(Ref<T> original, Ref<SceneObject> parent = {}) {
    int index = 0;
    const auto& components = original->Host().Components();
    while (components[static_cast<std::size_t>(index)].get() != original.Get()) ++index;
    const Ref<SceneObject> copy = Instantiate(Ref<SceneObject>(&original->Host()), parent);
    return copy ? Ref<T>(static_cast<T*>(copy->Components()[static_cast<std::size_t>(index)].get())) : Ref<T>();
}

// Called for each finished template and scene: fills in what its text leaves open.
void SetTemplateFinisher(std::function<void(SceneObject& root)> finisher);

// Forgets all templates, so that changed files are read again.
void ForgetTemplates();

// Used by scenes: the roots of a file, built but asleep.
std::vector<std::unique_ptr<SceneObject>> BuildTemplate(std::string_view name, std::string_view text);

}  // namespace zel
