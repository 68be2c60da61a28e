/*
 * Writes and reads JSON, with records driven by the key tables of their TypeInfo. JsonWriter
 * appends to m_Out and passes each field to the write function of its key. JsonReader moves m_At
 * through the text; a caller opens a container with BeginObject or BeginArray and then asks
 * NextKey or NextItem until it gives false. m_First tells whether a comma is due, m_Depth how many
 * containers are open. Failures return false and leave the first message in m_Failure, which stops
 * further items; Value can clear it to go on with the next field.
 */
#include "engine/record/json.h"

#include <charconv>

#include "engine/base/log.h"
#include "engine/base/text.h"

namespace zel {

// Deeper texts than this come from nobody who means well.
static constexpr int kDeepest = 200;

void JsonWriter::Integer(std::int64_t value) {
    // The longest 64-bit numbers take 20 characters, sign included, so the conversion cannot run
    // out of room.
    char buffer[24];
    m_Out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

void JsonWriter::Unsigned(std::uint64_t value) {
    char buffer[24];
    m_Out.append(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
}

namespace {
template <class T>
void AppendReal(std::string& out, T value) {
    if (!std::isfinite(value)) value = 0;  // JSON has no word for these
    char buffer[64];
    // to_chars gives the shortest digits that read back as the same value.
    const std::string_view digits(buffer, std::to_chars(buffer, buffer + sizeof buffer, value).ptr);
    out += digits;
    // Marks whole numbers as real: 3 is written "3.0", which Peek reports as Real and not as
    // Integer.
    if (digits.find_first_of(".e") == digits.npos) out += ".0";
}
}  // namespace

// Has its own overload because widening to double would show digits the float never had: 0.1f is
// written 0.1.
void JsonWriter::Real(float value) { AppendReal(m_Out, value); }
void JsonWriter::Real(double value) { AppendReal(m_Out, value); }

void JsonWriter::Text(std::string_view value) {
    m_Out += '"';
    // Start of the stretch not yet copied. Plain characters are copied in one go when an escape or
    // the end comes up; bytes from 0x80 on pass unchanged, which keeps UTF-8 whole.
    std::size_t plain = 0;
    for (std::size_t i = 0; i < value.size(); ++i) {
        const unsigned char c = static_cast<unsigned char>(value[i]);
        if (c >= 0x20 && c != '"' && c != '\\') continue;
        m_Out.append(value, plain, i - plain);
        plain = i + 1;
        switch (c) {
            case '"':
                m_Out += "\\\"";
                break;
            case '\\':
                m_Out += "\\\\";
                break;
            case '\n':
                m_Out += "\\n";
                break;
            case '\r':
                m_Out += "\\r";
                break;
            case '\t':
                m_Out += "\\t";
                break;
            default:
                fmt::format_to(std::back_inserter(m_Out), "\\u{:04x}", c);
        }
    }
    m_Out.append(value, plain, value.size() - plain);
    m_Out += '"';
}

void JsonWriter::Separate() {
    // The last character written tells whether something precedes in this container. A finished
    // text ends in its quote, so a bracket inside it cannot mislead. Empty output counts as a
    // fresh start.
    const char last = m_Out.empty() ? '[' : m_Out.back();
    if (last != '{' && last != '[' && last != ',') m_Out += ',';
}

void JsonWriter::Key(std::string_view name) {
    Separate();
    Text(name);
    m_Out += ':';
}

// Belongs before each element of an array; the value functions such as Integer and Text write no
// comma themselves.
void JsonWriter::Item() { Separate(); }

void JsonWriter::Record(const TypeInfo& type, const void* record) {
    m_Out += '{';
    bool first = true;
    for (const TypeInfo::Key& key : type.keys) {
        // The saved form leaves out properties and unsaved keys; other forms hold all keys.
        if (m_Form == JsonForm::Saved && (key.property || key.unsaved)) continue;
        if (!first) m_Out += ',';
        first = false;
        // The quoted form includes the colon, so the value follows directly.
        m_Out += key.quoted;
        key.ops->write(*this, static_cast<const std::byte*>(record) + key.offset);
    }
    m_Out += '}';
}

// ---------------------------------------------------------------------------------------------------------------------

void JsonReader::SkipTheseBlanks() {
    while (m_At < m_End) {
        if (*m_At == ' ' || *m_At == '\n' || *m_At == '\r' || *m_At == '\t') {
            ++m_At;
        } else if (*m_At == '/' && m_Mode == Reading::Lenient && m_At + 1 < m_End && m_At[1] == '/') {
            while (m_At < m_End && *m_At != '\n') ++m_At;  // content files may carry comments
        } else {
            break;
        }
    }
}

// Tells the kind of the next value and moves past nothing but blanks. Words are judged by their
// first letter, and Word checks the rest when they are read. Nothing stands for the end as well as
// for a character that starts no value.
JsonReader::Token JsonReader::Peek() {
    SkipBlanks();
    if (m_At == m_End) return Token::Nothing;
    switch (*m_At) {
        case 'n':
            return Token::Null;
        case 't':
            return Token::True;
        case 'f':
            return Token::False;
        case '"':
            return Token::Text;
        case '[':
            return Token::Array;
        case '{':
            return Token::Object;
        default:
            break;
    }
    // Steps over a minus sign, if there is one.
    const char* at = m_At + (*m_At == '-');
    if (at == m_End || *at < '0' || *at > '9') return Token::Nothing;
    while (at < m_End && *at >= '0' && *at <= '9') ++at;
    return at < m_End && (*at == '.' || *at == 'e' || *at == 'E') ? Token::Real : Token::Integer;
}

// Counts the line breaks from the start of the text, so the cost grows with the position; Fail
// asks for it just for the message it keeps.
int JsonReader::Line() const { return 1 + static_cast<int>(std::count(m_Begin, m_At, '\n')); }

bool JsonReader::Fail(std::string_view what) {
    // Later failures mostly follow from the first, so that message stays.
    if (m_Failure.empty()) m_Failure = fmt::format("{}{}line {}: {}", m_Name, m_Name.empty() ? "" : ", ", Line(), what);
    return false;
}

bool JsonReader::Word(std::string_view word) {
    if (!Rest().starts_with(word)) return Fail("unknown word");
    m_At += word.size();
    return true;
}

// False means that no null was there. A word that merely starts with "n" also sets the failure, so
// a caller has to tell the two apart.
bool JsonReader::Null() {
    SkipBlanks();
    return m_At < m_End && *m_At == 'n' && Word("null");
}

bool JsonReader::Bool(bool& value) {
    const Token token = Peek();
    if (token != Token::True && token != Token::False) return Fail("true or false expected");
    value = token == Token::True;
    return Word(value ? "true" : "false");
}

bool JsonReader::Integer(std::int64_t& value) {
    const Token token = Peek();
    // Booleans are taken as 1 and 0.
    if (token == Token::True || token == Token::False) {
        bool flag = false;
        return Bool(flag) && (value = flag, true);
    }
    if (token != Token::Integer) return Fail("integer expected");
    const auto [end, error] = std::from_chars(m_At, m_End, value);
    if (error != std::errc()) return Fail("number out of range");
    m_At = end;
    return true;
}

bool JsonReader::Unsigned(std::uint64_t& value) {
    // Read without a sign at once, because values above the signed maximum would be out of range
    // in Integer.
    if (Peek() == Token::Integer && *m_At != '-') {
        const auto [end, error] = std::from_chars(m_At, m_End, value);
        if (error != std::errc()) return Fail("number out of range");
        m_At = end;
        return true;
    }
    // Left for this way are booleans, negative numbers and kinds that Integer refuses; "-0" passes
    // as 0.
    std::int64_t number = 0;
    if (!Integer(number)) return false;
    if (number < 0) return Fail("number out of range");
    value = static_cast<std::uint64_t>(number);
    return true;
}

bool JsonReader::Real(double& value) {
    SkipBlanks();
    const char* first = m_At + (m_At < m_End && *m_At == '-');
    if (first == m_End || *first < '0' || *first > '9') return Fail("number expected");  // "inf" is none
    const auto [end, error] = std::from_chars(m_At, m_End, value);
    if (error != std::errc()) return Fail("number out of range");
    m_At = end;
    return true;
}

// The text behind the opening quote, in `buffer` only when it holds escapes.
std::string_view JsonReader::RawText(std::string& buffer) {
    // m_At must stand on the opening quote.
    const char* start = ++m_At;
    while (m_At < m_End && *m_At != '"' && *m_At != '\\') ++m_At;
    // Without escapes the result is a view into the source and nothing is copied. It lives as long
    // as that text, while the result further down lives as long as `buffer`.
    if (m_At < m_End && *m_At == '"') return {start, static_cast<std::size_t>(m_At++ - start)};
    // An escape came up, so what was read before it moves into the buffer and the rest is added to
    // it.
    buffer.assign(start, m_At);
    while (m_At < m_End && *m_At != '"') {
        if (*m_At != '\\') {
            const char* plain = m_At;
            while (m_At < m_End && *m_At != '"' && *m_At != '\\') ++m_At;
            buffer.append(plain, m_At);
            continue;
        }
        if (m_End - m_At < 2) break;
        const char c = m_At[1];
        m_At += 2;
        // The two lists go in step: "n" is at position 5 in the first, and the line break is at
        // position 5 in the second.
        static constexpr std::string_view kFrom = "\"\\/bfnrt", kTo = "\"\\/\b\f\n\r\t";
        if (const std::size_t i = kFrom.find(c); i != kFrom.npos) {
            buffer += kTo[i];
            continue;
        }
        const auto unit = [&](unsigned& code) {
            // Exactly four hexadecimal digits must follow; fewer, or another character among them,
            // fail.
            if (m_End - m_At < 4 || std::from_chars(m_At, m_At + 4, code, 16).ptr != m_At + 4) return false;
            m_At += 4;
            return true;
        };
        unsigned code = 0, low = 0;
        if (c != 'u' || !unit(code)) return Fail("unknown escape"), std::string_view();
        if (code >= 0xD800 && code < 0xDC00 && m_End - m_At >= 6 && m_At[0] == '\\' && m_At[1] == 'u') {
            m_At += 2;
            if (!unit(low) || low < 0xDC00 || low > 0xDFFF) return Fail("half a character"), std::string_view();
            code = 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00);
        }
        // A half without its partner is no character and has no UTF-8 form, so the replacement
        // character stands in for it.
        if (code >= 0xD800 && code < 0xE000) code = 0xFFFD;
        AppendCharacter(buffer, code);
    }
    if (m_At >= m_End) return Fail("text without an end"), std::string_view();
    ++m_At;
    return buffer;
}

// Takes more than quoted text: numbers keep their spelling, so 1.50 gives "1.50", and booleans
// become "True" and "False". A null is refused.
bool JsonReader::Text(std::string& value) {
    switch (Peek()) {
        case Token::Text: {
            std::string buffer;
            const std::string_view text = RawText(buffer);
            if (!m_Failure.empty()) return false;
            value = text;
            return true;
        }
        case Token::Integer:
        case Token::Real: {
            const char* start = m_At;
            while (m_At < m_End && std::string_view("+-.eE0123456789").find(*m_At) != std::string_view::npos) ++m_At;
            value.assign(start, m_At);
            return true;
        }
        case Token::True:
            value = "True";
            return Word("true");
        case Token::False:
            value = "False";
            return Word("false");
        default:
            return Fail("text expected");
    }
}

bool JsonReader::BeginObject() {
    if (Peek() != Token::Object) return Fail("{ expected");
    // The limit also bounds the recursion of Skip, which opens each nested container through these
    // functions.
    if (++m_Depth > kDeepest) return Fail("too deep");
    ++m_At;
    // Nothing precedes the first key, so NextKey must not ask for a comma. The assignment also is
    // the result, true.
    return m_First = true;
}

bool JsonReader::BeginArray() {
    if (Peek() != Token::Array) return Fail("[ expected");
    if (++m_Depth > kDeepest) return Fail("too deep");
    ++m_At;
    return m_First = true;
}

// Gives false at the closing bracket and after a failure alike, so a caller checks m_Failure once
// its loop ends.
bool JsonReader::NextItem() {
    if (!m_Failure.empty()) return false;
    SkipBlanks();
    if (m_At < m_End && *m_At == ']') {
        ++m_At, --m_Depth;
        // The container just closed was itself an element of the one around it, where a comma is
        // due next.
        return m_First = false;
    }
    // Takes the flag and clears it, so that from the second element on a comma is demanded.
    if (!std::exchange(m_First, false)) {
        if (m_At == m_End || *m_At != ',') return Fail(", or ] expected");
        ++m_At;
    }
    return true;
}

bool JsonReader::NextKey(std::string& key) {
    if (!m_Failure.empty()) return false;
    SkipBlanks();
    if (m_At < m_End && *m_At == '}') {
        ++m_At, --m_Depth;
        return m_First = false;
    }
    if (!std::exchange(m_First, false)) {
        if (m_At == m_End || *m_At != ',') return Fail(", or } expected");
        ++m_At;
    }
    // Also catches a comma right before the closing brace.
    if (Peek() != Token::Text) return Fail("key expected");
    if (!Text(key)) return false;
    SkipBlanks();
    if (m_At == m_End || *m_At != ':') return Fail(": expected");
    ++m_At;
    return true;
}

// Moves past one value of whatever kind and checks its form on the way, without storing it.
bool JsonReader::Skip() {
    switch (Peek()) {
        case Token::Null:
            return Word("null");
        case Token::True:
            return Word("true");
        case Token::False:
            return Word("false");
        case Token::Integer:
        case Token::Real: {
            double value;
            // Goes through the real conversion, so a number too large for a double fails even when
            // it is skipped.
            return Real(value);
        }
        case Token::Text: {
            std::string buffer;
            RawText(buffer);
            return m_Failure.empty();
        }
        case Token::Array:
            BeginArray();
            // If the array was too deep to open, the failure is set and NextItem ends the loop at
            // once.
            while (NextItem())
                if (!Skip()) return false;
            return m_Failure.empty();
        case Token::Object: {
            std::string key;
            BeginObject();
            while (NextKey(key))
                if (!Skip()) return false;
            return m_Failure.empty();
        }
        case Token::Nothing:
            break;
    }
    return Fail("value expected");
}

// Gives the text of the next value, without the blanks before it. After a failure it reaches to
// where Skip stopped, so m_Failure has to be checked.
std::string_view JsonReader::Raw() {
    SkipBlanks();
    const char* start = m_At;
    Skip();
    return {start, static_cast<std::size_t>(m_At - start)};
}

// `raw` must be a part of this reader's own text: the new reader keeps the old beginning, so its
// messages give lines of the whole text.
JsonReader JsonReader::Again(std::string_view raw) const {
    JsonReader reader(raw, m_Mode, m_Name);
    reader.m_Begin = m_Begin;
    return reader;
}

bool JsonReader::Value(const ValueOps& ops, void* value, std::string_view key) {
    SkipBlanks();
    // Position and depth are kept because a failed read may stop in the middle of the value, with
    // containers still open.
    const char* start = m_At;
    const int depth = m_Depth;
    if (ops.read(*this, value)) return true;
    // In strict reading one bad field ends the whole read. Otherwise the value is passed over and
    // a warning is logged.
    if (m_Mode == Reading::Strict) return false;
    // Has to be cleared before Skip, since NextItem and NextKey stop while a failure is set.
    const std::string failure = std::exchange(m_Failure, {});
    m_At = start;
    m_Depth = depth;
    // A value of the wrong kind can be skipped, but broken JSON fails here too and ends the read.
    if (!Skip()) return false;
    LogWarning("{} ({} left as it was)", failure, key);
    m_First = false;
    return true;
}

// Fills the fields whose keys occur and leaves the others as they are. A key that occurs twice is
// read twice into the same field.
bool JsonReader::Record(const TypeInfo& type, void* record) {
    if (!BeginObject()) return false;
    std::string buffer;
    std::size_t expected = 0;  // texts mostly hold the keys in the order in which they were written
    for (;;) {
        if (!m_Failure.empty()) return false;
        SkipBlanks();
        if (m_At < m_End && *m_At == '}') break;
        if (!std::exchange(m_First, false)) {
            if (m_At == m_End || *m_At != ',') return Fail(", or } expected");
            ++m_At;
            SkipBlanks();
        }
        const TypeInfo::Key* key = nullptr;
        // Compares with the expected key's whole quoted form, colon included, which spares the
        // look-up. A blank before the colon does not match and takes the slower way below.
        if (expected < type.keys.size() && Rest().starts_with(type.keys[expected].quoted)) {
            key = &type.keys[expected++];
            m_At += key->quoted.size();
        } else {
            if (m_At == m_End || *m_At != '"') return Fail("key expected");
            const std::string_view name = RawText(buffer);
            if (!m_Failure.empty()) return false;
            SkipBlanks();
            if (m_At == m_End || *m_At != ':') return Fail(": expected");
            ++m_At;
            if (const auto it = type.keyIndex.find(name); it != type.keyIndex.end()) {
                key = &type.keys[static_cast<std::size_t>(it->second)];
                // A key out of order sets the expectation to the one behind it, so the fast way
                // resumes from there.
                expected = static_cast<std::size_t>(it->second) + 1;
            }
        }
        if (!key) {
            // Unknown keys are no error; their values are skipped.
            if (!Skip()) return false;
        } else if (!Value(*key->ops, static_cast<std::byte*>(record) + key->offset, key->name)) {
            return false;
        }
    }
    ++m_At, --m_Depth;
    // This record was a value in the container around it, which now expects a comma.
    m_First = false;
    return true;
}

// ---------------------------------------------------------------------------------------------------------------------

bool Codec<Color>::Read(JsonReader& in, Color& value) {
    // A colour is either four numbers or a text of hexadecimal digits.
    if (in.Peek() != JsonReader::Token::Text) return NumbersCodec<Color, 4>::Read(in, value);
    std::string text;
    std::uint32_t digits = 0;
    if (!in.Text(text)) return false;
    if ((text.size() != 6 && text.size() != 8) ||
        std::from_chars(text.data(), text.data() + text.size(), digits, 16).ptr != text.data() + text.size())
        return in.Fail("not a colour: " + text);
    // Eight digits carry the alpha in their last two: "FF800040" gives the colour FF8000 and an
    // alpha of 64 / 255, about 0.25.
    value = Color::Hex(text.size() == 8 ? digits >> 8 : digits);
    if (text.size() == 8) value.a = static_cast<float>(digits & 255) / 255.f;
    return true;
}

std::string KeyText(std::int64_t key) { return std::to_string(key); }

bool ParseKey(std::string_view text, std::int64_t& key) {
    const std::optional<std::int64_t> number = ParseNumber<std::int64_t>(text);
    // A text that is no number sets the key to 0, and the result false tells it from a real 0.
    key = number.value_or(0);
    return number.has_value();
}

}  // namespace zel
