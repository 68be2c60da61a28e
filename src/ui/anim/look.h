// Animations of how a widget looks: alpha, colour, fill, size and text.
#pragma once

#include "engine/widget/label.h"
#include "engine/widget/sprite.h"
#include "ui/anim/control.h"

namespace zel {

// The fades. Each waits its delay twice: once as a timed call, which also reaches hidden objects, once in its tween.
class AnimAlpha : public AnimTimed {
    COMPONENT(AnimAlpha, AnimTimed)
    float _Alpha_Start = 0, _Alpha_End = 1;
    bool _IsUseStartAlpha = false;  // shows the start value at once, not only when the fade begins

    void StartAnim() override;
    void ReverseAnim();
    void StopAnim() override;

  protected:
    virtual float& alpha() = 0;
    // Members differ in whether the fade always begins at its start value.
    virtual bool jumps() const { return true; }
    virtual bool reverseShows() const { return _IsUseStartAlpha; }

  private:
    void AnimStartCall() { fade(_Alpha_Start, _Alpha_End); }
    void ReverseAnimCall() { fade(_Alpha_End, _Alpha_Start); }
    void fade(float from, float to);
};

class AnimUIWidgetAlpha : public AnimAlpha {
    COMPONENT(AnimUIWidgetAlpha, AnimAlpha)
    Ref<Widget> _Widget;
    bool _IsRepeatEndCallback = false;

  protected:
    float& alpha() override { return _Widget->color.a; }
    bool jumps() const override { return _IsUseStartAlpha; }
    void finish() override;
};
class AnimUISpriteAlpha : public AnimAlpha {
    COMPONENT(AnimUISpriteAlpha, AnimAlpha)
    Ref<Sprite> _Sprite;

  protected:
    float& alpha() override { return _Sprite->color.a; }
    bool reverseShows() const override { return false; }
};
class AnimUIPanelAlpha : public AnimAlpha {
    COMPONENT(AnimUIPanelAlpha, AnimAlpha)
    Ref<Panel> _Panel;

  protected:
    float& alpha() override { return _Panel->alpha; }
};

class AnimUISpriteColor : public AnimTimed {
    COMPONENT(AnimUISpriteColor, AnimTimed)
    Ref<Widget> _Sprite;
    Color _Color_Start, _Color_End;
    void StartAnim() override;
};

class AnimUIFilled : public AnimTimed {
    COMPONENT(AnimUIFilled, AnimTimed)
    Ref<Sprite> _Sprite;
    float _Filled_Start = 0, _Filled_End = 1;
    void StartAnim() override;
};

// Blinks for ever, and shows the next of its texts each time it is back.
class AnimUILabelBlink : public AnimControlBase {
    COMPONENT(AnimUILabelBlink, AnimControlBase)
    Ref<Label> _Label;
    List<std::string> _ChangeLabels;
    float _Alpha_Start = 1, _Alpha_End = 0, _EaseDuration = 0, _EaseDelay = 0;
    Ease _Ease = Ease::Unset;
    bool _IsUseStartAlpha = false;

    void StartAnim() override;
    void StopAnim() override;
    void ChangeLabel(int step);

  private:
    void AnimStartCall();
    int _labelStep = 0;  // fades one way; a text stays for two
};

}  // namespace zel
