// The player's finger on the board: it draws a line through panels of one kind, sees beforehand what the line would do,
// and leaves it to the turn in m_ComboList.
#pragma once

#include "battle/compute/damage.h"
#include "battle/model/board.h"
#include "battle/trace/line.h"
#include "ui/anim/look.h"
#include "ui/widgets/switchers.h"

namespace zel {

class BattleComputer;
class EffectBase;
class SoundBase;

class TraceComboChecker : public Component {
    COMPONENT(TraceComboChecker, Component)
    NESTED_ENUM(STATE, IDLE, FREE, COMBO_HOLD, COMBO_RELEASE, MAX_NUM)
    static constexpr int FLUSH_COMBO_NEED_NUM = 3;

    STATE m_State = STATE::IDLE;
    IconList m_ComboList;  // in the order of the trace; stays until the next one begins or the turn clears it
    BTL_ICON_KIND m_NowSelectKind{};
    int m_FlushGunCnt = 0, m_FlushEnergyCnt = 0, m_FlushRepairCnt = 0, m_FlushHerbCnt = 0;  // panels that are taken
    bool m_IsTouchLockMode = false;  // the line follows the pointer without a held button, until the next press

    void SetUp();  // for a new battle
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) { m_PlParam = pl_param; }
    void SetState(STATE state) { m_State = state; }
    bool IsHold() const { return m_State == STATE::COMBO_HOLD; }
    bool IsComboRelease() const { return m_State == STATE::COMBO_RELEASE; }
    int ComboCount() const { return m_ComboList.Count(); }

    bool Execute();               // every frame in which the player may trace; true when a line is to be flushed
    bool ProcOnRelease();         // lets go at once; true when the line counts
    bool CheckLockTrace() const;  // the one trace that a scripted battle accepts is complete

    // What letting go now would do.
    int calcTotalPlAtkVal() const;
    int calcTotalPercentVal() const;  // how full the gauge of energy or repair gets
    int calcEmDmgVal(const Enemy& em) const;

    void SetDispLimitCombo(bool flag);

  protected:
    void OnDestroy() override { stopLoop(); }

  private:
    bool isTag() const { return m_BtlSetting->IsBattleModeTag(); }
    bool isBigBossStage() const { return m_BtlSetting->m_IsBigBossStage; }
    bool rockThrough() const { return !isTag() && m_PlParam->_is_special_rock_break; }
    Vec2 pointer() const;
    Ref<BattleIcon> touchedIcon(Vec2 pixel) const;
    void closeSkillBoard();

    void begin();
    void hold();
    void AddCombo(const Ref<BattleIcon>& icon);
    void RemoveCombo(const Ref<BattleIcon>& icon);
    void take(const Ref<BattleIcon>& icon, int way);  // 1: into the counts, -1: out of them
    void announce(const BattleIcon& icon, const Ref<BattleIcon>& ref) const;
    void playTraceSE(const BattleIcon& icon, bool is_em_death) const;
    void preview();
    bool markDeaths();
    void markMatching();  // members whose shells are in the line
    void foretellRecovery();
    int damageCut(const PlayerParam& pl, int dmg, const Enemy& em) const;
    List<Ptr<PlayerParam>> attackers() const;

    void showCount(int count, bool grows);
    void placeLabels() const;
    void checkLimitCombo();
    void setPopShell(bool flag);
    void stopLoop();

    Ptr<BattleSetting> m_BtlSetting;
    Ptr<PlayerParam> m_PlParam;
    Ref<BattleIconManager> m_IconManager;
    Ref<BattleComputer> m_Computer;
    bool m_IsTraceCancel = false, m_IsDispLimitCombo = false;

    // Beside the finger.
    Ref<Label> m_Label_TotalPlAtk, m_Label_TotalPercent, m_Label_TotalKind;
    Ref<UIObjectSwitcher> m_Switch_TotalKind;  // a picture for each kind, and behind them those of the limit combo
    Ref<BattleUITraceFocus> m_Trace_Focus;
    Ref<BattleUITraceLineSpriteEffecter> m_LineSpriteEffecter;
    Ref<BattleUITraceLineEffecter> m_LineEffecter;

    // A line of more than 14 panels.
    Ref<Sprite> m_Sprite_LimitCombo, m_Sprite_LimitCombo_Text;
    Ref<AnimUIWidgetAlpha> m_Anim_LimitCombo_Show, m_Anim_LimitCombo_Hide;
    Ref<SoundBase> m_Se_LimitCombo;
    Ref<EffectBase> m_EffectLimitComboPopShell;
};

}  // namespace zel
