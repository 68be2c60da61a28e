// Battles against big bosses in which players help each other: those that can be joined, results, old ones and unknown
// bosses; and the boss of one of them before the battle.
//
//   while (const auto wish = co_await Open<RescueWindow>()) …
#pragma once

#include "data/actions/quests_party.h"
#include "engine/widget/label.h"
#include "engine/widget/row_list.h"
#include "engine/widget/sprite.h"
#include "engine/widget/values.h"
#include "net/records/big_boss.h"
#include "ui/common/window.h"

namespace zel {

class RaidNews;
class TabRow;
class UICommonButton;
class UIUserBPMini;

// "00:12:34" down to a moment of the server's clock.
class RaidClock : public Component {
    COMPONENT(RaidClock, Component)
    DateTime end;

  protected:
    void OnFrame() override;
};

struct RescueWish {
    enum Kind { Fight, Result, Event } kind = Fight;
    Ptr<EntityBigBossData> battle;
    int event_id = 0;
};

class RescueWindow : public Window<RescueWish> {
    COMPONENT(RescueWindow, Window<RescueWish>)
    Ref<TabRow> Tab_Kind;
    Ref<RowList> List_Battles;
    Ref<Label> Label_Title, Label_Count;
    Ref<UIUserBPMini> Points;
    Ref<SceneObject> Badge_Results, Button_Event;

    void OnOpen(int tab);
    Routine OnChangeKind(int tab);
    void OnClickBattle(int row);
    void OnClickRefresh() { OnChangeKind(m_Tab); }
    void OnClickEvent() { Answer({RescueWish::Event, nullptr, m_Event}); }
    Routine OnClickPoints();

  private:
    void fill(SceneObject& row, int i);
    void showPoints();
    void countResults(int unseen);
    Routine emptySoon();
    int m_Tab = 0, m_Event = 0;
    bool m_IsFull = false;
    Routine m_Emptying;
    List<Ptr<EntityBigBossData>> m_Battles;
};

// A big boss before the battle, be it one that goes on or a new one (NewBoss). It answers how the player wants to meet
// it.
enum class BossWish { Fight, Quick, Skip };  // quick: one blow, without a battle

class BossPage : public Window<BossWish> {
    COMPONENT(BossPage, Window<BossWish>)
    Ref<Sprite> Face, Aura, Sprite_Type;
    Ref<Label> Label_Kin, Label_Name, Label_Hp, Label_Mood, Label_Owner, Label_Count, Label_Cost, Label_Wait,
        Label_Words, Label_Moving;
    Ref<ProgressBar> Bar, Bar_Mood;
    Ref<RaidNews> News;
    Ref<RaidClock> Ends;
    Ref<UICommonButton> Button_Call;
    Ref<SceneObject> Button_Quick, Button_Skip, Button_End, Button_Points, Root_Running, Root_Battle;

    void OnOpen(Ptr<EntityBigBossData> battle, List<Ptr<EntityBigBossBattleLog>> log);
    const Ptr<EntityBigBossData>& Battle() const { return m_Battle; }
    void Refresh();

    void OnClickGo() { Answer(BossWish::Fight); }
    void OnClickQuick() { Answer(BossWish::Quick); }
    void OnClickSkip() { Answer(BossWish::Skip); }
    Routine OnClickCall();
    Routine OnClickMembers();
    Routine OnClickLog();
    Routine OnClickEnd();
    Routine OnClickPoints();
    void OnClickMoving();

  protected:
    void OnFrame() override;

  private:
    void show();
    Routine ask();
    Ptr<EntityBigBossData> m_Battle;
    List<Ptr<EntityBigBossBattleLog>> m_Log;
    std::size_t m_Told = 0;  // lines of it
    float m_Time = 0;
    bool m_IsAsking = false;
};

// Whom the player would find on that stage.
Ptr<EntityBigBossData> NewBoss(const StageChoice& choice);

// One blow, reckoned by the server.
class QuickRescueShow : public Window<> {
    COMPONENT(QuickRescueShow, Window<>)
    Ref<Picture> Place;
    Ref<Sprite> Face, Flash, Aura;
    Ref<Label> Label_Damage;

    void OnOpen(const EntityBigBossData& battle, int damage);
    void OnClickSkip();  // to the blow

  private:
    Routine play(ENEMY_ID boss, int lv, int damage);
    bool m_MaySkip = false, m_IsSkipped = false;  // by a tap, once it has begun
};

}  // namespace zel
