// The agents' side of the screen: one frame for each agent on the field, and the bar around them with what they share.
// Both only show: the records already hold what a step has made of an agent, while frames follow it blow by blow
// (SubTempHP …) and are put right at the end (Restore_HPAnim …).
#pragma once

#include <array>

#include "battle/model/views.h"
#include "battle/trace/pop_ups.h"
#include "ui/widgets/counters.h"

namespace zel {

enum class BTL_PL_STATUS : int;
enum class BTL_PL_STATUS_APPEAR_SPRITE : int;
enum class BTL_PL_STATUS_ICON : int;

class AgentFigure;
class BattleUISkillBoard;
class BattleUIStocks;
class SoundBase;
class UICommonButton;
struct BattleSetting;
struct PlayerParam;

// A value against its maximum. What lies above the maximum has a bar of its own.
class BattleUIGauge : public Component {
    COMPONENT(BattleUIGauge, Component)
    Ref<CmnUICounterSprite> _Bar, _Bar_Over, _Pre, _Pre_Over;
    Ref<Label> _Label;

    void SetRate(float rate, bool anim);
    void SetPre(float rate);
};

class BattleUIStatusPlayer : public BattleMemberView {
    COMPONENT(BattleUIStatusPlayer, BattleMemberView)

    Ptr<PlayerParam> m_PlParam;    // null while nobody is shown
    float m_EffectScale = 1;       // of effects that are placed on it
    bool m_IsRingOut = false;      // until the next line: a shell that still flies doesn't light it again
    Ref<SceneObject> m_TransHeal;  // where numbers rise
    Ref<ShakeActor> m_AgentShakeActor, m_HpDmgShakeActor, m_DurDmgShakeActor, m_ArmorShakeActor;
    Ref<BattleUIGauge> m_Gauge_HP, m_Gauge_DUR;

    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) { m_PlParam = pl_param; }
    void SetSmall(float scale);                                  // beside others
    void InitialApplyImmediate(bool isContinue, bool isResume);  // everything from the record
    bool IsSetAgent() const { return m_PlParam != nullptr; }
    int Frame() const;

    // The values that are shown. Without isUpdateUI they are only remembered.
    int TempDUR() const { return m_TempDUR; }
    void SetTempHP(int hp, bool isUpdateUI) { showHP(hp, isUpdateUI, false); }
    void SetTempHPAnim(int hp, bool isUpdateUI) { showHP(hp, isUpdateUI, true); }
    void SubTempHP(int sub_hp, bool isUpdateUI) { SetTempHP(std::max(m_TempHP - sub_hp, 0), isUpdateUI); }
    void Restore_HPAnim();
    void SetTempDUR(int dur, bool isUpdateUI) { showDUR(dur, isUpdateUI, false); }
    void SetTempDURAnim(int dur, bool isUpdateUI) { showDUR(dur, isUpdateUI, true); }
    void SubTempDUR(int sub_dur, bool isUpdateUI) { SetTempDUR(std::max(m_TempDUR - sub_dur, 0), isUpdateUI); }
    void Restore_DUR(bool isUpdateUI);
    void Restore_DURAnim();
    void SetTempBarrier(int dur, bool isUpdateUI);
    void SetPre_HP(float val) override { m_Gauge_HP->SetPre(val); }
    void SetPre_DUR(float val) override { m_Gauge_DUR->SetPre(val); }

    // What broken armour still needs.
    void AddTempRepairNum(float add_num);
    void Restore_RepairNum();
    void Restore_RepairNumAnim();
    void SetFull_RepairNumAnim();
    void ApplyArmorBreak();
    void ApplyShieldDisplay();  // some summon armour of another kind

    // States. One icon, or all, as the record says.
    void Apply(BTL_PL_STATUS_ICON icon);
    void ApplyHappouBarrier(bool is_update_dur);  // the barriers, with their picture
    void ApplyHaveItem(bool force = false);       // what the agent carries along for its skills
    void ApplyAbnormalStIcon();
    void SetDispPlStatus(BTL_PL_STATUS status, bool flag, int turn);
    bool IsDispStatusIcon(BTL_PL_STATUS_ICON icon) const;
    std::vector<BTL_PL_STATUS_ICON> DispStatusIcons() const;  // in the order in which they stand
    int TurnsLeft(BTL_PL_STATUS_ICON icon) const;             // 0: nobody is told
    void CopyIcons(Grid& to, int most) const;                 // once more, elsewhere

    // Words rise one after the other. From a level of 1 on, they are those of that level.
    Ref<BattleUISimpleTexture> CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE type, int num = 0);
    void ShowComment(int level);  // 1 to 4, by how far the battle has come
    void StopComment();

    void ApplyFigure();  // the picture, with what their states put around and over it
    void SetAgentPosition(float x, float y, float z, bool anim);
    void SetAgentHungryAnim(bool flag);
    void SetAgentDyingAnim(bool flag);
    void SetDispSelected(bool flag, bool blink_anim, bool scale_anim) override;
    void SetDispAtkRate(bool flag, float rate) override;
    void SetDispSkillOk(bool flag);        // in a party: its skill is ready
    void SetDispSkillLockIcon(bool flag);  // skills are locked for everybody

  protected:
    void OnFrame() override;

  private:
    struct Icon {
        Ref<SceneObject> object;
        int turn = 0, number = 0;   // in which it came, and after how many others
        std::array<int, 3> told{};  // what it was drawn for
    };
    void showHP(int hp, bool isUpdateUI, bool anim);
    void showDUR(int dur, bool isUpdateUI, bool anim);
    void writeHP(int hp);
    void applyDie();
    void pulse(AnimUISpriteColor& anim, bool flag);
    void writeDUR(int dur);
    void writeRepair(float rate);
    void refresh(BTL_PL_STATUS_ICON icon);
    void setDispStatusIcon(BTL_PL_STATUS_ICON icon, bool disp, int turn, int level = 0);
    void placeIcons();
    void bringLevels();
    void turnIconPages();

    Ptr<BattleSetting> m_BtlSetting;
    int m_TempHP = 0, m_TempDUR = 0, m_TempBarrier = 0;
    Ref<SceneObject> m_Obj_Gauge_Armor, m_Obj_Gauge_ArmorBreak;
    Ref<AnimLocalScale> m_Anim_ArmorBreak;
    Ref<Label> m_Label_DURMeter;
    Ref<CmnUICounterSprite> m_CounterSprite_DURMeter;
    Ref<CmnUIFloatCounterLabel> m_CounterLabel_RepairNum;
    Ref<Sprite> m_Sprite_Barrier;

    Ref<AgentFigure> m_Tex_Agent;
    Ref<Label> m_Label_Name;
    Ref<Sprite> m_Sprite_Type;
    Ref<AnimUISpriteColor> m_AnimUISpriteColor_DyingAgent, m_AnimUISpriteColor_HungryAgent;
    Ref<SceneObject> m_Obj_Die, m_HelperIcon;
    Ref<AnimLocalScale> m_Anim_SkillOk;

    Ref<Grid> m_Grid_StatusIcon;
    Ref<SceneObject> m_Res_StatusIcon;
    Ref<BattleUIStocks> m_Stocks;
    std::map<BTL_PL_STATUS_ICON, Icon> m_StatusIcons;
    std::size_t m_IconRoom = 16, m_IconPage = 0;  // more of them show page by page
    int m_IconsCome = 0;
    bool m_IsSmall = false;  // beside others: what is new stands first
    float m_IconPageTime = 0;

    Ref<BattleUISimpleTexture> _AppearTex;
    List<Ref<BattleUISimpleTexture>> m_Apper_Sprite_List;
    Ref<Label> _Label_Comment;
    Ref<AnimSlideOfs> _Anim_Show_Comment;
    Ref<SoundBase> m_CommentVoice;

    Ref<Sprite> m_Sprite_Selected;
    Ref<AnimUIWidgetAlpha> m_Anim_Selected_Alpha;
    Ref<AnimUIScale> m_Anim_Selected_Scale;
    Ref<Label> m_Label_AtkRate;
    Ref<AnimLocalScale> m_Anim_AtkRate;
};

// The score, the gold and the experience of a battle are not shown before its end.
class BattleUIStatus : public Component {
    COMPONENT(BattleUIStatus, Component)

    bool _isAutoModeColliderDisable = false;  // it is not the player's turn
    Ref<BattleUISkillBoard> m_SkillBoard;
    Ref<Sprite> m_Sprite_EnergyGauge;
    Ref<CmnUICounterSprite> m_Gauge_Hungry;
    Ref<SceneObject> m_Root_Buddy, m_Root_Buddy_StatusFrame;  // who waits beside the field
    Ref<Sprite> m_Buddy_Icon;
    List<Ref<Sprite>> m_Signs_Ground;  // where one fights, if that matters

    void SetBattleSetting(const Ptr<BattleSetting>& setting);
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param);
    void InitialApplyImmediate(bool isContinue, bool isResume);

    const Ref<BattleUIStatusPlayer>& PlStatusUI() const { return m_PlStatusFrames[0]; }  // of the leading agent
    const List<Ref<BattleUIStatusPlayer>>& PlStatusFrames() const { return m_UsePlStatusFrames; }
    Ref<BattleUIStatusPlayer> GetPlayerStatusUI(const Ptr<PlayerParam>& pl_param) const;

    // Energy and hunger run ahead of the record while panels fly in.
    void AddTempEnergyNum(float add_num);
    void Restore_EnergyNum();
    void Restore_EnergyNumAnim();
    void SetFull_EnergyNumAnim();
    void AddTempStomach(float add_stomach, bool isUpdateUI);
    void Restore_Stomach(bool isUpdateUI);

    void ApplyAtk();
    void ApplyGround();          // the signs of what the place does to everybody
    int m_GroundsTold = 0;       // of its special environments: they show one by one
    bool ShowsFirstAir() const;  // of these; parties have room for the terrain or for it
    void ApplySkill(bool anim);
    void ApplyAbnormalStIcon(bool init);
    void SetDispSkillLock(bool flag, bool init);
    void SetEnabledSkillCollider(bool flag);
    void SetDispModeAutoBtn(int mode_switch);  // 0: off
    void SetDispRestSwitchAgent(bool flag, int turn);
    void ApplyBuddyStatus(bool anim);
    void PutOutRings();  // nobody shoots any more
    void CheckPlDyingAnim();
    void SetAgentDyingAnim(bool flag);
    void ShowComment(int level);  // by somebody who lives

  private:
    bool isParty() const { return m_UsePlStatusFrames.size() > 1; }
    void writeEnergy(float rate);
    void showStomach();
    void placeSigns(int count);
    void placeEnergy(bool alone);
    void checkAbnormalStatus();

    Ptr<BattleSetting> m_BtlSetting;
    Ptr<PlayerParam> m_PlParam;
    List<Ref<BattleUIStatusPlayer>> m_PlStatusFrames, m_UsePlStatusFrames;
    float m_TempStomach = 0;
    Ref<Label> m_Label_Atk, m_Label_Percent_Energy, m_Label_Hungry, m_Buddy_RestTurn;
    Ref<CmnUIFloatCounterLabel> m_CounterLabel_EnergyNum;
    Ref<AnimLocalScale> m_Anim_Hungry;
    Ref<CmnUICounterSprite> m_Buddy_CounterSprite_HP, m_Buddy_CounterSprite_DUR;
    Ref<CmnUICounterSprite> m_Buddy_CounterSprite_HP_D, m_Buddy_CounterSprite_DUR_D;  // above the maximum
    Ref<UICommonButton> m_Button_MenuBtn, m_Button_TypeBtn, m_Button_MissionBtn, m_Button_AutoBtn, m_Button_SwitchAgent;
    Ref<Label> m_Label_AutoBtn;
    Ref<AnimUIWidgetAlpha> m_Anim_StatusHelpButton;
    Ref<SceneObject> m_Buddy_DieText, m_Buddy_NextText, m_Buddy_HelperIcon, BeginnerButton, m_Sign_Score;
    Ref<Sprite> m_Sprite_CampCat_1, m_Sprite_CampCat_2;
    List<Ref<SceneObject>> m_Vacant;  // places of a party that nobody has taken
};

}  // namespace zel
