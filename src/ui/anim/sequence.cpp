/*
 * Plays a list of animations one after another, and plays sounds as animations that can stand in
 * such a list. The sequence puts its own callback into the member it starts; when that member
 * ends, handOn() runs the member's former callback and waits for the interval before playNext()
 * goes on. m_Seq, m_Waited and IsAnimEnd tell whether it is waiting, playing or done.
 */
#include "ui/anim/sequence.h"

#include "app/frame/timer.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(AnimOrderControl, m_PlayAnimList, m_Delay, m_Interval, m_IsLoop, _IsPlayOnAwake)
FIELDS(AnimPlaySe, _Se, _Delay, _AutoKillTimer, _IsLoop, _IsPlayOnAwake)

void AnimOrderControl::OnCreate() {
    // IsActiveAnim is the reverse of this flag, so a sequence that was never started must count as
    // ended.
    IsAnimEnd = true;
    if (_IsPlayOnAwake) StartAnim();
}

void AnimOrderControl::wait(float time) {
    m_Timer = time;
    m_Waited = time > 0;
    if (!m_Waited) playNext();
}

void AnimOrderControl::StartAnim() {
    release();
    AnimControlBase::StartAnim();
    // A list without a single member ends here without a callback. This also keeps playNext() from
    // circling for ever over empty entries when looping.
    IsAnimEnd = std::none_of(m_PlayAnimList.begin(), m_PlayAnimList.end(),
                             [](const auto& anim) { return static_cast<bool>(anim); });
    if (IsAnimEnd) return;
    m_Seq = 0;
    wait(m_Delay);
}

void AnimOrderControl::OnFrame() {
    if (IsAnimEnd || !m_Waited || !NimbrelUtil::CheckSubTime(m_Timer)) return;
    m_Waited = false;
    playNext();
}

void AnimOrderControl::playNext() {
    while (!IsAnimEnd) {
        if (m_Seq >= m_PlayAnimList.Count()) {
            m_Seq = 0;
            if (!m_IsLoop) {
                IsAnimEnd = true;  // first: the callback may start it again
                return runEndCallback();
            }
        }
        const Ref<AnimControlBase> anim = m_PlayAnimList[m_Seq++];
        if (!anim) continue;
        // Set before the start, because a member may end within its own StartAnim, as a sound
        // without delay does. handOn() then runs nested and may already have started the next
        // member, so nothing may follow the start but the return.
        m_OwnCallback = std::exchange(anim->EndCallback, Bound(this, [this] { handOn(); }));
        anim->StartAnim();
        return;
    }
}

// A member's own callback runs once, at its first end within the sequence.
void AnimOrderControl::handOn() {
    if (const auto callback = std::exchange(m_OwnCallback, nullptr)) callback();
    wait(m_Interval);
}

// Stops the member that plays, and gives it back what was its own.
void AnimOrderControl::release() {
    if (IsAnimEnd || m_Seq == 0) return;
    const Ref<AnimControlBase> anim = m_PlayAnimList[m_Seq - 1];
    if (!anim) return;
    anim->StopAnim();
    anim->EndCallback = std::exchange(m_OwnCallback, nullptr);
}

void AnimOrderControl::StopAnim() {
    release();
    IsAnimEnd = true;
}

void AnimOrderControl::EndAnim() {
    // Raised before the member is ended: its callback leads through handOn() to playNext(), which
    // would otherwise start the next member.
    if (std::exchange(IsAnimEnd, true)) return;
    if (m_Seq > 0)
        if (const auto anim = m_PlayAnimList[m_Seq - 1]) anim->EndAnim();
    runEndCallback();
}

void AnimPlaySe::OnCreate() {
    if (_IsPlayOnAwake) StartAnim();
}

void AnimPlaySe::StartAnim() {
    AnimControlBase::StartAnim();
    IsAnimEnd = false;
    _IsPlayAnim = true;
    _Timer = _AutoKillTimer;
    _Delay > 0 ? Later(_Delay, &AnimPlaySe::PlaySe) : PlaySe();
}

void AnimPlaySe::PlaySe() {
    if (IsAnimEnd) return;
    _Sound = Sys::Sound()->PlaySE(_Se);
    if (_IsLoop) {
        // The delay is also the gap between repeats. Without one, a loop plays the sound once and
        // stays active until it is stopped.
        if (_Delay > 0) Later(_Delay, &AnimPlaySe::PlaySe);
        return;
    }
    IsAnimEnd = true;
    _IsPlayAnim = false;
    runEndCallback();
}

void AnimPlaySe::OnFrame() {
    // The time counts from StartAnim, so the delay is part of it.
    if (!IsAnimEnd && _AutoKillTimer > 0 && UniUtil::CheckSubTime(_Timer)) StopAnim();
}

void AnimPlaySe::StopAnim() {
    IsAnimEnd = true;
    _IsPlayAnim = false;
    CancelLater(&AnimPlaySe::PlaySe);
    if (const auto sound = std::exchange(_Sound, nullptr)) sound->Stop();
}

}  // namespace zel
