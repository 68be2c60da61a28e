// From the first picture to the door of the home base: the server's word, the player's account, the packs.
#pragma once

#include "app/frame/scene.h"
#include "net/messages/request.h"
#include "scenes/title/title_ui.h"

namespace zel {

class SceneTitle : public SceneBase {
    COMPONENT(SceneTitle, SceneBase)

    void Init() override;
    bool Load() override;
    bool Unload() override;
    void Final() override;

  private:
    Routine play(bool returning);

    // Until the touch.
    Routine procInitSetup();
    Routine procIdentity();
    Routine procCheckServer();
    void applyServerCheck(const Texts& answer);
    Routine procTitleMenu();
    Routine procSocialMigration();
    Routine procUserReset();
    void resetDevice();
    void forgetPlayer();

    // The account of this device.
    Routine procNetworkUserGameData();
    Routine procRegistUser();
    Routine waitForAttribution(std::string& conversion);
    bool loadSavedData();

    // On into the game.
    Routine procFirstPlay();
    Routine procRegistNickname();
    Routine procRegisterSocialLogin();
    Routine offerTutorialSkip();
    Routine procReturningPlayer();
    Routine getHelp();
    Routine sendReceipts();
    Routine procDownloadAssetBundle();
    void reportProgress(int progress, bool is_end = false, bool is_skip = false);

    Ref<TitleUIController> m_TitleUI;
    int m_UserId = 0;
    bool m_IsNewgame = false;       // nothing has been played on this device
    bool m_IsPlayerLoaded = false;  // the record is that of the account
    bool m_IsTutorialSkipped = false;
    std::string m_PcBannerUrl;
};

}  // namespace zel
