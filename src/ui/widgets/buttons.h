// Buttons that do more than click.
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"

namespace zel {

// Squashes while it is held and springs when it is released.
class CmnUICustomButtonBase : public Component, public TouchListener {
    COMPONENT(CmnUICustomButtonBase, Component)
    NESTED_ENUM(STATE, FREE, HOLD_IN, HOLD_OUT, MAX_NUM)
    bool _IsEnable = true;
    Ref<SceneObject> _Target_Trans;  // unset: its own object
    Vec3 _Scale_Press{0.6f, 0.6f, 1}, _Scale_Release{1.1f, 1.1f, 1};
    float _Duration_Press = 0.1f, _Duration_Release = 0.1f, _Duration_Back = 0.1f;
    Ease _Ease_Press = Ease::OutQuad, _Ease_Release = Ease::OutQuad, _Ease_Back = Ease::OutQuad;
    HandlerList _CallBacks;

    void OnPress(bool isPressed) override;
    void OnDragOut() override { _IsOut = true; }
    void OnDragOver() override { _IsOut = false; }

  protected:
    void OnCreate() override;
    void OnFrame() override;
    // After a tween that was cut short, the next takes no longer than that one had run.
    virtual void execTween(Vec3 scale, float duration, Ease ease, std::function<void()> complete_callback = {});
    virtual void execTween_Back() { execTween({1, 1, 1}, _Duration_Back, _Ease_Back); }

    STATE _State = STATE::FREE;
    bool _IsTrig = false, _IsRelease = false, _IsOut = false;
    Tween _tweener;
    double _Started = 0;
    float _Running = 0;  // the running tween's duration
};

// Tells its handlers after a while of holding, once or again and again.
class CmnUIEventLongPress : public Component, public TouchListener {
    COMPONENT(CmnUIEventLongPress, Component)
    bool _isReturnCheck = false;  // counts anew when the finger comes back
    float _PressInterval = 0.5f;
    bool _EventLoop = false;
    HandlerList _CallBacks, _OutCallBacks;  // held long enough; let go

    void SetLongPressInterval(float interval, bool loop = false);
    void OnPress(bool isPressed) override;
    void OnDragOut() override;
    void OnDragOver() override;

  protected:
    void OnFrame() override;

  private:
    float _timer = 0;
    bool _isCalled = false, _isPress = false, _isPressed = false;
};

// A long press and a repeat at once, in game time.
class ButtonExtention : public EventTrigger {
    COMPONENT(ButtonExtention, EventTrigger)
    HandlerList onLongPress, onRepeatPress;
    float longPressIntervalSeconds = 1, repeatPressIntervalSeconds = 0.1f;

    void OnPress(bool pressed) override;

  protected:
    void OnFrame() override;

  private:
    float pressingSeconds = 0, pressingRepeatSeconds = 0;
    bool isEnabledLongPress = true, isPressing = false;
};

// While it is enabled, the button looks and is disabled.
class UIDisableSpriteButton : public Component {
    COMPONENT(UIDisableSpriteButton, Component)
    Ref<Sprite> m_Sprite;
    Ref<TouchArea> m_Collider;
    // Greyed with it, invisible meanwhile, and visible only then.
    List<Ref<Sprite>> m_LinkSprites, m_HiddenSprites, m_ShowSprites;
    List<Ref<Label>> m_LinkLabels, m_HiddenLabels, m_ShowLabels;
    List<Ref<Picture>> m_LinkTextures, m_HiddenTextures, m_ShowTextures;

    void SetEnable() { look(true); }
    void SetDisable() { look(false); }

  protected:
    void OnCreate() override;
    void OnEnable() override { SetEnable(); }
    void OnDisable() override { SetDisable(); }

  private:
    void look(bool disabled);
    std::string m_OwnColour;  // the sprite of a button that is grey at the moment
};

// Comes a little late, so that nobody presses it by accident.
class UIDelayButton : public Component {
    COMPONENT(UIDelayButton, Component)
    bool m_StartAuto = true;
    float m_Delay = 1.5f;

    void SetRestart();
    void SetDelayDisp();
    void DelayMethod() { Host().SetActive(true); }
    void SetDispOFF() { Host().SetActive(false); }

  protected:
    void OnStart() override {
        if (m_StartAuto) SetRestart();
    }
};

class UILabelButton : public Component {
    COMPONENT(UILabelButton, Component)
    Ref<Sprite> m_Sprite;
    Ref<TouchArea> m_Collider;
    Ref<Label> m_Label;

    void SetLabel(const std::string& text) { m_Label->text = text; }
    void SetLabel(int num) { m_Label->text = std::to_string(num); }
    void SetLabel(float num) { m_Label->text = fmt::format("{}", num); }
};

class CmnUICheckbox : public Component {
    COMPONENT(CmnUICheckbox, Component)
    bool IsCheck = false;
    Ref<Sprite> Sprite_Checkmark;

    bool SetCheck(bool flag);
    bool SetReverseCheck() { return SetCheck(!IsCheck); }
};

// The usual button of the game: greys out, hides, or rests for a while.
class UICommonButton : public Component {
    COMPONENT(UICommonButton, Component)
    void SetDisable(bool flag);
    void SetActive(bool flag) { Host().SetActive(flag); }
    void DelayButton(float seconds);
};

}  // namespace zel
