/*
 * Moves a clipped panel's content under fingers, wheels, springs and scroll bars. Drags, wheel
 * steps, bar moves and each frame's glide or spring end in MoveRelative, which shifts the panel's
 * object, turns the clip window back by the same way and then sets the bars. Outside tells how far
 * the content is from where it belongs, and RestrictWithinBounds acts on it. The bounds are
 * cached, so they must be invalidated once rows have moved. A ScrollBar moves its view and is set
 * by it in turn; DragScroll passes gestures on to a view.
 */
#include "engine/widget/scroll.h"

#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "engine/widget/layout.h"

namespace zel {

FIELDS(ScrollView, direction, (panel, Optional), (horizontalBar, Optional), (verticalBar, Optional))
FIELDS(DragScroll, (scrollView, Optional))
FIELDS(ScrollBar, track, thumb, vertical, draggable, onChange)

static constexpr float kFriction = 3.5f;  // of the momentum, each second
static constexpr float kSpring = 14;      // of the way left, each second
static constexpr float kWheelStep = 60;   // UI units
static constexpr float kSlowest = 8;      // UI units a second

void ScrollView::OnCreate() {
    if (!panel) panel = Get<Panel>();
}

void ScrollView::OnStart() {
    if (verticalBar) verticalBar->m_View = this;
    if (horizontalBar) horizontalBar->m_View = this;
    UpdateScrollbars();
}

Rect ScrollView::ContentBounds() const {
    // Scrolling alone needs no new measure: the bounds are in the panel's own units and move along
    // with it.
    if (m_BoundsVersion != SceneObject::TreeVersion()) {
        m_Bounds = measure ? measure() : BoundsBelow(panel->Host(), panel->Host());
        m_BoundsVersion = SceneObject::TreeVersion();
    }
    return m_Bounds;
}

void ScrollView::MoveRelative(Vec2 way) {
    panel->Host().SetPosition(panel->Host().Position() + Vec3{way.x, way.y, 0});
    // The window is held in the units of the object that has just moved, so it goes the other way
    // to stay in place on screen.
    panel->clipOffset = panel->clipOffset - way;
    UpdateScrollbars();
}

Vec2 ScrollView::Outside() const {
    const Rect content = ContentBounds(), window = panel->ClipRect();
    // One axis; 0 when the content covers the window. With a window from 0 to 100, content from 20
    // to 220 yields -20 and content from -150 to 60 yields 40. Vertically the first edge is the
    // upper one, so content from -50 to 30, which fits whole, yields 70.
    const auto one = [](float low, float high, float from, float to, bool highFirst) {
        // Content that fits whole stays at its first edge.
        if (high - low <= to - from) return highFirst ? to - high : from - low;
        return low > from ? from - low : high < to ? to - high : 0.f;
    };
    Vec2 way;
    if (direction != Direction::Vertical)
        way.x = one(content.x, content.x + content.width, window.x, window.x + window.width, false);
    if (direction != Direction::Horizontal)
        way.y = one(content.y, content.y + content.height, window.y, window.y + window.height, true);
    return way;
}

void ScrollView::RestrictWithinBounds(bool instant) {
    InvalidateBounds();
    const Vec2 way = Outside();
    // Here the momentum stays as well, so a list let go within its bounds glides on.
    if (way.Length() < 0.5f) return;
    currentMomentum = {};
    if (instant)
        MoveRelative(way);
    else
        SpringTo(panel->Host().Position() + Vec3{way.x, way.y, 0});
}

void ScrollView::ResetPosition() {
    m_Springs = false;
    currentMomentum = {};
    InvalidateBounds();
    const Rect content = ContentBounds(), window = panel->ClipRect();
    MoveRelative({direction == Direction::Vertical ? 0 : window.x - content.x,
                  direction == Direction::Horizontal ? 0 : window.y + window.height - content.y - content.height});
}

void ScrollView::UpdateScrollbars() {
    if (!verticalBar && !horizontalBar) return;
    const Rect content = ContentBounds(), window = panel->ClipRect();
    const auto set = [](const Ref<ScrollBar>& bar, float hidden, float visible, float whole) {
        if (!bar) return;
        // With 300 units of content, 100 visible and 50 hidden above, the value is 50 / 200 = 0.25
        // and the size 1 / 3.
        const float room = whole - visible;
        bar->Set(room > 0.5f ? std::clamp(hidden / room, 0.f, 1.f) : 0, whole > 0 ? std::min(visible / whole, 1.f) : 1);
    };
    set(verticalBar, content.y + content.height - window.y - window.height, window.height, content.height);
    set(horizontalBar, window.x - content.x, window.width, content.width);
}

void ScrollView::BeginDrag() {
    InvalidateBounds();  // rows may have moved since
    m_Dragging = true;
    m_Springs = false;
    currentMomentum = {};
    if (onDragStarted) onDragStarted();
}

void ScrollView::Drag(Vec2 way) {
    if (!Enabled()) return;
    if (direction == Direction::Vertical) way.x = 0;
    if (direction == Direction::Horizontal) way.y = 0;
    // Beyond the edge the content follows at half the pace.
    const Vec2 outside = Outside();
    // Outside points the way back, so opposite signs mean a pull further out: at -20 outside, a
    // way of 8 becomes 4.
    if (outside.x * way.x < 0) way.x /= 2;
    if (outside.y * way.y < 0) way.y /= 2;
    // Averaged with the speed so far, which smooths a jerky finger. From rest, 10 units in 0.02
    // seconds, 500 a second, give 250.
    currentMomentum = Lerp(currentMomentum, way * (1 / Clock::Nominal()), 0.5f);
    MoveRelative(way);
    if (onDrag) onDrag();
}

void ScrollView::EndDrag() {
    m_Dragging = false;
    // Runs before the check below, since the callback may call SpringTo, whose goal
    // RestrictWithinBounds could otherwise replace.
    if (onDragFinished) onDragFinished();
    if (!m_Springs && Enabled()) RestrictWithinBounds(false);  // a carousel has its own way back
}

// A list leaves sideways drags to a carousel around it, and the other way round.
bool ScrollView::TakesDrag(Vec2 way) const {
    // TouchCamera::TakerOf asks with no way at all in its second round and for the wheel.
    if (direction == Direction::Both || way == Vec2{}) return true;
    return (direction == Direction::Vertical) == (std::abs(way.y) >= std::abs(way.x));
}

void ScrollView::OnWheel(float steps) {
    const float way = -steps * kWheelStep;
    // A spring left running would pull the content back to its old goal.
    m_Springs = false;
    MoveRelative(direction == Direction::Horizontal ? Vec2{way, 0} : Vec2{0, way});
    RestrictWithinBounds(true);
}

void ScrollView::SpringTo(Vec3 position, std::function<void()> finished) {
    currentMomentum = {};
    m_SpringGoal = position;
    m_SpringEnd = std::move(finished);
    m_Springs = true;
}

void ScrollView::OnLateFrame() {
    const float time = Clock::Nominal();
    if (m_Springs) {
        const Vec3 left = m_SpringGoal - panel->Host().Position();
        const bool there = left.Length() < 0.5f;
        // A frame of 0.02 seconds covers 0.28 of the way left. The cap keeps a long frame from
        // shooting past the goal.
        const Vec3 way = there ? left : left * std::min(kSpring * time, 1.f);
        MoveRelative(way.XY());
        if (there) {
            // Flag and callback are cleared before the call, so that the callback can start
            // another spring with its own.
            m_Springs = false;
            if (const auto end = std::exchange(m_SpringEnd, nullptr)) end();
        }
    } else if (!m_Dragging && currentMomentum.Length() > kSlowest) {
        MoveRelative(currentMomentum * time);
        currentMomentum = currentMomentum * (1 - kFriction * time);
        if (Outside().Length() > 1 || currentMomentum.Length() <= kSlowest) RestrictWithinBounds(false);
    } else if (!m_Dragging) {
        return;
    }
    if (onMomentumMove) onMomentumMove();
}

// ---------------------------------------------------------------------------------------------------------------------

Ref<ScrollView> DragScroll::View() {
    if (!scrollView) scrollView = Host().GetAbove<ScrollView>();
    return scrollView && scrollView->ActiveAndEnabled() ? scrollView : nullptr;
}

void DragScroll::OnDragStart() {
    if (const Ref<ScrollView> view = View()) {
        TouchCamera::CancelClick(Host());
        // Kept until the end, so the view that began the drag also ends it, even if it has been
        // disabled since.
        m_Dragged = view;
        view->BeginDrag();
    }
}
void DragScroll::OnDrag(Vec2 way) {
    if (m_Dragged) m_Dragged->Drag(way);
}
void DragScroll::OnDragEnd() {
    if (const Ref<ScrollView> view = std::exchange(m_Dragged, nullptr)) view->EndDrag();
}
void DragScroll::OnWheel(float steps) {
    if (const Ref<ScrollView> view = View()) view->OnWheel(steps);
}

// ---------------------------------------------------------------------------------------------------------------------

void ScrollBar::SetValue(float newValue) {
    newValue = std::clamp(newValue, 0.f, 1.f);
    if (newValue == value) return;
    if (m_View) {
        const Rect content = m_View->ContentBounds(), window = m_View->panel->ClipRect();
        // Taken before the move, as MoveRelative has the view set this bar's value. From 0.25 to
        // 0.5, with 300 units of content in a window of 100, the content moves up by 50.
        const float way = newValue - value;
        m_View->MoveRelative(vertical ? Vec2{0, way * std::max(content.height - window.height, 0.f)}
                                      : Vec2{-way * std::max(content.width - window.width, 0.f), 0});
    }
    Set(newValue, barSize);
    onChange.Run(Host(), value);
}

void ScrollBar::Set(float newValue, float newSize) {
    value = newValue;
    barSize = newSize;
    Place();
}

void ScrollBar::Place() {
    if (!track || !thumb) return;
    // Where all is seen there is nothing to move.
    track->Host().SetActive(barSize < 1);
    thumb->Host().SetActive(barSize < 1);
    const Rect room = track->Bounds();
    const int length = static_cast<int>(std::max((vertical ? room.height : room.width) * barSize, 24.f));
    (vertical ? thumb->height : thumb->width) = length;
    const float free = (vertical ? room.height : room.width) - static_cast<float>(length);
    const Vec3 start = track->Host().Position();
    // Reckoned down from the track's top; the last term leads from the thumb's upper edge to its
    // pivot. On a track of 300, a thumb of 150 with a middle pivot and value 0.5 lies 75 + 75
    // below the top.
    if (vertical)
        thumb->Host().SetPosition(
            {start.x, start.y + room.y + room.height - free * value - static_cast<float>(length) * (1 - thumb->pivot.y),
             0});
    else
        thumb->Host().SetPosition(
            {start.x + room.x + free * value + static_cast<float>(length) * thumb->pivot.x, start.y, 0});
}

void ScrollBar::OnDrag(Vec2 way) {
    if (!draggable || !track || !thumb) return;
    const float free =
        vertical ? track->Bounds().height - thumb->Bounds().height : track->Bounds().width - thumb->Bounds().width;
    // With 150 units free, 30 downwards add 0.2.
    if (free > 0) SetValue(value + (vertical ? -way.y : way.x) / free);
}

}  // namespace zel
