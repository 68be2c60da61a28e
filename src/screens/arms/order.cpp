/*
 * Lets the player choose by what and in which direction a list is sorted, and keeps that in the
 * settings. The window changes its own copy, which goes back as the answer on the decide button;
 * ChangeOrder then writes it into the caller's stored list and saves. Closing it otherwise changes
 * nothing.
 */
#include "screens/arms/order.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "ui/common/preview.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(OrderWindow, List_Kinds, Tab_Direction, OnClickKind, OnChangeDirection, OnClickDecide)
PREVIEW(OrderWindow, ArmsOrderNames(), ListOrder(0, 2))

void OrderWindow::OnOpen(const List<std::string>& kinds, ListOrder now) {
    m_Order = now;
    Tab_Direction->SetSelect(now.direction);
    List_Kinds->Show(kinds.Count(), Bound(this, [this, kinds](SceneObject& row, int i) {
                         row.GetBelow<Label>()->text = kinds[i];
                         row.FindBelow("On")->SetActive(i == m_Order.kind);
                     }));
}
void OrderWindow::OnClickKind(int kind) {
    m_Order.kind = kind;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    List_Kinds->Refresh();
}

Reply<bool> ChangeOrder(Component&, List<int>& stored, List<std::string> kinds) {
    const ListOrder now(stored);
    const auto order = co_await Open<OrderWindow>(kinds, now);
    if (!order) co_return false;
    stored = order->Stored();
    SaveCurrentSettings();
    co_return true;
}

std::string OrderText(const List<std::string>& kinds, ListOrder order) {
    // The kind comes from stored numbers, so one outside the names leaves just the arrow: with
    // three names, kind 3 and direction 0 give " ▼".
    const bool known = order.kind >= 0 && order.kind < kinds.Count();
    return (known ? kinds[order.kind] : "") + (order.direction == 0 ? " ▼" : " ▲");
}

}  // namespace zel
