// The picture of the board: where its cells lie, the pictures of its panels, and the marks of what lies on cells, lines
// and rectangles.
#pragma once

#include "battle/board/picture.h"
#include "battle/model/grid_map.h"

namespace zel {

enum class BTL_ICON_KIND : int;

class Pool;
struct UIMapStatusParam;

class BoardPicture : public BoardView {
    COMPONENT(BoardPicture, BoardView)
    static constexpr int kSize = BattleGridMap::kSize;

    float m_IconWidth = 0, m_IconHeight = 0, m_StartX = 0, m_StartY = 0;  // of a cell, and the centre of the first
    Vec2 PlaceOf(int row, int col) const {
        return {m_StartX + m_IconWidth * static_cast<float>(col), m_StartY - m_IconHeight * static_cast<float>(row)};
    }

    void Show(BattleIcon& icon, int above) override;
    void ShowKind(const BattleIcon& icon) override;
    void LiftAndDrop() override;
    void Rearrange();  // panels go to the cells where they are now
    bool IsMoving() const override { return m_IsLifted; }

    // While a kind is traced, the finger finds only that, with room around it, and the others fade.
    void SetSelecting(BTL_ICON_KIND sel_kind, bool isSelect);

    void HearLanding();  // once, however many land together

    // Marks.
    void ApplyTrapIcon() override;
    void ApplySurviveIcon() override;
    void FadeMarks(float alpha);       // … while something else matters
    void ShowLight();                  // those under several panels are as bright as the brightest of them
    void LightCell(int row, int col);  // whatever its panel does: somebody has just laid it
    void LightLines();
    List<Ref<Widget>> GetTrapList() const;
    std::array<Ref<Sprite>, 2> MarksOf(int row, int col) const;  // of the cell and of what was left there; or null

    // Set by the screen.
    List<Ref<SceneObject>> m_ParentTransforms;       // of panels, by BTL_ICON_KIND
    Ref<SceneObject> m_ParentTrap, m_ParentSurvive;  // of the marks
    Ref<Sprite> m_TrapIcon;                          // what marks are made from
    Ref<Pool> m_BattleIconPool;                      // where panels wait

  private:
    using Cells = std::array<std::array<Ref<Sprite>, kSize>, kSize>;
    Vec2 rowPlace(int row) const { return {0, PlaceOf(row, 0).y}; }
    Ref<Sprite> makeMark(int row, int col, Ref<SceneObject> parent, const UIMapStatusParam& look);
    void markLines(const BattleGridMap& map);
    void markRectangles(const BattleGridMap& map);

    struct Wide {
        Ref<Widget> mark;
        int row, col, rows, cols;  // how far it reaches
        Color color = mark->color;
    };
    Cells m_Traps, m_Survivors;
    List<Wide> m_Lines, m_Rects;
    bool m_IsLifted = false;
    int m_HeardAt = 0;  // the frame in which a landing was heard last
};

// Of the battle on the screen.
BoardPicture& PictureOfBoard();

}  // namespace zel
