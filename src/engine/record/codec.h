// How each kind of value is written, read, copied and compared. Included by json.h and copy.h.
#pragma once

#include <array>
#include <functional>
#include <map>

#include "engine/base/math.h"
#include "engine/record/copy.h"
#include "engine/record/date.h"
#include "engine/record/dictionary.h"
#include "engine/record/enum.h"
#include "engine/record/json.h"

namespace zel {

// Types with a static StaticType() are read, written and copied field by field from that TypeInfo,
// so a new field listed there needs no codec of its own.
template <class T>
concept Describable = requires {
    T::StaticType();
};

// A shared thing that is found by name (pictures, atlases, fonts): templates name it, copies share it, JSON leaves it
// out.
template <class T>
concept Asset = requires(std::string_view name) {
    { T::Find(name) } -> std::convertible_to<std::shared_ptr<T>>;
};

// What most codecs share: copies by assignment.
template <class T>
struct PlainCodec {
    static constexpr ValueKind kKind = ValueKind::Plain;
    // The context is unused here, so a type that holds pointers to shared data needs its own Copy
    // if that sharing is to be rebuilt in the copy.
    static void Copy(CopyContext&, T& to, const T& from) { to = from; }
};

// Values that JSON can't hold, such as callbacks and handles. A type of our own says so with `kUnsaved`.
template <class T>
constexpr bool kUnsaved = requires {
    T::kUnsaved;
};
template <class F>
constexpr bool kUnsaved<std::function<F>> = true;

// Null in JSON, and empty in copies.
template <class T>
struct Codec {
    // The condition depends on T, so it fires only when a type finds no specialization below and
    // has no kUnsaved mark. A forgotten codec thus stops the build instead of dropping data
    // quietly.
    static_assert(kUnsaved<T>, "a field of this type would get lost: give the type FIELDS, or a codec");
    static constexpr ValueKind kKind = ValueKind::Plain;
    static void Write(JsonWriter& out, const T&) { out.Null(); }
    static bool Read(JsonReader& in, T&) { return in.Skip(); }
    // The source is ignored on purpose: the target is reset even if it held something before.
    static void Copy(CopyContext&, T& to, const T&) { to = T(); }
};

template <>
struct Codec<bool> : PlainCodec<bool> {
    static void Write(JsonWriter& out, bool value) { out.Bool(value); }
    static bool Read(JsonReader& in, bool& value) { return in.Bool(value); }
};

template <std::integral T>
requires(!std::same_as<T, bool>) struct Codec<T> : PlainCodec<T> {
    // Signed and unsigned go separate ways so that the whole 64-bit range survives:
    // 9223372036854775808 fits std::uint64_t but not std::int64_t.
    static void Write(JsonWriter& out, T value) {
        if constexpr (std::is_signed_v<T>)
            out.Integer(value);
        else
            out.Unsigned(value);
    }
    static bool Read(JsonReader& in, T& value) {
        std::conditional_t<std::is_signed_v<T>, std::int64_t, std::uint64_t> wide = 0;
        if constexpr (std::is_signed_v<T>) {
            if (!in.Integer(wide)) return false;
        } else {
            if (!in.Unsigned(wide)) return false;
        }
        // Reading wide first lets an overflow be seen before narrowing: 300 for a std::uint8_t
        // fails and leaves the old value, where a bare cast would store 44.
        if (!std::in_range<T>(wide)) return in.Fail("number out of range");
        value = static_cast<T>(wide);
        return true;
    }
};

template <std::floating_point T>
struct Codec<T> : PlainCodec<T> {
    static void Write(JsonWriter& out, T value) { out.Real(value); }
    static bool Read(JsonReader& in, T& value) {
        double wide = 0;
        if (!in.Real(wide)) return false;
        // A float keeps about seven digits, so 16777217 in the text becomes 16777216 here.
        value = static_cast<T>(wide);
        return true;
    }
};

// An enumeration without names opts in by declaring an IsBareNumber overload beside it, which
// argument-dependent lookup finds. It is never called, so a declaration is enough.
template <class T>
concept BareNumber = requires(T value) {
    IsBareNumber(value);
};

// Written as numbers; names are read too, which content files use.
template <class T>
requires std::is_enum_v<T>
struct Codec<T> : PlainCodec<T> {
    // Without the names in view the Read below would compile to its numeric half alone and refuse
    // texts that use names. The check turns a missing include into a build error.
    static_assert(NamedEnum<T> || BareNumber<T>,
                  "include the header that defines this enumeration, so that texts may name its members");
    // Saved texts hold the number, so a member may be renamed freely, but giving it another number
    // changes what old texts mean.
    static void Write(JsonWriter& out, T value) { out.Integer(static_cast<std::int64_t>(value)); }
    static bool Read(JsonReader& in, T& value) {
        if constexpr (NamedEnum<T>) {
            // Peek leaves the token in place, so anything that isn't text goes on to the numeric
            // path below.
            if (in.Peek() == JsonReader::Token::Text) {
                std::string name;
                in.Text(name);
                const std::optional<T> named = EnumFrom<T>(name);
                if (!named) return in.Fail(fmt::format("no {} is called \"{}\"", NamesOf(value).Type(), name));
                value = *named;
                return true;
            }
        }
        std::int64_t number = 0;
        if (!in.Integer(number)) return false;
        // Only the range of the underlying type is checked, not whether a member has this number:
        // with std::uint8_t below it, 200 passes and 256 fails.
        if (!std::in_range<std::underlying_type_t<T>>(number)) return in.Fail("number out of range");
        value = static_cast<T>(number);
        return true;
    }
};

template <>
struct Codec<std::string> : PlainCodec<std::string> {
    // Hides the Plain kind of the base; OpsOf takes the nearest kKind, so strings are reported as
    // Text.
    static constexpr ValueKind kKind = ValueKind::Text;
    static void Write(JsonWriter& out, const std::string& value) { out.Text(value); }
    // Null reads as an empty string, but an empty string is written as text, so null doesn't come
    // back out.
    static bool Read(JsonReader& in, std::string& value) { return in.Null() ? (value.clear(), true) : in.Text(value); }
};

template <>
struct Codec<DateTime> : PlainCodec<DateTime> {
    // Month first, 24-hour clock, nothing finer than seconds. Read hands the text to
    // DateTime::Parse, so the two must keep agreeing on the format.
    static void Write(JsonWriter& out, DateTime value) { out.Text(value.Text("MM/dd/yyyy HH:mm:ss")); }
    static bool Read(JsonReader& in, DateTime& value) {
        std::string text;
        if (!in.Text(text)) return false;
        const std::optional<DateTime> date = DateTime::Parse(text);
        if (!date) return in.Fail("not a date");
        value = *date;
        return true;
    }
};

// Short rows of numbers: [x, y], [r, g, b, a] … A missing rest keeps its value.
template <class T, int N>
struct NumbersCodec : PlainCodec<T> {
    static void Write(JsonWriter& out, const T& value) {
        out.BeginArray();
        // Treats the value as N floats in a row, so T must begin with exactly these floats, in the
        // order wanted in JSON. Reordering the fields of such a type changes the saved form.
        for (int i = 0; i < N; ++i) out.Item(), out.Real(reinterpret_cast<const float*>(&value)[i]);
        out.EndArray();
    }
    static bool Read(JsonReader& in, T& value) {
        if (!in.BeginArray()) return false;
        for (int i = 0; in.NextItem(); ++i) {
            double number = 0;
            // Checked before the store, so nothing is written past the end. Numbers go straight
            // into the value: [5] turns a Vec2 of (1, 2) into (5, 2), and [7, 8, 9] fails at i = 2
            // with 7 and 8 already stored.
            if (i >= N) return in.Fail("too many numbers");
            if (!in.Real(number)) return false;
            reinterpret_cast<float*>(&value)[i] = static_cast<float>(number);
        }
        // The loop ends when the row does, but also when NextItem meets an error, and only Failure
        // tells the two apart. The other loops over items and keys end the same way.
        return in.Failure().empty();
    }
};
template <>
struct Codec<Vec2> : NumbersCodec<Vec2, 2> {};
template <>
struct Codec<Vec3> : NumbersCodec<Vec3, 3> {};
template <>
struct Codec<Rect> : NumbersCodec<Rect, 4> {};
// Only Read is replaced. Write comes from the base, so a colour read from hex text is written back
// as four numbers.
template <>
struct Codec<Color> : NumbersCodec<Color, 4> {
    // Content files may write "RRGGBB" or "RRGGBBAA".
    static bool Read(JsonReader& in, Color& value);
};

// Scene objects and components are left out: they have an identity, so a field refers to them
// through Ref and never holds or copies them by value.
template <Describable T>
requires(!std::derived_from<T, Object>) struct Codec<T> {
    static constexpr ValueKind kKind = ValueKind::Record;
    // OpsOf looks for this function by name to learn which record a field holds.
    static const TypeInfo& Type() { return T::StaticType(); }
    static void Write(JsonWriter& out, const T& value) { out.Record(T::StaticType(), &value); }
    static bool Read(JsonReader& in, T& value) { return in.Record(T::StaticType(), &value); }
    static void Copy(CopyContext& context, T& to, const T& from) { CopyMembers(context, T::StaticType(), &to, &from); }
};

template <class T>
struct Codec<Ptr<T>> {
    // Asset and the record codec look inside T. If T were only declared, its Find or StaticType
    // would not be seen and the wrong branch could be taken.
    static_assert(sizeof(T) > 0, "include the header of what this points at");
    static constexpr ValueKind kKind = ValueKind::Plain;
    // What is pointed at is written in place. Two pointers to one object give two texts and come
    // back as two objects, and a cycle of pointers would never end, so saved graphs must be trees.
    static void Write(JsonWriter& out, const Ptr<T>& value) {
        if constexpr (Asset<T>)
            out.Null();
        else
            value ? Codec<T>::Write(out, *value) : out.Null();
    }
    static bool Read(JsonReader& in, Ptr<T>& value) {
        if (in.Null()) return value = nullptr, true;
        if constexpr (Asset<T>) {
            std::string name;
            if (!in.Text(name)) return false;
            value = T::Find(name);
            // An unknown name is a failure, and by then the pointer has been set to null.
            return value || in.Fail("nothing is called \"" + name + "\"");
        } else {
            // Reads into a new object, so others that share the old one see no change and a failed
            // read leaves the pointer as it was.
            auto fresh = Make<T>();
            if (!Codec<T>::Read(in, *fresh)) return false;
            value = std::move(fresh);
            return true;
        }
    }
    static void Copy(CopyContext& context, Ptr<T>& to, const Ptr<T>& from) {
        if constexpr (Asset<T>) {
            to = from;
        } else {
            if (!from) return to.reset();
            // Keyed by the address of the original: if two fields point at P, the first makes the
            // copy and the second finds it here, so both copies share one object again.
            if (const auto it = context.copies.find(from.get()); it != context.copies.end()) {
                to = std::static_pointer_cast<T>(it->second);
                return;
            }
            to = Make<T>();
            // Must come before the members are copied. If the original leads back to itself, the
            // inner visit finds this entry and stops; otherwise it would recurse without end.
            context.copies.emplace(from.get(), to);
            Codec<T>::Copy(context, *to, *from);
        }
    }
};

// Master rows and parameter sets: shared, never changed, so copies share them too.
template <class T>
struct Codec<Ptr<const T>> : PlainCodec<Ptr<const T>> {
    static void Write(JsonWriter& out, const Ptr<const T>& value) { value ? Codec<T>::Write(out, *value) : out.Null(); }
    // Goes through the codec for the mutable pointer, so assets are found by name here too. The
    // object becomes const only once it is complete.
    static bool Read(JsonReader& in, Ptr<const T>& value) {
        Ptr<T> fresh;
        if (!Codec<Ptr<T>>::Read(in, fresh)) return false;
        value = fresh;
        return true;
    }
};

template <class T>
struct Codec<Ref<T>> {
    static_assert(sizeof(T) > 0, "include the header of what this refers to");
    static constexpr ValueKind kKind = ValueKind::Reference;
    static const TypeInfo& Type() { return T::StaticType(); }
    static void Write(JsonWriter& out, const Ref<T>&) { out.Null(); }
    static bool Read(JsonReader& in, Ref<T>& value) {
        if (in.Null()) return value = nullptr, true;
        // Without a resolver a path can't be followed, so it is passed over: the read succeeds and
        // the reference keeps its former target.
        if (!in.m_FindReference) return in.Skip();
        std::string path;
        if (!in.Text(path)) return false;
        // SetObject takes any Object, so the type rests on the resolver, which is told what T is.
        // A null answer empties the reference and fails the read.
        value.SetObject(in.m_FindReference(T::StaticType(), path));
        return value || in.Fail(fmt::format("no {} at \"{}\"", T::StaticType().name, path));
    }
    static void Copy(CopyContext& context, Ref<T>& to, const Ref<T>& from) {
        // Copies the link, never the target. DeepCopy sets no redirect, so its references lead to
        // the original objects; a redirect can send them to their counterparts in the copy
        // instead.
        to.SetObject(context.redirect ? context.redirect(from.GetObject()) : from.GetObject());
    }
};

template <class C, class T>
struct SequenceCodec {
    // A list of Refs gets a kind of its own, so that code which sees only ValueOps can tell it
    // from a list of plain values.
    static constexpr ValueKind kKind = std::is_base_of_v<RefBase, T> ? ValueKind::References : ValueKind::Plain;
    // The constraint removes Type() for other element types, and OpsOf then stores null for them.
    static const TypeInfo& Type() requires(kKind == ValueKind::References) { return Codec<T>::Type(); }
    static void Write(JsonWriter& out, const C& list) {
        out.BeginArray();
        for (const auto& each : list) out.Item(), Codec<T>::Write(out, each);
        out.EndArray();
    }
    static bool Read(JsonReader& in, C& list) {
        if (in.Null()) return list.clear(), true;
        // Elements gather in a separate list, so one that can't be read leaves the old list whole.
        C fresh;
        if (!in.BeginArray()) return false;
        while (in.NextItem()) {
            T value{};
            if (!Codec<T>::Read(in, value)) return false;
            fresh.push_back(std::move(value));
        }
        list = std::move(fresh);
        return in.Failure().empty();
    }
    // The target is emptied first, so it must not be the same list as the source. One context
    // serves all elements, which keeps an object shared by two of them shared in the copy.
    static void Copy(CopyContext& context, C& to, const C& from) {
        to.clear();
        to.reserve(from.size());
        for (const auto& each : from) {
            T copy{};
            Codec<T>::Copy(context, copy, each);
            to.push_back(std::move(copy));
        }
    }
};
template <class T>
struct Codec<List<T>> : SequenceCodec<List<T>, T> {};
template <class T>
struct Codec<std::vector<T>> : SequenceCodec<std::vector<T>, T> {};

// Arrays of a fixed length: a longer text is a mismatch, a shorter one leaves the rest.
template <class T, std::size_t N>
struct Codec<std::array<T, N>> {
    static constexpr ValueKind kKind = ValueKind::Plain;
    static void Write(JsonWriter& out, const std::array<T, N>& list) {
        out.BeginArray();
        for (const T& each : list) out.Item(), Codec<T>::Write(out, each);
        out.EndArray();
    }
    // Unlike lists, this reads into the array itself: with N = 3, [4, 5] sets the first two
    // elements and keeps the third, and a failure leaves the earlier elements changed.
    static bool Read(JsonReader& in, std::array<T, N>& list) {
        if (!in.BeginArray()) return false;
        for (std::size_t i = 0; in.NextItem(); ++i) {
            if (i >= N) return in.Fail("too many elements");
            if (!Codec<T>::Read(in, list[i])) return false;
        }
        return in.Failure().empty();
    }
    static void Copy(CopyContext& context, std::array<T, N>& to, const std::array<T, N>& from) {
        for (std::size_t i = 0; i < N; ++i) Codec<T>::Copy(context, to[i], from[i]);
    }
};

// Null and empty are different things in saved texts: what may be null is optional.
template <class T>
struct Codec<std::optional<T>> {
    static constexpr ValueKind kKind = ValueKind::Plain;
    static void Write(JsonWriter& out, const std::optional<T>& value) {
        value ? Codec<T>::Write(out, *value) : out.Null();
    }
    static bool Read(JsonReader& in, std::optional<T>& value) {
        if (in.Null()) return value.reset(), true;
        // The value is created before it is read, so after a failed read the optional is no longer
        // empty and may hold a half-read value.
        return Codec<T>::Read(in, value.emplace());
    }
    static void Copy(CopyContext& context, std::optional<T>& to, const std::optional<T>& from) {
        from ? Codec<T>::Copy(context, to.emplace(), *from) : to.reset();
    }
};

// JSON keys are always text, so keys other than strings, numbers and enumerations alike, pass
// through std::int64_t with this pair. What KeyText writes, ParseKey must accept.
std::string KeyText(std::int64_t key);
bool ParseKey(std::string_view text, std::int64_t& key);

template <class K, class V>
struct Codec<Dictionary<K, V>> {
    static constexpr ValueKind kKind = ValueKind::Plain;
    static void Write(JsonWriter& out, const Dictionary<K, V>& values) {
        out.BeginObject();
        for (const auto& [key, value] : values) {
            if constexpr (std::is_same_v<K, std::string>)
                out.Key(key);
            else
                out.Key(KeyText(static_cast<std::int64_t>(key)));
            Codec<V>::Write(out, value);
        }
        out.EndObject();
    }
    static bool Read(JsonReader& in, Dictionary<K, V>& values) {
        // Cleared before anything is read, so old entries never mix with new ones, and a failure
        // leaves just the entries read so far.
        values.Clear();
        if (in.Null()) return true;
        if (!in.BeginObject()) return false;
        for (std::string name; in.NextKey(name);) {
            V value{};
            if (!Codec<V>::Read(in, value)) return false;
            if constexpr (std::is_same_v<K, std::string>) {
                // A key that occurs twice overwrites its earlier value: {"a": 1, "a": 2} leaves 2.
                values[name] = std::move(value);
            } else {
                std::int64_t key = 0;
                if (!ParseKey(name, key)) return in.Fail("a key must be a number");
                values[static_cast<K>(key)] = std::move(value);
            }
        }
        return in.Failure().empty();
    }
    static void Copy(CopyContext& context, Dictionary<K, V>& to, const Dictionary<K, V>& from) {
        to.Clear();
        // Indexing creates the entry, and the codec then fills it in place. As with lists, the
        // target must be another dictionary than the source.
        for (const auto& [key, value] : from) Codec<V>::Copy(context, to[key], value);
    }
};

// Hides T behind void pointers, so that members of different types can be handled in one loop. The
// caller must pass the address of a real T, since the casts check nothing. The table is static,
// one for each T, so a pointer to it may be kept.
template <class T>
const ValueOps& OpsOf() {
    static constexpr ValueOps ops{
        Codec<T>::kKind,
        [](JsonWriter& out, const void* value) { Codec<T>::Write(out, *static_cast<const T*>(value)); },
        [](JsonReader& in, void* value) { return Codec<T>::Read(in, *static_cast<T*>(value)); },
        [](CopyContext& context, void* to, const void* from) {
            Codec<T>::Copy(context, *static_cast<T*>(to), *static_cast<const T*>(from));
        },
        [] {
            // Stores the function's address without calling it, as the table is built at compile
            // time. Values that are neither records, references nor lists of references get null,
            // so check before calling.
            if constexpr (requires { Codec<T>::Type(); })
                return &Codec<T>::Type;
            else
                return static_cast<const TypeInfo& (*)()>(nullptr);
        }()};
    return ops;
}

}  // namespace zel

#include "engine/record/fields.h"
