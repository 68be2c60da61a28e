// What the agents have learnt in a battle: a frame for each, whose level rises while one looks, and what that opened.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

enum class SKILL_ID : int;

struct AgentUnlockParam;
struct PlayerStartedParam;

class BattleUIQuestResultAgentFrame : public Component {
    COMPONENT(BattleUIQuestResultAgentFrame, Component)
    void ApplyData(const Ptr<AgentUnlockParam>& agent, const PlayerStartedParam& started, int exp);
    bool SetShare(float share);  // of what was learnt, from 0 to 1; true when a level was reached

    int StartLevel() const { return m_StartLevel; }
    const AgentUnlockParam& Agent() const { return *m_Agent; }

  private:
    Ptr<AgentUnlockParam> m_Agent;
    int m_StartLevel = 0, m_StartExp = 0, m_DispLevel = 0;
    Ref<Sprite> AgentPicUI, Sprite_ExpBar;
    Ref<Label> Label_Name, Label_Comment, Label_Lv, Label_Get_Exp, Label_DiffExp, Label_Status;
    Ref<SceneObject> Obj_LevelUp;
};

// What the way from one level to the present one has opened.
struct Learnt {
    std::string who;
    List<std::string> traits, stronger;  // the latter are skills that can be used again sooner, or have become others
    List<SKILL_ID> skills;
    bool is_top = false;  // it could evolve now
};
Learnt LearntSince(const AgentUnlockParam& agent, int level);
Routine TellLearnt(Component& owner, Learnt learnt);

class NewSkillWindow : public Window<> {
    COMPONENT(NewSkillWindow, Window<>)
    Ref<Sprite> Skill;
    Ref<Label> Label_Title, Label_Name, Label_Desc;

    void OnOpen(const std::string& who, SKILL_ID skill);
};

}  // namespace zel
