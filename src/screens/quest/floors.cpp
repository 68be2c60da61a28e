/*
 * Offers the floors from which a new run may start, as FloorsToBeginAt derives them from the floor
 * reached, and answers with the one that the player confirms.
 */
#include "screens/quest/floors.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/refining.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(BeginAtWindow, Label_Reached, List_Choices, OnClickChoice)
PREVIEW(BeginAtWindow, 180)

void BeginAtWindow::OnOpen(int reached) {
    m_Floors = FloorsToBeginAt(reached);
    Label_Reached->text = fmt::format("{} 階", reached);
    List_Choices->Show(m_Floors.Count(), Bound(this, [this](SceneObject& row, int i) {
                           row.FindBelow("Floor")->Get<Label>()->text = fmt::format("{} 階", m_Floors[i]);
                       }));
}
Routine BeginAtWindow::OnClickChoice(int row) {
    // Rows were made from m_Floors in the same order, so the row is its index. A no gives no
    // answer, and the window stays open for another choice.
    const int floor = m_Floors[row];
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const bool yes = co_await Confirm("", fmt::format("【{}階】からスタートします\nよろしいですか？", floor));
    if (yes) Answer(floor);
}

}  // namespace zel
