// What the skills of arms, agents, teams and camps make of an agent, once, when a battle is set up.
#pragma once

#include "engine/base/checked.h"

namespace zel {

enum class AGENT_CAMP : int;

struct AgentEquip;
struct ArmsSkillParam;
struct PlayerParam;

// A skill on its own agent. `equip` is what it wears, where that plays into it.
void ApplyArmsSkill(PlayerParam& pl, const ArmsSkillParam& parm, const AgentEquip* equip = nullptr);
// Skills that came together: some strengthen others. Those applied are kept with the agent.
void ApplyArmsSkill(PlayerParam& pl, List<ArmsSkillParam> parms, const AgentEquip& equip);

// Skills that one of the party (`from`) shares with each, itself included: first a round of these …
void ApplyBeforeTeamArmsSkill(PlayerParam& pl, const ArmsSkillParam& parm, PlayerParam& from);
// … then a round of those.
void ApplyTeamArmsSkill(PlayerParam& pl, const ArmsSkillParam& parm, const PlayerParam& from);

// Camps. `count` is how many of the party belong to the camp.
void ApplyCampBuff(PlayerParam& pl, AGENT_CAMP camp, int level);
void ApplyArmsSkillCamp(PlayerParam& pl, const ArmsSkillParam& parm, const List<Ptr<PlayerParam>>& party, int count);
void ApplyArmsSkillCampAll(PlayerParam& pl, const ArmsSkillParam& parm, AGENT_CAMP camp, int count);
void ApplyCampCat(PlayerParam& pl, int camp_cat_id, int grow, int camp_level);

}  // namespace zel
