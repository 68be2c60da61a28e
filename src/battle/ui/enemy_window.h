// Who an enemy is and what it is up to: opened by holding it down.
#pragma once

#include "engine/motion/sprite_frames.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/values.h"
#include "ui/common/window.h"

namespace zel {

enum class ENEMY_SKIN : int;
enum class SP_ATTR : int;

struct EnemyParam;

// Its name and what is told of it: by the season's dress, its rank, its kind, or itself.
struct EnemyWords {
    std::string name, desc;
};
EnemyWords WordsOf(const EnemyParam& em, ENEMY_SKIN skin);

class BattleEnemyWindow : public Window<> {
    COMPONENT(BattleEnemyWindow, Window<>)
    Ref<Sprite> Face, Color_Type, Attribute, Beats, BeatenBy;
    Ref<SpriteAnimation> Parasite;
    Ref<Label> Label_Title, Label_Desc, Label_Hp, Label_Attack, Label_Turns, Label_States;
    Ref<ProgressBar> Life;

    void OnOpen(const EnemyParam& em, const Sprite& face, SP_ATTR stage, ENEMY_SKIN skin);
};

}  // namespace zel
