// Digests and the texts that carry bytes. Digests are raw bytes: write them with Hex or Base64.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace zel {

std::string Md5(std::string_view bytes);   // 16 bytes
std::string Sha1(std::string_view bytes);  // 20 bytes
std::uint32_t Crc32(std::string_view bytes);

std::string Hex(std::string_view bytes);  // lower case
std::string Base64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

// Random, 36 characters in lower case.
std::string NewUuid();

}  // namespace zel
