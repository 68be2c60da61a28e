// A panel of the board: what it is, who stands on it, how it falls and how it looks.
#pragma once

#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/records/compute_result.h"
#include "data/defs/enums/agent.h"
#include "engine/motion/sprite_frames.h"
#include "engine/motion/tween.h"
#include "engine/widget/collider.h"
#include "engine/widget/label.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

class BattleGridMap;
class BattleIconConditionShowOrder;
class BattleIconPerformer;
class PanelEnemyLook;

class BattleIcon : public Component, public EnemyView {
    COMPONENT(BattleIcon, Component)
    NESTED_ENUM(STATE, NONE, MOVE, FALL, STOP, STOP_TO_FALL_WAIT, FIX_STOP, SUPPLY, FLUSH, MAX_NUM)

    STATE m_State{};
    BTL_ICON_KIND m_Kind{};
    int m_Row = 0, m_Col = 0;
    BTL_ICON_EFFECT m_Effect{};
    BTL_ICON_EFFECT_SUB_TYPE m_SubEffect{};
    BTL_ICON_GUN_TYPE m_GunType{};
    BTL_ICON_STATUS m_Status{};
    int m_StatusRequireTurn = 0, m_StatusDurability = 0, m_StatusDmg = 0;
    bool m_IsBossEffectStatus = false;
    BTL_PL_STATUS m_TrapBadStatus{};  // what treading on grass gives, and how likely
    int m_TrapBadStatusRate = 0;
    bool m_IsDoping = false;
    BTL_ICON_DOPING m_DopingType{};
    int m_AgentSetId = 0;  // whose skill made it
    float m_OriginalPanelBaseRate = 0, m_OriginalPanelArmsRate = 0;
    bool m_IsGetBread = false;
    BREAD_KIND m_GetBreadKind{};
    bool m_IsGetBomb = false;
    Ptr<Enemy> m_Enemy;

    Ptr<BattleIconComputeResult> m_ComputeResult = Make<BattleIconComputeResult>();  // of the current step
    List<Ptr<BattleIconComputeResult>> m_AllComputeResults;                          // one for each hit on an enemy

    Ref<BattleIconPerformer> m_IconPerformer;
    Ref<BattleIconConditionShowOrder> m_IconOrder;  // null until an enemy has stood here
    Ref<ShakeActor> m_Shaker;

    void Reset();  // blank, for whoever needs a panel next

    // What it is.
    void ApplyKind(BTL_ICON_KIND kind, bool isUpdateSprite);
    void ApplyStatus(BTL_ICON_STATUS status, bool isUpdateUI);
    void ApplyStatus() { updateStatusIcon(); }
    void ApplyTrapBadStatus(BTL_PL_STATUS bad_status, int rate);
    void ResetStatus();
    void SetBossEffectStatus(bool flag) { m_IsBossEffectStatus = flag; }
    void SetDoping(bool flag, BTL_ICON_DOPING type) { m_IsDoping = flag, m_DopingType = type; }
    void ApplyCure();
    void ApplyRepair();
    void ApplyRivercia();

    BattleMapInfo& MapInfo() const;
    BTL_MAP_STATUS MapStatus() const { return MapInfo().m_Status; }

#define PANEL_STATUS(Question, status) \
    bool Question() const { return m_Status == BTL_ICON_STATUS::status; }
#define PANEL_EFFECT(Question, effect) \
    bool Question() const { return m_Effect == BTL_ICON_EFFECT::effect; }
#define PANEL_CELL(Question, status) \
    bool Question() const { return MapStatus() == BTL_MAP_STATUS::status; }
#include "battle/model/panel_questions.inc"

    bool IsAttack() const { return m_Kind == BTL_ICON_KIND::ATTACK && !IsTypeAttack(); }
    bool IsEnergy() const { return m_Kind == BTL_ICON_KIND::ENERGY; }
    bool IsRepair() const { return m_Kind == BTL_ICON_KIND::REPAIR; }
    bool IsHerb() const { return m_Kind == BTL_ICON_KIND::HERB; }
    bool IsEnemy() const { return m_Kind == BTL_ICON_KIND::ENEMY; }
    bool IsTypeAttack() const { return m_GunType != BTL_ICON_GUN_TYPE::NORMAL; }
    bool IsShellPanel() const { return m_Kind == BTL_ICON_KIND::ATTACK && IsTypeAttack(); }
    bool IsGoldShellPanel() const { return m_Kind == BTL_ICON_KIND::ATTACK && m_GunType == BTL_ICON_GUN_TYPE::COMBO; }
    bool IsOriginalShellPanel() const;
    bool IsAmpulPanel() const { return m_IsDoping && m_DopingType == BTL_ICON_DOPING::AMPUL; }
    bool IsSerumPanel() const { return m_IsDoping && m_DopingType == BTL_ICON_DOPING::SERUM; }

    bool IsHighPanel() const { return m_Effect == BTL_ICON_EFFECT::HIGH || IsXmasOriginalPanel(); }
    bool IsTargetCurePanel() const;
    bool IsHalloweenPanel() const;
    bool IsAttackOriginalPanel() const;
    bool IsSwordPanel() const;
    bool IsThrustPanel() const;
    bool IsHammerPanel() const;
    bool IsGunClawPanel() const;
    bool IsSpearPanel() const;
    bool IsTypeAttackOriginalPanel() const;
    bool IsOriginalPanel() const;

    bool IsFlame() const;
    bool IsBomb() const;
    bool IsBombPanel() const;        // any that counts down
    bool IsDurabilityPanel() const;  // takes hits before it goes
    bool IsTrapStatus() const { return m_Status != BTL_ICON_STATUS::NORMAL; }
    bool IsAbnormalStatus() const { return IsTrapStatus() || IsTargetCurePanel(); }

    bool IsTrace(bool rock_through) const;
    bool IsGet() const;  // a trace takes it
    bool IsQuickValid() const { return IsGet() || IsFreeze(); }
    bool IsReplaceValid() const;
    bool IsNoTraceStatusValid() const { return !IsEnemy() && !IsShellPanel(); }
    bool IsAdjascent(const BattleIcon& icon) const;

    bool IsMapObject() const { return MapStatus() != BTL_MAP_STATUS::NORMAL; }
    bool IsMapSurvive() const { return MapInfo().HasSurvive(); }
    bool IsSurviveSoul() const { return MapInfo().m_SurviveType == BTL_SURVIVE_TYPE::SOUL; }
    bool IsMapDeathPoint() const;
    bool IsMapRinpun() const { return MapInfo().m_RectStatus == BTL_MAP_RECT_STATUS::RINPUN; }
    bool IsMapPluto() const { return MapInfo().m_RectStatus == BTL_MAP_RECT_STATUS::PLUTO; }
    bool IsMapRockfall() const { return MapInfo().m_RectStatus == BTL_MAP_RECT_STATUS::ROCKFALL; }
    bool IsMapBakufun() const { return MapInfo().m_RectStatus == BTL_MAP_RECT_STATUS::BAKUFUN; }
    bool IsMapMouka() const { return MapInfo().m_RectStatus == BTL_MAP_RECT_STATUS::MOUKA; }

    // How it moves. The board calls Move every frame.
    int m_CheckIdx = -1;
    bool m_IsFall = false;
    void Move();
    void SetPos(Vec2 pos, bool is_replace);
    void SetBottom();
    void SetBottomEx();
    void SetColliderEnabled(bool flag);
    void SetEnableProtrude(bool flag);
    void SetTracingTween(bool flag);
    void SetAttackTween(bool flag);
    void SetSpringTween(bool flag);
    void KillSpringTween();
    void SetPopOnceSE(SE_NAME se) { m_Se_PopOnce = se; }
    void StartFaceUpAnim();

    // How it looks.
    Ref<zel::Sprite> Sprite() const { return m_Sprite; }
    // The picture of its status, which performances let come and go.
    Ref<zel::Sprite> m_Sprite_Status2;
    Ref<AnimUISpriteAlpha> m_Anim_Status2_Pop_Alpha, m_Anim_Status2_Hide_Alpha, m_Anim_Status2_Blink;
    Ref<AnimSlidePos> m_Anim_Status2_Pop_Slide, m_Anim_Status2_Hide_Slide;
    Ref<AnimUIScale> m_Anim_Status2_Pop_Scale, m_Anim_Status2_Hide_Scale, m_Anim_Status2_Over_Scale;
    Ref<AnimUISpriteAlpha> m_Anim_Icon_Hide;
    bool m_IsDispPlus = false, m_IsDispJammer = false;
    void UpdateSprite();
    void SetDispPlus(bool flag);
    void SetDispJammer(bool flag);
    void SetStatusBlink(bool flag);  // it can be broken
    void SetNeutralColor(bool flag);
    bool IsNeutral() const;
    void SetBombCntDown(int cnt);
    void SetDispBombCntDown(bool flag);
    void StartAnimBombCntDown(bool is_loop);

    // How the enemy on it looks.
    Ref<PanelEnemyLook> m_EnemyLook;  // made for the first enemy that stands here
    void ApplyEnemyParam();
    void UpdateEmParam() override;
    void UpdateEmSpoilerParam();
    void Refresh();
    void SetEmIcon(ENEMY_ID em_id, ENEMY_ID generic_em_id, AGENT_TYPE type, ENEMY_NML_RANK rank, ENEMY_TYPE enemy_type,
                   ARMS_KIND arms_kind, ENEMY_SKIN skin);
    void SetEmHP(int hp, int hp_max);
    void SetEmTurn(int turn);
    void SetEmCntDown(int cnt);
    void SetDispEmCntDown(bool flag);
    void SetDispType(AGENT_TYPE type);
    void SetSyncAnimation();
    void SetDispEmStatus(bool flag);
    void SetDispAura(bool flag, AGENT_TYPE type);
    void SetDispFrontAura(bool flag, int num);
    void SetDispShield(bool flag);
    void SetDispPricilla(bool flag);
    void SetDispSleep(bool flag);
    void SetDispTargetting(bool flag);
    void SetDispSmoke(bool flag);
    void SetDispCondition(ENEMY_CONDITION condition, bool flag) override;
    void SetDispEmDeath(bool flag, int dmg);  // the trace would kill it
    void CreateDamageCutAppearSprite();
    void CreateDamageInvalidAppearSprite();
    void CreateDamageHalfAppearSprite();
    void CreateEffectInvalidAppearSprite();
    void OnLongPressIcon();

  protected:
    void OnCreate() override;

  private:
    void updateStatusIcon();
    std::string statusFrames() const;  // what the names of its moving pictures begin with; empty when it has none
    void animate(const std::string& frames);
    void resetLook();  // hides all marks
    PanelEnemyLook& enemyLook();

    void fall();
    void checkFall();
    void placeInRow(int row);
    void updateProtrudeCollider();
    void scaleTo(Vec3 scale, float duration, Tween::Call completed = {});

    BattleGridMap& map() const;

    Ref<zel::Sprite> m_Sprite, m_Sprite_Status1, m_Sprite_Plus, m_Sprite_Jammer;
    Ref<zel::Sprite> m_Sprite_Shell_Type, m_Sprite_Shell_Type_Bg;
    Ref<SpriteAnimation> m_SpriteAnimation, m_SpriteAnim_Status2;
    Ref<Label> m_Label_BombCntDown;
    Ref<AnimLocalScale> m_Anim_BombCntDown;
    SE_NAME m_Se_PopOnce = SE_NAME::MAX_NUM;

    // Motion. The template sets the tweens.
    float m_Timer = 0;
    Tween m_Tweener, m_Tweener_S;
    Ease m_Ease = Ease::OutBack;
    float m_EaseDuration = 0.1f, m_EaseTraceDuration = 0.2f, m_TracingTweenScale = 1.2f, m_AttackTweenScale = 1.3f;
    Ref<CircleCollider> m_Collider, m_Collider_Protrude_Left, m_Collider_Protrude_Right, m_Collider_Protrude_Top,
        m_Collider_Protrude_Bottom;
    Ref<SceneObject> m_Root_Protrude;
    Ref<zel::Sprite> m_Sprite_FaceUp;
    Ref<AnimUISpriteAlpha> m_AnimUIAlpha_FaceUp;
    Ref<AnimLocalScale> m_AnimLocalScale_FaceUp;
};

}  // namespace zel
