// Who waits on the map of the great shadows. It answers with the stage where the player wants to meet one.
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

constexpr int kTogetherArea = 30202;  // whose shadows players hurt together

class ShadowsWindow : public Window<int> {
    COMPONENT(ShadowsWindow, Window<int>)
    Ref<RowList> List_Shadows;

    void OnOpen();
    void OnClickShadow(int row) { Answer(m_Stages[row]); }

  private:
    List<int> m_Stages;
};

}  // namespace zel
