// The marks on a button that leads to the rescues: others call for help, a battle has ended, a sudden boss is there. A
// button may have only some of them.
// The server is asked at most once a minute for all of them together, and nobody waits for its answer.
#pragma once

#include "engine/widget/sprite.h"

namespace zel {

class AnimControlBase;
struct JsonResChunkCheckRescueStatus;

class RescueBadge : public Component {
    COMPONENT(RescueBadge, Component)
    Ref<SceneObject> Mark;
    Ref<Sprite> Boss;
    Ref<AnimControlBase> Own;  // moves while one of the player's own sudden bosses waits

    void Check();
    void Forget();  // the player looks at the list, which changes things
    void Show(const JsonResChunkCheckRescueStatus& status);

  protected:
    void OnEnable() override { Check(); }
};

}  // namespace zel
