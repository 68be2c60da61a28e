// The two ciphers that the servers speak. Keys are the caller's: they are settings.
#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace zel {

// Request bodies and small local files: AES-128 block by block, the last block filled with zeros, as Base64. The key
// has 16 characters. Zeros at the end of a text are lost on the way.
std::string EncipherText(std::string_view text, std::string_view key);
std::optional<std::string> DecipherText(std::string_view text, std::string_view key);

// Asset packs: Rijndael with blocks and key of 256 bits, chained, both made from a pass phrase. Making the key is slow
// on purpose, so keep the object.
class PackCipher {
  public:
    PackCipher(std::string_view password, std::string_view salt);

    std::string Encipher(std::string_view bytes) const;

    // Nothing when the bytes are damaged or were enciphered otherwise.
    std::optional<std::string> Decipher(std::string_view bytes) const;

  private:
    static constexpr int kWords = 8, kRounds = 14;
    using Block = std::array<std::uint32_t, kWords>;

    std::array<Block, kRounds + 1> m_Forward, m_Backward;
    Block m_Start;
};

}  // namespace zel
