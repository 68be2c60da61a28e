// The cells of the board and its lines.
#pragma once

#include "data/defs/enums/panel.h"
#include "engine/base/ref.h"

namespace zel {

class BattleIcon;

// Row 0 is the top one; panels fall towards row 5.
struct BattleMapInfo {
    int m_Row = 0, m_Col = 0;
    Ref<BattleIcon> m_Icon;
    BTL_MAP_STATUS m_Status{};
    bool m_IsRectRoot = false;                   // the corner of a rectangle, which reaches
    int m_RectChildRow = 0, m_RectChildCol = 0;  // so many rows down and columns to the right
    BTL_MAP_RECT_STATUS m_RectStatus{};
    int m_RestTurn = 0, m_RectRestTurn = 0;
    BTL_SURVIVE_TYPE m_SurviveType{};  // what a panel left behind
    int m_SurviveValue = 0, m_SurviveRestTurn = 0;

    bool IsAbnormalTrap() const;
    bool HasSurvive() const { return m_SurviveType > BTL_SURVIVE_TYPE::DELETE; }
    void SetSurvive(BTL_SURVIVE_TYPE type, int value, int rest_turn) {
        m_SurviveType = type, m_SurviveValue = value, m_SurviveRestTurn = rest_turn;
    }
};

// A row, or a column, whose number is m_Row too.
struct BattleMapLineInfo {
    int m_Row = 0, m_Col = 0;
    BTL_MAP_LINE_STATUS m_Status{};
    int m_RestTurn = 0;
};

}  // namespace zel
