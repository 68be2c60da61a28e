// What setting out takes: as many blows as points, four at most.
//
//   co_await Open<DepartureShow>(3, false);  // or battle points
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class DepartureShow : public Window<> {
    COMPONENT(DepartureShow, Window<>)
    Ref<SceneObject> Root_Bolts;
    List<Ref<Sprite>> Bolts;
    Ref<Label> Label_Spent;

    void OnOpen(int points, bool is_bp) { Play(points, is_bp); }

  private:
    Routine Play(int points, bool is_bp);
};

}  // namespace zel
