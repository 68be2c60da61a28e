// Who the agents are and what they can become, by their master tables.
#pragma once

#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_TYPE : int;
enum class ARMS_KIND : int;
enum class BIG_BOSS_TYPE : int;
NUMBER_ID(AGENT_ID);

struct AgentBaseParam;
struct AgentUnlockParam;
struct ArmsSkillParam;
struct SO_AgentInitialParam;
struct agent_master_tblRow;

}  // namespace zel

namespace zel::AgentDef {

inline constexpr float HIT_GREAT_SUCCESS_RATE = 20, EXP_GREAT_SUCCESS_RATE = 1.5f, AGENT_EXP_TYPE_MATCH_RATE = 1.5f;

const agent_master_tblRow* FindAgent(AGENT_ID id);  // null when there is none
const agent_master_tblRow& GetAgent(AGENT_ID id);
std::string GetName(AGENT_ID id);
AGENT_TYPE GetType(AGENT_ID id);

// The same person in other clothes.
int GetSameness(AGENT_ID id);
List<AGENT_ID> GetSamenessAgents(int sameness);

bool CheckCamp(AGENT_ID agent_id, AGENT_CAMP camp);
bool CheckCamp(AGENT_ID agent_id, const List<AGENT_CAMP>& camps);

// Who has the better of big bosses of that type.
List<AGENT_ID> GetAdvAttributeList(BIG_BOSS_TYPE big_boss_type);

bool IsAvailablePickupAgent(AGENT_ID agent_id);  // a gacha features them now
bool IsStepupCostTypeEmploy(AGENT_ID id);
SO_AgentInitialParam GetUnlockCondition(AGENT_ID id);
int GetEmployInitArms(AGENT_ID id, ARMS_KIND kind);  // 0 for accessories

// Levels. Experience is the sum since the first one; each evolution raises the highest level.
int GetMaxLevel(int grow);
int GetMaxGrow(AGENT_ID id);
int GetNextLevelExp(int exp_grow, int lv);
int GetLevelFromExp(int exp_grow, int grow, int exp);
int GetLevelUpCalc(int exp_grow, int lv, int exp, int grow);  // levels won with that sum
int GetSkillsFrameNum(int lv);
inline bool IsUpgradeSkill(int lv) { return lv == 90; }
AgentBaseParam GetOwnLevelStatus(AGENT_ID id, int lv, int aptitude);

// Friendship: its levels open aptitudes. All agents share the table; only what is offered now counts, unless `is_all`.
int GetMaxFriendshipLevel(bool is_all);
int GetNextFriendshipLevelExp(int lv);
int GetFriendshipLevelFromExp(int exp);
List<ArmsSkillParam> GetFriendshipSkillList(int friendship_lv);
bool GetAvailableNextAptitude(int aptitude, int friendship_lv);

// Aptitude: of one level alone (`single`) or of all up to it.
int GetMaxAptitude(AGENT_TYPE type);
AgentBaseParam GetApitudeStatus(AGENT_ID id, int aptitude, bool single);
List<ArmsSkillParam> GetApitudeSkill(AGENT_ID id, int aptitude, bool single);
int GetAccFrameNum(AGENT_ID id, int aptitude);
int GetMatchAgentRank(AGENT_ID id, int aptitude);    // of the arms that it wears
int GetIneheritAgentNum(AGENT_ID id, int aptitude);  // how many of the same person it learns from
int GetMaxScrewAddNum(AGENT_ID id, int aptitude);

Ptr<AgentUnlockParam> GetSampleStatus(AGENT_ID agent_id);  // as a gacha lends it

}  // namespace zel::AgentDef
