/*
 * Shows which agents the given boxes can bring, tells of matching arms and of packs on offer, and
 * fills the picture laid over an agent's film. GachaAgents gathers agents and items once on
 * opening; from then on m_Agent is the only thing that changes, and Show redraws figure, texts and
 * rows from it. The film part rests on a naming rule: PlayAgentFilm writes the agent's number into
 * the film's name, and AgentFilm::OnStart reads it back from there.
 */
#include "screens/gacha/agents.h"

#include <set>

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/gacha.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_gacha.h"
#include "data/player/agent_info.h"
#include "data/player/agent_words.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/media/film.h"
#include "engine/motion/tween.h"
#include "engine/record/fields.h"
#include "screens/agents/detail.h"
#include "screens/arms/detail.h"
#include "screens/arms/tile.h"
#include "ui/common/films.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(GachaAgents, List_Agents, Figure, Label_Name, Label_Says, Button_Film, Button_Choose, OnClickAgent,
       OnClickDetail, OnClickFilm, OnClickChoose)
FIELDS(OwnArmsWindow, Icon, Face, Label_Name, Label_Agent, OnClickItem)
FIELDS(MaxPackWindow, Figure, OnClickShop)
FIELDS(AgentFilm, Figure, Shadow, Face, Label_Name, Label_Alpha, Label_Trait, Label_Says)
PREVIEW(GachaAgents, List<const GachaBoxParam*>{NimbrelDef::GetGacha(1)}, true)
PREVIEW(OwnArmsWindow, 20071)
PREVIEW(MaxPackWindow, AGENT_ID{7})

// ---- Whom a box brings ----------------------------------------------------------------------------------------------

void GachaAgents::OnOpen(const List<const GachaBoxParam*>& boxes, bool chooses) {
    Button_Choose->SetActive(chooses);
    // A set, because several boxes may bring the same agent, who should have one row. m_Items may
    // hold an item twice, which does no harm: it is only searched.
    std::set<AGENT_ID> here;
    for (const GachaBoxParam* box : boxes) {
        for (const AGENT_ID agent : AgentDef::GetGachaOpenerAgentList(*box)) here.insert(agent);
        for (const GachaBoxRateRow& row : box->_item_List->param) m_Items.push_back(row._item_id);
    }
    // In the order that all lists of agents have.
    for (const AGENT_ID agent : Sys::DataStore()->m_AgentSortedIdList)
        if (here.contains(agent)) m_Agents.push_back(agent);
    // Rows are drawn from m_Agent and m_Items at the time of drawing, so a Refresh is enough to
    // move the highlight.
    List_Agents->Show(m_Agents.Count(), Bound(this, [this](SceneObject& row, int i) {
                          const AGENT_ID agent = m_Agents[i];
                          const bool is_here = !CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock();
                          row.Get<Sprite>()->color = agent == m_Agent ? Color::Hex(0xffd890) : Color();
                          const Ref<Sprite> face = row.FindBelow("Face")->Get<Sprite>();
                          face->Set(Atlas::Find("Faces"), FaceSprite(agent));
                          // An agent the player already has is greyed, and an unlocked one is also
                          // marked by Here below.
                          face->color = is_here ? Color::Hex(0x909090) : Color();
                          row.FindBelow("Type")->Get<Sprite>()->Set(TypeSprite(AgentDef::GetType(agent)));
                          row.FindBelow("Name")->Get<Label>()->text = AgentDef::GetName(agent);
                          row.FindBelow("Series")->Get<Label>()->text =
                              fmt::format("「{}」シリーズ", AgentDef::GetSeriesName(agent));
                          row.FindBelow("Here")->SetActive(is_here);
                          const Ref<SceneObject> arms = row.FindBelow("Arms");
                          const List<int> own = AgentDef::GetOpenerArms(agent);
                          for (int k = 0; k < arms->ChildCount(); ++k) {
                              // The row has a fixed number of places for arms. With three places
                              // and two arms, the third gets item 0 and is hidden. Arms that the
                              // boxes don't hold are hidden too, so a gap can appear between those
                              // shown.
                              const int item = k < own.Count() ? own[k] : 0;
                              arms->Child(k)->SetActive(item > 0 && m_Items.Contains(item));
                              if (item > 0) ShowItem(*arms->Child(k)->Get<ItemIcon>(), item);
                          }
                      }));
    // Comes after the list is set up, because Show refreshes it. With no agents nobody is chosen,
    // and the figure and texts are left alone.
    if (!m_Agents.empty()) Show(m_Agents[0]);
}

void GachaAgents::Show(AGENT_ID agent) {
    // Set before Refresh at the end, since the rows compare themselves with it to find the one to
    // highlight.
    m_Agent = agent;
    Figure->Show(agent);
    Figure->Host().SetScale(0.94f);
    // Grows from 0.94 to full size in a quarter of a second. OutBack goes slightly beyond 1 before
    // it settles, which makes a small bounce.
    Tween::Scale(&Figure->Host(), {1, 1, 1}, 0.25f).SetEase(Ease::OutBack);
    Label_Name->text = AgentDef::GetName(agent);
    Label_Says->text = AgentDef::GetCommentData(agent)._desc;
    // Agents without a film get no button, so OnClickFilm needs no check of its own.
    Button_Film->SetActive(AgentDef::HasAgentPv(agent));
    List_Agents->Refresh();
}
void GachaAgents::OnClickAgent(int row) {
    const AGENT_ID agent = m_Agents[row];
    // A click on the agent already shown does nothing: no sound, and the bounce doesn't start
    // again.
    if (agent == m_Agent) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Show(agent);
}
Routine GachaAgents::OnClickDetail() { co_await Open<AgentDetail>(AtItsBest(m_Agent)); }
Routine GachaAgents::OnClickFilm() { co_await PlayAgentFilm(*this, m_Agent); }

// ---- What is told afterwards ----------------------------------------------------------------------------------------

void OwnArmsWindow::OnOpen(int item) {
    m_Item = item;
    ShowItem(*Icon, item);
    const item_master_tblRow* info = ItemDef::GetItem(item);
    // An unknown item has no row to take the type from, so the search is skipped. The name is then
    // blank.
    const personal_master_tblRow* personal =
        info ? ArmsDef::GetArmsPersonal(ArmsDef::GetArmsTypeNameKind(info->_type), item) : nullptr;
    // Agent 1 stands in when the item is unknown or has no personal row. Of a row that is found,
    // the first agent is named.
    const AGENT_ID agent{personal ? personal->_agent_id_1 : 1};
    Label_Name->text = info ? info->_name : "";
    Face->Set(FaceSprite(agent));
    Label_Agent->text =
        fmt::format("{}の相性武具を手に入れました！\n本人が装備すると、力を出しきれます。", AgentDef::GetName(agent));
}
Routine OwnArmsWindow::OnClickItem() { co_await Open<ArmsDetail>(m_Item); }

void MaxPackWindow::OnOpen(AGENT_ID agent) {
    Figure->Show(agent);
    Sys::Sound()->PlaySE(SE_NAME::POPUP);
}
// The list is taken by value: this routine pauses at each window, and a reference might not
// outlive the caller's list.
Routine OfferMaxPacks(Component& owner, List<int> agents) {
    // One window after another, in the order given. With 3, 7 and 9 and a yes at 7, the goods are
    // shown and 9 is never offered; a no goes on to the next, and an empty list opens nothing.
    for (const int agent : agents)
        if (co_await Open<MaxPackWindow>(AGENT_ID{agent})) co_return co_await ShowGoods(owner, "agent_max_pack");
}

// ---- Films ----------------------------------------------------------------------------------------------------------

void AgentFilm::OnStart() {
    const std::string& source = Host().GetAbove<VideoPlayer>()->source;
    // Reads the digits after the last underscore: "Film/agent_07" gives 7. atoi stops at the first
    // character that isn't a digit, so an ending after the number would do no harm. A name without
    // an underscore gives agent 1.
    const std::size_t number = source.find_last_of('_');
    const AGENT_ID agent{number == source.npos ? 1 : std::atoi(source.c_str() + number + 1)};
    // A number that belongs to no agent leaves the widgets as they are.
    if (!AgentDef::FindAgent(agent)) return;
    Figure->Show(agent);
    Shadow->Set(Atlas::Find("Faces"), StandSprite(agent));
    Face->Set(Atlas::Find("Faces"), FaceSprite(agent));
    Face->color = AgentDef::GetAgentTypeColor(AgentDef::GetType(agent));
    // Set after the tint, because assigning the whole colour would overwrite the alpha.
    Face->color.a = 0.5f;
    Label_Name->text = AgentDef::GetName(agent);
    Label_Alpha->text = AgentDef::GetNameAlpha(agent);
    // Here the description goes to Label_Trait and the unlock comment is what the agent says; in
    // GachaAgents, Label_Says holds the description.
    Label_Trait->text = AgentDef::GetCommentData(agent)._desc;
    Label_Says->text = AgentDef::GetCommentData(agent)._unlock_comment;
}
Routine PlayAgentFilm(Component& owner, AGENT_ID agent) {
    // Two digits at least, so 7 becomes "agent_07" and 12 "agent_12". The number has to stay last,
    // after an underscore, or AgentFilm::OnStart would show the wrong agent.
    co_await PlayFilm(owner, fmt::format("Film/agent_{:02}", static_cast<int>(agent)));
}

}  // namespace zel
