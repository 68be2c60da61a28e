// Values that move on their own.
//
//   m_Tweener = Tween::To(this, [panel] { return panel->alpha; }, [panel](float a) { panel->alpha = a; }, 1.f, 0.3f)
//                   .SetEase(Ease::OutQuad).Delay(0.1f).OnComplete([this] { Opened(); });
//
// A tween belongs to an object and ends silently with it, but goes on while that is inactive. It first moves one step
// after it was made. Handles are small values; one whose tween has ended is simply dead. Handlers may start, end and
// change any tween, also their own.
#pragma once

#include <cstdint>
#include <functional>
#include <span>

#include "engine/base/math.h"
#include "engine/base/ref.h"
#include "engine/record/enum.h"

namespace zel {

class SceneObject;

ENUM(Ease, Unset, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic,
     InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo, InCirc, OutCirc,
     InOutCirc, InElastic, OutElastic, InOutElastic, InBack, OutBack, InOutBack, InBounce, OutBounce, InOutBounce)
ENUM(LoopType, Restart, Yoyo)

float Eased(Ease ease, float t);

class Tween {
  public:
    using Call = std::function<void()>;

    Tween() = default;
    Tween(std::nullptr_t) {}

    // From what `get` gives when it starts to move, to an absolute end.
    static Tween To(Ref<Object> owner, std::function<float()> get, std::function<void(float)> set, float end,
                    float duration);
    static Tween To(Ref<Object> owner, std::function<int()> get, std::function<void(int)> set, int end, float duration);
    static Tween To(Ref<Object> owner, std::function<Vec3()> get, std::function<void(Vec3)> set, Vec3 end,
                    float duration);
    static Tween To(Ref<Object> owner, std::function<Color()> get, std::function<void(Color)> set, Color end,
                    float duration);
    static Tween Position(Ref<SceneObject> object, Vec3 end, float duration);
    static Tween WorldPosition(Ref<SceneObject> object, Vec3 end, float duration);
    static Tween Scale(Ref<SceneObject> object, Vec3 end, float duration);
    static Tween Rotation(Ref<SceneObject> object, Vec3 end, float duration);
    // Several side by side as one, which waits for Play and ends with the last of them. Pausing one holds them all.
    static Tween Together(Ref<Object> owner, std::span<const Tween> members);

    // Ends silently with that object too. Say so when handlers use a component that isn't the tween's owner.
    Tween& EndWith(Ref<Object> other);
    Tween& SetEase(Ease ease);
    Tween& Delay(float seconds);  // once, before the first loop
    // -1: without end. A yoyo's way back is a loop of its own.
    Tween& Loops(int count, LoopType type = LoopType::Restart);
    Tween& OnUpdate(Call call);
    Tween& OnLoop(Call call);
    Tween& OnComplete(Call call);  // at its natural end, or when it is killed with completion
    Tween& OnKill(Call call);      // once, whatever ended it
    Call KillHandler() const;

    // With completion, it first jumps to its end value.
    void Kill(bool complete = false);
    void Pause();
    void Play();
    bool IsActive() const;

    explicit operator bool() const { return IsActive(); }
    bool operator==(const Tween&) const = default;

    // All tweens, one step on. The world calls it.
    static void Step(float seconds);
    static int Count();

  private:
    friend struct TweenNode;
    std::uint32_t m_Index = 0, m_Generation = 0;
};

}  // namespace zel
