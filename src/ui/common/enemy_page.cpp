#include "ui/common/enemy_page.h"

#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/tables/enemies.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(EnemyPageWindow, Face, Parasite, Kind, Label_Title, Label_Desc)
PREVIEW(EnemyPageWindow, ENEMY_ID::KING, ENEMY_SKIN::NORMAL)

void EnemyPageWindow::OnOpen(ENEMY_ID enemy, ENEMY_SKIN skin, ENEMY_ID parasite) {
    const EmParamSkin_TblRow* dress =
        skin == ENEMY_SKIN::NORMAL
            ? nullptr
            : EnemyDef::GetEnemySkinParam(skin, enemy, ENEMY_TYPE::NORMAL, ENEMY_NML_RANK::NORMAL);
    Label_Title->text = dress ? dress->_name : EnemyDef::GetName(enemy, ENEMY_SKIN::NORMAL);
    Label_Desc->text = dress ? dress->_desc : EnemyDef::GetDesc(enemy, ENEMY_NML_RANK::NORMAL, ENEMY_SKIN::NORMAL);
    Face->Set(fmt::format("enemy_{}", static_cast<int>(enemy)));
    Kind->Set(fmt::format("type_{}", static_cast<int>(EnemyDef::GetBossEnemyType(enemy, skin))));
    Parasite->Host().SetActive(parasite != ENEMY_ID::NONE);
    if (parasite != ENEMY_ID::NONE)
        Parasite->Set(fmt::format("pricilla_icon_{}_01", static_cast<char>('a' + static_cast<int>(parasite) -
                                                                           static_cast<int>(ENEMY_ID::P_NOCTUR))));
}

}  // namespace zel
