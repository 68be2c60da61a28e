/*
 * Keeps the scene tree, in which each object owns its children and components, while roots and
 * templates lie in lists of the world. Whether an object is active is cached: RefreshActive works
 * it out from the parent, settles the whole subtree and only then tells the components. World
 * matrices are cached too: Moved marks them unknown down the tree, and WorldMatrix computes them
 * again when asked. Changes to the tree raise s_TreeVersion, changes of placement a number for the
 * object's slot. DestroyNow switches an object off, runs its hooks, detaches it and hands it to
 * the world's buried list.
 */
#include "engine/object/scene_object.h"

#include "engine/base/log.h"
#include "engine/object/world_state.h"

namespace zel {

const TypeInfo& SceneObject::StaticType() {
    static const TypeInfo type{"SceneObject"};
    return type;
}

Ref<SceneObject> SceneObject::New(std::string_view name, Ref<SceneObject> parent) {
    // A null reference that still has an id pointed at something once. Without this check, a child
    // of a parent that is gone would become a root.
    if (!parent && parent.InstanceId()) return {};
    std::unique_ptr<SceneObject> object(new SceneObject(name));
    SceneObject* made = object.get();
    if (parent) {
        made->m_Parent = parent.Get();
        made->m_Layer = parent->m_Layer;
        parent->m_Children.push_back(std::move(object));
    } else {
        made->m_Scene = world::Get().activeScene;
        world::Get().roots.push_back(std::move(object));
    }
    // m_Active begins as false, so this is what switches the new object on, provided that its
    // parent is active or its scene isn't 0.
    made->RefreshActive();
    return made;
}

SceneObject::SceneObject(std::string_view name) : m_Name(name) {
    // Makes room for this slot before anybody asks, as Moved and PlacementVersion index the list
    // without a check.
    if (s_Placements.size() <= Slot()) s_Placements.resize(Slot() + 1);
}
SceneObject::~SceneObject() = default;

void SceneObject::SetLayer(SceneLayer layer, bool withChildren) {
    if (std::exchange(m_Layer, layer) != layer) ++s_TreeVersion;
    if (withChildren)
        for (const auto& child : m_Children) child->SetLayer(layer, true);
}

// The object's own wish is kept even below an inactive parent, and takes effect once that parent
// becomes active.
void SceneObject::SetActive(bool active) {
    m_ActiveSelf = active;
    RefreshActive();
}

void SceneObject::SetActiveBelow(bool active, std::vector<Ref<Component>>& changed) {
    if (m_Active == active) return;
    m_Active = active;
    ++s_TreeVersion;
    for (const auto& component : m_Components) changed.emplace_back(component.get());
    // A child that is switched off itself is inactive before and after, and so is everything below
    // it.
    for (const auto& child : m_Children)
        if (child->m_ActiveSelf) child->SetActiveBelow(active, changed);
}

// The whole subtree changes first, so that hooks find each other in place.
void SceneObject::RefreshActive() {
    // One look at the parent is enough, since its m_Active already takes in all those above it. A
    // root in scene 0 is never active.
    const bool active = m_ActiveSelf && (m_Parent ? m_Parent->m_Active : m_Scene != 0);
    if (active == m_Active) return;
    std::vector<Ref<Component>> changed;
    SetActiveBelow(active, changed);
    for (const Ref<Component>& component : changed) {
        if (!component) continue;
        // Asks anew instead of using `active`, because the hook of an earlier component may have
        // switched the object again. For the same reason the list holds references, which become
        // null when a component goes.
        if (!component->Host().Active()) component->StopRoutines();
        component->Refresh();
    }
}

Ref<SceneObject> SceneObject::Child(int i) const {
    return i >= 0 && i < ChildCount() ? m_Children[static_cast<std::size_t>(i)].get() : nullptr;
}

std::vector<Ref<SceneObject>> SceneObject::Children() const {
    std::vector<Ref<SceneObject>> children;
    children.reserve(m_Children.size());
    for (const auto& child : m_Children) children.emplace_back(child.get());
    return children;
}

bool SceneObject::IsBelow(const SceneObject& other) const {
    for (const SceneObject* at = this; at; at = at->m_Parent)
        if (at == &other) return true;
    return false;
}

std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    // m_Scene tells the two lists of parentless objects apart, so it must not change between 0 and
    // another value while the object stands in one of them.
    return m_Parent ? m_Parent->m_Children : m_Scene ? world::Get().roots : world::Get().templates;
}

// Null for what is no longer, or not yet, in its place.
std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = Siblings();
    const auto it =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& each) { return each.get() == this; });
    if (it == siblings.end()) return nullptr;
    ++s_TreeVersion;
    // Ownership is taken out first, so that erase destroys an empty pointer and not this object.
    std::unique_ptr<SceneObject> self = std::move(*it);
    siblings.erase(it);
    m_Parent = nullptr;
    return self;
}

void SceneObject::SetParent(Ref<SceneObject> parent, bool keepWorldPlacement) {
    if (parent == m_Parent) return;
    if (parent && parent->IsBelow(*this)) return LogError("'{}' can't stand below itself", m_Name);
    // A copy, taken while the old parent is still in place: Detach clears m_Parent, and m_World is
    // written again later.
    const Matrix world = WorldMatrix();
    const int scene = m_Scene;
    std::unique_ptr<SceneObject> self = Detach();
    if (!self) return;
    m_Parent = parent.Get();
    if (parent) {
        parent->m_Children.push_back(std::move(self));
    } else {
        // A child made below a parent has scene 0 and joins the active scene when it becomes a
        // root. One that was a root before goes back to its former scene.
        m_Scene = scene ? scene : world::Get().activeScene;
        world::Get().roots.push_back(std::move(self));
    }
    if (keepWorldPlacement) {
        const Matrix local = (m_Parent ? m_Parent->WorldMatrix().Inverse() : Matrix()) * world;
        m_Position = local.origin;
        // Lengths lose the sign, so a mirrored matrix is told by its negative determinant in x and
        // y. With x axis (-2, 0) and y axis (0, 3), -6 < 0 gives side -1, hence scale (-2, 3) and
        // rotation 0; without it, the result would be a half turn with scale (2, 3). Only the
        // rotation about z is recovered.
        const float side = local.x.x * local.y.y < local.x.y * local.y.x ? -1.f : 1.f;  // -1: mirrored
        m_Scale = {local.x.Length() * side, local.y.Length(), local.z.Length()};
        m_Rotation = {0, 0, std::atan2(local.x.y * side, local.x.x * side) * 57.2957795f};
    }
    // Needed even when position, rotation and scale stay as they were, for the world matrix
    // depends on the new parent. The hooks in RefreshActive come last and find the new placement.
    Moved();
    RefreshActive();
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    const auto it =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& each) { return each.get() == this; });
    // Gives the size of the list when the object isn't in it, which SetSiblingIndex takes as a
    // sign to do nothing.
    return static_cast<int>(it - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    const int from = SiblingIndex(), count = static_cast<int>(siblings.size());
    if (from == count) return;
    ++s_TreeVersion;
    // The clamp turns the huge index from SetAsLastSibling into the last place.
    const int to = std::clamp(index, 0, count - 1);
    const auto at = siblings.begin();
    // Those between the two places move up by one and keep their order: in a, b, c, d, moving 0 to
    // 2 rotates the first three to b, c, a, d.
    if (from < to)
        std::rotate(at + from, at + from + 1, at + to + 1);
    else
        std::rotate(at + to, at + from, at + from + 1);
}

// An empty path gives the object itself. Among children of the same name the first counts, and
// there is no going back to a second one when the rest of the path fails.
Ref<SceneObject> SceneObject::FindChild(std::string_view path) const {
    const SceneObject* at = this;
    while (at && !path.empty()) {
        const std::size_t slash = std::min(path.find('/'), path.size());
        const std::string_view name = path.substr(0, slash);
        // Drops the name and its slash, or just the name at the end: "Body/Label" leaves "Label",
        // then nothing, which ends the loop.
        path.remove_prefix(std::min(slash + 1, path.size()));
        const auto it = std::find_if(at->m_Children.begin(), at->m_Children.end(),
                                     [name](const auto& child) { return child->m_Name == name; });
        at = it == at->m_Children.end() ? nullptr : it->get();
    }
    return const_cast<SceneObject*>(at);
}

Ref<SceneObject> SceneObject::FindBelow(std::string_view path) const {
    if (const Ref<SceneObject> found = FindChild(path)) return found;
    // Each child's subtree is searched to its bottom before the next child's, so a deep match
    // below the first child comes before a shallower one below the second.
    for (const auto& child : m_Children)
        if (const Ref<SceneObject> found = child->FindBelow(path)) return found;
    return {};
}

// ---------------------------------------------------------------------------------------------------------------------

void SceneObject::Moved() const {
    // Below an unknown placement all others are unknown too.
    if (!m_WorldKnown) return;
    m_WorldKnown = false;
    // Counts once for all moves until WorldMatrix is asked for again, because the check above
    // returns early in between.
    ++s_Placements[Slot()];
    for (const auto& child : m_Children) child->Moved();
}

void SceneObject::SetPosition(Vec3 position) {
    if (position == m_Position) return;
    m_Position = position;
    Moved();
}

void SceneObject::SetRotation(Vec3 degrees) {
    if (degrees == m_Rotation) return;
    m_Rotation = degrees;
    Moved();
}

void SceneObject::SetScale(Vec3 scale) {
    if (scale == m_Scale) return;
    m_Scale = scale;
    Moved();
}

void SceneObject::SetWorldPosition(Vec3 position) { SetPosition(m_Parent ? m_Parent->ToLocal(position) : position); }

const Matrix& SceneObject::WorldMatrix() const {
    if (!m_WorldKnown) {
        const Matrix local = Matrix::Placement(m_Position, m_Rotation, m_Scale);
        // The parent's matrix becomes known before this one does. Moved relies on that order when
        // it stops at an unknown placement.
        m_World = m_Parent ? m_Parent->WorldMatrix() * local : local;
        m_WorldKnown = true;
    }
    return m_World;
}

// ---------------------------------------------------------------------------------------------------------------------

Component* SceneObject::AddComponent(const TypeInfo& type) {
    if (!type.create) throw Error(fmt::format("{} can't be added to '{}'", type.name, m_Name));
    Component* component = static_cast<Component*>(type.create());
    // The object owns the component and is its host before Refresh is called, as Component::Get
    // goes through m_Host.
    m_Components.emplace_back(component);
    component->m_Host = this;
    ++s_TreeVersion;
    component->Refresh();
    return component;
}

Component* SceneObject::FindComponent(const TypeInfo& type) const {
    for (const auto& component : m_Components)
        if (component->Type().IsA(type)) return component.get();
    return nullptr;
}

Component* SceneObject::FindComponentBelow(const TypeInfo& type, bool inactiveToo) const {
    if (Component* found = FindComponent(type)) return found;
    // Looks at each child's own switch, not at Active, so a search that starts in an inactive
    // subtree still finds what is switched on there. The starting object is searched in any case.
    for (const auto& child : m_Children)
        if (inactiveToo || child->m_ActiveSelf)
            if (Component* found = child->FindComponentBelow(type, inactiveToo)) return found;
    return nullptr;
}

void SceneObject::ForEachBelow(bool inactiveToo, const std::function<void(Component*)>& call) const {
    for (const auto& component : m_Components) call(component.get());
    for (const auto& child : m_Children)
        if (inactiveToo || child->m_ActiveSelf) child->ForEachBelow(inactiveToo, call);
}

bool SceneObject::Send(std::string_view operation, const std::vector<Argument>& arguments) {
    // Works on a list of references, since an operation may add or remove components here. Those
    // added meanwhile aren't called.
    std::vector<Ref<Component>> components;
    for (const auto& component : m_Components) components.emplace_back(component.get());
    bool heard = false;
    for (const Ref<Component>& component : components) {
        if (!component) continue;
        const Member* member = component->Type().Find(operation);
        if (!member || !member->invoke) continue;
        heard = true;
        World::Guard(*component, member->name, [&] { member->invoke(*member, component.Get(), arguments); });
    }
    return heard;
}

void SceneObject::Keep() {
    if (m_Parent) return LogWarning("'{}' is no root, it can't be kept by itself", m_Name);
    m_Scene = world::kKeptScene;
}

void SceneObject::Destroy() { world::Get().doomed.emplace_back(this); }

void SceneObject::DestroyNow() {
    // Switching off comes first, so that components are refreshed as inactive while the tree is
    // still whole, before any OnDestroy.
    m_ActiveSelf = false;
    RefreshActive();
    std::vector<Ref<Component>> components;
    ForEachBelow(true, [&](Component* component) { components.emplace_back(component); });
    for (const Ref<Component>& component : components) {
        if (!component) continue;
        // Components that were never created get no OnDestroy. The reference is checked again
        // afterwards, as the hook may have removed its own component.
        if (component->m_Created) World::Guard(*component, "OnDestroy", [&] { component->OnDestroy(); });
        if (component) component->StopRoutines();
    }
    std::unique_ptr<SceneObject> self = Detach();
    if (!self) return;  // an OnDestroy has done it already
    // Whatever switches it on from now on: it stays off.
    m_Scene = 0;
    // An OnDestroy may have switched the object on again. Without a parent and with scene 0, this
    // comes out as inactive whatever m_ActiveSelf says.
    RefreshActive();
    // Takes itself as an argument, because a lambda has no name by which to call itself.
    const auto vanish = [](SceneObject& object, const auto& again) -> void {
        object.Vanish();
        for (const auto& component : object.m_Components) component->Vanish();
        for (const auto& child : object.m_Children) again(*child, again);
    };
    vanish(*this, vanish);
    // Handed over instead of freed here: a method of this object or of its components may be what
    // called DestroyNow, and it still has to return.
    world::Get().buried.push_back(std::move(self));
}

}  // namespace zel
