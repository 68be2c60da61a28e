// The ground of the board: where its cells lie, which panel stands on which, and what lies on cells, lines and
// rectangles.
#pragma once

#include "battle/model/panel.h"

namespace zel {

class BattleGridMap : public Component {
    COMPONENT(BattleGridMap, Component)
    static constexpr int kSize = 6;

    float m_IconWidth = 0, m_IconHeight = 0, m_StartX = 0, m_StartY = 0;  // of a cell, and the centre of the first
    std::array<std::array<BattleMapInfo, kSize>, kSize> m_MapInfos;       // by row, then by column
    std::array<BattleMapLineInfo, kSize> m_MapRows, m_MapCols;
    List<BattleMapInfo*> m_MapRectTraps;        // the corners of rectangles with a status, as they were set
    List<Ref<SceneObject>> m_ParentTransforms;  // of panels, by BTL_ICON_KIND

    int RowNum() const { return kSize; }
    int ColNum() const { return kSize; }
    BattleMapInfo& At(int row, int col) { return m_MapInfos.at(row).at(col); }

    void FillMap(int row, int col) { At(row, col).m_IsSet = true; }
    void ClearMap(int row, int col) { At(row, col).m_IsSet = false; }
    void FillIcon(int row, int col, const Ref<BattleIcon>& icon) { At(row, col).m_Icon = icon; }
    void ClearIcon(int row, int col) { At(row, col).m_Icon = nullptr, At(row, col).m_IsSet = false; }
    Ref<BattleIcon> GetIcon(int row, int col) { return At(row, col).m_Icon; }
    int GetFreeBottomRow(int col) const;  // -1: full
    int GetRow(float y) const;            // -2: below the board
    void updatePos();

    // Marks.
    void ApplyTrapIcon();
    void ApplySurviveIcon();
    void SetTrapNeutral(bool flag);
    List<Ref<Widget>> GetTrapList() const;
    Ref<Sprite> GetTrap(int row, int col) { return At(row, col).m_Sprite_Trap; }
    Ref<Sprite> GetSurvive(int row, int col) { return At(row, col).m_Sprite_Survive; }

    // Rectangles: so many rows and columns more than their corner.
    bool ValidRectChange(int row, int col, int row_num, int col_num);
    void SetRectChange(int row, int col, int row_num, int col_num, BTL_MAP_RECT_STATUS status, int rest_turn);
    void ResetRectChange(int row, int col);

    // What lies there. Only what the last ApplyTrapIcon has marked counts.
    List<BattleMapInfo*> GetTrapMapList();
    List<BattleMapInfo*> GetTrapMapList(BTL_MAP_STATUS map_status);
    List<BattleMapInfo*> GetTrapMapList(const List<BTL_MAP_STATUS>& map_statuses);
    int GetTrapMapCount(BTL_MAP_STATUS map_status) { return GetTrapMapList(map_status).Count(); }
    int GetTrapMapCount(const List<BTL_MAP_STATUS>& map_statuses) { return GetTrapMapList(map_statuses).Count(); }
    List<BattleMapInfo*> GetTrapMapAbnormalList();
    List<BTL_MAP_STATUS> GetTrapMapStatusList();
    IconList GetTrapApplyEnemy(BTL_MAP_STATUS map_status);
    IconList GetTrapApplyIcon(BTL_MAP_STATUS map_status);
    List<BattleMapLineInfo*> GetTrapMapLineList();
    List<BattleMapLineInfo*> GetTrapMapLineList(BTL_MAP_LINE_STATUS map_status);
    List<BTL_MAP_LINE_STATUS> GetTrapMapLineStatusList();
    IconList GetTrapLineAppyEnemy(BTL_MAP_LINE_STATUS map_status);
    List<BattleMapInfo*> GetTrapMapRectList();
    List<BattleMapInfo*> GetTrapMapRectList(BTL_MAP_RECT_STATUS map_status, bool is_root_only);
    List<BTL_MAP_RECT_STATUS> GetTrapMapRectStatusList();
    List<BattleMapInfo*> GetTrapRectAbnormalList();
    IconList GetTrapRectApplyEnemy(BTL_MAP_RECT_STATUS map_status, bool force_apply);
    IconList GetTrapRectApplyIcon(BTL_MAP_RECT_STATUS map_status);
    List<BattleMapInfo*> GetSurviveMapList(BTL_SURVIVE_TYPE survive_type);
    int GetSurviveMapCount(BTL_SURVIVE_TYPE survive_type) { return GetSurviveMapList(survive_type).Count(); }
    List<BTL_SURVIVE_TYPE> GetSurviveMapStatusList();

    // Set by the screen.
    Ref<SceneObject> m_ParentTrap, m_ParentSurvive;  // of the marks
    Ref<Sprite> m_TrapIcon;                          // what marks are made from

  protected:
    void OnCreate() override;

  private:
    template <class Test>
    List<BattleMapInfo*> cells(bool marked, const Test& test);
    template <class Test>
    IconList panels(bool marked, const Test& test);
    Ref<Sprite> makeMark(const BattleMapInfo& cell, Ref<SceneObject> parent, const struct UIMapStatusParam& look);

    // The marks of the last ApplyTrapIcon and ApplySurviveIcon.
    List<Ref<Sprite>> m_TrapIconList, m_SurviveIconList;
    List<Ref<Widget>> m_TrapLineList, m_TrapRectList;
};

}  // namespace zel
