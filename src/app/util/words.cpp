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

}  // namespace

std::string OnlyWords(std::string_view text) {
    std::string kept;
    while (!text.empty()) {
        const std::string_view rest = text;
        if (IsWordCharacter(TakeCharacter(text))) kept += rest.substr(0, rest.size() - text.size());
    }
    return kept;
}

bool IsWord(std::string_view text) { return !text.empty() && OnlyWords(text) == text; }

}  // namespace zel
