/*
 * Turns the frame's touches and wheel into calls on the TouchListeners of the objects they hit.
 * OnFrame leads each touch through Begin, Follow and End, and s_Fingers holds those that are down.
 * Hit finds the object in front, TakerOf the one at or above it that takes a drag, ClickedBy the
 * one that gets the click. s_LastClick outlives the fingers and serves double clicks and presses
 * that came too early. Listeners may change the list or the objects during a call, so the code
 * works on copies and looks fingers up again afterwards.
 */
#include "engine/widget/touch.h"

#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/button_click.h"
#include "engine/widget/view.h"
#include "engine/widget/widget.h"

namespace zel {

FIELDS(TouchArea, center, size, followWidget, mayHurry)
FIELDS(EventTrigger, onClick, onPress, onRelease, onDragStart, onDragEnd)
FIELDS(PressScale, (target, Optional), pressed, duration)
FIELDS(TouchCamera, useTouch, useMouse, useKeyboard, allowMultiTouch)

// A finger trembles; up to here it still stands.
static constexpr float kDragThreshold = 12;  // UI units
static constexpr double kDoubleClick = 0.3;
static constexpr double kOneLook = 0.05;  // however long a frame hung, its picture has only just come

static struct {
    Ref<SceneObject> object;
    Vec2 place;
    // These first values keep the time before the first click from counting as just after one.
    double time = -1, seen = 1;  // when it was, and for how long one could see what came of it
    bool is_double = false, may_hurry = false;
} s_LastClick;

Ref<Widget> TouchArea::GetWidget() const { return Get<Widget>(); }

Rect TouchArea::Bounds() const {
    if (const Ref<Widget> widget = GetWidget(); widget && followWidget) return widget->Bounds();
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}

// ---------------------------------------------------------------------------------------------------------------------

void PressScale::OnCreate() {
    if (!target) target = &Host();
    m_Rest = target->Scale();
}

void PressScale::OnPress(bool down) {
    if (const Ref<EventTrigger> trigger = Get<EventTrigger>(); trigger && trigger->IsIdle()) return;  // only a picture
    // Read only at full size: a press while the button still grows back would take the shrunken
    // scale for its rest.
    if (down && m_Now == 1) m_Rest = target->Scale();
    m_Goal = down ? pressed : 1;
    Stir();
}

void PressScale::OnFrame() {
    if (m_Now == m_Goal) return Rest();
    // The whole way takes `duration` seconds: from 1 to 0.9 in 0.1 seconds, a frame of 0.02 moves
    // 0.02. Without a duration it jumps there at once.
    const float step = duration > 0 ? (1 - pressed) * Clock::Nominal() / duration : 1;
    m_Now = m_Now < m_Goal ? std::min(m_Now + step, m_Goal) : std::max(m_Now - step, m_Goal);
    if (target) target->SetScale(m_Rest * m_Now);
}

void PressScale::OnDisable() {
    // Set back at once, since a disabled component can't finish the way in later frames.
    if (m_Now != 1 && target) target->SetScale(m_Rest);
    m_Now = m_Goal = 1;
}

// ---------------------------------------------------------------------------------------------------------------------

template <class Call>
void TouchCamera::Tell(const Ref<SceneObject>& object, const char* what, const Call& call) {
    if (!object) return;
    // Copied first, since a listener may add or remove components while the loop runs. Enabled is
    // asked just before each call, so one that an earlier listener switched off is left out.
    std::vector<Ref<Component>> components;
    for (const auto& component : object->Components()) components.emplace_back(component.get());
    for (const Ref<Component>& component : components)
        if (auto* listener = dynamic_cast<TouchListener*>(component.Get()))
            if (component->Enabled()) World::Guard(*component, what, [&] { call(*listener); });
}

// `scale` is what a button has shrunk to under the finger, for which it stays as large as it was.
static bool IsTouched(const View::Entry& entry, Vec2 pixel, float scale = 1) {
    const SceneObject& host = entry.widget->Host();
    const Ref<TouchArea> area = host.Get<TouchArea>();
    if (!area || !area->Enabled()) return false;
    // A box that is about to open has no size yet; seen from there, every point lies in its middle.
    if (const Matrix& place = host.WorldMatrix(); place.x == Vec3{} || place.y == Vec3{}) return false;
    const std::optional<Vec3> point = View::ToWorld(pixel, host.Layer());
    // In a button shrunk to 0.9, a point 45 units from the middle has the local place 50; times
    // 0.9 it is 45 again, as if the button had its full size.
    if (!point || !area->Bounds().Contains(host.ToLocal(*point).XY() * scale)) return false;
    const Panel* panel = entry.panel;
    return !panel || !panel->clips || panel->ClipRect().Contains(panel->Host().ToLocal(*point).XY());
}

Ref<SceneObject> TouchCamera::Hit(Vec2 pixel) {
    const std::vector<View::Entry>& entries = View::Entries();
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)  // from the front to the back
        if (IsTouched(*entry, pixel)) return &entry->widget->Host();
    return nullptr;
}

// The frontmost object that lies before `object` at this point, leaving out those below it in the
// tree. Null also when `object` itself is no longer touched there.
Ref<SceneObject> TouchCamera::CoverOf(const SceneObject& object, Vec2 pixel) {
    const std::vector<View::Entry>& entries = View::Entries();
    const Ref<PressScale> press = object.Get<PressScale>();
    Ref<SceneObject> cover;
    for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) {
        SceneObject& host = entry->widget->Host();
        // What has moved on isn't covered: rows of a list that runs out, or a box that still grows.
        if (&host == &object) return IsTouched(*entry, pixel, press ? press->Now() : 1) ? cover : nullptr;
        if (!cover && !host.IsBelow(object) && IsTouched(*entry, pixel)) cover = &host;
    }
    return nullptr;
}

void TouchCamera::CancelClick(const SceneObject& object) {
    for (Finger& finger : s_Fingers)
        if (finger.object == &object) finger.clicks = false;
}

void TouchCamera::OnFrame() {
    static double last_frame = 0;
    // A frame that hung for 2 seconds adds only 0.05, so a tap made meanwhile still counts as made
    // before the new picture was seen.
    s_LastClick.seen += std::min(Clock::Real() - std::exchange(last_frame, Clock::Real()), kOneLook);
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase == Touch::Began && useTouch && (allowMultiTouch || s_Fingers.empty())) Begin(touch);
        const auto finger = Find(touch.press);
        if (finger == s_Fingers.end()) continue;
        // Switching useTouch off ends the fingers still down as canceled: they get their release
        // but no click.
        const bool ends = touch.phase >= Touch::Ended || !useTouch;
        const bool is_canceled = touch.phase == Touch::Canceled || !useTouch;
        // A quick swipe may be seen to begin only when it ends.
        if (touch.delta != Vec2{} && !is_canceled && !(ends && finger->dragging)) Follow(touch);
        // Looked up again, since listeners called by Follow may have changed the list and with it
        // the iterator.
        if (const auto last = Find(touch.press); ends && last != s_Fingers.end()) {
            // Off the list first: what the end sets off may look at it.
            const Finger ended = *last;
            s_Fingers.erase(last);
            End(ended, is_canceled);
        }
    }
    if (Input::Wheel() != 0 && useMouse) {
        const Ref<SceneObject> object = Hit(Input::Pointer()), taker = TakerOf(object, {});
        Tell(taker ? taker : object, "OnWheel", [](TouchListener& listener) { listener.OnWheel(Input::Wheel()); });
    }
}

void TouchCamera::OnDisable() {
    // The list is emptied before listeners hear of it, so none of these fingers can be ended
    // twice.
    for (const Finger& finger : std::exchange(s_Fingers, {})) End(finger, true);
}

std::vector<TouchCamera::Finger>::iterator TouchCamera::Find(int press) {
    return std::ranges::find(s_Fingers, press, &Finger::press);
}

void TouchCamera::Begin(const Touch& touch) {
    // Where the finger came down, not where it is by now, so a fast one still hits what it was
    // aimed at.
    s_Place = touch.way.front();
    const Ref<SceneObject> object = Hit(s_Place);
    s_Focus = object;
    Finger finger{touch.press, object, s_Place};
    finger.clicks = !IsUnseen(finger);
    // On the list before the call, so that a listener can already take back the click with
    // CancelClick.
    s_Fingers.push_back(finger);
    Tell(object, "OnPress", [](TouchListener& listener) { listener.OnPress(true); });
}

// Whether the press hits something that another object's click may just have brought up. If a tap
// opens a box and a second tap follows 0.2 seconds later on the same spot, the box's button gets
// no click, unless both areas may hurry. Repeated taps on one object pass.
bool TouchCamera::IsUnseen(const Finger& finger) {
    const Ref<SceneObject> object = ClickedBy(finger);
    if (!object || object == s_LastClick.object || s_LastClick.seen >= kDoubleClick) return false;
    const float away = (finger.start - s_LastClick.place).Length() * View::UnitsPerPixel();
    const Ref<TouchArea> area = object->Get<TouchArea>();
    return away <= kDragThreshold && !(s_LastClick.may_hurry && area && area->mayHurry);
}

Ref<SceneObject> TouchCamera::TakerOf(const Ref<SceneObject>& object, Vec2 way) {
    // First the nearest that takes this direction, then the nearest that takes drags at all. A
    // sideways drag in a vertical list goes to a carousel around it, or without one to the list
    // itself.
    for (const Vec2 asked : {way, Vec2{}})
        for (Ref<SceneObject> at = object; at; at = at->Parent())
            for (const auto& component : at->Components())
                if (const auto* listener = dynamic_cast<const TouchListener*>(component.get()))
                    if (component->ActiveAndEnabled() && listener->TakesDrag(asked)) return at;
    return {};
}

void TouchCamera::Follow(const Touch& touch) {
    // A copy, since the listeners called by Move may change the list under a reference. The caller
    // has made sure that the finger is there.
    Finger finger = *Find(touch.press);
    Move(finger, touch);
    // Its listeners may have ended it, or taken back its click.
    if (const auto after = Find(touch.press); after != s_Fingers.end()) {
        finger.clicks &= after->clicks;
        *after = finger;
    }
}

void TouchCamera::Move(Finger& finger, const Touch& touch) {
    s_Place = touch.position;
    const float units = View::UnitsPerPixel();
    const Vec2 way = touch.position - finger.start;
    if (!finger.dragging && way.Length() * units > kDragThreshold) {
        finger.dragging = true;
        finger.taker = TakerOf(finger.object, way);
        // An object that takes its own drag is told once and may still be clicked; when one above
        // takes it, the click is lost.
        if (finger.taker == finger.object)
            finger.taker = nullptr;
        else if (finger.taker)
            finger.clicks = false;
        for (const Ref<SceneObject>& object : {finger.object, finger.taker})
            Tell(object, "OnDragStart", [](TouchListener& listener) { listener.OnDragStart(); });
    }
    // The first call follows OnDragStart at once and brings this frame's way, not the whole way
    // since the press.
    if (finger.dragging)
        for (const Ref<SceneObject>& object : {finger.object, finger.taker})
            Tell(object, "OnDrag", [&](TouchListener& listener) { listener.OnDrag(touch.delta * units); });
    if (!finger.dragging) return;  // what moves on below it has still been pressed
    const bool over = finger.object && Hit(touch.position) == finger.object;
    if (over == finger.over) return;
    finger.over = over;
    Tell(finger.object, "OnDragOver",
         [over](TouchListener& listener) { over ? listener.OnDragOver() : listener.OnDragOut(); });
}

Ref<SceneObject> TouchCamera::ClickedBy(const Finger& finger) {
    // An icon without a touch area, or with an idle trigger, leaves the click to the button above
    // it.
    const auto passes_on = [](const SceneObject& object) {
        const Ref<EventTrigger> trigger = object.Get<EventTrigger>();
        return !object.Get<TouchArea>() || (trigger && trigger->IsIdle());
    };
    Ref<SceneObject> clicked = finger.object;
    while (clicked && passes_on(*clicked)) clicked = clicked->Parent();
    return clicked ? clicked : finger.object;
}

void TouchCamera::End(Finger finger, bool canceled) {
    if (finger.dragging)
        for (const Ref<SceneObject>& object : {finger.object, finger.taker})
            Tell(object, "OnDragEnd", [](TouchListener& listener) { listener.OnDragEnd(); });
    Tell(finger.object, "OnPress", [](TouchListener& listener) { listener.OnPress(false); });
    // What was switched off or covered since the press no longer takes the click.
    const Ref<SceneObject> clicked = ClickedBy(finger);
    const Ref<TouchArea> area = clicked ? clicked->Get<TouchArea>() : nullptr;
    if (canceled || !finger.clicks || !finger.over || !area || !area->ActiveAndEnabled()) return;
    if (CoverOf(*clicked, finger.start)) return;  // a trembling finger may have left its edge
    // A double click doesn't count as the first of another: of clicks at 0, 0.2 and 0.4 seconds
    // only the second is double.
    const bool again =
        s_LastClick.object == clicked && !s_LastClick.is_double && Clock::Real() - s_LastClick.time < kDoubleClick;
    // Noted before the listeners run, as the click may open something new or destroy the area.
    s_LastClick = {clicked, finger.start, Clock::Real(), 0, again, area->mayHurry};
    // Holds locals by reference, so AroundButtonClick has to call it before it returns and must
    // not keep it.
    const auto click = [&] { Tell(clicked, "OnClick", [](TouchListener& listener) { listener.OnClick(); }); };
    if (AroundButtonClick && clicked->Get<PressScale>())
        AroundButtonClick(*clicked, click);
    else
        click();
    if (again) Tell(clicked, "OnDoubleClick", [](TouchListener& listener) { listener.OnDoubleClick(); });
}

}  // namespace zel
