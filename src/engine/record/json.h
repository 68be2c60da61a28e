// JSON for records, driven by their field lists.
//
//   std::string text = ToJson(player);
//   std::optional<UserSettingData> settings = FromJson<UserSettingData>(text);
//
// Reading sets what the text holds and leaves the rest as the constructor made it. Unknown keys are skipped. A value of
// the wrong kind fails the whole read, or, with Reading::Lenient, is logged and left at its default.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/record/type.h"

namespace zel {

enum class JsonForm : std::uint8_t {
    Message,  // what the server and the game's own files speak: properties, then fields
    Saved     // battle data: no properties, nothing marked Unsaved
};

class JsonWriter {
  public:
    explicit JsonWriter(JsonForm form = JsonForm::Message) : m_Form(form) {}

    void Null() { m_Out += "null"; }
    void Bool(bool value) { m_Out += value ? "true" : "false"; }
    void Integer(std::int64_t value);
    void Unsigned(std::uint64_t value);
    void Real(float value);  // the shortest digits that read back as the same value; never without "." or "e"
    void Real(double value);
    void Text(std::string_view value);
    void Record(const TypeInfo& type, const void* record);

    // For values made by hand: BeginObject, Key, value, Key, value, End.
    void BeginObject() { Open('{'); }
    void BeginArray() { Open('['); }
    void Key(std::string_view name);
    void Item();  // before each element of an array
    void EndObject() { Close('}'); }
    void EndArray() { Close(']'); }

    std::string& Out() { return m_Out; }
    std::string Take() { return std::move(m_Out); }

  private:
    void Open(char bracket) { m_Out += bracket; }
    void Close(char bracket) {
        if (m_Out.back() == ',') m_Out.pop_back();
        m_Out += bracket;
    }
    void Separate();

    std::string m_Out;
    JsonForm m_Form;
};

enum class Reading : std::uint8_t { Strict, Lenient };

class JsonReader {
  public:
    enum class Token : std::uint8_t { Null, True, False, Integer, Real, Text, Array, Object, Nothing };

    explicit JsonReader(std::string_view text, Reading mode = Reading::Strict, std::string_view name = {})
        : m_Begin(text.data()), m_At(text.data()), m_End(text.data() + text.size()), m_Mode(mode), m_Name(name) {}

    // What comes next, without taking it.
    Token Peek();

    // Each takes one value, or fails. Conversions: numbers and booleans to text, booleans to integers, integers to
    // reals.
    bool Null();  // takes a null if there is one
    bool Bool(bool& value);
    bool Integer(std::int64_t& value);
    bool Unsigned(std::uint64_t& value);
    bool Real(double& value);
    bool Text(std::string& value);
    bool Record(const TypeInfo& type, void* record);
    bool Skip();
    std::string_view Raw();                        // the text of the next value
    JsonReader Again(std::string_view raw) const;  // reads such a text; failures name its place in the whole

    // while (reader.NextKey(key)) …;  while (reader.NextItem()) …;   both start at the opening bracket.
    bool BeginObject();
    bool NextKey(std::string& key);
    bool BeginArray();
    bool NextItem();

    // Sets the error, with its line, unless there is one already. Always false.
    bool Fail(std::string_view what);
    const std::string& Failure() const { return m_Failure; }
    const std::string& Name() const { return m_Name; }
    bool AtEnd() {
        SkipBlanks();
        return m_At == m_End;
    }
    int Line() const;
    std::string_view Rest() const { return {m_At, static_cast<std::size_t>(m_End - m_At)}; }

    // Reads one member's value; when it doesn't fit and reading is lenient, logs that and goes on behind it.
    bool Value(const ValueOps& ops, void* value, std::string_view key);

    // Finds what a template's reference names; without it references stay null.
    std::function<Object*(const TypeInfo& wanted, std::string_view path)> m_FindReference;

  private:
    void SkipBlanks() {  // of which most texts have none
        if (m_At < m_End && (*m_At <= ' ' || *m_At == '/')) SkipTheseBlanks();
    }
    void SkipTheseBlanks();
    bool Word(std::string_view word);
    std::string_view RawText(std::string& buffer);

    const char *m_Begin, *m_At, *m_End;
    Reading m_Mode;
    int m_Depth = 0;
    bool m_First = false;  // just behind an opening bracket
    std::string m_Name, m_Failure;
};

template <class T>
std::string ToJson(const T& value, JsonForm form = JsonForm::Message) {
    JsonWriter writer(form);
    OpsOf<T>().write(writer, &value);
    return writer.Take();
}

// Sets what the text holds. On failure `value` may be half read, and `failure` says why.
template <class T>
bool ReadJson(std::string_view text, T& value, Reading mode = Reading::Strict, std::string* failure = nullptr) {
    JsonReader reader(text, mode);
    const bool done = OpsOf<T>().read(reader, &value) && (reader.AtEnd() || reader.Fail("text behind the end"));
    if (!done && failure) *failure = reader.Failure();
    return done;
}

template <class T>
std::optional<T> FromJson(std::string_view text, std::string* failure = nullptr) {
    std::optional<T> value(std::in_place);
    if (!ReadJson(text, *value, Reading::Strict, failure)) value.reset();
    return value;
}

}  // namespace zel

#include "engine/record/codec.h"
