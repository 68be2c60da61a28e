// A named place in the scene tree: it has a placement, children and components.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"
#include "engine/object/component.h"
#include "engine/record/enum.h"

namespace zel {

// Canvas is seen only while a camera shows it.
ENUM(SceneLayer, Default, UI, BattleIcon, TransparentFX, TransparentFXFront, TransparentFXLast, Canvas)

class SceneObject final : public Object {
  public:
    static const TypeInfo& StaticType();

    // An empty, active object; without a parent it is a root of the current scene. Null when the parent is gone.
    static Ref<SceneObject> New(std::string_view name = {}, Ref<SceneObject> parent = {});
    ~SceneObject() override;

    const std::string& Name() const { return m_Name; }
    void SetName(std::string_view name) { m_Name = name; }
    const std::string& Tag() const { return m_Tag; }
    SceneLayer Layer() const { return m_Layer; }
    void SetLayer(SceneLayer layer, bool withChildren = false);

    bool ActiveSelf() const { return m_ActiveSelf; }
    bool Active() const { return m_Active; }  // with all its parents
    void SetActive(bool active);

    // The tree. The order of children counts.
    Ref<SceneObject> Parent() const { return m_Parent; }
    int ChildCount() const { return static_cast<int>(m_Children.size()); }
    Ref<SceneObject> Child(int i) const;  // null outside the range
    std::vector<Ref<SceneObject>> Children() const;
    void SetParent(Ref<SceneObject> parent, bool keepWorldPlacement = false);
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    void SetAsFirstSibling() { SetSiblingIndex(0); }
    void SetAsLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsBelow(const SceneObject& other) const;  // or the same
    // "Body/Label_Title" by names of children, or null.
    Ref<SceneObject> FindChild(std::string_view path) const;
    // The nearest of that name or path anywhere below, inactive ones too, or null.
    Ref<SceneObject> FindBelow(std::string_view path) const;

    // The placement, in the parent's units. Rotations are in degrees.
    Vec3 Position() const { return m_Position; }
    Vec3 Rotation() const { return m_Rotation; }
    Vec3 Scale() const { return m_Scale; }
    void SetPosition(Vec3 position);
    void SetRotation(Vec3 degrees);
    void SetScale(Vec3 scale);
    void SetScale(float scale) { SetScale(Vec3{scale, scale, scale}); }
    Vec3 WorldPosition() const { return WorldMatrix().origin; }
    void SetWorldPosition(Vec3 position);
    const Matrix& WorldMatrix() const;  // from this object's units to the world's
    Vec3 ToWorld(Vec3 local) const { return WorldMatrix().Point(local); }
    Vec3 ToLocal(Vec3 world) const { return WorldMatrix().Inverse().Point(world); }
    // Another number whenever WorldMatrix has changed.
    std::uint32_t PlacementVersion() const { return WorldMatrix(), s_Placements[Slot()]; }
    // The same without a look at the object, for whoever follows many of them. After a change it tells of the next one
    // only once WorldMatrix was asked for.
    static std::uint32_t PlacementVersion(std::uint32_t slot) { return s_Placements[slot]; }
    using Object::Slot;

    // Components. T may be a base class.
    template <class T>
    Ref<T> Add() {
        return static_cast<T*>(AddComponent(T::StaticType()));
    }
    Ref<Component> Add(const TypeInfo& type) { return AddComponent(type); }
    template <class T>
    Ref<T> Get() const {
        return static_cast<T*>(FindComponent(T::StaticType()));
    }
    template <class T>
    Ref<T> GetOrAdd() {
        const Ref<T> found = Get<T>();
        return found ? found : Add<T>();
    }
    // This object first, then depth first below it.
    template <class T>
    Ref<T> GetBelow(bool inactiveToo = false) const {
        return static_cast<T*>(FindComponentBelow(T::StaticType(), inactiveToo));
    }
    template <class T>
    std::vector<Ref<T>> GetAllBelow(bool inactiveToo = false) const {
        std::vector<Ref<T>> found;
        ForEachBelow(inactiveToo, [&](Component* component) {
            if (component->Type().IsA(T::StaticType())) found.emplace_back(static_cast<T*>(component));
        });
        return found;
    }
    // This object first, then its parents.
    template <class T>
    Ref<T> GetAbove() const {
        for (const SceneObject* at = this; at; at = at->m_Parent)
            if (Component* found = at->FindComponent(T::StaticType())) return static_cast<T*>(found);
        return {};
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return m_Components; }

    // Calls the operation of that name, with its arguments, on every component here that has one; false when none has.
    bool Send(std::string_view operation, const std::vector<Argument>& arguments = {});

    // Another number whenever objects or components have come, gone, or changed places or activity.
    static std::uint32_t TreeVersion() { return s_TreeVersion; }

    // Roots only: this object and all below it stay when scenes change.
    void Keep();

    // At the end of the frame; until then it is still there.
    void Destroy();
    // Now: its references are null when this returns.
    void DestroyNow();

  private:
    friend struct WorldAccess;
    friend class Component;
    friend struct TemplateBuilder;

    explicit SceneObject(std::string_view name);
    Component* AddComponent(const TypeInfo& type);
    Component* FindComponent(const TypeInfo& type) const;
    Component* FindComponentBelow(const TypeInfo& type, bool inactiveToo) const;
    void ForEachBelow(bool inactiveToo, const std::function<void(Component*)>& call) const;
    void SetActiveBelow(bool active, std::vector<Ref<Component>>& changed);
    void RefreshActive();
    void Moved() const;
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;
    std::unique_ptr<SceneObject> Detach();

    std::string m_Name, m_Tag;
    SceneLayer m_Layer = SceneLayer::Default;
    bool m_ActiveSelf = true, m_Active = false;
    SceneObject* m_Parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> m_Children;
    std::vector<std::unique_ptr<Component>> m_Components;
    Vec3 m_Position, m_Rotation, m_Scale{1, 1, 1};
    mutable Matrix m_World;
    mutable bool m_WorldKnown = false;
    int m_Scene = 0;  // of roots; 0 for templates, which never become active
    static inline std::uint32_t s_TreeVersion = 0;
    static inline std::vector<std::uint32_t> s_Placements;  // versions, by slots
};

template <class T>
Ref<T> Component::Get() const {
    return m_Host->Get<T>();
}

}  // namespace zel
