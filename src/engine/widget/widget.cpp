#include "engine/widget/widget.h"

#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(Widget, width, height, depth, color, pivot, queue)
FIELDS(Panel, depth, alpha, clips, clipSize, clipOffset)

Rect Widget::Bounds() const {
    const float w = static_cast<float>(Width()), h = static_cast<float>(Height());
    return {-w * pivot.x, -h * pivot.y, w, h};
}

static std::array<Vec3, 4> CornersOf(const Rect& r, const SceneObject& object) {
    return {object.ToWorld({r.x, r.y, 0}), object.ToWorld({r.x, r.y + r.height, 0}),
            object.ToWorld({r.x + r.width, r.y + r.height, 0}), object.ToWorld({r.x + r.width, r.y, 0})};
}

std::array<Vec3, 4> Widget::WorldCorners() const { return CornersOf(Bounds(), Host()); }

float Widget::FinalAlpha() const {
    float alpha = 1;
    for (Ref<SceneObject> at = &Host(); at; at = at->Parent()) {
        if (const Ref<Widget> widget = at->Get<Widget>(); widget && widget->Enabled()) alpha *= widget->color.a;
        if (const Ref<Panel> panel = at->Get<Panel>(); panel && panel->Enabled()) alpha *= panel->alpha;
    }
    return alpha;
}

bool Widget::IsVisible() const {
    if (!ActiveAndEnabled() || m_Vertices.empty()) return false;
    const Ref<Panel> panel = FindPanel();
    if (!panel || !panel->clips) return true;
    const Rect window = panel->ClipRect();
    const auto corners = WorldCorners();
    const Vec3 a = panel->Host().ToLocal(corners[0]), b = panel->Host().ToLocal(corners[2]);
    return a.x < window.x + window.width && b.x > window.x && a.y < window.y + window.height && b.y > window.y;
}

std::array<Vec3, 4> Panel::WorldCorners() const {
    if (clips) return CornersOf(ClipRect(), Host());
    const Vec2 half = View::Size() * (View::kWorldPerUnit / 2);
    return {Vec3{-half.x, -half.y, 0}, Vec3{-half.x, half.y, 0}, Vec3{half.x, half.y, 0}, Vec3{half.x, -half.y, 0}};
}

void Panel::OnLateFrame() {
    if (m_OnClipMove.empty() || (clipOffset == m_LastOffset && Host().Position() == m_LastPosition)) return;
    m_LastOffset = clipOffset;
    m_LastPosition = Host().Position();
    for (const auto& call : std::vector(m_OnClipMove)) call(*this);
}

}  // namespace zel
