/*
 * Picks random panels among those that may be replaced, gives them another effect and leaves the
 * list of them on the board as its replaced panels.
 */
#include "battle/compute/spoil.h"

#include "app/util/random.h"
#include "battle/model/board.h"
#include "battle/model/lists.h"
#include "data/defs/enums/panel.h"

namespace zel {

IconList ChangeablePanels(const BattleIconManager& board, std::initializer_list<BTL_ICON_KIND> kinds) {
    IconList open;
    for (const BTL_ICON_KIND kind : kinds)
        for (const Ref<BattleIcon>& icon : board.GetReplaceIconList(kind)) open.push_back(icon);
    return open;
}

void SpoilPanels(BattleIconManager& board, int num, BTL_ICON_EFFECT into) {
    using enum BTL_ICON_KIND;
    IconList open = ChangeablePanels(board, {HERB, ENERGY, ATTACK, REPAIR});
    IconList& spoilt = *(board.m_ReplacedIconList = Make<IconList>());
    // Each pick leaves the list, so none is changed twice; with too few panels, fewer are spoilt.
    for (; num > 0 && !open.empty(); --num) {
        spoilt.push_back(UniUtil::TakeRandom(open));
        board.ReplaceEffect(spoilt.back(), into);
    }
}

}  // namespace zel
