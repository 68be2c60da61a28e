// Levels of players' teams, and what they bring to the agents of all members.
#pragma once

#include "engine/base/checked.h"

namespace zel {

struct ArmsSkillParam;
struct EntityTeam;

}  // namespace zel

namespace zel::TeamDef {

inline constexpr const char *POLICY_TYPE_LABEL[] = {"まったり", "がっつり"}, *APPROVAL_TYPE_LABEL[] = {"手動", "自動"};

int GetNextLevelExp(int lv);  // the sum at which that level begins
int GetValidMaxLevel();       // that can be reached now
int GetMaxLevel();
List<ArmsSkillParam> GetLevelPassiveSkill(int lv);      // of that level alone
List<ArmsSkillParam> GetLevelPassiveSkillList(int lv);  // of all levels up to it
std::string GetRequestText(const EntityTeam& team);     // may others join, and for how long?

}  // namespace zel::TeamDef
