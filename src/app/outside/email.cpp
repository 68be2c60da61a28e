/*
 * Checks an address by splitting it at its last '@' and testing both sides by hand-written scans.
 * The left side is either quoted text or a run of permitted signs. The right side is either four
 * bracketed groups of digits or labels separated by dots, each tested by IsLabel.
 */
#include "app/outside/email.h"

#include "app/util/words.h"

namespace zel {

namespace {

// Digits count as letters here.
bool IsLetter(char c) { return (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z'); }

bool IsLocalPart(std::string_view text) {
    if (text.empty()) return false;
    // At least one character must stand between the quotes, and a backslash may not escape the
    // closing one.
    if (text.front() == '"')  // anything within quotes
        return text.size() > 2 && text.back() == '"' && text[text.size() - 2] != '\\' && text.find('\n') == text.npos;
    constexpr std::string_view kSigns = "_-!#$%&'*+/=?^`{}|~.";
    return IsLetter(text.front()) && IsLetter(text.back()) && text.find("..") == text.npos &&
           std::all_of(text.begin(), text.end(), [&](char c) { return IsLetter(c) || kSigns.find(c) != kSigns.npos; });
}

// Of ASCII letters, digits and hyphens, or a word in any other script.
bool IsLabel(std::string_view text) {
    constexpr std::size_t kLongest = 63;
    if (text.empty() || text.size() > kLongest || text.front() == '-') return false;
    std::string rest;
    for (const char c : text) {
        if (c == '_') return false;
        if (c != '-') rest += c;
    }
    // Hyphens were taken out first, so IsWord judges only what lies between them; a label of
    // hyphens alone leaves it an empty text.
    return IsWord(rest);
}

// "[192.0.2.1]"
bool IsNumericAddress(std::string_view text) {
    if (!text.starts_with('[') || !text.ends_with(']')) return false;
    int groups = 1, digits = 0;
    for (const char c : text.substr(1, text.size() - 2)) {
        if (c == '.' ? digits == 0 : c < '0' || c > '9' || digits == 3) return false;
        digits = c == '.' ? 0 : digits + 1;
        groups += c == '.';
    }
    return groups == 4 && digits > 0;
}

bool IsDomain(std::string_view text) {
    if (IsNumericAddress(text)) return true;
    // The loop below stops once the text is used up, so it would not notice the empty label after
    // a final dot.
    if (text.ends_with('.')) return false;
    std::string_view label;
    int labels = 0;
    do {
        label = text.substr(0, text.find('.'));
        text.remove_prefix(std::min(label.size() + 1, text.size()));
        if (!IsLabel(label)) return false;
        ++labels;
    } while (!text.empty());
    // After the loop, label holds the last one. "a.co" passes with two labels; "localhost" fails
    // with one.
    return labels > 1 && label.size() >= 2 && label.size() <= 24 && label.back() != '-';
}

}  // namespace

bool RegexUtilities::IsValidEmail(std::string_view text) {
    // The last '@' divides the text because a quoted left side may contain others.
    const std::size_t at = text.rfind('@');
    return at != text.npos && IsLocalPart(text.substr(0, at)) && IsDomain(text.substr(at + 1));
}

}  // namespace zel
