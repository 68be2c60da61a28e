/*
 * Fills a list whose rows can each ask for a number in a second window, and writes that answer
 * back into the row.
 */
#include "devscenes/kit.h"

#include "engine/record/fields.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(KitNumberWindow, Label_Number, OnChangeNumber, OnClickDecide)
FIELDS(KitWindow, List_Things, Label_Chosen, OnClickThing, OnClickNumber)
PREVIEW(KitNumberWindow, 10)
PREVIEW(KitWindow, 1000)

void KitNumberWindow::OnOpen(int most) {
    m_Most = most;
    OnChangeNumber(0);
}
void KitNumberWindow::OnChangeNumber(float share) {
    // share runs from 0 to 1: with m_Most 10, 0 gives 1, 0.5 gives 1 + 5 = 6, and 1 gives 10.
    m_Number = 1 + static_cast<int>(std::lround(share * static_cast<float>(m_Most - 1)));
    Label_Number->text = fmt::format("{}個", m_Number);
}

void KitWindow::OnOpen(int count) {
    // The rows read numbers as they are filled, so it gets its size first.
    numbers.resize(static_cast<std::size_t>(count));
    List_Things->Show(count, [this](SceneObject& row, int i) {
        const int number = numbers[i];
        row.GetBelow<ItemIcon>()->Show(1001 + i % 5, 1 + i % 5, number);
        row.FindBelow("Name")->Get<Label>()->text = fmt::format("品物 {}", i);
        row.GetBelow<PriceTag>()->Show(100 * (i + 1), i % 3 ? "gold" : "gem", i < 8);
    });
}

Routine KitWindow::OnClickNumber(int row) {
    const std::optional<int> number = co_await Open<KitNumberWindow>(10);
    // Without an answer the row keeps its number.
    if (!number) co_return;
    numbers[row] = *number;
    List_Things->Refresh();
    Label_Chosen->text = fmt::format("品物 {} を {}個", row, *number);
}

}  // namespace zel
