#pragma once

#include "engine/base/math.h"
#include "engine/object/service.h"

namespace zel {

// One finger with the frames in which it comes and goes, its way, and a pinch of two: for boards and maps. Buttons get
// their touches from the widget kit.
class SysInput : public Singleton<SysInput> {
    COMPONENT(SysInput, Singleton<SysInput>)

    int GetTrg() const { return m_Trg; }  // 1 in the frame in which the touch begins
    int GetRel() const { return m_Rel; }  // … and ends
    int GetOn() const { return m_On; }
    Vec2 GetTouchPos() const { return m_TouchPos; }                 // pixels from the lower left corner
    const std::vector<Vec2>& GetTouchWay() const { return m_Way; }  // all places of this frame, however fast it moves
    bool IsCanceled() const { return m_IsCanceled; }                // the system has taken the touch away

    int m_TouchCount = 0, m_TouchCountOld = 0;
    bool m_IsPinch = false;
    float m_PinchDiff = 0, m_AdjustPinchDiff = 0;

  protected:
    void Initialize() override {}
    void OnFrame() override;

  private:
    bool follow();
    void measurePinch(float width);

    int m_State = 0, m_On = 0, m_Old = 0, m_Trg = 0, m_Rel = 0;
    Vec2 m_TouchPos;
    std::vector<Vec2> m_Way;
    bool m_IsCanceled = false;
    float m_PrevPinchDist = 0, m_CurrentPinchDist = 0;
};

// Whether screens take touches at all; the common UI implements this.
class TouchSwitch {
  public:
    virtual bool UseTouch() const = 0;

  protected:
    ~TouchSwitch() = default;
};

SERVICE(Input)

}  // namespace zel
