/*
 * Makes widgets and panels readable from templates and works out the rectangles and world corners
 * they take up. A panel's depth goes through a reader of its own, which takes a plain number or a
 * rung of the depth ladder with an offset. Corners start as a rectangle in the object's units and
 * go through that object into the world; a panel that doesn't clip takes the view's rectangle
 * instead.
 */
#include "engine/widget/widget.h"

#include <charconv>

#include "engine/record/fields.h"
#include "engine/widget/depth.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(Widget, width, height, depth, color, pivot, queue)

std::optional<int> DepthNamed(std::string_view name) {
    // Without a sign this is the length of the name: all of it is the rung, and the offset stays
    // 0. "X-20" means 20 below rung X, while "X+" and "X+2a" give nothing.
    const std::size_t sign = std::min(name.find_first_of("+-"), name.size());
    const std::optional<Level> level = EnumFrom<Level>(name.substr(0, sign));
    if (!level) return {};
    int above = 0;
    if (sign < name.size()) {
        const std::string_view digits = name.substr(sign + 1);
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), above);
        if (error != std::errc() || end != digits.data() + digits.size()) return {};
        if (name[sign] == '-') above = -above;
    }
    return Depth(*level, above);
}

// Templates may name the rung of the ladder.
static bool ReadDepth(JsonReader& in, void* value) {
    if (in.Peek() != JsonReader::Token::Text) return OpsOf<int>().read(in, value);
    std::string name;
    if (!in.Text(name)) return false;
    const std::optional<int> depth = DepthNamed(name);
    if (!depth) return in.Fail("there is no depth " + name);
    *static_cast<int*>(value) = *depth;
    return true;
}
void OnLadder(Member& member) {
    // The member keeps a pointer to this table, so it has to outlive the call. Reading is
    // replaced, the rest stays as for any int.
    static const ValueOps ops = [] {
        ValueOps own = OpsOf<int>();
        own.read = ReadDepth;
        return own;
    }();
    member.ops = &ops;
}

FIELDS(Panel, (depth, OnLadder), alpha, clips, clipSize, clipOffset)

Rect Widget::Bounds() const {
    const float w = static_cast<float>(Width()), h = static_cast<float>(Height());
    return {-w * pivot.x, -h * pivot.y, w, h};
}

static std::array<Vec3, 4> CornersOf(const Rect& r, const SceneObject& object) {
    return {object.ToWorld({r.x, r.y, 0}), object.ToWorld({r.x, r.y + r.height, 0}),
            object.ToWorld({r.x + r.width, r.y + r.height, 0}), object.ToWorld({r.x + r.width, r.y, 0})};
}

std::array<Vec3, 4> Widget::WorldCorners() const { return CornersOf(Bounds(), Host()); }

std::array<Vec3, 4> Panel::WorldCorners() const {
    if (clips) return CornersOf(ClipRect(), Host());
    // A view of 1200 by 900 units gives halves of 0.375 and 0.28125. The panel's own position
    // plays no part here.
    const Vec2 half = View::Size() * (View::kWorldPerUnit / 2);
    return {Vec3{-half.x, -half.y, 0}, Vec3{-half.x, half.y, 0}, Vec3{half.x, half.y, 0}, Vec3{half.x, -half.y, 0}};
}

}  // namespace zel
