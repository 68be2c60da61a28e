// What a deed leaves behind: the fields in which two records, as JSON, differ.
#pragma once

#include <rapidjson/document.h>

#include <algorithm>
#include <set>
#include <string>
#include <vector>

namespace zel {

using FieldNames = std::set<std::string>;

// The innermost names are told; a list that has grown or shrunk is a field of its own.
inline void AddChangedFields(const rapidjson::Value& before, const rapidjson::Value& after, const std::string& name,
                             FieldNames& changed) {
    if (before == after) return;
    if (before.IsObject() && after.IsObject()) {
        for (const auto& [key, value] : after.GetObject()) {
            const auto old = before.FindMember(key);
            if (old == before.MemberEnd())
                changed.insert(name);  // a dictionary's new entry
            else
                AddChangedFields(old->value, value,
                                 std::isalpha(key.GetString()[0]) || key.GetString()[0] == '_' ? key.GetString() : name,
                                 changed);
        }
    } else if (before.IsArray() && after.IsArray()) {
        // What stays the same is left aside, wherever it stands now.
        std::vector<const rapidjson::Value*> gone;
        for (const auto& each : before.GetArray()) gone.push_back(&each);
        std::vector<const rapidjson::Value*> come;
        for (const auto& each : after.GetArray()) {
            const auto same = std::ranges::find_if(gone, [&](const auto* old) { return *old == each; });
            same == gone.end() ? come.push_back(&each) : void(gone.erase(same));
        }
        if (gone.size() != come.size() || gone.empty()) changed.insert(name);
        for (std::size_t i = 0; i < std::min(gone.size(), come.size()); ++i)
            AddChangedFields(*gone[i], *come[i], name, changed);
    } else {
        changed.insert(name);
    }
}
inline FieldNames ChangedFields(const std::string& before, const std::string& after) {
    rapidjson::Document old, now;
    old.Parse(before.c_str()), now.Parse(after.c_str());
    FieldNames changed;
    AddChangedFields(old, now, "", changed);
    return changed;
}

}  // namespace zel
