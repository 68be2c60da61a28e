// What the agents have learnt in a battle: a frame for each, whose level rises while one looks.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"

namespace zel {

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

}  // namespace zel
