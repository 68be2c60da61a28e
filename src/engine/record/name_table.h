// The names of the files behind sounds and pictures that code knows by a member: the member's name in lower case, but
// for a few that were drawn or recorded under another one.
#pragma once

#include <initializer_list>

#include "engine/record/enum.h"

namespace zel {

template <class E>
class NameTable {
  public:
    NameTable(std::string_view suffix, std::initializer_list<std::pair<E, const char*>> others = {})
        : m_Names(static_cast<std::size_t>(E::MAX_NUM)) {
        for (std::size_t i = 0; i < m_Names.size(); ++i) {
            for (const char c : EnumText(static_cast<E>(i)))
                m_Names[i] += static_cast<char>(c >= 'A' && c <= 'Z' ? c + 32 : c);
            m_Names[i] += suffix;
        }
        for (const auto& [member, name] : others) m_Names[static_cast<std::size_t>(member)] = name;
    }
    // Empty for what is no member.
    const std::string& operator[](E member) const {
        static const std::string kNone;
        const auto i = static_cast<std::size_t>(member);
        return i < m_Names.size() ? m_Names[i] : kNone;
    }
    int Length() const { return static_cast<int>(m_Names.size()); }

  private:
    std::vector<std::string> m_Names;
};

}  // namespace zel
