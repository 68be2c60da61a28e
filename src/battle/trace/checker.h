// The player's finger on the board: it draws a line through panels of one kind, sees beforehand what the line would do,
// and leaves it to the turn in m_ComboList.
#pragma once

#include "battle/compute/damage.h"
#include "battle/model/lists.h"
#include "battle/trace/line.h"
#include "battle/trace/preview.h"
#include "ui/anim/look.h"
#include "ui/widgets/switchers.h"

namespace zel {

class BattleIconManager;
class EffectBase;
class SoundBase;
class TraceLimitCombo;
struct PlayerParam;

class TraceComboChecker : public Component, public LinePreview {
    COMPONENT(TraceComboChecker, Component)
    NESTED_ENUM(STATE, IDLE, FREE, COMBO_HOLD, COMBO_RELEASE, MAX_NUM)
    static constexpr int FLUSH_COMBO_NEED_NUM = 3;

    STATE m_State = STATE::IDLE;
    // m_ComboList stays until the next line begins or the turn clears it.
    bool m_IsTouchLockMode = false;  // the line follows the pointer without a held button, until the next press

    void SetUp();  // for a new battle
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) { m_PlParam = pl_param; }
    void SetState(STATE state) { m_State = state; }
    bool IsHold() const { return m_State == STATE::COMBO_HOLD; }
    bool IsComboRelease() const { return m_State == STATE::COMBO_RELEASE; }
    int ComboCount() const { return m_ComboList.Count(); }

    bool Execute();               // every frame in which the player may trace; true when a line is to be flushed
    bool ProcOnRelease();         // lets go at once; true when the line counts
    void Drop();                  // a line that is still in the hand
    bool CheckLockTrace() const;  // it is the one trace that a scripted battle accepts

    // Marks the panel of the line that will stay as a shell; whoever shows that takes the mark off.
    void SetDispLimitComboPopShell(bool flag);

    void Draw(const IconList& line);  // in place of a finger, which lets go at once

  protected:
    void OnDestroy() override {
        SetDispLimitCombo(false);
        SetDispLimitComboPopShell(false);
    }

  private:
    Vec2 pointer() const;
    bool isChain(const BattleIcon& icon) const;
    static Ref<BattleIcon> GetTouchedBattleIcon(Vec2 touch_pos);
    static void closeSkillBoard();

    void begin(const Ref<BattleIcon>& icon);
    void follow(Vec2 place);
    void hold(const Ref<BattleIcon>& icon);
    void AddCombo(const Ref<BattleIcon>& icon);
    void RemoveCombo();
    void announce(const Ref<BattleIcon>& icon) const;
    void playTraceSE(const BattleIcon& icon, bool is_em_death) const;

    void foretell();
    void endPreview();
    void markTypes() const;
    void showCount(bool grows);
    void SetDispLimitCombo(bool flag);

    Ref<BattleIconManager> m_IconManager;
    Vec2 m_Place;  // of the finger, up to which its way was looked at
    bool m_IsTraceCancel = false, m_IsDispLimitCombo = false;

    Ref<BattleUITraceFocus> m_Trace_Focus;  // follows the finger, with the labels on it
    Ref<Label> m_Label_TotalPlAtk, m_Label_TotalPercent, m_Label_TotalKind;
    Ref<TraceLimitCombo> m_LimitCombo;
    Ref<UIObjectSwitcher> m_Switch_TotalKind;
    Ref<AnimLocalScale> m_Anim_TotalKind;
    Ref<BattleUITraceLineSpriteEffecter> m_LineSpriteEffecter;
    Ref<BattleUITraceLineEffecter> m_LineEffecter;
    Ref<SoundBase> m_Se_LimitCombo;
    Ref<EffectBase> m_EffectLimitComboPopShell;
};

}  // namespace zel
