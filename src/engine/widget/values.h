// Widgets that show or take a value.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"

namespace zel {

// A value from 0 to 1 as a bar that fills.
class ProgressBar : public Component {
    COMPONENT(ProgressBar, Component)
    Ref<Sprite> bar;  // filled; or stretched when its style isn't Filled
    float value = 0;

  protected:
    void OnCreate() override;
    void OnLateFrame() override;

    int m_FullWidth = 0;
};

// The same, moved by a finger. Handlers get the value.
class Slider : public ProgressBar, public TouchListener {
    COMPONENT(Slider, ProgressBar)
    Ref<Widget> thumb;
    int steps = 0;  // 0: any value
    HandlerList onChange;

    void SetValue(float newValue);  // tells the handlers when it differs

    void OnPress(bool pressed) override;
    void OnDrag(Vec2 way) override;
    bool TakesDrag(Vec2) const override { return true; }

  protected:
    void OnLateFrame() override;

  private:
    void Follow();
};

// A line or more of text from the keyboard, Japanese composition included.
class InputField : public Component, public TouchListener {
    COMPONENT(InputField, Component)
    Ref<Label> label;
    std::string value, placeholder;
    int characterLimit = 0;  // in 16-bit units; 0: none
    bool cutsEnd = false;    // of a text that has grown too long, in place of what was typed last
    bool multiLine = false, password = false;
    Color textColor{1, 1, 1, 1}, placeholderColor{1, 1, 1, 0.45f};
    HandlerList onChange, onSubmit;

    void SetValue(std::string text);  // tells the handlers when it differs
    bool IsSelected() const;
    void Select(bool selected);
    // Places between characters, counted from 0.
    int caret = 0, selectionStart = 0, selectionEnd = 0;

    void OnClick() override { Select(true); }

  protected:
    void OnStart() override { Show(); }
    void OnFrame() override;
    void OnDisable() override { Select(false); }

  private:
    void EndTyping();
    void Type(const std::string& text);
    void Paste(std::string text);
    void Erase(int from, int to);
    void Show();

    bool m_Changing = false, m_Typing = false;
    double m_Blink = 0;
    Ref<Shade> m_Caret;
};

// The length of a UTF-8 text in 16-bit units, which limits on names and messages count.
int Utf16Length(std::string_view text);

}  // namespace zel
