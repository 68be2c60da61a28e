// Panels lose their worth, wherever they lie. The board shows them as changed.
//
//   SpoilPanels(*m_IconManager, 2, BTL_ICON_EFFECT::USELESS);
#pragma once

#include "battle/model/lists.h"

namespace zel {

enum class BTL_ICON_EFFECT : int;
enum class BTL_ICON_KIND : int;

class BattleIconManager;

// Those that may change, kind by kind.
IconList ChangeablePanels(const BattleIconManager& board, std::initializer_list<BTL_ICON_KIND> kinds);
void SpoilPanels(BattleIconManager& board, int num, BTL_ICON_EFFECT into);

}  // namespace zel
