/*
 * Shows the two agents lent to others and lets the player change them, with the server holding the
 * truth. Load fills m_Agents from AskLentAgents, and OnClickPlace changes a copy, sends both
 * through SendLentAgents and keeps the copy only when that was answered. The agents' page uses the
 * same two functions without this window.
 */
#include "screens/agents/lend.h"

#include "data/actions/action.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/dialog.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/battle.h"
#include "net/messages/friends.h"
#include "net/messages/home.h"
#include "net/records/sent.h"
#include "screens/agents/choose.h"
#include "screens/agents/tile.h"
#include "ui/common/ask.h"
#include "ui/common/dialog_controller.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(LendWindow, Places, Names, OnClickPlace)
PREVIEW(LendWindow)

Reply<bool> SendLentAgents(Component& owner, AGENT_ID first, AGENT_ID second) {
    const auto helper = [](AGENT_ID id) {
        std::pair<EntityAgent, AGENT_TYPE> lent;
        // Nobody is sent as an empty pair, so there is no look-up for number 0.
        if (id == AGENT_ID{}) return lent;
        lent.first.SetData(*CurrentPlayer().m_AgentUnlockData.GetParam(id));
        lent.second = AgentDef::GetType(id);
        return lent;
    };
    // Shared with Ask: mayCancel is set before, and answered is read once Ask is done.
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    const auto request = [&] {
        return Sys::Net()->CreateGameRequest(JsonReqUpdateHelperStatus(helper(first), helper(second)));
    };
    co_await Ask(owner, request, asked);
    co_return asked->answered;
}

Reply<std::optional<LentAgents>> AskLentAgents(Component& owner, bool quietly) {
    // Nothing means unknown, which differs from an answer with two zeros, where nobody is lent.
    if (!Sys::DataStore()->m_IsOnline) co_return std::nullopt;
    const auto answer = co_await Hear<JsonResHome>(owner, JsonReqCheckFriend(), quietly);
    if (!answer || !answer->checkFriend) co_return std::nullopt;
    co_return LentAgents{AGENT_ID{answer->checkFriend->helper_agent_id},
                         AGENT_ID{answer->checkFriend->helper_agent_id_2}};
}

Routine LendWindow::Load() {
    // Shown once before the request, so the places aren't left unfilled while the server is asked.
    Show();
    m_Agents = co_await AskLentAgents(*this, false);
    Show();
}
void LendWindow::Show() {
    // Unknown agents look like empty places; OnClickPlace is what tells the two apart.
    const LentAgents agents = m_Agents.value_or(LentAgents{});
    for (std::size_t i = 0; i < agents.size(); ++i) {
        const AGENT_ID id = agents.at(i);
        const bool there = id != AGENT_ID{};
        Places[i]->Host().SetActive(there);
        Names[i]->text = there ? AgentDef::GetName(id) : "えらぶ";
        if (there) Places[i]->Show(*CurrentPlayer().m_AgentUnlockData.GetParam(id), false);
    }
}

Routine LendWindow::OnClickPlace(int place) {
    if (!m_Agents) co_await Load();  // both are sent together, so the other one has to be known
    if (!m_Agents) co_return;
    // A copy, so a failed request leaves m_Agents as the server last told it.
    LentAgents agents = *m_Agents;
    const auto at = static_cast<std::size_t>(place);
    AgentQuestion question{.title = fmt::format("助っ人{}", place + 1), .now = agents.at(at)};
    // The same one can't go twice.
    question.admits = [other = agents.at(1 - at)](AGENT_ID id) { return id != other; };
    const auto agent = co_await Open<AgentChoice>(question);
    // Leaving the choice or picking the same agent again sends nothing.
    if (!agent || *agent == agents.at(at)) co_return;
    agents.at(at) = *agent;
    if (!co_await SendLentAgents(*this, agents[0], agents[1])) co_return;
    m_Agents = agents;
    Show();
    Sys::DataStore()->m_IsSetHomeReload = true;  // home keeps them as strong as they are
    // Saved only when SetValue reports a change.
    if (CurrentPlayer().m_AcvRecord.SetValue(ACV_KIND::HELPER_CHANGE, 1)) {
        Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
        SaveCurrentPlayer();
    }
    const std::string told = fmt::format("助っ人{}設定を変更しました", place + 1);
    Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, "", told);  // the choice has sounded already
}

}  // namespace zel
