/*
 * Registers the record fields of three view classes; only BattleScreen lists some, both optional.
 */
#include "battle/model/views.h"

#include "battle/model/director.h"
#include "battle/model/grid_map.h"
#include "battle/model/screen.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleShow)
FIELDS(BattleMemberView)
FIELDS(BattleScreen, (m_GridMap, Optional), (m_Performer, Optional))

}  // namespace zel
