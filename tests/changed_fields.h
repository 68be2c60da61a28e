// What a deed leaves behind: the fields in which two records, as JSON, differ.
#pragma once

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/record/json.h"

namespace zel {

using FieldNames = std::set<std::string>;

// Tells the innermost names, each with what was there and what is there now. What a list has gained or lost has nothing
// on the other side, and a list in another order nothing on either.
template <class Tell>
void CompareFields(std::string_view before, std::string_view after, const std::string& name, const Tell& tell) {
    if (before == after) return;
    using enum JsonReader::Token;
    JsonReader old(before), now(after);
    const JsonReader::Token kind = old.Peek();
    if (kind != now.Peek() || (kind != Object && kind != Array)) return void(tell(name, before, after));

    if (kind == Object) {
        std::map<std::string, std::string_view> values;
        std::string key;
        for (old.BeginObject(); old.NextKey(key);) values[key] = old.Raw();
        for (now.BeginObject(); now.NextKey(key);) {
            const bool is_name = std::isalpha(static_cast<unsigned char>(key[0])) || key[0] == '_';
            CompareFields(values[key], now.Raw(), is_name ? key : name, tell);
        }
        return;
    }
    // What stays the same is left aside, wherever it stands now.
    std::vector<std::string_view> gone, come;
    for (old.BeginArray(); old.NextItem();) gone.push_back(old.Raw());
    for (now.BeginArray(); now.NextItem();) {
        const std::string_view each = now.Raw();
        const auto same = std::ranges::find(gone, each);
        same == gone.end() ? come.push_back(each) : void(gone.erase(same));
    }
    if (gone.empty() && come.empty()) tell(name, "", "");
    const std::size_t both = std::min(gone.size(), come.size());
    for (std::size_t i = 0; i < both; ++i) CompareFields(gone[i], come[i], name, tell);
    for (std::size_t i = both; i < gone.size(); ++i) tell(name, gone[i], "");
    for (std::size_t i = both; i < come.size(); ++i) tell(name, "", come[i]);
}
inline FieldNames ChangedFields(std::string_view before, std::string_view after) {
    FieldNames changed;
    CompareFields(before, after, "", [&](const std::string& name, auto, auto) { changed.insert(name); });
    return changed;
}

// A value as a table tells it: without what is empty, the seconds of times, and ids, which are others each time.
inline std::string InShort(std::string_view json, const std::string& name = "") {
    using enum JsonReader::Token;
    JsonReader value(json);
    const JsonReader::Token kind = value.Peek();
    std::string text, each;
    if (kind == Text) {
        constexpr std::size_t kDate = 19;  // 12/28/2026 12:28:37
        value.Text(text);
        if (text.size() == kDate && text[2] == '/' && text[13] == ':') text.resize(kDate - 3);
        return text == "01/01/0001 00:00" ? "" : name.ends_with("_id") && !text.empty() ? "…" : text;
    }
    if (kind != Object && kind != Array) return json == "null" ? "" : std::string(json);
    if (kind == Object) {
        for (value.BeginObject(); value.NextKey(each);)
            if (const std::string part = InShort(value.Raw(), each);
                !part.empty() && part != "0" && part != "0.0" && part != "false")
                text += fmt::format("{}{} {}", text.empty() ? "" : ", ", each, part);
    } else {
        for (value.BeginArray(); value.NextItem();) text += (text.empty() ? "" : ", ") + InShort(value.Raw(), name);
    }
    return text.empty() ? "" : "(" + text + ")";
}

}  // namespace zel
