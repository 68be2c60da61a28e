/*
 * Reads team levels, their passive skills and the recruiting text from the level table, whose row
 * index is the level.
 */
#include "data/player/team_def.h"

#include <fmt/format.h>

#include <cmath>

#include "app/frame/app.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "net/records/people.h"

namespace zel::TeamDef {

static const List<team_lv_tblRow>& Levels() { return Params::UICmn()->TeamLvTbl->param; }

// The 0 for a level outside the table is also what stops the search in GetValidMaxLevel.
int GetNextLevelExp(int lv) { return lv >= 0 && lv < Levels().Count() ? Levels()[lv]._accu : 0; }
int GetValidMaxLevel() {
    // If level 31 is the first above 1 with a sum of 0, the result is 30.
    int level = 1;
    while (GetNextLevelExp(level + 1) != 0) ++level;
    return level;
}
// Row 0 counts too, so 31 rows make level 30.
int GetMaxLevel() { return std::max(Levels().Count() - 1, 1); }

List<ArmsSkillParam> GetLevelPassiveSkill(int lv) {
    List<ArmsSkillParam> skills;
    if (lv < 0 || lv >= Levels().Count()) return skills;
    const team_lv_tblRow& row = Levels()[lv];
    for (const int skill : {row._skill_1, row._skill_2})
        if (skill > 0) skills.push_back(ArmsDef::GetArmsPassiveSkill(skill));
    return skills;
}
List<ArmsSkillParam> GetLevelPassiveSkillList(int lv) {
    List<ArmsSkillParam> skills;
    // A level past the table takes all rows; a negative one takes none.
    for (int each = 0; each <= std::min(lv, Levels().Count() - 1); ++each) {
        const List<ArmsSkillParam> more = GetLevelPassiveSkill(each);
        skills.insert(skills.end(), more.begin(), more.end());
    }
    return skills;
}

std::string GetRequestText(const EntityTeam& team) {
    const double seconds = team.recruit_time.SecondsSince(Sys::App()->GetExternalDateTime());
    if (team.recruit <= 0 || seconds <= 0) return "不可";
    // Days and hours are rounded down, minutes up: 90000 seconds show 1 day, 61 seconds show 2
    // minutes.
    if (seconds >= 86400) return fmt::format("可能(あと{}日)", static_cast<int>(seconds / 86400));
    if (seconds >= 3600) return fmt::format("可能(あと{}時間)", static_cast<int>(seconds / 3600));
    return fmt::format("可能(あと{}分)", static_cast<int>(std::ceil(seconds / 60)));
}

}  // namespace zel::TeamDef
