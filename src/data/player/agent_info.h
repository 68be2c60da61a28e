// Who the agents are, to look at; which camps they belong to, and what makes them join.
#pragma once

#include "data/defs/enums/agent.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "engine/base/checked.h"
#include "engine/base/math.h"

namespace zel {

NUMBER_ID(AGENT_ID);
NUMBER_ID(EFFECT_NO);

struct ArmsSkillParam;
struct UserAgentUnlockData;

}  // namespace zel

namespace zel::AgentDef {

inline constexpr int MAX_LEVEL_AGENT = 100;

inline const std::string& GetNameAlpha(AGENT_ID id) { return GetAgent(id)._name_alpha; }
inline const std::string& GetSeriesName(AGENT_ID id) { return GetAgent(id)._match_series; }
inline EFFECT_NO GetGunEffectNo(AGENT_ID id) { return EFFECT_NO{GetAgent(id)._gun_effect}; }
inline EFFECT_NO GetSubEffectNo(AGENT_ID id) { return EFFECT_NO{GetAgent(id)._sub_effect}; }
inline bool HasAgentPv(AGENT_ID id) { return GetAgent(id)._pv; }
inline bool HasAgentAgreementMv(AGENT_ID id) { return GetAgent(id)._agreement_mv; }
inline bool IsNotDuplicate(AGENT_ID id) { return GetAgent(id)._not_duplicate; }  // once in a party
inline bool IsEmpSecret(AGENT_ID id) { return GetAgent(id)._secret; }            // no list shows it before it joins

Color GetAgentTypeColor(AGENT_TYPE type);

// ---- Camps and likenesses -------------------------------------------------------------------------------------------

std::string GetCampName(AGENT_CAMP camp);
std::string GetCampName(const List<AGENT_CAMP>& camps);  // "オウカ / ブルーハット"
AGENT_CAMP GetPrimaryCamp(AGENT_ID agent_id);
List<AGENT_CAMP> GetCamp(AGENT_ID agent_id);

// By camp: how many of a party belong to it, and what level of support that gives; -1 is none.
using ByCamp = std::array<int, static_cast<std::size_t>(AGENT_CAMP::MAX_NUM)>;
ByCamp GetCampCounts(const List<AGENT_ID>& agent_ids);
ByCamp GetCampLevels(const List<AGENT_ID>& agent_ids);
List<ArmsSkillParam> GetCampBuffSkills(AGENT_CAMP camp, int level);

bool CheckSameness(AGENT_ID id_1, AGENT_ID id_2);
bool CheckUdura(AGENT_ID agent_id);  // one of a family that some skills favour

// ---- Joining --------------------------------------------------------------------------------------------------------

std::string GetUnlockTerms(AGENT_ID id);
inline int GetCostEmploy(AGENT_ID id) { return GetAgent(id)._gold; }
inline int GetGemCostEmploy(AGENT_ID id) { return GetAgent(id)._gem; }
inline bool IsEmployFree(AGENT_ID id) { return GetCostEmploy(id) == 0 && GetGemCostEmploy(id) == 0; }
bool CheckEmpPremise(AGENT_ID id, const UserAgentUnlockData& unlock_data);  // those who must be there already

}  // namespace zel::AgentDef
