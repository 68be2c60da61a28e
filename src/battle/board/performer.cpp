/*
 * Takes a panel off the board in steps that OnFrame() drives. StartPerform() arms the delay; after
 * it the panel is either removed on the spot or flies to a target and is removed there. Both ways
 * finish with Remove(), which hands the object back, and end(), which resets the settings of this
 * run. Settings and callbacks must be in place before StartPerform().
 */
#include "battle/board/performer.h"

#include "app/frame/timer.h"
#include "app/frame/trash.h"
#include "app/services/tween.h"
#include "battle/board/board_picture.h"
#include "battle/model/hub.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleIconPerformer, _Picture)

// The list may change while it runs.
void BattleIconPerformer::run(const std::vector<Call>& list) {
    // Works on a copy, so a callback may register or clear others; those added meanwhile are not
    // called in this run.
    for (const Call& call : std::vector(list)) call(Icon());
}

void BattleIconPerformer::ClearCallbacks() {
    _hitCallbackList.clear();
    _actionEndCallbackList.clear();
}

void BattleIconPerformer::StartPerform() {
    // A second start during a run is ignored.
    if (IsActive) return;
    IsActive = true;
    Stir();
    _isReqDelete = false;
    _timer = _Delay;
    _Rno = Step::Delay;
    // In this state PanelPicture::Fall() leaves the panel alone, so the two don't both move it.
    _Picture->m_State = PanelPicture::STATE::FLUSH;
}

void BattleIconPerformer::end() {
    ClearCallbacks();
    _Trans_Target = nullptr;
    for (float* value : {&_Duration, &_SpoilRndOfsX, &_SpoilRndOfsY, &_Delay}) *value = 0;
    NimbrelUtil::KillTween(_tweener);
    IsActive = false;
}

void BattleIconPerformer::OnFrame() {
    if (!IsActive) return Rest();
    switch (_Rno) {
        case Step::Delay:
            if (!NimbrelUtil::CheckSubTime(_timer)) return;
            if (_PerformType == BTL_ICON_PERFORM_TYPE::SPOIL_MOVE_TO_TARGET) {
                run(_hitCallbackList);
                return fly();
            }
            // Without a flight both lists run in the same frame, the end callbacks first. With
            // one, the hit callbacks run at take-off and the end callbacks on arrival.
            run(_actionEndCallbackList);
            run(_hitCallbackList);
            Remove();
            return end();
        case Step::Fly:
            place();
            if (_isReqDelete) _Rno = Step::Arrived;
            return;
        case Step::Arrived:
            place();
            run(_actionEndCallbackList);
            Remove();
            return end();
    }
}

void BattleIconPerformer::fly() {
    SceneObject& object = Host();
    const Vec3 at = object.WorldPosition();
    _Picture->SetColliderEnabled(false);
    if (_Panel_Parent) {
        // Position and scale are read before the change of parent and put back after it, so the
        // panel doesn't jump on screen.
        const Vec3 scale = object.Scale();
        object.SetParent(&_Panel_Parent->Host());
        object.SetWorldPosition(at);
        object.SetScale(scale);
        object.SetLayer(SceneLayer::UI, true);
    }
    _PosX = at.x;
    _PosY = at.y;
    _Rno = Step::Fly;

    const float duration = _Duration * Sys::Battle()->GetBattleSpeed();
    // Read once at take-off: a target that moves later isn't followed. _Trans_Target must be set
    // for this type.
    const Vec3 target = _Trans_Target->WorldPosition();
    const auto move = [&](float& value, float end, Ease ease) {
        return Tween::To(
                   this, [&value] { return value; }, [&value](float now) { value = now; }, end, duration)
            .SetEase(ease);
    };
    // Bent to one side or the other.
    const bool first = Random::Looks().Range(0, 2) == 0;
    const std::array moves{move(_PosX, target.x + _SpoilRndOfsX, first ? Ease::InBack : Ease::InSine),
                           move(_PosY, target.y + _SpoilRndOfsY, first ? Ease::InSine : Ease::InBack),
                           Tween::Scale(&object, _SetScale, duration)};
    // The tweens change _PosX and _PosY, which place() copies to the object each frame. Completion
    // only raises a flag; the removal follows in the Arrived step.
    _tweener = Sys::Tween()->ToWithPause(Tween::Together(this, moves).OnComplete([this] { _isReqDelete = true; }));
    _tweener.Play();
}

void BattleIconPerformer::place() { Host().SetWorldPosition({_PosX, _PosY, Host().WorldPosition().z}); }

void BattleIconPerformer::Remove() {
    ClearCallbacks();
    SceneObject& object = Host();
    _Picture->Clear();
    object.SetActive(false);
    object.SetLayer(SceneLayer::BattleIcon, true);
    object.SetName("Removed_Icon");
    const Ref<Pool> pool = PictureOfBoard().m_BattleIconPool;
    _Panel_Parent = nullptr;
    object.SetParent(&pool->Host());
    // Without a release the panel still waits below the pool, hidden, but isn't offered for use
    // again.
    if (!IsNoReuse) pool->Release(&object);
}

}  // namespace zel
