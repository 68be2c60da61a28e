// The picture of a skill. One that nobody has drawn yet has the common one.
#pragma once

namespace zel {

enum class SKILL_ID : int;

class Sprite;
struct UISkillParam;

void ShowSkillIcon(Sprite& sprite, SKILL_ID skill);
void ShowSkillIcon(Sprite& sprite, const UISkillParam& skill);

}  // namespace zel
