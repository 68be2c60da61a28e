/*
 * Keeps a registry of types by short name and lays out the flat list of keys by which JSON sees a
 * record. A TypeEntry stores just a function; the first ByName for that name calls it and
 * remembers the address.
 */
#include "engine/record/type.h"

#include "engine/base/log.h"

namespace zel {

namespace {
struct Entry {
    const TypeInfo& (*type)();
    const TypeInfo* known = nullptr;
};
std::unordered_map<std::string_view, Entry>& Registry() {
    // Built on first use, so a TypeEntry may register before this file's own statics are set up.
    static std::unordered_map<std::string_view, Entry> registry;
    return registry;
}
// "zel::Label" gives "Label". The result points into the given text, which has to outlive the
// registry's key.
std::string_view ShortName(std::string_view name) {
    const std::size_t colon = name.rfind(':');
    return colon == name.npos ? name : name.substr(colon + 1);
}
}  // namespace

// Of two classes with the same short name, the first to register stays.
TypeEntry::TypeEntry(const char* name, const TypeInfo& (*type)()) { Registry().emplace(ShortName(name), Entry{type}); }

const TypeInfo* TypeInfo::ByName(std::string_view name) {
    const auto it = Registry().find(name);
    if (it == Registry().end()) return nullptr;
    if (!it->second.known) it->second.known = &it->second.type();
    return it->second.known;
}

const Member* TypeInfo::Find(std::string_view wanted) const {
    for (const TypeInfo* type = this; type; type = type->base)
        for (const Member& member : type->members)
            if (member.name == wanted) return &member;
    return nullptr;
}

// Properties come before fields, and in each group the class before its base.
TypeInfo CompleteType(TypeInfo type) {
    for (const bool properties : {true, false}) {
        for (const Member& member : type.members)
            if (member.ops && !member.hidden && member.property == properties)
                type.keys.push_back({member.name, fmt::format("\"{}\":", member.name), member.ops, member.offset,
                                     member.property, member.unsaved});
        if (type.base)
            for (TypeInfo::Key key : type.base->keys)
                if (key.property == properties) {
                    // The base's keys must be complete already. Offset 8 in a base that starts at
                    // 16 becomes 24.
                    key.offset += static_cast<std::uint32_t>(type.baseOffset);
                    type.keys.push_back(std::move(key));
                }
    }
    // emplace keeps the first index of a repeated name.
    for (std::size_t i = 0; i < type.keys.size(); ++i) type.keyIndex.emplace(type.keys[i].name, static_cast<int>(i));
    return type;
}

}  // namespace zel
