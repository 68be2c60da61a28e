/*
 * Sets up the cells and lines of the board, marks and clears rectangles, and finds what lies
 * where. Searches return pointers to the map's own cells and lines, so changes through them change
 * the board. A rectangle is stored twice: every covered cell carries its status and turns, while
 * the corner alone carries its size and is listed in m_MapRectTraps. SetRectChange checks nothing
 * itself, so ask ValidRectChange first, and undo it through ResetRectChange to keep both in step.
 */
#include "battle/model/grid_map.h"

#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/panel.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BoardView)

bool BattleMapInfo::IsAbnormalTrap() const {
    return BattleDef::IsAbnormalTrap(m_Status) || BattleDef::IsAbnormalTrap(m_RectStatus);
}

BattleGridMap::BattleGridMap() {
    for (int row = 0; row < kSize; ++row) {
        for (int col = 0; col < kSize; ++col) At(row, col).m_Row = row, At(row, col).m_Col = col;
        // One index serves both directions because the board is square. In a column's record m_Row
        // therefore holds the column number.
        m_MapRows[static_cast<std::size_t>(row)].m_Row = m_MapCols[static_cast<std::size_t>(row)].m_Row = row;
    }
}

void BattleGridMap::ApplySurviveIcon() {
    for (auto& row : m_MapInfos)
        for (BattleMapInfo& cell : row)
            if (cell.m_SurviveType == BTL_SURVIVE_TYPE::DELETE) cell.SetSurvive(BTL_SURVIVE_TYPE::NONE, 0, 0);
    // Told last, so that the view finds the marks already removed.
    if (m_View) m_View->ApplySurviveIcon();
}

// ---- Rectangles -----------------------------------------------------------------------------------------------------

bool BattleGridMap::ValidRectChange(int row, int col, int row_num, int col_num) {
    // Both ends are included, as the sizes count beyond the corner: from (2, 3) with 1 and 2 it
    // covers rows 2 to 3 and columns 3 to 5, six cells. The rectangle must fit on the board, since
    // At throws outside it.
    for (int r = row; r <= row + row_num; ++r)
        for (int c = col; c <= col + col_num; ++c)
            if (At(r, c).m_RectStatus != BTL_MAP_RECT_STATUS::NORMAL) return false;
    return true;
}

void BattleGridMap::SetRectChange(int row, int col, int row_num, int col_num, BTL_MAP_RECT_STATUS status,
                                  int rest_turn) {
    BattleMapInfo& root = At(row, col);
    root.m_IsRectRoot = true;
    root.m_RectChildRow = row_num;
    root.m_RectChildCol = col_num;
    for (int r = row; r <= row + row_num; ++r)
        for (int c = col; c <= col + col_num; ++c) At(r, c).m_RectStatus = status, At(r, c).m_RectRestTurn = rest_turn;
    // Points into the map's own array, so the entry holds only as long as this map stays where it
    // is.
    m_MapRectTraps.push_back(&root);
}

void BattleGridMap::ResetRectChange(int row, int col) {
    // Has to be the corner itself, as no other cell knows the size.
    BattleMapInfo& root = At(row, col);
    for (int r = row; r <= row + root.m_RectChildRow; ++r)
        for (int c = col; c <= col + root.m_RectChildCol; ++c)
            At(r, c).m_RectStatus = BTL_MAP_RECT_STATUS::NORMAL, At(r, c).m_RectRestTurn = 0;
    root.m_IsRectRoot = false;
    // Cleared only after the loops, which read the size from here.
    root.m_RectChildRow = root.m_RectChildCol = 0;
    m_MapRectTraps.Remove(&root);
}

// ---- What lies there ------------------------------------------------------------------------------------------------

template <class Test>
List<BattleMapInfo*> BattleGridMap::cells(const Test& test) {
    List<BattleMapInfo*> found;
    for (auto& row : m_MapInfos)
        for (BattleMapInfo& cell : row)
            if (test(cell)) found.push_back(&cell);
    return found;
}

template <class Test>
IconList BattleGridMap::panels(const Test& test) {
    IconList found;
    // Empty cells are dropped before the test runs, so a test may use the cell's icon freely.
    for (const BattleMapInfo* cell : cells([&](BattleMapInfo& cell) { return cell.m_Icon && test(cell); }))
        found.push_back(cell->m_Icon);
    return found;
}

List<BattleMapInfo*> BattleGridMap::GetTrapMapList() {
    // Looks at the cell's own status; a rectangle lying over it does not count.
    return cells([](auto& cell) { return cell.m_Status != BTL_MAP_STATUS::NORMAL; });
}
List<BattleMapInfo*> BattleGridMap::GetTrapMapList(BTL_MAP_STATUS map_status) {
    return cells([&](auto& cell) { return cell.m_Status == map_status; });
}
List<BattleMapInfo*> BattleGridMap::GetTrapMapList(const List<BTL_MAP_STATUS>& map_statuses) {
    return cells([&](auto& cell) { return map_statuses.Contains(cell.m_Status); });
}
List<BattleMapInfo*> BattleGridMap::GetTrapMapAbnormalList() {
    return cells([](auto& cell) { return cell.IsAbnormalTrap(); });
}

List<BattleMapLineInfo*> BattleGridMap::GetTrapMapLineList(BTL_MAP_LINE_STATUS map_status) {
    List<BattleMapLineInfo*> found;
    for (Lines* lines : {&m_MapRows, &m_MapCols})
        for (BattleMapLineInfo& line : *lines)
            if (line.m_Status == map_status) {
                found.push_back(&line);
                // Leaves only the inner loop, so the columns are still searched after a row was
                // found. The result has at most two lines, the row first.
                break;
            }
    return found;
}

List<BattleMapInfo*> BattleGridMap::GetTrapMapRectList(BTL_MAP_RECT_STATUS map_status, bool is_root_only) {
    // Gives every covered cell in board order; the corners below come in the order in which they
    // were set.
    if (!is_root_only) return cells([&](auto& cell) { return cell.m_RectStatus == map_status; });
    List<BattleMapInfo*> roots;
    for (BattleMapInfo* root : m_MapRectTraps)
        if (root->m_IsRectRoot && root->m_RectStatus == map_status) roots.push_back(root);
    return roots;
}
List<BattleMapInfo*> BattleGridMap::GetTrapRectAbnormalList() {
    List<BattleMapInfo*> roots;
    for (BattleMapInfo* root : m_MapRectTraps)
        if (root->IsAbnormalTrap()) roots.push_back(root);
    return roots;
}

}  // namespace zel
