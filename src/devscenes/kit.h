// A window that shows what windows are made of. It is also the example to copy from.
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

// Asks how many of a thing: an answer, or nothing.
class KitNumberWindow : public Window<int> {
    COMPONENT(KitNumberWindow, Window<int>)
    Ref<Label> Label_Number;

    void OnOpen(int most);
    void OnChangeNumber(float share);
    void OnClickDecide() { Answer(m_Number); }

  private:
    int m_Most = 1, m_Number = 1;
};

// A list of things, of which one is chosen.
class KitWindow : public Window<int> {
    COMPONENT(KitWindow, Window<int>)
    Ref<RowList> List_Things;
    Ref<Label> Label_Chosen;

    void OnOpen(int count);
    void OnClickThing(int row) { Answer(row); }
    Routine OnClickNumber(int row);  // stays in the list

    List<int> numbers;
};

}  // namespace zel
