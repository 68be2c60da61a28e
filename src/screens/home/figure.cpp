#include "screens/home/figure.h"

#include "data/actions/action.h"
#include "data/actions/agents_order.h"
#include "data/defs/enums/menu.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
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
    Drum->Show(ListAgents(CurrentPlayer(), CurrentSettings()._AgentSort), now);
    show(now);
}
void HomeFigureWindow::show(AGENT_ID agent) {
    m_Agent = agent;
    Figure->Show(*CurrentPlayer().m_AgentUnlockData.GetParam(agent));
    Label_Name->text = AgentDef::GetName(agent);
    Label_Says->text = "「" + AgentDef::GetCommentData(agent)._unlock_comment + "」";
}
Routine HomeFigureWindow::OnClickList() {
    AgentQuestion question;
    question.title = "ホームのエージェント";
    question.now = m_Agent;
    if (const std::optional<AGENT_ID> agent = co_await Open<AgentChoice>(question)) Answer(*agent);
}

}  // namespace zel
