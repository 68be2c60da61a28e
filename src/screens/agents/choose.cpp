/*
 * Fills two choosing windows, one for an agent and one for a camp. AgentChoice keeps the question
 * and a filter, and Refill derives the shown list from them, the player's agents and the saved
 * sort order. A tapped row is only an index into that list, so every change of order or filter has
 * to go through Refill. CampChoice counts the agents it is given by camp, and its answer becomes
 * the filter of AgentChoice.
 */
#include "screens/agents/choose.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/action.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/menu.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "screens/agents/detail.h"
#include "screens/agents/tile.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(AgentChoice, Label_Title, Label_Order, Label_Camp, Label_Hint, List_Agents, Button_None, OnClickAgent,
       OnHoldAgent, OnClickNone, OnClickOrder, OnClickCamp)
FIELDS(CampChoice, List_Camps, OnClickCamp)
PREVIEW(AgentChoice, AgentQuestion{.now = AGENT_ID{2}, .may_be_none = true})
PREVIEW(CampChoice, AGENT_CAMP::NONE, ListAgents(CurrentPlayer(), AGENT_SORT::TYPE))

void ChangeAgentOrder() {
    // The order lives in the player's settings and not in a window, so it outlasts the one in
    // which it was changed.
    CurrentSettings()._AgentSort = NextOrder(CurrentSettings()._AgentSort);
    SaveCurrentSettings();
}

void AgentChoice::OnOpen(const AgentQuestion& question) {
    m_Question = question;
    m_Filter.with_samples = question.with_samples;
    Label_Title->text = question.title;
    Label_Hint->text = question.hint;
    Button_None->SetActive(question.may_be_none);
    Button_None->GetBelow<Label>()->text = question.none;
    Refill();
}
// Works on a copy of the filter, so OnClickCamp can ask for all camps without disturbing the one
// in force.
List<AGENT_ID> AgentChoice::Admitted(AGENT_CAMP camp) const {
    AgentFilter filter = m_Filter;
    filter.camp = camp;
    List<AGENT_ID> agents = ListAgents(CurrentPlayer(), CurrentSettings()._AgentSort, filter);
    // Without admits nobody is removed. The rest keep their sorted order.
    if (m_Question.admits) std::erase_if(agents, [this](AGENT_ID id) { return !m_Question.admits(id); });
    return agents;
}
void AgentChoice::Refill() {
    m_Agents = Admitted(m_Filter.camp);
    // Puts the recommended first, and the sorted order holds within both groups: 5, 2, 8, 3 with 2
    // and 3 suiting becomes 2, 3, 5, 8.
    if (m_Question.suits) std::ranges::stable_partition(m_Agents, m_Question.suits);
    Label_Order->text = OrderName(CurrentSettings()._AgentSort);
    Label_Camp->text = m_Filter.camp == AGENT_CAMP::NONE ? "すべての陣営" : AgentDef::GetCampName(m_Filter.camp);
    // The callback looks agents up by row, so m_Agents must be complete before Show and may not
    // change without another one.
    List_Agents->Show(m_Agents.Count(), Bound(this, [this](SceneObject& row, int i) {
                          const AGENT_ID id = m_Agents[i];
                          const Ptr<AgentUnlockParam> agent = ShownAgent(CurrentPlayer(), id);
                          row.GetBelow<AgentTile>()->Show(*agent, id == m_Question.now,
                                                          m_Question.mark ? m_Question.mark(id) : "");
                          // Here waiting only greys the face; OnClickAgent asks again and refuses
                          // the choice. Both colours are written, as the row may have shown
                          // someone else before.
                          const bool waits = m_Question.waits && m_Question.waits(id);
                          row.GetBelow<AgentTile>()->Face->color = waits ? Color{0.35f, 0.35f, 0.4f, 1} : Color();
                          row.FindBelow("Name")->Get<Label>()->text = AgentDef::GetName(id);
                          row.FindBelow("Power")->Get<Label>()->text = std::to_string(agent->GetTotalPower());
                          row.FindBelow("Good")->SetActive(m_Question.suits && m_Question.suits(id));
                      }));
}
Routine AgentChoice::OnHoldAgent(int row) { co_await Open<AgentDetail>(m_Agents[row]); }
void AgentChoice::OnClickOrder() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    ChangeAgentOrder();
    // A new order also drops the camp filter, so the whole list is seen again.
    m_Filter.camp = AGENT_CAMP::NONE;
    Refill();
}
Routine AgentChoice::OnClickCamp() {
    // Counted over all camps, but still with the question's own conditions. With the present
    // filter, agents of other camps would be missing from the counts.
    const List<AGENT_ID> agents = Admitted(AGENT_CAMP::NONE);
    const auto camp = co_await Open<CampChoice>(m_Filter.camp, agents);
    // No answer keeps the old filter. NONE is an answer, and it lifts the filter.
    if (!camp) co_return;
    m_Filter.camp = *camp;
    Refill();
}

void CampChoice::OnOpen(AGENT_CAMP now, const List<AGENT_ID>& agents) {
    m_Now = now;
    // Indexed by the camp's number; place 0, that of NONE, counts everybody.
    m_Counts.assign(static_cast<std::size_t>(AGENT_CAMP::MAX_NUM), 0);
    for (const AGENT_ID id : agents) {
        ++m_Counts[0];
        // Someone in several camps counts in each, but once in the total: one agent in camps 1 and
        // 3 and another in 3 give 2 in all, 1 for camp 1 and 2 for camp 3.
        for (const AGENT_CAMP camp : AgentDef::GetCamp(id)) ++m_Counts[static_cast<std::size_t>(camp)];
    }
    List_Camps->Show(static_cast<int>(m_Counts.size()), Bound(this, [this](SceneObject& row, int i) {
                         const int count = m_Counts[static_cast<std::size_t>(i)];
                         row.FindBelow("Name")->Get<Label>()->text =
                             i == 0 ? "すべての陣営" : AgentDef::GetCampName(static_cast<AGENT_CAMP>(i));
                         row.FindBelow("Camp")->SetActive(i > 0);
                         row.FindBelow("Camp")->Get<Sprite>()->Set(CampSprite(AGENT_CAMP{i}));
                         row.FindBelow("Count")->Get<Label>()->text = count > 0 ? fmt::format("{}人", count) : "";
                         row.FindBelow("On")->SetActive(i == static_cast<int>(m_Now));
                         row.FindBelow("Off")->SetActive(count == 0);
                     }));
}
void CampChoice::OnClickCamp(int row) {
    // An empty camp can't be chosen, as its list would have no rows. With no agents at all this
    // holds for the first row too.
    if (m_Counts[static_cast<std::size_t>(row)] == 0) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Answer(static_cast<AGENT_CAMP>(row));
}

}  // namespace zel
