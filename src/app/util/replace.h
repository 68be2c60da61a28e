#pragma once

#include <string>
#include <string_view>

namespace zel {

inline std::string Replaced(std::string text, std::string_view what, std::string_view by) {
    for (std::size_t at = 0; (at = text.find(what, at)) != text.npos; at += by.size())
        text.replace(at, what.size(), by);
    return text;
}
// Tables write a line break as the two characters "\n".
inline std::string WithLineBreaks(std::string text) { return Replaced(std::move(text), "\\n", "\n"); }

}  // namespace zel
