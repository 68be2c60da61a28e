/*
 * Lets the player pick an agent on the drum and shows the figure, name and words of whoever is
 * selected. The drum and the opening both go through show, which also records the choice that
 * OnClickTake answers with. The list opened by OnClickList is a second way to the same answer.
 */
#include "screens/home/figure.h"

#include "data/actions/action.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "screens/agents/choose.h"
#include "screens/agents/drum.h"
#include "ui/common/preview.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(HomeFigureWindow, Drum, Figure, Label_Name, Label_Says, OnClickTake, OnClickList)
PREVIEW(HomeFigureWindow, AGENT_ID{3})

void HomeFigureWindow::OnOpen(AGENT_ID now) {
    Drum->OnChange = Bound(this, [this](AGENT_ID agent) { show(agent); });
    // The first place on the drum is agent 0, the usual one; only unlocked agents follow.
    List<AGENT_ID> agents{AGENT_ID{}};
    for (const AGENT_ID id : Sys::DataStore()->m_AgentSortedIdList)
        if (!CurrentPlayer().m_AgentUnlockData.GetParam(id)->IsLock()) agents.push_back(id);
    Drum->Show(agents, now);
    show(now);
}
void HomeFigureWindow::show(AGENT_ID agent) {
    m_Agent = agent;
    // Agent 0 is drawn as agent 1, but m_Agent keeps the 0, so taking it still answers with the
    // usual one.
    const AGENT_ID shown{std::max(static_cast<int>(agent), 1)};
    Figure->Show(*CurrentPlayer().m_AgentUnlockData.GetParam(shown));
    Label_Name->text = AgentDef::GetName(shown);
    Label_Says->text = AgentDef::GetCommentData(shown)._unlock_comment;
}
Routine HomeFigureWindow::OnClickList() {
    AgentQuestion question;
    question.title = "ホームのエージェント";
    question.now = m_Agent;
    question.may_be_none = true;
    question.none = "デフォルト";
    // Closing the list without a choice leaves this window open as it was.
    if (const std::optional<AGENT_ID> agent = co_await Open<AgentChoice>(question)) Answer(*agent);
}

}  // namespace zel
