// The picture of a skill. One that nobody has drawn yet has the common one.
#pragma once

#include <string>

namespace zel {

enum class SKILL_ID : int;

class Sprite;
struct UISkillParam;

void ShowSkillIcon(Sprite& sprite, SKILL_ID skill);
void ShowSkillIcon(Sprite& sprite, const UISkillParam& skill);

// What agents, arms and cats are good at by themselves: its sprite, of kPassiveSkills.
constexpr const char* kPassiveSkills = "UICmn_01";
std::string PassiveSkillSprite(int skill);

}  // namespace zel
