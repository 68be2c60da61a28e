// A map larger than the view: dragged, thrown, pinched and wheeled by the player, or moved by the game. It covers the
// view but for some room at its edges, where buttons would lie on what stands there.
#pragma once

#include <optional>

#include "engine/motion/tween.h"
#include "engine/widget/touch.h"
#include "engine/widget/widget.h"

namespace zel {

class QuestMap : public Component, public TouchListener {
    COMPONENT(QuestMap, Component)
    float largest = 1.5f, zoom = 1;
    float left = 0, right = 0, top = 0, bottom = 0;  // room past each edge, in the view's units
    float margin = 60;                               // so far a drag may go past that; it springs back

    // As far as the edges permit; at once, or in so many seconds.
    void CenterOn(const SceneObject& thing, float seconds = 0);
    void Show(const SceneObject& thing, Vec2 there, float wanted, float seconds = 0);  // in the view, at another zoom
    void SetZoom(float wanted);                                                        // about the view's middle
    float Smallest() const;                                                            // the map just covers the view

    void OnDragStart() override;
    void OnDrag(Vec2 way) override;
    void OnDragEnd() override { m_Dragging = false; }
    void OnWheel(float steps) override {
        m_Middle.reset();
        SetZoom(zoom * (1 + 0.12f * steps));
    }
    bool TakesDrag(Vec2) const override { return true; }

  protected:
    void OnStart() override { SetZoom(zoom); }
    void OnFrame() override;

  private:
    Vec2 Clamp(Vec2 place, float more) const;
    Vec2 Place() const;
    void MoveTo(Vec2 place);

    std::optional<Vec2> m_Middle;  // of what was shown, in the map's units, until the player moves it
    Vec2 m_View;                   // as large as it was then
    bool m_Dragging = false;
    Vec2 m_Speed;  // UI units a second
    Tween m_Tween;
};

}  // namespace zel
