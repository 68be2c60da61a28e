// What a deed leaves behind: the fields in which two records, as JSON, differ.
#pragma once

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/record/json.h"

namespace zel {

using FieldNames = std::set<std::string>;

// The innermost names are told; a list that has grown or shrunk is a field of its own.
inline void AddChangedFields(std::string_view before, std::string_view after, const std::string& name,
                             FieldNames& changed) {
    if (before == after) return;
    using enum JsonReader::Token;
    JsonReader old(before), now(after);
    const JsonReader::Token kind = old.Peek();
    if (kind != now.Peek() || (kind != Object && kind != Array)) return void(changed.insert(name));

    if (kind == Object) {
        std::map<std::string, std::string_view> values;
        std::string key;
        for (old.BeginObject(); old.NextKey(key);) values[key] = old.Raw();
        for (now.BeginObject(); now.NextKey(key);) {
            const bool is_name = std::isalpha(static_cast<unsigned char>(key[0])) || key[0] == '_';
            AddChangedFields(values[key], now.Raw(), is_name ? key : name, changed);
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
    if (gone.size() != come.size() || gone.empty()) changed.insert(name);
    for (std::size_t i = 0; i < std::min(gone.size(), come.size()); ++i)
        AddChangedFields(gone[i], come[i], name, changed);
}
inline FieldNames ChangedFields(std::string_view before, std::string_view after) {
    FieldNames changed;
    AddChangedFields(before, after, "", changed);
    return changed;
}

}  // namespace zel
