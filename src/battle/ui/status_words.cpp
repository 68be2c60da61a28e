#include "battle/ui/status_words.h"

#include "data/defs/params/interface.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"

namespace zel {

StatusWords WordsOf(BTL_PL_STATUS_ICON state) {
    const List<UIPlayerConditionParam>& states = Params::UICmn()->PlayerConditionParamTb;
    const auto at = static_cast<std::size_t>(state);
    const UIPlayerConditionParam& row = at < states.size() ? states[at] : states.back();
    if (row._name != kNameless) return {row._name, row._desc};
    // A state is called as its skill, and what a skill has grown to as the skill with its level.
    std::string name(EnumText(state));
    for (const std::string_view ending : {"_LEVEL", "_LV"})
        if (name.ends_with(ending)) name.resize(name.size() - ending.size());
    if (const std::optional<int> known = NamesOf(SKILL_ID{}).Value(name)) {
        const SKILL_ID skill{*known};
        if (SkillDef::GetSkillName(skill) != kNameless)
            return {SkillDef::GetSkillName(skill), SkillDef::GetDescription(skill, 0)};
    }
    return {row._name, row._desc};
}

}  // namespace zel
