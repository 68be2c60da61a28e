/*
 * Moves numbers, colours and objects over time. The state is in TweenNodes, which are used again
 * and again; a Tween is only an index and a generation, so a handle to an ended tween finds
 * nothing, and calls on it do nothing. The world's fixed step calls Step, which advances the nodes
 * in order of birth and then lets Sweep take back the ended ones. Getters, setters and handlers
 * may start, change or kill tweens in the middle of a step, so an ended node is marked at once but
 * cleared only in Sweep.
 */
#include "engine/motion/tween.h"

#include <deque>

#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"

namespace zel {

float Eased(Ease ease, float t) {
    constexpr float kPi = 3.14159265f;
    // The way in of each family. Going in and out, the overshooting ones swing further to look the same.
    static constexpr float (*kIn[])(float x, bool both) = {
        [](float x, bool) { return 1 - std::cos(x * kPi / 2); },
        [](float x, bool) { return x * x; },
        [](float x, bool) { return x * x * x; },
        [](float x, bool) { return x * x * x * x; },
        [](float x, bool) { return x * x * x * x * x; },
        [](float x, bool) { return std::exp2(10 * (x - 1)); },
        [](float x, bool) { return 1 - std::sqrt(std::max(1 - x * x, 0.f)); },
        [](float x, bool both) {
            const float period = both ? 0.45f : 0.3f;
            return -std::exp2(10 * (x - 1)) * std::sin((x - 1 - period / 4) * 2 * kPi / period);
        },
        [](float x, bool both) {
            // The result is below 0 at first, up to an x of about 0.63 for the smaller reach, so
            // the value draws back behind its start.
            const float reach = both ? 1.70158f * 1.525f : 1.70158f;
            return x * x * ((reach + 1) * x - reach);
        },
        [](float x, bool) {
            constexpr float kWidth = 2.75f;
            x = (1 - x) * kWidth;
            // Four arcs, each around its `middle`; `low` makes them meet. At x = 2 both 0.5 * 0.5
            // + 0.75 and 0.25 * 0.25 + 0.9375 are 1.
            const float middle = x < 1 ? 0 : x < 2 ? 1.5f : x < 2.5f ? 2.25f : 2.625f;
            const float low = x < 1 ? 0 : x < 2 ? 0.75f : x < 2.5f ? 0.9375f : 0.984375f;
            return 1 - ((x - middle) * (x - middle) + low);
        },
    };
    // Both ends are exact for all curves; the exponential one alone would begin at exp2(-10),
    // about 0.001.
    if (t <= 0 || t >= 1) return t <= 0 ? 0 : 1;
    if (ease <= Ease::Linear || ease > Ease::InOutBounce) return t;  // files may hold any number
    // Relies on the order of Ease: three to a family, in, out and both, with families as in kIn.
    // Number 4 is the way out of x * x, and at t = 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
    const int curve = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    const auto in = kIn[curve / 3];
    switch (curve % 3) {
        case 0:
            return in(t, false);
        case 1:
            return 1 - in(1 - t, false);
        default:
            return t < 0.5f ? in(2 * t, true) / 2 : 1 - in(2 - 2 * t, true) / 2;
    }
}

namespace {

// Exact at the end, whatever rounding does on the way.
template <class T>
T Between(const T& from, const T& to, float t) {
    if (t == 1) return to;
    // Whole numbers go to the nearest: from 0 to 10 at 0.26 is 3, not 2.
    if constexpr (std::is_same_v<T, int>)
        return static_cast<int>(std::lround(Lerp(static_cast<float>(from), static_cast<float>(to), t)));
    else
        return Lerp(from, to, t);
}

// What a tween moves: a value behind a getter and a setter …
template <class T>
struct Value {
    std::function<void(T)> set;
    T start{}, end;
    std::function<T()> get;

    // Read when the delay is over and not when the tween is made, so it starts from what the value
    // is by then.
    void Begin() { start = get(); }
    void Move(float t) { set(Between(start, end, t)); }
};

// … or where an object is.
struct Placement {
    Ref<SceneObject> object;
    Vec3 (SceneObject::*get)() const;
    void (SceneObject::*set)(Vec3);
    Vec3 start, end;

    // The object is also the tween's owner, so Lives or Find has checked it before a node is
    // moved.
    void Begin() { start = ((*object).*get)(); }
    void Move(float t) { ((*object).*set)(Between(start, end, t)); }
};

struct Nothing {
    void Begin() {}
    void Move(float) {}
};

// Steps of 0.02 may add up to a little less than 0.1; without this the end would come a step late.
constexpr float kMoment = 1e-5f;  // what steps may miss by rounding

}  // namespace

// What each step reads stands first.
struct TweenNode {
    // The tween lives only while both are there. `other` is the owner as well until EndWith names
    // another.
    Ref<Object> owner, other;
    // `moving` means that the delay is over and the start has been read; `completing` that
    // Kill(true) is at work.
    bool active = false, paused = false, moving = false, completing = false;
    float time = 0, duration = 0, delay = 0;
    int loops = 1, done = 0;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::Linear;
    Tween group;
    std::variant<Nothing, Placement, Value<float>, Value<int>, Value<Vec3>, Value<Color>> value;
    Tween::Call update, loop, complete, kill;
    std::vector<Tween> members;
    std::uint32_t index = 0, generation = 0;

    // Ended nodes and replaced handlers stay to the end of the step: one of them may be running.
    static inline std::deque<TweenNode> s_Nodes;   // addresses hold
    static inline std::vector<TweenNode*> s_Used;  // in order of birth
    static inline std::vector<std::uint32_t> s_Free;
    static inline std::vector<Tween::Call> s_Replaced;
    static inline int s_Active = 0;

    static TweenNode* Find(const Tween& tween) {
        TweenNode* node = FindActive(tween);
        return node && node->Lives() ? node : nullptr;
    }
    // Also one whose owner has gone, until the next step ends it.
    static TweenNode* FindActive(const Tween& tween) {
        // New raises the generation before it hands out a handle, so 0 marks a Tween that never
        // had a node, whose index means nothing.
        if (tween.m_Generation == 0) return nullptr;
        TweenNode& node = s_Nodes[tween.m_Index];
        return node.generation == tween.m_Generation && node.active ? &node : nullptr;
    }

    static Tween New(Ref<Object> owner, decltype(value) value, float duration) {
        // Joins the world's fixed step once, when the first tween is made.
        [[maybe_unused]] static const bool joined =
            (World::On(World::Phase::FixedStep, [] { Tween::Step(Clock::Nominal()); }), true);
        if (s_Free.empty()) {
            s_Free.push_back(static_cast<std::uint32_t>(s_Nodes.size()));
            s_Nodes.emplace_back().index = s_Free.back();
        }
        TweenNode& node = s_Nodes[s_Free.back()];
        s_Free.pop_back();
        s_Used.push_back(&node);
        ++s_Active;
        // A node with generation 5 that is used again gets 6, so handles from its earlier life no
        // longer fit.
        ++node.generation;
        node.active = true;
        node.owner = node.other = owner;
        node.value = std::move(value);
        node.duration = duration;
        Tween tween;
        tween.m_Index = node.index;
        tween.m_Generation = node.generation;
        return tween;
    }

    static void Replace(const Tween& tween, Tween::Call TweenNode::*handler, Tween::Call call) {
        TweenNode* node = Find(tween);
        if (!node) return;
        std::swap(node->*handler, call);
        if (call) s_Replaced.push_back(std::move(call));
    }

    static void Sweep() {
        s_Replaced.clear();
        // Each used node is either active or ended, so equal numbers mean there is nothing to take
        // back.
        if (s_Used.size() == static_cast<std::size_t>(s_Active)) return;
        std::erase_if(s_Used, [](TweenNode* node) {
            if (node->active) return false;
            // These two outlive the reset: a generation that began anew would make old handles fit
            // again.
            const std::uint32_t index = node->index, generation = node->generation;
            *node = TweenNode();
            node->index = index;
            node->generation = generation;
            s_Free.push_back(index);
            return true;
        });
    }

    bool Lives() const { return active && owner && other; }
    // Pausing one member of a group means them all.
    TweenNode& Leader() {
        // Once its group has ended, a member leads itself.
        TweenNode* leader = FindActive(group);
        return leader ? *leader : *this;
    }

    template <class F>
    void Guard(const char* what, const F& call) {
        // An exception from a getter, setter or handler is reported and ends here, so the other
        // tweens still get their step.
        try {
            call();
        } catch (const std::exception& error) {
            if (const auto* component = dynamic_cast<const Component*>(other.GetObject()))
                World::Report(*component, what, error.what());
            else
                World::Report(what, error.what());
        }
    }
    void Tell(const Tween::Call& handler, const char* what) {
        if (handler) Guard(what, handler);
    }

    void Begin() {
        moving = true;
        Guard("a tween's getter", [this] { std::visit([](auto& each) { each.Begin(); }, value); });
    }
    // To a place on the way of the present loop, from 0 to 1. A yoyo's every second loop leads back.
    void Move(float t) {
        // The time is turned round before the easing, so the way back runs through the same
        // places: a quarter into the second loop is Eased(0.75).
        const float at = Eased(ease, loopType == LoopType::Yoyo && done % 2 == 1 ? 1 - t : t);
        Guard("a tween's setter", [this, at] { std::visit([at](auto& each) { each.Move(at); }, value); });
    }

    void Advance(float seconds) {
        if (!members.empty()) {
            // A group moves nothing itself. It is complete when no member lives, whether they
            // finished or were killed.
            if (std::none_of(members.begin(), members.end(), Find)) Finish();
            return;
        }
        time += seconds;
        if (!moving) {
            if (time < delay - kMoment) return;
            // What went beyond the delay counts for the way: with a delay of 0.05 and steps of
            // 0.02 the third step starts 0.01 in.
            time = std::max(time - delay, 0.f);
            Begin();
        }
        // A long step may hold several loops: with a duration of 0.1 and a time of 0.25 two loops
        // end, and the third stands at 0.05. Lives is asked again after each call out, as that may
        // have killed the tween.
        while (Lives()) {
            const bool ends = time >= duration - kMoment;
            // A duration of 0 counts as ended at once and never gets to the division.
            Move(ends ? 1 : time / duration);
            if (Lives()) Tell(update, "a tween's update handler");
            if (!ends || !Lives()) return;
            ++done;
            time = std::max(time - duration, 0.f);
            Tell(loop, "a tween's loop handler");
            // A negative number of loops goes on without end.
            if (loops >= 0 && done >= loops) return Finish();
            // With no time left over, the end of this loop stays in view until the next step
            // instead of jumping to the next loop's start. Without the look at the duration,
            // endless loops of no length would never leave this step.
            if (time < kMoment || duration < kMoment) return;
        }
    }

    void Finish() {
        // Taken out before it runs, so it is told once even if it calls Kill(true) on its own
        // tween.
        if (Lives()) Tell(std::exchange(complete, nullptr), "a tween's completion handler");
        if (Lives()) End();
    }
    void End() {
        // Comes before the handler, for which this tween is then already over, so killing it again
        // does nothing. The handler is told after completion as well, but not when the owner has
        // gone, where Step calls only Stop.
        Stop();
        Tell(kill, "a tween's kill handler");
    }
    void Stop() {
        active = false;
        --s_Active;
        for (Tween& member : members) member.Kill();
    }
};

void Tween::Step(float seconds) {
    const std::size_t count = TweenNode::s_Used.size();  // those that start meanwhile wait for the next step
    // By index, as handlers may add tweens and the list may then move in memory.
    for (std::size_t i = 0; i < count; ++i) {
        TweenNode& node = *TweenNode::s_Used[i];
        if (!node.active) continue;
        if (!node.Lives())
            node.Stop();  // nobody is left to be told
        else if (!node.Leader().paused && !node.paused)
            node.Advance(seconds);
    }
    TweenNode::Sweep();
}

// Groups count too, besides their members.
int Tween::Count() { return TweenNode::s_Active; }

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
using Getter = std::function<T()>;
template <class T>
using Setter = std::function<void(T)>;

Tween Tween::To(Ref<Object> owner, Getter<float> get, Setter<float> set, float end, float duration) {
    return TweenNode::New(owner, Value<float>{std::move(set), {}, end, std::move(get)}, duration);
}
Tween Tween::To(Ref<Object> owner, Getter<int> get, Setter<int> set, int end, float duration) {
    return TweenNode::New(owner, Value<int>{std::move(set), {}, end, std::move(get)}, duration);
}
Tween Tween::To(Ref<Object> owner, Getter<Vec3> get, Setter<Vec3> set, Vec3 end, float duration) {
    return TweenNode::New(owner, Value<Vec3>{std::move(set), {}, end, std::move(get)}, duration);
}
Tween Tween::To(Ref<Object> owner, Getter<Color> get, Setter<Color> set, Color end, float duration) {
    return TweenNode::New(owner, Value<Color>{std::move(set), {}, end, std::move(get)}, duration);
}

Tween Tween::Position(Ref<SceneObject> object, Vec3 end, float duration) {
    return TweenNode::New(object, Placement{object, &SceneObject::Position, &SceneObject::SetPosition, {}, end},
                          duration);
}
Tween Tween::WorldPosition(Ref<SceneObject> object, Vec3 end, float duration) {
    return TweenNode::New(
        object, Placement{object, &SceneObject::WorldPosition, &SceneObject::SetWorldPosition, {}, end}, duration);
}
Tween Tween::Scale(Ref<SceneObject> object, Vec3 end, float duration) {
    return TweenNode::New(object, Placement{object, &SceneObject::Scale, &SceneObject::SetScale, {}, end}, duration);
}
Tween Tween::Rotation(Ref<SceneObject> object, Vec3 end, float duration) {
    return TweenNode::New(object, Placement{object, &SceneObject::Rotation, &SceneObject::SetRotation, {}, end},
                          duration);
}

Tween Tween::Together(Ref<Object> owner, std::span<const Tween> members) {
    const Tween group = TweenNode::New(owner, Nothing(), 0);
    TweenNode* node = TweenNode::Find(group);
    // Null when the owner is already gone; the handle returned then does nothing.
    if (!node) return group;
    node->members.assign(members.begin(), members.end());
    // The members ask their Leader, so all of them wait until Play is called on the group or on
    // one of them.
    node->paused = true;
    for (const Tween& member : members)
        if (TweenNode* each = TweenNode::Find(member)) each->group = group;
    return group;
}

Tween& Tween::EndWith(Ref<Object> other) {
    if (TweenNode* node = TweenNode::Find(*this)) node->other = other;
    return *this;
}
Tween& Tween::SetEase(Ease ease) {
    if (TweenNode* node = TweenNode::Find(*this)) node->ease = ease;
    return *this;
}
Tween& Tween::Delay(float seconds) {
    if (TweenNode* node = TweenNode::Find(*this)) node->delay = seconds;
    return *this;
}
Tween& Tween::Loops(int count, LoopType type) {
    if (TweenNode* node = TweenNode::Find(*this)) node->loops = count, node->loopType = type;
    return *this;
}
Tween& Tween::OnUpdate(Call call) { return TweenNode::Replace(*this, &TweenNode::update, std::move(call)), *this; }
Tween& Tween::OnLoop(Call call) { return TweenNode::Replace(*this, &TweenNode::loop, std::move(call)), *this; }
Tween& Tween::OnComplete(Call call) { return TweenNode::Replace(*this, &TweenNode::complete, std::move(call)), *this; }
Tween& Tween::OnKill(Call call) { return TweenNode::Replace(*this, &TweenNode::kill, std::move(call)), *this; }

Tween::Call Tween::KillHandler() const {
    const TweenNode* node = TweenNode::Find(*this);
    return node ? node->kill : nullptr;
}

void Tween::Kill(bool complete) {
    TweenNode* node = TweenNode::Find(*this);
    if (!node) return;
    if (!complete) return node->End();
    // A handler told on the way may ask for the same again.
    if (std::exchange(node->completing, true)) return;
    // Members reach their ends before the group's own completion is told.
    for (Tween& member : node->members) member.Kill(true);
    // Still in its delay, it has no start yet, and a yoyo may have to end there.
    if (!node->moving) node->Begin();
    // Takes it to the last loop, which decides where a yoyo ends: with 2 loops `done` is 1 and it
    // ends at the start, with 3 it ends at the end. An endless one stops at the end of a first
    // loop.
    node->done = std::max(node->loops - 1, 0);
    node->Move(1);
    node->Finish();
}

void Tween::Pause() {
    if (TweenNode* node = TweenNode::Find(*this)) node->Leader().paused = true;
}
void Tween::Play() {
    if (TweenNode* node = TweenNode::Find(*this)) node->Leader().paused = false;
}
bool Tween::IsActive() const { return TweenNode::Find(*this) != nullptr; }

}  // namespace zel
