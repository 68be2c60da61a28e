/*
 * Holds the state of the player's agents: what each wears, its level and values, and the list of
 * them with badges and order. AgentEquip keeps places in an inventory rather than items and looks
 * them up when asked, in the player's stock or, for agents of others, in one of its own.
 * AgentUnlockParam stores a base status that SetStatus has to work out afresh whenever its sources
 * change. UserAgentUnlockData indexes agents by number, with entry 0 for nobody; after loading,
 * SizeCheck must fill and upgrade the lists before the rest uses them. Samples take the same path
 * as helpers from other players.
 */
#include "data/player/agents.h"

#include <cmath>
#include <numeric>
#include <set>

#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_skills.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "engine/net/hash.h"
#include "net/records/people.h"

namespace zel {

MADE_HERE(AgentEquip)
AgentEquip::AgentEquip() = default;

// The first names are those of old hooks, which no saved agent has.
template <>
constexpr bool kUnsaved<std::shared_ptr<const ArmsInventoryList>> = true;

// One more than the highest number, because agents sit at their own number and place 0 is
// nobody's.
const int UserAgentUnlockData::kAgents = NimbrelDef::MAX_AVAILABLE_AGENT_NUM + 1;

FIELDS(AgentEquip, (_ShinsoRitsudoLevel, Named("ShinsoRitsudoLevel"), Property), (m_Others, Named("extGetArmsStatus")),
       (m_Others, Named("extGetAccStatus")), (m_Others, Named("extGetArmsLevel")), (m_Others, Named("extGetArmsSkill")),
       (m_Others, Named("extGetPassiveSkill")), (m_Others, Named("extCheckArmsMatchCount")),
       (m_Others, Named("extIsEquipedItem")), _ShinsoRitsudoLevel, _arms_gun, _arms_armor, _arms_tank, _acc, _skill,
       _match_count)
FIELDS(AgentUnlockParam, (_online_status, Named("OnlineStatus"), Property), _agent_id, _lv, _exp, _grow, _aptitude,
       _friendship, _friendship_lv, _add_hp, _add_attack, _add_durability, _is_lock, _is_able_unlock,
       _is_personal_arms_unlocked, _base_status, _inherit_status, _equip, _skill, _skill_sets, _sp_skill_unlocks,
       _is_sample, _sort, _created)
FIELDS(UserAgentUnlockData, _agents, _badge, _unlock_new_badges, _able_unlock_new_badges, _is_notice_los_up,
       _los_up_agent_id, _is_notice_lv_up, _lv_up_agent_id, _employ_lock, _strengthen_lock, _evolution_lock, _version)

// ----------------------------------------------------------------------------------------------------------- equipment

static constexpr ARMS_KIND kArms[] = {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK};
// GetEquipArmsSerial writes the slots in this order, so changing it changes the text.
static constexpr ARMS_KIND kAll[] = {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK, ARMS_KIND::RING};

// Whatever isn't a gun, armour or tank lands on the accessories.
List<int>& AgentEquip::slotsOf(ARMS_KIND kind) {
    if (kind == ARMS_KIND::GUN) return _arms_gun;
    if (kind == ARMS_KIND::ARMOR) return _arms_armor;
    return kind == ARMS_KIND::TANK ? _arms_tank : _acc;
}
// These are places in the inventory, not item numbers. Accessories get an empty list here although
// slotsOf knows them; the comparison relies on TANK being the last of the three arms.
const List<int>& AgentEquip::GetArmsEquiped(ARMS_KIND kind) const {
    static const List<int> kNone;
    return kind <= ARMS_KIND::TANK ? slotsOf(kind) : kNone;
}

// A slot holds the item's _idx, with 0 for empty. The index must lie within the list, and the
// result may be null.
Ptr<ArmsInventory> AgentEquip::GetItem(ARMS_KIND kind, int idx) const {
    const int item = slotsOf(kind)[idx];
    if (item <= 0) return nullptr;
    // m_Others is set for helpers and samples. Their places count in their own small stock and
    // would find the wrong items in the player's.
    return (m_Others ? *m_Others : *CurrentPlayer().m_Inventory._arms).GetItem(item);
}
// Empty slots close up, so a place in this list doesn't tell the slot.
List<Ptr<ArmsInventory>> AgentEquip::itemsOf(ARMS_KIND kind) const {
    List<Ptr<ArmsInventory>> items;
    for (int i = 0; i < slotsOf(kind).Count(); ++i)
        if (const Ptr<ArmsInventory> item = GetItem(kind, i)) items.push_back(item);
    return items;
}

// Keeps the places: slots holding an item 101, nothing and an item 102 give 101, 0, 102.
List<int> AgentEquip::GetArmsEquipedItemId(ARMS_KIND kind) const {
    List<int> ids;
    for (int i = 0; i < slotsOf(kind).Count(); ++i) {
        const Ptr<ArmsInventory> item = GetItem(kind, i);
        ids.push_back(item ? item->_item_id : 0);
    }
    return ids;
}
// Places in the inventory of the arms alone, whereas GetEquipdAllItem gives item numbers and
// includes accessories.
List<int> AgentEquip::GetArmsInventoryIds() const {
    List<int> ids;
    for (const ARMS_KIND kind : kArms)
        for (const int idx : slotsOf(kind))
            if (idx != 0) ids.push_back(idx);
    return ids;
}
List<int> AgentEquip::GetEquipdAllItem() const {
    List<int> ids;
    for (const ARMS_KIND kind : kAll)
        for (const Ptr<ArmsInventory>& item : itemsOf(kind)) ids.push_back(item->_item_id);
    return ids;
}

// The link goes both ways, slot to item and item to agent, and DataCheck empties a slot when the
// two disagree. An item that lay in the slot before isn't released here; that is what
// SetArmsEquipRemove does.
void AgentEquip::SetArmsEquip(ARMS_KIND kind, int frame_idx, ArmsInventory& item, AGENT_ID agent_id, int match_rank) {
    slotsOf(kind)[frame_idx] = item._idx;
    item._equiped_agent = agent_id;
    item._match_rank = match_rank;
}
void AgentEquip::SetAccEquip(int frame_idx, ArmsInventory& item, AGENT_ID agent_id) {
    // Passes the item's own rank back in, so that wearing an accessory leaves it as it was.
    SetArmsEquip(ARMS_KIND::RING, frame_idx, item, agent_id, item._match_rank);
}
void AgentEquip::SetArmsEquipRemove(ARMS_KIND kind, ArmsInventory& item) {
    // Puts 0 in the place instead of removing the entry, since other code counts on three slots in
    // a fixed order.
    std::ranges::replace(slotsOf(kind), item._idx, 0);
    item._equiped_agent = {};
}

AgentBaseParam AgentEquip::GetArmsStatus(ARMS_KIND kind, int idx) const {
    const Ptr<ArmsInventory> item = GetItem(kind, idx);
    if (!item) return {};
    // Arms that match their agent start from a higher factor according to their rank; others start
    // from 1.
    float factor = item->IsMatched() ? ArmsDef::GetMatchRate(item->_match_rank) : 1.0f;
    if (_ShinsoRitsudoLevel >= 1 && _ShinsoRitsudoLevel <= 4) {
        const UICmnParam& params = *Params::UICmn();
        const List<float>* rates[] = {&params.ShinsoRitsudoRate_1, &params.ShinsoRitsudoRate_2,
                                      &params.ShinsoRitsudoRate_3, &params.ShinsoRitsudoRate_4};
        // Levels 1 to 4 choose the list, and the number of matching arms chooses the entry,
        // counted from 0 for none.
        const List<float>& rate = *rates[_ShinsoRitsudoLevel - 1];
        // The rate is added to the factor, not multiplied with it: 1.2 for a match and 0.1 from
        // here make 1.3. Arms that don't match gain as well, going from 1.0 to 1.1.
        if (_match_count < rate.Count()) factor += rate[_match_count];
    }
    return factor == 1.0f ? item->GetStatus() : item->GetStatus() * factor;
}
// Accessories count with their plain status; neither match nor level of _ShinsoRitsudoLevel
// changes it.
AgentBaseParam AgentEquip::GetAccStatus(int idx) const {
    const Ptr<ArmsInventory> item = GetItem(ARMS_KIND::RING, idx);
    return item ? item->GetStatus() : AgentBaseParam();
}
AgentBaseParam AgentEquip::statusOf(ARMS_KIND kind) const {
    AgentBaseParam sum;
    for (int i = 0; i < slotsOf(kind).Count(); ++i)
        sum += kind == ARMS_KIND::RING ? GetAccStatus(i) : GetArmsStatus(kind, i);
    return sum;
}
AgentBaseParam AgentEquip::GetStatusParam() const {
    return GetGunStatusParam() + GetArmorStatusParam() + GetTankStatusParam() + GetAccStatusParam();
}

List<ArmsSkillParam> AgentEquip::GetPassiveSkill(AGENT_ID agent_id) const {
    const auto merge = [](List<ArmsSkillParam>& skills, const List<ArmsSkillParam>& more) {
        for (const ArmsSkillParam& skill : more)
            if (skill) ArmsDef::OverrideAccSkill(skills, skill);
    };
    // Two lists, so that OverrideAccSkill sets accessories against accessories and arms against
    // arms. Joined at the end, both keep their effect side by side.
    List<ArmsSkillParam> ofArms, ofAccessories;
    for (const ARMS_KIND kind : kArms)
        for (const Ptr<ArmsInventory>& item : itemsOf(kind)) merge(ofArms, item->GetSkill());
    for (const Ptr<ArmsInventory>& item : itemsOf(ARMS_KIND::RING))
        merge(ofAccessories, AgentDef::GetAccessorySkills(agent_id, item->_item_id));
    ofArms.insert(ofArms.end(), ofAccessories.begin(), ofAccessories.end());
    return ofArms;
}
int AgentEquip::CheckArmsMatchCount() const {
    int count = 0;
    for (const ARMS_KIND kind : kArms)
        for (const Ptr<ArmsInventory>& item : itemsOf(kind)) count += item->IsMatched();
    return count;
}
// GetArmsStatus uses the level and count stored here, so this must run again after the equipment
// changes, before a status is asked for. The search takes the first such skill, and arms come
// before accessories.
void AgentEquip::UpdateShinsoRitsudoLevel(AGENT_ID agent_id) {
    const List<ArmsSkillParam> skills = GetPassiveSkill(agent_id);
    const auto skill = std::ranges::find(skills, ARMS_SKILL_KIND::SHINSO_RITSUDO, &ArmsSkillParam::_kind);
    _ShinsoRitsudoLevel = skill == skills.end() ? 0 : static_cast<int>(skill->_value);
    _match_count = CheckArmsMatchCount();
}

// ----------------------------------------------------------------------------------------------------------- one agent

void AgentUnlockParam::SetStatus(int level, bool init) {
    _lv = level;
    // At the start the level passed in gives way to the one of the master row, and skills and
    // experience are set to fit it.
    if (init) {
        const agent_master_tblRow& info = GetInfo();
        _skill_sets = {SKILL_ID{info._skill_01}, SKILL_ID{info._skill_02}, SKILL_ID{info._skill_03}};
        _lv = info._lv;
        _exp = AgentDef::GetNextLevelExp(info._exp_grow, info._lv);
    }
    // Begins afresh from the tables and then adds what screws have given, so repeated calls don't
    // pile up. As the result is stored, a change of level, aptitude or added values shows only
    // after another call.
    _base_status = AgentDef::GetOwnLevelStatus(_agent_id, _lv, _aptitude);
    _base_status._hp += _add_hp;
    _base_status._durability += _add_durability;
    _base_status._attack += _add_attack;
}
void AgentUnlockParam::SetUnlock() {
    _is_lock = _is_able_unlock = 0;
    _created = DateTime::LocalNow();
}

// Builds a complete agent from the flat record of another player's, with a stock of its own to
// wear from, so the player's inventory isn't touched.
void AgentUnlockParam::SetOnlineAgentStatus(Ptr<EntityOnlineAgentStatus> helper) {
    const auto items = std::make_shared<ArmsInventoryList>();
    using Numbers = std::array<int, 3>;
    const auto wear = [&](List<int>& slots, const Numbers& ids, const Numbers& levels, const Numbers& grows,
                          const Numbers& ranks) {
        for (std::size_t i = 0; i < ids.size(); ++i) {
            slots[i] = 0;
            if (ids[i] <= 0) continue;
            const auto item = Make<ArmsInventory>(ids[i]);
            item->_lv = levels[i];
            item->_grow = grows[i];
            item->_match_rank = ranks[i];
            item->_equiped_agent = helper->id;
            // Places start at 1 because 0 means an empty slot. They run on through the kinds:
            // after three guns the first armour gets 4.
            item->_idx = slots[i] = items->Count() + 1;
            items->_list.push_back(item);
        }
    };
    // Starts from fresh equipment, which also drops an earlier stock and the stored level and
    // match count.
    _equip = {};
    wear(_equip._arms_gun, helper->GetGunId(), helper->GetGunLv(), helper->GetGunGrow(), helper->GetGunMatchRank());
    wear(_equip._arms_armor, helper->GetArmorId(), helper->GetArmorLv(), helper->GetArmorGrow(),
         helper->GetArmorMatchRank());
    wear(_equip._arms_tank, helper->GetTankId(), helper->GetTankLv(), helper->GetTankGrow(),
         helper->GetTankMatchRank());
    // Accessories come without level or growth; the empty arrays are filled with zeros.
    wear(_equip._acc, helper->GetAccId(), {}, {}, helper->GetAccMatchRank());
    _equip.m_Others = items;
    _agent_id = helper->id;
    SetStatus(1, true);
    _add_hp = helper->add_hp;
    _add_attack = helper->add_attack;
    _add_durability = helper->add_durability;
    // The first call laid down skills and the starting level from the master row. This one puts
    // the helper's level and added values into the base status.
    SetStatus(helper->lv, false);
    _grow = helper->grow;
    _aptitude = helper->aptitude;
    _friendship_lv = helper->friendship_lv;
    // Moved last, because the lines above still read from helper.
    _online_status = std::move(helper);
    _is_lock = 0;
}

// The limit for each of the three added values on its own, not for their sum. It rises with
// aptitude, so an agent at its limit may get room again.
int AgentUnlockParam::GetScrewMaxParam() const {
    return Params::UICmn()->AgentScrewMaxParam + AgentDef::GetMaxScrewAddNum(_agent_id, _aptitude);
}
bool AgentUnlockParam::IsMaxScrew() const {
    const int most = GetScrewMaxParam();
    return _add_hp == most && _add_attack == most && _add_durability == most;
}

AgentSkillParam AgentUnlockParam::GetSkill() const {
    const agent_master_tblRow& info = GetInfo();
    const bool upgraded = AgentDef::IsUpgradeSkill(_lv);
    const auto skill = [&](int plain, int upgrade) {
        // An agent past the upgrade level keeps the plain skill where the table names no upgrade,
        // but the flag is passed on all the same.
        return SkillDef::GetSkillParam(SKILL_ID{upgraded && upgrade > 0 ? upgrade : plain}, upgraded);
    };
    return {{skill(info._skill_01, info._skill_01_upg), skill(info._skill_02, info._skill_02_upg),
             skill(info._skill_03, info._skill_03_upg)},
            skill(info._ex_skill, info._ex_skill_upg),
            skill(info._tag_skill, info._tag_skill_upg)};
}
// Empty slots are written as 0, so the place in the text tells the slot: an item 101 in the first
// gun slot alone begins with 101_0_0.
std::string AgentUnlockParam::GetEquipArmsSerial() const {
    std::string text;
    for (const ARMS_KIND kind : kAll)
        for (const int id : _equip.GetArmsEquipedItemId(kind)) text += (text.empty() ? "" : "_") + std::to_string(id);
    return Base64(text);
}

// ------------------------------------------------------------------------------------------------------------ the many

void UserAgentUnlockData::Init() {
    // New data starts at the present version, so SizeCheck has nothing to upgrade in it. The lock
    // set below is the one that older data gets with version 2.
    _version = DATA_VERSION;
    _strengthen_lock = 1;
}
// Makes the list longer but not shorter, fills gaps, and gives an entry without id the number of
// its place. Other code dereferences the entries without asking.
void UserAgentUnlockData::extend() {
    _agents.resize(std::max(_agents.size(), static_cast<std::size_t>(kAgents)));
    for (std::size_t i = 0; i < _agents.size(); ++i) {
        if (!_agents[i]) _agents[i] = Make<AgentUnlockParam>();
        if (_agents[i]->_agent_id == AGENT_ID{}) _agents[i]->_agent_id = AGENT_ID{static_cast<int>(i)};
    }
}

void UserAgentUnlockData::SizeCheck() {
    if (_agents.Count() < kAgents) LogInfo("_agents resize {} → {}", _agents.Count(), kAgents);
    // Has to come before the loops below and before the upgrades, which go through the agents
    // without testing for null.
    extend();
    const auto atLeast = [](List<int>& list, std::size_t count) {
        if (list.size() < count) list.resize(count);
    };
    for (const Ptr<AgentUnlockParam>& agent : _agents)
        agent->_equip.ForEachSlots([&](List<int>& slots) { atLeast(slots, 3); });
    atLeast(_unlock_new_badges, kAgents);
    atLeast(_able_unlock_new_badges, kAgents);
    if (_version >= DATA_VERSION) return;
    // Steps are taken one after the other: data of version 2 goes through 3 and then 4. A further
    // change of data needs a new step and a higher DATA_VERSION.
    for (int ver = _version + 1; ver <= DATA_VERSION; ++ver) dataUpgrade(ver);
    _version = DATA_VERSION;
}
void UserAgentUnlockData::dataUpgrade(int ver) {
    if (ver == 2) _strengthen_lock = 1;
    for (const Ptr<AgentUnlockParam>& agent : _agents) {
        const agent_master_tblRow* info = AgentDef::FindAgent(agent->_agent_id);
        // Version 1 works the level out anew from experience and growth; agents without experience
        // stay as they are.
        if (ver == 1 && info && agent->_exp > 0)
            agent->SetStatus(AgentDef::GetLevelFromExp(info->_exp_grow, agent->_grow, agent->_exp), false);
        // Version 3 gives an empty inherited status to those who have none and leaves an existing
        // one alone.
        if (ver == 3 && !agent->_inherit_status) agent->_inherit_status.emplace();
        // Version 4 works out the stored values of agent 4 again at its present level, if the
        // player has it.
        if (ver == 4 && info && agent->_agent_id == AGENT_ID{4} && !agent->IsLock())
            agent->SetStatus(agent->_lv, false);
    }
}
void UserAgentUnlockData::DataCheck(const ArmsInventoryList& arms_inventory) {
    for (std::size_t i = 0; i < _agents.size(); ++i)
        _agents[i]->_equip.ForEachSlots([&](List<int>& slots) {
            for (int& slot : slots) {
                const Ptr<ArmsInventory> item = slot > 0 ? arms_inventory.GetItem(slot) : nullptr;
                // A slot keeps its item only if the item exists and names this very agent. If a
                // slot of agent 5 points to an item that says it is worn by 8, the slot is emptied
                // and the item stays with 8.
                if (!item || At(item->_equiped_agent) != i) slot = 0;
            }
        });
}

void UserAgentUnlockData::SetUnlock(AGENT_ID id) {
    GetParam(id)->SetUnlock();
    _unlock_new_badges[At(id)] = 1;
    // The newcomer is already unlocked and so counts itself: with five agents before, it gets 6.
    // That puts it behind the others, whether their order runs from 1 by joining or from 0 after a
    // move.
    GetParam(id)->_sort = owned().Count();
}
void UserAgentUnlockData::SetAbleUnlock(AGENT_ID id) {
    GetParam(id)->SetAbleUnlock();
    _able_unlock_new_badges[At(id)] = 1;
}
void UserAgentUnlockData::GrowInc(AGENT_ID id, int grow) {
    int& value = GetParam(id)->_grow;
    // Growth beyond the agent's highest is lost, not kept for later.
    value = std::min(value + grow, AgentDef::GetMaxGrow(id));
}

int UserAgentUnlockData::GetUnlockNewBadgeOnCnt() const {
    // Badges are 0 or 1, so their sum is the number of them.
    return std::accumulate(_unlock_new_badges.begin(), _unlock_new_badges.end(), 0);
}

// Starts at 1 to leave out nobody. The list is new, but its pointers lead to the stored agents,
// which SetAgentMySortMove uses to write the order back.
List<Ptr<AgentUnlockParam>> UserAgentUnlockData::owned() const {
    List<Ptr<AgentUnlockParam>> agents;
    for (std::size_t i = 1; i < _agents.size(); ++i)
        if (!_agents[i]->IsLock()) agents.push_back(_agents[i]);
    return agents;
}
int UserAgentUnlockData::GetUnlockNum() const { return owned().Count(); }
bool UserAgentUnlockData::HasAgentType(AGENT_TYPE type) const {
    return std::ranges::any_of(owned(), [&](const Ptr<AgentUnlockParam>& agent) {
        const agent_master_tblRow* info = AgentDef::FindAgent(agent->_agent_id);
        return info && info->_type == static_cast<int>(type);
    });
}
int UserAgentUnlockData::GetTotalAptitude() const {
    int sum = 0;
    // Goes through the whole list, so the aptitude of agents still locked would count too.
    for (const Ptr<AgentUnlockParam>& agent : _agents) sum += agent->_aptitude;
    return sum;
}
int UserAgentUnlockData::GetStepupCostTypeUnlockCnt() const {
    int count = 0;
    for (const Ptr<AgentUnlockParam>& agent : owned()) count += AgentDef::IsStepupCostTypeEmploy(agent->_agent_id);
    return count;
}

void UserAgentUnlockData::SetAgentMySortMove(AGENT_ID id, int inc) {
    List<Ptr<AgentUnlockParam>> agents = owned();
    // A stable sort leaves agents with the same _sort in the order of their numbers, so the
    // outcome is settled.
    std::ranges::stable_sort(agents, {}, [](const Ptr<AgentUnlockParam>& agent) { return agent->_sort; });
    const auto it = std::ranges::find(agents, GetParam(id));
    const std::ptrdiff_t target = it - agents.begin() + inc;
    // A move past either end does nothing at all; it isn't shortened to the nearest place.
    if (it == agents.end() || target < 0 || target >= agents.Count()) return;
    // The target counts in the list without the agent: from place 1 by +2 it ends at 3, and the
    // two it passed move up. In a list of four that is the very end, where inserting is still
    // allowed.
    agents.erase(it);
    agents.insert(agents.begin() + target, GetParam(id));
    // Numbering from 0 again clears gaps and doubles left by earlier joins.
    for (int i = 0; i < agents.Count(); ++i) agents[i]->_sort = i;
}

// ----------------------------------------------------------------------------------------------------------- for teams

AGENT_ID UserAgentUnlockData::GetRecommendAgent(AGENT_TYPE adv_type, const List<AGENT_CAMP>& camps, bool valid_sample,
                                                const List<AGENT_ID>& ignore_ids,
                                                const List<AGENT_ID>& require_ids) const {
    std::set<int> taken;  // nobody twice, not even in other clothes
    for (const AGENT_ID id : ignore_ids)
        if (const agent_master_tblRow* info = AgentDef::FindAgent(id)) taken.insert(info->_sameness);
    // An empty list, or NONE in first place, lifts the condition on camps.
    const bool anyCamp = camps.empty() || camps[0] == AGENT_CAMP::NONE;
    AGENT_ID best{};
    int most = -1;
    for (const Ptr<AgentUnlockParam>& each : _agents) {
        const AGENT_ID id = each->_agent_id;
        const agent_master_tblRow* info = AgentDef::FindAgent(id);
        // A sameness of 0 is no family, so an ignored agent without one doesn't bar the others
        // without one.
        if (!info || ignore_ids.Contains(id) || (info->_sameness > 0 && taken.contains(info->_sameness))) continue;
        if (!anyCamp && !AgentDef::CheckCamp(id, camps)) continue;
        Ptr<AgentUnlockParam> agent = each;
        if (agent->IsLock()) {
            // A locked agent takes part only as a sample, and only if it is available for that. It
            // is then measured by the sample's power, since its own stored values say nothing
            // about it.
            if (!valid_sample || !AgentDef::IsAvailablePickupAgent(id)) continue;
            agent = AgentDef::GetSampleStatus(id);
        }
        // The bonuses form bands above power: required agents first, then the wanted type, then
        // strength. A required agent of another type with 50,000 scores 10,050,000 and beats a
        // fitting one with 90,000, who has 1,090,000. This holds while power stays below a
        // million.
        const int score = agent->GetTotalPower() + (require_ids.Contains(id) ? 10'000'000 : 0) +
                          (info->_type == static_cast<int>(adv_type) ? 1'000'000 : 0);
        // With equal scores the lower number wins. Starting from -1 lets even an agent without
        // power be chosen; if nobody qualifies, the result is 0.
        if (score > most) most = score, best = id;
    }
    return best;
}

AGENT_CAMP UserAgentUnlockData::GetRecommendCamp(int num, const List<AGENT_CAMP>& fix_camp) const {
    AGENT_CAMP best{};
    int most = 0;
    for (const AGENT_CAMP camp : fix_camp) {
        std::vector<int> powers;
        for (const Ptr<AgentUnlockParam>& agent : owned())
            if (AgentDef::CheckCamp(agent->_agent_id, camp)) powers.push_back(agent->GetTotalPower());
        std::ranges::sort(powers, std::greater());
        // Takes the strongest num, or fewer if the camp has fewer. With num at 2, powers of 500,
        // 300 and 200 count as 800.
        powers.resize(std::min(powers.size(), static_cast<std::size_t>(std::max(num, 0))));
        const int sum = std::accumulate(powers.begin(), powers.end(), 0);
        // Camps that tie go by their order in fix_camp. If no camp has any power, the default
        // value comes back.
        if (sum > most) most = sum, best = camp;
    }
    return best;
}

// ----------------------------------------------------------------------------------------------------- the same person

void UserAgentUnlockData::GetSamenessSetStatus(AGENT_ID agent_id, AgentUnlockParam& unlock_param) const {
    const int sameness = AgentDef::GetSameness(agent_id);
    if (sameness < 1) return;
    for (const AGENT_ID id : AgentDef::GetSamenessAgents(sameness)) {
        // The first other member of the family who has joined lends its friendship, and the search
        // ends there.
        if (id == agent_id || GetParam(id)->IsLock()) continue;
        unlock_param._friendship = GetParam(id)->_friendship;
        unlock_param._friendship_lv = GetParam(id)->_friendship_lv;
        return;
    }
}
void UserAgentUnlockData::UpdateInheritStatus(AGENT_ID agent_id, bool is_self) {
    const int sameness = AgentDef::GetSameness(agent_id);
    if (sameness < 1) return;
    for (const AGENT_ID id : AgentDef::GetSamenessAgents(sameness)) {
        // With is_self the agent alone is worked out again; without it the rest of the family is,
        // which is what a change in this agent calls for. Whoever may inherit from nobody keeps
        // its status as it is.
        if ((id == agent_id) != is_self) continue;
        if (const int num = GetParam(id)->GetIneheritAgentNum(); num > 0)
            GetParam(id)->SetInheritStatus(GetAgentInheritStatus(id, num));
    }
}
AgentBaseParam UserAgentUnlockData::GetAgentInheritStatus(AGENT_ID agent_id, int inherit_num) const {
    List<AGENT_ID> others = AgentDef::GetSamenessAgents(AgentDef::GetSameness(agent_id));
    others.Remove(agent_id);
    // Strongest first by base status; with equal totals the higher number goes first, so the
    // choice is settled. Inherited values aren't part of the base status, so they don't feed back
    // into what others inherit.
    std::ranges::sort(others, std::greater(),
                      [&](AGENT_ID id) { return std::pair(GetParam(id)->_base_status.GetTotal(), id); });
    others.resize(std::min(others.size(), static_cast<std::size_t>(std::max(inherit_num, 0))));
    AgentBaseParam sum;
    for (const AGENT_ID id : others) {
        const AgentUnlockParam& agent = *GetParam(id);
        // Someone without a level adds nothing, yet still takes one of the places counted above.
        if (agent._lv <= 0) continue;
        sum._hp += agent._base_status._hp;
        sum._attack += agent._base_status._attack;
        sum._durability += agent._base_status._durability;
    }
    // The rate applies to the sum: 1000 and 800 HP at a rate of 0.1 give 180.
    return sum * Params::UICmn()->AgentInheritRate;
}

// Fills in a record as if another player had lent the agent, and lets SetOnlineAgentStatus build
// the rest. The sample therefore wears arms from its own stock.
Ptr<AgentUnlockParam> AgentDef::GetSampleStatus(AGENT_ID agent_id) {
    const UICmnParam& params = *Params::UICmn();
    const auto lent = Make<EntityOnlineAgentStatus>();
    lent->id = agent_id;
    lent->lv = params.AgentSampleLevel;
    lent->grow = params.AgentSampleGrow;
    const auto give = [&](int item_id, int& id, int& lv, int& grow) {
        const item_master_tblRow* item = ItemDef::GetItem(item_id);
        if (!item) return;
        id = item_id;
        // Growth has to be set before the level, because the highest level is worked out from it.
        // An unknown item leaves its slot at the values it had.
        grow = params.AgentSampleArmsGrow;
        lv = ArmsDef::GetMaxLevel(item->_rare, grow);
    };
    for (const int id : ArmsDef::GetArmsPersonalItems(agent_id, true, false)) {
        const item_master_tblRow* item = ItemDef::GetItem(id);
        // The first gun made for the agent goes into slot 0; other arms of its own are passed
        // over.
        if (!item || ArmsDef::GetArmsTypeNameKind(item->_type) != ARMS_KIND::GUN) continue;
        give(id, lent->gun0_id, lent->gun0_lv, lent->gun0_grow);
        break;
    }
    if (const personal_master_tblRow* own = ArmsDef::GetAgentMainAccPersonal(agent_id)) lent->acc0_id = own->_id;
    // The arms it would join with go into the second slot of their kind, which keeps the first gun
    // slot for the one above.
    give(GetEmployInitArms(agent_id, ARMS_KIND::GUN), lent->gun1_id, lent->gun1_lv, lent->gun1_grow);
    give(GetEmployInitArms(agent_id, ARMS_KIND::ARMOR), lent->armor1_id, lent->armor1_lv, lent->armor1_grow);
    give(GetEmployInitArms(agent_id, ARMS_KIND::TANK), lent->tank1_id, lent->tank1_lv, lent->tank1_grow);

    const auto agent = Make<AgentUnlockParam>();
    agent->SetOnlineAgentStatus(lent);
    agent->_is_sample = true;
    return agent;
}

const agent_master_tblRow& AgentUnlockParam::GetInfo() const { return AgentDef::GetAgent(_agent_id); }
int AgentUnlockParam::GetMaxLevel() const { return AgentDef::GetMaxLevel(_grow); }
int AgentUnlockParam::GetMaxGrow() const { return AgentDef::GetMaxGrow(_agent_id); }
int AgentUnlockParam::GetMaxApitude() const { return AgentDef::GetMaxAptitude(AgentDef::GetType(_agent_id)); }
bool AgentUnlockParam::IsAvailableAptitudeMax() const {
    // Tells whether a next step is open at the present friendship, so the answer can turn to false
    // again when friendship grows.
    return !AgentDef::GetAvailableNextAptitude(_aptitude, _friendship_lv);
}
int AgentUnlockParam::GetMatchAgentRank() const { return AgentDef::GetMatchAgentRank(_agent_id, _aptitude); }
int AgentUnlockParam::GetIneheritAgentNum() const { return AgentDef::GetIneheritAgentNum(_agent_id, _aptitude); }

AgentBaseParam AgentEquip::GetGunStatusParam() const { return statusOf(ARMS_KIND::GUN); }
AgentBaseParam AgentEquip::GetArmorStatusParam() const { return statusOf(ARMS_KIND::ARMOR); }
AgentBaseParam AgentEquip::GetTankStatusParam() const { return statusOf(ARMS_KIND::TANK); }
AgentBaseParam AgentEquip::GetAccStatusParam() const { return statusOf(ARMS_KIND::RING); }

// One zero for each agent number and for place 0. The vector is built with parentheses, so the
// number is a length and not a first element.
List<int> UserAgentUnlockData::Flags() { return List<int>(std::vector<int>(static_cast<std::size_t>(kAgents))); }

}  // namespace zel
