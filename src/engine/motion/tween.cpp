#include "engine/motion/tween.h"

#include <deque>

#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"

namespace zel {

float Eased(Ease ease, float t) {
    if (ease <= Ease::Linear) return t;
    const int family = (static_cast<int>(ease) - 2) / 3, way = (static_cast<int>(ease) - 2) % 3;
    constexpr float kPi = 3.14159265f, kBack = 1.70158f;
    // The way in; the others are its mirror images.
    const auto in = [family](float x) -> float {
        switch (family) {
            case 0:
                return 1 - std::cos(x * kPi / 2);
            case 1:
                return x * x;
            case 2:
                return x * x * x;
            case 3:
                return x * x * x * x;
            case 4:
                return x * x * x * x * x;
            case 5:
                return x <= 0 ? 0 : std::pow(2.f, 10 * (x - 1));
            case 6:
                return 1 - std::sqrt(std::max(1 - x * x, 0.f));
            case 7:
                return x <= 0   ? 0
                       : x >= 1 ? 1
                                : -std::pow(2.f, 10 * x - 10) * std::sin((x * 10 - 10.75f) * kPi * 2 / 3);
            case 8:
                return x * x * ((kBack + 1) * x - kBack);
            default: {
                x = 1 - x;
                constexpr float n = 7.5625f, d = 2.75f;
                if (x < 1 / d) return 1 - n * x * x;
                if (x < 2 / d) return x -= 1.5f / d, 1 - (n * x * x + 0.75f);
                if (x < 2.5f / d) return x -= 2.25f / d, 1 - (n * x * x + 0.9375f);
                return x -= 2.625f / d, 1 - (n * x * x + 0.984375f);
            }
        }
    };
    if (way == 0) return in(t);
    if (way == 1) return 1 - in(1 - t);
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

struct TweenNode {
    using Value = std::array<float, 4>;

    Ref<Object> owner;
    std::function<Value()> get;
    std::function<void(const Value&)> set;
    Value start{}, end{};
    float duration = 0, delay = 0, time = 0;
    int loops = 1, done = 0;
    LoopType loopType = LoopType::Restart;
    Ease ease = Ease::Linear;
    Tween::Call update, loop, complete, kill;
    std::vector<Tween> members;
    Tween group;

    std::uint32_t generation = 0;
    int bornInStep = 0;
    bool active = false, paused = false, moving = false;

    // Addresses hold while handlers make new ones.
    static inline std::deque<TweenNode> s_Nodes;
    static inline std::vector<std::uint32_t> s_Free;
    static inline int s_Step = 0, s_Count = 0;

    static TweenNode* Find(const Tween& tween) {
        if (tween.m_Generation == 0) return nullptr;
        TweenNode& node = s_Nodes[tween.m_Index];
        return node.active && node.generation == tween.m_Generation ? &node : nullptr;
    }

    static Tween New(Ref<Object> owner, std::function<Value()> get, std::function<void(const Value&)> set, Value end,
                     float duration) {
        [[maybe_unused]] static const bool joined =
            (World::On(World::Phase::FixedStep, [] { Tween::Step(Clock::Nominal()); }), true);
        std::uint32_t index;
        if (s_Free.empty()) {
            index = static_cast<std::uint32_t>(s_Nodes.size());
            s_Nodes.emplace_back();
        } else {
            index = s_Free.back();
            s_Free.pop_back();
        }
        TweenNode& node = s_Nodes[index];
        const std::uint32_t generation = node.generation + 1;
        node = TweenNode();
        node.generation = generation;
        node.owner = owner;
        node.get = std::move(get);
        node.set = std::move(set);
        node.end = end;
        node.duration = duration;
        node.active = true;
        node.bornInStep = s_Step;
        ++s_Count;
        Tween tween;
        tween.m_Index = index;
        tween.m_Generation = generation;
        return tween;
    }

    static void Guard(const Tween::Call& call) {
        if (call) Guarded([kept = call] { kept(); });  // the call may end this tween, and a new one take its place
    }
    template <class F>
    static void Guarded(const F& call) {
        try {
            call();
        } catch (const std::exception& error) {
            LogError("a tween's handler failed: {}", error.what());
        }
    }

    void Apply(float t) {
        Value value;
        const float moved = Eased(ease, t);
        for (std::size_t i = 0; i < 4; ++i) value[i] = start[i] + (end[i] - start[i]) * moved;
        if (t >= 1) value = end;
        if (set) Guarded([&] { set(value); });
    }

    // Where a loop lies from 0 to 1 on its way; a yoyo's every second one runs backwards.
    float Way(float t) const { return loopType == LoopType::Yoyo && done % 2 == 1 ? 1 - t : t; }

    void End(const Tween& self, bool withHandler) {
        if (Find(self) != this) return;
        const Tween::Call handler = withHandler ? std::move(kill) : nullptr;
        active = false;
        --s_Count;
        get = nullptr;
        set = nullptr;
        update = loop = complete = kill = nullptr;
        s_Free.push_back(self.m_Index);
        Guard(handler);
    }

    void Finish(const Tween& self) {
        Guard(std::exchange(complete, nullptr));
        End(self, true);
    }

    // Follows the clock for one step.
    void Advance(const Tween& self, float seconds) {
        time += seconds;
        if (time < delay) return;
        if (!std::exchange(moving, true)) {
            if (get) Guarded([&] { start = get(); });
            time -= delay;
            delay = 0;
        }
        while (Find(self) == this) {
            const bool ends = time >= duration - 1e-5f;
            Apply(Way(ends || duration <= 0 ? 1 : time / duration));
            if (Find(self) != this) return;
            Guard(update);
            if (!ends || Find(self) != this) return;
            ++done;
            Guard(loop);
            if (Find(self) != this) return;
            if (loops >= 0 && done >= loops) return Finish(self);
            time = duration > 0 ? std::max(time - duration, 0.f) : 0;
            if (duration <= 0 || time < 1e-5f) return;
        }
    }

    static Tween Handle(std::uint32_t index) {
        Tween tween;
        tween.m_Index = index;
        tween.m_Generation = s_Nodes[index].generation;
        return tween;
    }
};

void Tween::Step(float seconds) {
    const int step = ++TweenNode::s_Step;
    const std::size_t count = TweenNode::s_Nodes.size();
    for (std::size_t i = 0; i < count; ++i) {
        TweenNode& node = TweenNode::s_Nodes[i];
        if (!node.active || node.paused || node.bornInStep == step) continue;
        const Tween self = TweenNode::Handle(static_cast<std::uint32_t>(i));
        if (!node.owner) {
            node.End(self, false);  // nobody is left to be told
            continue;
        }
        if (const TweenNode* group = TweenNode::Find(node.group); group && group->paused) continue;
        node.Advance(self, seconds);
    }
}

int Tween::Count() { return TweenNode::s_Count; }

// ---------------------------------------------------------------------------------------------------------------------

using Value = TweenNode::Value;

Tween Tween::To(Ref<Object> owner, std::function<float()> get, std::function<void(float)> set, float end,
                float duration) {
    return TweenNode::New(
        owner, [get = std::move(get)] { return Value{get()}; }, [set = std::move(set)](const Value& v) { set(v[0]); },
        {end}, duration);
}
Tween Tween::To(Ref<Object> owner, std::function<int()> get, std::function<void(int)> set, int end, float duration) {
    return TweenNode::New(
        owner, [get = std::move(get)] { return Value{static_cast<float>(get())}; },
        [set = std::move(set)](const Value& v) { set(static_cast<int>(std::lround(v[0]))); }, {static_cast<float>(end)},
        duration);
}
Tween Tween::To(Ref<Object> owner, std::function<Vec3()> get, std::function<void(Vec3)> set, Vec3 end, float duration) {
    return TweenNode::New(
        owner,
        [get = std::move(get)] {
            const Vec3 v = get();
            return Value{v.x, v.y, v.z};
        },
        [set = std::move(set)](const Value& v) {
            set({v[0], v[1], v[2]});
        },
        {end.x, end.y, end.z}, duration);
}
Tween Tween::To(Ref<Object> owner, std::function<Color()> get, std::function<void(Color)> set, Color end,
                float duration) {
    return TweenNode::New(
        owner,
        [get = std::move(get)] {
            const Color c = get();
            return Value{c.r, c.g, c.b, c.a};
        },
        [set = std::move(set)](const Value& v) {
            set({v[0], v[1], v[2], v[3]});
        },
        {end.r, end.g, end.b, end.a}, duration);
}

Tween Tween::Position(Ref<SceneObject> object, Vec3 end, float duration) {
    return To(
        object, [object] { return object->Position(); }, [object](Vec3 v) { object->SetPosition(v); }, end, duration);
}
Tween Tween::WorldPosition(Ref<SceneObject> object, Vec3 end, float duration) {
    return To(
        object, [object] { return object->WorldPosition(); }, [object](Vec3 v) { object->SetWorldPosition(v); }, end,
        duration);
}
Tween Tween::Scale(Ref<SceneObject> object, Vec3 end, float duration) {
    return To(
        object, [object] { return object->Scale(); }, [object](Vec3 v) { object->SetScale(v); }, end, duration);
}
Tween Tween::Rotation(Ref<SceneObject> object, Vec3 end, float duration) {
    return To(
        object, [object] { return object->Rotation(); }, [object](Vec3 v) { object->SetRotation(v); }, end, duration);
}

Tween Tween::Together(Ref<Object> owner, std::span<const Tween> members) {
    float longest = 0;
    for (const Tween& member : members)
        if (const TweenNode* node = TweenNode::Find(member))
            longest = std::max(longest, node->delay + node->duration * static_cast<float>(std::max(node->loops, 1)));
    Tween group = TweenNode::New(owner, nullptr, nullptr, {}, longest);
    TweenNode& node = *TweenNode::Find(group);
    node.members.assign(members.begin(), members.end());
    node.paused = true;
    for (const Tween& member : members)
        if (TweenNode* each = TweenNode::Find(member)) each->group = group;
    return group;
}

#define SETTER(expression)                          \
    if (TweenNode* node = TweenNode::Find(*this)) { \
        expression;                                 \
    }                                               \
    return *this;

Tween& Tween::SetEase(Ease ease){
    SETTER(node->ease = ease == Ease::Unset ? Ease::Linear : ease)} Tween& Tween::Delay(float seconds){
    SETTER(node->delay = seconds)} Tween& Tween::Loops(int count, LoopType type) {
    SETTER(node->loops = count; node->loopType = type)
}
Tween& Tween::OnUpdate(Call call){SETTER(node->update = std::move(call))} Tween& Tween::OnLoop(Call call){
    SETTER(node->loop = std::move(call))} Tween& Tween::OnComplete(Call call){
    SETTER(node->complete = std::move(call))} Tween& Tween::OnKill(Call call){SETTER(node->kill = std::move(call))}
#undef SETTER

Tween::Call Tween::KillHandler() const {
    const TweenNode* node = TweenNode::Find(*this);
    return node ? node->kill : nullptr;
}

void Tween::Kill(bool complete) {
    TweenNode* node = TweenNode::Find(*this);
    if (!node) return;
    const Tween self = *this;  // the handlers may write the field that this is
    for (Tween member : std::vector(node->members)) member.Kill(complete);
    if (!complete) return node->End(self, true);
    node->done = node->loops > 0 ? node->loops - 1 : 0;
    if (!node->moving && node->get) node->start = node->get();
    node->Apply(node->Way(1));
    if (TweenNode::Find(self) == node) node->Finish(self);
}

void Tween::Pause() {
    if (TweenNode* node = TweenNode::Find(*this))
        (TweenNode::Find(node->group) ? *TweenNode::Find(node->group) : *node).paused = true;
}
void Tween::Play() {
    if (TweenNode* node = TweenNode::Find(*this))
        (TweenNode::Find(node->group) ? *TweenNode::Find(node->group) : *node).paused = false;
}
bool Tween::IsActive() const { return TweenNode::Find(*this) != nullptr; }
bool Tween::IsPaused() const {
    const TweenNode* node = TweenNode::Find(*this);
    return node && (node->paused || (TweenNode::Find(node->group) && TweenNode::Find(node->group)->paused));
}

}  // namespace zel
