/*
 * Hands the battle's records to the parts of the screen, turns taps into flags, and opens and
 * closes the dialogs around the board. SetUp has to come early, because the turn light, the agent
 * help and the choices all read the setting it stores. The private open and close keep three
 * things in step for a dialog: its flag, the dimming, and what a tap beside it does. Dimming by
 * SetSubFade also holds the trace, which IsTraceFree reports. The sound controls change the
 * current settings and the running sound at once, and closing the menu saves them.
 */
#include "battle/ui/screen.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/screen.h"
#include "battle/model/views.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/trace/checker.h"
#include "battle/ui/choices.h"
#include "battle/ui/result.h"
#include "battle/ui/stage_effect.h"
#include "data/defs/names/se_name.h"
#include "data/player/remote.h"
#include "data/player/user_setting.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/values.h"
#include "ui/widgets/pack_images.h"
#include "ui/widgets/places.h"

namespace zel {

FIELDS(BattleUIController, m_UIStatus, m_UIProgressBar, m_UIDropList, m_UIBossCountdown, m_UIBossStatus, m_ComboChecker,
       m_CamShakeActor, m_AnimSlide_AgentMoveHide, m_AnimSlide_AgentMoveShow, m_CommandDialog, m_SuspendConfirmDialog,
       m_ContinueConfirmDialog, AgentSwitchDialogObj, m_ResultDialog, m_WinLose, m_Tex_Bg, BundleWatcher_Bg,
       m_Tex_SubFade_Half, m_Anim_Turn, m_Label_Turn, m_Striking, MovieContinueDialog, m_PauseDialog, _Root_Voice,
       _CoverObj_BGM, _CoverObj_SE, _CoverObj_Voice, _Volume_Slider_BGM, _Volume_Slider_SE, _Volume_Slider_Voice,
       OnClickButtonMenu, OnClickButtonType, OnClickButtonMission, OnClickButtonStatusHelp, OnClickButtonTerrainHelp,
       OnClickButtonCampCat, OnClickButtonBeginner, OnClickGaugeHelp, OnClickButtonSwitchAgent, OnClickButtonAuto,
       OnClickSkillIcon, OnClickMember, OnHoldMember, OnClickBuddyDecide, OnClickBuddyCancel, OnClickCloseDialog,
       CloseMovieContinue, PauseDialogClose, OnClickBGMOnOff, OnClickSEOnOff, OnClickVoiceOnOff, OnChangeBgmVolume,
       OnChangeSEVolume, OnChangeVoiceVolume)

namespace {

void Play(SE_NAME se) { Sys::Sound()->PlaySE(se); }

}  // namespace

// ---- Set-up ---------------------------------------------------------------------------------------------------------

void BattleUIController::LoadAndSetBgTex(int bg_no) {
    // Two numbers share a place, the even one by day and the odd one by night: 4 gives 4 / 2 + 1 =
    // 3 and so bg_battle_03_day, while 5 gives bg_battle_03_night.
    LoadAndSetBgTex(fmt::format("bg_battle_{:02}_{}", bg_no / 2 + 1, bg_no % 2 ? "night" : "day"));
}
void BattleUIController::LoadAndSetBgTex(const std::string& bg_name) {
    // A picture found under this name is set at once, and the bundle watcher is left alone.
    // Otherwise the watcher is told the file of the place first and enabled after that.
    if (const Ptr<Texture> ours = PictureOfPlace(bg_name)) {
        m_Tex_Bg->texture = ours;
        return;
    }
    BundleWatcher_Bg->SetTexture("battle", FileOfPlace(bg_name));
    BundleWatcher_Bg->SetEnabled(true);
}

// SetTurn, ask, OnHoldMember and the auto button use m_BtlSetting without a check, so this must
// run before them. The skill colliders start disabled, while the auto button shows the mode that
// the setting brings along.
void BattleUIController::SetUp(const Ptr<BattleSetting>& btl_setting) {
    m_BtlSetting = btl_setting;
    m_UIStatus->SetBattleSetting(btl_setting);
    m_UIProgressBar->SetUp(btl_setting, m_UIStatus);
    m_ComboChecker->SetUp();
    m_UIStatus->SetEnabledSkillCollider(false);
    m_UIStatus->SetDispModeAutoBtn(btl_setting->m_SetAutoModeSwitch);
}
void BattleUIController::SetPlayerParam(const Ptr<PlayerParam>& pl_param) {
    m_UIStatus->SetPlayerParam(pl_param);
    m_UIProgressBar->SetPlayerParam(pl_param);
    m_ComboChecker->SetPlayerParam(pl_param);
}

// Sets the trace to IDLE while dimmed and to FREE again afterwards. Calls are not counted: a
// single false frees the trace, however many times true was passed before. SetBlackSubFade and
// StartSubFade leave the trace as it is.
void BattleUIController::SetSubFade(bool flag, bool is_fade_only) {
    dim().SetSubFade(flag, is_fade_only);
    m_ComboChecker->SetState(flag ? TraceComboChecker::STATE::IDLE : TraceComboChecker::STATE::FREE);
}

// NOBODY hides the light and ends half-way, but only after the buddy's icon has got its colour
// back. For the other two sides the light is tinted, started, and given its words.
void BattleUIController::SetTurn(Side side) {
    m_Anim_Turn->Host().SetActive(side != Side::NOBODY);
    m_Anim_Turn->Get<Sprite>()->color = side == Side::ENEMIES ? Color{1, 0.32f, 0.28f, 1} : Color{1, 1, 1, 1};
    // A big boss leaves whoever could help in the dark. The next turn lights the skill again.
    const bool dark = side == Side::ENEMIES && m_BtlSetting->m_IsBigBossStage;
    const Color shade{0.45f, 0.45f, 0.5f, 1};
    m_UIStatus->m_Buddy_Icon->color = dark ? shade : Color{1, 1, 1, 1};
    // This loop only darkens, and only the EX skills. Unlike the buddy's icon above, they don't
    // get their colour back here.
    for (const Ref<BattleUISkillIcon>& icon : m_UIStatus->m_SkillBoard->_SkillIcons)
        if (dark && icon->IsExSkill) icon->Host().FindBelow("Icon")->Get<Sprite>()->color = shade;
    // What follows belongs to a turn that somebody has. The rings and the striking sign are not
    // touched when it is nobody's.
    if (side == Side::NOBODY) return;
    m_UIStatus->PutOutRings();
    m_Anim_Turn->StartAnim();
    m_Label_Turn->text = side == Side::ENEMIES ? "敵の番" : "あなたの番";
    // The sign that those bear who strike when the line is drawn.
    const EnemyList& enemies = Sys::Battle()->m_EnemyManager->m_EmList;
    m_Striking->SetActive(side == Side::PLAYER && std::ranges::any_of(enemies, [](const Ptr<Enemy>& em) {
                              const EnemyParam& param = em->Param();
                              // An enemy counts if it attacks by turns at all, has fewer than 2
                              // turns left and isn't held by a condition. With 1 turn left it
                              // brings up the sign, with 2 it doesn't yet; an _atk_turn of 0
                              // doesn't count whatever is left.
                              return param._atk_turn >= 1 && param._rest_atk_turn < 2 && !em->IsConditionStop();
                          }));
}

// ---- What the player asks for ---------------------------------------------------------------------------------------

void BattleUIController::ClearFlag() {
    // Runs once at creation too. Help that was asked for is dropped, but Help::OPEN is kept, or
    // IsHelpOpen would turn false while the window is still being read.
    m_IsClick_SwitchAgent = m_IsOpenCommandDialog = false;
    if (IsHelpAsked()) m_AskedHelp = Help::NONE;
}
void BattleUIController::click(bool& flag) {
    flag = true;
    Play(SE_NAME::BATTLE_SELECT_2);
}
void BattleUIController::OnClickButtonSwitchAgent() { click(m_IsClick_SwitchAgent); }
void BattleUIController::OnClickSkillIcon(Ref<SceneObject> icon) {
    m_UIStatus->m_SkillBoard->OnClickSkillIcon(icon->Get<BattleUISkillIcon>());
}
// In a party, a tap on somebody is one on the skill that it has.
void BattleUIController::OnClickMember(Ref<SceneObject> frame) {
    // With one status frame a tap explains the agent, just as a long press does. With more it goes
    // to the skill icon of that member, and a tap on an icon whose collider is disabled does
    // nothing.
    const Ref<BattleUIStatusPlayer> member = frame->Get<BattleUIStatusPlayer>();
    const Ref<BattleUISkillIcon> icon =
        m_UIStatus->PlStatusFrames().size() > 1 ? m_UIStatus->m_SkillBoard->IconOf(member->Frame()) : nullptr;
    if (m_UIStatus->PlStatusFrames().size() == 1)
        OnHoldMember(frame);
    else if (icon && icon->Collider->Enabled())
        m_UIStatus->m_SkillBoard->OnClickSkillIcon(icon);
}

void BattleUIController::OnHoldMember(Ref<SceneObject> frame) {
    // In a party the frame's number is also the place in m_MemberPlParams, so both must keep the
    // same order. The agent is stored before askHelp, since OpenHelp reads it from there.
    const auto place = static_cast<std::size_t>(frame->Get<BattleUIStatusPlayer>()->Frame());
    const bool party = m_UIStatus->PlStatusFrames().size() > 1;
    m_HelpAgent = party ? m_BtlSetting->m_MemberPlParams[place] : m_BtlSetting->m_PlParam;
    askHelp(Help::AGENT);
}

void BattleUIController::OnClickButtonAuto() {
    // The switch is turned in the player's settings first and then copied to the battle's, so that
    // the two agree before the button is redrawn. The expected skill is cleared before the board
    // shows its expectations again.
    SysBattle& battle = *Sys::Battle();
    CurrentSettings().ToggleAutoBattleFlag();
    m_BtlSetting->m_SetAutoModeSwitch = CurrentSettings()._BattleAutoMode;
    m_UIStatus->SetDispModeAutoBtn(m_BtlSetting->m_SetAutoModeSwitch);
    battle.SetSkillExpect(false, false, 0);
    m_UIStatus->m_SkillBoard->SetDispSkillExpect();
    // Skills can be reserved while the others move.
    if (m_UIStatus->_isAutoModeColliderDisable) m_UIStatus->SetEnabledSkillCollider(battle.GetAutoBattleFlag());
    Play(SE_NAME::BATTLE_SELECT_2);
}

// ---- Dialogs --------------------------------------------------------------------------------------------------------

void BattleUIController::open(bool& flag, const Ref<SceneObject>& dialog, std::function<void()> close) {
    // The function given as close is what a tap beside the dialog runs. It may be empty, and then
    // such a tap does nothing.
    flag = true;
    dialog->SetActive(true);
    SetSubFade(true, false);
    m_CloseDialogFunc = std::move(close);
}
void BattleUIController::close(bool& flag, const Ref<SceneObject>& dialog) {
    flag = false;
    dialog->SetActive(false);
    SetSubFade(false, false);
    m_CloseDialogFunc = nullptr;
}
void BattleUIController::OnClickCloseDialog() {
    // Works on a copy: closing a dialog sets m_CloseDialogFunc to null, which would otherwise
    // destroy the function while it is still running.
    if (const std::function<void()> close = m_CloseDialogFunc) close();
}

// ---- The menu -------------------------------------------------------------------------------------------------------

void BattleUIController::OnClickButtonMenu() {
    // Only raises the flag; the dialog comes with OpenCommandDialog. The covers and sliders are
    // filled in now, so they are right when it appears.
    click(m_IsOpenCommandDialog);
    showSound();
}
void BattleUIController::OpenCommandDialog(bool is_retire) {
    open(m_IsOpenCommandDialog, &m_CommandDialog->Host(), [this] { m_CommandDialog->OnClickButtonExit(); });
    m_CommandDialog->Open(is_retire);
}
void BattleUIController::CloseCommandDialog() {
    close(m_IsOpenCommandDialog, &m_CommandDialog->Host());
    // The switches and sliders of the sound change the current settings without saving, so this is
    // where those changes are kept.
    SaveCurrentSettings();
}

// A cover lies over a sound that is switched off, hence the negations. The voice controls
// disappear altogether when VoiceEnable is off remotely.
void BattleUIController::showSound() {
    const UserSettingData& settings = CurrentSettings();
    _Root_Voice->SetActive(!IsRemoteOff("VoiceEnable"));
    _CoverObj_BGM->SetActive(!settings._isBGM);
    _CoverObj_SE->SetActive(!settings._isSE);
    _CoverObj_Voice->SetActive(!settings._isVoice);
    _Volume_Slider_BGM->value = settings._BgmVolume;
    _Volume_Slider_SE->value = settings._SeVolume;
    _Volume_Slider_Voice->value = settings._VoiceVolume;
}
void BattleUIController::OnClickBGMOnOff() {
    CurrentSettings()._isBGM = !CurrentSettings()._isBGM;
    showSound();
    // The music is stopped in both cases. When it has just been switched on, the battle's current
    // tune starts anew, with the main channel at full volume.
    Sys::Sound()->StopBGM();
    if (CurrentSettings()._isBGM) {
        Sys::Sound()->SetBGMVolume(BGM_CHANNEL::MAIN_CHANNEL, 1);
        Sys::Sound()->PlayBGM(Sys::Battle()->CurrentBattleBgm(), true);
    }
    followMusic();
    Play(SE_NAME::LAB_002_SELECT_SMALL);
}
void BattleUIController::OnClickSEOnOff() {
    CurrentSettings()._isSE = !CurrentSettings()._isSE;
    showSound();
    Sys::Sound()->PlayClipSE(SE_NAME::LAB_002_SELECT_SMALL);
}
void BattleUIController::OnClickVoiceOnOff() {
    CurrentSettings()._isVoice = !CurrentSettings()._isVoice;
    showSound();
    Sys::Sound()->PlayClipSE(SE_NAME::LAB_002_SELECT_SMALL);
}
void BattleUIController::OnChangeBgmVolume(float volume) {
    CurrentSettings()._BgmVolume = volume;
    Sys::Sound()->SetMasterVolumeBGM(volume);
    followMusic();
}
void BattleUIController::followMusic() {
    // A stage without such an effect has none to find, and then nothing happens.
    if (const Ref<BattleUIStageEffect> weather = World::FindComponent<BattleUIStageEffect>()) weather->FollowMusic();
}
void BattleUIController::OnChangeSEVolume(float volume) {
    CurrentSettings()._SeVolume = volume;
    Sys::Sound()->SetMasterVolumeSE(volume);
}
void BattleUIController::OnChangeVoiceVolume(float volume) {
    CurrentSettings()._VoiceVolume = volume;
    Sys::Sound()->SetMasterVolumeVoice(volume);
}

void BattleUIController::PauseDialogOpen() {
    isOpenPause = true;
    // The queue is set before the dialog is shown, so it doesn't appear beneath the blows first.
    for (const Ref<Widget>& widget : m_PauseDialog->GetAllBelow<Widget>(true)) widget->queue = 5000;  // over all blows
    m_PauseDialog->SetActive(true);
    Play(SE_NAME::BATTLE_SELECT_3);
}
void BattleUIController::PauseDialogClose() {
    // A second call finds the flag already false and leaves, so the clock, the status and the
    // sound are touched once for each opening.
    if (!std::exchange(isOpenPause, false)) return;
    m_PauseDialog->SetActive(false);
    Clock::SetScale(1);
    m_UIStatus->InitialApplyImmediate(false, true);
    Play(SE_NAME::BATTLE_CLOSE_1);
}

// ---- What only the player can decide --------------------------------------------------------------------------------

void BattleUIController::Ask(const BattleChoice& choice, const std::function<void(const List<int>&)>& answer) {
    // A simulated battle has no player to wait for, so the base class deals with the choice and no
    // window opens.
    if (Sys::Battle()->m_IsSimulated) return Super::Ask(choice, answer);
    ask(choice, answer);
}
// Takes both arguments by value, because the routine goes on after Ask has returned and references
// to the caller's objects might no longer hold. The answer comes once a window has closed, and an
// empty list means that nothing was chosen.
Routine BattleUIController::ask(BattleChoice choice, std::function<void(const List<int>&)> answer) {
    const List<Ptr<PlayerParam>>& party = m_BtlSetting->m_MemberPlParams;
    List<int> chosen;
    const Ptr<PlayerParam> user = party[choice.user];
    if (choice.kind == BattleChoice::LEVELS) {
        chosen = (co_await Open<BattleLevelsWindow>(choice.skill, user, choice.options)).value_or(List<int>());
    } else if (choice.kind == BattleChoice::SUB_SKILL) {
        const std::optional<int> skill =
            co_await Open<BattleSubSkillWindow>(choice.skill, user, choice.options, choice.idle);
        if (skill) chosen.push_back(*skill);
    } else {
        // The window returns a row, not a place in the party. With options 2, -1, 0 it shows
        // member 2, the next buddy and member 0; row 1 is then answered with -1, which stands for
        // the buddy.
        List<Ptr<PlayerParam>> members;
        for (const int place : choice.options)
            members.push_back(place < 0 ? m_BtlSetting->GetNextBuddyPlParam() : party[place]);
        const std::optional<int> row = co_await Open<BattleMemberWindow>(choice.skill, members);
        if (row) chosen.push_back(choice.options[*row]);
    }
    answer(chosen);
}

// ---- After a defeat, and at the end ---------------------------------------------------------------------------------

void BattleUIController::OpenContinueConfirmDialog() {
    SetSubFade(true, false);
    m_ContinueConfirmDialog->Open();
}
void BattleUIController::CloseContinueConfirmDialog() {
    m_ContinueConfirmDialog->Close();
    SetSubFade(false, false);
}
// Has no function for a tap beside the dialog; CloseMovieContinue is what ends it.
void BattleUIController::OpenMovieContinue() { open(m_IsOpenMovieContinueDialog, MovieContinueDialog, {}); }
void BattleUIController::CloseMovieContinue() {
    close(m_IsOpenMovieContinueDialog, MovieContinueDialog);
    Play(SE_NAME::LAB_005_CLOSE);
}

void BattleUIController::OpenAgentSwitchConfDialog() {
    // Forgets the last decision before the dialog is shown, or the state would take it for the new
    // one.
    m_StaysNewcomer.reset();
    AgentSwitchDialogObj->SetActive(true);
}
void BattleUIController::OnClickBuddyDecide() {
    // Only the decision is stored. The dialog stays visible until CloseAgentSwitchConfDialog is
    // called.
    m_StaysNewcomer = true;
    Play(SE_NAME::LAB_003_SELECT_MAIN);
}
void BattleUIController::OnClickBuddyCancel() {
    m_StaysNewcomer = false;
    Play(SE_NAME::LAB_004_CANCEL);
}

void BattleUIController::OpenResultDialog() {
    m_IsOpenResultDialog = true;
    SetSubFade(true, false);
    m_ResultDialog->Open(m_BtlSetting, _userGameData);
}
// Neither hides the dialog nor lifts the dimming, so the trace stays held as well.
void BattleUIController::CloseResultDialog() { m_IsOpenResultDialog = false; }

// ---- For the board and the trace ------------------------------------------------------------------------------------

Ref<BattleMemberView> BattleUIController::MemberView(int frame) {
    const List<Ref<BattleUIStatusPlayer>>& frames = m_UIStatus->PlStatusFrames();
    // A negative frame becomes a huge number in the cast, so -1 fails the check below just like a
    // frame past the end, and both get the view of PlStatusUI.
    const auto i = static_cast<std::size_t>(frame);
    return i < frames.size() ? frames[i] : m_UIStatus->PlStatusUI();
}
// True means that an open board has been told to close; a board that wasn't open gives false.
bool BattleUIController::CloseSkillBoard() {
    BattleUISkillBoard& board = *m_UIStatus->m_SkillBoard;
    if (!board._isOpened) return false;
    board.StartClose();
    return true;
}
bool BattleUIController::IsTraceFree() const {
    // FREE alone isn't enough: with panels still in the combo list, a line is not finished yet.
    return m_ComboChecker->m_State == TraceComboChecker::STATE::FREE && m_ComboChecker->m_ComboList.empty();
}

}  // namespace zel
