/*
 * Carries out what a player does with camp cats: growing one at the price of a second of the same
 * item, parting with several for gold, and setting marks. Foresee works out the result without
 * touching the player, so that it can be shown first, and Do applies that same result. Do repeats
 * no checks and looks its cats up without a test for null, so Check must have passed on the same
 * player data. Evolution and parting both end by refreshing the unlock steps and sending an
 * activity log.
 */
#include "data/actions/cats.h"

#include "data/defs/enums/arms.h"
#include "data/defs/log_parameter.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/connection/sys_net.h"

namespace zel {

namespace {

// Also the answer for a number that stands twice in one parting, as the cat would be gone by its
// second turn.
constexpr const char* kGone = "このネコは、もういません";

Ptr<CampCatInventory> Find(const UserGameData& player, int number) {
    return player.m_Inventory._camp_cat->GetItem(number);
}

}  // namespace

// ---- Evolution ------------------------------------------------------------------------------------------------------

List<Ptr<CampCatInventory>> EvolveCat::Copies(const UserGameData& player, const CampCatInventory& cat) {
    List<Ptr<CampCatInventory>> copies = player.m_Inventory._camp_cat->GetItems(cat._item_id);
    // The cat itself has the same item id and so is in the list; its number tells it from its
    // copies.
    std::erase_if(copies, [&](const Ptr<CampCatInventory>& copy) { return copy->_idx == cat._idx; });
    // False sorts before true, so cats that may go come before locked or favourite ones, and the
    // least grown lead each group: a free cat at step 3 stands before a locked one at step 1.
    std::ranges::stable_sort(copies, {}, [](const Ptr<CampCatInventory>& copy) {
        return std::pair(static_cast<bool>(PartWithCats::CanPart(*copy)), copy->_grow);
    });
    return copies;
}

Refusal EvolveCat::Ready(const UserGameData& player) const {
    const Ptr<CampCatInventory> it = Find(player, cat);
    if (!it) return kGone;
    return it->IsMaxGrow() ? "進化は、すべて終わっています" : Refusal();
}
Refusal EvolveCat::Check(const UserGameData& player) const {
    // Must come first: it proves that `cat` exists, which the comparison of item ids and Foresee
    // take for granted.
    if (const Refusal why = Ready(player)) return why;
    const Ptr<CampCatInventory> other = Find(player, copy);
    if (!other || copy == cat || other->_item_id != Find(player, cat)->_item_id) return "同じ陣営ネコがもう1匹必要です";
    // The copy is lost, so the rule for parting holds for it too. The cat that grows may be
    // locked.
    if (const Refusal why = PartWithCats::CanPart(*other)) return why;
    return Foresee(player).cost.Check(player);
}
CatGrowth EvolveCat::Foresee(const UserGameData& player) const {
    const CampCatInventory& it = *Find(player, cat);
    CatGrowth growth{it, it, {}};
    // Without a step for this growth the cost stays empty and Check finds nothing to ask for.
    if (const auto step = CampCatDef::GetEvolutionMaterial(it._item_id, it._grow)) {
        growth.cost.gold = step->_price;
        // Add skips empty slots and merges equal ones: slots (7, 3), (7, 2) and (0, 0) become one
        // entry of item 7 with count 5.
        for (const auto& [item, count] : {std::pair(step->_material_01, step->_number_01),
                                          {step->_material_02, step->_number_02},
                                          {step->_material_03, step->_number_03},
                                          {step->_material_04, step->_number_04},
                                          {step->_material_05, step->_number_05}})
            growth.cost.Add(item, count);
    }
    growth.after.GrowInc(1);
    return growth;
}
CatGrowth EvolveCat::Do(UserGameData& player) const {
    // Worked out before the cat changes; afterwards it would give the price of the following step.
    const CatGrowth growth = Foresee(player);
    *Find(player, cat) = growth.after;
    player.m_Inventory._camp_cat->RemoveItem(copy);
    growth.cost.Pay(player, "陣営ネコ進化");
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    Sys::Net()->SendActivityLog("camp_cat_evolution", {{"camp_cat", growth.after._item_id},
                                                       {"grow", growth.after._grow},
                                                       growth.cost.Log(),
                                                       {"gold", growth.cost.gold}});
    return growth;
}

// ---- Parting --------------------------------------------------------------------------------------------------------

Refusal PartWithCats::CanPart(const CampCatInventory& cat) {
    // A Refusal counts as true when there is a reason against, so `!CanPart(cat)` means that the
    // cat may go.
    if (cat.IsLocked()) return "ロックされているネコとは、お別れできません";
    return cat.IsFavorited() ? "お気に入りのネコとは、お別れできません" : Refusal();
}
Refusal PartWithCats::Check(const UserGameData& player) const {
    if (cats.empty()) return "ネコが選ばれていません";
    if (cats.Count() > kMost) return fmt::format("一度にお別れできるのは{}匹までです", kMost);
    for (const int number : cats) {
        const Ptr<CampCatInventory> cat = Find(player, number);
        // Null is tested here, before CanPart dereferences the cat.
        if (!cat || std::ranges::count(cats, number) > 1) return kGone;
        if (const Refusal why = CanPart(*cat)) return why;
    }
    return {};
}
PartWithCats::Yield PartWithCats::Foresee(const UserGameData& player) const {
    Yield yield;
    // Numbers without a cat are skipped, so this can be called on a choice that Check would
    // refuse.
    for (const int number : cats)
        if (const Ptr<CampCatInventory> cat = Find(player, number)) {
            yield.gold += cat->SellPrice();
            yield.has_rare |= cat->GetRare() >= static_cast<int>(ITEM_RARE::SSR);
        }
    return yield;
}
PartWithCats::Yield PartWithCats::Do(UserGameData& player) const {
    // Has to precede the removals, since cats that are gone add no gold.
    const Yield yield = Foresee(player);
    std::string ids;
    for (const int number : cats) {
        // The item id is read before the cat is removed. Two cats of item 12 and one of item 40
        // give "12,12,40".
        ids += (ids.empty() ? "" : ",") + std::to_string(Find(player, number)->_item_id);
        player.m_Inventory._camp_cat->RemoveItem(number);
    }
    player.AddGold(yield.gold, false);
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    Sys::Net()->SendActivityLog("camp_cat_sell", {{"camp_cat", ids}, {"gold", yield.gold}});
    return yield;
}

List<int> PartWithCats::Recommend(const UserGameData& player) {
    const UserSettingData& settings = CurrentSettings();
    // With the setting at 1 the limit lies one rank above R, with 0 at R itself.
    const int rarest = static_cast<int>(ITEM_RARE::R) + settings._CampCatSellRecommendInsetSR;
    const int step = settings._CampCatSellRecommendAllLv ? 4 : 1;
    List<Ptr<CampCatInventory>> plain;
    for (const Ptr<CampCatInventory>& cat : player.m_Inventory._camp_cat->_list)
        if (cat->GetRare() <= rarest && cat->_grow <= step && !CanPart(*cat)) plain.push_back(cat);
    // The plainest come first, so that the cut below spares the rarest: of 130 cats the first 100
    // in this order stay.
    std::ranges::stable_sort(plain, {}, [](const Ptr<CampCatInventory>& cat) {
        return std::tuple(cat->GetRare(), cat->GetCamp(), cat->_grow, cat->_item_id);
    });
    // The test matters, as resize would lengthen a shorter list with null pointers that the loop
    // below dereferences.
    if (plain.Count() > kMost) plain.resize(kMost);
    List<int> cats;
    for (const Ptr<CampCatInventory>& cat : plain) cats.push_back(cat->_idx);
    return cats;
}

// ---- Marks ----------------------------------------------------------------------------------------------------------

Refusal MarkCat::Check(const UserGameData& player) const { return Find(player, cat) ? Refusal() : kGone; }
void MarkCat::Do(UserGameData& player) const {
    CampCatInventory& it = *Find(player, cat);
    // A mark that was not given keeps its value: with only `locked` set, the favourite mark stays
    // as it was.
    it._protection = locked.value_or(it._protection);
    it._favorite = favorite.value_or(it._favorite);
}

}  // namespace zel
