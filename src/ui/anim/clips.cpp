/*
 * Plays a labelled clip on an object, with a delay, looping, a time limit and touch callbacks.
 * Play() waits out the delay and passes to PlayImmediate(), which shows the object and starts the
 * clip. The clip's end, a failed start and Stop() all lead to tellEnd(), which fires EndCallback.
 */
#include "ui/anim/clips.h"

#include "app/frame/timer.h"
#include "engine/record/fields.h"
#include "engine/widget/touch.h"

namespace zel {

FIELDS(AnimationBase, (m_Player, Optional), (m_AnimSe, Optional), m_Delay, m_Speed, m_AutoKillTimer, m_IsAutoKill,
       m_IsLoop)

Ref<ClipPlayer> AnimationBase::player() {
    if (!m_Player) m_Player = Host().GetOrAdd<ClipPlayer>();
    return m_Player;
}

Ref<AnimationBase> AnimationBase::Play(const std::string& label) {
    m_IsAnimEnd = false;
    m_Label = label;
    player()->start = "-";  // it begins when it is told to, not when its object appears
    // A second Play() during the delay replaces the first, which would otherwise still begin.
    CancelLater(&AnimationBase::begin);
    if (m_Delay <= 0) return PlayImmediate();
    player()->Stop();
    m_IsWait = true;
    Later(m_Delay, &AnimationBase::begin);
    return this;
}

Ref<AnimationBase> AnimationBase::PlayImmediate() {
    m_IsWait = m_IsAnimEnd = false;
    Host().SetActive(true);
    m_Timer = m_AutoKillTimer;
    player()->speed = m_Speed;
    player()->onEnd = Bound(this, [this] { reachEnd(); });
    if (m_AnimSe) m_AnimSe->StartAnim();
    // A clip that can't start still reports its end, so whoever waits for EndCallback isn't left
    // hanging.
    if (!player()->Play(m_Label)) tellEnd();
    return this;
}

void AnimationBase::moveUpdate() {
    if (m_IsAutoKill && !m_IsAnimEnd && !m_IsWait && NimbrelUtil::CheckSubTime(m_Timer)) Stop();
}

void AnimationBase::reachEnd() {
    const Ref<AnimationBase> self = this;
    tellEnd();
    // The callback may have destroyed this object, or started another clip, which clears
    // m_IsAnimEnd; neither may be looped over.
    if (self && m_IsLoop && m_IsAnimEnd && Host().ActiveSelf()) Play(m_Label);
}

void AnimationBase::tellEnd() {
    m_IsAnimEnd = true;
    // Emptied before the call, so the callback can set a new one for the next run.
    if (const auto callback = std::exchange(EndCallback, nullptr)) callback();
}

Ref<AnimationBase> AnimationBase::Stop() {
    const Ref<AnimationBase> self = this;
    CancelLater(&AnimationBase::begin);
    m_IsWait = false;
    player()->Stop();
    if (m_AnimSe) m_AnimSe->StopAnim();
    ResetClickCallback();
    Host().SetActive(false);
    tellEnd();
    return self;
}

Ref<AnimationBase> AnimationBase::SetPlaySpeed(float spd) {
    // Factors add up: 2 and then 2 gives 4 times the speed, and a limit of 6 seconds becomes 1.5.
    // spd must not be 0.
    m_Speed *= spd;
    m_AutoKillTimer /= spd;
    player()->speed = m_Speed;
    return this;
}

Ref<AnimationBase> AnimationBase::SetClickCallback(Click func, bool once) {
    (once ? _once_click_callback : _click_callback).push_back(std::move(func));
    if (m_Collider) return this;
    m_Collider = SceneObject::New("EventMask", &Host());
    m_Collider->SetWorldPosition({});
    const Ref<Widget> area = m_Collider->Add<Widget>();
    area->width = 3000;
    area->height = 900;
    area->depth = 1000;
    m_Collider->Add<TouchArea>();
    m_Collider->Add<EventTrigger>()->onClick.Add({this, &AnimationBase::click});
    return this;
}
Ref<AnimationBase> AnimationBase::ResetClickCallback() {
    _click_callback.clear();
    _once_click_callback.clear();
    return this;
}

void AnimationBase::click() {
    const Ref<AnimationBase> self = this;
    // Works on copies, as a callback may add or clear callbacks or destroy the animation.
    std::vector<Click> calls = _click_callback;
    for (Click& once : std::exchange(_once_click_callback, {})) calls.push_back(std::move(once));
    for (const Click& call : calls)
        if (self) call(self);
}

}  // namespace zel
