// What the windows of teams have in common.
#pragma once

#include <string>

#include "engine/object/scene_object.h"

namespace zel {

struct EntityTeam;

inline std::string EmblemOf(int team_rank) { return "emblem_" + std::to_string(8 - team_rank); }  // of "Team"

// Words of other people are shown as they wrote them.
void Write(SceneObject& row, const char* label, const std::string& words);
constexpr int kFirstAgent = 1;                                   // stands for whoever lends nobody yet
void ShowFace(SceneObject& row, const char* sprite, int agent);  // 0: nobody is there

// The emblem, and who they are: the children "Emblem", "Name", "Owner", "Level", "Members", "Policy", "Approval".
void ShowTeamRow(SceneObject& row, const EntityTeam& team);

Ptr<EntityTeam> ExampleTeam();  // for previews

}  // namespace zel
