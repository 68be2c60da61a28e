// The door to the home base: who the player is, what they have, and the battles that are open.
#pragma once

#include "app/frame/scene.h"
#include "engine/widget/label.h"
#include "ui/common/screen.h"

namespace zel {

class DoorUIController : public UIController {
    COMPONENT(DoorUIController, UIController)
    Ref<Label> m_Name, m_UserId, m_AP, m_BP, m_Gold, m_Gem;

    void OnClickTitle();
    void OnClickQuest();

  protected:
    void OnFrame() override;
};

// One stage of the list below.
class StageRow : public Component {
    COMPONENT(StageRow, Component)
    Ref<Label> m_Label_Name, m_Label_Cost;
    int m_StageId = 0;
};

// The stages of one area of the story; the player may leaf through the areas that are open.
class StageListController : public Component {
    COMPONENT(StageListController, Component)
    Ref<Label> m_Label_Area;
    List<Ref<StageRow>> m_Rows;

    void OnClickPrevious() { show(m_Area - 1); }
    void OnClickNext() { show(m_Area + 1); }
    void OnClickStart(Ref<SceneObject> row);

  protected:
    void OnStart() override;

  private:
    void show(int area);
    int m_Area = 0, m_LastArea = 0;
};

class SceneLabo : public SceneBase {
    COMPONENT(SceneLabo, SceneBase)
    bool Load() override;

  private:
    Routine offerSavedBattle();
};

}  // namespace zel
