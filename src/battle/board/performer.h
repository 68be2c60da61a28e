// Takes a panel off the board: it vanishes where it is, or flies to a gauge first.
//
//   performer.ClearCallbacks();
//   performer._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
//   performer._Delay = 0.1f;
//   performer.RegistHitCallback([](const Ref<BattleIcon>& icon) { … });
//   performer.StartPerform();
#pragma once

#include "battle/board/picture.h"

namespace zel {

enum class BTL_ICON_PERFORM_TYPE { FLUSH_IMMEDIATE, SPOIL_MOVE_TO_TARGET };

class BattleIconPerformer : public Component {
    COMPONENT(BattleIconPerformer, Component)
    using Call = std::function<void(const Ref<BattleIcon>&)>;

    bool IsActive = false;
    bool IsNoReuse = false;  // what it removes stays out of the pool

    // What to play; the type and the scale stay for the next time.
    Ref<PanelPicture> _Picture;
    Ref<BattleIcon> Icon() const { return _Picture->m_Icon; }
    BTL_ICON_PERFORM_TYPE _PerformType{};
    Ref<SceneObject> _Trans_Target;  // where it flies to
    Vec3 _SetScale{1, 1, 1};         // at the end of its flight
    Ref<Panel> _Panel_Parent;        // in which it is drawn meanwhile
    float _Duration = 0, _Delay = 0;
    float _SpoilRndOfsX = 0, _SpoilRndOfsY = 0;  // beside the target

    void StartPerform();
    void Remove();  // takes the panel off the board

    void RegistHitCallback(Call act) { _hitCallbackList.push_back(std::move(act)); }  // after the delay
    void RegistActionEndCallback(Call act) { _actionEndCallbackList.push_back(std::move(act)); }
    void ClearCallbacks();

  protected:
    void OnFrame() override;
    void OnDestroy() override { ClearCallbacks(); }

  private:
    enum class Step { Delay, Fly, Arrived };

    void run(const std::vector<Call>& list);
    void fly();
    void place();
    void end();

    Step _Rno{};
    float _timer = 0, _PosX = 0, _PosY = 0;
    bool _isReqDelete = false;  // it has arrived
    Tween _tweener;
    std::vector<Call> _hitCallbackList, _actionEndCallbackList;
};

}  // namespace zel
