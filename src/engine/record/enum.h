// Enumerations whose names are known at run time. The list is written once:
//
//   ENUM(FADE_TYPE, IN, OUT)                      in a namespace
//   NESTED_ENUM(Kind, NONE = -1, GUN, ARMOR = 4)  in a class
//
// Numbers that name things have no members. Whoever hands one on says so, as often as needed:
//
//   NUMBER_ID(AGENT_ID);
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#define ENUM(Name, ...) ZEL_ENUM(inline, Name, __VA_ARGS__)
#define NUMBER_ID(Name)    \
    enum class Name : int; \
    bool IsBareNumber(Name)
#define NESTED_ENUM(Name, ...) ZEL_ENUM(friend, Name, __VA_ARGS__)
#define ZEL_ENUM(linkage, Name, ...)                              \
    enum class Name : int { __VA_ARGS__ };                        \
    linkage const ::zel::EnumNames& NamesOf(Name) {               \
        static const ::zel::EnumNames names(#Name, #__VA_ARGS__); \
        return names;                                             \
    }

namespace zel {

class EnumNames {
  public:
    struct Entry {
        int value;
        std::string_view name;
    };

    // `members` is the text of the enumeration's list and must outlive this.
    EnumNames(std::string_view type, std::string_view members);

    std::string_view Type() const { return m_Type; }
    std::span<const Entry> Entries() const { return m_Entries; }  // in the order written
    std::string_view Name(int value) const;                       // the first of that value; empty when there is none
    std::optional<int> Value(std::string_view name, bool ignoreCase = false) const;
    int Count() const { return static_cast<int>(m_ByValue.size()); }  // distinct values

  private:
    std::string_view m_Type;
    std::vector<Entry> m_Entries;
    std::unordered_map<std::string_view, int> m_ByName;
    std::unordered_map<int, std::string_view> m_ByValue;
};

// Texts such as tables may name the members of these.
bool ShareNames(std::initializer_list<const EnumNames*> enumerations);
const EnumNames* SharedNames(std::string_view enumeration);  // null for all others

template <class E>
concept NamedEnum = requires(E e) {
    NamesOf(e);
};

// A value without a member gives its digits.
template <NamedEnum E>
std::string EnumText(E value) {
    const std::string_view name = NamesOf(value).Name(static_cast<int>(value));
    return name.empty() ? std::to_string(static_cast<int>(value)) : std::string(name);
}

template <NamedEnum E>
std::optional<E> EnumFrom(std::string_view name, bool ignoreCase = false) {
    const std::optional<int> value = NamesOf(E{}).Value(name, ignoreCase);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}

template <NamedEnum E>
int EnumCount() {
    return NamesOf(E{}).Count();
}

}  // namespace zel
