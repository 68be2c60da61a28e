// The picture of a panel: how it falls, what it looks like, and where a finger finds it. It follows the record, which
// knows nothing of it.
//
//   PictureOf(*icon).Tremble();
#pragma once

#include "battle/model/panel.h"
#include "engine/motion/sprite_frames.h"
#include "engine/motion/tween.h"
#include "engine/widget/collider.h"
#include "engine/widget/label.h"
#include "ui/anim/look.h"
#include "ui/anim/move.h"

namespace zel {

enum class AGENT_TYPE : int;
enum class ARMS_KIND : int;
enum class ENEMY_CONDITION : int;
enum class ENEMY_ID : int;
enum class ENEMY_NML_RANK : int;
enum class ENEMY_SKIN : int;
enum class ENEMY_TYPE : int;

class BattleIconConditionShowOrder;
class BattleIconPerformer;
class BoardPicture;
class PanelEnemyLook;

class PanelPicture : public PanelView {
    COMPONENT(PanelPicture, PanelView)
    NESTED_ENUM(STATE, STOP, MOVE, FLUSH)

    Ref<BattleIcon> m_Icon;  // null in the pool
    STATE m_State{};

    Ref<BattleIconPerformer> m_IconPerformer;
    Ref<BattleIconConditionShowOrder> m_IconOrder;  // null until an enemy has stood here

    void Show(BattleIcon& icon, Vec2 place);  // from now on

    // How it moves.
    void Fall() override;
    bool IsMoving() const override { return m_State != STATE::STOP; }
    void Place();  // into its cell at once
    void Leave() override;
    void Land();  // lies, and can be touched
    void Tremble();
    void SetColliderEnabled(bool flag);
    void SetEnableProtrude(bool flag);
    void SetTracingTween(bool flag);
    void SetAttackTween(bool flag);
    void SetSpringTween(bool flag);

    // How it looks.
    Ref<zel::Sprite> Sprite() const { return m_Sprite; }
    // The picture of its status, which performances let come and go.
    Ref<zel::Sprite> m_Sprite_Status2;
    Ref<AnimUISpriteAlpha> m_Anim_Status2_Pop_Alpha, m_Anim_Status2_Hide_Alpha, m_Anim_Status2_Blink;
    Ref<AnimSlidePos> m_Anim_Status2_Pop_Slide, m_Anim_Status2_Hide_Slide;
    Ref<AnimUIScale> m_Anim_Status2_Pop_Scale, m_Anim_Status2_Hide_Scale, m_Anim_Status2_Over_Scale;
    Ref<AnimUISpriteAlpha> m_Anim_Icon_Hide;
    void Clear();   // it is blank again
    void Redraw();  // it has become another, whatever it was
    void ShowFace() override;
    void ShowStatus() override;
    void PopStatus() override;
    void DropStatus(BTL_ICON_STATUS status) override;
    void ShowLight() override;
    Color Light() const;
    void ShowPlus() override;
    void SetDispJammer(bool flag);
    void SetStatusBlink(bool flag);  // it can be broken
    void SetBombCntDown(int cnt);
    void SetDispBombCntDown(bool flag);
    void StartAnimBombCntDown(bool is_loop);

    // How the enemy on it looks.
    Ref<PanelEnemyLook> m_EnemyLook;  // made for the first enemy that stands here
    void ShowEnemy() override;
    void ApplyEnemyParam() override;
    void UpdateEmParam() override;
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
    std::string statusFrames() const;  // what the names of its moving pictures begin with; empty when it has none
    void animate(const std::string& frames);
    PanelEnemyLook& enemyLook();
    BoardPicture& board() const;
    Vec2 cell() const;  // where it belongs
    void updateProtrudeCollider();
    void scaleTo(Vec3 scale, float duration, Tween::Call completed = {});

    Ref<zel::Sprite> m_Sprite, m_Sprite_Status1, m_Sprite_Plus, m_Sprite_Jammer;
    Ref<zel::Sprite> m_Sprite_Shell_Type, m_Sprite_Shell_Type_Bg;
    Ref<SpriteAnimation> m_SpriteAnimation, m_SpriteAnim_Status2;
    Ref<Label> m_Label_BombCntDown;
    Ref<AnimLocalScale> m_Anim_BombCntDown;

    // Motion. The template sets the tweens.
    Ref<ShakeActor> m_Shaker;
    Tween m_Tweener, m_Tweener_S;
    Ease m_Ease = Ease::OutBack;
    float m_EaseDuration = 0.1f, m_EaseTraceDuration = 0.2f, m_TracingTweenScale = 1.2f, m_AttackTweenScale = 1.3f;
    Ref<CircleCollider> m_Collider, m_Collider_Protrude_Left, m_Collider_Protrude_Right, m_Collider_Protrude_Top,
        m_Collider_Protrude_Bottom;
    Ref<SceneObject> m_Root_Protrude;
};

// Of a panel that is shown.
inline PanelPicture& PictureOf(const BattleIcon& icon) { return static_cast<PanelPicture&>(*icon.m_View); }

}  // namespace zel
