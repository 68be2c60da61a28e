// Helpers for developers, who place them in their scenes with the template Prefab/UI/DebugTools.
#pragma once

#include "engine/base/checked.h"
#include "engine/object/service.h"
#include "engine/widget/label.h"

namespace zel {

NUMBER_ID(AGENT_ID);

// The frame rate, now and twice a second, and the memory in use, in a corner.
class ProfileStats : public Component {
    COMPONENT(ProfileStats, Component)
    Ref<Label> m_Label;

  protected:
    void OnFrame() override;

  private:
    float m_SlicedTimer = 0, m_MaxUsedMemSize = 0;
    std::string m_StrSlicedFPS, m_StrMemory;
};

// A button that leads to another scene; not while one loads.
class SceneButton : public Component {
    COMPONENT(SceneButton, Component)
    Ref<SceneObject> m_Button;

  protected:
    void OnFrame() override;
};

class ResetMan : public SceneButton {
    COMPONENT(ResetMan, SceneButton)
    Ref<ProfileStats> m_Stats;

    void RequestReset();  // the scene begins anew
    void OnClickStats() { m_Stats->Host().SetActive(!m_Stats->Host().ActiveSelf()); }
};

class ReturnMan : public SceneButton {
    COMPONENT(ReturnMan, SceneButton)
    void RequestReturn();  // to the quests
};

struct DebugParam {
    RECORD(DebugParam)
    bool m_IsSystemLoadUserGameData = true, m_IsRandomGetIcon = true, m_IsAutoGetDialog = true;
    AGENT_ID m_DebugSetSingleAgent{1}, m_DebugSetHelperAgent{1};
    List<AGENT_ID> m_DebugSetBuddyAgents{AGENT_ID{1}, AGENT_ID{2}},
        m_DebugSetTagAgents{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}};
    List<int> m_SetEventQuestIds{1, 2, 3}, m_SetEventQuestExpTowerIds{30001, 30002, 30003, 30004, 30015};
};

// Developers' switches, from the file Debug/BuildDebugParam where there is one.
class SysDebug : public Singleton<SysDebug> {
    COMPONENT(SysDebug, Singleton<SysDebug>)
    DebugParam m_Param;

  protected:
    void Initialize() override;
};

}  // namespace zel
