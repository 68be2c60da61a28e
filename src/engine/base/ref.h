// References that read as null once their target is gone. Main thread only.
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>

#include "engine/base/checked.h"

namespace zel {

class Object;

namespace detail {
struct Slot {
    Object* object;
    std::uint32_t id;
};
extern Slot* g_Slots;  // slot 0 is the empty reference
}  // namespace detail

// The base of everything that lives in a scene and can disappear from it.
class Object {
  public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    virtual ~Object();

    // They are looked at one after the other in every frame, so they lie close together.
    static void* operator new(std::size_t bytes);
    static void operator delete(void* memory, std::size_t bytes);

  protected:
    // Its place in tables of all objects that live. Another one may have it later.
    std::uint32_t Slot() const { return m_Slot; }
    // From here on every reference reads as null, although the memory may stay until the end of the frame.
    void Vanish();

  private:
    friend class RefBase;
    std::uint32_t m_Slot, m_Id;
};

// The part of a reference that does not depend on its type.
class RefBase {
  public:
    Object* GetObject() const {
        const detail::Slot& slot = detail::g_Slots[m_Slot];
        return slot.id == m_Id ? slot.object : nullptr;
    }
    void SetObject(const Object* object) {
        m_Slot = object ? object->m_Slot : 0;
        m_Id = object ? object->m_Id : 0;
    }
    std::int32_t InstanceId() const { return static_cast<std::int32_t>(m_Id); }

  private:
    std::uint32_t m_Slot = 0, m_Id = 0;
};

template <class T>
class Ref : public RefBase {
  public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) { SetObject(object); }
    template <std::derived_from<T> U>
    requires(!std::same_as<U, T>) Ref(const Ref<U>& other) : RefBase(other) {}

    T* Get() const { return static_cast<T*>(GetObject()); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* object = Get();
        if (!object) ThrowMissing("reference");
        return *object;
    }
    explicit operator bool() const { return GetObject() != nullptr; }

    // Two references are equal when they lead to the same place: all dead ones equal null.
    friend bool operator==(const Ref& a, const Ref& b) { return a.GetObject() == b.GetObject(); }
    friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }
    friend bool operator==(const Ref& a, const T* b) { return a.GetObject() == b; }
};

}  // namespace zel

template <class T>
struct std::hash<zel::Ref<T>> {
    std::size_t operator()(const zel::Ref<T>& ref) const { return static_cast<std::size_t>(ref.InstanceId()); }
};
