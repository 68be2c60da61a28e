// How an agent enters a battle: its own strength, what it wears, and then all skills that are with it.
//
//   Init(pl, Params::Battle()->PlInitialParam);  SetAgentParam(pl, agent, false);
//   … the skills that the party shares (arms_skills.h) …  ApplyFixParam(pl);
#pragma once

#include "engine/base/checked.h"

namespace zel {

struct AgentEquip;
struct AgentUnlockParam;
struct EntityOnlineAgentStatus;
struct PlayerParam;
struct SO_PlayerInitialParam;

void Init(PlayerParam& pl, const SO_PlayerInitialParam& init_param);
// An agent of the player; `is_rescue`: in somebody else's battle.
void SetAgentParam(PlayerParam& pl, const AgentUnlockParam& agent_param, bool is_rescue);
void SetAgentParam(PlayerParam& pl, const Ptr<EntityOnlineAgentStatus>& helper);
void ApplyEquipArms(PlayerParam& pl, const AgentEquip& equip_data);
// Once, after the last skill: what they have added up becomes the agent's strength.
void ApplyFixParam(PlayerParam& pl);

void InitPassiveSkill(PlayerParam& pl);
// Ends bad statuses and the states of skills. Some agents keep the latter when a boss ends them; false then.
void ResetCondition(PlayerParam& pl);
bool SkillResetCondition(PlayerParam& pl, bool is_boss_exec);

}  // namespace zel
