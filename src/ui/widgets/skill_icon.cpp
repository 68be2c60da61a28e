/*
 * Picks the sprite for a skill, with "skill_EX" in its place when the atlas or the sprite in it
 * cannot be found.
 */
#include "ui/widgets/skill_icon.h"

#include "data/defs/params/interface.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "data/defs/tables/agents.h"
#include "data/player/data_store.h"
#include "engine/widget/sprite.h"

namespace zel {

void ShowSkillIcon(Sprite& sprite, SKILL_ID skill) { ShowSkillIcon(sprite, SkillDef::GetSkillParam(skill, false)); }
void ShowSkillIcon(Sprite& sprite, const UISkillParam& skill) {
    const Ptr<Atlas> atlas = Atlas::Find(SkillDef::GetSkillAtlas(skill._iconAtlas));
    const bool drawn = atlas && atlas->GetSprite(skill._iconSpriteName);
    sprite.Set(atlas, drawn ? skill._iconSpriteName : "skill_EX");
}
// Gives only the name; the caller's sprite has to use the kPassiveSkills atlas. An unknown skill
// has no row, so the row is tested before its icon is read.
std::string PassiveSkillSprite(int skill) {
    const skill_master_tblRow* row = Sys::DataStore()->m_SkillMaster.Find(skill);
    const Ptr<Atlas> atlas = Atlas::Find(kPassiveSkills);
    return row && atlas && atlas->GetSprite(row->_icon) ? row->_icon : "skill_EX";
}

}  // namespace zel
