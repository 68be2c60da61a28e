// What the way to a higher level has opened, told in boxes one after the other.
//
//   co_await TellLearnt(*this, LearntSince(agent, level_before));
#pragma once

#include "data/defs/params/skill_text.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

struct AgentUnlockParam;

struct Learnt {
    std::string who;
    List<std::string> traits;
    List<UISkillParam> skills;  // new ones, and those that have become stronger
    bool is_top = false;        // it could evolve now

    bool IsNothing() const { return traits.empty() && skills.empty() && !is_top; }
};
Learnt LearntSince(const AgentUnlockParam& agent, int level);
Routine TellLearnt(Component& owner, Learnt learnt);

class NewSkillWindow : public Window<> {
    COMPONENT(NewSkillWindow, Window<>)
    Ref<Sprite> Skill;
    Ref<Label> Label_Title, Label_News, Label_Name, Label_Desc, Label_Turns;

    void OnOpen(const std::string& who, const UISkillParam& skill);
};

}  // namespace zel
