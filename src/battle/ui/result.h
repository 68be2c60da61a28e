// The end of a battle.
#pragma once

#include "battle/records/battle_setting.h"
#include "data/defs/reward.h"
#include "engine/object/routine.h"
#include "engine/widget/row_list.h"
#include "ui/anim/move.h"
#include "ui/widgets/counters.h"

namespace zel {

enum class QUEST_RESULT : int;

class AgentFigure;
class AnimControlBase;
class AnimUIWidgetAlpha;
enum class SE_NAME : int;
class BattleUIQuestResultAgentFrame;
class ISound;
class SoundBase;
struct Rewards;
struct UserGameData;

// Says who has won.
class BattleUIWinLose : public Component {
    COMPONENT(BattleUIWinLose, Component)
    void StartPerform(QUEST_RESULT result, bool last_leave);  // `last_leave`: stays until SetDispOff
    void SetDispOff();                                        // a defeat fades
    bool IsActive() const { return _isActive; }

  private:
    void end();
    Ref<SceneObject> _Root_Win, _Root_Lose;
    List<Ref<AnimControlBase>> _Anims_Win, _Anims_Lose;
    Ref<AnimUIWidgetAlpha> _Anim_Off;
    float _DispEndWait = 3;
    bool _isActive = false, _lastLeave = false;
};

// What the battle brought, page by page: the missions of the stage with gold and items, and what the agents have
// learnt: one after the other, or a party at once.
class BattleUIQuestResultDialog : public Component {
    COMPONENT(BattleUIQuestResultDialog, Component)
    void Open(const Ptr<BattleSetting>& setting, const Ptr<UserGameData>& userGameData);
    void OnClickConfirm();  // the next page, or the end of this one's animation
    void OnClickSkip();     // anywhere else: only that end, and then the next agent
    bool IsTelling() const { return m_Page == Page::Rewards || !m_News.Done(); }  // boxes stand before the page

    // Told one by one: before the first page, and once the stars of the missions shine.
    List<QuestIncentiveData> m_Rewards, m_MissionRewards;

  protected:
    void OnFrame() override;

  private:
    enum class Page { Rewards, Tower, Items, Agent, End };
    bool isParty() const { return m_BtlSetting->IsBattleModeTag() || m_BtlSetting->IsBattleModeTagMTM(); }
    bool hasMissions() const { return m_BtlSetting->m_IsChallengeMission && !m_BtlSetting->m_ChallengeMissionComplete; }
    void open(Page page);
    bool hasMoreAgents() const { return !isParty() && m_AgentSeqNum + 1 < m_AgentSeqLast; }
    bool hurry();  // false when nothing moves
    void pop(SceneObject& object, SE_NAME se, float delay);
    void openTower();  // without an end: how far one got
    void openMissions();
    void openItems();
    struct Found;
    Ref<RowList> listFor(const Found& found);
    void openAgent();
    void addExp(float share);
    Routine tell(List<QuestIncentiveData> rewards);
    Routine tellRewards();
    Routine tellNews();
    Routine tellLearnt();

    Ptr<BattleSetting> m_BtlSetting;
    Ptr<UserGameData> m_UserGameData;
    Page m_Page = Page::End;
    int m_AgentSeqNum = 0, m_AgentSeqLast = 0;  // agents of one's own come first
    float m_Timer = 0;
    struct Pop {
        Ref<AnimControlBase> anim;
        std::shared_ptr<ISound> sound;
        double begins;
    };
    std::vector<Pop> m_Pops;  // on this page
    Routine m_News;           // boxes that the player reads before the page turns
    Ref<Label> Label_AreaName;
    Ref<SceneObject> Root_Mission, Root_GetItem, Root_Agent, Button_Next;

    List<Ref<Label>> Label_Missions;
    List<Ref<SceneObject>> Sprite_Mission_Clears;
    Ref<Label> Label_CompleteItem;

    Ref<SceneObject> Root_Tower;
    Ref<Sprite> Face_Tower;
    Ref<CmnUICounterLabel> Counter_Tower_Floor, Counter_Tower_Turn, Counter_Tower_Score;

    Ref<CmnUICounterLabel> Counter_Gold, Counter_Score;
    Ref<Label> Label_ScoreBonus;
    Ref<RowList> List_Few, List_Many, List_Low;  // the last one below the missions
    Ref<AgentFigure> Winner;
    Ref<SceneObject> Rays;
    Ref<Label> Label_NoItem;

    Ref<BattleUIQuestResultAgentFrame> AgentFrame;
    List<Ref<BattleUIQuestResultAgentFrame>> ResultAgentFrames, m_Shown;
    Ref<SoundBase> m_Voice;
};

}  // namespace zel
