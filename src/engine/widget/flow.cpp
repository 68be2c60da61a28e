/*
 * Lines up the active children of an object by their measured bounds, in one run or as a grid.
 * Measure notes each child with its rectangle about its own place; Reposition keeps that list,
 * works out the size of the whole and sets the positions. OnLateFrame holds the kept rectangles
 * against the widgets' present sizes and lays out again when they no longer agree.
 */
#include "engine/widget/flow.h"

#include "engine/record/fields.h"
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"

namespace zel {

FIELDS(Flow, way, gap, lineGap, perLine, along, across)

std::vector<Flow::Place> Flow::Measure() const {
    std::vector<Place> places;
    for (int i = 0; i < Host().ChildCount(); ++i) {
        SceneObject& child = *Host().Child(i);
        if (!child.ActiveSelf()) continue;
        Rect bounds;
        if (const Ref<Widget> widget = child.Get<Widget>()) {
            const Vec3 scale = child.Scale();
            bounds = widget->Bounds();
            bounds = {bounds.x * scale.x, bounds.y * scale.y, bounds.width * scale.x, bounds.height * scale.y};
        } else {
            // Measured through all that is in it, in the host's units; taking off the child's
            // position makes the rectangle relative to the child. One that covers no width gets no
            // place at all.
            bounds = BoundsBelow(child, Host());
            if (bounds.width <= 0) continue;
            bounds.x -= child.Position().x;
            bounds.y -= child.Position().y;
        }
        places.push_back({&child, bounds});
    }
    return places;
}

void Flow::OnLateFrame() {
    // Without own widgets, children are measured only when the tree has changed: that costs something.
    const bool changed = std::exchange(m_Tree, SceneObject::TreeVersion()) != m_Tree;
    if (!changed && std::none_of(m_Places.begin(), m_Places.end(), [](const Place& place) {
            const Ref<Widget> widget = place.child->Get<Widget>();
            const Vec3 scale = place.child->Scale();
            return widget && (static_cast<float>(widget->Width()) * scale.x != place.bounds.width ||
                              static_cast<float>(widget->Height()) * scale.y != place.bounds.height);
        }))
        return;
    Reposition();
}

void Flow::Reposition() {
    m_Places = Measure();
    m_Tree = SceneObject::TreeVersion();
    const bool right = way == Way::Right;
    const auto lengthOf = [right](const Rect& r) { return right ? r.width : r.height; };
    const auto breadthOf = [right](const Rect& r) { return right ? r.height : r.width; };
    const std::size_t count = m_Places.size(), line = perLine > 0 ? static_cast<std::size_t>(perLine) : count;
    float cell = 0, breadth = 0, whole = 0;
    for (const Place& place : m_Places) {
        cell = std::max(cell, lengthOf(place.bounds));
        breadth = std::max(breadth, breadthOf(place.bounds));
        whole += lengthOf(place.bounds);
    }
    // With no children `line` can be 0, which would divide by zero below, and the unsigned count
    // minus one would wrap around.
    if (count == 0) return;
    const auto gaps = static_cast<float>(std::min(line, count) - 1) * gap;
    const float length = perLine > 0 ? static_cast<float>(std::min(line, count)) * cell + gaps : whole + gaps;
    // Rounded up: 5 children with 2 per line make (5 + 1) / 2 = 3 lines.
    const auto lines = static_cast<float>((count + line - 1) / line);
    const float depth = lines * breadth + (lines - 1) * lineGap;
    const auto start = [](Align align, float size) {
        return align == Align::Start ? 0.f : align == Align::Middle ? -size / 2 : -size;
    };
    // Widths 100 and 60 with a gap of 10 make 170; in the middle they begin at -85, and the
    // children's middles come to -35 and 55.
    float at = start(along, length), side = start(across, depth);
    for (std::size_t i = 0; i < count; ++i) {
        const auto& [child, bounds] = m_Places[i];
        if (i > 0 && i % line == 0) {
            at = start(along, length);
            side += breadth + lineGap;
        }
        const float own = lengthOf(bounds), room = perLine > 0 ? cell : own;
        // The middle of the child in its cell, counted to the right and down.
        const float middle = at + room / 2, beside = side + breadth / 2;
        at += room + gap;
        const Vec2 place = right ? Vec2{middle, -beside} : Vec2{beside, -middle};
        // A rectangle need not lie centred on its child's origin, so its middle is what lands on
        // `place`. The depth stays as it was.
        child->SetPosition(
            {place.x - bounds.x - bounds.width / 2, place.y - bounds.y - bounds.height / 2, child->Position().z});
    }
}

}  // namespace zel
