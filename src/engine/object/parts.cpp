/*
 * Turns part templates, JSON text with strings such as "=width*2" and places such as {title}, into
 * finished JSON. Values from the styles file serve as defaults for formulas, and the caller's
 * override them. Styles, parameters and part paths are read at first use and kept in one shared
 * KnownParts, without a lock. Pointers and references into it hold until ForgetParts.
 */
#include "engine/object/parts.h"

#include <charconv>
#include <cmath>
#include <map>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/record/json.h"

namespace zel {

namespace {

constexpr std::string_view kFolder = "Prefab/UI/Parts/";
constexpr const char* kStyles = "styles.json";

struct Styles {
    PartValues values;
    std::map<std::string, std::string, std::less<>> looks;  // "Label/title"
};
struct KnownParts {
    std::optional<Styles> styles;
    std::map<std::string, PartValues, std::less<>> parameters;
    std::map<std::string, std::string, std::less<>> parts;
    // Tells a folder without parts from one that hasn't been listed yet.
    bool listed = false;
};
KnownParts& Get() {
    // Left undestroyed, so it still works while other statics are torn down.
    static auto* state = new KnownParts;
    return *state;
}

// Values stay raw JSON: a text keeps its quotes until Plain takes them off. Anything but an object
// gives no values.
PartValues ReadValues(JsonReader in) {
    PartValues read;
    if (in.BeginObject())
        for (std::string key; in.NextKey(key);) read.Set(key, in.Raw());
    return read;
}

const Styles& TheStyles() {
    if (std::optional<Styles>& known = Get().styles; known) return *known;
    // Exists before the file is read, so FillPart finds it below instead of coming back here. A
    // missing file thus leaves empty styles and isn't tried again.
    Styles& styles = Get().styles.emplace();
    const std::optional<std::string> text = ReadAsset(kStyles);
    if (!text) return styles;
    JsonReader in(*text, Reading::Lenient, kStyles);
    in.BeginObject();
    for (std::string key; in.NextKey(key);) {
        if (key == "values") {
            // The looks are filled with the values read so far, so "values" must come first in the
            // file.
            styles.values = ReadValues(in.Again(in.Raw()));
        } else {
            JsonReader looks = in.Again(in.Raw());
            looks.BeginObject();
            for (std::string look; looks.NextKey(look);)
                styles.looks[key + "/" + look] = FillPart(kStyles, looks.Raw(), {});
            if (!looks.Failure().empty()) LogError("{}", looks.Failure());
        }
    }
    if (!in.Failure().empty()) LogError("{}", in.Failure());
    return styles;
}

// Numbers, names, + - * / and brackets.
class Calculation {
  public:
    // Both are held without a copy and must outlive the calculation.
    Calculation(std::string_view text, const PartValues& given) : m_Rest(text), m_Given(given) {}

    // The whole text must be used up: "2 3" leaves a rest and gives nothing, as does 1/0, which
    // isn't finite.
    std::optional<double> Result() {
        const double result = Sum();
        Blanks();
        return m_Sound && m_Rest.empty() && std::isfinite(result) ? std::optional(result) : std::nullopt;
    }

  private:
    void Blanks() {
        while (m_Rest.starts_with(' ')) m_Rest.remove_prefix(1);
    }
    bool Take(char sign) {
        Blanks();
        if (!m_Rest.starts_with(sign)) return false;
        m_Rest.remove_prefix(1);
        return true;
    }
    // Works from left to right, 10-4-3 is 3, and takes whole products, so 2+3*4 is 14.
    double Sum() {
        double sum = Product();
        for (;;) {
            if (Take('+'))
                sum += Product();
            else if (Take('-'))
                sum -= Product();
            else
                return sum;
        }
    }
    double Product() {
        double product = Factor();
        for (;;) {
            if (Take('*'))
                product *= Factor();
            else if (Take('/'))
                product /= Factor();
            else
                return product;
        }
    }
    double Factor() {
        if (Take('-')) return -Factor();
        if (Take('(')) {
            const double inner = Sum();
            // A mistake is noted and parsing goes on; it still ends, since the loops continue only
            // after taking a sign.
            m_Sound &= Take(')');
            return inner;
        }
        Blanks();
        std::size_t length = 0;
        while (length < m_Rest.size() && (std::isalnum(static_cast<unsigned char>(m_Rest[length])) ||
                                          m_Rest[length] == '.' || m_Rest[length] == '_'))
            ++length;
        std::string_view word = m_Rest.substr(0, length);
        m_Rest.remove_prefix(length);
        // A name's value must itself be a plain number: 12 works, but "12" in quotes or another
        // formula doesn't.
        if (const std::string* value = m_Given.Find(word)) word = *value;
        double number = 0;
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
        m_Sound &= !word.empty() && error == std::errc() && end == word.data() + word.size();
        return number;
    }

    std::string_view m_Rest;
    const PartValues& m_Given;
    bool m_Sound = true;
};

// Escapes stay as they are, since the text goes back into a JSON string.
std::string Plain(std::string_view json) {
    if (json == "null") return "";
    return std::string(json.starts_with('"') ? json.substr(1, json.size() - 2) : json);
}

}  // namespace

const std::string* PartValues::Find(std::string_view name) const {
    for (const auto& [known, value] : values)
        if (known == name) return &value;
    return nullptr;
}
// Overwrites a known name in place, so names stay unique.
void PartValues::Set(std::string_view name, std::string_view json) {
    for (auto& [known, value] : values)
        if (known == name) return void(value = json);
    values.emplace_back(name, json);
}

// Copies the text in one pass, changing quoted strings only. A formula replaces its string
// together with the quotes: with w given as 10, "=w*2" becomes the number 20.
std::string FillPart(std::string_view name, std::string_view text, const PartValues& given) {
    if (given.values.empty() && text.find("\"=") == text.npos) return std::string(text);
    // The styles' own looks are filled while the styles are being read.
    PartValues all = Get().styles ? Get().styles->values : TheStyles().values;
    for (const auto& [key, value] : given.values) all.Set(key, value);
    std::string filled;
    filled.reserve(text.size());
    for (std::size_t at = 0; at < text.size();) {
        // Comments are copied unread, so a quote in one doesn't open a string. Slashes inside
        // strings don't get here, since strings are consumed whole.
        if (text.substr(at, 2) == "//") {
            const std::size_t end = std::min(text.find('\n', at), text.size());
            filled += text.substr(at, end - at);
            at = end;
            continue;
        }
        if (text[at] != '"') {
            filled += text[at++];
            continue;
        }
        std::size_t end = at + 1;
        while (end < text.size() && text[end] != '"') end += text[end] == '\\' ? 2 : 1;
        // In an unclosed string, end may lie beyond the text, hence the limits here and below.
        const std::string_view inner = text.substr(at + 1, std::min(end, text.size()) - at - 1);
        at = std::min(end + 1, text.size());
        if (inner.starts_with('=')) {
            const std::string_view formula = inner.substr(1);
            // A bare name is put in as raw JSON, so it may stand for a text, a list or an object,
            // not just a number.
            if (const std::string* value = all.Find(formula)) {
                filled += *value;
            } else if (const std::optional<double> number = Calculation(formula, all).Result()) {
                // Places and sizes are whole units, shares aren't.
                const double rounded = std::round(*number);
                // 33/2 gives 17, but 10/4 stays 2.5, since fractions up to 4 are kept. As a float,
                // 1/3 is written briefly.
                filled += *number == rounded || std::abs(*number) > 4
                              ? fmt::format("{}", static_cast<std::int64_t>(rounded))
                              : fmt::format("{}", static_cast<float>(*number));
            } else {
                LogError("{}: \"={}\" can't be computed", name, formula);
                // Keeps the JSON readable in spite of the bad formula.
                filled += "null";
            }
            continue;
        }
        std::string words = "\"" + std::string(inner) + "\"";
        // Only the caller's values fill places in braces; those of the styles serve formulas
        // alone.
        for (const auto& [key, value] : given.values) {
            const std::string place = "{" + key + "}";
            for (std::size_t found = words.find(place); found != words.npos; found = words.find(place, found)) {
                const std::string plain = Plain(value);
                words.replace(found, place.size(), plain);
                // Goes on behind the inserted text, or a value containing its own place would be
                // replaced forever.
                found += plain.size();
            }
        }
        filled += words;
    }
    return filled;
}

// The path comes without ".json". The entry is made before reading, so a file that is missing or
// has no parameters is remembered as empty.
const PartValues& ParametersOf(const std::string& path) {
    const auto [it, fresh] = Get().parameters.try_emplace(path);
    if (!fresh) return it->second;
    const std::optional<std::string> text = ReadAsset(path + ".json");
    if (!text || text->find("\"parameters\"") == text->npos) return it->second;
    JsonReader in(*text, Reading::Lenient, path);
    if (in.Peek() == JsonReader::Token::Object && in.BeginObject())
        for (std::string key; in.NextKey(key);) {
            const std::string_view raw = in.Raw();
            if (key == "parameters") it->second = ReadValues(in.Again(raw));
        }
    return it->second;
}

std::string PartNamed(std::string_view key) {
    KnownParts& state = Get();
    // The folder is listed on the first call only.
    if (!std::exchange(state.listed, true))
        for (const std::string& file : ListAssets(kFolder.substr(0, kFolder.size() - 1))) {
            // "Prefab/UI/Parts/IconButton.json" is stored as "iconButton", with a path that has no
            // extension. Just the first letter is lowered; the rest of the key must match exactly.
            std::string name = file.substr(kFolder.size(), file.rfind('.') - kFolder.size());
            const std::string path = std::string(kFolder) + name;
            name[0] = static_cast<char>(std::tolower(static_cast<unsigned char>(name[0])));
            state.parts[name] = path;
        }
    const auto found = state.parts.find(key);
    return found == state.parts.end() ? "" : found->second;
}

// The look comes already filled with the styles' values; null if there is none.
const std::string* LookOf(std::string_view component, std::string_view look) {
    const auto& looks = TheStyles().looks;
    const auto found = looks.find(fmt::format("{}/{}", component, look));
    return found == looks.end() ? nullptr : &found->second;
}

// Pointers and references from LookOf and ParametersOf dangle after this.
void ForgetParts() { Get() = {}; }

}  // namespace zel
