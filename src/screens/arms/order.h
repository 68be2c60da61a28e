// In which order a list is to be.
//
//   if (const auto order = co_await Open<OrderWindow>(ArmsOrderNames(), ListOrder(settings._ArmsSellSort))) …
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

// "入手順 ▼"
std::string OrderText(const List<std::string>& kinds, ListOrder order);

}  // namespace zel
