/*
 * Fills the named children of a row, so that windows about teams and their members show names,
 * faces and emblems alike. Each child must exist in the row and carry the expected widget, as
 * nothing is checked here.
 */
#include "screens/team/look.h"

#include <fmt/format.h>

#include "data/player/team_def.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "net/records/people.h"
#include "screens/arms/tile.h"
#include "ui/widgets/face.h"

namespace zel {

void Write(SceneObject& row, const char* label, const std::string& words) {
    row.FindBelow(label)->Get<Label>()->text = words;
}
void ShowFace(SceneObject& row, const char* sprite, int agent) {
    ShowFace(*row.FindBelow(sprite)->Get<Sprite>(), AGENT_ID{agent});
}

void ShowTeamRow(SceneObject& row, const EntityTeam& team) {
    // EmblemOf counts down from 8: rank 5 shows "emblem_3".
    row.FindBelow("Emblem")->Get<Sprite>()->Set(Atlas::Find("Team"), EmblemOf(team.team_rank));
    Write(row, "Name", team.team_name);
    Write(row, "Owner", team.owner_name);
    Write(row, "Level", fmt::format("Lv {}", team.lv));
    Write(row, "Members", fmt::format("{}/{}", team.member_count, team.member_max));
    // Any type but 0 picks the second label, so the index stays 0 or 1 whatever number arrives.
    Write(row, "Policy", TeamDef::POLICY_TYPE_LABEL[team.policy_type != 0]);
    Write(row, "Approval", TeamDef::APPROVAL_TYPE_LABEL[team.approval_type != 0]);
}

Ptr<EntityTeam> ExampleTeam() {
    auto team = Make<EntityTeam>();
    team->team_name = "灯の隊";
    team->owner_name = "ランタン";
    team->owner_code = "ABCDEFGHJ";
    team->message = "夜ふかしの人も、早起きの人も、ようこそ。";
    team->lv = 32;
    team->exp = 12'000'000;
    team->team_rank = 5;
    team->ranking = 2;
    team->personal_point = 12345;
    team->request_count = 1;
    team->chat_updated = 3;
    team->is_owner = true;
    team->member_count = 12;
    team->member_max = 20;
    return team;
}

}  // namespace zel
