// The animations that templates place on objects: code starts them, then polls IsAnimEnd or hands them an end callback.
#pragma once

#include "engine/motion/tween.h"
#include "engine/object/scene_object.h"

namespace zel {

class AnimControlBase : public Component {
    COMPONENT(AnimControlBase, Component)

    // Wakes its object and starts the linked ones. Members go on from there.
    virtual void StartAnim();
    // At once at the end value, with the end callback.
    virtual void EndAnim();
    // Stays where it is; the end callback waits for a later run.
    virtual void StopAnim() { IsAnimEnd = true; }
    void AllEndAnim();
    virtual bool IsActiveAnim() const { return _tweener.IsActive(); }

    bool IsAnimEnd = false;
    std::function<void()> EndCallback;          // once
    std::vector<Ref<AnimControlBase>> _linked;  // start and end with this one; no circles

  protected:
    void OnDestroy() override { EndCallback = nullptr; }
    void runEndCallback();

    Tween _tweener;
};

// Starts an animation whenever its object is shown, and ends it when that is hidden.
class AnimAutoPlayer : public Component {
    COMPONENT(AnimAutoPlayer, Component)
    Ref<AnimControlBase> Anim_Target;

  protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
};

// What the members that run one tween share.
class AnimTimed : public AnimControlBase {
    COMPONENT(AnimTimed, AnimControlBase)
    float _EaseDuration = 0, _EaseDelay = 0;
    Ease _Ease = Ease::Unset;
    int _EaseType = 0;  // by the older numbers; counts while _Ease is unset
    bool _IsLoop = false;
    int _LoopType = 0;  // 0 from the start again, 1 and 2 back and forth
    bool _IsPlayOnAwake = false;

    void StopAnim() override;

  protected:
    void OnCreate() override;
    // Begins a run: what was running ends without a word.
    void begin();
    void run(Tween tween);
    virtual void finish();
};

}  // namespace zel
