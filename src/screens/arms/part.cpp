/*
 * Shows what is about to be taken apart or let go and what it will bring, and asks for a yes. One
 * OnOpen serves arms and the other cats, both filling the same labels and list from the action's
 * own forecast. Nothing is carried out here: the answer tells the opener that it may go on and
 * perform the action.
 */
#include "screens/arms/part.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/agent.h"
#include "data/defs/names/se_name.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "screens/arms/tile.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(PartWindow, Label_What, Label_Rare, Label_Yes, List_Things, Tag_Gold, Root_Moulds, Moulds, OnClickYes)

static SellArms Sample() {
    SellArms sell;
    for (const Ptr<ArmsInventory>& item : CurrentPlayer().m_Inventory._arms->_list) sell.items.push_back(item->_idx);
    return sell;
}
PREVIEW(PartWindow, Sample())

void PartWindow::OnOpen(const SellArms& sell) {
    const SellArms::Yield yield = sell.Foresee(CurrentPlayer());
    Label_What->text = fmt::format("{}個のアイテムを解体します", sell.items.Count());
    Label_Rare->text = yield.has_rare ? "SSR以上の武具が選ばれています" : "";
    Label_Yes->text = "解体する";
    Tag_Gold->Show(yield.gold);
    ShowMoulds(Moulds, yield);
    // The rows may be drawn after OnOpen has returned, so the numbers are captured by copy and not
    // through the reference; each item is looked up when its row is shown.
    List_Things->Show(sell.items.Count(), [items = sell.items](SceneObject& row, int i) {
        const int number = items[i];
        row.GetBelow<ThingTile>()->Show(*CurrentPlayer().m_Inventory._arms->GetItem(number));
    });
}
void PartWindow::OnOpen(const PartWithCats& part) {
    const PartWithCats::Yield yield = part.Foresee(CurrentPlayer());
    Label_What->text = fmt::format("{}匹の陣営ネコとお別れします", part.cats.Count());
    Label_Rare->text = yield.has_rare ? "めったに会えないネコが選ばれています" : "";
    Label_Yes->text = "お別れする";
    Tag_Gold->Show(yield.gold);
    Root_Moulds->SetActive(false);
    List_Things->Show(part.cats.Count(), [cats = part.cats](SceneObject& row, int i) {
        const int number = cats[i];
        row.GetBelow<ThingTile>()->Show(*CurrentPlayer().m_Inventory._camp_cat->GetItem(number));
    });
}
void PartWindow::OnClickYes() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Answer();
}

void ShowMoulds(const List<Ref<ItemIcon>>& icons, const SellArms::Yield& yield) {
    // An icon's place in the list is its agent type and also the index into the yield, so there
    // may be no more icons than entries, or at throws. An entry of 3 reads "+3".
    for (std::size_t type = 0; type < icons.size(); ++type)
        ShowItem(*icons[type], ArmsDef::GetEvolutionItemId(static_cast<AGENT_TYPE>(type), false),
                 fmt::format("+{}", yield.moulds.at(type)));
}

}  // namespace zel
