// An agent grows: by training, evolution, aptitude and screws.
//
//   co_await Open<GrowAgentWindow>(agent);
#pragma once

#include "data/actions/agents.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "screens/arms/feed.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class GrowthCard;
class TabRow;

class GrowAgentWindow : public Window<> {
    COMPONENT(GrowAgentWindow, Window<>)
    Ref<AgentFigure> Figure;
    Ref<GrowthCard> Card;
    Ref<TabRow> Tab_Way;
    Ref<FeedPanel> Panel_Feed;
    Ref<EvolvePanel> Panel_Evolve;
    Ref<SceneObject> Button_Aptitudes;
    bool m_IsTaught = false;       // a lesson does what the button would
    List<Ref<SceneObject>> Marks;  // on the tabs: it could be done now

    enum Way { Training, Evolution, Aptitude, Screws };
    void OnOpen(AGENT_ID agent, int way = Training, bool may_change = true);  // false: its things are looked at only
    AGENT_ID Agent() const { return m_Agent; }
    void ShowAgent(AGENT_ID agent, int way);
    void OnChangeWay(int way);
    Routine OnClickGrow();
    Routine OnClickEvolve();
    Routine OnClickAptitudes();  // what all of them bring
    Routine OnClickFigure();     // all about who grows
    Routine ShowGrown(AgentGrowth growth, List<int> used);

  private:
    void ShowCard(const AgentGrowth& growth);

    AGENT_ID m_Agent{};
    Way m_Way = Training;
    bool m_MayChange = true;
    std::optional<TrainAgent> m_Train;
    std::optional<TurnScrews> m_Screws;
};

// Whether to read the episode that has just opened.
class EpisodeWindow : public Window<> {
    COMPONENT(EpisodeWindow, Window<>)
    Ref<Sprite> Face;
    Ref<Label> Label_Name;

    void OnOpen(AGENT_ID agent);
    void OnClickRead() { Answer(); }
};

// Plays the story of an agent; it ends with the story.
Routine PlayEpisode(Component& owner, AGENT_ID agent);

}  // namespace zel
