// The FIELDS list that type.h explains. For .cpp files.
#pragma once

#include "engine/record/codec.h"
#include "engine/record/foreach.h"
#include "engine/record/type.h"

namespace zel {

// Defines T::StaticType, which builds its TypeInfo at the first call, and a static TypeEntry that
// is given the name and the function's address. Self is the alias that the ZEL_MEMBER macros rely
// on, and __COUNTER__ keeps the entries' names apart within one .cpp file.
#define FIELDS(T, ...)                                                                                          \
    const ::zel::TypeInfo& T::StaticType() {                                                                    \
        using Self = T;                                                                                         \
        static const ::zel::TypeInfo type = ::zel::Describe<Self>(#T, {ZEL_FOR_EACH(ZEL_MEMBER, __VA_ARGS__)}); \
        return type;                                                                                            \
    }                                                                                                           \
    [[maybe_unused]] static const ::zel::TypeEntry ZEL_JOIN(g_TypeEntry, __COUNTER__)(#T, &T::StaticType);

// A bare name takes the form with 0, one in parentheses with notes behind it the form with 1.
#define ZEL_MEMBER(entry) ZEL_JOIN(ZEL_MEMBER_, ZEL_IS_PAREN(entry))(entry)
#define ZEL_MEMBER_0(name) ::zel::DescribeMember<Self>(#name, &Self::name)
// The entry brings its own parentheses, so setting it behind the macro's name makes the call: (a,
// b) becomes ZEL_MEMBER_WITH (a, b).
#define ZEL_MEMBER_1(entry) ZEL_MEMBER_WITH entry
#define ZEL_MEMBER_WITH(name, ...) ::zel::DescribeMember<Self>(#name, &Self::name, __VA_ARGS__)

// ---------------------------------------------------------------------------------------------------------------------

template <class A>
A FromArgument(const Argument& argument) {
    if constexpr (std::is_base_of_v<RefBase, A>) {
        const RefBase* ref = std::get_if<RefBase>(&argument);
        Object* object = ref ? ref->GetObject() : nullptr;
        using Target = std::remove_pointer_t<decltype(std::declval<A>().Get())>;
        // An object of another class becomes null here, not an error.
        return A(dynamic_cast<Target*>(object));
    } else if constexpr (std::is_same_v<A, std::string>) {
        const std::string* text = std::get_if<std::string>(&argument);
        return text ? *text : A();
    } else {
        // Numbers are cast to the parameter's type, so a fraction is cut off for an int. Other
        // kinds of argument give a zero value.
        return std::visit(
            [](const auto& value) -> A {
                if constexpr (std::is_arithmetic_v<std::decay_t<decltype(value)>>)
                    return static_cast<A>(value);
                else
                    return A();
            },
            argument);
    }
}

// Missing arguments are zero, empty or null.
template <class Self, class R, class... A>
void InvokeOperation(const Member& member, Object* self, const std::vector<Argument>& arguments) {
    R (Self::*operation)(A...);
    // Takes back the bytes that DescribeMember stored. The types must be the same as there, which
    // holds because DescribeMember sets invoke with them.
    std::memcpy(&operation, member.operation.data(), sizeof operation);
    static const Argument kNone;
    const auto at = [&](std::size_t i) -> const Argument& { return i < arguments.size() ? arguments[i] : kNone; };
    // Pairs the argument at each position with the parameter there. Decaying turns a const
    // reference into a value, which lives until the call is over. What the operation returns is
    // dropped.
    [&]<std::size_t... I>(std::index_sequence<I...>) {
        (static_cast<Self*>(self)->*operation)(FromArgument<std::decay_t<A>>(at(I))...);
    }
    (std::index_sequence_for<A...>());
}

// Notes run last and in order, so they see the finished member and may change it.
template <class Self, class C, class F, class... Notes>
Member DescribeMember(const char* name, F C::*pointer, Notes... notes) {
    Member member{name};
    if constexpr (std::is_function_v<F>) {
        [&]<class R, class... A>(R (C::*operation)(A...)) {
            // The member may come from a base class; converting the pointer to Self adjusts it, so
            // that it fits a Self object later. A const operation does not match the signature
            // above.
            R (Self::*own)(A...) = operation;
            static_assert(sizeof own == sizeof member.operation);
            std::memcpy(member.operation.data(), &own, sizeof own);
            member.invoke = &InvokeOperation<Self, R, A...>;
        }(pointer);
    } else {
        F Self::*own = pointer;
        std::ptrdiff_t offset;
        static_assert(sizeof own == sizeof offset);
        // Relies on the ABI storing a pointer to a data member as its plain offset in bytes.
        std::memcpy(&offset, &own, sizeof own);
        member.offset = static_cast<std::uint32_t>(offset);
        member.ops = &OpsOf<F>();
    }
    (notes(member), ...);
    return member;
}

TypeInfo CompleteType(TypeInfo type);

template <class T>
TypeInfo Describe(const char* name, std::vector<Member> members) {
    TypeInfo type{name};
    type.members = std::move(members);
    if constexpr (requires { typename T::Super; }) {
        if constexpr (requires { T::Super::StaticType(); }) {
            // The call completes the base's TypeInfo before this one is finished.
            type.base = &T::Super::StaticType();
            // Casting a null pointer gives null again and would hide the offset, hence a made-up
            // address. It is never dereferenced.
            T* probe = reinterpret_cast<T*>(0x1000);
            type.baseOffset = reinterpret_cast<std::size_t>(static_cast<typename T::Super*>(probe)) - 0x1000;
        }
    }
    if constexpr (std::is_base_of_v<Object, T>) {
        if constexpr (requires { T::HooksOf(); }) type.hooks = T::HooksOf();
        // Abstract classes and those without a default constructor get no create function from
        // here.
        if constexpr (std::is_default_constructible_v<T>) type.create = []() -> Object* { return new T; };
    }
    return CompleteType(std::move(type));
}

}  // namespace zel
