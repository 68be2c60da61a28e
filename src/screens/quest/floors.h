// Where a new run through a refining tower begins. It answers with the floor.
//
//   const auto floor = co_await Open<BeginAtWindow>(reached);     // in the last run
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class BeginAtWindow : public Window<int> {
    COMPONENT(BeginAtWindow, Window<int>)
    Ref<Label> Label_Reached;
    Ref<RowList> List_Choices;

    void OnOpen(int reached);
    Routine OnClickChoice(int row);

  private:
    List<int> m_Floors;
};

}  // namespace zel
