/*
 * Lists the agents an exchange has goods for, shows the chosen one with their values and arms, and
 * hands the choice on to the exchange page. Opened with a campaign, it first asks for the stand;
 * opened with a stand, it shows that at once. Both ways meet in Show, which builds the row order
 * and then calls Choose. The list's rows read the members when they are drawn, so these must be
 * set before a refresh. After an exchange the stand is asked for again and the choice starts anew.
 */
#include "screens/exchange/choice.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agent_gacha.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/agents.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/records/campaigns.h"
#include "screens/agents/detail.h"
#include "screens/arms/detail.h"
#include "screens/arms/tile.h"
#include "screens/exchange/page.h"
#include "screens/gacha/agents.h"
#include "ui/common/preview.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(ChoicePage, List_Agents, Figure, Sprite_Type, Label_Title, Label_Text, Label_Name, Label_Says, Label_Names,
       Label_Values, Root_Held, Root_Agent, Arms, Button_Film, OnClickAgent, OnClickArms, OnClickSkills, OnClickTraits,
       OnClickFilm, OnClickChoose)

static ExchangeStand Sample() {
    const auto campaign = Make<EntityCampaign>();
    campaign->code = "exchange_select_agent";
    campaign->title = "招待状の間";
    campaign->sub_text = "招待状一通で、好きな仲間をひとり。";
    campaign->kind = CAMPAIGN_KIND::ITEM_EXCHANGE;
    ExchangeStand stand{campaign, {}, 0};
    // The agent's number goes into sort, where Show looks for it; numbers that belong to no agent
    // are dropped there.
    for (int agent = 5; agent < 60; ++agent) {
        const auto goods = Make<EntityExchangeGoods>();
        goods->sort = agent;
        stand.goods.push_back(goods);
    }
    return stand;
}
PREVIEW(ChoicePage, Sample())

void ChoicePage::OnOpen(const Ptr<EntityCampaign>& campaign) {
    // Refill takes the campaign from m_Stand, so it must be there before the call below.
    m_Stand.campaign = campaign;
    Label_Title->text = campaign->title;
    Label_Text->text = campaign->sub_text;
    // Hidden until the answer is there, since there is nobody to show yet.
    for (const Ref<SceneObject>& later : {Root_Agent, Root_Held}) later->SetActive(false);
    Refill();
}
Routine ChoicePage::Refill() {
    const std::optional<ExchangeStand> stand = co_await AskStand(*this, m_Stand.campaign, false);
    // Without a stand there is nothing to choose from, so the page closes.
    if (!stand) co_return Back();
    // With no agent set, Show falls back to the first in the list.
    m_Agent = {};  // whoever took something chooses anew
    Show(*stand);
}

void ChoicePage::Show(const ExchangeStand& stand) {
    m_Stand = stand;
    Label_Title->text = stand.campaign->title;
    Label_Text->text = stand.campaign->sub_text;
    ShowHeld(*Root_Held, m_Stand);
    m_Agents.clear();
    // The goods carry their agent in sort, and an agent may have several. Sorts of 5, 5 and 7 give
    // two rows, 5 and 7, in the order of their first goods.
    for (const Ptr<EntityExchangeGoods>& goods : stand.goods)
        if (const AGENT_ID agent{goods->sort}; AgentDef::FindAgent(agent) && !m_Agents.Contains(agent))
            m_Agents.push_back(agent);
    // Rows look up the agent and the choice each time they are filled, so a refresh is enough to
    // move the mark.
    const auto fill = [this](SceneObject& row, int i) {
        const AGENT_ID agent = m_Agents[i];
        row.FindBelow("Face")->Get<Sprite>()->Set(FaceSprite(agent));
        row.FindBelow("Chosen")->SetActive(agent == m_Agent);
        row.FindBelow("Here")->SetActive(!CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock());
    };
    // The rows are bound to fill once; later calls only give the new number. While the list is
    // still empty it is bound again.
    if (List_Agents->Count() > 0)
        List_Agents->Refresh(m_Agents.Count());
    else
        List_Agents->Show(m_Agents.Count(), Bound(this, fill));
    Root_Agent->SetActive(!m_Agents.empty());
    // The choice stays if that agent is still offered. An empty list has no first agent, so
    // nothing is chosen then.
    if (!m_Agents.empty()) Choose(m_Agents.Contains(m_Agent) ? m_Agent : m_Agents[0]);
}

void ChoicePage::Choose(AGENT_ID agent) {
    m_Agent = agent;
    Figure->Show(agent);
    Sprite_Type->Set(TypeSprite(AgentDef::GetType(agent)));
    Label_Name->text = AgentDef::GetName(agent);
    Label_Says->text = AgentDef::GetCommentData(agent)._desc;
    const AgentBaseParam best = AgentDef::GetOwnLevelStatus(agent, 80, 0);  // the heading names the level
    Label_Names->text = "HP\n攻撃力\nシールド";
    // The attack shown is the sum of two parts, the agent's attack and the base attack.
    Label_Values->text = fmt::format("{}\n{}\n{}", best._hp, best._attack + best._base_attack, best._durability);
    const List<int> own = AgentDef::GetOpenerArms(agent);
    // The layout sets how many places there are: arms beyond them are not shown, and places left
    // over are hidden.
    for (int i = 0; i < Arms->ChildCount(); ++i) {
        const int item = i < own.Count() ? own[i] : 0;
        Arms->Child(i)->SetActive(item > 0);
        if (item > 0) ShowItem(*Arms->Child(i)->Get<ItemIcon>(), item);
    }
    Button_Film->SetActive(AgentDef::HasAgentPv(agent));
    // Comes after m_Agent is set, or the rows would keep the mark on the agent chosen before.
    List_Agents->Refresh();
}
void ChoicePage::OnClickAgent(int row) {
    const AGENT_ID agent = m_Agents[row];
    // Clicking the chosen agent again does nothing, not even a sound.
    if (agent == m_Agent) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Choose(agent);
}

Routine ChoicePage::OnClickArms(int place) {
    const List<int> own = AgentDef::GetOpenerArms(m_Agent);
    // A place without an arm of its own opens nothing.
    if (place < own.Count()) co_await Open<ArmsDetail>(own[place]);
}
Routine ChoicePage::OnClickSkills() { co_await Open<AgentDetail>(AtItsBest(m_Agent), AgentDetail::Skills); }
Routine ChoicePage::OnClickTraits() { co_await Open<AgentDetail>(AtItsBest(m_Agent), AgentDetail::Traits); }
Routine ChoicePage::OnClickFilm() { co_await PlayAgentFilm(*this, m_Agent); }
Routine ChoicePage::OnClickChoose() {
    // The flag is taken and tested in one step, so a second click while the exchange page is open
    // ends here.
    if (std::exchange(m_IsBusy, true)) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The page is held in a variable because it is asked for its outcome after it has closed.
    const auto page = Open<ExchangePage>(m_Stand, m_Agent);
    co_await page;
    m_IsBusy = false;
    // If nothing was exchanged, the stand and the choice stay as they were.
    if (page->HasExchanged()) Refill();
}

}  // namespace zel
