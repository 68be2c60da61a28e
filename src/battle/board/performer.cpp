#include "battle/board/performer.h"

#include "app/frame/timer.h"
#include "app/frame/trash.h"
#include "app/services/tween.h"
#include "battle/board/board_picture.h"
#include "battle/model/hub.h"
#include "data/defs/enums/panel.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleIconPerformer, (_Picture, Optional), _EaseX, _EaseY, _EaseS, _SetScale)

using enum BTL_ICON_PERFORM_TYPE;

// The list may change while it runs.
void BattleIconPerformer::run(const std::vector<Call>& list) {
    for (const Call& call : std::vector(list))
        if (call) call(Icon());
}

void BattleIconPerformer::ClearCallbacks() {
    for (std::vector<Call>* list :
         {&_startCallbackList, &_hitCallbackList, &_actionEndCallbackList, &_pauseCallbackList})
        list->clear();
    _timeCallbackList.clear();
}

void BattleIconPerformer::Reset() {
    ClearCallbacks();
    _Trans_Target = nullptr;
    for (float* value : {&_Duration, &_AttackDuration, &_SpoilRndOfsX, &_SpoilRndOfsY, &_Delay, &_WaitSetTime, &_timer,
                         &_PosX, &_PosY})
        *value = 0;
    NimbrelUtil::KillTween(_tweener);
}

void BattleIconPerformer::StartPerform() {
    if (IsActive) return;
    IsActive = true;
    Stir();
    PictureOfBoard().SetPerformIcon(this);
    _isReqDelete = false;
    _timer = _Delay;
    if (_PerformType == ATTACK_MOVE_TO_TARGET) return fly(false);
    _Rno = Step::Delay;
    const bool flushes = _PerformType == SPOIL_MOVE_TO_TARGET || _PerformType == FLUSH_IMMEDIATE ||
                         _PerformType == WAIT_FLUSH_IMMEDIATE || _PerformType == FLUSH_PAUSE;
    if (flushes && _Picture) _Picture->m_State = PanelPicture::STATE::FLUSH;
    run(_startCallbackList);
}

void BattleIconPerformer::EndPerform() {
    PictureOfBoard().RemovePerformIcon(this);
    Reset();
    IsActive = false;
}

void BattleIconPerformer::finish(bool remove) {
    run(_actionEndCallbackList);
    if (remove) Remove();
    EndPerform();
}

void BattleIconPerformer::OnFrame() {
    if (!IsActive) return Rest();
    if (IsPause) return;
    switch (_Rno) {
        case Step::Delay:
            if (!NimbrelUtil::CheckSubTime(_timer)) return;
            switch (_PerformType) {
                case SPOIL_MOVE_TO_TARGET:
                    run(_hitCallbackList);
                    return fly(true);
                case FLUSH_IMMEDIATE:
                case ONE_SHOT:
                    run(_actionEndCallbackList);
                    run(_hitCallbackList);
                    if (_PerformType == FLUSH_IMMEDIATE) Remove();
                    return EndPerform();
                case TIMELINE:
                    _Rno = Step::Timeline;
                    return run(_hitCallbackList);
                default:
                    _timer = _WaitSetTime;
                    _Rno = Step::Wait;
                    return run(_hitCallbackList);
            }
        case Step::Fly:
            place();
            if (_isReqDelete) _Rno = Step::Arrived;
            return;
        case Step::Arrived:
            place();
            return finish(true);
        case Step::Wait:
            if (!NimbrelUtil::CheckSubTime(_timer)) return;
            if (_PerformType != FLUSH_PAUSE) return finish(_PerformType == WAIT_FLUSH_IMMEDIATE);
            _Rno = Step::Held;
            run(_pauseCallbackList);
            return PictureOfBoard().PausePerformIcon(true);
        case Step::Held:  // and released again
            PictureOfBoard().PausePerformIcon(false);
            return finish(true);
        case Step::Timeline:
        case Step::TimelineWait:
        case Step::TimelineEnd:
            return stepTimeline();
    }
}

void BattleIconPerformer::stepTimeline() {
    if (_Rno == Step::TimelineEnd) return finish(false);
    if (!NimbrelUtil::CheckSubTime(_timer)) return;
    if (_Rno == Step::TimelineWait) {
        _Rno = Step::TimelineEnd;
        return;
    }
    if (_timeCallbackList.empty()) {
        _Rno = Step::TimelineWait;
        return;
    }
    const auto due = std::find_if(_timeCallbackList.begin(), _timeCallbackList.end(),
                                  [](TimeCallback& each) { return UniUtil::CheckSubTime(each.m_Timer); });
    if (due == _timeCallbackList.end()) return;
    const TimeCallback now = std::move(*due);
    _timeCallbackList.erase(due);
    _timer = now.m_WaitTime;
    if (now.m_Callback) now.m_Callback(Icon());
}

// ---- Flights --------------------------------------------------------------------------------------------------------

void BattleIconPerformer::decideEaseType() {
    const bool first = Random::Looks().Range(0, 2) == 0;
    _EaseX = first ? Ease::InBack : Ease::InSine;
    _EaseY = first ? Ease::InSine : Ease::InBack;
}

void BattleIconPerformer::fly(bool spoil) {
    SceneObject& object = Host();
    const Vec3 at = object.WorldPosition();
    if (spoil && _Picture) _Picture->SetColliderEnabled(false);
    if (_Panel_Parent) {
        const Vec3 scale = object.Scale();
        object.SetParent(&_Panel_Parent->Host());
        object.SetWorldPosition(at);
        object.SetScale(scale);
        object.SetLayer(SceneLayer::UI, true);
    }
    _PosX = at.x;
    _PosY = at.y;
    _Rno = Step::Fly;
    if (spoil) decideEaseType();

    const float duration = spoil ? _Duration * Sys::Battle()->GetBattleSpeed() : _AttackDuration;
    const Vec3 target = _Trans_Target->WorldPosition();
    const auto move = [&](float& value, float end, Ease ease) {
        return Tween::To(
                   this, [&value] { return value; }, [&value](float now) { value = now; }, end, duration)
            .SetEase(ease);
    };
    std::vector<Tween> moves{move(_PosX, target.x + (spoil ? _SpoilRndOfsX : 0), _EaseX),
                             move(_PosY, target.y + (spoil ? _SpoilRndOfsY : 0), _EaseY)};
    if (spoil) moves.push_back(Tween::Scale(&object, _SetScale, duration).SetEase(_EaseS));
    _tweener = Sys::Tween()->ToWithPause(Tween::Together(this, moves).OnComplete([this] { _isReqDelete = true; }));
    _tweener.Play();
}

void BattleIconPerformer::place() { Host().SetWorldPosition({_PosX, _PosY, Host().WorldPosition().z}); }

void BattleIconPerformer::Remove() {
    _PerformType = IDLE;
    ClearCallbacks();
    SceneObject& object = Host();
    if (!_Picture) return object.Destroy();
    _Picture->Clear();
    object.SetActive(false);
    object.SetLayer(SceneLayer::BattleIcon, true);
    object.SetName("Removed_Icon");
    const Ref<Pool> pool = PictureOfBoard().m_BattleIconPool;
    _Panel_Parent = nullptr;
    object.SetParent(&pool->Host());
    if (!IsNoReuse) pool->Release(&object);
}

}  // namespace zel
