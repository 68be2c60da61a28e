/*
 * Two windows for growing what the player owns: arms by feeding or evolving, cats by evolving.
 * They keep the index of the thing and of the copy to use up, 0 for none, and look both up again
 * when needed. Foresee supplies the card and the price, Check and Ready the reason against it, and
 * Perform carries it out after SpendWindow has been agreed to. GrownWindow then shows the result,
 * and OnOpen runs again, since lists, choice and figures belong to the state before.
 */
#include "screens/arms/growth.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "screens/arms/card.h"
#include "screens/arms/detail.h"
#include "screens/arms/grown.h"
#include "screens/arms/order.h"
#include "screens/arms/spend.h"
#include "screens/arms/tile.h"
#include "ui/common/learnt.h"
#include "ui/common/lesson.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"

namespace zel {

FIELDS(GrowArmsWindow, Tile, Card, Note_Special, Tab_Way, Panel_Feed, Panel_Evolve, OnChangeWay, OnClickTile,
       OnClickOrder, OnClickCopy, OnHoldCopy, OnClickGrow, OnClickEvolve)
FIELDS(EvolveCatWindow, Tile, Card, Panel_Evolve, OnClickTile, OnClickOrder, OnClickCopy, OnHoldCopy, OnClickEvolve)
static int SampleCat() {
    // Three of one kind, because evolving can use up a second one of the same. This adds to the
    // current player's own list.
    CampCatInventoryList& cats = *CurrentPlayer().m_Inventory._camp_cat;
    for (int i = 0; i < 3; ++i) cats.AddItem(4011);
    return cats._list[0]->_idx;
}
PREVIEW(EvolveCatWindow, SampleCat())
PREVIEW(GrowArmsWindow, CurrentPlayer().m_Inventory._arms->GetFirst()->_idx)

namespace {

// The experience is that of "after", with the table's values for its level and the next: at Lv 5
// it asks for 5 and 6. Passing the same arms twice describes a state instead of a change.
GrowthCard::Level LevelOf(const ArmsInventory& before, const ArmsInventory& after) {
    const item_master_tblRow& info = after.GetInfo();
    const auto exp = [&](int level) { return ArmsDef::GetNextLevelExp(info._type, info._rare, level); };
    return {before._lv,           after._lv,          after._exp, exp(after._lv), exp(after._lv + 1),
            before.GetMaxLevel(), after.GetMaxLevel()};
}
// One figure stands for the arms: the main one of its kind, with its match counted in.
// StrengthName gives the words for it.
int Strength(const ArmsInventory& item) {
    return ArmsDef::GetKindPrimaryParam(item.GetArmsKind(), item.GetStatus(), item.IsMatched(), item._match_rank);
}
GrownShow ShowOf(const ArmsGrowth& growth) {
    const ArmsInventory &before = growth.before, &after = growth.after;
    const GrowthCard::Level was = LevelOf(before, before), is = LevelOf(after, after);
    GrownShow show{.atlas = "Items", .sprite = std::to_string(before._item_id)};
    show.lines = {{StrengthName(after), Strength(before), Strength(after)}};
    // The whole part has to stay the level. Lv 5 with a share of 1 would be 6.0 and be shown as Lv
    // 6; cut to 0.99 it is 5.99 and still reads as 5.
    show.level = static_cast<float>(before._lv) + std::min(was.Share(), 0.99f);
    show.new_level = static_cast<float>(after._lv) + std::min(is.Share(), 0.99f);
    show.highest = after.GetMaxLevel();
    show.exp = after._exp - before._exp;
    show.stars = before._grow;
    show.new_stars = after._grow;
    show.most_stars = after.GetGrowMax();
    // Evolving can turn it into another item; the picture above is still that of the old one.
    if (after._item_id != before._item_id) show.news.push_back("【" + after.GetInfo()._name + "】に生まれ変わりました");
    // Told when this very growth reached the last level and no evolution is left. If one is left,
    // LearntBy sets is_top instead.
    if (after._lv > before._lv && after.IsMaxLevel() && after.IsMaxGrow())
        show.news.push_back("これ以上ないほど、みがき上がりました");
    return show;
}
Learnt LearntBy(const ArmsGrowth& growth) {
    const ArmsInventory& after = growth.after;
    const bool is_top = after._lv > growth.before._lv && after.IsMaxLevel() && !after.IsMaxGrow();
    return {.who = after.GetInfo()._name, .traits = growth.Effects(), .is_top = is_top};
}

// What a cat does for the party, or how often it does so at the end of a turn.
List<GrownLine> LinesOf(const CatGrowth& growth) {
    // _value_4 goes first when it is above 0; otherwise _value is the figure.
    const auto strength = [](const ArmsSkillParam& skill) {
        return static_cast<int>(skill._value_4 > 0 ? skill._value_4 : skill._value);
    };
    const List<ArmsSkillParam> now = growth.before.GetSkill(), then = growth.after.GetSkill();
    List<GrownLine> lines;
    // Skills are paired by their place, up to the shorter list, so one that exists on one side
    // alone gets no line.
    for (std::size_t i = 0; i < std::min(now.size(), then.size()); ++i)
        lines.push_back({now[i]._skill_name, strength(now[i]), strength(then[i])});
    return lines;
}

}  // namespace

// ---- Arms -----------------------------------------------------------------------------------------------------------

Ptr<ArmsInventory> GrowArmsWindow::Arms() const { return CurrentPlayer().m_Inventory._arms->GetItem(m_Item); }

// Also the way to start over, after a growth or with another arms from OnHoldCopy. It goes back to
// Polish, so a caller that wants to stay elsewhere must change the way again afterwards.
void GrowArmsWindow::OnOpen(int item) {
    m_Item = item;
    ShowTile();
    Note_Special->SetActive(Arms()->GetArmsTypeSp() > 0);
    OnChangeWay(Polish);
    Teach(*this, Lessons::kArmsGrowth);
}

void GrowArmsWindow::ShowTile() {
    Tile->Show(*Arms());
    Glitter(*Tile->Get<ItemIcon>(), Arms()->_item_id);
    Tile->Stars->Host().SetActive(false);  // the card has them
}
Routine GrowArmsWindow::OnClickTile() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const Ptr<ArmsInventory> arms = Arms();
    co_await Open<ArmsDetail>(arms);
    // The detail window may have changed it, so the tile is drawn again.
    ShowTile();
}

// Rebuilds the chosen way from the current player and drops the chosen copy, also when the way
// stays the same. OnClickOrder relies on that.
void GrowArmsWindow::OnChangeWay(int way) {
    m_Way = static_cast<Way>(way);
    m_Copy = 0;
    Tab_Way->SetSelect(way);
    Panel_Feed->Host().SetActive(m_Way == Polish);
    Panel_Evolve->Host().SetActive(m_Way != Polish);
    if (m_Way == Polish) {
        // A fresh feeding with nothing chosen yet. The panel works on this very object, so it must
        // be made before Show and stay as long as the panel is used.
        m_Strengthen.emplace(*Arms());
        return Panel_Feed->Show(*m_Strengthen,
                                Bound(this, [this] { ShowCard(m_Strengthen->Foresee(CurrentPlayer())); }));
    }
    if (m_Way == Copy) {
        m_Copies = EvolveArms::Copies(CurrentPlayer(), *Arms());
        const ListOrder order(CurrentSettings()._ArmsStrengthenSort);
        // Sorted before the rows are filled: a row number is a place in m_Copies, for the fill
        // below as for clicks and holds.
        SortArms(m_Copies, ArmsList::Strengthen, order);
        Panel_Evolve->Label_Order->text = OrderText(ArmsOrderNames(), order);
        // The fill reads m_Copy when a row is drawn, so refreshing the list is enough to move the
        // mark.
        Panel_Evolve->ShowCopies(m_Copies.Count(), Bound(this, [this](SceneObject& row, int i) {
                                     const ArmsInventory& copy = *m_Copies[i];
                                     const Ref<ThingTile> tile = row.GetBelow<ThingTile>();
                                     tile->Show(copy);
                                     tile->Choose(copy._idx == m_Copy, !copy.IsLocked() && !copy.IsEquipped());
                                 }));
    } else {
        Panel_Evolve->HideCopies();
    }
    ShowEvolution();
}
Routine GrowArmsWindow::OnClickOrder() {
    const List<std::string> names = ArmsOrderNames();
    const bool has_changed = co_await ChangeOrder(*this, CurrentSettings()._ArmsStrengthenSort, names);
    // The copies have to be sorted again, and the label names the new order.
    if (has_changed) OnChangeWay(m_Way);
}
void GrowArmsWindow::OnClickCopy(int row) {
    const int copy = m_Copies[row]->_idx;
    // A second click on the same one lets go of it: with 7 chosen, clicking 7 gives 0.
    m_Copy = m_Copy == copy ? 0 : copy;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Panel_Evolve->List_Copies->Refresh();
    ShowEvolution();
}
// One that is locked can be unlocked there, or be the one that grows.
Routine GrowArmsWindow::OnHoldCopy(int row) {
    const Ptr<ArmsInventory> copy = m_Copies[row];
    // A true answer means that the held one shall grow, so the window starts over with it.
    // Otherwise its lock may have changed, and both the row and the reason are worked out again.
    if (co_await Open<ArmsDetail>(copy)) co_return OnOpen(copy->_idx);
    Panel_Evolve->List_Copies->Refresh();
    ShowEvolution();
}
void GrowArmsWindow::ShowEvolution() {
    const UserGameData& player = CurrentPlayer();
    const EvolveArms evolve{m_Item, m_Copy};  // without a copy: with items
    ArmsGrowth growth = evolve.Foresee(player);
    Refusal why = evolve.Check(player);
    // An evolution without a copy is one paid with items. While copies are the way and none is
    // chosen, that price is taken out and the check replaced, so that the panel doesn't offer the
    // item evolution here.
    if (m_Way == Copy && m_Copy == 0) {
        growth.cost.items.clear();
        // What Ready objects to goes first; failing that, one of the three reasons is given, so
        // this case doesn't end without one.
        why = evolve.Ready(player);
        if (!why)
            why = !EvolveArms::TakesCopies(*Arms()) ? "この武具は、進化素材でのみ進化できます"
                  : m_Copies.empty()                ? "同じ武具がもうひとつ必要です"
                                                    : "素材にする武具を選んでください";
    }
    // Fully evolved, it has no next step, so neither step nor price is shown, whatever was
    // foreseen.
    const bool ends = Arms()->IsMaxGrow();
    if (ends) growth.cost = {};
    Panel_Evolve->Show(
        ends ? "" : fmt::format("最大Lv {} → {}", growth.before.GetMaxLevel(), growth.after.GetMaxLevel()), growth.cost,
        why);
    ShowCard(growth);
}

// Serves both ways: name and stars are those it will have, level and strength are shown from
// before to after.
void GrowArmsWindow::ShowCard(const ArmsGrowth& growth) {
    const ArmsInventory& after = growth.after;
    Card->ShowName(after.GetInfo()._name, after._grow, after.GetGrowMax());
    Card->ShowLevel(LevelOf(growth.before, after));
    Card->ShowLines({{StrengthName(after), Strength(growth.before), Strength(after)}});
}

Routine GrowArmsWindow::OnClickGrow() {
    const ArmsGrowth seen = m_Strengthen->Foresee(CurrentPlayer());
    const std::string step = fmt::format("Lv {} → {}", seen.before._lv, seen.after._lv);
    const bool goes = co_await Open<SpendWindow>(step, seen.cost);
    // Stands before the test, as gold may have been added even if the growth was called off.
    Panel_Feed->Refresh();  // there may be more gold now
    if (!goes) co_return;
    // Copied before Perform, so that GrownWindow can show them whatever becomes of the choice.
    const List<int> used = m_Strengthen->items;
    const auto grown = Perform(*m_Strengthen);
    // Agreeing to the price is no promise: Perform checks for itself and may still refuse, and
    // then nothing is played.
    if (!grown) {
        Tell(grown.refused.Why());
        co_return;
    }
    GrownShow show = ShowOf(*grown);
    show.title = grown->is_great ? "大成功！" : "強化成功！";
    show.is_great = grown->is_great;
    show.used = used;
    co_await Open<GrownWindow>(show);
    co_await TellLearnt(*this, LearntBy(*grown));
    OnOpen(m_Item);
}
Routine GrowArmsWindow::OnClickEvolve() {
    const EvolveArms evolve{m_Item, m_Copy};
    const Ptr<ArmsInventory> copy = CurrentPlayer().m_Inventory._arms->GetItem(m_Copy);
    // A plain copy is used up without a question. For one that is both evolved and levelled, the
    // question speaks of the evolution.
    if (copy && (copy->_grow > 0 || copy->_lv > 1)) {
        const std::string question = fmt::format("{}武具が素材に選択されています\n進化素材にしてよろしいですか？",
                                                 copy->_grow > 0 ? "進化済みの" : "育てた");
        if (!co_await Confirm("進化素材確認", question, "進化する", "キャンセル")) co_return;
    }
    const ArmsGrowth seen = evolve.Foresee(CurrentPlayer());
    Cost cost = seen.cost;
    // The copy is added for SpendWindow to show. Perform gets "evolve", which names the copy
    // itself, and not this cost.
    if (copy) cost.Add(copy->_item_id);
    const StarStep stars{seen.before._grow, seen.after._grow, seen.after.GetGrowMax()};
    // Called off, the panel is drawn again from what the player has now.
    if (!co_await Open<SpendWindow>(Panel_Evolve->Label_Step->text, cost, stars)) co_return ShowEvolution();
    const auto grown = Perform(evolve);
    if (!grown) {
        Tell(grown.refused.Why());
        co_return;
    }
    GrownShow show = ShowOf(*grown);
    show.change = "Evolve";
    show.title = "進化成功！";
    // One picture flies in: the copy, or else the first item of the price, which therefore needs
    // at least one.
    show.used = {copy ? copy->_item_id : grown->cost.items[0].item_id};
    // Put in front, so the new highest level is read above the strength.
    show.lines.insert(show.lines.begin(), {"最大Lv", grown->before.GetMaxLevel(), grown->after.GetMaxLevel()});
    co_await Open<GrownWindow>(show);
    co_await TellLearnt(*this, LearntBy(*grown));
    // OnOpen resets m_Way to Polish, so it is remembered here and set again after.
    const Way way = m_Way;
    OnOpen(m_Item);
    OnChangeWay(way);
}

// ---- Cats -----------------------------------------------------------------------------------------------------------

void EvolveCatWindow::OnOpen(int cat) {
    // Runs again after a growth, a new order or a change to another cat. The choice is cleared
    // before the rows are filled, or a copy that is already used up could remain chosen.
    m_Cat = cat;
    m_Copy = 0;
    const UserGameData& player = CurrentPlayer();
    const Ptr<CampCatInventory> it = player.m_Inventory._camp_cat->GetItem(cat);
    ShowTile();
    m_Copies = EvolveCat::Copies(player, *it);
    const ListOrder order(CurrentSettings()._CampCatEvolutionSort);
    SortCats(m_Copies, order);
    Panel_Evolve->Label_Order->text = OrderText(CatOrderNames(), order);
    Panel_Evolve->ShowCopies(m_Copies.Count(), Bound(this, [this](SceneObject& row, int i) {
                                 const CampCatInventory& copy = *m_Copies[i];
                                 const Ref<ThingTile> tile = row.GetBelow<ThingTile>();
                                 tile->Show(copy);
                                 tile->Choose(copy._idx == m_Copy, !PartWithCats::CanPart(copy));
                             }));
    // Comes after ShowCopies, which would bring the list back.
    if (it->IsMaxGrow()) Panel_Evolve->HideCopies();  // nothing is left to use one up for
    Show();
}
void EvolveCatWindow::ShowTile() {
    const CampCatInventory& cat = *CurrentPlayer().m_Inventory._camp_cat->GetItem(m_Cat);
    Tile->Show(cat);
    Glitter(*Tile->Get<ItemIcon>(), cat._item_id);
    Tile->Stars->Host().SetActive(false);  // the card has them
}
Routine EvolveCatWindow::OnClickTile() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const Ptr<CampCatInventory> cat = CurrentPlayer().m_Inventory._camp_cat->GetItem(m_Cat);
    co_await Open<CatDetail>(cat);
    ShowTile();
}
Routine EvolveCatWindow::OnClickOrder() {
    const List<std::string> names = CatOrderNames();
    const bool has_changed = co_await ChangeOrder(*this, CurrentSettings()._CampCatEvolutionSort, names);
    // Sorting again goes through the whole opening, which also drops the chosen copy.
    if (has_changed) OnOpen(m_Cat);
}
void EvolveCatWindow::OnClickCopy(int row) {
    const int copy = m_Copies[row]->_idx;
    m_Copy = m_Copy == copy ? 0 : copy;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Panel_Evolve->List_Copies->Refresh();
    Show();
}
Routine EvolveCatWindow::OnHoldCopy(int row) {
    const Ptr<CampCatInventory> copy = m_Copies[row];
    // As with arms, a true answer makes the held cat the one that grows.
    if (co_await Open<CatDetail>(copy)) co_return OnOpen(copy->_idx);
    Panel_Evolve->List_Copies->Refresh();
    Show();
}
void EvolveCatWindow::Show() {
    const UserGameData& player = CurrentPlayer();
    const EvolveCat evolve{m_Cat, m_Copy};
    const CatGrowth growth = evolve.Foresee(player);
    const CampCatInventory &before = growth.before, &after = growth.after;
    Refusal why = evolve.Check(player);
    // If nothing else stands against it and there are copies, the missing choice is the reason
    // told. With no copies at all, the words of Check stay.
    if (!evolve.Ready(player) && m_Copy == 0 && !m_Copies.empty()) why = "お別れするネコを選んでください";
    Panel_Evolve->Show(before.IsMaxGrow() ? "" : fmt::format("進化Lv{} → 進化Lv{}", before._grow, after._grow),
                       growth.cost, why);
    // Name and stars are those of the cat as it is now, unlike on the card for arms; the lines
    // below compare before and after.
    Card->ShowName(before.GetInfo()->_name, before._grow, before.GetGrowMax());
    Card->ShowLines(LinesOf(growth));
}
Routine EvolveCatWindow::OnClickEvolve() {
    const Ptr<CampCatInventory> copy = CurrentPlayer().m_Inventory._camp_cat->GetItem(m_Copy);
    // Asks for evolved cats alone; no level is looked at here.
    if (copy && copy->_grow > 0) {
        const std::string question = "進化済みの陣営ネコが素材に選択されています\n進化素材にしてよろしいですか？";
        if (!co_await Confirm("進化素材確認", question, "進化する", "キャンセル")) co_return;
    }
    const EvolveCat evolve{m_Cat, m_Copy};
    const CatGrowth seen = evolve.Foresee(CurrentPlayer());
    Cost cost = seen.cost;
    // As with arms, this is for SpendWindow to show; Perform works from "evolve".
    if (copy) cost.Add(copy->_item_id);
    const StarStep stars{seen.before._grow, seen.after._grow, seen.after.GetGrowMax()};
    if (!co_await Open<SpendWindow>(Panel_Evolve->Label_Step->text, cost, stars)) co_return Show();
    const auto grown = Perform(evolve);
    if (!grown) {
        Tell(grown.refused.Why());
        co_return;
    }
    // Refers into "grown", which lives until this routine ends, so it stays valid while the window
    // is open.
    const CampCatInventory& cat = grown->after;
    GrownShow show{.title = "進化成功！", .atlas = "Cats", .sprite = CatSprite(cat._item_id)};
    show.change = "Evolve";
    // The cat's own kind stands for the copy, followed by one picture for each kind of item,
    // whatever its count: a price of two kinds makes three pictures.
    show.used = {cat._item_id};
    for (const ItemIdCount& item : grown->cost.items) show.used.push_back(item.item_id);
    show.lines = LinesOf(*grown);
    show.stars = grown->before._grow;
    show.new_stars = cat._grow;
    show.most_stars = cat.GetGrowMax();
    // Level and highest stay 0 for cats, so GrownWindow hides the level part and tells this step
    // instead. With exp at 0 too, one touch passes over everything.
    show.step = fmt::format("進化Lv{} → 進化Lv{}", show.stars, show.new_stars);
    // At the end each skill is described as it is after the evolution.
    for (const ArmsSkillParam& skill : cat.GetSkill())
        show.news.push_back(ArmsDef::GetArmsPassiveSkillDesc(skill._skill_id));
    co_await Open<GrownWindow>(show);
    OnOpen(m_Cat);
}

}  // namespace zel
