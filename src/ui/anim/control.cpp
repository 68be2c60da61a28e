/*
 * Starts and ends animations along with those linked to them, and wraps the tween of timed ones.
 * StartAnim() and AllEndAnim() pass down through _linked, so links must not form a circle. For
 * timed ones begin() drops the old tween, run() sets up the new one and finish() reports its end.
 */
#include "ui/anim/control.h"

#include "app/services/tween.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(AnimControlBase, _linked)
FIELDS(AnimAutoPlayer, (Anim_Target, Optional))
FIELDS(AnimTimed, _EaseDuration, _EaseDelay, _Ease, _EaseType, _IsLoop, _LoopType, _IsPlayOnAwake)

void AnimControlBase::StartAnim() {
    if (!Host().ActiveSelf()) Host().SetActive(true);
    // Goes through a copy, so that an animation may change the links meanwhile.
    for (const auto& anim : std::vector(_linked)) anim->StartAnim();
}

void AnimControlBase::runEndCallback() {
    // Taken out before the call, so it runs once even if both finish() and EndAnim() get here.
    if (const auto callback = std::exchange(EndCallback, nullptr)) callback();
}

void AnimControlBase::EndAnim() {
    IsAnimEnd = true;
    _tweener.Kill(true);
    runEndCallback();
}

void AnimControlBase::AllEndAnim() {
    EndAnim();
    for (const auto& anim : std::vector(_linked)) anim->AllEndAnim();
}

void AnimAutoPlayer::OnCreate() {
    if (!Anim_Target) Anim_Target = Get<AnimControlBase>();
}
void AnimAutoPlayer::OnEnable() {
    if (Anim_Target) Anim_Target->StartAnim();
}
void AnimAutoPlayer::OnDisable() {
    if (Anim_Target) Anim_Target->AllEndAnim();
}

void AnimTimed::OnCreate() {
    if (_IsPlayOnAwake) StartAnim();
}

void AnimTimed::StopAnim() {
    IsAnimEnd = true;
    NimbrelUtil::KillTween(_tweener);
}

void AnimTimed::begin() {
    AnimControlBase::StartAnim();
    IsAnimEnd = false;
    NimbrelUtil::KillTween(_tweener);
}

void AnimTimed::run(Tween tween) {
    _tweener = tween;
    tween.EndWith(this)
        .OnKill([this] { _tweener = nullptr; })
        .SetEase(_Ease != Ease::Unset ? _Ease : SysTween::ToEase(_EaseType))
        .Loops(_IsLoop ? -1 : 1, _LoopType == 0 ? LoopType::Restart : LoopType::Yoyo)
        .Delay(_EaseDelay)
        .OnComplete([this] { finish(); });
}

void AnimTimed::finish() {
    IsAnimEnd = true;
    runEndCallback();
}

}  // namespace zel
