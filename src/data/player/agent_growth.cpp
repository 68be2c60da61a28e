/*
 * Turns item numbers and rarities into what they give and cost, and table rows into shopping lists
 * of materials. The item questions are plain arithmetic on number ranges, so they rest on the
 * numbering of the items and of AGENT_TYPE and ARMS_KIND. The questions about steps fetch rows by
 * agent or by type from Params::UICmn(), which has to be loaded by then, and pass them through
 * MaterialsOf. For the shop, MaterialsUpTo adds up several evolution steps with the same reader.
 * Nothing is kept between calls.
 */
#include "data/player/agent_growth.h"

#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"

namespace zel::AgentDef {

namespace {

// Rarity counts from 1 and the array from 0: rarity 3 reads values[2], which is 9000 for
// experience. A rarity outside 1 to 4 gives 0.
int ByRarity(int rare, const std::array<int, 4>& values) {
    return rare >= 1 && rare <= 4 ? values[static_cast<std::size_t>(rare - 1)] : 0;
}
// Numbers of items go round the four types.
AGENT_TYPE TypeInRange(int item_id, int first, int last) {
    // The remainder is cast straight to the type: 1006 in the range from 1001 gives 5 % 4 = 1. The
    // first four values of AGENT_TYPE must therefore keep the order of the items.
    return item_id >= first && item_id <= last ? static_cast<AGENT_TYPE>((item_id - first) % 4) : AGENT_TYPE::MAX_NUM;
}

// Screws come in three runs of 16, one run for each kind of arms, so they end at 1155.
// kOwnKeepsake is the number by which a table row means the agent's own item.
constexpr int kFirstScrew = 1108, kScrews = 16, kOwnKeepsake = 2000;

const List<agent_evolution_tblRow>& EvolutionRows(AGENT_ID id) {
    const UICmnParam& params = *Params::UICmn();
    // The type is the index here, so the order must be that of AGENT_TYPE; at() throws for a type
    // beyond the four.
    const std::array tables{&params.AgentEvolutionTbl_Attack, &params.AgentEvolutionTbl_Defense,
                            &params.AgentEvolutionTbl_Technical, &params.AgentEvolutionTbl_Special};
    return (*tables.at(static_cast<std::size_t>(GetType(id))))->Find(fmt::format("ag_no{}", static_cast<int>(id)));
}
const List<agent_aptitude_tblRow>& AptitudeRows(AGENT_TYPE type) {
    return Params::UICmn()->AgentAptitudeTbl->Find(fmt::format("type_{}", static_cast<int>(type)));
}

template <class Row>
List<ItemIdCount> MaterialsOf(const Row& row, AGENT_ID id) {
    List<ItemIdCount> materials;
    for (const auto& [item, count] : {std::pair(row._material_01, row._number_01),
                                      {row._material_02, row._number_02},
                                      {row._material_03, row._number_03},
                                      {row._material_04, row._number_04},
                                      {row._material_05, row._number_05}}) {
        // A row has five pairs of columns, and those it doesn't need hold no item or no count.
        if (item <= 0 || count <= 0) continue;
        // For agent 12 an entry of 2000 becomes item 2012. That lets agents share a row, as they
        // do in the aptitude tables, which are kept by type.
        materials.push_back(ItemIdCount(item == kOwnKeepsake ? kOwnKeepsake + static_cast<int>(id) : item));
        materials.back().count = count;
    }
    return materials;
}

List<QuestIncentiveData> MaterialsUpTo(AGENT_ID id, int last_step, int feasts) {
    List<QuestIncentiveData> all;
    const auto add = [&](int item, int count) {
        // The same item may be needed at several steps; its counts are added up so that it takes
        // one entry in the pack.
        const auto known = std::ranges::find(all, item, &QuestIncentiveData::m_Data);
        if (known != all.end())
            known->m_Count += count;
        else
            all.push_back({INCENTIVE_KIND::ITEM, item, count, "", 0, 0});
    };
    // 1013 lies in the experience range at a multiple of four from its start, so adding the type
    // gives the item that matches the agent: type 2 takes 1015, and (1015 - 1001) % 4 is 2 again.
    add(1013 + static_cast<int>(GetType(id)), feasts);
    for (const agent_evolution_tblRow& row : EvolutionRows(id))
        if (row._no > 0 && row._no <= last_step)
            for (const ItemIdCount& material : MaterialsOf(row, id)) add(material.item_id, material.count);
    return all;
}

}  // namespace

int GetExpItemNum(int rare) { return ByRarity(rare, {500, 3000, 9000, 20000}); }
int GetCostItemNum(int rare) { return ByRarity(rare, {200, 600, 1800, 3600}); }
int GetScrewCostItemNum(int rare) { return ByRarity(rare, {5000, 10000, 15000, 30000}); }
int GetScrewItemParam(int rare) {
    const UICmnParam& params = *Params::UICmn();
    return ByRarity(
        rare, {params.AgentScrewUpNum_1, params.AgentScrewUpNum_2, params.AgentScrewUpNum_3, params.AgentScrewUpNum_4});
}

AGENT_TYPE GetExpItemMatchAgentType(int item_id) { return TypeInRange(item_id, 1001, 1016); }
AGENT_TYPE GetScrewItemMatchAgentType(int item_id) {
    return TypeInRange(item_id, kFirstScrew, kFirstScrew + 3 * kScrews - 1);
}
ARMS_KIND GetScrewItemArmsKind(int item_id) {
    // The type check doubles as the range check. Item 1130 is 22 past the first screw, and 22 / 16
    // makes it kind 1, while 22 % 4 makes it type 2.
    return GetScrewItemMatchAgentType(item_id) == AGENT_TYPE::MAX_NUM
               ? ARMS_KIND::MAX_NUM
               : static_cast<ARMS_KIND>((item_id - kFirstScrew) / kScrews);
}

List<ItemIdCount> GetEvolutionMaterial(AGENT_ID id, int grow) {
    const List<agent_evolution_tblRow>& rows = EvolutionRows(id);
    // The present grow is the index of the next step's row, counted from 0. MaterialsUpTo goes by
    // the column _no instead.
    return grow >= 0 && grow < rows.Count() ? MaterialsOf(rows[grow], id) : List<ItemIdCount>();
}
List<ItemIdCount> GetAptitudeMaterial(AGENT_ID id, int level) {
    const agent_aptitude_tblRow* row = GetAptitude(GetType(id), level);
    return row ? MaterialsOf(*row, id) : List<ItemIdCount>();
}
const agent_aptitude_tblRow* GetAptitude(AGENT_TYPE type, int level) {
    const List<agent_aptitude_tblRow>& rows = AptitudeRows(type);
    const auto row = std::ranges::find(rows, level, &agent_aptitude_tblRow::Lv);
    return row == rows.end() ? nullptr : &*row;
}
// Reads the rows of the attack type alone and lets them speak for the other types. Locked rows are
// passed over; 0 means that none is open.
int GetAvailableAptitudeMax() {
    int most = 0;
    for (const agent_aptitude_tblRow& row : AptitudeRows(AGENT_TYPE::ATTACK))
        if (!row._lock) most = std::max(most, row.Lv);
    return most;
}

// The evolution steps 1 to 3 with 100 experience items; for the highest level it is steps 1 to 5
// with 166.
List<QuestIncentiveData> GetLevel70Materials(AGENT_ID id) { return MaterialsUpTo(id, 3, 100); }
List<QuestIncentiveData> GetLevelMaxMaterials(AGENT_ID id) { return MaterialsUpTo(id, 5, 166); }

}  // namespace zel::AgentDef
