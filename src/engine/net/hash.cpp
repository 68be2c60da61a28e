/*
 * Turns bytes into digests, checksums and printable text and back, and makes random identifiers.
 * Digests come raw from OpenSSL, so whoever wants text hands them on to Hex or Base64. Nothing is
 * kept between calls. A digest or random numbers that can't be had end in an Error, while
 * malformed Base64 text gives an empty optional.
 */
#include "engine/net/hash.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

#include "engine/base/checked.h"

namespace zel {

namespace {

const unsigned char* Raw(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (!EVP_Digest(bytes.data(), bytes.size(), digest, &size, kind, nullptr)) throw Error("digest not available");
    return {reinterpret_cast<char*>(digest), size};
}

}  // namespace

std::string Md5(std::string_view bytes) { return Digest(EVP_md5(), bytes); }
std::string Sha1(std::string_view bytes) { return Digest(EVP_sha1(), bytes); }

std::uint32_t Crc32(std::string_view bytes) { return static_cast<std::uint32_t>(crc32_z(0, Raw(bytes), bytes.size())); }

std::string Hex(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size() * 2);
    for (unsigned char c : bytes) text += {"0123456789abcdef"[c >> 4], "0123456789abcdef"[c & 15]};
    return text;
}

std::string Base64(std::string_view bytes) {
    static constexpr char kDigits[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
    // The text starts out full of "=", so the digits left unwritten are the padding. 4 bytes make
    // (4 + 2) / 3 * 4 = 8 characters.
    std::string text((bytes.size() + 2) / 3 * 4, '=');
    char* out = text.data();
    for (std::size_t i = 0; i < bytes.size(); i += 3) {
        const std::size_t count = std::min<std::size_t>(3, bytes.size() - i);
        std::uint32_t bits = 0;
        for (std::size_t k = 0; k < count; ++k) bits |= std::uint32_t{Raw(bytes)[i + k]} << (16 - 8 * k);
        // A group of count bytes needs count + 1 digits. The single byte 77 gives 77 << 16, whose
        // top digits are 19 and 16: "TQ==".
        for (std::size_t k = 0; k <= count; ++k) out[k] = kDigits[bits >> (18 - 6 * k) & 63];
        out += 4;
    }
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    static constexpr auto kValues = [] {
        std::array<std::int8_t, 256> values{};
        values.fill(-1);
        std::int8_t next = 0;
        for (char c = 'A'; c <= 'Z'; ++c) values[static_cast<std::size_t>(c)] = next++;
        for (char c = 'a'; c <= 'z'; ++c) values[static_cast<std::size_t>(c)] = next++;
        for (char c = '0'; c <= '9'; ++c) values[static_cast<std::size_t>(c)] = next++;
        values['+'] = next++;
        values['/'] = next++;
        return values;
    }();
    if (text.size() % 4) return std::nullopt;
    // Two at most: a third "=" stays, is no digit and has the text refused.
    for (int i = 0; i < 2 && text.ends_with('='); ++i) text.remove_suffix(1);

    std::string bytes;
    bytes.reserve(text.size() * 3 / 4);
    std::uint32_t bits = 0;
    int count = 0;
    for (unsigned char c : text) {
        if (kValues[c] < 0) return std::nullopt;
        bits = bits << 6 | static_cast<std::uint32_t>(kValues[c]);
        // The count is that of the bits still waiting; the cast drops those already written. For
        // "TQ" it goes 6, 12, then 4 as 1232 >> 4 gives 77, and the last 4 bits are dropped.
        if ((count += 6) >= 8) bytes += static_cast<char>(bits >> (count -= 8));
    }
    return bytes;
}

std::string NewUuid() {
    std::string bytes(16, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), 16) != 1) throw Error("no random numbers");
    bytes[6] = static_cast<char>((bytes[6] & 0x0f) | 0x40);  // version 4, variant 1
    bytes[8] = static_cast<char>((bytes[8] & 0x3f) | 0x80);
    std::string text = Hex(bytes);
    // From the back, so that an insertion doesn't shift the places still to come: 8-4-4-4-12.
    for (std::size_t at : {20, 16, 12, 8}) text.insert(at, 1, '-');
    return text;
}

}  // namespace zel
