/*
 * Guides the player through the agents' page and the growth window with numbered lines spoken by
 * Guide. Each lesson is checked with Lesson::IsDue, kept as a Lesson object while it runs and
 * closed with End after its last line. While m_IsTaught is set, the screens' own click routines
 * step back and the lesson opens windows or evolves the agent in their place.
 */
#include "screens/agents/lessons.h"

#include "data/actions/agents.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/params/common.h"
#include "data/player/user_game_data.h"
#include "screens/agents/detail.h"
#include "screens/agents/growth.h"
#include "screens/agents/page.h"
#include "screens/arms/feed.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/lesson.h"
#include "ui/widgets/buttons.h"

namespace zel {

namespace {

constexpr AGENT_ID kAnn{1};
constexpr Vec2 kBelow{0, -290};

// Finds by name, so the names used below have to match those of the objects on the page.
Ref<SceneObject> In(const Component& screen, const char* name) { return screen.Host().FindBelow(name); }

}  // namespace

// Her own page, and what she was born with.
Routine TeachAgents(AgentPage& page) {
    const int stage = Params::Cmn()->TutorialAgentSpecialClearStageId;
    // Left before the Lesson object exists, so a lesson that comes too early is neither begun nor
    // ended and can come up at a later visit.
    if (!Lesson::IsDue(&UserTutorialData::_clear_agent_special) ||
        CurrentPlayer().m_QuestUnlockData.GetUnlockParam(1)._stage_progress < stage)
        co_return;
    Lesson lesson(TUTORIAL_STATUS::AGENT_SPECIAL, &UserTutorialData::_clear_agent_special);
    // The page may have been on another agent; the numbers pointed at and the details opened below
    // have to belong to the same one.
    page.Show(kAnn);
    page.m_IsTaught = true;
    Guide& guide = Guide::Of(page);
    co_await guide.Say(2300, 2302, kBelow);
    guide.SetDispTutorialAttention(In(page, "Numbers"), false, true, true);
    co_await guide.Say(2303, kBelow);
    guide.SetDispTutorialAttention(In(page, "Worn"), true, true, true);
    co_await guide.Say(2304, kBelow);
    guide.SetDispTutorialAttention(In(page, "Sum"), true, true, true);
    co_await guide.Say(2305, kBelow);
    guide.RemoveTutorialAttention();
    co_await guide.Say(2306, 2308, kBelow);
    co_await guide.AskFor(In(page, "SkillRow"));
    {
        // Opened without awaiting it: co_await would hold the lesson until the player closes the
        // window. The guide is taken from the opened window, so the lines are spoken there and not
        // on the page behind it.
        const auto skills = Open<AgentDetail>(kAnn, AgentDetail::Skills);
        Guide& beside = Guide::Of(*skills.operator->());
        co_await beside.Say(2309, 2312, kBelow);
    }
    co_await guide.Say(2313, kBelow);
    const List<std::string> born{"agent_ability"};
    co_await ShowHelp(page, born);
    co_await guide.Say(2314, 2316, kBelow);
    co_await guide.AskFor(In(page, "SkillRow"));
    {
        const auto traits = Open<AgentDetail>(kAnn, AgentDetail::Traits);
        Guide& beside = Guide::Of(*traits.operator->());
        co_await beside.Say(2317, 2322, kBelow);
    }
    const List<std::string> worn{"weapon_ability"};
    co_await ShowHelp(page, worn);
    {
        const auto effects = Open<AgentDetail>(kAnn, AgentDetail::Effects);
        Guide& beside = Guide::Of(*effects.operator->());
        co_await beside.Say(2323, 2326, kBelow);
    }
    co_await guide.Say(2327, kBelow);
    // Gives the details button back to the page; until then OnClickDetail does nothing.
    page.m_IsTaught = false;
    lesson.End();
}

static Routine TeachTraining(GrowAgentWindow& window) {
    Lesson lesson(TUTORIAL_STATUS::AGENT_STG, &UserTutorialData::_clear_agent_stg, false);
    Guide& guide = Guide::Of(window);
    co_await guide.Say(1210, 1212, kBelow);
    // Needs the feed panel to be visible, which it is when the window opens on Training.
    guide.SetDispTutorialAttention(&window.Panel_Feed->Host(), false, true, true, 3, 4);
    co_await guide.Say(1213, 1221, kBelow);
    guide.RemoveTutorialAttention();
    lesson.End();
}

// She evolves herself, once, as a gift, and has more to tell then.
static Routine TeachEvolution(GrowAgentWindow& window) {
    Lesson lesson(TUTORIAL_STATUS::AGENT_EVO, &UserTutorialData::_clear_agent_evo);
    // Remembered because the lesson switches the window to Ann; the last line brings this agent
    // back.
    const AGENT_ID shown = window.Agent();
    window.ShowAgent(kAnn, GrowAgentWindow::Training);
    Guide& guide = Guide::Of(window);
    co_await guide.Say(1300, 1303, kBelow);
    co_await guide.AskFor(&window.Tab_Way->GetTabButton(GrowAgentWindow::Evolution)->Host());
    // Fills Panel_Evolve, which the steps below rely on and partly overwrite.
    window.OnChangeWay(GrowAgentWindow::Evolution);
    co_await guide.Say(1304, 1309, kBelow);
    // Evolved already, she gets no second gift, but the talk and the episode still follow.
    if (CurrentPlayer().m_AgentUnlockData.GetParam(kAnn)->_grow == 0) {
        // From here OnClickEvolve returns at once, so the tap asked for below doesn't lead to
        // SpendWindow.
        window.m_IsTaught = true;
        // Overwrites what OnChangeWay has just set: the reason against it goes and the button is
        // enabled, even if the player lacks what the step costs.
        window.Panel_Evolve->Label_Why->text = "";
        window.Panel_Evolve->Panel_Cost->Show(EvolveAgent{kAnn}.Foresee(CurrentPlayer()).cost, true);
        window.Panel_Evolve->Button_Evolve->SetDisable(false);
        co_await guide.Say(1310, 1311, kBelow);
        co_await guide.AskFor(&window.Panel_Evolve->Button_Evolve->Host());
        window.m_IsTaught = false;
        const AgentGrowth growth = *Perform(EvolveAgent{kAnn, true});
        // The list of used items is empty, as nothing is taken for the gift. The title fits
        // because the window is on Evolution.
        co_await window.ShowGrown(growth, {});
        // Replaces the panel prepared for the lesson with her real state.
        window.OnChangeWay(GrowAgentWindow::Evolution);
    }
    co_await guide.Say(1312, 1316, kBelow);
    co_await PlayEpisode(window, kAnn);
    co_await guide.Say(1317, 1321, kBelow);
    lesson.End();
    window.ShowAgent(shown, GrowAgentWindow::Training);
}

// One after the other, so that two lessons never talk at once. Evolution also waits for a lock
// level other than 0, and may therefore come at a later opening than training.
Routine TeachGrowth(GrowAgentWindow& window) {
    if (Lesson::IsDue(&UserTutorialData::_clear_agent_stg)) co_await TeachTraining(window);
    if (Lesson::IsDue(&UserTutorialData::_clear_agent_evo) &&
        CurrentPlayer().m_AgentUnlockData.GetEvolutionLockLevel() != 0)
        co_await TeachEvolution(window);
}

}  // namespace zel
