// Reading texts that consist of fields.
#pragma once

#include <charconv>
#include <optional>
#include <string_view>
#include <vector>

namespace zel {

// Without the empty ones.
inline std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> fields;
    while (!text.empty()) {
        const std::string_view field = text.substr(0, text.find(separator));
        text.remove_prefix(std::min(field.size() + 1, text.size()));
        if (!field.empty()) fields.push_back(field);
    }
    return fields;
}

// A whole number, and nothing else.
template <class T = int>
std::optional<T> ParseNumber(std::string_view text) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace zel
