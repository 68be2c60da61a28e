// A wheel of agents, of whom one stands in front: drags, the mouse wheel and taps turn it, and it comes to rest by
// itself.
//
//   Drum->OnChange = Bound(this, [this](AGENT_ID agent) { … });  // whoever comes to the front
//   Drum->Show(agents, chosen);                                   // 0 stands for the first agent, as the usual one
#pragma once

#include "engine/widget/touch.h"

namespace zel {

NUMBER_ID(AGENT_ID);

class AgentDrum : public Component, public TouchListener {
    COMPONENT(AgentDrum, Component)
    Ref<SceneObject> Board;  // copied for each place that can be seen
    float radius = 260;
    std::function<void(AGENT_ID)> OnChange;

    void Show(const List<AGENT_ID>& agents, AGENT_ID front);
    void Turn(int places);
    void OnClickBoard(Ref<SceneObject> board);

    void OnDragStart() override { m_IsHeld = true; }
    void OnDrag(Vec2 way) override;
    void OnDragEnd() override;
    void OnWheel(float steps) override { Turn(steps > 0 ? -1 : 1); }
    bool TakesDrag(Vec2) const override { return true; }

  protected:
    void OnFrame() override;

  private:
    static constexpr int kPlaces = 9;  // the outer ones come in and go
    bool IsRound() const { return m_Agents.Count() >= kPlaces; }
    float Bounded(float at) const;
    AGENT_ID At(int place) const;
    void Fill(SceneObject& board, AGENT_ID agent) const;
    void Place();

    List<AGENT_ID> m_Agents;
    std::vector<std::pair<Ref<SceneObject>, int>> m_Boards;  // place i stands on board i modulo their number
    float m_At = 0;                                          // the place in front; a wheel has no end
    int m_Goal = 0, m_Front = 0;
    bool m_IsHeld = false;
};

}  // namespace zel
