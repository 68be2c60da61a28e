// Who waits on a stage: an enemy's face, colour and story.
//
//   co_await Open<EnemyPageWindow>(boss, skin);
#pragma once

#include "data/defs/enemy_id.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

enum class ENEMY_SKIN : int;

class EnemyPageWindow : public Window<> {
    COMPONENT(EnemyPageWindow, Window<>)
    Ref<Sprite> Face, Parasite, Kind;
    Ref<Label> Label_Title, Label_Desc;

    void OnOpen(ENEMY_ID enemy, ENEMY_SKIN skin, ENEMY_ID parasite = ENEMY_ID::NONE);
};

}  // namespace zel
