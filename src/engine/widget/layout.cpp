#include "engine/widget/layout.h"

#include "engine/record/fields.h"
#include "engine/widget/widget.h"

namespace zel {

FIELDS(Grid, arrangement, cellWidth, cellHeight, maxPerLine, sorting)
FIELDS(Table, columns, padding, upwards)

bool BeforeByName(const SceneObject& a, const SceneObject& b) {
    const auto rank = [](char c) { return c == '_' ? 0 : static_cast<int>(static_cast<unsigned char>(c)); };
    return std::lexicographical_compare(a.Name().begin(), a.Name().end(), b.Name().begin(), b.Name().end(),
                                        [&](char x, char y) { return rank(x) < rank(y); });
}

std::vector<Ref<SceneObject>> Grid::GetChildList() const {
    std::vector<Ref<SceneObject>> children = Host().Children();
    std::erase_if(children, [](const Ref<SceneObject>& child) { return !child->ActiveSelf(); });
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
        if (++along >= maxPerLine && maxPerLine > 0) {
            along = 0;
            ++across;
        }
    }
}

Rect BoundsBelow(const SceneObject& object, const SceneObject& space) {
    const Matrix inverse = space.WorldMatrix().Inverse();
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

void Table::Reposition() {
    std::vector<Ref<SceneObject>> children = Host().Children();
    std::erase_if(children, [](const auto& child) { return !child->ActiveSelf(); });
    std::vector<Rect> bounds;
    std::vector<float> widths(static_cast<std::size_t>(std::max(columns, 1))), heights;
    for (std::size_t i = 0; i < children.size(); ++i) {
        Rect rect = BoundsBelow(*children[i], Host());
        rect.x -= children[i]->Position().x;
        rect.y -= children[i]->Position().y;
        bounds.push_back(rect);
        if (i % widths.size() == 0) heights.push_back(0);
        widths[i % widths.size()] = std::max(widths[i % widths.size()], rect.width);
        heights.back() = std::max(heights.back(), rect.height);
    }
    float y = 0;
    m_Size = {};
    for (std::size_t row = 0; row < heights.size(); ++row) {
        float x = 0;
        for (std::size_t column = 0; column < widths.size(); ++column) {
            const std::size_t i = row * widths.size() + column;
            if (i < children.size()) {
                const Rect& rect = bounds[i];
                const float top = upwards ? y + padding.y + heights[row] : y - padding.y;
                children[i]->SetPosition(
                    {x + padding.x - rect.x, top - rect.y - rect.height, children[i]->Position().z});
            }
            x += widths[column] + 2 * padding.x;
        }
        m_Size.x = std::max(m_Size.x, x);
        y += (heights[row] + 2 * padding.y) * (upwards ? 1.f : -1.f);
    }
    m_Size.y = std::abs(y);
}

}  // namespace zel
