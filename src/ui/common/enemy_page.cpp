/*
 * Fills the parts of an enemy's frame (names, face, type mark, parasite mark) from the enemy
 * tables. The frame does all of this in Show and passes over each part it doesn't have. The window
 * passes its arguments on to the frame on its own object and adds a sound.
 */
#include "ui/common/enemy_page.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/big_boss_look.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/tables/enemies.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(EnemyFrame, (Face, Optional), (Kind, Optional), (Parasite, Optional), (Label_Title, Optional),
       (Label_Desc, Optional))
FIELDS(EnemyPageWindow)
PREVIEW(EnemyPageWindow, ENEMY_ID::KING, ENEMY_SKIN::NORMAL, ENEMY_ID::P_FLORAL)

void EnemyFrame::Show(ENEMY_ID enemy, ENEMY_SKIN skin, ENEMY_ID parasite) {
    // Stays null for the plain skin. Both texts then come from the enemy itself, otherwise from
    // the row of the skin.
    const EmParamSkin_TblRow* dress =
        skin == ENEMY_SKIN::NORMAL
            ? nullptr
            : EnemyDef::GetEnemySkinParam(skin, enemy, ENEMY_TYPE::NORMAL, ENEMY_NML_RANK::NORMAL);
    if (Label_Title) Label_Title->text = dress ? dress->_name : EnemyDef::GetName(enemy, ENEMY_SKIN::NORMAL);
    if (Label_Desc)
        Label_Desc->text = dress ? dress->_desc : EnemyDef::GetDesc(enemy, ENEMY_NML_RANK::NORMAL, ENEMY_SKIN::NORMAL);
    if (Face) {
        // An enemy that transforms, unless it is a big boss, has a number in its picture's name:
        // "boss_x_1_01" where others have "boss_x_01".
        const bool forms = EnemyDef::IsTransform(enemy) && !EnemyDef::IsBigBoss(enemy);
        const std::string dressed = fmt::format("boss_{}{}_01", EnemyDef::GetIconSpriteName(enemy), forms ? "_1" : "");
        // Three sources in turn: the icon atlas if it holds this sprite, then a big boss picture
        // if one is named, then the numbered picture, which needs no lookup first.
        const Ptr<Atlas> atlas = Atlas::Find(EnemyDef::GetEnemyIconAtlas(enemy, skin));
        if (atlas && atlas->GetSprite(dressed))
            Face->Set(atlas, dressed);
        else if (const std::string great = EnemyDef::GetBigBossPicture(enemy, 1); !great.empty())
            Face->Set(Atlas::Find("Bosses"), great);
        else  // the one from the book
            Face->Set(Atlas::Find("Enemies"), fmt::format("enemy_{}", static_cast<int>(enemy)));
    }
    if (Kind) {
        Kind->Set(TypeSprite(EnemyDef::GetBossEnemyType(enemy, skin)));
        Kind->Host().SetActive(!EnemyDef::IsBigBoss(enemy));  // theirs is the stage's
    }
    if (Parasite) {
        // Counted from P_NOCTUR, so two ids further on gives 2 and the letter 'c'. An id before it
        // turns negative and hides the mark.
        const int which = static_cast<int>(parasite) - static_cast<int>(ENEMY_ID::P_NOCTUR);
        const bool known = which >= 0 && which < 3;  // others have no mark
        Parasite->Host().SetActive(known);
        if (!known) return;
        Parasite->prefix = fmt::format("pricilla_icon_{}_", static_cast<char>('a' + which));
        Parasite->Get<Sprite>()->Set(Parasite->prefix + "01");
        Parasite->Play();
    }
}

void EnemyPageWindow::OnOpen(ENEMY_ID enemy, ENEMY_SKIN skin, ENEMY_ID parasite) {
    Get<EnemyFrame>()->Show(enemy, skin, parasite);
    Sys::Sound()->PlaySE(SE_NAME::BATTLE_SELECT_3);
}

}  // namespace zel
