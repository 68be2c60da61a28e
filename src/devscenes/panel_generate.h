// Deals boards of numbers by chance: two main kinds of panels in fixed numbers, the others share the rest.
#pragma once

#include <array>

#include "engine/base/checked.h"
#include "engine/object/component.h"
#include "engine/widget/label.h"
#include "engine/widget/layout.h"
#include "engine/widget/values.h"

namespace zel {

class PanelGenerate : public Component {
    COMPONENT(PanelGenerate, Component)
    static constexpr int kSize = 6;
    List<int> m_GenNums{0, 0, 0, 0};             // panels of each kind
    List<int> m_TempIdxList{0, 1, 2, 3};         // the kinds that share the board
    int m_1stPanelNum = 12, m_2ndPanelNum = 10;  // of the main kinds
    bool m_IsPrimaryChainCheck = true;           // they are looked at after dealing
    int m_CheckLoopNum = 10000;
    Ref<Grid> Grid_Board;
    Ref<SceneObject> Cell;  // is copied for each
    Ref<Label> Label_Counts, Label_Many;

    void OnClickDeal();
    void OnClickCounts();
    void OnClickMany();
    void OnType();

  protected:
    void OnStart() override;
    void OnFrame() override;

  private:
    void decidePanelDistribution();
    bool generateInGameStart();  // whether a main kind can be traced
    void show();

    std::array<std::array<int, kSize>, kSize> m_Map{};  // kinds from 1
    std::array<int, 2> m_PrimaryIdxs{};
    List<Ref<InputField>> m_Fields;
    bool m_IsShowing = false;
};

}  // namespace zel
