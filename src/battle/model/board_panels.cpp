// The board: looking for panels, and marking them.
#include <numeric>

#include "app/util/rules.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/grid_map.h"
#include "battle/model/lists.h"
#include "battle/model/rules.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"

namespace zel {

namespace {

constexpr int kSize = BattleGridMap::kSize;

// Asks by both id and type, as enemies with the same id may differ in this.
bool IsReplaceInvalid(const Enemy& em) {
    return EnemyDef::IsReplaceInvalid(em._Param->GetEnemyId(), em._Param->GetEnemyType());
}

// Keeps the order of the source list and shares the enemies instead of copying them.
template <class Test>
EnemyList Picked(const EnemyList& from, const Test& test) {
    EnemyList list;
    std::copy_if(from.begin(), from.end(), std::back_inserter(list), [&](const Ptr<Enemy>& em) { return test(*em); });
    return list;
}

}  // namespace

// ---- Looking for panels ---------------------------------------------------------------------------------------------

IconList BattleIconManager::GetIconList() const {
    return GetIconList([](const BattleIcon&) { return true; });
}

// Reads the grid itself, row by row from the top and each row from the left, and skips empty
// cells. The result is a list of its own, so callers may change the board while they walk it.
IconList BattleIconManager::GetIconList(const Filter& filter) const {
    IconList found;
    for (int row = 0; row < kSize; ++row)
        for (int col = 0; col < kSize; ++col)
            if (const Ref<BattleIcon> icon = m_GridMap->GetIcon(row, col); icon && filter(*icon)) found.push_back(icon);
    return found;
}

// Narrows the list for the kind and keeps its order.
IconList BattleIconManager::GetIconList(BTL_ICON_KIND kind, const Filter& filter) const {
    IconList found;
    for (const Ref<BattleIcon>& icon : GetIconList(kind))
        if (filter(*icon)) found.push_back(icon);
    return found;
}

// Reads the lists by kind instead of the grid. The result is therefore grouped by kind, and is
// only as current as m_KindIconLists.
IconList BattleIconManager::listed(const Filter& filter) const {
    IconList found;
    for (const IconList& kind : m_KindIconLists)
        for (const Ref<BattleIcon>& icon : kind)
            if (filter(*icon)) found.push_back(icon);
    return found;
}

IconList BattleIconManager::GetReplaceIconListWithoutGold(BTL_ICON_KIND kind) const {
    // Besides what can't be replaced at all, this spares the panels a player would hate to lose:
    // golden ones, those of agents and high ones.
    return GetIconList(kind, [](const BattleIcon& icon) {
        return icon.IsReplaceValid() && !icon.IsGoldPanel() && !icon.IsOriginalPanel() && !icon.IsHighPanel();
    });
}
IconList BattleIconManager::GetRandomIconListWithoutReplaceInvalid() const {
    // Only m_Effect is asked, so shell panels are in the list.
    return GetIconList([](const BattleIcon& icon) {
        return !icon.IsEnemy() && icon.m_Effect == BTL_ICON_EFFECT::NORMAL && icon.IsReplaceValid();
    });
}
IconList BattleIconManager::GetIconListWithoutBoss() const {
    // Enemies stay in the list unless they can't be replaced. An enemy panel must have its m_Enemy
    // set, as it is followed without a test.
    return GetIconList([](const BattleIcon& icon) { return !icon.IsEnemy() || !IsReplaceInvalid(*icon.m_Enemy); });
}
IconList BattleIconManager::GetEffectIconList(BTL_ICON_EFFECT effect) const {
    return GetIconList([=](const BattleIcon& icon) { return icon.m_Effect == effect; });
}
IconList BattleIconManager::GetStatusIconList(BTL_ICON_STATUS status) const {
    return listed([=](const BattleIcon& icon) { return icon.m_Status == status; });
}

IconList BattleIconManager::panelsOf(const EnemyList& enemies) {
    IconList found;
    // An enemy without a panel is passed over, so the result can be shorter than the list of
    // enemies.
    for (const Ptr<Enemy>& em : enemies)
        if (em->_Icon) found.push_back(em->_Icon);
    return found;
}
IconList BattleIconManager::GetEnemyIconListWithoutReplaceInvalid() const {
    // Starts from the enemy manager's list, so the order is that of the enemies and not of their
    // places on the board.
    return panelsOf(Picked(m_EmManager->m_EmList, [](const Enemy& em) { return !IsReplaceInvalid(em); }));
}
IconList BattleIconManager::GetEnemyIconListTargetStatus(ENEMY_CONDITION condition) const {
    return panelsOf(Picked(m_EmManager->m_EmList, [=](const Enemy& em) { return em.IsConditionCheck(condition); }));
}
IconList BattleIconManager::GetEnemyIconListTargetDeath() const {
    return panelsOf(Picked(m_EmManager->m_EmList, [](const Enemy& em) {
        return !EnemyDef::IsDeathInvalid(em._Param->GetEnemyId(), em._Param->GetEnemyType());
    }));
}

int BattleIconManager::GetIconNumWithoutEnemy() const {
    // Relies on the counts of the four ordinary kinds standing first in m_IconNums.
    return std::accumulate(m_IconNums.begin(), m_IconNums.begin() + 4, 0);
}
bool BattleIconManager::HasExcludeRainbowShellIcon() const {
    // A shell of all four types doesn't count; one panel with another shell is enough.
    return GetIconNum([](const BattleIcon& icon) {
               return icon.IsShellPanel() && icon.m_GunType != BTL_ICON_GUN_TYPE::QUAD_1234;
           }) > 0;
}

// ---- Marking --------------------------------------------------------------------------------------------------------

void BattleIconManager::SetIconListNeutral(bool flag, const IconList& list) {
    for (const Ref<BattleIcon>& icon : list) icon->SetNeutralColor(flag);
}
void BattleIconManager::SetIconListNeutral(bool flag, const EnemyList& list) {
    SetIconListNeutral(flag, panelsOf(list));
}
// Without an exclude list each listed panel is marked. Panels on the exclude list aren't reset but
// keep the mark they have.
void BattleIconManager::SetAllIconNeutral(bool flag, const IconList* exclude_list) {
    for (const IconList& kind : m_KindIconLists)
        for (const Ref<BattleIcon>& icon : kind)
            if (!exclude_list || !exclude_list->Contains(icon)) icon->SetNeutralColor(flag);
}
IconList BattleIconManager::GetNeutralIconList(bool flag) const {
    return listed([=](const BattleIcon& icon) { return icon.IsNeutral() == flag; });
}

void BattleIconManager::SubStatusRequireTurn() {
    // Each call takes one turn off, so it must run once a turn. Statuses from FREE_0 upwards are
    // left alone, which ties this loop to the order of the enum.
    for (const IconList& column : m_ColIconLists)
        for (const Ref<BattleIcon>& icon : column) {
            // Bombs count down on their own, and death doesn't.
            if (!icon->IsTrapStatus() || icon->IsBombPanel() || icon->m_Status == BTL_ICON_STATUS::DEATH ||
                icon->m_Status >= BTL_ICON_STATUS::FREE_0)
                continue;
            // With 2 turns left the status stays and 1 is kept; with 1 left it reaches 0 and the
            // panel becomes normal in the same call. A count that is already 0 stays there and
            // ends the status too.
            icon->m_StatusRequireTurn = std::max(icon->m_StatusRequireTurn - 1, 0);
            if (icon->m_StatusRequireTurn == 0) icon->ApplyStatus(BTL_ICON_STATUS::NORMAL, true);
        }
}

void BattleIconManager::ClearList() {
    // Empties each column but keeps the columns themselves, so indexing by column still works. The
    // lists by kind aren't touched.
    for (IconList& column : m_ColIconLists) column.clear();
}

}  // namespace zel
