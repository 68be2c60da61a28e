// Taking a line of text apart, piece by piece.
#pragma once

#include <algorithm>
#include <charconv>
#include <string_view>

namespace zel {

// What stands before the separator, which is taken away as well; all of it when there is none.
inline std::string_view TakeUntil(std::string_view& text, char separator) {
    const std::size_t end = std::min(text.find(separator), text.size());
    const std::string_view piece = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return piece;
}

inline std::string_view Trim(std::string_view text) {
    const std::size_t first = text.find_first_not_of(" \t\r");
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(" \t\r") - first + 1);
}

// The next word; empty at the end.
inline std::string_view TakeWord(std::string_view& text) {
    text = Trim(text);
    return TakeUntil(text, ' ');
}

// False when the text is no number from low to high, and nothing else.
inline bool ReadNumber(std::string_view text, float& value, float low, float high) {
    float read = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc() || end != text.data() + text.size() || !(read >= low && read <= high)) return false;
    value = read;
    return true;
}

}  // namespace zel
