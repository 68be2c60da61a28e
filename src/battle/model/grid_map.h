// The ground of the board: which panel stands on which cell, and what lies on cells, lines and rectangles.
#pragma once

#include "battle/model/cell.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "data/defs/enums/panel.h"
#include "engine/object/component.h"

namespace zel {

// The picture of the board, as far as the rules speak to it (battle/board/board_picture.h).
class BoardView : public Component {
    COMPONENT(BoardView, Component)
    virtual void Show(BattleIcon& icon, int above) {}  // a new panel: in its cell, or so many rows above the board
    virtual void ShowKind(const BattleIcon& icon) {}   // kinds lie in layers
    virtual void LiftAndDrop() {}                      // the whole board falls into its place
    virtual bool IsMoving() const { return false; }
    virtual void ApplyTrapIcon() {}
    virtual void ApplySurviveIcon() {}
};

class BattleGridMap : public Object {
  public:
    static constexpr int kSize = 6;
    using Lines = std::array<BattleMapLineInfo, kSize>;

    BattleGridMap();
    std::array<std::array<BattleMapInfo, kSize>, kSize> m_MapInfos;  // by row, then by column
    Lines m_MapRows, m_MapCols;
    List<BattleMapInfo*> m_MapRectTraps;  // the corners of rectangles with a status, as they were set
    Ref<BoardView> m_View;                // null when nobody looks

    int RowNum() const { return kSize; }
    int ColNum() const { return kSize; }
    BattleMapInfo& At(int row, int col) { return m_MapInfos.at(row).at(col); }
    void FillIcon(int row, int col, const Ref<BattleIcon>& icon) { At(row, col).m_Icon = icon; }
    void ClearIcon(int row, int col) { At(row, col).m_Icon = nullptr; }
    Ref<BattleIcon> GetIcon(int row, int col) { return At(row, col).m_Icon; }

    // After changes of what lies there.
    void ApplyTrapIcon() const {
        if (m_View) m_View->ApplyTrapIcon();
    }
    void ApplySurviveIcon();

    // Rectangles: so many rows and columns more than their corner.
    bool ValidRectChange(int row, int col, int row_num, int col_num);
    void SetRectChange(int row, int col, int row_num, int col_num, BTL_MAP_RECT_STATUS status, int rest_turn);
    void ResetRectChange(int row, int col);

    // What lies there.
    List<BattleMapInfo*> GetTrapMapList();
    List<BattleMapInfo*> GetTrapMapList(BTL_MAP_STATUS map_status);
    List<BattleMapInfo*> GetTrapMapList(const List<BTL_MAP_STATUS>& map_statuses);
    int GetTrapMapCount(BTL_MAP_STATUS map_status) { return GetTrapMapList(map_status).Count(); }
    int GetTrapMapCount(const List<BTL_MAP_STATUS>& map_statuses) { return GetTrapMapList(map_statuses).Count(); }
    List<BattleMapInfo*> GetTrapMapAbnormalList();
    List<BattleMapLineInfo*> GetTrapMapLineList(BTL_MAP_LINE_STATUS map_status);
    List<BattleMapInfo*> GetTrapMapRectList(BTL_MAP_RECT_STATUS map_status, bool is_root_only);
    List<BattleMapInfo*> GetTrapRectAbnormalList();

    // The first line with a status; there is never more than one in each direction.
    template <class L>
    static auto FirstMarked(L& lines) -> decltype(lines.data()) {
        for (auto& line : lines)
            if (line.m_Status != BTL_MAP_LINE_STATUS::NORMAL) return &line;
        return nullptr;
    }

  private:
    template <class Test>
    List<BattleMapInfo*> cells(const Test& test);
    template <class Test>
    IconList panels(const Test& test);
};

}  // namespace zel
