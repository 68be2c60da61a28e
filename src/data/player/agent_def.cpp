/*
 * Looks up agents in the master, level, friendship and aptitude tables and derives levels, status
 * and skills from them, storing nothing itself. An unknown id gives null, false or nothing where a
 * function goes through FindAgent, but ends in ThrowMissing where it goes through GetAgent. An
 * agent's full status is its growth row for the level plus the bonuses of its aptitude levels.
 * Those levels also carry skills, whose values set frames, ranks and limits, while friendship
 * skills decide how far aptitude may rise.
 */
#include "data/player/agent_def.h"

#include "data/defs/enemy_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/level_table.h"
#include "net/records/campaigns.h"

namespace zel::AgentDef {

namespace {

// Tables with one for each type of agent, and a sheet for each agent.
template <class Table>
const List<typename Table::Param>& RowsOf(AGENT_ID id, const std::array<Ptr<const Table>, 4>& tables) {
    // The agent's type number is the index, so callers must pass the tables in the order attack,
    // defense, technical, special. A type outside 0 to 3 makes at() throw. Agent 7 reads the sheet
    // "ag_no7".
    return tables.at(static_cast<std::size_t>(GetAgent(id)._type))
        ->Find("ag_no" + std::to_string(static_cast<int>(id)));
}
// Agents share these curves: exp_grow picks the sheet, so 2 reads "agent_exp_tbl_2".
const List<agent_exp_tblRow>& ExpRows(int exp_grow) {
    return Params::UICmn()->AgentExpTbl->Find("agent_exp_tbl_" + std::to_string(exp_grow));
}
const List<agent_friendship_tblRow>& FriendshipRows() {
    return Params::UICmn()->AgentFriendshipTbl->Find("Agent_friendship");
}

const List<agent_aptitude_tblRow>& AptitudeRows(AGENT_TYPE type) {
    return Params::UICmn()->AgentAptitudeTbl->Find("type_" + std::to_string(static_cast<int>(type)));
}
// Visits the aptitude rows that count for an agent. At aptitude 3, `single` visits row 3 alone,
// otherwise rows 1, 2 and 3. Below 1 it returns before the agent is looked up, so even an unknown
// id does no harm there.
template <class Use>
void ForEachAptitude(AGENT_ID id, int aptitude, bool single, const Use& use) {
    if (aptitude < 1) return;
    for (const agent_aptitude_tblRow& row : AptitudeRows(GetType(id)))
        if (row.Lv > 0 && (single ? row.Lv == aptitude : row.Lv <= aptitude)) use(row);
}

// Two ways to combine skills of one kind: added up, or the strongest alone. Both stay 0 when the
// agent has no such skill.
struct Values {
    int sum = 0, most = 0;
};
Values ValuesOf(AGENT_ID id, int aptitude, ARMS_SKILL_KIND kind) {
    Values values;
    for (const ArmsSkillParam& skill : GetApitudeSkill(id, aptitude, false)) {
        if (skill._kind != kind) continue;
        // Each value loses its fraction before it is added, so 1.5 and 1.5 make 2, not 3.
        values.sum += static_cast<int>(skill._value);
        values.most = std::max(values.most, static_cast<int>(skill._value));
    }
    return values;
}

}  // namespace

const agent_master_tblRow* FindAgent(AGENT_ID id) { return Sys::DataStore()->m_AgentMaster.Find(static_cast<int>(id)); }
const agent_master_tblRow& GetAgent(AGENT_ID id) {
    const agent_master_tblRow* agent = FindAgent(id);
    // The dereference below relies on this call not returning.
    if (!agent) ThrowMissing("agent");
    return *agent;
}
std::string GetName(AGENT_ID id) { return GetAgent(id)._name; }
AGENT_TYPE GetType(AGENT_ID id) { return static_cast<AGENT_TYPE>(GetAgent(id)._type); }
int GetSameness(AGENT_ID id) { return GetAgent(id)._sameness; }

// Ids are tried one by one, and gaps in the table are skipped. The result is in ascending order
// and includes the agent that the number was taken from.
List<AGENT_ID> GetSamenessAgents(int sameness) {
    List<AGENT_ID> agents;
    for (int id = 1; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id)
        if (const agent_master_tblRow* agent = FindAgent(AGENT_ID{id}); agent && agent->_sameness == sameness)
            agents.push_back(AGENT_ID{id});
    return agents;
}

// An agent can belong to two camps, and either one matches. NONE is refused first, so that an
// agent with an unfilled camp column doesn't count as a member of it.
bool CheckCamp(AGENT_ID agent_id, AGENT_CAMP camp) {
    const agent_master_tblRow* agent = FindAgent(agent_id);
    return agent && camp != AGENT_CAMP::NONE &&
           (agent->_camp1 == static_cast<int>(camp) || agent->_camp2 == static_cast<int>(camp));
}
bool CheckCamp(AGENT_ID agent_id, const List<AGENT_CAMP>& camps) {
    return std::ranges::any_of(camps, [&](AGENT_CAMP camp) { return CheckCamp(agent_id, camp); });
}

List<AGENT_ID> GetAdvAttributeList(BIG_BOSS_TYPE big_boss_type) {
    List<AGENT_ID> agents;
    // Types outside HUMAN to GOD give an empty list. Without this, agents marked ALL would be
    // returned even for a type that isn't a real one.
    if (big_boss_type < BIG_BOSS_TYPE::HUMAN || big_boss_type > BIG_BOSS_TYPE::GOD) return agents;
    for (int id = 1; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id) {
        const agent_master_tblRow* agent = FindAgent(AGENT_ID{id});
        if (agent && (agent->_adv_attribute == static_cast<int>(BIG_BOSS_TYPE::ALL) ||
                      EnemyDef::GetBigBossTypeList(agent->_adv_attribute).Contains(big_boss_type)))
            agents.push_back(AGENT_ID{id});
    }
    return agents;
}

// The agent's _pickup number must equal that of a pickup campaign whose dates are valid now. A
// number of 0 or less means never featured, so it can't match a campaign numbered 0.
bool IsAvailablePickupAgent(AGENT_ID agent_id) {
    const agent_master_tblRow* agent = FindAgent(agent_id);
    if (!agent || agent->_pickup <= 0) return false;
    for (const auto& [code, campaign] : Sys::DataStore()->m_Campaign)
        if (campaign->IsPickupGacha() && campaign->num == agent->_pickup && campaign->IsValidDate()) return true;
    return false;
}
bool IsStepupCostTypeEmploy(AGENT_ID id) {
    const agent_master_tblRow* agent = FindAgent(id);
    return agent && agent->_is_stepup_cost > 0;
}
// The meaning of _value depends on _kind: a stage, a score or a mission. Only the fields of that
// kind are filled, so callers must check _terms_ptn before they read one. Other kinds leave them
// all at their defaults.
SO_AgentInitialParam GetUnlockCondition(AGENT_ID id) {
    const agent_master_tblRow& agent = GetAgent(id);
    SO_AgentInitialParam condition;
    condition._terms_ptn = static_cast<AGENT_UNLOCK_TERMS_PTN>(agent._kind);
    switch (condition._terms_ptn) {
        case AGENT_UNLOCK_TERMS_PTN::QUEST_STAGE:
            condition._terms_stage_id = agent._value;
            condition._terms_stage_id_2 = agent._value_2;
            break;
        case AGENT_UNLOCK_TERMS_PTN::SCORE:
            condition._terms_score = agent._value;
            break;
        case AGENT_UNLOCK_TERMS_PTN::MISSION:
            condition._terms_mission = agent._value;
            break;
        default:
            break;
    }
    return condition;
}
int GetEmployInitArms(AGENT_ID id, ARMS_KIND kind) {
    const agent_master_tblRow& agent = GetAgent(id);
    if (kind == ARMS_KIND::GUN) return agent._init_gun;
    if (kind == ARMS_KIND::ARMOR) return agent._init_armor;
    return kind == ARMS_KIND::TANK ? agent._init_tank : 0;
}

// -------------------------------------------------------------------------------------------------------------- levels

int GetMaxLevel(int grow) {
    // Indexed by evolution: 30 before the first, 90 after the fifth. Any other number falls back
    // to 20.
    constexpr int kLevels[] = {30, 45, 60, 70, 80, 90};
    return grow >= 0 && grow < 6 ? kLevels[grow] : 20;
}
// The highest evolution number on the agent's own sheet, or 0 when the sheet has no rows.
int GetMaxGrow(AGENT_ID id) {
    const UICmnParam& params = *Params::UICmn();
    int most = 0;
    for (const auto& row :
         RowsOf<agent_evolution_tbl>(id, {params.AgentEvolutionTbl_Attack, params.AgentEvolutionTbl_Defense,
                                          params.AgentEvolutionTbl_Technical, params.AgentEvolutionTbl_Special}))
        most = std::max(most, row._no);
    return most;
}
int GetNextLevelExp(int exp_grow, int lv) { return lv < 0 ? 0 : AtLevel(ExpRows(exp_grow), lv)._accu; }
// The evolution caps the level, however much experience there is: a sum that is enough for level
// 50 still gives 45 at grow 1.
int GetLevelFromExp(int exp_grow, int grow, int exp) {
    return std::min(LevelOfExp(ExpRows(exp_grow), &agent_exp_tblRow::_accu, exp), GetMaxLevel(grow));
}
int GetLevelUpCalc(int exp_grow, int lv, int exp, int grow) {
    return LevelsWon(lv, GetMaxLevel(grow), exp, [&](int level) { return GetNextLevelExp(exp_grow, level); });
}
// Level 34 has one frame, 35 to 64 have two, and 65 and above have three.
int GetSkillsFrameNum(int lv) { return lv >= 65 ? 3 : lv >= 35 ? 2 : 1; }

AgentBaseParam GetOwnLevelStatus(AGENT_ID id, int lv, int aptitude) {
    const UICmnParam& params = *Params::UICmn();
    const agent_growth_tblRow& row =
        AtLevel(RowsOf<agent_growth_tbl>(id, {params.AgentGrowthTbl_Attack, params.AgentGrowthTbl_Defense,
                                              params.AgentGrowthTbl_Technical, params.AgentGrowthTbl_Special}),
                lv);
    AgentBaseParam status;
    status._hp = row._hp;
    status._durability = row._durability;
    status._attack = row._attack;
    status._dmg_bonus = row._dmg_bonus;
    status._critical = row._critical;
    status._evasion = row._evasion;
    status._en_bonus = row._en_bonus;
    status._rp_bonus = row._rp_bonus;
    status._arms_frame = 3;
    // Accessory frames come from aptitude skills here, not from the bonus added at the end, since
    // GetApitudeStatus fills only the eight values that grow with level.
    status._accessory_frame = GetAccFrameNum(id, aptitude);
    status._skill_frame = GetSkillsFrameNum(lv);
    // These three rates and the arms frames are the same for every agent and level, so no table
    // holds them.
    status._critical_damage = 1.2f;
    status._damage_cut = 0.3f;
    status._food_supply = 0.03f;
    // Cumulative, not `single`: the bonuses of all aptitude levels reached are added to the growth
    // row.
    return status + GetApitudeStatus(id, aptitude, false);
}

// ---------------------------------------------------------------------------------------------------------- friendship

int GetMaxFriendshipLevel(bool is_all) {
    // A level counts as offered only when its row has both a sum of experience and a skill.
    // `is_all` also counts rows that are still incomplete.
    int most = 0;
    for (const agent_friendship_tblRow& row : FriendshipRows())
        if (is_all || (row._acc > 0 && row._skill > 0)) most = std::max(most, row.Lv);
    return most;
}
int GetNextFriendshipLevelExp(int lv) { return lv < 0 ? 0 : AtLevel(FriendshipRows(), lv)._acc; }
// Keeps the highest level whose sum is reached, so the order of rows doesn't matter. The cap then
// holds it within the levels offered now.
int GetFriendshipLevelFromExp(int exp) {
    int level = 0;
    for (const agent_friendship_tblRow& row : FriendshipRows())
        if (row._acc <= exp) level = std::max(level, row.Lv);
    return std::min(level, GetMaxFriendshipLevel(false));
}
List<ArmsSkillParam> GetFriendshipSkillList(int friendship_lv) {
    List<ArmsSkillParam> skills;
    for (const agent_friendship_tblRow& row : FriendshipRows())
        if (row.Lv > 0 && row.Lv <= friendship_lv && row._skill > 0)
            skills.push_back(ArmsDef::GetArmsPassiveSkill(row._skill));
    return skills;
}
// True when a friendship skill already earned allows more than the present aptitude. With skills
// of value 2 and 3, aptitude 2 can rise, but 3 can't.
bool GetAvailableNextAptitude(int aptitude, int friendship_lv) {
    return std::ranges::any_of(GetFriendshipSkillList(friendship_lv), [&](const ArmsSkillParam& skill) {
        return skill._kind == ARMS_SKILL_KIND::APPTITUDE && skill._value > static_cast<float>(aptitude);
    });
}

// ------------------------------------------------------------------------------------------------------------ aptitude

int GetMaxAptitude(AGENT_TYPE type) {
    int most = 0;
    for (const agent_aptitude_tblRow& row : AptitudeRows(type)) most = std::max(most, row.Lv);
    return most;
}
AgentBaseParam GetApitudeStatus(AGENT_ID id, int aptitude, bool single) {
    AgentBaseParam status;
    ForEachAptitude(id, aptitude, single, [&](const agent_aptitude_tblRow& row) {
        status._hp += row._hp;
        status._durability += row._durability;
        status._attack += row._attack;
        status._dmg_bonus += row._dmg_bonus;
        status._critical += row._critical;
        status._evasion += row._evasion;
        status._en_bonus += row._en_bonus;
        status._rp_bonus += row._rp_bonus;
    });
    return status;
}
// Skills follow table order, then columns 1 to 3, and columns of 0 or less are skipped. Repeated
// skills stay in the list, because the sums below count each of them.
List<ArmsSkillParam> GetApitudeSkill(AGENT_ID id, int aptitude, bool single) {
    List<ArmsSkillParam> skills;
    ForEachAptitude(id, aptitude, single, [&](const agent_aptitude_tblRow& row) {
        for (const int skill : {row._skill_1, row._skill_2, row._skill_3})
            if (skill > 0) skills.push_back(ArmsDef::GetArmsPassiveSkill(skill));
    });
    return skills;
}
// One frame is there from the start and skills add to it: two skills of value 1 give three frames.
int GetAccFrameNum(AGENT_ID id, int aptitude) { return 1 + ValuesOf(id, aptitude, ARMS_SKILL_KIND::ADD_ACC_FRAME).sum; }
// Ranks don't add up: skills of value 2 and 3 give rank 3. The same holds for the number of agents
// to inherit from.
int GetMatchAgentRank(AGENT_ID id, int aptitude) {
    return ValuesOf(id, aptitude, ARMS_SKILL_KIND::PERSONAL_ARMS_RANK).most;
}
int GetIneheritAgentNum(AGENT_ID id, int aptitude) {
    return ValuesOf(id, aptitude, ARMS_SKILL_KIND::AGENT_INHERIT).most;
}
// Here the skills do add up: values 5 and 5 raise the limit by 10.
int GetMaxScrewAddNum(AGENT_ID id, int aptitude) { return ValuesOf(id, aptitude, ARMS_SKILL_KIND::SCREW_ADD_MAX).sum; }

}  // namespace zel::AgentDef
