// The battle's screen. It decides nothing: buttons, long presses and answers set flags, which the states of the turn
// read and clear once a frame; what a state opens stays until it closes it.
//
//   if (ui.m_IsOpenCommandDialog) ui.OpenCommandDialog(!is_cleared);
#pragma once

#include "battle/model/screen.h"
#include "battle/ui/boss_status.h"
#include "battle/ui/dialogs.h"
#include "battle/ui/progress.h"
#include "battle/ui/skill_board.h"
#include "battle/ui/status.h"
#include "ui/common/screen.h"

namespace zel {

enum class BTL_COMMAND_KIND : int;

class BattleMemberView;
class BattleUIQuestResultDialog;
class BattleUIWinLose;
class CmnUIBundleWatcherSetTexture;
class EnemyView;
class Slider;
struct BattleSetting;
struct PlayerParam;
struct UserGameData;

class BattleUIController : public BattleScreen {
    COMPONENT(BattleUIController, BattleScreen)

    Ref<BattleUIStatus> m_UIStatus;
    Ref<BattleUIBattleProgressBar> m_UIProgressBar;
    Ref<BattleUIDropList> m_UIDropList;
    Ref<BattleUIBossCountdown> m_UIBossCountdown;
    Ref<BattleUIBossStatus> m_UIBossStatus;
    Ref<ShakeActor> m_CamShakeActor;                                         // shakes all but the dialogs
    Ref<AnimSlidePos> m_AnimSlide_AgentMoveHide, m_AnimSlide_AgentMoveShow;  // when agents are switched

    // Before the first state runs, in this order.
    void SetUserGameData(const Ptr<UserGameData>& user_game_data) { _userGameData = user_game_data; }
    void LoadAndSetBgTex(int bg_no);
    void LoadAndSetBgTex(const std::string& bg_name);  // as the stage names it
    void SetBgColor(Color cl) { m_Tex_Bg->color = cl; }
    void SetUp(const Ptr<BattleSetting>& btl_setting);
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) override;

    // The board can't be traced while it is dimmed.
    void SetSubFade(bool flag, bool is_fade_only);
    void SetBlackSubFade(bool flag, bool is_fade_only) { dim().SetBlackSubFade(flag, is_fade_only); }
    void StartSubFade(float from, float to, float duration, Ease ease) { dim().StartSubFade(from, to, duration, ease); }

    // Whose turn it is, told by the light around the board, and whether enemies strike after it.
    enum class Side { NOBODY, PLAYER, ENEMIES };
    void SetTurn(Side side);

    // What the player has asked for. ClearFlag forgets it.
    bool m_IsClick_SwitchAgent = false, m_IsOpenCommandDialog = false;
    void ClearFlag();

    // What the player wants explained. The state opens it as soon as it can, and waits until it is read.
    enum class Help { NONE, OPEN, ENEMY, PANEL, TYPES, MISSIONS, STATES, PLACE, AGENT, GAUGES, CATS, BEGINNER };
    bool IsHelpAsked() const { return m_AskedHelp > Help::OPEN; }
    bool IsHelpOpen() const { return m_AskedHelp == Help::OPEN; }
    Routine OpenHelp();

    Ref<BattleUICommandDialog> m_CommandDialog;
    void OpenCommandDialog(bool is_retire);  // otherwise it offers to leave as the winner
    void CloseCommandDialog();
    Ref<BattleUISuspendConfirmDialog> m_SuspendConfirmDialog;
    void OpenSuspendConfirmDialog(BTL_COMMAND_KIND cmd_kind) { m_SuspendConfirmDialog->Open(cmd_kind); }
    void CloseSuspendConfirmDialog() { m_SuspendConfirmDialog->Close(); }
    Ref<BattleUIContinueConfirmDialog> m_ContinueConfirmDialog;
    void OpenContinueConfirmDialog();
    void CloseContinueConfirmDialog();
    bool m_IsOpenMovieContinueDialog = false;  // the party has risen again, until the player taps
    void OpenMovieContinue();
    void CloseMovieContinue();
    void PauseDialogOpen();
    void PauseDialogClose();

    // Switching agents: the state asks whether the newcomer is to stay.
    Ref<SceneObject> AgentSwitchDialogObj;
    std::optional<bool> m_StaysNewcomer;  // nothing until the player has decided
    void OpenAgentSwitchConfDialog();
    void CloseAgentSwitchConfDialog() { AgentSwitchDialogObj->SetActive(false); }

    // The end.
    Ref<BattleUIWinLose> m_WinLose;
    Ref<BattleUIQuestResultDialog> m_ResultDialog;
    bool m_IsOpenResultDialog = false;  // until the player has seen all of it
    void OpenResultDialog();
    void CloseResultDialog();  // its last page stays until the map comes

    // Handlers of the controls.
    void OnClickButtonMenu();
    void OnClickButtonType() { askHelp(Help::TYPES); }
    void OnClickButtonMission() { askHelp(Help::MISSIONS); }
    void OnClickButtonStatusHelp() { askHelp(Help::STATES); }
    void OnClickButtonTerrainHelp() { askHelp(Help::PLACE); }
    void OnClickButtonCampCat() { askHelp(Help::CATS); }
    void OnClickButtonBeginner() { askHelp(Help::BEGINNER); }
    void OnClickGaugeHelp() { askHelp(Help::GAUGES); }
    void OnClickButtonSwitchAgent();
    void OnClickButtonAuto();
    void OnClickSkillIcon(Ref<SceneObject> icon);
    void OnClickMember(Ref<SceneObject> frame);
    void OnHoldMember(Ref<SceneObject> frame);  // who it is, in a party
    void OnClickBuddyDecide();
    void OnClickBuddyCancel();
    void OnClickCloseDialog();
    void OnClickBGMOnOff();
    void OnClickSEOnOff();
    void OnClickVoiceOnOff();
    void OnChangeBgmVolume(float volume);
    void OnChangeSEVolume(float volume);
    void OnChangeVoiceVolume(float volume);

    void Ask(const BattleChoice& choice, const std::function<void(const List<int>&)>& answer) override;

    // What the board and the trace ask for.
    Ref<BattleMemberView> MemberView(int frame) override;
    EnemyView* BossView() override { return m_UIBossStatus->m_IsActive ? m_UIBossStatus.Get() : nullptr; }
    void ApplyBossState() override {
        if (BossView()) m_UIBossStatus->ApplyState();
    }
    bool CloseSkillBoard() override;
    bool IsTraceFree() const override;
    void OnLongPressBattleIcon(const Ref<BattleIcon>& icon) override;

  protected:
    void OnCreate() override { ClearFlag(); }

  private:
    void askHelp(Help help);
    Routine ask(BattleChoice choice, std::function<void(const List<int>&)> answer);
    UIController& dim() const { return *Get<UIController>(); }
    void click(bool& flag);
    void open(bool& flag, const Ref<SceneObject>& dialog, std::function<void()> close);
    void close(bool& flag, const Ref<SceneObject>& dialog);
    void showSound();
    void followMusic();

    Ptr<BattleSetting> m_BtlSetting;
    Ptr<UserGameData> _userGameData;
    Help m_AskedHelp = Help::NONE;
    Ref<BattleIcon> m_HelpPanel;              // that was held down,
    Ptr<PlayerParam> m_HelpAgent;             // or who
    std::function<void()> m_CloseDialogFunc;  // what a tap beside the dialog does

    Ref<Picture> m_Tex_Bg;
    Ref<CmnUIBundleWatcherSetTexture> BundleWatcher_Bg;
    Ref<Widget> m_Tex_SubFade_Half;
    Ref<AnimUIWidgetAlpha> m_Anim_Turn;
    Ref<Label> m_Label_Turn;
    Ref<SceneObject> m_Striking;
    Ref<SceneObject> MovieContinueDialog, m_PauseDialog;
    Ref<SceneObject> _Root_Voice, _CoverObj_BGM, _CoverObj_SE, _CoverObj_Voice;
    Ref<Slider> _Volume_Slider_BGM, _Volume_Slider_SE, _Volume_Slider_Voice;
};

}  // namespace zel
