/*
 * Compares JSON as it was written with what a record made of it, and walks through all objects of
 * a file. Both work by recursion and open a new reader on the raw text of a nested value, so the
 * texts must outlive the readers.
 */
#include "data/defs/check/written.h"

#include "engine/base/assets.h"

namespace zel {

// Uses up exactly one value of given, which the loops of the calling level rely on. Known keys are
// gathered first, so their order doesn't matter.
void CheckKeys(JsonReader& given, JsonReader& known, const std::string& file, Problems& problems) {
    if (given.Peek() == JsonReader::Token::Object && known.Peek() == JsonReader::Token::Object) {
        std::unordered_map<std::string, std::string_view> keys;
        known.BeginObject();
        for (std::string key; known.NextKey(key);) keys[key] = known.Raw();
        given.BeginObject();
        for (std::string key; given.NextKey(key);) {
            const int line = given.Line();
            const auto it = keys.find(key);
            if (it == keys.end() && key.find('*') == key.npos)
                problems.push_back(fmt::format("{}, line {}: nothing is called \"{}\"", file, line, key));
            // Under an unknown key the known side becomes null, so the whole value is skipped and
            // only its topmost key is reported. Keys with a star pass without a report, and so
            // does all below them.
            JsonReader value(it == keys.end() ? "null" : it->second);
            CheckKeys(given, value, file, problems);
        }
    } else if (given.Peek() == JsonReader::Token::Array && known.Peek() == JsonReader::Token::Array) {
        given.BeginArray();
        known.BeginArray();
        while (given.NextItem()) {
            // Items are paired by position; those beyond the end of the known array are skipped
            // unchecked.
            JsonReader value(known.NextItem() ? known.Raw() : "null");
            CheckKeys(given, value, file, problems);
        }
    } else {
        given.Skip();
    }
}

static void Walk(JsonReader& in, const std::function<void(const WrittenObject&, int line)>& take) {
    if (in.Peek() == JsonReader::Token::Array) {
        for (in.BeginArray(); in.NextItem();) Walk(in, take);
    } else if (in.Peek() == JsonReader::Token::Object) {
        WrittenObject object;
        const int line = in.Line();
        in.BeginObject();
        for (std::string key; in.NextKey(key);) {
            // The values are views into the file's text and end with ForEachObject, so take must
            // copy what it keeps.
            const std::string_view raw = object[key] = in.Raw();
            JsonReader value = in.Again(raw);
            Walk(value, take);
        }
        take(object, line);
    } else {
        in.Skip();
    }
}

void ForEachObject(const std::string& file, const std::function<void(const WrittenObject&, int line)>& take) {
    const std::string text = ReadAsset(file).value_or("");
    JsonReader in(text, Reading::Lenient, file);
    Walk(in, take);
}

}  // namespace zel
