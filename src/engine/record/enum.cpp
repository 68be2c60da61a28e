/*
 * Builds tables of names and values from the source text of an enumeration's list and answers
 * look-ups from them. The constructor fills the list in written order and a map for either
 * direction; Name and Value then just read these. Apart from that, ShareNames collects pointers to
 * such tables in one list for the whole program, which SharedNames searches by type name.
 */
#include "engine/record/enum.h"

#include <charconv>

#include "engine/base/checked.h"
#include "engine/base/text.h"

namespace zel {

EnumNames::EnumNames(std::string_view type, std::string_view members) : m_Type(type) {
    // Counts as the language does: "NONE = -1, GUN, ARMOR = 4" gives -1, 0 and 4.
    int next = 0;
    while (!members.empty()) {
        const std::size_t comma = std::min(members.find(','), members.size());
        std::string_view name = Trim(members.substr(0, comma));
        members.remove_prefix(std::min(comma + 1, members.size()));
        // A comma at the end of the list leaves an empty name, which is no member.
        if (name.empty()) continue;
        if (const std::size_t equals = name.find('='); equals != name.npos) {
            std::string_view value = Trim(name.substr(equals + 1));
            name = Trim(name.substr(0, equals));
            const int base = value.starts_with("0x") ? 16 : 10;
            if (base == 16) value.remove_prefix(2);
            // An earlier member's name is tried first, then a number that must fill the whole
            // text; "1 << 2" stops behind the 1 and throws.
            if (const auto known = m_ByName.find(value); known != m_ByName.end())
                next = known->second;
            else if (std::from_chars(value.data(), value.data() + value.size(), next, base).ptr != value.end())
                throw Error("enumeration value must be a number or an earlier member: " + std::string(name));
        }
        m_Entries.push_back({next, name});
        m_ByName.emplace(name, next);
        // emplace keeps what is there, so of two members with one value the first written gives
        // the name.
        m_ByValue.emplace(next, name);
        ++next;
    }
}

std::string_view EnumNames::Name(int value) const {
    const auto it = m_ByValue.find(value);
    return it == m_ByValue.end() ? std::string_view() : it->second;
}

std::optional<int> EnumNames::Value(std::string_view name, bool ignoreCase) const {
    if (const auto it = m_ByName.find(name); it != m_ByName.end()) return it->second;
    if (ignoreCase)
        for (const Entry& entry : m_Entries)
            if (entry.name.size() == name.size() && Lower(entry.name) == Lower(name)) return entry.value;
    return std::nullopt;
}

static std::vector<const EnumNames*>& Shared() {
    // Made at the first call, so it is ready for static initialisers in whatever order they run.
    static std::vector<const EnumNames*> shared;
    return shared;
}
bool ShareNames(std::initializer_list<const EnumNames*> enumerations) {
    // Stores the pointers alone; the tables must live as long as look-ups happen.
    Shared().insert(Shared().end(), enumerations);
    return true;
}
const EnumNames* SharedNames(std::string_view enumeration) {
    for (const EnumNames* names : Shared())
        if (names->Type() == enumeration) return names;
    return nullptr;
}

}  // namespace zel
