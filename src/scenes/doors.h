// Doors to the home base and to the battle: who the player is, what they have, and the ways on.
#pragma once

#include "app/frame/scene.h"
#include "engine/widget/label.h"
#include "ui/common/screen.h"

namespace zel {

class DoorUIController : public UIController {
    COMPONENT(DoorUIController, UIController)
    Ref<Label> m_Name, m_UserId, m_AP, m_BP, m_Gold, m_Gem;

    void OnClickTitle();
    void OnClickHome();

  protected:
    void OnFrame() override;
};

class SceneLabo : public SceneBase {
    COMPONENT(SceneLabo, SceneBase)
    bool Load() override;
};
class SceneBattle : public SceneBase {
    COMPONENT(SceneBattle, SceneBase)
};

}  // namespace zel
