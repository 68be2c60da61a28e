// Numbers and bars on their way from one value to another, and other displays of numbers.
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"
#include "engine/widget/layout.h"
#include "engine/widget/sprite.h"

namespace zel {

enum class REQUIRE_CAP_TYPE : int;

template <class T>
class CountUp : public Component {
  public:
    bool _IsActive = false;  // until the count is done
    bool _NotMinus = false;
    T _StartValue{}, _EndValue{}, _DispValue{};
    int _EaseType = 1;  // by the older numbers; counts while _Ease is unset
    Ease _Ease = Ease::Unset;
    float _EaseDuration = 0.5f;
    std::function<void()> _Callback_Start, _Callback_Update, _Callback_End;

    void StartCount(T start, T end) {
        _StartValue = start;
        _EndValue = limited(end);
        run();
    }
    void StartToValue(T end) { StartCount(_DispValue, end); }
    T Goal() const { return _IsActive ? _EndValue : _DispValue; }  // where a running count is going
    void StartAddCount(T amount) { StartCount(_DispValue, Goal() + amount); }
    // A running count goes on from its own value unless it is killed.
    void SetValue(T val, bool kill_tween = false) {
        if (kill_tween) {
            std::exchange(_tweener, Tween()).Kill();
            _IsActive = false;
        }
        _DispValue = _NotMinus ? std::max(val, T{}) : val;
        show();
    }

  protected:
    virtual void show() = 0;
    virtual T limited(T end) const { return _NotMinus ? std::max(end, T{}) : end; }
    virtual void run();
    void OnDestroy() override { _Callback_Start = _Callback_Update = _Callback_End = nullptr; }

    Tween _tweener;
};

class CmnUICounterLabel : public CountUp<int> {
    COMPONENT(CmnUICounterLabel, CountUp<int>)
    Ref<Label> _Label_Value;

  protected:
    void show() override;
};

class CmnUIFloatCounterLabel : public CountUp<float> {
    COMPONENT(CmnUIFloatCounterLabel, CountUp<float>)
    Ref<Label> _Label_Value;

  protected:
    void show() override;
};

// The filled share of a sprite.
class CmnUICounterSprite : public CountUp<float> {
    COMPONENT(CmnUICounterSprite, CountUp<float>)
    Ref<Sprite> _Sprite;

    void SetValue(float val, bool isSetEndValue = false, bool kill_tween = false);

  protected:
    void show() override;
    float limited(float end) const override { return std::clamp(end, 0.f, 1.f); }
    void run() override;
};

// A price in gold or gems.
class CmnUICapital : public Component {
    COMPONENT(CmnUICapital, Component)
    REQUIRE_CAP_TYPE _Type{};
    Ref<Sprite> _Sprite_Icon_Gold, _Sprite_Icon_Gem;
    Ref<Label> _Label_Value;

    void SetCapType(REQUIRE_CAP_TYPE type);  // others than gold and gems keep the icon
    void SetValue(int val);
};

}  // namespace zel
