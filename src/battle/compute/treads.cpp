/*
 * Sorts the panels and enemies of a trace into tallies by kind, so that an effect reads one count
 * instead of walking the panels again. Add takes the cell, its area and an agent's own panel,
 * AddStatus what infested it. Both add to what is there, so a new Treads has to take the old one's
 * place before a fresh count.
 */
#include "battle/compute/treads.h"

#include "battle/model/cell.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"

namespace zel {

void Treads::Add(const BattleIcon& icon) {
    BattleMapInfo& cell = icon.MapInfo();
    if (cell.m_Status != BTL_MAP_STATUS::NORMAL) ++cells[cell.m_Status];
    if (cell.m_RectStatus != BTL_MAP_RECT_STATUS::NORMAL) ++areas[cell.m_RectStatus];
    // Kept by address, so the entry is good as long as the cell it points to.
    if (cell.m_Status == BTL_MAP_STATUS::LANDMINE) mines.push_back(&cell);
    // Cell and area are counted before this return, so a plain panel on a special cell still
    // leaves its mark.
    if (icon.m_Effect == BTL_ICON_EFFECT::NORMAL) return;
    const bool great = icon.m_SubEffect == BTL_ICON_EFFECT_SUB_TYPE::TYPE_B;
    // These heart panels share one fixed key whatever their own kind, and count in their great
    // form alone.
    if (icon.IsKaleHeartOriginalPanel() || icon.IsMadcornHeartOriginalPanel()) {
        if (great) ++panels[{BTL_ICON_EFFECT::KALE_HEART, BTL_ICON_KIND::HERB}];
    } else {
        ++panels[{icon.m_Effect, icon.m_Kind}];
    }
}

void Treads::AddStatus(const BattleIcon& icon, int poison_rate, bool by_skill) {
    using STATUS = BTL_ICON_STATUS;
    using ILL = BTL_PL_STATUS;
    static constexpr std::pair<STATUS, ILL> kIlls[] = {{STATUS::POISON, ILL::POISON},
                                                       {STATUS::SPLIT, ILL::SPLIT},
                                                       {STATUS::CONFUSE, ILL::CONFUSE},
                                                       {STATUS::DULL, ILL::DULL},
                                                       {STATUS::SLEEP, ILL::SLEEP}};
    // Dull laid by a skill gets -1, the mark for "as bosses do"; the others get poison_rate as it
    // is.
    for (const auto& [status, ill] : kIlls)
        if (icon.m_Status == status) ills.push_back({ill, by_skill && ill == ILL::DULL ? -1 : poison_rate});
    // Grass carries its own ill and its own rate, so poison_rate plays no part.
    if (icon.m_Status == STATUS::GRASS) ills.push_back({icon.m_TrapBadStatus, icon.m_TrapBadStatusRate});
    sand_vortices += icon.m_Status == STATUS::SAND_VORTEX;
    // Spikes on the panel join the tally of spiked cells: one on a cell with the same spikes makes
    // 2 once both methods have run.
    if (icon.m_Status == STATUS::SPIKE_A) ++cells[BTL_MAP_STATUS::SPIKE_A];
    if (icon.m_Status == STATUS::SPIKE_B) ++cells[BTL_MAP_STATUS::SPIKE_B];
}

}  // namespace zel
