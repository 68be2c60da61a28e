// The shop has what it takes to make somebody strong at once. Answers when the player wants to go there.
#pragma once

#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class MaxPackWindow : public Window<> {
    COMPONENT(MaxPackWindow, Window<>)
    Ref<Sprite> Face;

    void OnOpen(int agent);
    void OnClickShop() { Answer(); }
};

}  // namespace zel
