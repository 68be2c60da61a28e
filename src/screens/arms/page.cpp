/*
 * Runs the page that lists arms, accessories and camp cats, either for looking, where a touch
 * opens a thing, or for parting, where a touch puts it into the choice or takes it out. Refill
 * rebuilds the list from the inventory and ends in ShowChoice, so handlers that change tab, mode
 * or filter set their state and call it; those that change the choice alone refresh the rows and
 * call ShowChoice. Row numbers point into m_CatList or m_Arms, depending on the tab, and hold
 * until the next Refill.
 */
#include "screens/arms/page.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/arms.h"
#include "data/actions/cats.h"
#include "data/defs/enums/arms.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/texts.h"
#include "data/player/arms_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"
#include "screens/arms/detail.h"
#include "screens/arms/feed.h"
#include "screens/arms/growth.h"
#include "screens/arms/order.h"
#include "screens/arms/part.h"
#include "screens/arms/room.h"
#include "screens/arms/tile.h"
#include "ui/common/about.h"
#include "ui/common/lesson.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/switchers.h"

namespace zel {

FIELDS(ArmsPage, List_Things, Tab_Kind, Label_Count, Label_Order, Label_Chosen, Tag_Gold, Moulds, Root_Look, Root_Part,
       Root_Moulds, Button_Favorites, Button_Grow, Button_Wider, Button_Do, Button_Recommend, Button_Reset,
       Label_Favorites, Label_Grow, Label_Part, Label_Do, Balloon, Label_Title, Speaker, OnChangeTab, OnClickThing,
       OnHoldThing, OnClickOrder, OnClickFavorites, OnClickGrow, OnClickWider, OnClickPart, OnClickLook,
       OnClickRecommend, OnClickSetting, OnClickReset, OnClickDo)
FIELDS(PartSettingWindow, Check_Plain, Check_Silver, OnClickPlain, OnClickSilver, OnClickDecide)
PREVIEW(ArmsPage, "")
PREVIEW(PartSettingWindow, false)

static Routine ShowArmsPage(Component& home, std::string child) { co_await Open<ArmsPage>(child); }
// Makes the page reachable by its menu kind. MakeRoom finds it that way and passes "sell", which
// OnOpen turns into parting.
PAGE(ARMS, ShowArmsPage)

namespace {

// Stands in the order of the Tab enum, from All to Accessories, since Refill reads it with m_Tab.
// Cats have no entry; OnOpen appends their tab, and the count label leaves them out.
constexpr const char* kTabs[] = {"すべて", "GUN", "ARMOR", "TANK", "ACC"};

}  // namespace

void ArmsPage::OnOpen(const std::string& child) {
    CurrentPlayer().m_Inventory._arms->_is_new = false;
    List<std::string> tabs(std::begin(kTabs), std::end(kTabs));
    // The first switch decides whether the cats' tab is there, the second whether it can be used.
    // With the first on and the second off the tab is shown disabled, and "camp_cat_evolution"
    // opens All instead.
    const bool shows_cats = IsRemoteOn("CampCatUIEnable"), has_cats = shows_cats && IsRemoteOn("CampCatButtonEnable");
    if (shows_cats) tabs.push_back("ネコ");
    Tab_Kind->SetTabs(tabs);
    if (shows_cats) Tab_Kind->GetTabButton(Cats)->SetDisable(!has_cats);
    constexpr float kRoom = 1400;  // beside the things
    Speaker->SetActive(!shows_cats && View::Size().x >= kRoom);
    Balloon->SetSerifKey("arms");
    m_Parts = child == "sell";
    m_Grows = child == "strengthen";
    // Comes after m_Parts and m_Grows, because OnChangeTab fills the list at once and both decide
    // what is in it and how it is sorted.
    OnChangeTab(has_cats && child == "camp_cat_evolution" ? Cats : All);
    if (m_Parts) Teach(*this, Lessons::kArmsSale);
}

// ---- The list -------------------------------------------------------------------------------------------------------

List<int>& ArmsPage::Order() {
    // The result refers into the settings, so what ChangeOrder writes through it is the stored
    // order of this very tab and mode. Parting is asked before growing, and arms and accessories
    // share one order there.
    UserSettingData& settings = CurrentSettings();
    if (IsCats()) return m_Parts ? settings._CampCatSellSort : settings._CampCatDisplaySort;
    if (m_Parts) return settings._ArmsSellSort;
    if (IsGrowing()) return settings._ArmsStrengthenSort;
    return m_Tab == Accessories ? settings._ArmsDisplayAccSort : settings._ArmsDisplayArmsSort;
}
bool& ArmsPage::OnlyFavorites() {
    // Each tab but the cats' gets the accessories' flag, so the result has a meaning just where
    // Refill sets has_favorites.
    return IsCats() ? CurrentSettings()._CampCatDisplayViewFavorite : CurrentSettings()._IsViewFavoriteAcc;
}

void ArmsPage::OnChangeTab(int tab) {
    // The chosen numbers are looked up among cats or among arms depending on the tab, so they
    // can't be carried across. Between the other tabs the choice stays: a gun chosen on All is
    // still chosen after a visit to ARMOR.
    if (IsCats() != (tab == Cats)) m_Chosen.clear();
    m_Tab = tab;
    Tab_Kind->SetSelect(tab);
    Refill();
}
void ArmsPage::Refill() {
    const UserGameData& player = CurrentPlayer();
    const ListOrder order(Order());
    // Favorites can be filtered for accessories and cats while looking. Parting ignores the stored
    // flag without changing it, so the filter is back once the player returns to looking.
    const bool has_favorites = !m_Parts && (IsCats() || m_Tab == Accessories), only = has_favorites && OnlyFavorites();
    m_Arms.clear();
    m_CatList.clear();
    // What has been locked, used up or put on since it was chosen stays.
    std::erase_if(m_Chosen, [this](int number) { return static_cast<bool>(MayGo(number)); });
    if (IsCats()) {
        m_CatList = only ? player.m_Inventory._camp_cat->GetFavoriteItems() : player.m_Inventory._camp_cat->GetItems();
        SortCats(m_CatList, order);
    } else {
        const ArmsInventoryList& all = *player.m_Inventory._arms;
        // All holds everything, accessories too, except while growing, which is for arms proper.
        // m_Tab - Gun turns a tab into its kind: Gun gives 0, Armor 1 and Tank 2, so the enum and
        // ARMS_KIND must keep the same order.
        m_Arms = m_Tab == All           ? IsGrowing() ? all.GetItems(ARMS_TYPE::ARMS) : all._list
                 : m_Tab != Accessories ? all.GetItems(static_cast<ARMS_KIND>(m_Tab - Gun))
                 : only                 ? all.GetFavoriteItems(ARMS_TYPE::ACCS)
                                        : all.GetItems(ARMS_TYPE::ACCS);
        const ArmsList list = m_Parts ? ArmsList::Sell : IsGrowing() ? ArmsList::Strengthen : ArmsList::Display;
        // While parting, accessories are sorted as arms, in step with Order and with the names
        // used for Label_Order and in OnClickOrder. These tests must change together, or a stored
        // kind would be read against the wrong list of names.
        if (m_Tab == Accessories && !m_Parts)
            SortAccessories(m_Arms, list, order);
        else
            SortArms(m_Arms, list, order);
    }
    const int count = IsCats() ? m_CatList.Count() : m_Arms.Count();
    List_Things->empty->Get<Label>()->text = only ? "お気に入りはありません" : "まだ持っていません";
    // Refresh shows a changed choice through this same function, so it reads m_Chosen and the
    // lists from the page and not from copies.
    List_Things->Show(count, Bound(this, [this](SceneObject& row, int i) {
                          const Ref<ThingTile> tile = row.GetBelow<ThingTile>();
                          int number;
                          bool can_go;
                          if (IsCats()) {
                              const CampCatInventory& cat = *m_CatList[i];
                              tile->Show(cat);
                              number = cat._idx;
                              // As with MayGo, a true result speaks against parting, hence the
                              // negation here and for CanSell.
                              can_go = !PartWithCats::CanPart(cat);
                          } else {
                              const ArmsInventory& arms = *m_Arms[i];
                              tile->Show(arms);
                              tile->Mark_Ready->SetActive(!m_Parts && EvolveArms::IsAtHand(CurrentPlayer(), arms));
                              number = arms._idx;
                              can_go = !SellArms::CanSell(arms);
                          }
                          if (m_Parts) tile->Choose(m_Chosen.Contains(number), can_go);
                      }));
    Label_Count->text =
        IsCats() ? fmt::format("{}匹", player.m_Inventory._camp_cat->GetCount())
                 : fmt::format("{} / {}", player.m_Inventory._arms->Count(), player.m_Inventory._arms->_max_count);
    // The first line counts the whole box against its limit; a single tab adds a second with what
    // it lists, after the filter, such as "GUN 12".
    if (m_Tab != All && !IsCats()) Label_Count->text += fmt::format("\n{} {}", kTabs[m_Tab], count);
    const bool acc = m_Tab == Accessories && !m_Parts;
    Label_Order->text = OrderText(IsCats() ? CatOrderNames() : acc ? AccessoryOrderNames() : ArmsOrderNames(), order);
    Button_Favorites->SetActive(has_favorites);
    Button_Grow->SetActive(!has_favorites);
    Label_Grow->text = m_Grows ? "一覧にもどる" : "強化する";
    Label_Title->text = IsGrowing() ? "武具の強化" : m_Parts && !IsCats() ? "武具の解体" : "武具・陣営ネコ";
    Button_Wider->SetActive(!IsCats());
    Label_Favorites->text = only ? "すべて表示" : "お気に入りのみ";
    ShowChoice();
}

Routine ArmsPage::OnClickOrder() {
    const bool acc = m_Tab == Accessories && !m_Parts;
    const List<std::string> names = IsCats() ? CatOrderNames() : acc ? AccessoryOrderNames() : ArmsOrderNames();
    if (const bool has_changed = co_await ChangeOrder(*this, Order(), names); has_changed) Refill();
}
void ArmsPage::OnClickFavorites() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    OnlyFavorites() = !OnlyFavorites();
    SaveCurrentSettings();
    Refill();
}
void ArmsPage::OnClickGrow() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Grows = !m_Grows;
    Refill();
}
Routine ArmsPage::OnClickWider() {
    const bool wider = co_await MakeRoom(*this, false);
    if (wider) Refill();
}

// Opens the detail, and what makes the thing grow only if the detail answers so. While growing, a
// touch skips the detail; a long press leaves is_growing false and so still gets it.
Routine ArmsPage::Look(int row, bool is_growing) {
    if (IsCats()) {
        const Ptr<CampCatInventory> cat = m_CatList[row];
        if (co_await Open<CatDetail>(cat)) co_await Open<EvolveCatWindow>(cat->_idx);
    } else {
        const Ptr<ArmsInventory> arms = m_Arms[row];
        if (is_growing || co_await Open<ArmsDetail>(arms)) co_await Open<GrowArmsWindow>(arms->_idx);
    }
    // Something may be gone, locked, or stand elsewhere now.
    const Vec3 place = List_Things->View()->Host().Position();
    Refill();
    // Moves the list by what Refill shifted it, so the player is back at the same place: if y was
    // 300 before and is 0 now, the move is 300.
    List_Things->View()->MoveRelative(
        {place.x - List_Things->View()->Host().Position().x, place.y - List_Things->View()->Host().Position().y});
}
Routine ArmsPage::OnClickThing(int row) {
    if (!m_Parts)
        co_await Look(row, IsGrowing());
    else
        Choose(IsCats() ? m_CatList[row]->_idx : m_Arms[row]->_idx);
}

// ---- Parting --------------------------------------------------------------------------------------------------------

void ArmsPage::OnClickPart() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Parts = true;
    m_Chosen.clear();
    Refill();
    if (!IsCats()) Teach(*this, Lessons::kArmsSale);
}
void ArmsPage::OnClickLook() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_006_RETURN);
    m_Parts = false;
    m_Chosen.clear();
    Refill();
}

// Wraps one number into the same action that OnClickDo performs, so choosing and doing follow one
// rule. A true Refusal means it may not go. As the tab picks the action, m_Tab and m_Chosen must
// already belong together when this runs.
Refusal ArmsPage::MayGo(int number) const {
    return IsCats() ? PartWithCats{{number}}.Check(CurrentPlayer()) : SellArms{{number}}.Check(CurrentPlayer());
}
void ArmsPage::Choose(int number) {
    if (const Refusal why = MayGo(number)) {
        Tell(why.Why());
        return;
    }
    // Remove tells whether the number was there, so one touch either takes it back or adds it.
    // Once SellArms::kMost are chosen, a touch on another changes nothing and makes no sound. The
    // same limit holds for cats.
    if (m_Chosen.Remove(number)) {
        Sys::Sound()->PlaySE(SE_NAME::LAB_004_CANCEL);
    } else if (m_Chosen.Count() < SellArms::kMost) {
        m_Chosen.push_back(number);
        Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    }
    List_Things->Refresh();
    ShowChoice();
}
void ArmsPage::ShowChoice() {
    const UserGameData& player = CurrentPlayer();
    Root_Look->SetActive(!m_Parts);
    Root_Part->SetActive(m_Parts);
    Label_Part->text = IsCats() ? "お別れする" : "解体する";
    // The rest is seen only while parting, so looking needs no forecast of what the choice brings.
    if (!m_Parts) return;
    // For cats just the gold is shown. They get an empty yield so that ShowMoulds below can run
    // for both, with its root hidden.
    const SellArms::Yield yield = IsCats() ? SellArms::Yield() : SellArms{m_Chosen}.Foresee(player);
    const int gold = IsCats() ? PartWithCats{m_Chosen}.Foresee(player).gold : yield.gold;
    Tag_Gold->Show(gold);
    Root_Moulds->SetActive(!IsCats());
    ShowMoulds(Moulds, yield);
    Label_Chosen->text = IsCats() ? "お別れ結果" : "解体結果";
    if (!m_Chosen.empty()) Label_Chosen->text += fmt::format("\n（{}個選択中）", m_Chosen.Count());
    Label_Do->text = IsCats() ? "お別れ" : "解体";
    Button_Do->SetDisable(m_Chosen.empty());
    // A recommendation replaces the whole choice, so it is offered while nothing is chosen; after
    // that its button gives way to the reset.
    Button_Recommend->SetActive(m_Chosen.empty());
    Button_Reset->SetActive(!m_Chosen.empty());
}
void ArmsPage::OnClickRecommend() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    const UserGameData& player = CurrentPlayer();
    // Arms are recommended from m_Arms, so from what the present tab lists: on GUN just guns. For
    // cats the action is given the player instead of the list.
    m_Chosen = IsCats() ? PartWithCats::Recommend(player) : SellArms::Recommend(m_Arms);
    if (m_Chosen.empty())
        Tell(IsCats() ? "お別れをおすすめできるネコがいません" : "解体をおすすめできる武具がありません");
    List_Things->Refresh();
    ShowChoice();
}
Routine ArmsPage::OnClickSetting() { co_await Open<PartSettingWindow>(IsCats()); }
void ArmsPage::OnClickReset() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_004_CANCEL);
    m_Chosen.clear();
    List_Things->Refresh();
    ShowChoice();
}

// Asks first and acts last: every question comes before Perform, and saying no to one returns with
// the choice intact. Arms can bring up to three, as rare things and accessories are each confirmed
// separately after PartWindow; cats bring at most two.
Routine ArmsPage::OnClickDo() {
    const UserGameData& player = CurrentPlayer();
    if (IsCats()) {
        const PartWithCats part{m_Chosen};
        if (!co_await Open<PartWindow>(part)) co_return;
        const std::string rare = "めったに会えないネコが選ばれています。\n本当にお別れしますか？";
        if (part.Foresee(player).has_rare && !co_await Confirm("お別れ確認", rare, "お別れする", "やめる")) co_return;
        const auto parted = Perform(part);
        Tell(parted ? "お別れしました。\nキャンプのどこかで、また会えるかもしれません" : parted.refused.Why());
    } else {
        const SellArms sell{m_Chosen};
        const SellArms::Yield yield = sell.Foresee(player);
        if (!co_await Open<PartWindow>(sell)) co_return;
        const std::string rare = "SSR以上の武具が選ばれています。\n本当に解体しますか？";
        if (yield.has_rare && !co_await Confirm("解体確認", rare, "解体する", "やめる")) co_return;
        const std::string accessories = "アクセサリーが選ばれています。\n本当に解体しますか？";
        if (yield.has_accessories && !co_await Confirm("解体確認", accessories, "解体する", "やめる")) co_return;
        const auto sold = Perform(sell);
        // Counts m_Chosen for the message, so the choice can't be cleared before this.
        const std::string told = sold ? fmt::format("{}個の武具を解体しました", m_Chosen.Count()) : sold.refused.Why();
        co_await Tell(told);
        if (sold) co_await ShowNewItems(*this, sold->fresh);
    }
    // Reached after a refusal as well as after success, so the choice is dropped either way and
    // the list is built from what the player has now.
    m_Chosen.clear();
    CountPurse();
    Refill();
}

// ---- Settings -------------------------------------------------------------------------------------------------------

void PartSettingWindow::OnOpen(bool cats) {
    m_Cats = cats;
    const UserSettingData& settings = CurrentSettings();
    // This box is the reverse of its setting: ticked, it stands for a stored false. OnClickDecide
    // turns it round again, and the two must stay matched. Check_Silver is stored as it is shown.
    Check_Plain->SetCheck(!(cats ? settings._CampCatSellRecommendAllLv : settings._ArmsSellRecommendAllLv));
    Check_Silver->SetCheck(cats ? settings._CampCatSellRecommendInsetSR : settings._ArmsSellRecommendInsetSR);
}
void PartSettingWindow::OnClickPlain() { Check_Plain->SetReverseCheck(); }
void PartSettingWindow::OnClickSilver() { Check_Silver->SetReverseCheck(); }
void PartSettingWindow::OnClickDecide() {
    // Until here the ticks live in the boxes alone, so leaving the window without deciding keeps
    // the old settings.
    UserSettingData& settings = CurrentSettings();
    (m_Cats ? settings._CampCatSellRecommendAllLv : settings._ArmsSellRecommendAllLv) = !Check_Plain->IsCheck;
    (m_Cats ? settings._CampCatSellRecommendInsetSR : settings._ArmsSellRecommendInsetSR) = Check_Silver->IsCheck;
    SaveCurrentSettings();
    Answer();
}

}  // namespace zel
