// What the game adds to every click on a button, however many handlers that has. Buttons are what gives under the
// finger.
#pragma once

#include <functional>

namespace zel {

class SceneObject;

// Gets the click, and has to call it.
inline std::function<void(const SceneObject& button, const std::function<void()>& click)> AroundButtonClick;

}  // namespace zel
