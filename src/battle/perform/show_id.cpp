/*
 * Maps names to show ids and back, over two enums that are counted together: skills, whose full
 * names carry the SKILL_ prefix, and steps, whose names stand bare.
 */
#include "battle/perform/show_id.h"

#include "data/defs/skill_id.h"

namespace zel {

static constexpr std::string_view kSkill = "SKILL_";

std::optional<ShowId> ShowId::Find(std::string_view name) {
    // A prefixed name that is no skill is still tried whole as a step; when both match, the skill
    // wins.
    const auto skill = name.starts_with(kSkill) ? EnumFrom<SKILL_ID>(name.substr(kSkill.size())) : std::nullopt;
    const auto step = EnumFrom<BTL_PFM_CLASS>(name);
    return skill ? std::optional<ShowId>(*skill) : step ? std::optional<ShowId>(*step) : std::nullopt;
}

const std::vector<ShowId>& ShowId::All() {
    static const std::vector<ShowId> all = [] {
        std::vector<ShowId> shows;
        for (int step = 0; step < kSteps; ++step) shows.push_back(BTL_PFM_CLASS{step});
        // Skill 0 is left out, so the list is one shorter than Count().
        for (int skill = 1; skill < static_cast<int>(SKILL_ID::MAX_NUM); ++skill) shows.push_back(SKILL_ID{skill});
        return shows;
    }();
    return all;
}
int ShowId::Count() { return kSteps + static_cast<int>(SKILL_ID::MAX_NUM); }

std::string_view ShowId::OwnName() const {
    const std::optional<SKILL_ID> skill = Skill();
    return skill ? NamesOf(*skill).Name(static_cast<int>(*skill)) : NamesOf(Step()).Name(m_Number);
}
std::string ShowId::Name() const { return std::string(Skill() ? kSkill : "").append(OwnName()); }

}  // namespace zel
