/*
 * Shows the list of agents with one of them in full, and leads to the windows where they are
 * equipped, raised, lent or employed. Refill rebuilds m_Agents from order and filter, makes sure
 * m_Agent is among them and ends in Show, which draws the chosen agent alone. Windows that may
 * alter the list are followed by Refill, lighter ones by Show. On a visit, when the page was
 * opened for a given agent, nothing may be changed in the windows for equipment and growth, and
 * the choice isn't stored.
 */
#include "screens/agents/page.h"

#include "app/frame/scene.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/agents.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/menu.h"
#include "data/defs/enums/system.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/skill_text.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/event_areas.h"
#include "data/player/quest_def.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "net/records/events.h"
#include "screens/agents/choose.h"
#include "screens/agents/detail.h"
#include "screens/agents/employ.h"
#include "screens/agents/equip.h"
#include "screens/agents/growth.h"
#include "screens/agents/lend.h"
#include "screens/agents/lessons.h"
#include "screens/agents/tile.h"
#include "screens/arms/tile.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"
#include "ui/common/tell.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/skill_icon.h"

namespace zel {

FIELDS(AgentPage, List_Agents, Figure, Sprite_Kind, Label_Name, Label_Camp, Label_Level, Label_Next, Label_Names,
       Label_Values, Label_Worn, Label_Parts, Label_Order, Label_Filter, Label_Friendship, Bar, Stars, Skills,
       Root_Owned, Root_Sample, Root_Moves, Mark_Grow, Button_Quest, Button_Episode, Button_Filter, OnClickAgent,
       OnClickEquip, OnClickGrow, OnClickDetail, OnClickFriendship, OnClickEpisode, OnClickLend, OnClickEmploy,
       OnClickQuest, OnClickOrder, OnClickFilter, OnClickMoveLeft, OnClickMoveRight)
PREVIEW(AgentPage, "")

static Routine ShowAgentPage(Component& home, std::string child) { co_await Open<AgentPage>(child); }
PAGE(AGENT, ShowAgentPage)

namespace {

// The quest that tells an agent's own story, while it runs.
Ptr<EntityEventQuest> OwnQuest(AGENT_ID agent) {
    // An agent's quest has the number 3000 plus the agent's own, so agent 7 has 3007. Outside its
    // dates it counts as missing.
    const Ptr<EntityEventQuest> quest = QuestDef::GetEventQuest(3000 + static_cast<int>(agent));
    return quest && quest->IsValidDate() ? quest : nullptr;
}
// Why it can't be played now. These quests open with the towers.
Refusal CheckOwnQuest(AGENT_ID agent) {
    // The order decides which reason is told when several apply: closed towers first, then an
    // agent who is only a sample, then the missing quest.
    if (const std::string why = EventDef::WhyNoTowers(); !why.empty()) return why;
    if (ShownAgent(CurrentPlayer(), agent)->_is_sample) return "専用任務はできません";
    return OwnQuest(agent) ? Refusal() : "専用任務はありません";
}
// True if at least one piece of food can be given, or evolution or aptitude is possible. Screws
// don't count towards the mark.
bool CanGrow(const UserGameData& player, AGENT_ID agent) {
    TrainAgent train(agent);
    const List<int> food = train.Choices();
    return std::ranges::any_of(food, [&](int item) { return train.Suits(item) && train.Takes(player, item); }) ||
           !EvolveAgent{agent}.Check(player) || !RaiseAptitude{agent}.Check(player);
}

}  // namespace

void AgentPage::OnOpen(const std::string& child) {
    UserAgentUnlockData& agents = CurrentPlayer().m_AgentUnlockData;
    // Has to run before the badges are cleared below, since m_New is all that remains of them for
    // the NEW labels and the greeting.
    for (std::size_t id = 1; id < agents._unlock_new_badges.size(); ++id)
        if (agents._unlock_new_badges[id] > 0) m_New.push_back(AGENT_ID{static_cast<int>(id)});
    agents.SetClearUnlockNewBadgeAll();
    if (!m_New.empty()) SaveCurrentPlayer();
    // The child is either an agent's number or a word. atoi gives 0 for an empty text and for
    // \"strengthen\", so only a number such as \"12\" makes it a visit.
    const int wanted = std::atoi(child.c_str());
    m_IsVisit = wanted > 0;
    m_Agent = wanted > 0 ? AGENT_ID{wanted} : CurrentSettings().m_AgentID;
    Refill();
    // Whoever was only lent for the last battle can't grow.
    if (child == "strengthen" && CurrentPlayer().m_AgentUnlockData.GetParam(m_Agent)->IsLock()) {
        // FirstOwn searches m_Agents, so the first Refill has to be done by now. The second one
        // moves the list and the details to the new agent.
        m_Agent = FirstOwn();
        Refill();
    }
    if (m_IsVisit) return;
    // Not awaited, so the page is usable at once and the labels of lent agents appear when the
    // server has answered.
    MarkLent();
    // Going straight to growth skips the greeting and the lesson.
    if (child == "strengthen")
        OnClickGrow();
    else
        Welcome();
}
// Those who have joined since the last look are announced first; one has been there from the start.
Routine AgentPage::Welcome() {
    // A copy, so that taking out agent 1 for the announcement doesn't remove the NEW label in the
    // list.
    List<AGENT_ID> joined = m_New;
    joined.Remove(AGENT_ID{1});
    if (!joined.empty()) {
        const std::string first = AgentDef::GetName(joined[0]);
        // The number includes the one named: with three newcomers it reads as the first and
        // company, 3 in all. A single one is named without a number.
        const std::string who = joined.Count() > 1 ? fmt::format("{}たち{}人", first, joined.Count()) : first;
        co_await Tell("新しい仲間", who + "が仲間になりました！");
    }
    co_await TeachAgents(*this);
}
Routine AgentPage::MarkLent() {
    // Without an answer the agents known so far are kept. Only the rows are redrawn, as they alone
    // show who is lent.
    m_Lent = (co_await AskLentAgents(*this, true)).value_or(m_Lent);
    List_Agents->Refresh();
}

// Somebody who is here to stay. Lent ones come first in the list.
AGENT_ID AgentPage::FirstOwn() const {
    // Expects a list that isn't empty. If everybody in it is locked, the first entry is returned
    // all the same.
    const auto first = std::ranges::find_if(
        m_Agents, [](AGENT_ID id) { return !CurrentPlayer().m_AgentUnlockData.GetParam(id)->IsLock(); });
    return first == m_Agents.end() ? m_Agents[0] : *first;
}

// To be called whenever order, filter or the agents themselves may have changed. It can replace
// m_Agent, so callers shouldn't rely on the agent from before.
void AgentPage::Refill() {
    const AGENT_SORT order = CurrentSettings()._AgentSort;
    const bool is_own = order == AGENT_SORT::MY_SORT;
    if (is_own) m_Filter.camp = AGENT_CAMP::NONE;  // whoever moves passes those who can be seen
    m_Agents = ListAgents(CurrentPlayer(), order, m_Filter);
    // Runs after m_Agents is renewed, because FirstOwn looks there. With an empty list the old
    // agent simply stays.
    if (!m_Agents.Contains(m_Agent) && !m_Agents.empty())  // the first agent is always there, but not in every camp
        m_Agent = m_Filter.camp == AGENT_CAMP::NONE ? AGENT_ID{1} : FirstOwn();
    Label_Order->text = OrderName(order);
    Label_Filter->text = m_Filter.camp == AGENT_CAMP::NONE ? "陣営" : AgentDef::GetCampName(m_Filter.camp);
    // The arrows and the camp filter exclude each other, as moving needs the whole list.
    Root_Moves->SetActive(is_own);
    Button_Filter->SetActive(!is_own);
    // The rows read m_Agent, m_Lent and m_New when they are drawn, so a Refresh is enough to
    // update them. Only one label fits: sample goes before lent, and lent before new.
    List_Agents->Show(m_Agents.Count(), Bound(this, [this](SceneObject& row, int i) {
                          const AGENT_ID id = m_Agents[i];
                          const Ptr<AgentUnlockParam> agent = ShownAgent(CurrentPlayer(), id);
                          row.GetBelow<AgentTile>()->Show(*agent, id == m_Agent,
                                                          agent->_is_sample                    ? "お試し"
                                                          : std::ranges::count(m_Lent, id) > 0 ? "助っ人"
                                                          : m_New.Contains(id)                 ? "NEW"
                                                                                               : "");
                      }));
    const auto at = std::ranges::find(m_Agents, m_Agent);
    if (at != m_Agents.end()) List_Agents->ScrollTo(static_cast<int>(at - m_Agents.begin()));
    Show();
}

// Draws the chosen agent without touching the list. ShownAgent may give a sample in place of an
// owned agent; growth marks, the episode and the owned part are then hidden.
void AgentPage::Show() {
    const UserGameData& player = CurrentPlayer();
    const Ptr<AgentUnlockParam> agent = ShownAgent(player, m_Agent);
    const bool owned = !agent->_is_sample;
    Figure->Show(*agent);
    Sprite_Kind->Set(TypeSprite(AgentDef::GetType(m_Agent)));
    Label_Name->text = AgentDef::GetName(m_Agent);
    const std::string camps = AgentDef::GetCampName(AgentDef::GetCamp(m_Agent));
    Label_Camp->text = camps.empty() ? "陣営なし" : camps;
    Stars->Show(agent->_grow, agent->GetMaxGrow());

    // Experience is counted from the start, not per level. If the level begins at 1000 and ends at
    // 1500, 1200 leaves 300 to go and fills (1200 - 1000) / 500 = 0.4 of the bar.
    const int curve = agent->GetInfo()._exp_grow, begin = AgentDef::GetNextLevelExp(curve, agent->_lv),
              end = AgentDef::GetNextLevelExp(curve, agent->_lv + 1);
    const bool top = agent->IsMaxLevel();
    Label_Level->text = fmt::format("Lv {} / {}", agent->_lv, agent->GetMaxLevel());
    Label_Next->text = top ? "MAX" : fmt::format("次のLvまで {}", UniUtil::Get3ketaFormatStr(end - agent->_exp));
    // The lower bound of 1 prevents a division by zero where two thresholds are equal.
    Bar->value = top ? 1 : static_cast<float>(agent->_exp - begin) / static_cast<float>(std::max(end - begin, 1));

    // The big numbers already contain what is worn; the second column only tells how much of them
    // comes from it.
    const AgentBaseParam worn = agent->GetEquipStatus(), all = agent->GetStatus() + agent->GetInheritStatus() + worn;
    Label_Names->text = "総合力\nHP\n攻撃力\nシールド";
    Label_Values->text =
        fmt::format("{}\n{}\n{}\n{}", all.GetTotal(), all._hp, all._attack + all._base_attack, all._durability);
    Label_Worn->text = fmt::format("(装備 +{})\n+{}\n+{}\n+{}", worn.GetTotal(), worn._hp,
                                   worn._attack + worn._base_attack, worn._durability);
    const AgentEquip& equip = agent->_equip;
    Label_Parts->text = fmt::format("GUN +{}　ARMOR +{}　TANK +{}　ACC +{}", equip.GetGunStatusParam().GetTotal(),
                                    equip.GetArmorStatusParam().GetTotal(), equip.GetTankStatusParam().GetTotal(),
                                    equip.GetAccStatusParam().GetTotal());
    Label_Friendship->text = agent->_friendship_lv > 0 ? std::to_string(agent->_friendship_lv) : "-";

    const AgentSkillParam skills = agent->GetSkill();
    for (std::size_t i = 0; i < Skills.size(); ++i) {
        ShowSkillIcon(*Skills[i], skills.skills.at(i));
        // Frames not yet open at this level are dimmed: with two open, icons 0 and 1 keep their
        // colours and the rest turn grey.
        Skills[i]->color =
            Color::Hex(static_cast<int>(i) < AgentDef::GetSkillsFrameNum(agent->_lv) ? 0xffffff : 0x505868);
    }
    Root_Owned->SetActive(owned);
    Root_Sample->SetActive(!owned);
    // Ownership is tested first, so CanGrow isn't worked out for a sample.
    Mark_Grow->SetActive(owned && CanGrow(player, m_Agent));
    Button_Quest->SetActive(!m_IsVisit);
    // Grey is only a look: the button can still be tapped, and OnClickQuest then tells the reason.
    Button_Quest->Get<Sprite>()->Set(CheckOwnQuest(m_Agent) ? "button_gray" : "button_red");
    Button_Episode->SetActive(owned && IsEpisodeOpen(*agent));
    ShowMoves();
}
// At the ends of the row, and for whoever is only lent, there is nowhere to go.
void AgentPage::ShowMoves() {
    const bool is_own = !ShownAgent(CurrentPlayer(), m_Agent)->_is_sample;
    // The left end is the first agent of one's own and not the first row, because lent ones stand
    // before it. The order, left then right, must match the children of Root_Moves.
    const std::array can_move{is_own && m_Agent != FirstOwn(), is_own && m_Agent != m_Agents.back()};
    for (int i = 0; i < 2; ++i) {
        const Ref<SceneObject> button = Root_Moves->Child(i);
        button->Get<Sprite>()->Set(can_move.at(static_cast<std::size_t>(i)) ? "button_green" : "button_gray");
        button->Get<TouchArea>()->SetEnabled(can_move.at(static_cast<std::size_t>(i)));
    }
}

// Enough when only the choice changes: the order stays and the list doesn't scroll. m_Agent is set
// first, as the rows take their highlight from it.
void AgentPage::Show(AGENT_ID agent) {
    m_Agent = agent;
    List_Agents->Refresh();
    Show();
}
void AgentPage::OnClickAgent(int row) {
    const AGENT_ID agent = m_Agents[row];
    if (agent == m_Agent) return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The choice is remembered for the next opening, except on a visit, and written only if it
    // differs.
    if (!m_IsVisit && CurrentSettings().m_AgentID != agent) {
        CurrentSettings().m_AgentID = agent;
        SaveCurrentSettings();
    }
    Show(agent);
}

// ---- What to do with them -------------------------------------------------------------------------------------------

Routine AgentPage::OnClickEquip() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<EquipWindow>(m_Agent, !m_IsVisit);
    // Other equipment changes an agent's values, so the list is rebuilt as well and not just the
    // details.
    Refill();
}
Routine AgentPage::OnClickGrow() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<GrowAgentWindow>(m_Agent, GrowAgentWindow::Training, !m_IsVisit);
    Refill();
}
Routine AgentPage::OnClickDetail() {
    // The lesson waits for a tap on the skills and opens the details itself; without this they
    // could open twice.
    if (m_IsTaught) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<AgentDetail>(m_Agent, AgentDetail::Skills, !m_IsVisit);
    Show();
}
Routine AgentPage::OnClickFriendship() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<AgentDetail>(m_Agent, AgentDetail::Friendship, !m_IsVisit);
    Show();
}
Routine AgentPage::OnClickEpisode() { co_await PlayEpisode(*this, m_Agent); }
Routine AgentPage::OnClickLend() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<LendWindow>();
    Refill();
    // Asked again because the window may have changed who is lent, and it keeps its own copy.
    if (!m_IsVisit) co_await MarkLent();
}
Routine AgentPage::OnClickEmploy() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<EmployWindow>();
    Refill();
}
Routine AgentPage::OnClickQuest() {
    if (const Refusal why = CheckOwnQuest(m_Agent)) co_return void(Tell(why.Why()));
    // Home would tell others how strong the lent ones are now, but this way leads past it.
    if (Sys::DataStore()->m_IsOnline && m_Lent != LentAgents{}) co_await SendLentAgents(*this, m_Lent[0], m_Lent[1]);
    Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::TOWER, .event_id = OwnQuest(m_Agent)->event_id});
}

void AgentPage::OnClickOrder() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // Changes the stored order, which Refill reads, so it has to come before it.
    ChangeAgentOrder();
    m_Filter.camp = AGENT_CAMP::NONE;
    Refill();
}
Routine AgentPage::OnClickFilter() {
    // Drops the camp from a copy, so that the choice is offered agents of all camps and not just
    // of the one now shown; m_Filter stays untouched if the player backs out.
    AgentFilter all = m_Filter;
    all.camp = AGENT_CAMP::NONE;
    const List<AGENT_ID> agents = ListAgents(CurrentPlayer(), CurrentSettings()._AgentSort, all);
    const auto camp = co_await Open<CampChoice>(m_Filter.camp, agents);
    if (!camp) co_return;
    m_Filter.camp = *camp;
    Refill();
}
void AgentPage::Move(int by) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Perform(MoveAgent{m_Agent, by});
    // The order of the row itself has changed, so Show wouldn't do. Refill also scrolls to the
    // moved agent and renews the arrows, which may have reached an end.
    Refill();
}

}  // namespace zel
