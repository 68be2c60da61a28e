// Who waits on a stage: an enemy's face, colour and story, small in a row or on a page of its own.
//
//   frame->Show(boss, skin, parasite);
//   co_await Open<EnemyPageWindow>(boss, skin, parasite);
#pragma once

#include "data/defs/enemy_id.h"
#include "engine/motion/sprite_frames.h"
#include "engine/widget/label.h"
#include "ui/common/window.h"

namespace zel {

enum class ENEMY_SKIN : int;

class EnemyFrame : public Component {
    COMPONENT(EnemyFrame, Component)
    Ref<Sprite> Face, Kind;  // each part may be missing
    Ref<SpriteAnimation> Parasite;
    Ref<Label> Label_Title, Label_Desc;

    void Show(ENEMY_ID enemy, ENEMY_SKIN skin, ENEMY_ID parasite);
};

class EnemyPageWindow : public Window<> {
    COMPONENT(EnemyPageWindow, Window<>)
    void OnOpen(ENEMY_ID enemy, ENEMY_SKIN skin, ENEMY_ID parasite);
};

}  // namespace zel
