// Other players lend their agents. The choice of one: an empty record stands for going alone.
//
//   const auto helper = co_await Open<HelperWindow>(choice, party, nullptr, false);
#pragma once

#include "data/actions/quests_party.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "ui/common/window.h"

namespace zel {

class ProgressBar;
struct EntityBigBossData;
struct EntityOnlineAgentStatus;

class HelperWindow : public Window<Ptr<EntityOnlineAgentStatus>> {
    COMPONENT(HelperWindow, Window<Ptr<EntityOnlineAgentStatus>>)
    Ref<RowList> List_Helpers;

    // `boss`: of the battle that the player is about to join. Quick: with one blow, and no battle.
    void OnOpen(const StageChoice& choice, const QuestParty& party, Ptr<EntityBigBossData> boss, bool is_quick);
    Routine OnClickHelper(int row);
    Routine OnHoldHelper(int row);  // all about it
    Routine OnClickAlone();
    void OnClickHelp();
    void OnClickReload() { load(); }

  private:
    Routine load();
    Routine decide(Ptr<EntityOnlineAgentStatus> helper);
    bool isTaken(const EntityOnlineAgentStatus& helper) const;
    StageChoice m_Choice;
    QuestParty m_Party;
    Ptr<EntityBigBossData> m_Boss;
    bool m_IsQuick = false;
    int m_BossOwner = 0;  // who has called for help, and comes along as often as wanted
    List<Ptr<EntityOnlineAgentStatus>> m_Helpers;
};

// A slip of the finger costs points: what is about to happen is shown first.
class SetOutWindow : public Window<> {
    COMPONENT(SetOutWindow, Window<>)
    List<Ref<Sprite>> Faces;
    Ref<Sprite> Foe, Sprite_Points;
    Ref<Label> Label_Foe, Label_Hp, Label_Mood, Label_Cost, Label_Question;
    Ref<ProgressBar> Bar, Bar_Mood;
    Ref<SceneObject> Root_Party, Root_Boss, Mark_Helper, Mark_Free, Button_Go;

    // Nobody helps where there is no helper; whoever is struck in passing stands there instead of the party.
    void OnOpen(const StageChoice& choice, const QuestParty& party, AGENT_ID helper, Ptr<EntityBigBossData> struck);
    void OnClickGo() { Answer(); }
};

}  // namespace zel
