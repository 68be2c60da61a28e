/*
 * Slides, scales, turns and shakes objects. The timed classes follow one pattern: begin(), an
 * optional start value, then a tween passed to run(). AnimCurveOfs and ShakeActor instead let
 * tweens change plain numbers, which their OnFrame turns into a position, so each axis can have
 * its own course. Both use their tween handles or flags to tell when the object may go back to its
 * resting place.
 */
#include "ui/anim/move.h"

#include "app/services/tween.h"
#include "engine/object/clock.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"
#include "ui/anim/control.h"

namespace zel {

FIELDS(AnimSlidePos, _Trans_Own, _IsUseStartPos, _Pos_Start, _Pos_End)
FIELDS(AnimSlideOfs, _Trans_Own, _Ofs_X, _Ofs_Y)
FIELDS(AnimCurveOfs, _Trans_Own, _Ofs_X, _Ofs_Y, _EaseTypeX, _EaseTypeY, _EaseX, _EaseY, _EaseDuration, _EaseDelay,
       _SetUIDepth, _IsPlayOnAwake)
FIELDS(AnimSlideTransToOfs, _Trans_Own, _Trans_Src, _Ofs_X, _Ofs_Y)
FIELDS(AnimLocalScale, _Scale_Start, _Scale_End)
FIELDS(AnimUIScale, _Trans_Own, _Scale_Start, _Scale_End, _IsUseStartScale)
FIELDS(AnimRoller, _Trans_Own, _IsUseStartRoll, _Roll_Start, _Roll_End)
FIELDS(ShakeActor, (m_Target, Optional), m_Type, m_WidthX, m_WidthY, m_SpdX, m_SpdY, m_DurationX, m_DurationY,
       m_EaseTypeX, m_EaseTypeY, m_EaseX, m_EaseY, m_IsClampX, m_IsClampY)

void AnimSlidePos::StartAnim() {
    begin();
    // Without a start position the tween sets out from where the object is, so an interrupted
    // slide goes on without a jump.
    if (_IsUseStartPos) _Trans_Own->SetPosition(_Pos_Start);
    run(Tween::Position(_Trans_Own, _Pos_End, _EaseDuration));
}

void AnimSlideOfs::StartAnim() {
    begin();
    _Trans_Own->SetPosition({_Ofs_X, _Ofs_Y, 0});
    run(Tween::Position(_Trans_Own, {}, _EaseDuration));
}

void AnimSlideTransToOfs::StartAnim() {
    begin();
    _Trans_Own->SetWorldPosition(_Trans_Src->WorldPosition());
    // The goal is worked out once, from where the source is now. If the source moves during the
    // slide, the goal doesn't follow it.
    run(Tween::WorldPosition(_Trans_Own, _Trans_Src->ToWorld({_Ofs_X, _Ofs_Y, 0}), _EaseDuration));
}

void AnimLocalScale::scale(Vec3 from, Vec3 to) {
    begin();
    Host().SetScale(from);
    run(Tween::Scale(&Host(), to, _EaseDuration));
}

void AnimUIScale::StartAnim() {
    begin();
    if (_IsUseStartScale) _Trans_Own->SetScale(_Scale_Start);
    run(Tween::Scale(_Trans_Own, _Scale_End, _EaseDuration));
}

void AnimRoller::StartAnim() {
    begin();
    if (_IsUseStartRoll) _Trans_Own->SetRotation(_Roll_Start);
    // Angles count from 0 again after a whole turn, so that the next one turns, too.
    const auto within = [](float degrees) { return degrees - 360 * std::floor(degrees / 360); };
    // Wraps each angle into 0 up to but not including 360: 360 becomes 0, 450 becomes 90 and -90
    // becomes 270. This comes after the start value is set, so _Roll_Start is wrapped as well.
    const Vec3 now = _Trans_Own->Rotation();
    _Trans_Own->SetRotation({within(now.x), within(now.y), within(now.z)});
    run(Tween::Rotation(_Trans_Own, _Roll_End, _EaseDuration));
}

// ---------------------------------------------------------------------------------------------------------------------

void AnimCurveOfs::OnCreate() {
    if (_IsPlayOnAwake) StartAnim();
}

void AnimCurveOfs::StartAnim() {
    AnimControlBase::StartAnim();
    IsAnimEnd = false;
    // Lets OnFrame copy _PosX and _PosY to the object from now on.
    _IsPerform = true;
    NimbrelUtil::KillTween(_tweenerX);
    NimbrelUtil::KillTween(_tweenerY);
    _Trans_Own->SetPosition({_Ofs_X, _Ofs_Y, 0});
    if (const Ref<Widget> widget = _Trans_Own->Get<Widget>(); widget && _SetUIDepth > 0)
        _Depth = std::exchange(widget->depth, _SetUIDepth);
    _PosX = _Ofs_X;
    _PosY = _Ofs_Y;
    // Both parameters are references to members, so the inner lambdas refer to the members
    // themselves and stay valid after StartAnim has returned.
    const auto move = [this](float& value, Tween& handle, Ease ease, int older) {
        handle = Tween::To(
            this, [&value] { return value; }, [&value](float v) { value = v; }, 0.f, _EaseDuration);
        // An ease that is set wins; otherwise the older number is translated. The handle is
        // emptied on kill, and OnFrame relies on that to notice that the move is over.
        handle.OnKill([&handle] { handle = nullptr; })
            .SetEase(ease != Ease::Unset ? ease : SysTween::ToEase(older))
            .Delay(_EaseDelay);
    };
    move(_PosY, _tweenerY, _EaseY, _EaseTypeY);
    move(_PosX, _tweenerX, _EaseX, _EaseTypeX);
    // One callback is enough for both axes, because they share the same duration and delay.
    _tweenerX.OnComplete([this] {
        IsAnimEnd = true;
        lowerDepth();
        _Trans_Own->SetPosition({});
        runEndCallback();
    });
}

void AnimCurveOfs::lowerDepth() {
    const Ref<Widget> widget = _Trans_Own->Get<Widget>();
    if (widget && _SetUIDepth > 0) widget->depth = _Depth;
}

void AnimCurveOfs::OnFrame() {
    if (!_IsPerform) return;
    // Goes on while either handle is set, and keeps the object's own z. Once both are empty, the
    // lines below put it at the origin and restore the depth, even if the tweens were killed
    // without completing.
    if (_tweenerX || _tweenerY) return _Trans_Own->SetPosition({_PosX, _PosY, _Trans_Own->Position().z});
    _IsPerform = false;
    _Trans_Own->SetPosition({});
    lowerDepth();
}

void AnimCurveOfs::StopAnim() {
    // Cleared so that OnFrame doesn't take the emptied handles for a finished move and put the
    // object at the origin; it stays where it was stopped.
    _IsPerform = false;
    IsAnimEnd = true;
    NimbrelUtil::KillTween(_tweenerX);
    NimbrelUtil::KillTween(_tweenerY);
}

// ---------------------------------------------------------------------------------------------------------------------

void ShakeActor::OnCreate() {
    if (!m_Target) m_Target = &Host();
}

void ShakeActor::StartShake() {
    // A second start would take the displaced position for the resting place in m_Pos, and the
    // object would settle there.
    if (m_X.shakes || m_Y.shakes) return;
    // Undoes the SetEnabled(false) with which OnFrame closes a finished shake.
    SetEnabled(true);
    m_Pos = m_Target->Position();
    // Both flags are set before either axis starts: start() reads its own, and a finishing axis
    // checks both to see whether it is the last.
    m_X.shakes = m_Type == TYPE::XY || m_Type == TYPE::X;
    m_Y.shakes = m_Type == TYPE::XY || m_Type == TYPE::Y;
    start(m_X, m_SpdX, m_DurationX, m_EaseX != Ease::Unset ? m_EaseX : SysTween::ToEase(m_EaseTypeX));
    start(m_Y, m_SpdY, m_DurationY, m_EaseY != Ease::Unset ? m_EaseY : SysTween::ToEase(m_EaseTypeY));
}

void ShakeActor::StopShake() {
    if (!m_X.shakes && !m_Y.shakes) return;
    for (Axis* axis : {&m_X, &m_Y}) {
        NimbrelUtil::KillTween(axis->tween);
        axis->way = 0, axis->offset = 0, axis->shakes = false;
    }
    if (m_Target) m_Target->SetPosition(m_Pos);
}

void ShakeActor::start(Axis& axis, float speed, float duration, Ease ease) {
    // Picks the first direction at random, so that shakes don't all begin the same way.
    axis.way = Random::Looks().Range(1, 3);
    axis.offset = 0;
    // Speeds are given for 60 frames a second. At a rate of 30 a speed of 4 becomes 8 a frame,
    // which covers the same distance in the same time.
    axis.speed = speed * 60 / static_cast<float>(Clock::Rate());
    if (!axis.shakes) return;
    axis.tween = Tween::To(
                     this, [&axis] { return axis.speed; }, [&axis](float v) { axis.speed = v; }, 0.f, duration)
                     .SetEase(ease)
                     .OnKill([&axis] { axis.tween = nullptr; })
                     .OnComplete([this, &axis] {
                         axis.way = 0;
                         // Cleared before the check below, so that the axis that ends last finds
                         // both flags down and puts the target back.
                         axis.shakes = false;
                         axis.offset = 0;
                         if (!m_X.shakes && !m_Y.shakes && m_Target) m_Target->SetPosition(m_Pos);
                     });
}

// Moves one axis by a frame and turns it round past its width. With width 5 and a steady speed of
// 3 towards plus, the offset goes 3, then 6, and the way becomes 1. Clamped it is set back to 5
// and the next frame gives 2; otherwise it stays 6 and the next gives 3.
void ShakeActor::step(Axis& axis, float width, bool clamps) {
    if (axis.way == 0) return;
    const float sign = axis.way == 2 ? 1 : -1;
    axis.offset += axis.speed * sign;
    if (axis.offset * sign <= width) return;
    axis.way = 3 - axis.way;
    if (clamps) axis.offset = width * sign;
}

void ShakeActor::OnFrame() {
    // step() adds its speed each frame whatever the time scale, so the shake has to be held here
    // while time stands still.
    if (Clock::Scale() == 0) return;
    step(m_X, m_WidthX, m_IsClampX);
    step(m_Y, m_WidthY, m_IsClampY);
    // An axis that doesn't shake may still be stepped, so its offset is left out here.
    if (m_X.shakes || m_Y.shakes)
        return m_Target->SetPosition(
            {m_Pos.x + (m_X.shakes ? m_X.offset : 0), m_Pos.y + (m_Y.shakes ? m_Y.offset : 0), m_Pos.z});
    SetEnabled(false);
}

}  // namespace zel
