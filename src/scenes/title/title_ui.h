// The title screen. It sends nothing itself: its buttons set flags that the title scene looks at.
#pragma once

#include "net/messages/home.h"
#include "scenes/account/social.h"
#include "ui/anim/look.h"
#include "ui/common/screen.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/name_checker.h"

namespace zel {

// The licence dialog, with a second dialog inside it that is switched on its own. The button that
// agrees belongs to TitleUIController, which sets the flag here; the title scene polls it.
class TitleUIConfirmEULADialog : public Component {
    COMPONENT(TitleUIConfirmEULADialog, Component)
    Ref<SceneObject> _Root_ConfirmEULAToPlayDialogObj;
    // Only meaningful between Open and Close, since both set it back to false.
    bool _IsClickAgree = false;

    void Open() { show(true); }
    void Close() { show(false); }
    void OpenToPlayDialog() { toPlay(true); }
    void CloseToPlayDialog() { toPlay(false); }

  private:
    void show(bool shown);
    void toPlay(bool shown);
};

// Holds the screen's widgets and the flags through which it answers the title scene. A flag set by
// a click stays set until somebody outside clears it, so whoever waits for one must reset it, or
// the old click will answer the next wait.
class TitleUIController : public UIController {
    COMPONENT(TitleUIController, UIController)
    bool _IsClickTTS = false;  // the touch that starts the game
    // The first is no click: HidePanelBg_1st clears it and the end of the fade sets it. The others
    // are set by the button handlers below and not cleared in this class.
    bool _IsChangeBgEnd = false, _IsCLickNicknameSend = false, _IsClickContact = false, _IsClickUserReset = false,
         _IsClickSocialMigration = false, _IsClickPcBanner = false;

    Ref<TitleUIConfirmEULADialog> _EULADialog;
    Ref<Panel> _Panel_Bg_1st, _Panel_Body;
    Ref<Picture> _Tex_Bg_1st;
    Ref<Label> _Label_Version, _Label_UserId, _Label_Recomend;
    Ease _Bg1st_Ease = Ease::Linear;
    // Used with _Bg1st_Ease for the fade in HidePanelBg_1st; the fades of the logo and the touch
    // prompt have animations of their own.
    float _FadeDuration = 0.5f;
    Ref<Widget> _Sprite_TitleLogo, _Sprite_Button_TouchToStart;
    Ref<AnimUIWidgetAlpha> _Anim_Alpha_TitleLogo_Erase, _Anim_Alpha_TTS, _Anim_Alpha_TTS_Erase;
    Ref<SceneObject> _Root_Button;
    Ref<SceneObject> _Dim;  // behind the first questions, and between them
    // Opening one of these doesn't close another. Only the confirmed cache clearing swaps two of
    // them, the question for the success message.
    Ref<SceneObject> _Obj_Menu_Dialog, _Obj_RecommendedModel_Dialog, _Obj_CacheClearConfirm_Dialog,
        _Obj_CacheClearSuccess_Dialog, _Obj_Message_Dialog, _Obj_Attention_Dialog, _Obj_Nickname_Dialog;
    Ref<UICommonButton> _Button_PcBanner, _Button_Twitter, _Button_LiveStream;
    Ref<Label> _Label_Message, _Label_Nickname_Error;
    Ref<InputField> _Input_Nickname;
    Ref<UIInputNameChecker> _Checker_NickName;
    Ref<MigrationInputUIWindow> m_MigrationInputUI;
    Ref<TitleUISocialMigrationDialog> SocialMigrationDialog;
    Ref<CmnUIYesNoDialog> RegisterSocialLoginConfirmDialog;

    void SetVersion(const std::string& version) { _Label_Version->text = "Version:" + version; }
    // Ids below 1 leave the label empty: 0, the scene's starting value, shows nothing, while 42
    // shows "UserID:42".
    void SetUserId(int id) { _Label_UserId->text = id < 1 ? "" : "UserID:" + std::to_string(id); }
    void StartBlinkTTS();
    void StartEraseTTS();
    void StartEraseTitleLogo();
    void HidePanelBg_1st();
    void OpenMessageDialog(const std::string& text);
    // The window returned is open already and remains in the care of this class: end it with
    // CloseSocialLoginManager, which also forgets it.
    Ref<SocialLoginManager> OpenSocialLoginManager();
    void CloseSocialLoginManager();

    void OnClickTTS();
    void OnClickButtonEULA();
    void OnClickButtonAgreeEULA();
    void OnClickButtonNicknameSend() { flag(_IsCLickNicknameSend); }
    void OnClickVision();
    void OnClickTwitter();
    void OnClickLiveStream();
    void OnClickSupport();
    void OnClickButtonMenu() { dialog(_Obj_Menu_Dialog, true); }
    void OnClickButtonMenuClose() { dialog(_Obj_Menu_Dialog, false); }
    void OnClickButtonMenuCacheClear() { dialog(_Obj_CacheClearConfirm_Dialog, true); }
    void OnClickButtonMenuRecommendedModel() { dialog(_Obj_RecommendedModel_Dialog, true); }
    void OnClickButtonRecommendedModelClose() { dialog(_Obj_RecommendedModel_Dialog, false); }
    void OnClickButtonCacheClearOK();
    void OnClickButtonCacheClearCancel() { dialog(_Obj_CacheClearConfirm_Dialog, false); }
    void OnClickButtonCacheClearSuccessClose() { dialog(_Obj_CacheClearSuccess_Dialog, false); }
    void OnClickButtonMessageClose() { dialog(_Obj_Message_Dialog, false); }
    void OnClickButtonAttention() { dialog(_Obj_Attention_Dialog, true); }
    void OnClickButtonAttentionClose() { dialog(_Obj_Attention_Dialog, false); }
    void OnClickButtonSocialMigration() { flag(_IsClickSocialMigration); }
    void OnClickButtonContact() { flag(_IsClickContact); }
    void OnClickButtonUserReset() { flag(_IsClickUserReset); }
    void OnClickButtonPcBanner() { flag(_IsClickPcBanner); }

  protected:
    void OnCreate() override;

  private:
    // Takes the flag by reference, so one function serves all the buttons that only report a
    // click.
    static void flag(bool& clicked);
    static void dialog(Ref<SceneObject> object, bool shown);
    // Empty while no login window is open.
    Ref<SocialLoginManager> m_SocialLoginManager;
    // Kept so that a repeated HidePanelBg_1st can stop the fade before it.
    Tween _tweener_1st;
};

}  // namespace zel
