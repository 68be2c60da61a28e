// How far the battle has come: enemies until the next boss, bosses that are left, and what was found.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/layout.h"
#include "engine/widget/sprite.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

class BattleUIStatus;
struct BattleSetting;
struct PlayerParam;

// Whoever leads runs along with the mark, faster the further the battle has come.
class BattleUIProgressAnimation : public Component {
    COMPONENT(BattleUIProgressAnimation, Component)
    NESTED_ENUM(PLAY_STATE, IDLE, WALK, RUN_1, RUN_2)
    PLAY_STATE state = PLAY_STATE::IDLE;

  protected:
    void OnFrame() override;

  private:
    float m_Time = 0;
};

// Who still stands in the way, fewer and fewer; then the boss's picture in place of the skull.
class BattleUIEnemyProgressView : public Component {
    COMPONENT(BattleUIEnemyProgressView, Component)
    void SetProgress(float progress, bool init);
    void SetBossApper(const Sprite* boss, bool init);  // null: it has fallen

  private:
    void show(SceneObject& object, bool shown, bool init);
    List<Ref<Sprite>> Group;
    Ref<Sprite> Boss, Skull;
    int m_Passed = 0;
};

class BattleUIBattleProgressBar : public Component {
    COMPONENT(BattleUIBattleProgressBar, Component)
    Ref<SceneObject> m_ObjCurrentMark;  // wanders along the gauge

    void SetUp(const Ptr<BattleSetting>& setting, const Ref<BattleUIStatus>& status_ui);
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param);  // who runs along
    void ApplyParam(bool update, bool init);                // after enemies have fallen
    void ApplyFloor();                                      // of a tower
    void SetDispBossApper(bool flag, bool init);
    int CommentLevel() const;  // what somebody would say now, from 1 to 4

  private:
    void applyProgress(bool init);
    Ptr<BattleSetting> m_Setting;
    Ref<BattleUIStatus> m_StatusUI;
    int m_Step = 0, m_StepMax = 0;  // bosses
    float m_Progress = 0;
    Ref<SceneObject> m_Root_BossCount, m_Root_Floor, m_Root_BossGauge;
    Ref<Label> m_Label_BossCount, m_Label_Floor;
    Ref<Sprite> m_Sprite_ProgressGauge, m_BossMark;
    float m_Mark_Start_X = -200, m_Mark_End_X = 200;
    Ref<AnimSlidePos> m_Anim_CurrentMark;
    Ref<AnimUIFilled> m_Anim_CurrentGauge;
    Ref<AnimUIWidgetAlpha> m_Anim_Alpha_BossBlink;
    Ref<BattleUIProgressAnimation> m_ProgressAnimation;
    Ref<BattleUIEnemyProgressView> m_EnemyProgressView;
};

// Tells that a boss comes in so many turns.
class BattleUIBossCountdown : public Component {
    COMPONENT(BattleUIBossCountdown, Component)
    bool _isActive = false;

    void StartPerform(int num);
    void OnClickSkip() { end(); }

  private:
    void end();
    Ref<Label> _Label_Num;
    Ref<AnimUIWidgetAlpha> _Anim_On, _Anim_Off;
};

// What enemies have left, the newest on top.
class BattleUIDropList : public Component {
    COMPONENT(BattleUIDropList, Component)
    Ref<Grid> m_Grid;
    Ref<Sprite> m_Sprite_DropChestBase, m_Sprite_DropGoldBase;

    void AddDrop(int rank, bool is_anim);
    void AddGold(int count, bool is_anim);

  private:
    Ref<Sprite> add(const Ref<Sprite>& base, bool is_anim);
    List<Ref<SceneObject>> m_ObjList;  // the oldest first
};

}  // namespace zel
