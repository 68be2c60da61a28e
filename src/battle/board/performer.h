// Plays a panel's part in a performance: it flies to a gauge, vanishes, waits, or calls back at set times.
//
//   performer.ClearCallbacks();
//   performer._PerformType = BTL_ICON_PERFORM_TYPE::FLUSH_IMMEDIATE;
//   performer._Delay = 0.1f;
//   performer.RegistHitCallback([](const Ref<BattleIcon>& icon) { … });
//   performer.StartPerform();
#pragma once

#include "battle/board/picture.h"

namespace zel {

enum class BTL_ICON_PERFORM_TYPE : int;

class BattleIconPerformer : public Component {
    COMPONENT(BattleIconPerformer, Component)
    using Call = std::function<void(const Ref<BattleIcon>&)>;

    bool IsActive = false, IsPause = false;
    bool IsNoReuse = false;  // what it removes stays out of the pool

    // What to play; all but the eases, the scale and the parents is forgotten at the end.
    Ref<PanelPicture> _Picture;  // null for the big boss
    Ref<BattleIcon> Icon() const { return _Picture ? _Picture->m_Icon : Ref<BattleIcon>(); }
    BTL_ICON_PERFORM_TYPE _PerformType{};
    Ref<SceneObject> _Trans_Target;  // where it flies to
    Ease _EaseX = Ease::Linear, _EaseY = Ease::Linear, _EaseS = Ease::Linear;
    Vec3 _SetScale{1, 1, 1};       // at the end of its flight
    Ref<Panel> _Panel_Parent;      // in which it is drawn meanwhile
    float _Duration = 0, _AttackDuration = 0, _Delay = 0, _WaitSetTime = 0;
    float _SpoilRndOfsX = 0, _SpoilRndOfsY = 0;  // beside the target

    void StartPerform();
    void EndPerform();
    void Reset();
    virtual void Remove();  // takes the panel off the board
    void decideEaseType();  // a flight bent to one side or the other

    void RegistStartCallback(Call act) { _startCallbackList.push_back(std::move(act)); }
    void RegistHitCallback(Call act) { _hitCallbackList.push_back(std::move(act)); }
    void RegistActionEndCallback(Call act) { _actionEndCallbackList.push_back(std::move(act)); }
    void RegistPauseCallback(Call act) { _pauseCallbackList.push_back(std::move(act)); }
    // For TIMELINE: after `timer` seconds; the next ones wait for another `wait_time`.
    void RegistTimeCallback(Call act, float timer, float wait_time) {
        _timeCallbackList.push_back({std::move(act), timer, wait_time});
    }
    void ClearCallbacks();

  protected:
    void OnFrame() override;
    void OnDestroy() override { ClearCallbacks(); }

  private:
    struct TimeCallback {
        Call m_Callback;
        float m_Timer, m_WaitTime;
    };
    enum class Step { Delay, Fly, Arrived, Wait, Held, Timeline, TimelineWait, TimelineEnd };

    void run(const std::vector<Call>& list);
    void fly(bool spoil);
    void place();
    void finish(bool remove);
    void stepTimeline();

    Step _Rno{};
    float _timer = 0, _PosX = 0, _PosY = 0;
    bool _isReqDelete = false;  // it has arrived
    Tween _tweener;
    std::vector<Call> _startCallbackList, _hitCallbackList, _actionEndCallbackList, _pauseCallbackList;
    std::vector<TimeCallback> _timeCallbackList;
};

}  // namespace zel
