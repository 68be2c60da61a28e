// An accessory has become better: before and after, and what has changed.
//
//   co_await ShowAccessoryUps(*this, rewards);      // those of them that are such
#pragma once

#include "ui/common/window.h"

namespace zel {

struct QuestIncentiveData;

class AccessoryUpWindow : public Window<> {
    COMPONENT(AccessoryUpWindow, Window<>)
    Ref<SceneObject> Before, After;

    void OnOpen(int before, int after);
    Routine OnClickItem(int item);  // all about the one before (0) or after (1)

  private:
    std::array<int, 2> m_Items{};
};

Routine ShowAccessoryUps(Component& owner, List<QuestIncentiveData> rewards);

}  // namespace zel
