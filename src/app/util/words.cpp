/*
 * Sorts typed text character by character, using the Unicode categories of HarfBuzz. TakeCharacter
 * cuts a character off the front of the view, so each loop ends when the view is empty. Names are
 * tested by what OnlyWords would keep of them, codes are brought into one spelling.
 */
#include "app/util/words.h"

#include <hb.h>

#include "engine/base/text.h"

namespace zel {

namespace {

bool IsWordCharacter(std::uint32_t character) {
    // Names are counted and stored in 16-bit units; what needs two of them is no letter there.
    if (character > 0xFFFF) return false;
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
        case HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_TITLECASE_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_MODIFIER_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_DECIMAL_NUMBER:
        case HB_UNICODE_GENERAL_CATEGORY_CONNECT_PUNCTUATION:
            return true;
        default:
            return false;
    }
}

// The category alone isn't enough: the Hangul filler 0x3164 counts as a letter, so without the
// table a name made of it would look empty and still pass.
bool IsBlank(std::uint32_t character) {
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
        case HB_UNICODE_GENERAL_CATEGORY_CONTROL:
        case HB_UNICODE_GENERAL_CATEGORY_FORMAT:
        case HB_UNICODE_GENERAL_CATEGORY_LINE_SEPARATOR:
        case HB_UNICODE_GENERAL_CATEGORY_PARAGRAPH_SEPARATOR:
        case HB_UNICODE_GENERAL_CATEGORY_SPACE_SEPARATOR:
            return true;
        default:
            break;
    }
    // Letters and marks by their category, though nobody sees them.
    constexpr std::pair<std::uint32_t, std::uint32_t> kHidden[] = {
        {0x034F, 0x034F}, {0x115F, 0x1160}, {0x17B4, 0x17B5}, {0x180B, 0x180F},   {0x2800, 0x2800},
        {0x3164, 0x3164}, {0xFE00, 0xFE0F}, {0xFFA0, 0xFFA0}, {0xE0100, 0xE01EF},
    };
    return std::ranges::any_of(
        kHidden, [&](const auto& range) { return range.first <= character && character <= range.second; });
}

}  // namespace

std::string OnlyWords(std::string_view text) {
    std::string kept;
    while (!text.empty()) {
        // The view before the cut, less what is left after it, gives the bytes of this one
        // character, so they are copied as they were typed.
        const std::string_view rest = text;
        if (IsWordCharacter(TakeCharacter(text))) kept += rest.substr(0, rest.size() - text.size());
    }
    return kept;
}

// Empty text equals its own OnlyWords, so ShowsNothing has to turn it down first.
bool IsWord(std::string_view text) { return !ShowsNothing(text) && OnlyWords(text) == text; }

bool ShowsNothing(std::string_view text) {
    while (!text.empty())
        if (!IsBlank(TakeCharacter(text))) return false;
    return true;
}

std::string TypedCode(std::string_view text) {
    constexpr std::uint32_t kWide = 0xFF01 - '!';  // from a sign to its wide twin
    std::string code;
    while (!text.empty()) {
        std::uint32_t sign = TakeCharacter(text);
        if (IsBlank(sign)) continue;
        // Wide signs become plain ones before the capitals are made, or wide small letters would
        // stay small: 0xFF41 less 0xFEE0 is 0x61, "a", and then "A". Other signs go through
        // unchanged.
        if (sign >= '!' + kWide && sign <= '~' + kWide) sign -= kWide;
        if (sign >= 'a' && sign <= 'z') sign -= 'a' - 'A';
        AppendCharacter(code, sign);
    }
    return code;
}

}  // namespace zel
