/*
 * Reads and writes single characters of UTF-8 text. Reading always takes at least one byte off, so
 * a loop over broken text still ends; the text must not be empty.
 */
#include "engine/base/text.h"

namespace zel {

char32_t TakeCharacter(std::string_view& text) {
    const unsigned char first = static_cast<unsigned char>(text.front());
    // 0x80 to 0xC1 can't begin a character: they are continuation bytes or would begin an overlong
    // form.
    const std::size_t length = first < 0x80   ? 1
                               : first < 0xC2 ? 0
                               : first < 0xE0 ? 2
                               : first < 0xF0 ? 3
                               : first < 0xF5 ? 4
                                              : 0;
    if (length == 0 || length > text.size()) return text.remove_prefix(1), U'\uFFFD';
    // Keeps the payload of the first byte: for three bytes, 0x7F >> 3 leaves the low four bits.
    char32_t code = length == 1 ? first : first & (0x7Fu >> length);
    for (std::size_t i = 1; i < length; ++i) {
        const unsigned char next = static_cast<unsigned char>(text[i]);
        // The byte that breaks the sequence stays in the text, as it may begin the next character.
        if ((next & 0xC0) != 0x80) return text.remove_prefix(i), U'\uFFFD';
        code = code << 6 | (next & 0x3F);
    }
    text.remove_prefix(length);
    return code;
}

void AppendCharacter(std::string& text, char32_t code) {
    const auto add = [&](char32_t byte) { text += static_cast<char>(byte); };
    if (code < 0x80) return add(code);
    if (code < 0x800) return add(0xC0 | code >> 6), add(0x80 | (code & 63));
    if (code < 0x10000) return add(0xE0 | code >> 12), add(0x80 | (code >> 6 & 63)), add(0x80 | (code & 63));
    add(0xF0 | code >> 18), add(0x80 | (code >> 12 & 63)), add(0x80 | (code >> 6 & 63)), add(0x80 | (code & 63));
}

}  // namespace zel
