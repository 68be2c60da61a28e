// Scenes in which developers try parts of the game alone: ./run --scene SceneEffectTest
#pragma once

#include "app/frame/scene.h"
#include "data/defs/enums/menu.h"
#include "engine/widget/label.h"
#include "net/connection/sys_net.h"

namespace zel {

class TestScene : public SceneBase {
    COMPONENT(TestScene, SceneBase)
    void Init() override;
};

class SceneDialogTest : public TestScene {
    COMPONENT(SceneDialogTest, TestScene)
    void OnClickDialog();
    void OnClickConnectDialog();
};

// The common UI: the header with its buttons, banners, boxes and pages.
class SceneCmnUITest : public TestScene {
    COMPONENT(SceneCmnUITest, TestScene)
    void Init() override;
    void Move() override;
    void OnClickAcvNotify();
    void OnClickInfo();
    void OnClickMessage();
    Routine OnClickGetItem();
    Routine OnClickMail();
    Routine OnClickAcv();
    Routine OnClickFriend() { return showPage(MAIN_MENU_KIND::FRIEND); }
    Routine OnClickRescue() { return showPage(MAIN_MENU_KIND::RESCUE); }
    Routine OnClickGetGem() { return showRewards(0); }
    Routine OnClickGetMulti() { return showRewards(8); }
    Routine OnClickGetMulti24() { return showRewards(24); }

  private:
    Routine showSettings();
    Routine showPage(MAIN_MENU_KIND page);
    Routine showRewards(int items);  // beside a thousand gems
};

// Purchases, as the shop makes them.
class SceneIAPTest : public TestScene {
    COMPONENT(SceneIAPTest, TestScene)
    Ref<Label> m_Log;
    std::string m_Gold, m_Gem;  // what is bought
    Routine OnClickGoldBuy() { return buy(m_Gold, "ゴールド購入開始"); }
    Routine OnClickGemBuy() { return buy(m_Gem, "ジェム購入開始"); }

  private:
    Routine buy(std::string goods, std::string begins);
    bool m_IsBusy = false;
};

// The server connection: an account, and its saved game there and back.
class SceneConnectTest : public TestScene {
    COMPONENT(SceneConnectTest, TestScene)
    Ref<Label> m_Log;
    void OnClickConnectTest();
    void OnClickCreateUser();
    void OnClickSendSave();
    void OnClickLoadSave();

  private:
    Routine ask(SysNet::Client client, std::function<std::string()> read);
    bool m_IsBusy = false;
};

}  // namespace zel
