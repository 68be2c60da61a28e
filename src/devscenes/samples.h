// Small things to try out: a number in sprites, panels that fly, a wait for the network.
#pragma once

#include "devscenes/scenes.h"
#include "engine/motion/tween.h"
#include "engine/widget/layout.h"
#include "engine/widget/sprite.h"
#include "engine/widget/values.h"

namespace zel {

// Waits for whatever the network does, as a screen does on which somebody enters.
class SysNetUseSample : public TestScene {
    COMPONENT(SysNetUseSample, TestScene)
    Routine OnClickEntryYesButton();

  private:
    bool m_IsBusy = false;
};

// Shows a number of up to three digits, the ones first among the sprites.
class WidgetNumericTest : public Component {
    COMPONENT(WidgetNumericTest, Component)
    Ref<Grid> m_Grid;
    List<Ref<Sprite>> m_Sprite_Numerics;
    Ref<InputField> Input_Number;
    int m_SetNumber = 0;
    void OnTypeNumber();

  protected:
    void OnStart() override { Show(); }
    void OnFrame() override;

  private:
    void Show();
    int m_SetNumberOld = 0;
};

// A copy of a panel flies to a target, now swinging out sideways, now up and down.
class TestBattleIconPerformer : public Component {
    COMPONENT(TestBattleIconPerformer, Component)
    Ref<SceneObject> _BtlIcon, _Trans_Target, _Panel_Dest;
    Ease _EaseS = Ease::InQuad;
    Vec3 SetScale{0.3f, 0.3f, 1};
    float _Duration = 0.6f;
    void StartPerform();  // unless it is under way

  private:
    Ref<SceneObject> _dupIcon;
};

// Key L starts all of them; Space lets the nearest arrive first.
class TestFlushPerformer : public Component {
    COMPONENT(TestFlushPerformer, Component)
    List<Ref<TestBattleIconPerformer>> _IconPerforms;
    Ref<SceneObject> _Trans_Target;
    float _BaseDuration = 0.5f, _MaxDelayTime = 1;
    void OnClickAll();
    void OnClickFlush();

  protected:
    void OnFrame() override;
};

}  // namespace zel
