// A panel of the board: what it is, and who stands on it. It may have a picture; the rules go on without.
#pragma once

#include "battle/model/cell.h"
#include "battle/model/views.h"
#include "battle/records/compute_result.h"
#include "data/defs/enums/panel.h"

namespace zel {

enum class BTL_PL_STATUS : int;
enum class ENEMY_CONDITION : int;
enum class SE_NAME : int;

class Enemy;
struct MapInfo;

// The picture of a panel, as far as the rules speak to it (battle/board/picture.h).
class PanelView : public Component, public EnemyView {
    COMPONENT(PanelView, Component)

    virtual void Fall() {}  // a frame further towards its cell
    virtual bool IsMoving() const { return false; }
    virtual void Leave() {}  // the panel is no more

    // The record has changed.
    virtual void ShowFace() {}
    virtual void ShowStatus() {}
    virtual void PopStatus() {}                         // one that hasn't been there before comes …
    virtual void DropStatus(BTL_ICON_STATUS status) {}  // … and one that is no more goes
    virtual void ShowLight() {}                         // or is out of play
    virtual void ShowPlus() {}
    virtual void ShowEnemy() {}  // another one stands here
    virtual void ApplyEnemyParam() {}
    void SetDispCondition(ENEMY_CONDITION condition, bool flag) override {}
    void UpdateEmParam() override {}
};

class BattleIcon : public Object {
  public:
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

    void Reset();  // blank, for whoever needs a panel next

    // What it is. Some changes are shown later, by the performance that tells of them.
    void ApplyKind(BTL_ICON_KIND kind, bool isUpdateSprite);
    void ApplyStatus(BTL_ICON_STATUS status, bool isUpdateUI);
    void ApplyStatus() const { tell(&PanelView::ShowStatus); }
    void ApplyTrapBadStatus(BTL_PL_STATUS bad_status, int rate);
    void ResetStatus();
    void SetBossEffectStatus(bool flag) { m_IsBossEffectStatus = flag; }
    void SetDoping(bool flag, BTL_ICON_DOPING type) { m_IsDoping = flag, m_DopingType = type; }
    // Always shown later.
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
    bool IsBroken() const;  // which repairs mend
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
    bool IsSurviveSoul() const { return MapInfo().m_SurviveType == BTL_SURVIVE_TYPE::SOUL; }

    // Its picture; null when nobody looks.
    Ref<PanelView> m_View;
    bool m_IsDispPlus = false;            // an agent makes more of it
    std::optional<SE_NAME> m_Se_PopOnce;  // heard when it lands
    SceneObject& Host() const { return m_View->Host(); }
    void UpdateSprite() const { tell(&PanelView::ShowFace); }
    void Refresh() const {
        if (IsEnemy()) tell(&PanelView::ShowEnemy);
    }
    void ApplyEnemyParam() const { tell(&PanelView::ApplyEnemyParam); }
    void UpdateEmParam() const {
        if (m_View) m_View->UpdateEmParam();
    }
    void SetPopOnceSE(SE_NAME se) { m_Se_PopOnce = se; }
    void SetDispPlus(bool flag) {
        m_IsDispPlus = flag;
        tell(&PanelView::ShowPlus);
    }
    void SetNeutralColor(bool flag) {
        m_IsNeutral = flag;
        tell(&PanelView::ShowLight);
    }
    bool IsNeutral() const { return m_IsNeutral; }

  private:
    void tell(void (PanelView::*what)()) const {
        if (m_View) (*m_View.*what)();
    }
    bool m_IsNeutral = true;
};

}  // namespace zel
