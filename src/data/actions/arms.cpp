/*
 * Strengthens, evolves, takes apart and marks the arms of a player. Growth is worked out on copies
 * first: Foresee fills an ArmsGrowth with the state before, the state after and the cost, and Do
 * works out the same kind of record and writes its `after` back to the inventory. The Do methods
 * look items up by number and dereference them untested, so Ready or Check has to pass first.
 * After a growth, Settle brings the wearer, the records and the unlock lists up to date.
 */
#include "data/actions/arms.h"

#include <cmath>

#include "app/services/event_counter.h"
#include "app/util/random.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/shop.h"
#include "data/defs/item_count.h"
#include "data/defs/log_parameter.h"
#include "data/defs/tables/agents.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/connection/sys_net.h"

namespace zel {

namespace {

constexpr const char* kGone = "この武具は、もうありません";
constexpr int kSellable = static_cast<int>(ITEM_RARE::R), kRare = static_cast<int>(ITEM_RARE::SSR);

Ptr<ArmsInventory> Find(const UserGameData& player, int number) { return player.m_Inventory._arms->GetItem(number); }
const item_master_tblRow& InfoOf(int item) {
    static const item_master_tblRow kUnknown;
    // An id missing from the table gets a row of default values. It is static, so the returned
    // reference stays valid.
    const item_master_tblRow* info = ItemDef::GetItem(item);
    return info ? *info : kUnknown;
}
int RarityOf(int item) { return InfoOf(item)._rare; }
bool IsArms(const ArmsInventory& item) { return item.GetArmsType() == ARMS_TYPE::ARMS; }

// What wears it has changed, too.
void Settle(UserGameData& player, const ArmsInventory& item) {
    // Worn arms count towards their wearer's total power, so the wearer's level and power record
    // are renewed along with the item. Arms that nobody wears skip this.
    if (item.IsEquipped()) {
        AgentUnlockParam& wearer = *player.m_AgentUnlockData.GetParam(item._equiped_agent);
        wearer._equip.UpdateShinsoRitsudoLevel(wearer._agent_id);
        player.m_AcvRecord.SetValue(ACV_KIND::MAX_TOTAL_STATUS, wearer.GetTotalPower());
    }
    player.UpdateMaxArmsLevel();
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
}
ACV_KIND CounterOf(ACV_KIND of_guns, ARMS_KIND kind) {
    // Relies on the counters in ACV_KIND standing in the same sequence as ARMS_KIND: a kind
    // numbered 1 gets the counter right after that of_guns names. Inserting a value into either
    // enum breaks this.
    return static_cast<ACV_KIND>(static_cast<int>(of_guns) + static_cast<int>(kind));
}

}  // namespace

List<std::string> ArmsGrowth::Effects() const {
    List<std::string> effects;
    const List<ArmsSkillParam> was = before.GetSkill(), is = after.GetSkill();
    // Skills are compared position by position, so one that replaces another in the same position
    // is reported as new. The label counts from 1: position 0 is shown as 1.
    for (std::size_t i = 0; i < is.size(); ++i)
        if (is[i] && is[i]._skill_id != was[i]._skill_id)
            effects.push_back(fmt::format("発動効果{}【{}】を習得しました", i + 1, is[i]._skill_name));
    return effects;
}

// ---- Strengthening --------------------------------------------------------------------------------------------------

List<int> StrengthenArms::Choices() const {
    // Arms of a special series eat only polish of that series: series 2 looks for "arms_exp_sp2".
    // All others take "arms_exp".
    const std::string type = m_Series ? fmt::format("arms_exp_sp{}", m_Series) : "arms_exp";
    List<int> items;
    // Goes through the table of all items, not the player's inventory, so polish that the player
    // has none of is listed as well.
    for (const auto& [id, info] : Sys::DataStore()->m_ItemMaster)
        if (info._type == type) items.push_back(id);
    std::ranges::stable_sort(items, {}, [this](int id) {
        // The -1 puts what suits ahead of the other types; within a group the commoner polish
        // comes first.
        return std::pair(Suits(id) ? -1 : static_cast<int>(ArmsDef::GetExpItemMatchAgentType(id)), RarityOf(id));
    });
    return items;
}
bool StrengthenArms::Suits(int material) const {
    // In a special series all polish suits. That concerns choice and sequence only: ExpOf still
    // grants the higher rate by the agent type alone.
    return m_Series > 0 || ArmsDef::GetExpItemMatchAgentType(material) == m_Type;
}
int StrengthenArms::GoldFor(int material) const {
    const item_master_tblRow& info = InfoOf(material);
    return ArmsDef::GetCostItemNum(ArmsDef::GetArmsTypeSp(info._type), info._rare);
}

Refusal StrengthenArms::Ready(const UserGameData& player) const {
    const Ptr<ArmsInventory> arms = Find(player, item);
    if (!arms) return kGone;
    if (!IsArms(*arms)) return "アクセサリーは強化できません";
    // Below the maximum level nothing stands in the way. At the maximum, the answer depends on
    // whether evolution could still raise it.
    if (!arms->IsMaxLevel()) return {};
    return arms->IsMaxGrow() ? "これ以上は強くなりません" : "最大レベルです。\n進化すると、さらに強くなります";
}
int StrengthenArms::ExpOf(std::span<const int> fed) const {
    int exp = 0;
    for (const int material : fed) {
        const item_master_tblRow& info = InfoOf(material);
        const float rate =
            ArmsDef::GetExpItemMatchAgentType(material) == m_Type ? ArmsDef::ARMS_EXP_TYPE_MATCH_RATE : 1;
        const int each = ArmsDef::GetExpItemNum(ArmsDef::GetArmsTypeSp(info._type), info._rare);
        // Each piece is rounded up by itself before adding. If the rate were 1.5, a piece worth 25
        // would give 38 and two of them 76, not 75. Rounding the sum instead would change the
        // totals.
        exp += static_cast<int>(std::ceil(rate * static_cast<float>(each)));
    }
    return exp;
}
bool StrengthenArms::Wants(const UserGameData& player, std::span<const int> fed, int) const {
    const ArmsInventory& arms = *Find(player, item);
    const item_master_tblRow& info = arms.GetInfo();
    // More is wanted as long as the experience with what is already fed stays below the threshold
    // of the maximum level. The last piece may therefore overshoot it. The chance of a great
    // success isn't counted in.
    return arms._exp + ExpOf(fed) < ArmsDef::GetNextLevelExp(info._type, info._rare, arms.GetMaxLevel());
}

ArmsGrowth StrengthenArms::Grow(const UserGameData& player, float luck) const {
    const ArmsInventory& arms = *Find(player, item);
    // Both states are copies, so a preview leaves the inventory as it is.
    ArmsGrowth growth{arms, arms, Price()};
    growth.is_great = luck > 1;
    // Luck multiplies the sum of the pieces and is rounded up once more. Foresee passes 1 and so
    // shows the result without a great success.
    growth.exp = static_cast<int>(std::ceil(static_cast<float>(ExpOf(items)) * luck));
    ArmsInventory& now = growth.after;
    const item_master_tblRow& info = now.GetInfo();
    const int sum = now._exp + growth.exp, most = now.GetMaxLevel();
    // GetLevelUpCalc gives the levels gained and not the new level, hence the addition.
    const int level = now._lv + ArmsDef::GetLevelUpCalc(info._type, info._rare, now._lv, sum, now._grow);
    now._lv = level;
    // At the maximum level the stored experience stops at the threshold, while growth.exp still
    // tells the full amount. With 4800 stored, 800 gained and a threshold of 5000, the sum is
    // 5600, 5000 is kept and 800 is reported.
    now._exp = level >= most ? ArmsDef::GetNextLevelExp(info._type, info._rare, most) : sum;
    return growth;
}
ArmsGrowth StrengthenArms::Do(UserGameData& player) const {
    // The luck is drawn once, and what is stored, logged and returned all comes from that one
    // result.
    const bool great = UniUtil::CheckRate(ArmsDef::HIT_GREAT_SUCCESS_RATE);
    const ArmsGrowth growth = Grow(player, great ? ArmsDef::EXP_GREAT_SUCCESS_RATE : 1);
    *Find(player, item) = growth.after;
    growth.cost.Pay(player, "ARMS強化");
    // Counts one strengthening, however many pieces were fed.
    player.m_AcvRecord.IncValue(CounterOf(ACV_KIND::TOTAL_STRENGTHEN_GUN, growth.after.GetArmsKind()), 1);
    player.m_AcvRecord.IncValueDaily(ACV_DAY_KIND::TOTAL_STRENGTHEN_ARMS, 1);
    player.m_AcvRecord.IncValueWeekly(ACV_WEEK_KIND::TOTAL_STRENGTHEN_ARMS, 1);
    Settle(player, growth.after);
    Sys::Net()->SendActivityLog(
        "arms_strengthen",
        {{"arms", growth.after._item_id}, {"lv", growth.after._lv}, {"gold", growth.cost.gold}, growth.cost.Log()});
    return growth;
}

// ---- Evolution ------------------------------------------------------------------------------------------------------

static int EvolutionItem(const ArmsInventory& item) {
    const item_master_tblRow& info = item.GetInfo();
    // The item depends on the step the arms are at now, so it must be asked before GrowInc. The
    // callers read a number above 0 as "there is such an item".
    return ArmsDef::GetArmsEvolutionItemId(item.GetAgentType(), info._rare, info._type, item._grow);
}
bool EvolveArms::TakesItems(const ArmsInventory& item) { return !item.IsMaxGrow() && EvolutionItem(item) > 0; }
bool EvolveArms::TakesCopies(const ArmsInventory& item) {
    constexpr int kLastStep = 4;  // of a special series: items only
    // Before the last step both ways can be open at once. At step 4 copies are ruled out only if
    // an evolution item exists; without one they remain the way.
    return !item.IsMaxGrow() && !(item._grow == kLastStep && EvolutionItem(item) > 0);
}
List<Ptr<ArmsInventory>> EvolveArms::Copies(const UserGameData& player, const ArmsInventory& item) {
    List<Ptr<ArmsInventory>> copies = player.m_Inventory._arms->GetItems(item._item_id);
    // The item itself is among those with its id and must not be offered as its own material.
    std::erase_if(copies, [&](const Ptr<ArmsInventory>& copy) { return copy->_idx == item._idx; });
    // What would be missed least comes first.
    std::ranges::stable_sort(copies, {}, [](const Ptr<ArmsInventory>& copy) {
        // Locked and worn copies stay in the list but go to its end: a free copy at step 2 comes
        // before a worn one at step 0.
        return std::tuple(copy->IsLocked() || copy->IsEquipped(), copy->_grow, copy->_exp);
    });
    return copies;
}
bool EvolveArms::IsAtHand(const UserGameData& player, const ArmsInventory& item) {
    if (!IsArms(item)) return false;
    // Where only items will do, their number in stock decides. Gold is not looked at in either
    // case.
    if (!TakesCopies(item))
        return TakesItems(item) && player.m_Inventory._material->GetAmount(EvolutionItem(item)) >=
                                       ArmsDef::GetEvolutionRequireNum(item.GetInfo()._type, item._grow);
    const List<Ptr<ArmsInventory>> copies = Copies(player, item);
    // Looking at the first copy is enough, since Copies puts the free and least grown one there.
    // It must be untouched: step 0, level 1, neither locked nor worn.
    return !copies.empty() && copies[0]->_grow == 0 && copies[0]->_lv == 1 && !copies[0]->IsLocked() &&
           !copies[0]->IsEquipped();
}

Refusal EvolveArms::Ready(const UserGameData& player) const {
    const Ptr<ArmsInventory> arms = Find(player, item);
    if (!arms) return kGone;
    if (!IsArms(*arms)) return "アクセサリーは進化できません";
    return arms->IsMaxGrow() ? "進化は、すべて終わっています" : Refusal();
}
Refusal EvolveArms::Check(const UserGameData& player) const {
    if (const Refusal why = Ready(player)) return why;
    const ArmsInventory& arms = *Find(player, item);
    // Number 0 means evolution by items; anything else is the inventory number of the copy to use
    // up.
    if (copy == 0) {
        if (!TakesItems(arms)) return "同じ武具を素材にして進化します";
    } else {
        if (!TakesCopies(arms)) return "この武具は、進化素材でのみ進化できます";
        const Ptr<ArmsInventory> other = Find(player, copy);
        if (!other) return kGone;
        // Arms can't be their own copy: Do removes the copy at the end, and that would take away
        // the very item that has just evolved.
        if (copy == item || other->_item_id != arms._item_id) return "同じ武具ではありません";
        if (other->IsLocked()) return "ロックされている武具は素材にできません";
        if (other->IsEquipped()) return "装備中の武具は素材にできません";
    }
    // The cost comes last, because Foresee dereferences the arms and, without a copy, counts on
    // there being an evolution item.
    return Foresee(player).cost.Check(player);
}
ArmsGrowth EvolveArms::Foresee(const UserGameData& player) const {
    const ArmsInventory& arms = *Find(player, item);
    ArmsGrowth growth{arms, arms, {}};
    // Price and items are those of the present step, so they are read from the arms as they were.
    // A copy doesn't appear in the cost; Do removes it separately.
    growth.cost.gold = ArmsDef::GetCostEvolution(arms._grow);
    if (copy == 0)
        growth.cost.Add(EvolutionItem(arms), ArmsDef::GetEvolutionRequireNum(arms.GetInfo()._type, arms._grow));
    growth.after.GrowInc(1);
    return growth;
}
ArmsGrowth EvolveArms::Do(UserGameData& player) const {
    const ArmsGrowth growth = Foresee(player);
    ArmsInventoryList& all = *player.m_Inventory._arms;
    const Ptr<ArmsInventory> arms = Find(player, item);
    *arms = growth.after;
    // Evolving can change the item's id. The new one is entered in the books once, if it isn't
    // there yet.
    if (growth.after._item_id != growth.before._item_id && !all._books.Contains(growth.after._item_id))
        all._books.push_back(growth.after._item_id);
    if (copy != 0) all.RemoveItem(copy);
    growth.cost.Pay(player, "ARMS進化");
    player.m_AcvRecord.IncValue(CounterOf(ACV_KIND::TOTAL_EVOLUTION_GUN, arms->GetArmsKind()), 1);
    Settle(player, *arms);
    Sys::Net()->SendActivityLog("arms_evolution",
                                {{"arms", arms->_item_id}, {"grow", arms->_grow}, {"gold", growth.cost.gold}});
    return growth;
}

// ---- Taking apart ---------------------------------------------------------------------------------------------------

Refusal SellArms::CanSell(const ArmsInventory& item) {
    if (item.IsLocked()) return "ロックされている武具は解体できません";
    if (item.IsFavorite()) return "お気に入りの武具は解体できません";
    return item.IsEquipped() ? "装備中の武具は解体できません" : Refusal();
}
Refusal SellArms::Check(const UserGameData& player) const {
    if (items.empty()) return "武具が選ばれていません";
    if (items.Count() > kMost) return fmt::format("一度に解体できるのは{}個までです", kMost);
    for (const int number : items) {
        const Ptr<ArmsInventory> item = Find(player, number);
        // A number given twice is treated as gone, since the first removal would leave nothing for
        // the second.
        if (!item || std::ranges::count(items, number) > 1) return kGone;
        if (const Refusal why = CanSell(*item)) return why;
    }
    return {};
}
SellArms::Yield SellArms::Foresee(const UserGameData& player) const {
    Yield yield;
    for (const int number : items) {
        const Ptr<ArmsInventory> item = Find(player, number);
        // Missing items are skipped, so a yield can be foreseen before Check has passed.
        if (!item) continue;
        const int rare = item->GetInfo()._rare, moulds = ArmsDef::GetSellEvolutionMaterial(rare);
        yield.gold += item->SellPrice();
        yield.has_rare |= rare >= kRare;
        if (IsArms(*item)) {
            yield.moulds.at(static_cast<std::size_t>(item->GetAgentType())) += moulds;
        } else {
            yield.has_accessories = true;
            // Accessories belong to no single type, so every type gets a quarter, rounded up: 10
            // moulds give (10 + 3) / 4 = 3 of each, and 0 stay 0.
            for (int& of : yield.moulds) of += (moulds + 3) / 4;
        }
    }
    return yield;
}
SellArms::Yield SellArms::Do(UserGameData& player) const {
    // The yield must be worked out before the loop, because it reads the items that the loop
    // removes.
    Yield yield = Foresee(player);
    EventCounter& counter = EventCounter::Get();
    std::string ids;
    for (const int number : items) {
        // The id is noted before the removal, after which the number no longer finds the item.
        ids += (ids.empty() ? "" : ",") + std::to_string(Find(player, number)->_item_id);
        player.m_Inventory._arms->RemoveItem(number);
    }
    player.AddGold(yield.gold, false);
    counter.AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE::GOLD, "ARMS売却", yield.gold);
    // Serves as a plain collection here: these moulds are handed out, not paid.
    Cost moulds;
    for (std::size_t type = 0; type < yield.moulds.size(); ++type)
        moulds.Add(ArmsDef::GetEvolutionItemId(static_cast<AGENT_TYPE>(type), false), yield.moulds[type]);
    for (const ItemIdCount& mould : moulds.items) {
        player.m_Inventory._material->AddItem(mould.item_id, mould.count);
        // The flag belongs to the whole material list, so it has to be read right after each
        // AddItem, before the next one.
        if (player.m_Inventory._material->_is_new) yield.fresh.push_back(mould.item_id);
        counter.AnalyticsGetItemEvent("武具売却", mould.item_id, mould.count);
    }
    // One sale counts once, whatever the number of items.
    player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_SELL_ARMS, 1);
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    Sys::Net()->SendActivityLog("arms_sell", {{"arms", ids}, {"gold", yield.gold}, moulds.Log()});
    return yield;
}

List<int> SellArms::Recommend(const List<Ptr<ArmsInventory>>& from) {
    const UserSettingData& settings = CurrentSettings();
    // The setting is added as a number: 0 keeps the limit at R, 1 raises it by one rarity.
    const int rarest = kSellable + settings._ArmsSellRecommendInsetSR,
              level = settings._ArmsSellRecommendAllLv ? 99 : 1;
    List<Ptr<ArmsInventory>> plain;
    for (const Ptr<ArmsInventory>& item : from)
        if (IsArms(*item) && item->GetInfo()._rare <= rarest && item->_lv <= level && !CanSell(*item))
            plain.push_back(item);
    std::ranges::stable_sort(plain, {}, [](const Ptr<ArmsInventory>& item) {
        // The lowest rarity leads, then kind, level and id, so that the cut below drops the most
        // valuable ones.
        return std::tuple(item->GetInfo()._rare, item->GetArmsKind(), item->_lv, item->_item_id);
    });
    // Keeps the suggestion within what Check accepts: of 130 candidates the first 100 stay.
    if (plain.Count() > kMost) plain.resize(kMost);
    List<int> items;
    for (const Ptr<ArmsInventory>& item : plain) items.push_back(item->_idx);
    return items;
}

// ---- Marks ----------------------------------------------------------------------------------------------------------

Refusal MarkArms::Check(const UserGameData& player) const { return Find(player, item) ? Refusal() : kGone; }
void MarkArms::Do(UserGameData& player) const {
    ArmsInventory& arms = *Find(player, item);
    // A mark that isn't given keeps its value, so one can be changed without touching the other.
    arms._protection = locked.value_or(arms._protection);
    arms._favorite = favorite.value_or(arms._favorite);
}

}  // namespace zel
