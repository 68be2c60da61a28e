/*
 * Lets the player raise one agent in several ways, and plays that agent's episode. OnChangeWay is
 * the hub: it picks the panel for the way, sets up the action behind it and puts the foreseen
 * result on the card. The click routines ask for consent in SpendWindow, run the action through
 * Perform, hand the resulting AgentGrowth to ShowGrown and return to OnChangeWay, which rebuilds
 * the window from the player's current data. m_Train and m_Screws stay empty until their way has
 * been shown.
 */
#include "screens/agents/growth.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/novel_def.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "engine/widget/label.h"
#include "screens/agents/detail.h"
#include "screens/agents/lessons.h"
#include "screens/arms/card.h"
#include "screens/arms/spend.h"
#include "screens/arms/teach.h"
#include "ui/common/learnt.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/figure.h"

namespace zel {

FIELDS(GrowAgentWindow, Figure, Card, Tab_Way, Panel_Feed, Panel_Evolve, Button_Aptitudes, Marks, OnChangeWay,
       OnClickGrow, OnClickEvolve, OnClickAptitudes, OnClickFigure)
FIELDS(EpisodeWindow, Face, Label_Name, OnClickRead)
PREVIEW(GrowAgentWindow, AGENT_ID{1}, 1)
PREVIEW(EpisodeWindow, AGENT_ID{1})

namespace {

// The experience bounds are those of the level reached, not of the one left: for a step from Lv 5
// to Lv 8 they are the thresholds of 8 and 9. Passing the same state twice gives a standstill,
// which ShowGrown uses to get the share of a single state.
GrowthCard::Level LevelOf(const AgentUnlockParam& before, const AgentUnlockParam& after) {
    const auto exp = [&](int level) { return AgentDef::GetNextLevelExp(after.GetInfo()._exp_grow, level); };
    return {before._lv,           after._lv,          after._exp, exp(after._lv), exp(after._lv + 1),
            before.GetMaxLevel(), after.GetMaxLevel()};
}
// Compares the agent's own and inherited values; what is worn is left out, so these totals can be
// lower than those on the agents' page. Attack is the sum of two fields, and both are needed on
// either side of the comparison.
List<GrownLine> LinesOf(const AgentGrowth& growth) {
    const AgentBaseParam before = growth.before.GetStatus() + growth.before.GetInheritStatus(),
                         after = growth.after.GetStatus() + growth.after.GetInheritStatus();
    return {{"総合力", before.GetTotal(), after.GetTotal()},
            {"HP", before._hp, after._hp},
            {"攻撃力", before._attack + before._base_attack, after._attack + after._base_attack},
            {"シールド", before._durability, after._durability}};
}

}  // namespace

Routine PlayEpisode(Component& owner, AGENT_ID agent) {
    // The novel is looked up by the agent's number. Without one the routine ends before the music
    // is touched, so nothing has to be resumed.
    const Novel_TblRow* novel = NovelDef::GetNovel(NOVEL_KIND::CHARA_EPISODE, static_cast<int>(agent));
    if (!novel) co_return;
    Sys::Sound()->PauseBGM();
    Sys::CmnUI()->NovelPlay(*novel, "agent_select");
    const auto ended = [] { return Sys::CmnUI()->IsNovelEnd; };
    // Waits for the story to finish; otherwise the music would start again while it is still
    // running, and callers would go on too early.
    co_await Until(ended);
    Sys::Sound()->ResumeBGM();
}

void EpisodeWindow::OnOpen(AGENT_ID agent) {
    Face->Set(FaceSprite(agent));
    Label_Name->text = AgentDef::GetName(agent);
}

void GrowAgentWindow::OnOpen(AGENT_ID agent, int way, bool may_change) {
    m_MayChange = may_change;
    ShowAgent(agent, way);
    // Not awaited: the window is already filled and usable, and a lesson, if one is due, runs on
    // top of it.
    TeachGrowth(*this);
}
void GrowAgentWindow::ShowAgent(AGENT_ID agent, int way) {
    // Has to come first, since OnChangeWay and ShowCard read m_Agent.
    m_Agent = agent;
    Figure->Show(*CurrentPlayer().m_AgentUnlockData.GetParam(agent));
    OnChangeWay(way);
}

// Also serves as a full redraw: the other routines call it with the current way after something
// has changed. The number must be one of Way, as it selects the tab as well.
void GrowAgentWindow::OnChangeWay(int way) {
    const UserGameData& player = CurrentPlayer();
    m_Way = static_cast<Way>(way);
    Tab_Way->SetSelect(way);
    const bool feeds = m_Way == Training || m_Way == Screws;
    Panel_Feed->Host().SetActive(feeds);
    Panel_Evolve->Host().SetActive(!feeds);
    Button_Aptitudes->SetActive(m_Way == Aptitude);
    // Check gives a Refusal, which counts as true when there is a reason against it, so a mark
    // lights up when there is none. Both marks are renewed whichever way is shown.
    Marks[0]->SetActive(!EvolveAgent{m_Agent}.Check(player));
    Marks[1]->SetActive(!RaiseAptitude{m_Agent}.Check(player));
    if (m_Way == Training) {
        // A new action each time, so items chosen earlier are dropped. The callback and
        // OnClickGrow read this same member, which keeps the preview and the real training in
        // step.
        m_Train.emplace(m_Agent);
        Panel_Feed->Show(*m_Train, Bound(this, [this] { ShowCard(m_Train->Foresee(CurrentPlayer())); }));
    } else if (m_Way == Screws) {
        m_Screws.emplace(m_Agent);
        Panel_Feed->Show(*m_Screws, Bound(this, [this] { ShowCard(m_Screws->Foresee(CurrentPlayer())); }));
    } else {
        const bool evolves = m_Way == Evolution;
        const AgentGrowth growth =
            evolves ? EvolveAgent{m_Agent}.Foresee(player) : RaiseAptitude{m_Agent}.Foresee(player);
        // Two different questions: Ready goes to Cover and Check goes to Show as the reason why
        // the step can't be done now.
        const Refusal never = evolves ? EvolveAgent{m_Agent}.Ready(player) : RaiseAptitude{m_Agent}.Ready(player);
        const Refusal why = evolves ? EvolveAgent{m_Agent}.Check(player) : RaiseAptitude{m_Agent}.Check(player);
        // Evolution ends with the agent's highest grow, aptitude with a limit that depends on the
        // agent's type. Once done, the step text has no arrow, as there is no next value to name.
        const bool is_done = evolves ? growth.before.IsGrowMax()
                                     : growth.before._aptitude >= AgentDef::GetMaxAptitude(AgentDef::GetType(m_Agent));
        // Also of what only opens later one sees what it will bring.
        const std::string step =
            is_done   ? (evolves ? "最大Lv MAX" : "才能開花Lv MAX")
            : evolves ? fmt::format("最大Lv {} → {}", growth.before.GetMaxLevel(), growth.after.GetMaxLevel())
                      : fmt::format("才能開花Lv {} → {}", growth.before._aptitude, growth.after._aptitude);
        Panel_Evolve->HideCopies();
        Panel_Evolve->Show(step, growth.cost, why);
        Panel_Evolve->Cover(never, !is_done);
        Panel_Evolve->Button_Evolve->Host().GetBelow<Label>()->text = evolves ? "進化する" : "開花する";
        ShowCard(growth);
    }
    // Only these two are explained from here; training and evolution have their lessons in
    // TeachGrowth.
    if (m_Way == Aptitude) TeachOnce(FIRST_INFO::FIRST_AGENT_APTITUDE, {"aptitude"});
    if (m_Way == Screws) TeachOnce(FIRST_INFO::FIRST_AGENT_SCREW, {"screw"});
}
// Name and stars are taken from the state before, so the card keeps the present stars while its
// levels and lines show what would come.
void GrowAgentWindow::ShowCard(const AgentGrowth& growth) {
    Card->ShowName(AgentDef::GetName(m_Agent), growth.before._grow, growth.before.GetMaxGrow());
    Card->ShowLevel(LevelOf(growth.before, growth.after));
    Card->ShowLines(LinesOf(growth));
}

// Takes its arguments by value, since it goes on after the caller's expression is over. m_Way must
// still be the way that was just used, because titles and lines depend on it.
Routine GrowAgentWindow::ShowGrown(AgentGrowth growth, List<int> used) {
    const AgentUnlockParam &before = growth.before, &after = growth.after;
    const GrowthCard::Level was = LevelOf(before, before), is = LevelOf(after, after);
    // Indexed by Way, so the order has to follow that enum. A great success replaces the title
    // whatever the way.
    constexpr const char* kTitles[] = {"強化成功！", "進化成功！", "才能開花！", "強化成功！"};
    GrownShow show{.title = growth.is_great ? "大成功！" : kTitles[m_Way], .is_great = growth.is_great};
    show.change = m_Way == Evolution ? "Evolve" : m_Way == Aptitude ? "Bloom" : "";
    show.atlas = "Faces";
    show.sprite = StandSprite(m_Agent);
    show.width = 440;
    show.height = 660;
    show.used = std::move(used);
    show.lines = LinesOf(growth);
    if (m_Way == Training) {
        // Level and progress in one number: Lv 12 with half of the bar filled becomes 12.5. The
        // cap at 0.99 keeps a full bar from reading as the next level, so Lv 12 with a share of 1
        // gives 12.99 and not 13.
        show.level = static_cast<float>(before._lv) + std::min(was.Share(), 0.99f);
        show.new_level = static_cast<float>(after._lv) + std::min(is.Share(), 0.99f);
        show.highest = after.GetMaxLevel();
        show.exp = after._exp - before._exp;
    }
    // Put in front, so that the value this step is about stands above the total.
    if (m_Way == Evolution)
        show.lines.insert(show.lines.begin(), {"最大Lv", before.GetMaxLevel(), after.GetMaxLevel()});
    if (m_Way == Aptitude) show.lines.insert(show.lines.begin(), {"才能開花Lv", before._aptitude, after._aptitude});
    show.stars = before._grow;
    show.new_stars = after._grow;
    show.most_stars = after.GetMaxGrow();
    show.news = growth.News();
    co_await Open<GrownWindow>(show);
    // Comes after the result window has closed, and covers what was learnt since the old level.
    co_await TellLearnt(*this, LearntSince(after, before._lv));
}

Routine GrowAgentWindow::OnClickGrow() {
    // Everything but Training is taken for Screws here, which holds because the feed panel is
    // shown for these two alone. OnChangeWay has filled the matching optional by then.
    const AgentGrowth seen = m_Way == Training ? m_Train->Foresee(CurrentPlayer()) : m_Screws->Foresee(CurrentPlayer());
    const std::string step =
        m_Way == Training ? fmt::format("Lv {} → {}", seen.before._lv, seen.after._lv) : std::string("基礎強化");
    const bool goes = co_await Open<SpendWindow>(step, seen.cost);
    Panel_Feed->Refresh();  // there may be more gold now
    if (!goes) co_return;
    const List<int> used = m_Way == Training ? m_Train->items : m_Screws->items;
    const auto grown = m_Way == Training ? Perform(*m_Train) : Perform(*m_Screws);
    // Perform can still refuse after consent was given. The chosen items then stay as they are,
    // because OnChangeWay isn't reached.
    if (!grown) {
        Tell(grown.refused.Why());
        co_return;
    }
    co_await ShowGrown(*grown, used);
    OnChangeWay(m_Way);
}
Routine GrowAgentWindow::OnClickEvolve() {
    // During the lesson TeachEvolution performs the step itself; without this the tap would open
    // SpendWindow too.
    if (m_IsTaught) co_return;
    const AgentGrowth seen = m_Way == Evolution ? EvolveAgent{m_Agent}.Foresee(CurrentPlayer())
                                                : RaiseAptitude{m_Agent}.Foresee(CurrentPlayer());
    const StarStep stars{seen.before._grow, seen.after._grow, seen.after.GetMaxGrow()};
    // A refusal to spend still redraws the panel, as the player's gold may have changed in the
    // meantime.
    if (!co_await Open<SpendWindow>(Panel_Evolve->Label_Step->text, seen.cost, stars)) co_return OnChangeWay(m_Way);
    const auto grown = m_Way == Evolution ? Perform(EvolveAgent{m_Agent}) : Perform(RaiseAptitude{m_Agent});
    if (!grown) {
        Tell(grown.refused.Why());
        co_return;
    }
    List<int> used;
    for (const ItemIdCount& item : grown->cost.items) used.push_back(item.item_id);
    co_await ShowGrown(*grown, used);
    // True only for the step that opens the episode; later steps find it open before and after,
    // and don't ask again.
    if (IsEpisodeOpen(grown->after) && !IsEpisodeOpen(grown->before)) {
        if (co_await Open<EpisodeWindow>(m_Agent)) co_await PlayEpisode(*this, m_Agent);
    }
    OnChangeWay(m_Way);
}
Routine GrowAgentWindow::OnClickFigure() {
    if (m_IsTaught) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await Open<AgentDetail>(m_Agent, AgentDetail::Skills, m_MayChange);
    // What was chosen to be used up stays, though there may be less of it and of gold.
    if (Panel_Feed->Host().ActiveSelf())
        Panel_Feed->Refresh();
    else
        OnChangeWay(m_Way);
}
Routine GrowAgentWindow::OnClickAptitudes() { co_await Open<AgentDetail>(m_Agent, AgentDetail::Aptitudes); }

}  // namespace zel
