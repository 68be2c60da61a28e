// The passive skills that agents bring along, and the panels of the board that are made for some of them.
#pragma once

#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "engine/base/checked.h"

namespace zel {

enum class BTL_ICON_EFFECT : int;
enum class SKILL_ID : int;

struct AgentEquip;
struct ArmsSkillParam;

}  // namespace zel

namespace zel::AgentDef {

inline constexpr int PASSIVE_SKILL_GRADE_UP_LEVEL = 60;

inline SKILL_ID GetExSkill(AGENT_ID id) { return SKILL_ID{GetAgent(id)._ex_skill}; }
inline SKILL_ID GetTagSkill(AGENT_ID id) { return SKILL_ID{GetAgent(id)._tag_skill}; }
// The level from which on an agent has a first, second and third skill.
inline int GetSkillsFrameUnlockLevel(int num) { return num == 2 ? 35 : num == 3 ? 65 : 1; }

// Two of its own, in slots 1 and 2, which grow once.
int GetPassiveSkillEmploy(AGENT_ID id, int slot, int level);  // 0 for none
List<ArmsSkillParam> GetPassiveSkill(AGENT_ID id, int level);
int GetAgentPassiveSkillNext(AGENT_ID id, int slot, int level);  // the level at which it grows; 0: it won't

// One for wearing what was made for the agent: the more kinds of arms, the stronger.
bool HasSeriesSkill(AGENT_ID id);
List<ArmsSkillParam> GetSeriesSkillList(AGENT_ID id);
ArmsSkillParam GetSeriesSkill(AGENT_ID id, const AgentEquip& equip);  // what it has of it now

// What an accessory does for them: their own does more than it does for others.
List<ArmsSkillParam> GetAccessorySkills(AGENT_ID id, int item_id);

// Does the agent strike with such a panel as with a sword, or shoot it as its own?
bool IsSwordTypeAgent(BTL_ICON_EFFECT effect, AGENT_ID agent_id);
bool IsGunTypeMatchAgent(BTL_ICON_EFFECT effect, AGENT_ID agent_id);

}  // namespace zel::AgentDef
