// Panels lose their worth, wherever they lie. The board shows them as changed.
//
//   SpoilPanels(*m_IconManager, 2, BTL_ICON_EFFECT::USELESS);
#pragma once

namespace zel {

enum class BTL_ICON_EFFECT : int;

class BattleIconManager;

void SpoilPanels(BattleIconManager& board, int num, BTL_ICON_EFFECT into);

}  // namespace zel
