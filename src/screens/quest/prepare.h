// Before a battle: the stage with what it asks for and gives, and the party that is to go. It answers with the
// departure, which the scene then carries out; refused ones lead back here.
//
//   const auto window = Open<PrepareWindow>(choice);
//   while (const auto out = co_await window) …
#pragma once

#include "data/actions/quests.h"
#include "data/player/arms.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class AgentFigure;
class EnemyFrame;
class ItemIcon;
class StarRow;
class UICommonButton;
struct QuestStageData;

// A place in the party.
class PartyMember : public Component {
    COMPONENT(PartyMember, Component)
    Ref<Sprite> Face, Sprite_Kind, Sprite_Tag;
    List<Ref<Sprite>> Camps;
    Ref<Label> Label_Name, Label_Power, Label_Bonus;
    Ref<SceneObject> Root_Member, Root_Empty, Mark_Cat, Mark_Number;

    void Show(AGENT_ID agent, const QuestParty& party, bool has_tag_skill);
};

class PrepareWindow : public Window<SetOut> {
    COMPONENT(PrepareWindow, Window<SetOut>)
    Ref<Picture> Place, Picture_Event;
    Ref<AgentFigure> Leader, Former;  // who leads, and who has led until now
    Ref<Label> Label_Stage, Label_Advantage, Label_Cost, Label_Free, Label_Given, Label_Warning, Label_Auto,
        Label_NoContinue, Label_Random, Label_Foe, Label_About, Label_Ooparts, Label_Artifact;
    Ref<Sprite> Foe, Sprite_Enemies, Sprite_Advantage, Sprite_Points, Sprite_Key;
    Ref<ItemIcon> Item_First, Item_Master;
    List<Ref<PartyMember>> Members;
    List<Ref<EnemyFrame>> Bosses;
    List<Ref<Sprite>> Cats, Grounds;
    List<Ref<Label>> Missions;
    List<Ref<SceneObject>> MissionMarks, CatPlaces;
    Ref<SceneObject> Side, Board, Root_Ooparts, Root_Artifact, Root_Missions, Root_About, Button_Skip, Button_Auto,
        Mark_First, Button_Hard, Button_Turn;
    Ref<UICommonButton> Button_Go, Button_Recommend;
    Ref<Label> Label_Go, Label_Hard;

    void OnOpen(const StageChoice& choice);
    void Refresh();  // after what was spent or won meanwhile
    const StageChoice& Choice() const { return m_Choice; }
    void Lead(AGENT_ID agent) { put(0, agent); }

    Routine OnClickMember(int place);
    Routine OnClickBoss(int place);  // who waits there
    Routine OnHoldMember(int place);
    Routine OnClickGrow();     // on the way, as a stage may ask for it
    Routine OnClickEffects();  // what helps the party
    Routine OnClickTypes();    // which colour is strong against which
    void OnClickHard();        // the same stage, harder or not
    Routine OnClickCat(int place);
    void OnClickRecommend();
    void OnClickTurn();  // the last one first
    void OnClickAuto();
    void OnClickGo() { leave(false); }
    void OnClickSkip();

  private:
    void slideIn(int first);  // one part after the other; those of the stage begin at 2
    void showLeader();
    void showStage();
    void showPlace();
    void showBosses();
    void showGround();
    void showCost();
    void showMissions();
    void showAbout();  // in place of missions, where there are none
    void showButtons();
    bool areMissionsDone() const;
    void showParty();
    void showRelics();
    void showCats();
    void showAdvantage();
    void put(int place, AGENT_ID agent);
    bool isFixed() const;  // an event tells of one agent, who goes alone
    bool isCatPlaceOpen(int place) const;
    void leave(bool is_skip);
    ENEMY_ID parasite() const;  // that the bosses carry

    struct Part {
        Ref<SceneObject> object;
        Vec3 home;
        float from = 0;
        int step = 0;
    };
    std::vector<Part> m_Parts;
    AGENT_ID m_Leader{};
    StageChoice m_Choice;
    List<ENEMY_ID> m_Bosses;
    Ptr<QuestStageData> m_Stage;
    QuestParty m_Party;
    bool m_IsHardOpen = false, m_IsAutoOpen = false;
};

// Which camp cat comes along: its number in the inventory, or 0. A tap shows what one can do.
class CatWindow : public Window<int> {
    COMPONENT(CatWindow, Window<int>)
    Ref<RowList> List_Cats;
    Ref<Label> Label_Sort, Label_View, Label_Name, Label_Camp, Label_Skills;
    Ref<Sprite> Picture;
    Ref<StarRow> Stars_Shown;
    Ref<SceneObject> Button_None, Root_Shown;

    void OnOpen(const QuestParty& party, int current);
    void OnClickCat(int row);
    void OnClickTake() { Answer(m_Shown->_idx); }
    Routine OnHoldCat(int row);
    void OnClickNone() { Answer(0); }
    void OnClickSort();
    void OnClickDirection();
    void OnClickView();

  private:
    void show();
    void showOne();
    void seek();  // scrolls to the one that is shown
    List<Ptr<CampCatInventory>> m_Cats;
    Ptr<CampCatInventory> m_Shown;
    List<AGENT_ID> m_Members;
    int m_Current = 0;
};

}  // namespace zel
