// Buttons that do more than click.
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"

namespace zel {

// Tells its handlers after a while of holding, once or again and again.
class CmnUIEventLongPress : public Component, public TouchListener {
    COMPONENT(CmnUIEventLongPress, Component)
    bool _isReturnCheck = false;  // counts anew when the finger comes back
    float _PressInterval = 0.5f;
    bool _EventLoop = false;
    HandlerList _CallBacks, _OutCallBacks;  // held long enough; let go

    // True for the first window that a long press opens.
    static bool TakeHeld() { return std::exchange(s_IsHeld, false); }
    void OnPress(bool isPressed) override;
    void OnDragOut() override;
    void OnDragOver() override;

  protected:
    void OnFrame() override;

  private:
    static inline bool s_IsHeld = false;
    float _timer = 0;
    bool _isCalled = false, _isPress = false, _isPressed = false;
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
