#include "ui/widgets/skill_icon.h"

#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "engine/widget/sprite.h"

namespace zel {

void ShowSkillIcon(Sprite& sprite, SKILL_ID skill) { ShowSkillIcon(sprite, SkillDef::GetSkillParam(skill, false)); }
void ShowSkillIcon(Sprite& sprite, const UISkillParam& skill) {
    const Ptr<Atlas> atlas = Atlas::Find(SkillDef::GetSkillAtlas(skill._iconAtlas));
    const bool drawn = atlas && atlas->GetSprite(skill._iconSpriteName);
    sprite.Set(atlas, drawn ? skill._iconSpriteName : "skill_EX");
}

}  // namespace zel
