// Windows that are no taller than what they hold, and lists that take the room there is.
#pragma once

#include "engine/widget/row_list.h"

namespace zel {

// In a list ({"list": …, "fits": true}): the window around it shrinks to its rows, and what else it has moves along.
class FitsRows : public Component {
    COMPONENT(FitsRows, Component)
    Ref<RowList> rows;

  protected:
    void OnLateFrame() override;

  private:
    int m_Count = -1;
    float m_Room = 0, m_Less = 0;  // how high the list can be, and how much it has given up
};

// Of a list as {"list": …} makes it, by its lower end: where a line or a button below it comes and goes.
void SetListHeight(RowList& rows, int height);

}  // namespace zel
