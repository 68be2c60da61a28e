/*
 * Puts arms and accessories on agents and takes them off: one at a time, all at once, or by
 * picking the strongest. Each action is a pair. Check takes the player as const and gives a reason
 * against it, an empty Refusal meaning yes; Do relies on that answer and dereferences what it
 * looks up without testing again. Every Do changes places through Remove or Put and then calls
 * Settle once, so that levels and the record of total power follow the last change and not each
 * step.
 */
#include "data/actions/agents_equip.h"

#include "data/defs/achievement_kind.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/arms.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"

namespace zel {

NUMBER_ID(AGENT_ID);

namespace {

constexpr ARMS_KIND kArms[] = {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK};

// Gives a writable record even from a const player, so the Check methods have to keep from
// changing it themselves.
AgentUnlockParam& Of(const UserGameData& player, AGENT_ID id) { return *player.m_AgentUnlockData.GetParam(id); }
Refusal CheckOwned(const UserGameData& player, AGENT_ID id) {
    // The agents table is asked first, so Of dereferences a record only for an id that the table
    // knows.
    return AgentDef::FindAgent(id) && !Of(player, id).IsLock() ? Refusal() : "まだ仲間になっていません";
}
Refusal CheckPlace(const AgentUnlockParam& agent, EquipPlace place) {
    // With two open places, slots 0 and 1 pass while 2 and -1 are refused.
    return place.slot >= 0 && place.slot < EquipPlaces(agent, place.kind) ? Refusal() : "才能開花で開放";
}

void Remove(AgentUnlockParam& agent, EquipPlace place) {
    // An empty place is left as it is. Levels are not refreshed here; the caller does that with
    // Settle.
    if (const Ptr<ArmsInventory> item = EquippedAt(agent, place)) agent._equip.SetArmsEquipRemove(place.kind, *item);
}
void Put(UserGameData& player, AgentUnlockParam& agent, EquipPlace place, ArmsInventory& item) {
    // The item must leave its wearer before it goes on anew, or two agents would hold it. The
    // other agent's level is refreshed at once, since Settle is later called only for the agent
    // who receives the item.
    if (item.IsEquipped()) {
        AgentUnlockParam& other = Of(player, item._equiped_agent);
        other._equip.SetArmsEquipRemove(place.kind, item);
        other._equip.UpdateShinsoRitsudoLevel(other._agent_id);
    }
    // Whatever stood in the place goes back before the new item takes it.
    Remove(agent, place);
    if (place.IsAccessory())
        agent._equip.SetAccEquip(place.slot, item, agent._agent_id);
    else
        agent._equip.SetArmsEquip(place.kind, place.slot, item, agent._agent_id, agent.GetMatchAgentRank());
}
void Settle(UserGameData& player, AgentUnlockParam& agent) {
    agent._equip.UpdateShinsoRitsudoLevel(agent._agent_id);
    // The step lists are refreshed only when SetValue returns true.
    if (player.m_AcvRecord.SetValue(ACV_KIND::MAX_TOTAL_STATUS, agent.GetTotalPower()))
        Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
}

// Lists places rather than emptying them, so Check can ask whether there are any and Do can walk a
// finished list while it removes. Items made for the agent are left out unless the setting
// includes them. Accessories never appear, as kArms doesn't name them.
List<EquipPlace> Removable(const UserGameData& player, AGENT_ID id) {
    const bool also_own = CurrentSettings().GetEtcSetting().allRemoveInMatch;
    List<EquipPlace> places;
    for (const ARMS_KIND kind : kArms)
        for (int slot = 0; slot < EquipPlaces(Of(player, id), kind); ++slot)
            if (const Ptr<ArmsInventory> item = EquippedAt(Of(player, id), {kind, slot});
                item && (also_own || !IsMadeFor(*item, id)))
                places.push_back({kind, slot});
    return places;
}

}  // namespace

int EquipPlaces(const AgentUnlockParam& agent, ARMS_KIND kind) {
    const int places = agent._equip._acc.Count();
    // Guns, armour and tanks have all their places open from the start. Accessory places open with
    // aptitude, but never beyond the number that exist: a frame number of 5 with 3 places gives 3.
    return kind <= ARMS_KIND::TANK ? places
                                   : std::min(AgentDef::GetAccFrameNum(agent._agent_id, agent._aptitude), places);
}
Ptr<ArmsInventory> EquippedAt(const AgentUnlockParam& agent, EquipPlace place) {
    return agent._equip.GetItem(place.kind, place.slot);
}
bool IsMadeFor(const ArmsInventory& item, AGENT_ID agent) {
    return item.GetArmsType() == ARMS_TYPE::ARMS ? ArmsDef::IsArmsMatchAgent(item.GetArmsKind(), item._item_id, agent)
                                                 : ArmsDef::IsAccMatchAgent(item._item_id, agent);
}

Refusal CanWear(const AgentUnlockParam& agent, EquipPlace place, const ArmsInventory& item) {
    const bool is_accessory = item.GetArmsType() == ARMS_TYPE::ACCS;
    // An accessory place takes an accessory of whatever kind, while arms must match the place's
    // kind exactly.
    if (place.IsAccessory() != is_accessory || (!is_accessory && item.GetArmsKind() != place.kind))
        return "ここには装備できません";
    if (item.GetInfo()._rare == static_cast<int>(ITEM_RARE::PR) && !IsMadeFor(item, agent._agent_id))
        return "ほかのエージェントの相性武具です";
    // Only arms are bound to the agent's type; accessories pass whatever type they have.
    if (!is_accessory && item.GetAgentType() != AgentDef::GetType(agent._agent_id))
        return AgentDef::GetAgentTypeName(item.GetAgentType()) +
               "タイプ専用武具\n\n現在選択中のエージェントと\nタイプが異なるため\n装備出来ません";
    return {};
}

// ---- One by one -----------------------------------------------------------------------------------------------------

Refusal Equip::Check(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    const AgentUnlockParam& who = Of(player, agent);
    if (const Refusal why = CheckPlace(who, place)) return why;
    const Ptr<ArmsInventory> what = player.m_Inventory._arms->GetItem(item);
    if (!what) return "この武具は、もうありません";
    // Moving an item between two places of the same agent is refused here. An item worn by
    // somebody else is no obstacle, because Put takes it from them.
    if (what->_equiped_agent == agent) return "装備中です";
    return CanWear(who, place, *what);
}
void Equip::Do(UserGameData& player) const {
    Put(player, Of(player, agent), place, *player.m_Inventory._arms->GetItem(item));
    Settle(player, Of(player, agent));
}

Refusal Unequip::Check(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    if (const Refusal why = CheckPlace(Of(player, agent), place)) return why;
    return EquippedAt(Of(player, agent), place) ? Refusal() : "何も装備していません";
}
void Unequip::Do(UserGameData& player) const {
    Remove(Of(player, agent), place);
    Settle(player, Of(player, agent));
}

// ---- All at once ----------------------------------------------------------------------------------------------------

Refusal UnequipAll::Check(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    return Removable(player, agent).empty() ? "はずせる武具がありません" : Refusal();
}
void UnequipAll::Do(UserGameData& player) const {
    for (const EquipPlace place : Removable(player, agent)) Remove(Of(player, agent), place);
    Settle(player, Of(player, agent));
}

List<Ptr<ArmsInventory>> EquipRecommended::Best(const UserGameData& player, AGENT_ID agent, ARMS_KIND kind) {
    const AgentUnlockParam& who = Of(player, agent);
    List<std::pair<int, Ptr<ArmsInventory>>> ranked;
    for (const Ptr<ArmsInventory>& item : player.m_Inventory._arms->GetItems(kind)) {
        // A Refusal counts as true, so this skips what the agent can't wear. Slot 0 stands for all
        // slots, since CanWear looks only at the kind. What the agent already wears stays in the
        // running.
        if ((item->IsEquipped() && item->_equiped_agent != agent) || CanWear(who, {kind, 0}, *item)) continue;
        constexpr int kOwnFirst = 1'000'000;
        const bool own = IsMadeFor(*item, agent);
        const int strength = ArmsDef::GetKindPrimaryParam(kind, item->GetStatus(), own, who.GetMatchAgentRank());
        // The bonus puts items made for the agent ahead as long as strength stays below a million:
        // 300 becomes 1000300 and beats a stranger's 5000. Equal ones keep the inventory's order.
        ranked.push_back({strength + own * kOwnFirst, item});
    }
    std::ranges::stable_sort(ranked, std::greater(), [](const auto& each) { return each.first; });
    List<Ptr<ArmsInventory>> best;
    for (int i = 0; i < std::min(ranked.Count(), EquipPlaces(who, kind)); ++i) best.push_back(ranked[i].second);
    return best;
}
Refusal EquipRecommended::Check(const UserGameData& player) const {
    if (const Refusal why = CheckOwned(player, agent)) return why;
    bool any = false;
    for (const ARMS_KIND kind : kArms)
        for (const Ptr<ArmsInventory>& item : Best(player, agent, kind)) {
            // One item among the best that the agent doesn't wear yet is enough to make the action
            // worthwhile. Otherwise `any` tells "already wearing the best" from "nothing to wear".
            if (item->_equiped_agent != agent) return {};
            any = true;
        }
    return any ? "いま装備できる中で、\nいちばんよいものを装備しています" : "装備できるGUN・ARMOR・TANKがありません";
}
int EquipRecommended::Do(UserGameData& player) const {
    AgentUnlockParam& who = Of(player, agent);
    const int before = who.GetTotalPower();
    for (const ARMS_KIND kind : kArms) {
        const List<Ptr<ArmsInventory>> best = Best(player, agent, kind);
        // All places of the kind are emptied first, because a worn item may move to another slot,
        // say from 1 to 0. Places beyond the end of `best` stay empty.
        for (int slot = 0; slot < EquipPlaces(who, kind); ++slot) Remove(who, {kind, slot});
        for (int slot = 0; slot < best.Count(); ++slot) Put(player, who, {kind, slot}, *best[slot]);
    }
    Settle(player, who);
    return who.GetTotalPower() - before;
}

}  // namespace zel
