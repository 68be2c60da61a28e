/*
 * Turns drags, pinches and the game's commands into a place and a scale for the host object. A
 * drag builds up a speed that OnFrame spends once the finger has gone, while Show and CenterOn run
 * a tween instead. OnFrame serves them by rank: a drag first, then a view that changed its size, a
 * running tween, the pull back inside the edges, and last the throw.
 */
#include "screens/quest/map.h"

#include "app/services/input.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(QuestMap, largest, zoom, left, right, top, bottom, margin)

Vec2 QuestMap::Place() const {
    const Vec3 at = Host().Position();
    return {at.x, at.y};
}
void QuestMap::MoveTo(Vec2 place) { Host().SetPosition({place.x, place.y, 0}); }

// Half of what sticks out of the view may be travelled either way: a map 2000 wide at zoom 1 in a
// view of 800 gives 600, so with a `right` of 50 and no `more`, x may fall to -650. A map smaller
// than the view gets 0 here, not a negative range.
Vec2 QuestMap::Clamp(Vec2 place, float more) const {
    const Widget& map = *Get<Widget>();
    const Vec2 window = View::GameSize();
    const auto most = [&](int size, float view) {
        return std::max((static_cast<float>(size) * zoom - view) / 2, 0.f) + more;
    };
    const float x = most(map.width, window.x), y = most(map.height, window.y);
    return {std::clamp(place.x, -x - right, x + left), std::clamp(place.y, -y - top, y + bottom)};
}

// The larger ratio wins, as both sides must be covered: 0.5 across and 0.75 down give 0.75. The
// cap keeps the bounds of std::clamp in order.
float QuestMap::Smallest() const {
    const Widget& map = *Get<Widget>();
    const Vec2 window = View::GameSize();
    return std::min(std::max(window.x / static_cast<float>(map.width), window.y / static_cast<float>(map.height)),
                    largest);
}
void QuestMap::SetZoom(float wanted) {
    const float before = std::exchange(zoom, std::clamp(wanted, Smallest(), largest));
    Host().SetScale(zoom);
    MoveTo(Clamp(Place() * (zoom / before), 0));
}

void QuestMap::CenterOn(const SceneObject& thing, float seconds) { Show(thing, {}, zoom, seconds); }
void QuestMap::Show(const SceneObject& thing, Vec2 there, float wanted, float seconds) {
    std::exchange(m_Tween, Tween()).Kill();
    m_Speed = {};
    const Vec3 point = Host().ToLocal(thing.WorldPosition());
    const Vec2 from = Place();
    // The target zoom is set this early because Clamp reads it; go(0) puts the old one back before
    // the tween starts.
    const float before = std::exchange(zoom, std::clamp(wanted, Smallest(), largest)), after = zoom;
    const Vec2 place = there - Vec2{point.x, point.y} * after, to = Clamp(place, 0);
    // Taken from the place before clamping, so that a view of another size can still come nearer
    // to what was asked for.
    m_Middle = place * (-1 / after);
    m_View = View::GameSize();
    const auto go = [this, from, to, before, after](float share) {
        zoom = before + (after - before) * share;
        Host().SetScale(zoom);
        MoveTo(from + (to - from) * share);
    };
    if (seconds <= 0) return go(1);
    go(0);
    m_Tween = Tween::To(
        this, [] { return 0.f; }, go, 1.f, seconds);
    m_Tween.SetEase(Ease::InOutSine);
}

void QuestMap::OnDragStart() {
    std::exchange(m_Tween, Tween()).Kill();
    m_Middle.reset();
    m_Dragging = true;
    m_Speed = {};
}
void QuestMap::OnDrag(Vec2 way) {
    if (Sys::Input() && Sys::Input()->m_IsPinch) return;
    MoveTo(Clamp(Place() + way, margin));
    const float frame = std::max(Clock::Delta(), 0.001f);
    // Smoothed over the last moves: 10 units in 0.02 s are 500 a second, which lifts a speed of 0
    // to 200, then to 320.
    m_Speed = m_Speed * 0.6f + way * (0.4f / frame);
}

void QuestMap::OnFrame() {
    const float frame = Clock::Delta();
    if (m_Dragging) {
        if (const Ref<SysInput> input = Sys::Input(); input && input->m_IsPinch)
            SetZoom(zoom + input->m_AdjustPinchDiff);
        else
            m_Speed = m_Speed * std::max(1 - 6 * frame, 0.f);  // a finger that rests throws nothing
        return;
    }
    if (const Vec2 view = View::GameSize(); m_Middle && std::exchange(m_View, view) != view) {
        std::exchange(m_Tween, Tween()).Kill(true);
        MoveTo(Clamp(*m_Middle * -zoom, 0));
    }
    if (m_Tween.IsActive()) return;
    const Vec2 place = Place(), home = Clamp(place, 0);
    const Vec2 outside = home - place;
    // More than half a unit outside ends the throw and pulls the map back by a share of the way,
    // at most all of it, so that a long frame can't overshoot.
    if (outside.x * outside.x + outside.y * outside.y > 0.25f) {
        m_Speed = {};
        return MoveTo(place + outside * std::min(12 * frame, 1.f));
    }
    if (m_Speed.x * m_Speed.x + m_Speed.y * m_Speed.y < 100) return;
    MoveTo(Clamp(place + m_Speed * frame, margin));
    m_Speed = m_Speed * std::max(1 - 4 * frame, 0.f);
}

}  // namespace zel
