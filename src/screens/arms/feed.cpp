/*
 * Runs the panels on which the player picks what to spend on growth. FeedPanel edits the item list
 * of a Feeding owned by its caller: taps, holds, undo, reset and recommendation change that list,
 * then Refresh derives price, reasons and buttons from it and calls the owner back. CostPanel
 * shows the materials of a single step, and EvolvePanel places it beside the price, the copies and
 * a cover for steps that can't be taken. The Feeding must outlive its use by the panel, which
 * keeps just a pointer.
 */
#include "screens/arms/feed.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/player/user_game_data.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/flow.h"
#include "screens/arms/tile.h"
#include "ui/common/about.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fitting.h"

namespace zel {

FIELDS(FeedPanel, List_Food, Tag_Price, Label_Chosen, Label_Why, Button_Recommend, Button_Undo, Button_Reset,
       Button_Grow, OnClickFood, OnHoldFood, OnReleaseFood, OnClickRecommend, OnClickUndo, OnClickReset)
FIELDS(CostPanel, Items, OnClickItem)
FIELDS(EvolvePanel, List_Copies, Panel_Cost, Tag_Price, Root_Copies, Root_Step, Root_Cover, Mark_Closed, Label_Step,
       Label_Why, Label_Cover, Label_Order, Button_Evolve)

void TellOfItem(int item) { ShowAbout(*Sys::CmnUI()->CmnDialog(), {INCENTIVE_KIND::ITEM, item, 1, "", 0, 0}); }

// Brings the header's gems and gold up to date with the player's; does nothing while there is no
// common UI or header.
void CountPurse() {
    const Ref<SysCmnUI> ui = Sys::CmnUI();
    if (!ui || !ui->CmnHeader()) return;
    const UserStatusData& status = CurrentPlayer().m_Status;
    ui->CmnHeader()->_CapitalUI->SetCapital(status.m_Gem, status.m_Gold, true);
}

// ---- Feeding --------------------------------------------------------------------------------------------------------

void FeedPanel::Show(Feeding& feeding, std::function<void()> changed) {
    m_Feeding = &feeding;
    m_Changed = std::move(changed);
    // -1 means that no row is held, which also ends a hold left over from an earlier Show.
    m_Held = -1;
    m_Food = feeding.Choices();
    List_Food->Show(m_Food.Count(), Bound(this, [this](SceneObject& row, int i) {
                        const int item = m_Food[i];
                        const int left = m_Feeding->Left(CurrentPlayer(), item);
                        const auto chosen = std::ranges::count(m_Feeding->items, item);
                        ShowItem(*row.GetBelow<ItemIcon>(), item, fmt::format("×{}", left));
                        row.FindBelow("Dim")->SetActive(!m_Feeding->Takes(CurrentPlayer(), item));
                        row.FindBelow("Suits")->SetActive(m_Feeding->HasFavourites() && m_Feeding->Suits(item));
                        row.FindBelow("Chosen")->SetActive(chosen > 0);
                        row.FindBelow("Count")->Get<Label>()->text = std::to_string(chosen);
                    }));
    // This already calls the owner back, so `changed` must be callable and ready to run before
    // Show returns.
    Refresh();
}
void FeedPanel::Refresh() {
    const UserGameData& player = CurrentPlayer();
    const bool none = m_Feeding->items.empty();
    const Cost cost = m_Feeding->Price();
    // Check judges the present choice, Ready whether feeding is possible to begin with. Ready's
    // reason takes precedence below, and Check's is held back while nothing is chosen.
    const Refusal why = m_Feeding->Check(player), never = m_Feeding->Ready(player);
    List_Food->Refresh();
    Tag_Price->Show(cost.gold, "gold", !cost.IsGoldShort(player));
    Label_Chosen->text = fmt::format("{} / {}", m_Feeding->items.Count(), Feeding::kMost);
    Label_Why->text = never ? never.Why() : none ? "" : why.Why();
    constexpr int kWhole = 496, kAboveWhy = 440;
    // A reason needs room under the list, which gives up 56 for it: 496 becomes 440.
    SetListHeight(*List_Food, Label_Why->text.empty() ? kWhole : kAboveWhy);
    // Recommending is offered for an empty choice; undo and reset take over once something is
    // chosen.
    Button_Recommend->SetActive(none);
    Button_Recommend->SetDisable(static_cast<bool>(never));
    Button_Undo->SetActive(!none);
    Button_Reset->SetActive(!none);
    Button_Grow->SetDisable(none || never);  // whoever only lacks gold is led to the shop
    m_Changed();
}

void FeedPanel::Change(SE_NAME sound) {
    Sys::Sound()->PlaySE(sound);
    Refresh();
}
void FeedPanel::OnClickFood(int row) {
    const int item = m_Food[row];
    if (!m_Feeding->Takes(CurrentPlayer(), item)) {
        // A refused tap explains the item if the player has none left and has chosen none. If the
        // last ones are already in the choice, or a limit is reached, it does nothing.
        if (m_Feeding->Left(CurrentPlayer(), item) <= 0 && !std::ranges::count(m_Feeding->items, item))
            TellOfItem(item);
        return;
    }
    // One entry for each piece: three of the same item are three entries, which the counts rely on
    // and which lets undo take back one at a time.
    m_Feeding->items.push_back(item);
    Change(SE_NAME::LAB_002_SELECT_SMALL);
}
// Repeats the tap on a held row, faster the longer it lasts. Dragging the list ends the hold.
void FeedPanel::OnFrame() {
    if (m_Held < 0) return;
    if (List_Food->View()->IsDragging()) return OnReleaseFood();
    // Slowly at first: 0.6 s, 0.35 s, 0.25 s …, at last ten in a second.
    constexpr float kBeat = 0.05f;
    // Integer division makes the steps: nothing taken gives 10 / 1 + 2 = 12 beats, one gives 7,
    // two give 5. From ten on it stays at 2.
    const int beats = 10 / (std::min(m_Taken, 10) + 1) + 2;
    m_Holding += Clock::Nominal();
    if (m_Holding < kBeat * static_cast<float>(beats)) return;
    m_Holding = 0;
    ++m_Taken;
    // Once the hold has acted, letting go should not count as another tap. The row may have no
    // object at this moment.
    if (const Ref<SceneObject> row = List_Food->RowAt(m_Held))
        TouchCamera::CancelClick(row->GetBelow<ItemIcon>()->Host());
    // Asked here first, because OnClickFood could open the item's description when it is refused.
    if (m_Feeding->Takes(CurrentPlayer(), m_Food[m_Held])) OnClickFood(m_Held);
}
void FeedPanel::OnClickRecommend() {
    m_Feeding->Recommend(CurrentPlayer());
    if (m_Feeding->items.empty()) {
        // Tells apart having nothing usable at all from having food that is accepted but was not
        // recommended.
        const bool others =
            std::ranges::any_of(m_Food, [&](int item) { return m_Feeding->Takes(CurrentPlayer(), item); });
        Tell(others ? "おすすめできる素材がありません。\nほかの色の素材でも、強くできます"
                    : "おすすめできる素材がありません");
    }
    Change(SE_NAME::LAB_003_SELECT_MAIN);
}
void FeedPanel::OnClickUndo() {
    // Popping from an empty list is undefined, hence the check.
    if (!m_Feeding->items.empty()) m_Feeding->items.pop_back();
    Change(SE_NAME::LAB_004_CANCEL);
}
void FeedPanel::OnClickReset() {
    m_Feeding->items.clear();
    Change(SE_NAME::LAB_004_CANCEL);
}

// ---- A step's cost --------------------------------------------------------------------------------------------------

void CostPanel::Show(const Cost& cost, bool is_given) {
    // Kept as a copy for OnClickItem, which looks up the tapped place later.
    m_Cost = cost;
    const UserGameData& player = CurrentPlayer();
    for (int i = 0; i < Items->Host().ChildCount(); ++i) {
        SceneObject& place = *Items->Host().Child(i);
        place.SetActive(i < cost.items.Count());
        if (i >= cost.items.Count()) continue;
        const ItemIdCount& item = cost.items[i];
        ShowItem(*place.GetBelow<ItemIcon>(), item.item_id);
        // A cost that is given counts as met, and the amount shown is raised to match: owning 2 of
        // 5 reads "5 / 5", otherwise "2 / 5" in the warning colour.
        const bool enough = is_given || cost.Missing(player, item) == 0;
        const int owned = player.m_Inventory._material->GetAmount(item.item_id);
        place.FindBelow("Amount")->Get<Label>()->text = fmt::format(
            "[{}]{}[-] / {}", enough ? "9cf0a0" : "ff9a8a", is_given ? std::max(owned, item.count) : owned, item.count);
    }
}
void CostPanel::OnClickItem(int place) {
    // Places beyond the cost's items are ignored.
    if (place < m_Cost.items.Count()) TellOfItem(m_Cost.items[place].item_id);
}

void EvolvePanel::Show(const std::string& step, const Cost& cost, const Refusal& why) {
    // Checks the gold by itself, so that its refusal can be compared with `why`. The button stays
    // usable if both give the same text; missing materials give another reason and disable it.
    const Refusal is_poor = Cost{.gold = cost.gold}.Check(CurrentPlayer());
    Label_Step->text = step;
    Panel_Cost->Show(cost);
    Tag_Price->Host().SetActive(cost.gold > 0);
    Tag_Price->Show(cost.gold, "gold", !is_poor);
    Label_Why->text = why.Why();
    // Whoever only lacks gold is led to the shop.
    Button_Evolve->SetDisable(why && !(is_poor && is_poor.Why() == why.Why()));
}
void EvolvePanel::ShowCopies(int count, RowList::Fill fill) {
    Root_Copies->SetActive(true);
    // Undoes the shift made by HideCopies.
    Root_Step->SetPosition({});
    List_Copies->Show(count, std::move(fill));
}
void EvolvePanel::HideCopies() {
    Root_Copies->SetActive(false);
    Root_Step->SetPosition({0, 110, 0});  // the middle is free
}
// An empty reason takes the cover away and shows the cost again. Call it after Show, which writes
// Label_Why: under a cover that label is cleared, so the reason doesn't appear twice.
void EvolvePanel::Cover(const Refusal& why, bool is_closed) {
    Panel_Cost->Host().SetActive(!why);
    Root_Cover->SetActive(static_cast<bool>(why));
    Mark_Closed->SetActive(is_closed);
    Label_Cover->text = why.Why();
    if (why) Label_Why->text = "";
}

}  // namespace zel
