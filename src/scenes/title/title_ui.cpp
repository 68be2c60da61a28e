/*
 * Carries out what the title screen shows and plays: its click handlers make a sound and then set
 * a flag, show a dialog or open a page, while its animations are started by the title scene. Flags
 * are the way back to the scene, which polls them and goes on when one turns true. Fades hide
 * their target only when they have ended, and the end of the background fade is reported through a
 * flag as well.
 */
#include "scenes/title/title_ui.h"

#include "app/outside/external.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/cipher.h"
#include "app/util/objects.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sound_names.h"
#include "engine/device/device.h"
#include "engine/motion/fade.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/records/account.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"

namespace zel {

// Fields marked Optional may be missing from the layout, so they are tested for null before use;
// the others are used directly.
FIELDS(TitleUIConfirmEULADialog, (_Root_ConfirmEULAToPlayDialogObj, Optional), OpenToPlayDialog, CloseToPlayDialog)
FIELDS(TitleUIController, _EULADialog, _Panel_Bg_1st, _Panel_Body, (_Tex_Bg_1st, Optional), _Label_Version,
       _Label_UserId, _Label_Recomend, _Bg1st_Ease, _FadeDuration, _Sprite_TitleLogo, _Sprite_Button_TouchToStart,
       _Anim_Alpha_TitleLogo_Erase, _Anim_Alpha_TTS, _Anim_Alpha_TTS_Erase, _Root_Button, _Dim, _Obj_Menu_Dialog,
       _Obj_RecommendedModel_Dialog, _Obj_CacheClearConfirm_Dialog, _Obj_CacheClearSuccess_Dialog, _Obj_Message_Dialog,
       (_Obj_Attention_Dialog, Optional), _Obj_Nickname_Dialog, (_Button_PcBanner, Optional),
       (_Button_Twitter, Optional), (_Button_LiveStream, Optional), _Label_Message, _Label_Nickname_Error,
       _Input_Nickname, _Checker_NickName, m_MigrationInputUI, SocialMigrationDialog, RegisterSocialLoginConfirmDialog,
       OnClickTTS, OnClickButtonEULA, OnClickButtonAgreeEULA, OnClickButtonNicknameSend, OnClickVision, OnClickTwitter,
       OnClickLiveStream, OnClickSupport, OnClickButtonMenu, OnClickButtonMenuClose, OnClickButtonMenuCacheClear,
       OnClickButtonMenuRecommendedModel, OnClickButtonRecommendedModelClose, OnClickButtonCacheClearOK,
       OnClickButtonCacheClearCancel, OnClickButtonCacheClearSuccessClose, OnClickButtonMessageClose,
       OnClickButtonAttention, OnClickButtonAttentionClose, OnClickButtonSocialMigration, OnClickButtonContact,
       OnClickButtonUserReset, OnClickButtonPcBanner)

static void Select() { Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL); }

// Opening and closing both withdraw the agreement, so the scene has to read the flag before it
// closes the dialog.
void TitleUIConfirmEULADialog::show(bool shown) {
    _IsClickAgree = false;
    Host().SetActive(shown);
}
// Without the optional object only the sound is left.
void TitleUIConfirmEULADialog::toPlay(bool shown) {
    if (_Root_ConfirmEULAToPlayDialogObj) _Root_ConfirmEULAToPlayDialogObj->SetActive(shown);
    Select();
}

// The banner starts hidden whatever the settings say. The other two buttons appear only if their
// setting has a text, so no button leads to an empty address.
void TitleUIController::OnCreate() {
    _Label_Recomend->text = "必須環境:Linux";
    if (_Button_PcBanner) _Button_PcBanner->SetActive(false);
    if (_Button_Twitter) _Button_Twitter->SetActive(!Settings::Get().URL_TWITTER_OFFICIAL.empty());
    if (_Button_LiveStream) _Button_LiveStream->SetActive(!Settings::Get().STR_MIRATIVE_VIEW_LINK.empty());
}

void TitleUIController::flag(bool& clicked) {
    clicked = true;
    Select();
}
// Accepts a missing object, which the optional attention dialog needs, and still plays the sound:
// one for opening, another for closing.
void TitleUIController::dialog(Ref<SceneObject> object, bool shown) {
    if (object) object->SetActive(shown);
    Sys::Sound()->PlaySE(shown ? SE_NAME::LAB_002_SELECT_SMALL : SE_NAME::LAB_005_CLOSE);
}

void TitleUIController::StartBlinkTTS() {
    _Sprite_Button_TouchToStart->Host().SetActive(true);
    _Anim_Alpha_TTS->StartAnim();
}
// The callback is set before the start, so the end can't be missed. It keeps its own reference to
// the widget and tests it, as the widget may be gone by then. Switching the object off takes it
// out of the screen altogether instead of leaving it there transparent.
static void Erase(Ref<AnimUIWidgetAlpha> anim, Ref<Widget> widget) {
    anim->EndCallback = [widget] {
        if (widget) widget->Host().SetActive(false);
    };
    anim->StartAnim();
}
void TitleUIController::StartEraseTTS() {
    // Touches are shut off first, so none arrives during the fade. The blinking stops before the
    // erasing starts, so the two animations don't run against each other.
    if (const Ref<TouchArea> area = _Sprite_Button_TouchToStart->Get<TouchArea>()) area->SetEnabled(false);
    _Anim_Alpha_TTS->StopAnim();
    Erase(_Anim_Alpha_TTS_Erase, _Sprite_Button_TouchToStart);
}
void TitleUIController::StartEraseTitleLogo() { Erase(_Anim_Alpha_TitleLogo_Erase, _Sprite_TitleLogo); }

// The flag goes down before the fade starts and up when it completes. A fade still running from an
// earlier call is killed first, so two never work on the panel together; on the first call the
// tween is just empty.
void TitleUIController::HidePanelBg_1st() {
    _IsChangeBgEnd = false;
    std::exchange(_tweener_1st, Tween()).Kill();
    _tweener_1st = FadeTo(_Panel_Bg_1st, 0, _FadeDuration);
    _tweener_1st.SetEase(_Bg1st_Ease).OnComplete(Bound(this, [this] { _IsChangeBgEnd = true; }));
}

void TitleUIController::OpenMessageDialog(const std::string& text) {
    _Label_Message->text = text;
    _Obj_Message_Dialog->SetActive(true);
}

// Creates the window below this screen, resets its transform and opens it before handing it out.
// Only the latest window is remembered, so close one before opening the next.
Ref<SocialLoginManager> TitleUIController::OpenSocialLoginManager() {
    const Ref<SceneObject> window = Instantiate(FindTemplate("Prefab/UI/SocialLoginManager"), &Host());
    NimbrelUtil::ResetTrans(*window);
    m_SocialLoginManager = window->Get<SocialLoginManager>();
    m_SocialLoginManager->Open();
    return m_SocialLoginManager;
}
void TitleUIController::CloseSocialLoginManager() {
    // The member is emptied as it is read, so a second close finds nothing to destroy.
    if (const Ref<SocialLoginManager> window = std::exchange(m_SocialLoginManager, {})) window->Host().Destroy();
}

void TitleUIController::OnClickTTS() {
    // The first touch sets the flag and makes the sounds; further ones do nothing until the scene
    // clears it.
    if (std::exchange(_IsClickTTS, true)) return;
    Sys::Sound()->PlayClipSE(SE_NAME::TOUCHTOSTART);
    // The voice is an extra: if it isn't loaded, the touch has still been counted and its sound
    // played.
    if (!Sys::Sound()->IsLoadedVoice(VOICE_NAME::TOUCHTOSTART_VOICE)) return;
    if (const Ref<SoundBase> voice = Sys::Sound()->PlayVoice(VOICE_NAME::TOUCHTOSTART_VOICE)) voice->Wait(2);
}
void TitleUIController::OnClickButtonEULA() {
    Select();
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>()->OpenEula();
}
void TitleUIController::OnClickButtonAgreeEULA() { flag(_EULADialog->_IsClickAgree); }
void TitleUIController::OnClickVision() {
    Select();
    Sys::External()->AnalyticsLogEvent("TapButton", {{"button_name", "TitleVision"}});
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>()->Open(Sys::Net()->createGamePubURL("WebViews", "vision"));
}
void TitleUIController::OnClickTwitter() {
    Select();
    Sys::External()->AnalyticsLogEvent("TapButton", {{"button_name", "TitleTwitter"}});
    Device::OpenPage(Settings::Get().URL_TWITTER_OFFICIAL);
}
void TitleUIController::OnClickLiveStream() {
    Select();
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIMirativDialog>()->Open();
}
void TitleUIController::OnClickSupport() {
    Select();
    OpenMessageDialog(
        "ゲームにログインできない、またはログイン後画面遷移などで\n強制終了やエラーが発生する場合は\n\nタイトル画面左上"
        "メニュー内の\n「キャッシュクリア」をお試しください。\n\n"
        "※あらかじめデータ連携を行っておく必要がございます");
}
void TitleUIController::OnClickButtonCacheClearOK() {
    Select();
    // The cache is cleared before the success dialog appears. The dialogs are switched directly
    // and not through dialog(), so only the one sound from Select is heard.
    NimbrelUtil::CacheClean();
    _Obj_CacheClearConfirm_Dialog->SetActive(false);
    _Obj_CacheClearSuccess_Dialog->SetActive(true);
}

}  // namespace zel
