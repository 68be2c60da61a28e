// Scenes in which developers try parts of the game alone: ./run --scene SceneEffectTest
#pragma once

#include "app/frame/scene.h"
#include "app/services/effect.h"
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

// The arrow keys and buttons go through the effects by number; Space shows the present one, N many of them.
class SceneEffectTest : public TestScene {
    COMPONENT(SceneEffectTest, TestScene)
    Ref<Label> m_Number, m_Purposes;  // of it and its neighbours
    Ref<SceneObject> m_EffGenObj;     // where single effects appear
    float m_EffScale = 1;
    void Init() override;
    void Move() override;
    void OnClickPrev() { show(-1); }
    void OnClickNext() { show(1); }
    void OnClickGenerate() { show(0); }
    void OnClickGenerateAll();

    // Behind the last one comes the first, whatever the step.
    static int After(int number, int step);

  private:
    void show(int step);
    int m_EffectNo = 1;
    float m_PressLockTimer = 0;
    Ref<EffectBase> m_GenerateEffect;
};

// The common UI: the header with its buttons, banners, boxes and pages.
class SceneCmnUITest : public TestScene {
    COMPONENT(SceneCmnUITest, TestScene)
    Ref<Label> m_Log;
    void Init() override;
    void Move() override;
    void OnClickAcvNotify();
    void OnClickInfo();
    void OnClickMessage();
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
