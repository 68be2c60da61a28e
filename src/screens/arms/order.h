// In which order a list is to be.
//
//   const bool has_changed = co_await ChangeOrder(*this, settings._ArmsSellSort, ArmsOrderNames());
#pragma once

#include "data/actions/arms_order.h"
#include "engine/widget/row_list.h"
#include "ui/common/window.h"

namespace zel {

class TabRow;

class OrderWindow : public Window<ListOrder> {
    COMPONENT(OrderWindow, Window<ListOrder>)
    Ref<RowList> List_Kinds;
    Ref<TabRow> Tab_Direction;

    void OnOpen(const List<std::string>& kinds, ListOrder now);
    void OnClickKind(int kind);
    void OnChangeDirection(int direction) { m_Order.direction = direction; }
    void OnClickDecide() { Answer(m_Order); }

  private:
    ListOrder m_Order;
};

// Asks for the order of a list that the settings keep, and saves it. False when it stays.
Reply<bool> ChangeOrder(Component& owner, List<int>& stored, List<std::string> kinds);

// "入手順 ▼"
std::string OrderText(const List<std::string>& kinds, ListOrder order);

}  // namespace zel
