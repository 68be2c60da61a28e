// Things one above the other, of which the one in focus is large. Drags, the mouse wheel and taps move it, and it comes
// to rest by itself.
//
//   Column->OnFocus = Bound(this, [this](int row) { … });                 // another one is large now
//   Column->Show(events.Count(), 0, [&](SceneObject& row, int i) { … });
//
// A row shows its child "Large" or "Small", on a widget of its own that grows and shrinks. What it calls gets the row's
// number.
#pragma once

#include "engine/object/scene_object.h"
#include "engine/widget/touch.h"

namespace zel {

class FocusColumn : public Component, public TouchListener {
    COMPONENT(FocusColumn, Component)
    Ref<SceneObject> Original;  // copied for each
    float small = 84, large = 200, gap = 12;
    float middle = 0;  // where the large one stands
    std::function<void(int row)> OnFocus;
    std::function<void(float way)> OnMove;  // in UI units

    using Fill = std::function<void(SceneObject& row, int index)>;
    void Show(int count, int focus, const Fill& fill);
    int Focus() const { return m_Focus; }
    int Count() const { return static_cast<int>(m_Rows.size()); }
    void GoTo(int row);

    void OnDragStart() override;
    void OnDrag(Vec2 way) override;
    void OnDragEnd() override { m_IsHeld = false; }
    void OnWheel(float steps) override { GoTo(m_Goal + (steps > 0 ? -1 : 1)); }
    bool TakesDrag(Vec2 way) const override { return std::abs(way.y) >= std::abs(way.x); }

  protected:
    void OnFrame() override;

  private:
    float Bounded(float at) const;
    void Place();

    std::vector<Ref<SceneObject>> m_Rows;
    float m_At = 0, m_Speed = 0;  // between two while it moves; rows a second
    int m_Goal = 0, m_Focus = 0;
    bool m_IsHeld = false, m_IsThrown = false, m_IsTapped = false;
};

}  // namespace zel
