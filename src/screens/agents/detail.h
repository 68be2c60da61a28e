// All about an agent, also about one who isn't here yet: as a gacha lends it, or as strong as it can become.
//
//   co_await Open<AgentDetail>(agent);
//   co_await Open<AgentDetail>(agent, AgentDetail::Friendship);
//   co_await Open<AgentDetail>(AtItsBest(agent));              // also one who is here, as gachas advertise them
#pragma once

#include "engine/widget/row_list.h"
#include "ui/common/window.h"
#include "ui/widgets/tiles.h"

namespace zel {

NUMBER_ID(AGENT_ID);
class AgentFigure;

struct AgentUnlockParam;
struct ArmsInventory;

Ptr<AgentUnlockParam> AtItsBest(AGENT_ID id);

class AgentDetail : public Window<> {
    COMPONENT(AgentDetail, Window<>)
    enum Page { Skills, Traits, Worn, Effects, Friendship, Aptitudes, Story };

    Ref<AgentFigure> Figure;
    Ref<Sprite> Sprite_Kind;
    Ref<Label> Label_Name, Label_Camp, Label_Level, Label_Names, Label_Values, Label_Added;
    Ref<StarRow> Stars;
    Ref<TabRow> Tab_Page;
    Ref<RowList> List_Rows;
    Ref<SceneObject> Button_Episode;

    // may_change: what a player's own agent wears can be marked and made stronger.
    void OnOpen(AGENT_ID agent, int page = Skills, bool may_change = false);
    void OnOpen(const Ptr<AgentUnlockParam>& agent, int page = Skills);  // also somebody else's
    void OnChangePage(int page);
    Routine OnClickRow(int row);
    Routine OnClickEpisode();

  private:
    struct Row {
        std::string title, text, note;
        bool on = true;             // it has that already
        std::string atlas, sprite;  // without: a plain row
        Ptr<ArmsInventory> item;    // a tap tells all about it
        std::string number;         // on its picture
        float share = -1;           // of the way to the next level
    };
    void Fill(int page);
    void AddSkills();
    void AddTraits();
    void AddWorn();
    void AddEffects();
    void AddFriendship();
    void AddAptitudes();
    void AddStory();
    Ptr<AgentUnlockParam> m_Agent;
    bool m_MayChange = false;
    List<Row> m_Rows;
};

}  // namespace zel
