/*
 * Times held presses and switches the look of buttons and check marks. A press starts a timer that
 * the frames advance until the callbacks run; sliding off before that, or letting go, runs the out
 * callbacks. A disabled button is greyed, takes no touches and swaps which of its attached widgets
 * can be seen.
 */
#include "ui/widgets/buttons.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(CmnUIEventLongPress, _isReturnCheck, _PressInterval, _EventLoop, _CallBacks, _OutCallBacks)
FIELDS(UIDisableSpriteButton, (m_Sprite, Optional), (m_Collider, Optional), m_LinkSprites, m_HiddenSprites,
       m_ShowSprites, m_LinkLabels, m_HiddenLabels, m_ShowLabels, m_LinkTextures, m_HiddenTextures, m_ShowTextures)
FIELDS(CmnUICheckbox, Sprite_Checkmark)
FIELDS(UICommonButton)

// ---------------------------------------------------------------------------------------------------------------------

void CmnUIEventLongPress::OnPress(bool isPressed) {
    Stir();
    // _isPressed follows the finger, while _isPress also falls when it slides off, so OnDragOver
    // can tell a finger that comes back.
    _isPress = _isPressed = isPressed;
    if (!isPressed) return _OutCallBacks.Run(Host());
    _timer = 0;
    _isCalled = false;
}
void CmnUIEventLongPress::OnDragOut() {
    // Once a hold has ended in its call, sliding off runs nothing and the out callbacks wait for
    // the release.
    if (_isCalled || !_isPress) return;
    _isPress = false;
    _timer = 0;
    _OutCallBacks.Run(Host());
}
void CmnUIEventLongPress::OnDragOver() {
    if (_isCalled || _isPress || !_isPressed || !_isReturnCheck) return;
    Stir();
    _timer = 0;
    _isPress = true;
}
void CmnUIEventLongPress::OnFrame() {
    if (_isCalled || !_isPress) return Rest();
    _timer += Clock::Nominal();
    if (_timer < _PressInterval) return;
    _timer = 0;
    // A loop with callbacks fires again after another full interval: at 0.5, a frame that reaches
    // 0.52 starts over from 0.
    _isCalled = !_EventLoop || _CallBacks.Empty();
    TouchCamera::CancelClick(Host());  // the press has had its effect
    // The destructor lowers the flag even when a callback throws.
    struct Held {
        Held() { s_IsHeld = true; }
        ~Held() { s_IsHeld = false; }
    } const held;
    _CallBacks.Run(Host());
}

// ---------------------------------------------------------------------------------------------------------------------

void UIDisableSpriteButton::OnCreate() {
    if (!m_Sprite) m_Sprite = Get<Sprite>();
    if (!m_Collider) m_Collider = Get<TouchArea>();
}

void UIDisableSpriteButton::look(bool disabled) {
    const auto tint = [](const auto& widgets, float grey) {
        for (const auto& widget : widgets)
            if (widget) widget->color = {grey, grey, grey, 1};
    };
    const auto show = [](const auto& widgets, bool shown) {
        for (const auto& widget : widgets)
            if (widget) widget->SetAlpha(shown ? 1 : 0);
    };
    const float grey = disabled ? 0.5f : 1, linked = disabled ? 0.33f : 1;
    if (m_Sprite) {
        m_Sprite->color = {grey, grey, grey, m_Sprite->Alpha()};
        // An orange button would turn brown.
        if (disabled && m_Sprite->sprite.starts_with("button")) {
            m_OwnColour = std::exchange(m_Sprite->sprite, "button_gray");
            m_Sprite->color = {0.75f, 0.75f, 0.8f, m_Sprite->Alpha()};
        } else if (!disabled && !m_OwnColour.empty()) {
            m_Sprite->sprite = std::exchange(m_OwnColour, "");
        }
    }
    if (m_Collider) m_Collider->SetEnabled(!disabled);
    tint(m_LinkSprites, linked);
    tint(m_LinkLabels, linked);
    tint(m_LinkTextures, linked);
    // These follow the tints, which set alpha to 1: a widget both linked and hidden would
    // otherwise stay visible.
    show(m_HiddenSprites, !disabled);
    show(m_HiddenLabels, !disabled);
    show(m_HiddenTextures, !disabled);
    show(m_ShowSprites, disabled);
    show(m_ShowLabels, disabled);
    show(m_ShowTextures, disabled);
}

bool CmnUICheckbox::SetCheck(bool flag) {
    Sprite_Checkmark->Host().SetActive(flag);
    return IsCheck = flag;
}

// The component works in reverse: while it is enabled, the button is disabled.
void UICommonButton::SetDisable(bool flag) { Host().GetOrAdd<UIDisableSpriteButton>()->SetEnabled(flag); }
void UICommonButton::DelayButton(float seconds) {
    SetDisable(true);
    Later(seconds, [this] { SetDisable(false); });
}

}  // namespace zel
