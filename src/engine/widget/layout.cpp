/*
 * Places children in a grid of equal cells and measures what the widgets under an object cover.
 * Grid::Reposition takes the children in the order GetChildList gives them and counts them into
 * lines. It runs at the start and when called; later changes to the children do not trigger it.
 */
#include "engine/widget/layout.h"

#include "engine/record/fields.h"
#include "engine/widget/widget.h"

namespace zel {

FIELDS(Grid, arrangement, cellWidth, cellHeight, maxPerLine, sorting)

bool BeforeByName(const SceneObject& a, const SceneObject& b) {
    // "Item_2" comes before "Item1", although '_' has the higher character code. Going through
    // unsigned char puts bytes above 127 last, also where char is signed.
    const auto rank = [](char c) { return c == '_' ? 0 : static_cast<int>(static_cast<unsigned char>(c)); };
    return std::lexicographical_compare(a.Name().begin(), a.Name().end(), b.Name().begin(), b.Name().end(),
                                        [&](char x, char y) { return rank(x) < rank(y); });
}

std::vector<Ref<SceneObject>> Grid::GetChildList() const {
    std::vector<Ref<SceneObject>> children = Host().Children();
    std::erase_if(children, [](const Ref<SceneObject>& child) { return !child->ActiveSelf(); });
    // The sorts are stable, so equal children keep their order in the tree. Custom without a
    // `before` leaves that order as it is.
    if (sorting == Sorting::ByName)
        std::stable_sort(children.begin(), children.end(),
                         [](const auto& a, const auto& b) { return BeforeByName(*a, *b); });
    else if (sorting == Sorting::Custom && before)
        std::stable_sort(children.begin(), children.end(),
                         [this](const auto& a, const auto& b) { return before(*a, *b); });
    return children;
}

void Grid::Reposition() {
    int along = 0, across = 0;
    for (const Ref<SceneObject>& child : GetChildList()) {
        const int column = arrangement == Arrangement::Horizontal ? along : across;
        const int row = arrangement == Arrangement::Horizontal ? across : along;
        child->SetPosition(
            {static_cast<float>(column) * cellWidth, -static_cast<float>(row) * cellHeight, child->Position().z});
        // With 3 per line and cells of 200, the fourth child stands at (0, -200) when horizontal
        // and at (200, 0) when vertical.
        if (++along >= maxPerLine && maxPerLine > 0) {
            along = 0;
            ++across;
        }
    }
}

Rect BoundsBelow(const SceneObject& object, const SceneObject& space) {
    const Matrix inverse = space.WorldMatrix().Inverse();
    // The limits start inside out, so that any corner replaces them; if they still are at the end,
    // there was no enabled widget.
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Ref<Widget>& widget : object.GetAllBelow<Widget>()) {
        if (!widget->Enabled()) continue;
        for (const Vec3 corner : widget->WorldCorners()) {
            const Vec3 p = inverse.Point(corner);
            low = {std::min(low.x, p.x), std::min(low.y, p.y)};
            high = {std::max(high.x, p.x), std::max(high.y, p.y)};
        }
    }
    return low.x > high.x ? Rect() : Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace zel
