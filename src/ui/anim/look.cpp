/*
 * Fades, recolours, fills and blinks widgets with tweens that read and write a field through a
 * getter and a setter. The timed classes call begin(), set a start value where one is wanted and
 * pass a tween to run(); the fades share one path and supply the field through alpha(). The
 * blinking label owns its tween and step counter, so it kills the old tween and cancels the
 * pending call itself.
 */
#include "ui/anim/look.h"

#include "app/services/tween.h"
#include "engine/motion/fade.h"
#include "engine/record/fields.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(AnimAlpha, _Alpha_Start, _Alpha_End, _IsUseStartAlpha)
FIELDS(AnimUIWidgetAlpha, _Widget, _IsRepeatEndCallback)
FIELDS(AnimUISpriteAlpha, _Sprite)
FIELDS(AnimUIPanelAlpha, _Panel)
FIELDS(AnimUISpriteColor, _Sprite, _Color_Start, _Color_End)
FIELDS(AnimUIFilled, _Sprite, _Filled_Start, _Filled_End)
FIELDS(AnimUILabelBlink, _Label, _ChangeLabels, _Alpha_Start, _Alpha_End, _EaseDuration, _EaseDelay, _Ease,
       _IsUseStartAlpha)

void AnimAlpha::StartAnim() {
    begin();
    CancelLater(&AnimAlpha::AnimStartCall);
    if (_IsUseStartAlpha) alpha() = _Alpha_Start;
    _EaseDelay > 0 ? Later(_EaseDelay, &AnimAlpha::AnimStartCall) : AnimStartCall();
}

void AnimAlpha::ReverseAnim() {
    begin();
    CancelLater(&AnimAlpha::ReverseAnimCall);
    if (reverseShows()) alpha() = _Alpha_End;
    _EaseDelay > 0 ? Later(_EaseDelay, &AnimAlpha::ReverseAnimCall) : ReverseAnimCall();
}

void AnimAlpha::fade(float from, float to) {
    // The tween is given only its end value. Without this jump it sets out from whatever alpha()
    // returns, which is how a widget without _IsUseStartAlpha fades on from its present look.
    if (jumps()) alpha() = from;
    run(Tween::To(
        this, [this] { return alpha(); }, [this](float a) { alpha() = a; }, to, _EaseDuration));
}

void AnimAlpha::StopAnim() {
    AnimTimed::StopAnim();
    CancelLater(&AnimAlpha::AnimStartCall);
    CancelLater(&AnimAlpha::ReverseAnimCall);
}

void AnimUIWidgetAlpha::finish() {
    IsAnimEnd = true;
    // Works on a copy, as the member is cleared before the call: a callback that sets a new
    // EndCallback or starts the fade again then keeps what it set.
    const auto callback = EndCallback;
    if (!_IsRepeatEndCallback) EndCallback = nullptr;
    if (callback) callback();
}

static Tween Recolor(Ref<Widget> widget, Color from, Color to, float duration) {
    // Must come before the tween is made, since the tween learns its start only from the getter.
    widget->color = from;
    return Tween::To(
        widget, [widget] { return widget->color; }, [widget](Color c) { widget->color = c; }, to, duration);
}
void AnimUISpriteColor::StartAnim() {
    begin();
    run(Recolor(_Sprite, _Color_Start, _Color_End, _EaseDuration));
}

void AnimUIFilled::StartAnim() {
    begin();
    _Sprite->fill = _Filled_Start;
    run(Tween::To(
        _Sprite, [sprite = _Sprite] { return sprite->fill; }, [sprite = _Sprite](float f) { sprite->fill = f; },
        _Filled_End, _EaseDuration));
}

void AnimUILabelBlink::StartAnim() {
    AnimControlBase::StartAnim();
    IsAnimEnd = false;
    NimbrelUtil::KillTween(_tweener);
    CancelLater(&AnimUILabelBlink::AnimStartCall);
    if (_labelStep >= _ChangeLabels.Count()) _labelStep = 0;
    if (_IsUseStartAlpha) {
        _Label->color.a = _Alpha_Start;
        _labelStep = 0;
    }
    ChangeLabel(0);
    _EaseDelay > 0 ? Later(_EaseDelay, &AnimUILabelBlink::AnimStartCall) : AnimStartCall();
}

void AnimUILabelBlink::ChangeLabel(int step) {
    _labelStep += step;
    if (_ChangeLabels.empty()) return;
    // Two steps share one text. With three texts, steps 0 and 1 show the first, 2 and 3 the
    // second, 4 and 5 the third, and step 6 gives index 3, which wraps to 0.
    if (_labelStep / 2 >= _ChangeLabels.Count()) _labelStep = 0;
    _Label->text = _ChangeLabels[_labelStep / 2];
}

void AnimUILabelBlink::AnimStartCall() {
    _Label->color.a = _Alpha_Start;
    _tweener = FadeTo(_Label, _Alpha_End, _EaseDuration)
                   .SetEase(_Ease)
                   .Delay(_EaseDelay)
                   .Loops(-1, LoopType::Yoyo)
                   .OnKill([this] { _tweener = nullptr; })
                   .OnLoop([this] { ChangeLabel(1); });
}

void AnimUILabelBlink::StopAnim() {
    IsAnimEnd = true;
    NimbrelUtil::KillTween(_tweener);
    CancelLater(&AnimUILabelBlink::AnimStartCall);
}

}  // namespace zel
