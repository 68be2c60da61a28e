// Links the account to one at an outside service, from where it can be taken to another device: the server opens a
// connection, the player signs in there, and the server says what it found.
#pragma once

#include "data/defs/enums/system.h"
#include "engine/widget/layout.h"
#include "net/messages/account.h"
#include "scenes/account/migration.h"
#include "ui/common/dialogs.h"

namespace zel {

// Signs in to the services that this device knows, and tells the outcome by flags.
class SocialLoginAdapter : public Component {
    COMPONENT(SocialLoginAdapter, Component)
    bool IsValidLine = false, IsValidApple = false, IsValidGooglePlay = false;  // offered here

    void Init();
    void ConnectLineLogin(const JsonResChunkSocialMigration& result);  // a page; closing it is all that is heard of it
    void ConnectAppleLogin();
    void ConnectGooglePlayLogin();

    struct AppleUser {
        std::string userId, idToken, error;
    };
    void OnAppleLogin(const AppleUser& user);
    void OnGooglePlayLogin(const std::string& userId);

    bool IsAppleConnectSuccess = false, IsAppleConnectError = false;
    bool IsGooglePlayConnectSuccess = false, IsGooglePlayConnectError = false;
    AppleUser AppleConnectUserInfo;
    std::string ConnectErrorText, AuthUserId;
};

// Offers the services and the way by code. Buttons set flags, which the owner clears.
class SocialConnectDialog : public CmnUIBaseDialog {
    COMPONENT(SocialConnectDialog, CmnUIBaseDialog)
    Ref<SceneObject> Obj_LineLogin, Obj_AppleLogin, Obj_GooglePlayLogin;
    Ref<Grid> Grid_Login;
    Ref<SocialLoginAdapter> Adapter;
    bool IsClickMigrationCodeInput = false;

    void Open() override;
    void OnClickButtonMigrationLine() { choose(SOCIAL_PLATFORM::LINE); }
    void OnClickButtonMigrationApple() { choose(SOCIAL_PLATFORM::APPLE); }
    void OnClickButtonMigrationGooglePlay() { choose(SOCIAL_PLATFORM::GOOGLE_PLAY); }
    void OnClickButtonMigrationCodeInput();
    void OnClickClose() { Close(); }

    // The service that was clicked since the last time, or MAX_NUM.
    SOCIAL_PLATFORM TakeChoice() { return std::exchange(m_Choice, SOCIAL_PLATFORM::MAX_NUM); }

  private:
    void choose(SOCIAL_PLATFORM platform);
    SOCIAL_PLATFORM m_Choice = SOCIAL_PLATFORM::MAX_NUM;
};

class TitleUISocialMigrationDialog : public SocialConnectDialog {
    COMPONENT(TitleUISocialMigrationDialog, SocialConnectDialog)
};

// Also shows which services are linked already.
class SocialLoginUIConnectDialog : public SocialConnectDialog {
    COMPONENT(SocialLoginUIConnectDialog, SocialConnectDialog)
    Ref<SceneObject> Obj_Line_Registed, Obj_Apple_Registed, Obj_GooglePlay_Registed;
    void Show(const JsonResChunkSocialMigrationCheck& check);
};

struct SocialConnection {
    SOCIAL_PLATFORM platform{};
    std::string type;     // "restore" or "pre_register"
    bool tellsTrouble{};  // offers retries; otherwise the first failure ends it
    // Afterwards: nothing when it came to no end.
    std::string connect_id, trouble;
    std::optional<JsonResChunkSocialMigrationConnectCheck> found;
};
Routine ConnectSocial(Component& owner, Ref<SocialLoginAdapter> adapter, std::shared_ptr<SocialConnection> connection);

// The window in which a player links the account, ends a link, or makes a code.
class SocialLoginManager : public Component {
    COMPONENT(SocialLoginManager, Component)
    Ref<SocialLoginUIConnectDialog> ConnectDialog;
    Ref<CmnUIYesNoDialog> Obj_YesNoDialog, DeleteDataConfirmDialog;
    Ref<Label> LabelDeleteConfirm_UserId, LabelDeleteConfirm_UserName;
    Ref<MigrationUIWindow> CodeInputMigrationDialog;

    void Open();
    void Close();
    bool IsActive() const { return _Active; }

  private:
    Routine run();
    Routine choose();
    Routine link(SOCIAL_PLATFORM platform);
    Routine unlink(SOCIAL_PLATFORM platform);
    void recordLink();

    bool _Active = false;
    JsonResChunkSocialMigrationCheck Res_SocialMigrationCheck;
};

}  // namespace zel
