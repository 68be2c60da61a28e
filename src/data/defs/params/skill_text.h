// What players read of a skill.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class SKILL_ICON_ATLAS : int;
enum class SKILL_ID : int;
enum class SKILL_UPGRADE_KIND : int;

struct UISkillParam {
    RECORD(UISkillParam)
    std::string _name, _desc;
    List<std::string> _desc_stepup;
    std::string _not_possible;
    List<std::string> _not_possible_stepup;
    SKILL_ICON_ATLAS _iconAtlas{};
    std::string _iconSpriteName;
    int _require_turn = 0, _skillup_limit_cnt = 0;
    SKILL_UPGRADE_KIND _upgrade_kind{};
    int _upgrade_num = 0;

    // Of one that was looked up.
    SKILL_ID SkillId{};
    bool IsUpgrade = false;
};

// All of an agent.
struct AgentSkillParam {
    std::array<UISkillParam, 3> skills;
    UISkillParam ex_skill, tag_skill;
};

}  // namespace zel
