// Introduces agents while the player waits for the packs.
#pragma once

#include "ui/anim/look.h"

namespace zel {

NUMBER_ID(AGENT_ID);

class LoaderUITips : public Component {
    COMPONENT(LoaderUITips, Component)
    Ref<SceneObject> _Root_Tips;
    Ref<Widget> m_Widget;  // fades with all that it holds
    Ref<AnimUIWidgetAlpha> m_Anim_Show_Widget, m_Anim_Hide_Widget;
    Ref<Picture> m_Agent_Pic;
    Ref<Label> m_Agent_Name, m_Agent_Desc;
    float m_Show_Wait = 6, m_Next_Wait = 0.3f;

    void SetData(List<AGENT_ID> agents) { m_AgentList = std::move(agents); }
    void Preload();  // their pictures; it gives up after ten seconds
    bool IsLoaded() const { return m_IsLoaded; }
    void Open();
    void Close();
    void OnClickNext() { m_IsClickNext = true; }
    void OnClickPrev() { m_IsClickPrev = true; }

  protected:
    void OnCreate() override { Close(); }

  private:
    Routine load();
    Routine show();
    void step(int direction);

    struct Tip {
        Ptr<Texture> picture;
        std::string name, text;
    };
    List<AGENT_ID> m_AgentList;
    std::vector<Tip> m_Tips;  // by their agents' places
    int m_CurrentIdx = 0;
    bool m_IsLoaded = false, m_IsClickNext = false, m_IsClickPrev = false;
};

}  // namespace zel
