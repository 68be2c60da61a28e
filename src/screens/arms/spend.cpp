/*
 * Shows what an action will use up and lets the player agree or turn back; nothing is deducted
 * here. OnOpen keeps the cost in m_Cost, from which both the rows and the gold are drawn. When
 * gold is short the shop takes the place of the yes button, and ShowGold runs again after the
 * visit, so the player can agree without opening the window anew.
 */
#include "screens/arms/spend.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "screens/arms/feed.h"
#include "screens/arms/tile.h"
#include "ui/common/about.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(SpendWindow, Label_What, Stars_Before, Stars_After, Root_Stars, List_Items, Tag_Needed, Tag_Owned, Root_Gold,
       Button_Yes, Button_Shop, OnClickYes, OnClickShop)

static Cost Sample() {
    Cost cost{.gold = 9'000'000};
    cost.Add(1005, 3);
    cost.Add(1033, 1);
    return cost;
}
PREVIEW(SpendWindow, "最大Lv 45 → 60", Sample(), StarStep{1, 2, 5})

void SpendWindow::OnOpen(const std::string& what, const Cost& cost, const StarStep& stars) {
    m_Cost = cost;
    Label_What->text = what;
    // The default StarStep is all zeros and shows no rise, so whatever isn't an evolution gets the
    // text alone.
    const bool has_stars = stars.after > stars.before;
    Root_Stars->SetActive(has_stars);
    if (!has_stars) Label_What->Host().SetPosition({0, 212, 0});  // in the middle of its room
    Stars_Before->Show(stars.before, stars.most);
    Stars_After->Show(stars.after, stars.most);
    // Rows read m_Cost because the cost passed in is a reference that may be gone when one is
    // drawn later.
    List_Items->Show(cost.items.Count(), Bound(this, [this](SceneObject& row, int i) {
                         const ItemIdCount& item = m_Cost.items[i];
                         const item_master_tblRow* info = ItemDef::GetItem(item.item_id);
                         const int owned = CountHeld(item.item_id);
                         ShowItem(*row.GetBelow<ItemIcon>(), item.item_id);
                         row.FindBelow("Name")->Get<Label>()->text = info ? info->_name : "";
                         // With 5 held and 3 used up this reads "5 → 2". The window weighs gold
                         // alone, so whether the items suffice has to be settled before it opens.
                         row.FindBelow("Count")->Get<Label>()->text = fmt::format("{} → {}", owned, owned - item.count);
                     }));
    ShowGold();
}
void SpendWindow::ShowGold() {
    const UserGameData& player = CurrentPlayer();
    const bool is_short = m_Cost.IsGoldShort(player);
    Root_Gold->SetActive(m_Cost.gold > 0);
    Tag_Needed->Show(m_Cost.gold, "gold");
    Tag_Owned->Show(player.m_GoldData.GetAmount(), "gold", !is_short);
    Button_Yes->SetActive(!is_short);
    Button_Shop->SetActive(is_short);
}

void SpendWindow::OnClickYes() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    Answer();
}
Routine SpendWindow::OnClickShop() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await ShowGoods(*this, "gold");
    ShowGold();
}

}  // namespace zel
