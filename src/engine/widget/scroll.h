// Scrolling: a view moves the content of its clipped panel, drag areas on the rows hand it the finger's way.
#pragma once

#include "engine/widget/touch.h"
#include "engine/widget/widget.h"

namespace zel {

class ScrollBar;

// Takes the drags and wheels of everything below it.
class ScrollView : public Component, public TouchListener {
    COMPONENT(ScrollView, Component)
    NESTED_ENUM(Direction, Horizontal, Vertical, Both)

    Direction direction = Direction::Vertical;
    Ref<Panel> panel;  // unset: the one on this object
    Ref<ScrollBar> horizontalBar, verticalBar;
    Vec2 currentMomentum;  // UI units a second

    // Moves the content, without regard to its bounds.
    void MoveRelative(Vec2 way);
    void ResetPosition();  // the content's upper left corner at the window's
    // Puts the content back inside the window, now or with a spring.
    void RestrictWithinBounds(bool instant);
    void DisableSpring() { m_Springs = false; }
    void UpdateScrollbars();
    // Recomputes the content's size at the next need. Rows that come and go are noticed by themselves, those that move
    // when a drag begins or ends.
    void InvalidateBounds() { m_BoundsVersion = ~0u; }
    Rect ContentBounds() const;  // in the panel's units
    bool IsDragging() const { return m_Dragging; }

    std::function<void()> onDragStarted, onDrag, onMomentumMove, onDragFinished;
    // The size of a content that isn't all there, in the panel's units; unset: what the widgets cover.
    std::function<Rect()> measure;

    void OnDragStart() override { BeginDrag(); }
    void OnDrag(Vec2 way) override { Drag(way); }
    void OnDragEnd() override { EndDrag(); }
    void OnWheel(float steps) override;
    bool TakesDrag(Vec2 way) const override;

    void Drag(Vec2 way);
    void BeginDrag();
    void EndDrag();
    void SpringTo(Vec3 position, std::function<void()> finished = {});

  protected:
    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override;

  private:
    Vec2 Outside() const;  // by how much to move the content so that it fills the window

    bool m_Dragging = false, m_Springs = false;
    Vec3 m_SpringGoal;
    std::function<void()> m_SpringEnd;
    mutable std::uint32_t m_BoundsVersion = ~0u;
    mutable Rect m_Bounds;
};

// Hands the drags of its object to a scroll view that isn't above it, such as that of an area beside.
class DragScroll : public Component, public TouchListener {
    COMPONENT(DragScroll, Component)
    Ref<ScrollView> scrollView;

    void OnDragStart() override;
    void OnDrag(Vec2 way) override;
    void OnDragEnd() override;
    void OnWheel(float steps) override;
    bool TakesDrag(Vec2) const override { return true; }

  protected:
    void OnDestroy() override { OnDragEnd(); }

  private:
    Ref<ScrollView> View();
    Ref<ScrollView> m_Dragged;
};

// 0 is the top or the left. Draws itself by moving and sizing the thumb within the track.
class ScrollBar : public Component, public TouchListener {
    COMPONENT(ScrollBar, Component)
    Ref<Widget> track, thumb;
    bool vertical = true, draggable = true;
    float value = 0, barSize = 1;  // the visible share of the content
    HandlerList onChange;

    void SetValue(float newValue);
    void Set(float newValue, float newSize);  // from the view: tells nobody

    void OnDrag(Vec2 way) override;
    bool TakesDrag(Vec2) const override { return draggable; }

  private:
    friend class ScrollView;
    void Place();
    Ref<ScrollView> m_View;
};

}  // namespace zel
