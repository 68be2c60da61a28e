// The big boss above the board, which makes room for it: what it has left, how angry it is, and when it strikes.
//
//   ui.m_UIBossStatus->Open(enemies.m_BigBoss);     // once it is there
//   ui.m_UIBossStatus->ApplyHP(true);               // after a blow
#pragma once

#include "battle/board/marks.h"
#include "battle/model/enemy.h"
#include "battle/model/views.h"
#include "ui/widgets/counters.h"

namespace zel {

enum class ENEMY_CONDITION : int;

struct EnemyParam;

class BattleUIRaidStrip;
enum class SE_NAME : int;
enum class BIG_BOSS_POSE { INIT = -1, IDLE, DAMAGE, ATTACK, SKILL, DOWN };

class BattleUIBossStatus : public Component, public EnemyView {
    COMPONENT(BattleUIBossStatus, Component)
    Ptr<Enemy> m_Enemy;
    bool m_IsActive = false;  // since Open

    void Open(const Ptr<Enemy>& em);
    void StartEnemyHide();  // it fades away

    void UpdateEmParam() override;    // all but the conditions
    void ApplyHP(bool runs = false);  // what is left of its life; the bar may run there
    void ApplyState();
    void ApplyConditions();
    void ApplyWall();  // of its guards, as long as they stand
    void SetDispCondition(ENEMY_CONDITION condition, bool flag) override;

    void SetEmTurn(int turn);
    void SetEmSkillTurn(int turn);
    void SetEmCntDown(int turn);
    void SetEmTurnlabel();  // what it waits for
    void SetPose(BIG_BOSS_POSE pose);
    void Flinch();                                                              // a blow has hit it
    bool IsAnimStateIdol() const { return !m_Anim_BossScale->IsActiveAnim(); }  // it has done what it was doing
    void SetDispShield(bool flag);

    // Where it stands, and where that leaves the board.
    struct Place {
        RECORD(Place)
        Vec2 board, card, figure;
        float scale = 1, size = 1;  // of board and figure
        float edge = 0;             // the board's right one; the figure stands between it and the window's
        float face = 0;             // above the figure's middle
    };
    Ref<SceneObject> m_Face;        // where effects and numbers show
    Ref<BattleUIRaidStrip> m_Raid;  // who else fights it
    void Shake() { m_Shaker->StartShake(); }
    void HideBoard() {
        for (const Ref<SceneObject>& part : m_Board) part->SetActive(false);
    }

  protected:
    void OnFrame() override;

  private:
    void hold(const char* pose, float seconds);
    void rest();
    void makeRoom(float seconds);
    void showAura();
    const EnemyParam& param() const { return *m_Enemy->_Param; }
    void refresh();
    void setBossColor(Color color, bool is_anim);

    Ptr<Atlas> m_Poses;
    float m_PoseTime = 0, m_Breath = 0;  // until it rests again
    bool m_Falls = false;                // a beaten one doesn't lie down before that is shown
    Ref<Sprite> m_Texture_Boss, m_Sprite_Type, m_Sprite_Shield, m_Shield_Gauge_Sprite, m_Sprite_SkillStandby;
    Ref<AnimUISpriteColor> m_Anim_BossColor;
    Ref<AnimUIScale> m_Anim_BossScale;
    Ref<AnimUIWidgetAlpha> Anim_TexEnemy, m_Anim_State, m_Anim_Break, m_Anim_SkillTurn;
    Ref<Label> m_Label_Name, m_Label_Hp, m_Label_Turn, m_Label_TurnText, m_Label_Countdown, m_Label_SkillTurn;
    Ref<CmnUICounterSprite> m_CounterSprite_HP, m_CounterSprite_State;
    Ref<SceneObject> m_EmTurnObj, m_EmSkillTurnObj, m_Obj_Countdown, m_EmBreakObj, m_Shield_Gauge;
    Ref<Widget> m_Sprite_Break, m_Sprite_BurstMode, m_Sprite_State_Gray;
    Ref<AnimLocalScale> m_Anim_Turn, m_Anim_CntDown;
    Ref<BattleIconConditionShowOrder> m_IconOrder;
    Ref<SceneObject> m_Figure;
    Ref<ShakeActor> m_Shaker;
    void tell(int effect, SE_NAME se) const;
    Ref<Sprite> m_Aura;
    Ref<SceneObject> m_Wall;                // of its guards
    int m_AuraEffect = 0;                   // that is seen; 0: none yet
    Ref<Label> m_Label_Kin, m_Label_Awake;  // what it can be hit as; how many of its powers are awake
    List<Ref<SceneObject>> m_Board;         // with all that lies over it
    List<Ref<SceneObject>> m_Party;         // what makes way together with the board,
    std::vector<Vec3> m_Homes;              // and where it is else
    std::vector<Tween> m_Moves;             // of both
    Place m_Above, m_Beside;
    float m_View = 0;  // how wide it was
};

}  // namespace zel
