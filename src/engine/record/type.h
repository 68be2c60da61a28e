// What a class tells about itself: its members and operations, by name, written once in its .cpp.
//
//   struct EntityAppErrorInfo {                class CmnUIYesNoDialog : public CmnUIBaseDialog {
//       RECORD(EntityAppErrorInfo)                 COMPONENT(CmnUIYesNoDialog, CmnUIBaseDialog)
//       int code = 0;                              Ref<Label> Label_Title;
//       std::string message;                       void OnClickYes();
//   };                                         };
//
//   FIELDS(EntityAppErrorInfo, code, message)
//   FIELDS(CmnUIYesNoDialog, Label_Title, OnClickYes)
//
// JSON, deep copies, comparison and templates read that list. A member may be followed by how it differs from a plain
// public one: FIELDS(Shop, name, (m_Cache, Hidden), (m_Gold, Named("GoldData"), Property))
#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

#include "engine/base/ref.h"

namespace zel {

class JsonWriter;
class JsonReader;
struct CopyContext;
struct TypeInfo;

template <class T>
struct Codec;  // codec.h

enum class ValueKind : std::uint8_t { Plain, Text, Record, Reference, References };

// What can be done with a member's value without knowing its type.
struct ValueOps {
    ValueKind kind;
    void (*write)(JsonWriter&, const void* value);
    bool (*read)(JsonReader&, void* value);  // false: a mismatch, told to the reader
    void (*copy)(CopyContext&, void* to, const void* from);
    const TypeInfo& (*type)();  // of the record or of the referenced class
};

// An argument that a template gives to an operation, or a widget to its handler.
using Argument = std::variant<std::monostate, bool, int, float, std::string, RefBase>;

// The operations on values of type T; defined in codec.h.
template <class T>
const ValueOps& OpsOf();

struct Member {
    const char* name;
    const ValueOps* ops = nullptr;  // null for operations
    std::uint32_t offset = 0;

    bool property = false;  // stands before the plain fields in JSON
    bool hidden = false;    // copied, but no part of any JSON
    bool unsaved = false;   // starts from its default in copies and in saved records
    bool optional = false;  // a template may leave it open
    int count = 0;          // how many elements a list of references has when a template leaves it open

    // Operations: how to call them with a list of arguments.
    void (*invoke)(const Member&, Object* self, const std::vector<Argument>& arguments) = nullptr;
    std::array<std::byte, 16> operation{};

    template <class T>
    void* In(T* object) const {
        return reinterpret_cast<std::byte*>(object) + offset;
    }
    const void* In(const void* object) const { return static_cast<const std::byte*>(object) + offset; }
};

// Notes that may follow a member's name in a field list.
struct PropertyNote {
    void operator()(Member& m) const { m.property = true; }
};
struct HiddenNote {
    void operator()(Member& m) const { m.hidden = true; }
};
struct UnsavedNote {
    void operator()(Member& m) const { m.unsaved = true; }
};
struct OptionalNote {
    void operator()(Member& m) const { m.optional = true; }
};
inline constexpr PropertyNote Property;
inline constexpr HiddenNote Hidden;
inline constexpr UnsavedNote Unsaved;
inline constexpr OptionalNote Optional;
struct Count {
    int count;
    void operator()(Member& m) const { m.count = count; }
};
struct Named {
    const char* name;
    void operator()(Member& m) const { m.name = name; }
};

// Which of a component's hooks its class overrides.
struct ComponentHooks {
    bool frame, lateFrame;
};

struct TypeInfo {
    const char* name;
    const TypeInfo* base = nullptr;
    std::size_t baseOffset = 0;
    std::vector<Member> members;  // without the base's
    ComponentHooks hooks{};
    Object* (*create)() = nullptr;  // null for records and abstract classes

    // A member as JSON sees it: the offset counts from the whole record, the key is written with quotes and colon.
    struct Key {
        std::string_view name;
        std::string quoted;
        const ValueOps* ops;
        std::uint32_t offset;
        bool property, unsaved;
    };
    std::vector<Key> keys;                               // in the order of writing
    std::unordered_map<std::string_view, int> keyIndex;  // first one of each name

    bool IsA(const TypeInfo& other) const {
        for (const TypeInfo* type = this; type; type = type->base)
            if (type == &other) return true;
        return false;
    }
    // The member or operation of that name, of this class or the nearest base.
    const Member* Find(std::string_view name) const;

    // Every class with a field list, by its name without the enclosing ones.
    static const TypeInfo* ByName(std::string_view name);
};

struct TypeEntry {
    explicit TypeEntry(const char* name, const TypeInfo& (*type)());
};

#define RECORD(T, ...)                          \
    static const ::zel::TypeInfo& StaticType(); \
    __VA_OPT__(using Super = __VA_ARGS__;)

// Large records are copied and ended by code that stands once, in their .cpp (MADE_HERE). Whoever includes their header
// then needs no more than the names of what their lists hold.
#define MADE_APART(T)           \
    T(const T&);                \
    T(T&&) noexcept;            \
    T& operator=(const T&);     \
    T& operator=(T&&) noexcept; \
    ~T();
#define MADE_HERE(T)                         \
    T::T(const T&) = default;                \
    T::T(T&&) noexcept = default;            \
    T& T::operator=(const T&) = default;     \
    T& T::operator=(T&&) noexcept = default; \
    T::~T() = default;

}  // namespace zel
