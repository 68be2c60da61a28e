/*
 * Gathers the active panels, widgets and cameras of the scene, turns the widgets into triangles
 * and hands them to the screen as one draw list. View::Draw leads through it: follow the tree,
 * compare what the order and clipping depend on, refill or move the widgets that changed, and list
 * them anew only if writing over the old list won't do. g_Entries keeps the order of the tree,
 * g_Sorted copies of the widgets from back to front. Version numbers and hashes stand for change
 * throughout, so whatever alters the picture has to show up in one of them.
 */
#include "engine/widget/view.h"

#include "engine/base/log.h"
#include "engine/base/newer_assets.h"
#include "engine/draw/atlas.h"
#include "engine/draw/late_sprites.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/depth.h"
#include "engine/widget/last_frame.h"
#include "engine/widget/sprite.h"

namespace zel {

FIELDS(Camera, layers, pixelRect, orthographicSize)
FIELDS(BlurEffect, (belowDepth, OnLadder), strength)

namespace {

std::vector<View::Entry> g_Entries;  // panels too, without a widget; parents before children
std::vector<View::Entry> g_Sorted;
std::vector<int> g_Order;              // places in g_Entries from the back to the front
std::vector<const Camera*> g_Cameras;  // the active ones
std::vector<const Panel*> g_Panels;
std::uint32_t g_TreeVersion = ~0u;
DrawList g_List;
bool g_Listed = false;      // the list has all pictures in their order: what changes may be written over them
std::uint64_t g_Stage = 0;  // what the list depends on besides the widgets
// The first counts changes of the window and its pictures and travels inside each lens; the second
// numbers the changes of the layers' lenses.
int g_ViewVersion = 0, g_LensVersion = 0;
float g_Scale = 1;
constexpr float kUnseen = 0.002f;  // a lesser alpha colours no pixel
int g_Width = 0, g_Height = 0;

// How the world comes into a part of the window; in pixels from the window's lower left corner.
struct Lens {
    Rect part;  // without a size nothing is seen
    Vec3 eye;
    float scale = 1;  // pixels per world unit
    // Part of the comparison: new pictures make a lens differ although it shows the same place,
    // and so its widgets are filled again.
    int view = 0;
    bool operator==(const Lens&) const = default;

    Vec2 Middle() const { return {part.x + part.width / 2, part.y + part.height / 2}; }
    Vec3 ToWorld(Vec2 pixel) const {
        const Vec2 at = (pixel - Middle()) * (1 / scale);
        return {eye.x + at.x, eye.y + at.y, 0};
    }
    Vec2 ToPixel(Vec3 world) const { return (world - eye).XY() * scale + Middle(); }
    // The GPU's pixels count from the top.
    Matrix ToDrawing() const {
        // Where the world's origin falls, with y turned over: in a window 900 high, pixel 200 from
        // below becomes 700 from above.
        const Vec2 at = ToPixel({});
        return {{scale, 0, 0}, {0, -scale, 0}, {0, 0, 1}, {at.x, static_cast<float>(g_Height) - at.y, 0}};
    }
    Rect Drawing() const {
        return {part.x, static_cast<float>(g_Height) - part.y - part.height, part.width, part.height};
    }
};
struct LayerLook {
    Lens lens;
    int version = 0;
};
// Indexed by the layer's number, so Canvas must stay the last one.
std::array<LayerLook, static_cast<std::size_t>(SceneLayer::Canvas) + 1> g_Layers;
LayerLook& Of(SceneLayer layer) { return g_Layers[static_cast<std::size_t>(layer)]; }

// The smaller ratio wins, so that at least kHeight units fit in height and kNarrowest in width.
float PixelsPerUnit(float width, float height) { return std::min(height / View::kHeight, width / View::kNarrowest); }

// Follows the window, and tells by a new version that all pictures must be made anew.
void FitWindow() {
    // Without an open window a size of 1600 by 900 is assumed, so places can still be reckoned.
    const int width = Screen::IsOpen() ? Screen::Width() : 1600, height = Screen::IsOpen() ? Screen::Height() : 900;
    static std::array<int, 4> pictures;
    const std::array now{PackedVersion(), NewerAssetsVersion(), Atlas::ReplacementVersion(), LateSpritesVersion()};
    if (width == g_Width && height == g_Height && pictures == now) return;
    g_Width = width;
    g_Height = height;
    g_Scale = PixelsPerUnit(static_cast<float>(width), static_cast<float>(height));
    SetPixelScale(g_Scale);
    pictures = now;
    // Without this the next call would take the scale's own effect for another change and have
    // everything made twice.
    pictures[0] = PackedVersion();  // the scale may have changed it
    ++g_ViewVersion;
}

Lens WholeWindow() {
    FitWindow();
    return {{0, 0, static_cast<float>(g_Width), static_cast<float>(g_Height)},
            {},
            g_Scale / View::kWorldPerUnit,
            g_ViewVersion};
}
Lens Through(const Camera& camera) {
    Lens lens = WholeWindow();
    lens.eye = camera.Host().WorldPosition();
    // A camera whose rectangle has no size looks at the whole window.
    if (camera.pixelRect.width > 0 && camera.pixelRect.height > 0) {
        lens.part = camera.pixelRect;
        lens.scale = PixelsPerUnit(lens.part.width, lens.part.height) / View::kWorldPerUnit;
    }
    // orthographicSize is half the height seen, in world units. At kHeight * kWorldPerUnit / 2 the
    // factor is 1; half that size doubles the scale. The lower bound keeps a zero from dividing.
    lens.scale *= View::kHeight * View::kWorldPerUnit / 2 / std::max(camera.orthographicSize, 1e-4f);
    return lens;
}

void Aim() {
    std::array<Lens, std::tuple_size_v<decltype(g_Layers)>> lenses;
    lenses.fill(WholeWindow());
    // Other layers are seen through the whole window by default; this one needs a camera that
    // names it. Where several cameras name a layer, the last in the tree wins.
    lenses[static_cast<std::size_t>(SceneLayer::Canvas)] = {};
    for (const Camera* camera : g_Cameras)
        for (const SceneLayer layer : camera->layers) lenses[static_cast<std::size_t>(layer)] = Through(*camera);
    // One counter numbers the changes of all layers, so a widget that moves to another layer also
    // meets a different version.
    for (std::size_t i = 0; i < lenses.size(); ++i)
        if (lenses[i] != g_Layers[i].lens) g_Layers[i] = {lenses[i], ++g_LensVersion};
}

// Goes depth first and passes its arguments by value, so a panel holds for what comes after it on
// its object and for the children, not for siblings. `parent` is the place of the nearest panel or
// widget before it on that path; a second widget on one object thus has the first as its parent,
// and fades with it.
void Collect(const SceneObject& object, Panel* panel, int panelOrder, int parent) {
    for (const auto& component : object.Components()) {
        if (!component->ActiveAndEnabled()) continue;
        if (component->Type().IsA(Panel::StaticType())) {
            panel = static_cast<Panel*>(component.get());
            panelOrder = static_cast<int>(g_Entries.size());
            g_Entries.push_back({nullptr, panel, parent, panelOrder, panelOrder, object.Layer(), object.Slot(), 1});
            g_Panels.push_back(panel);
            parent = panelOrder;
        } else if (component->Type().IsA(Widget::StaticType())) {
            g_Entries.push_back({static_cast<Widget*>(component.get()), panel, parent,
                                 static_cast<int>(g_Entries.size()), panelOrder, object.Layer(), object.Slot(), 1});
            parent = static_cast<int>(g_Entries.size()) - 1;
        } else if (component->Type().IsA(Camera::StaticType())) {
            g_Cameras.push_back(static_cast<Camera*>(component.get()));
        }
    }
    for (int i = 0; i < object.ChildCount(); ++i) {
        const SceneObject& child = *object.Child(i);
        if (child.Active()) Collect(child, panel, panelOrder, parent);
    }
}

// Queue first, then the panel, then the depth within it. panelOrder keeps the widgets of two
// equally deep panels from mixing; widgets without a panel count as depth 0 and place -1, and so
// lie behind panels of depth 0 in their queue. The last key is unique, so equal depths can't
// flicker between frames.
bool Before(const View::Entry& a, const View::Entry& b) {
    const auto key = [](const View::Entry& e) {
        return std::tuple(e.widget->queue, e.panel ? e.panel->depth : 0, e.panelOrder, e.widget->depth, e.order);
    };
    return key(a) < key(b);
}

void FollowTree() {
    // Entries hold plain pointers. Whatever adds, removes or switches a component or object must
    // raise the tree's version, or they would outlive what they point to.
    if (g_TreeVersion != SceneObject::TreeVersion()) {
        g_Entries.clear();
        g_Panels.clear();
        g_Cameras.clear();
        for (const Ref<SceneObject>& root : World::Roots())
            if (root->Active()) Collect(*root, nullptr, -1, -1);
        g_Order.clear();
        // Emptied so that Sort sees the sizes differ and copies the entries anew, even if the
        // order happens to be right.
        g_Sorted.clear();
        for (const View::Entry& entry : g_Entries)
            if (entry.widget) g_Order.push_back(entry.order);
        g_Listed = false;
        g_TreeVersion = SceneObject::TreeVersion();
    }
    // Cameras move and the window changes without a new tree version, so this runs on each call.
    Aim();
}

// Depths may change at any time, without anybody telling.
void Sort() {
    const auto before = [](int a, int b) {
        return Before(g_Entries[static_cast<std::size_t>(a)], g_Entries[static_cast<std::size_t>(b)]);
    };
    // The usual case costs one pass: nothing moved, and the copies are still good.
    const bool sorted = std::is_sorted(g_Order.begin(), g_Order.end(), before);
    if (sorted && g_Sorted.size() == g_Order.size()) return;
    if (!sorted) std::sort(g_Order.begin(), g_Order.end(), before);
    g_Sorted.clear();
    for (const int i : g_Order) g_Sorted.push_back(g_Entries[static_cast<std::size_t>(i)]);
    g_Listed = false;
}

// What of the window a panel's widgets may fill.
Rect ClipPixels(const Panel* panel, const Lens& lens) {
    const Rect part = lens.Drawing();
    if (!panel || !panel->clips) return part;
    const auto corners = panel->WorldCorners();
    const Matrix toDrawing = lens.ToDrawing();
    // Opposite corners suffice for an upright rectangle. Their order isn't relied on, as y is
    // turned over and a panel may be mirrored. A panel from 100 to 500 in a part that ends at 400
    // gives a width of 300; one quite outside gets 0.
    const Vec3 a = toDrawing.Point(corners[0]), b = toDrawing.Point(corners[2]);
    const float left = std::max(std::min(a.x, b.x), part.x), top = std::max(std::min(a.y, b.y), part.y);
    return {left, top, std::max(std::min(std::max(a.x, b.x), part.x + part.width) - left, 0.f),
            std::max(std::min(std::max(a.y, b.y), part.y + part.height) - top, 0.f)};
}

// Whatever decides, besides the widgets themselves, in which order they are drawn and how much of them.
std::uint64_t Stage() {
    std::uint64_t stage = Mix(g_LensVersion);
    if (const Ref<BlurEffect> blur = BlurEffect::Active()) stage = Mix(stage, blur->belowDepth, blur->strength);
    for (const Panel* each : g_Panels) {
        const Panel& panel = *each;
        stage = Mix(stage, panel.depth, panel.clips);
        // Size and placement matter only for a panel that cuts off. Others may move without a new
        // list, since their widgets notice it themselves.
        if (panel.clips)
            stage = Mix(stage, panel.clipSize.x, panel.clipSize.y, panel.clipOffset.x, panel.clipOffset.y,
                        panel.Host().PlacementVersion());
    }
    return stage;
}

// A quiet frame mostly waits for memory: what is compared of the next ones is fetched while this one is looked at.
void Fetch(const Widget& widget) {
    constexpr std::size_t kCompared = 192, kCacheLine = 64;
    for (std::size_t at = 0; at < kCompared; at += kCacheLine)
        __builtin_prefetch(reinterpret_cast<const char*>(&widget) + at);
}

// Widgets are flat: their third dimension needn't be reckoned with.
void Put(Vertex& vertex, Vec2 corner, const Matrix& toPixels) {
    vertex.x = toPixels.x.x * corner.x + toPixels.y.x * corner.y + toPixels.origin.x;
    vertex.y = toPixels.x.y * corner.x + toPixels.y.y * corner.y + toPixels.origin.y;
}

Vertex Tinted(Color c) {
    // Rounds to the nearest step: 0.5 gives 127.5 + 0.5 = 128. The clamp comes first, as a float
    // out of range may not be cast to a byte.
    const auto byte = [](float value) { return static_cast<std::uint8_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f); };
    return {0, 0, byte(c.r), byte(c.g), byte(c.b), byte(c.a), 0, 0};
}

}  // namespace

float View::UnitsPerPixel() {
    FitWindow();
    return 1 / g_Scale;
}
Vec2 View::Size() {
    FitWindow();
    return {static_cast<float>(g_Width) / g_Scale, static_cast<float>(g_Height) / g_Scale};
}
Vec2 View::GameSize() {
    // Caps what a wide or high window gives: 2400 by 900 units becomes 2000 by 900.
    constexpr float kWidest = 2000, kHighest = 1000;
    const Vec2 size = Size();
    return {std::min(size.x, kWidest), std::min(size.y, kHighest)};
}
Vec3 View::ToWorld(Vec2 pixel) { return WholeWindow().ToWorld(pixel); }
Vec2 View::ToPixel(Vec3 world) { return WholeWindow().ToPixel(world); }
std::optional<Vec3> View::ToWorld(Vec2 pixel, SceneLayer layer) {
    // Answers from the lens of the last Draw or Entries, without following the tree itself.
    // Outside the layer's part of the window there is no place.
    const Lens& lens = Of(layer).lens;
    return lens.part.Contains(pixel) ? std::optional(lens.ToWorld(pixel)) : std::nullopt;
}
Rect View::Sight(SceneLayer layer) {
    const Lens& lens = Of(layer).lens;
    const Vec3 low = lens.ToWorld({lens.part.x, lens.part.y});
    return {low.x, low.y, lens.part.width / lens.scale, lens.part.height / lens.scale};
}
// Reckoned from the camera as it stands now, and also for pixels outside its rectangle.
Vec3 Camera::ToWorld(Vec2 pixel) const { return Through(*this).ToWorld(pixel); }
Vec2 Camera::ToPixel(Vec3 world) const { return Through(*this).ToPixel(world); }

const std::vector<View::Entry>& View::Entries() {
    FollowTree();
    Sort();
    // The alphas are those of the last drawing; after a new gathering they are 1 until the next
    // one. The vector is reused, so callers shouldn't keep the reference over a change of the
    // tree.
    for (std::size_t i = 0; i < g_Order.size(); ++i)  // drawing changes only the originals
        g_Sorted[i].alpha = g_Entries[static_cast<std::size_t>(g_Order[i])].alpha;
    return g_Sorted;
}

// Makes the widget's shape anew. True means that runs and indices are as before, so that new
// vertices can be written over the old ones in the list; false asks for a new list. The shape is
// static, so a widget's own Fill must not lead back here.
bool View::Fill(const Entry& entry) {
    static auto shape = std::make_unique<Widget::Shape>();  // widgets exchange their memory this way
    Widget& widget = *entry.widget;
    shape->runs.clear();
    shape->vertices.clear();
    shape->corners.clear();
    shape->indices.clear();
    if (const Lens& lens = Of(entry.layer).lens; entry.alpha >= kUnseen && lens.part.width > 0) {
        QuadWriter writer(*shape, lens.ToDrawing() * widget.Host().WorldMatrix());
        writer.color = widget.color.WithAlpha(entry.alpha);
        World::Guard(widget, "Fill", [&] { widget.Fill(writer); });
    }
    // Nothing to draw: the old shape goes, and the list stays good only if there was none.
    if (shape->runs.empty()) return !std::exchange(widget.m_Shape, nullptr);
    if (!widget.m_Shape) return widget.m_Shape = std::exchange(shape, std::make_unique<Widget::Shape>()), false;
    widget.m_Shape.swap(shape);
    const std::vector<Widget::Run>& before = shape->runs;
    std::vector<Widget::Run>& now = widget.m_Shape->runs;
    bool same = before.size() == now.size() && shape->indices == widget.m_Shape->indices;
    for (std::size_t i = 0; same && i < now.size(); ++i) {
        // New runs begin with place -1. They take over the old place, which FillChanged needs to
        // find them in the list.
        now[i].place = before[i].place;
        same = now[i] == before[i];
    }
    shape->runs.clear();  // nothing else holds on to their textures
    return same;
}

// Puts the kept corners through the new matrix; colours, texture places and runs stay. It needs a
// shape whose corners and vertices match one to one.
void View::Move(const Entry& entry) {
    const Matrix toDrawing = Of(entry.layer).lens.ToDrawing() * entry.widget->Host().WorldMatrix();
    Widget::Shape& shape = *entry.widget->m_Shape;
    for (std::size_t i = 0; i < shape.corners.size(); ++i) Put(shape.vertices[i], shape.corners[i], toDrawing);
}

void View::FillChanged() {
    static std::vector<const SpriteData*> lacking;
    static std::vector<const Entry*> changed, unfinished;
    lacking.clear();
    changed.clear();
    unfinished.clear();
    // From here until the call with null, sprites found lacking during a Fill are gathered here.
    NoteLackingSprites(&lacking);
    const std::size_t count = g_Entries.size();
    for (std::size_t i = 0; i < count; ++i) {
        if (i + 4 < count && g_Entries[i + 4].widget) Fetch(*g_Entries[i + 4].widget);
        Entry& entry = g_Entries[i];
        // Parents come first in g_Entries, so theirs is already this frame's. A panel at 0.5 with
        // a widget at 0.8 gives 0.4, and a child at 0.5 gets 0.2. It is set before the loop skips
        // anything, as children need it.
        entry.alpha = (entry.parent < 0 ? 1 : g_Entries[static_cast<std::size_t>(entry.parent)].alpha) *
                      (entry.widget ? entry.widget->color.a : entry.panel->alpha);
        if (!entry.widget) continue;
        Widget& widget = *entry.widget;
        // Saves the comparison for what is unseen and has no shape. A widget that has just faded
        // out still has one and goes on, so that Fill can drop it.
        if (entry.alpha < kUnseen && !widget.m_Shape) continue;
        const Widget::Look look{Mix(widget.Fingerprint(), widget.width, widget.height,
                                    widget.color.WithAlpha(entry.alpha), widget.pivot.x, widget.pivot.y),
                                SceneObject::PlacementVersion(entry.slot), Of(entry.layer).version, widget.depth,
                                widget.queue};
        if (look == widget.m_Look) continue;
        // Another layer may be seen through another camera, and be cut off elsewhere.
        if (look.depth != widget.m_Look.depth || look.queue != widget.m_Look.queue || look.view != widget.m_Look.view)
            g_Listed = false;
        const Widget::Look before = std::exchange(widget.m_Look, look);
        // Only place, depth or queue differ: the content needn't be made again, just moved.
        if (before.own == look.own && before.view == look.view) {
            if (!widget.m_Shape) continue;
            Move(entry);
            changed.push_back(&entry);
            continue;
        }
        // If the list of lacking sprites grows during Fill, this widget waits for them and is
        // filled once more after they are painted.
        const std::size_t known = lacking.size();
        if (!Fill(entry)) g_Listed = false;
        (lacking.size() > known ? unfinished : changed).push_back(&entry);
    }
    NoteLackingSprites(nullptr);
    PaintSprites(lacking);
    for (const Entry* entry : unfinished) Fill(*entry);
    // Their second shapes are not among the changed ones written over below, so only a new list
    // brings them in.
    if (!unfinished.empty()) g_Listed = false;
    // Stops as soon as the list is void, since List copies the vertices of all shapes anyway.
    for (std::size_t i = 0; i < changed.size() && g_Listed; ++i) {
        const Widget::Shape* shape = changed[i]->widget->m_Shape.get();
        if (!shape) continue;
        const Vertex* vertices = shape->vertices.data();
        for (const Widget::Run& run : shape->runs) {
            g_Listed &= g_List.Change(run.place, vertices, run.vertices);
            vertices += run.vertices;
        }
    }
}

void View::List() {
    Sort();
    const Ref<BlurEffect> blur = BlurEffect::Active();
    bool sharp = blur != nullptr;
    g_List.Clear();
    const Panel* panel = nullptr;
    const Lens* lens = nullptr;
    Rect clip;
    const Rect window = WholeWindow().Drawing();
    for (const Entry& entry : g_Sorted) {
        // The blur goes in once, before the first widget whose panel reaches that depth, and so
        // takes in what was listed up to there. If none reaches it, nothing is blurred.
        if (sharp && (entry.panel ? entry.panel->depth : 0) >= blur->belowDepth) {
            g_List.Blur(blur->strength);
            sharp = false;
        }
        Widget::Shape* shape = entry.widget->m_Shape.get();
        if (!shape) continue;
        // The clip is reckoned again only when the panel or the lens changes; the null lens at the
        // start forces the first one.
        if (const Lens& own = Of(entry.layer).lens; entry.panel != panel || &own != lens) {
            panel = entry.panel;
            lens = &own;
            clip = ClipPixels(panel, own);
        }
        const Vertex* vertices = shape->vertices.data();
        const int* indices = shape->indices.data();
        for (Widget::Run& run : shape->runs) {
            // The place is kept in the run for later changes. Null stands for a clip as large as
            // the window.
            run.place = g_List.Triangles(run.texture, run.blend, clip == window ? nullptr : &clip, vertices,
                                         run.vertices, indices, run.indices);
            vertices += run.vertices;
            indices += run.indices;
        }
    }
    g_Listed = true;
}

void View::Draw() {
    FollowTree();
    // Needs the panels that FollowTree has just gathered, and comes before FillChanged, which
    // saves itself the writing when a new list is due anyway.
    if (const std::uint64_t stage = Stage(); std::exchange(g_Stage, stage) != stage) g_Listed = false;
    FillChanged();
    if (!g_Listed) List();
    Screen::Draw(g_List);
}
// Uses the list as it stands and doesn't look at the scene or its widgets.
void DrawLastFrameAgain() { Screen::Draw(g_List); }

// ---------------------------------------------------------------------------------------------------------------------

Vertex* QuadWriter::Grow(const Ptr<Texture>& texture, int vertices, int triangles, int** indices, int* base) {
    // Neighbouring quads with the same texture and blend share a run; a change of either begins
    // another.
    if (m_Shape.runs.empty() || m_Shape.runs.back().texture != texture || m_Shape.runs.back().blend != blend)
        m_Shape.runs.push_back({texture, blend, 0, 0, -1});
    Widget::Run& run = m_Shape.runs.back();
    *base = run.vertices;
    run.vertices += vertices;
    run.indices += triangles * 3;
    // Indices count from the start of the run, hence `base`. The pointers handed out hold only
    // until the next Grow, as resizing may move the memory.
    const std::size_t firstVertex = m_Shape.vertices.size(), firstIndex = m_Shape.indices.size();
    m_Shape.vertices.resize(firstVertex + static_cast<std::size_t>(vertices));
    m_Shape.indices.resize(firstIndex + static_cast<std::size_t>(triangles) * 3);
    *indices = m_Shape.indices.data() + firstIndex;
    return m_Shape.vertices.data() + firstVertex;
}

// Also notes the corner for View::Move, so it must be called once per vertex and in the order of
// the vertices.
Vertex QuadWriter::Corner(Vec2 place, float u, float v, Color tint) const {
    m_Shape.corners.push_back(place);
    Vertex vertex = Tinted(color * tint);
    Put(vertex, place, m_ToPixels);
    vertex.u = u;
    vertex.v = v;
    return vertex;
}

void QuadWriter::Shape(const Vec2* corners, const Vec2* at, int count, const Region& region, Color tint) {
    // Leaves before anything has grown, so corners and vertices stay equally many.
    if (!region || count < 3) return;
    int *indices, base;
    Vertex* vertices = Grow(region.texture, count, count - 2, &indices, &base);
    m_Shape.corners.insert(m_Shape.corners.end(), corners, corners + count);
    Vertex vertex = Tinted(color * tint);
    for (int i = 0; i < count; ++i) {
        Put(vertex, corners[i], m_ToPixels);
        vertex.u = region.u0 + (region.u1 - region.u0) * at[i].x;
        vertex.v = region.v0 + (region.v1 - region.v0) * at[i].y;
        vertices[i] = vertex;
    }
    // A fan around the first corner, so the outline should be convex: four corners give 0, 1, 2
    // and 0, 2, 3.
    for (int i = 2; i < count; ++i) {
        *indices++ = base;
        *indices++ = base + i - 1;
        *indices++ = base + i;
    }
}

// In the order of Quad's corners, from the lower left by way of the top. Here y is 1 at the
// bottom, as v0 belongs to the upper edge.
static constexpr Vec2 kWhole[] = {{0, 1}, {0, 0}, {1, 0}, {1, 1}};

void QuadWriter::Quad(const Rect& r, const Region& region, Color tint) {
    const Vec2 corners[] = {{r.x, r.y}, {r.x, r.y + r.height}, {r.x + r.width, r.y + r.height}, {r.x + r.width, r.y}};
    Shape(corners, kWhole, 4, region, tint);
}

void QuadWriter::Gradient(const Rect& r, Color bottom, Color top) {
    const Region& white = WhiteRegion();
    int *indices, base;
    Vertex* v = Grow(white.texture, 4, 2, &indices, &base);
    // All four corners take the same point of the white region, so only the colours run from
    // bottom to top.
    v[0] = Corner({r.x, r.y}, white.u0, white.v0, bottom);
    v[1] = Corner({r.x, r.y + r.height}, white.u0, white.v0, top);
    v[2] = Corner({r.x + r.width, r.y + r.height}, white.u0, white.v0, top);
    v[3] = Corner({r.x + r.width, r.y}, white.u0, white.v0, bottom);
    for (const int i : {0, 1, 2, 0, 2, 3}) *indices++ = base + i;
}

}  // namespace zel
