// The two agents whom the player lends to others.
//
//   co_await Open<LendWindow>();
#pragma once

#include <optional>

#include "ui/common/window.h"

namespace zel {

NUMBER_ID(AGENT_ID);

class AgentTile;
class Label;

using LentAgents = std::array<AGENT_ID, 2>;  // 0: nobody

class LendWindow : public Window<> {
    COMPONENT(LendWindow, Window<>)
    List<Ref<AgentTile>> Places;
    List<Ref<Label>> Names;

    void OnOpen() { Load(); }
    Routine OnClickPlace(int place);

  private:
    Routine Load();
    void Show();
    std::optional<LentAgents> m_Agents;  // once the server has told
};

// As the server has them; nothing where it can't be asked. Quietly: without a word about that.
Reply<std::optional<LentAgents>> AskLentAgents(Component& owner, bool quietly);

// Tells the server who they are and how strong. False: it hasn't heard.
Reply<bool> SendLentAgents(Component& owner, AGENT_ID first, AGENT_ID second);

}  // namespace zel
