// All effects by number, over a board as in a battle.
#pragma once

#include "app/services/effect.h"
#include "devscenes/scenes.h"

namespace zel {

// The arrow keys and buttons go through them; Space shows the present one, N one on each panel.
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

}  // namespace zel
