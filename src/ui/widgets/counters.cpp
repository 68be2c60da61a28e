/*
 * Moves a displayed number or a sprite's fill from a start to an end value over time. A count
 * stores its ends and calls run, whose tween passes each step to SetValue; that keeps the value
 * within bounds and has the subclass draw it through show. CmnUICapital shares none of this and
 * merely formats a number beside one of two icons.
 */
#include "ui/widgets/counters.h"

#include "app/services/tween.h"
#include "app/util/numbers.h"
#include "data/defs/enums/shop.h"
#include "engine/record/fields.h"

namespace zel {

#define COUNT_FIELDS _NotMinus, _EaseType, _Ease, _EaseDuration
FIELDS(CmnUICounterLabel, (_Label_Value, Optional), COUNT_FIELDS)
FIELDS(CmnUIFloatCounterLabel, (_Label_Value, Optional), COUNT_FIELDS)
FIELDS(CmnUICounterSprite, _Sprite, COUNT_FIELDS)
FIELDS(CmnUICapital, _Type, _Sprite_Icon_Gold, _Sprite_Icon_Gem, _Label_Value)

template <class T>
void CountUp<T>::run() {
    // The earlier tween goes first, or two of them would write _DispValue in turn.
    std::exchange(_tweener, Tween()).Kill();
    _IsActive = true;
    _DispValue = _StartValue;
    _tweener = Tween::To(
        this, [this] { return _DispValue; },
        [this](T value) {
            _DispValue = value;
            SetValue(value);
            if (_Callback_Update) _Callback_Update();
        },
        _EndValue, _EaseDuration);
    _tweener.SetEase(_Ease == Ease::Unset ? SysTween::ToEase(_EaseType) : _Ease).OnComplete([this] {
        _IsActive = false;
        if (_Callback_End) _Callback_End();
    });
    // Comes last, so a handler already finds _IsActive and _tweener set and can stop the new
    // count.
    if (_Callback_Start) _Callback_Start();
}

void CmnUICounterLabel::show() {
    if (_Label_Value) _Label_Value->text = std::to_string(_DispValue);
}
void CmnUIFloatCounterLabel::show() {
    if (_Label_Value) _Label_Value->text = fmt::format("{}", _DispValue);
}

void CmnUICounterSprite::show() { _Sprite->fill = _DispValue; }
void CmnUICounterSprite::SetValue(float val, bool isSetEndValue, bool kill_tween) {
    CountUp::SetValue(val, kill_tween);
    // Takes _DispValue and not val, since _NotMinus may have raised it to 0.
    if (isSetEndValue) _EndValue = _DispValue;
}
void CmnUICounterSprite::run() {
    // Equal ends need no tween: the value is drawn at once and no callback runs. A count from 1 to
    // 1.4 ends here too, as limited cuts the end to 1.
    if (_StartValue != _EndValue) return CountUp::run();
    SetValue(_EndValue, false, true);
}

void CmnUICapital::SetCapType(REQUIRE_CAP_TYPE type) {
    _Type = type;
    if (type != REQUIRE_CAP_TYPE::GOLD && type != REQUIRE_CAP_TYPE::GEM) return;
    _Sprite_Icon_Gold->Host().SetActive(type == REQUIRE_CAP_TYPE::GOLD);
    _Sprite_Icon_Gem->Host().SetActive(type == REQUIRE_CAP_TYPE::GEM);
}
void CmnUICapital::SetValue(int val) { _Label_Value->text = UniUtil::Get3ketaFormatStr(val); }

}  // namespace zel
