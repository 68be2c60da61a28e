/*
 * Enciphers and deciphers strings in two unrelated ways. The text pair fills up with zeros, hands
 * the blocks to OpenSSL and wraps the outcome in Base64. The pack cipher is worked out here,
 * because OpenSSL has no Rijndael with blocks of 256 bits: tables made at compile time drive one
 * round function for both directions. Its constructor derives and expands the keys once;
 * afterwards Encipher and Decipher only read them.
 */
#include "engine/net/cipher.h"

#include <openssl/evp.h>

#include "engine/base/checked.h"
#include "engine/net/hash.h"

namespace zel {

// ---- Texts ----

namespace {

constexpr std::size_t kTextBlock = 16;

// Both directions keep the length, which must be whole blocks.
std::string CipherBlocks(std::string bytes, std::string_view key, bool encipher) {
    // OpenSSL gets only a pointer to the key and reads 16 bytes from it, so a shorter view has to
    // be stopped here.
    if (key.size() != kTextBlock) throw Error("the text cipher needs a key of 16 characters");
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    // The blocks are replaced in place. With padding off, a single update gives out every whole
    // block, so no final call is needed.
    auto* data = reinterpret_cast<unsigned char*>(bytes.data());
    int size = 0;
    if (!context ||
        !EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr,
                           reinterpret_cast<const unsigned char*>(key.data()), nullptr, encipher) ||
        !EVP_CIPHER_CTX_set_padding(context.get(), 0) ||
        !EVP_CipherUpdate(context.get(), data, &size, data, static_cast<int>(bytes.size())))
        throw Error("text cipher not available");
    return bytes;
}

}  // namespace

std::string EncipherText(std::string_view text, std::string_view key) {
    std::string bytes(text);
    // Rounds up to whole blocks, the new characters being zeros: 17 becomes (17 + 15) / 16 * 16 =
    // 32, while 16 stays 16.
    bytes.resize((bytes.size() + kTextBlock - 1) / kTextBlock * kTextBlock);
    return Base64(CipherBlocks(std::move(bytes), key, true));
}

std::optional<std::string> DecipherText(std::string_view text, std::string_view key) {
    std::optional<std::string> bytes = FromBase64(text);
    if (!bytes || bytes->size() % kTextBlock) return std::nullopt;
    bytes = CipherBlocks(std::move(*bytes), key, false);
    // For a text of nothing but zeros the search gives npos, and npos + 1 wraps to 0, so
    // everything is erased.
    bytes->erase(bytes->find_last_not_of('\0') + 1);
    return bytes;
}

// ---- Packs ----

namespace {

// Doubles in the field of 256 elements that AES counts in: a bit pushed out at the top is folded
// back by 0x1b. So 0x40 gives 0x80, and 0x80 gives 0x1b.
constexpr std::uint8_t Twice(std::uint8_t x) { return static_cast<std::uint8_t>(x << 1 ^ (x & 0x80 ? 0x1b : 0)); }

// One direction of a round: a byte's replacement, and its share of a mixed column in the top row.
struct Table {
    std::uint8_t box[256];
    std::uint32_t mix[256];
};
struct Tables {
    Table forward, backward;
};

constexpr Tables kTables = [] {
    Tables tables{};
    const auto Add = [&](std::uint8_t x, std::uint8_t s) {
        const auto Word = [](int a, int b, int c, int d) {
            return static_cast<std::uint32_t>(a) << 24 | static_cast<std::uint32_t>(b << 16 | c << 8 | d);
        };
        tables.forward.box[x] = s;
        tables.forward.mix[x] = Word(Twice(s), s, s, Twice(s) ^ s);
        const std::uint8_t x2 = Twice(x), x4 = Twice(x2), x8 = Twice(x4);
        tables.backward.box[s] = x;
        tables.backward.mix[s] = Word(x8 ^ x4 ^ x2, x8 ^ x, x8 ^ x4 ^ x, x8 ^ x2 ^ x);
    };
    Add(0, 0x63);
    std::uint8_t x = 1, inverse = 1;
    do {  // x walks through all non-zero values by threes, its inverse the other way
        x ^= Twice(x);
        // Divides by three, so that x times inverse stays 1: in the first step x becomes 3, and
        // inverse goes from 1 over 3, 15 and 255 to 0xf6.
        for (int shift : {1, 2, 4}) inverse ^= static_cast<std::uint8_t>(inverse << shift);
        if (inverse & 0x80) inverse ^= 0x09;
        std::uint8_t s = 0x63;
        for (int turn = 0; turn < 5; ++turn) s ^= std::rotl(inverse, turn);
        Add(x, s);
    } while (x != 1);
    return tables;
}();

constexpr std::uint8_t Byte(std::uint32_t word, int row) { return static_cast<std::uint8_t>(word >> (24 - 8 * row)); }

// Rows 1, 2 and 3 of a block of eight columns move by 1, 3 and 4; backwards they move the other way.
template <int kDirection, class Block, std::size_t N>
Block Cipher(Block state, const std::array<Block, N>& keys, const Table& table) {
    // Counted in columns to the right, modulo 8: backwards 1 and 3 become 7 and 5, while 4 is its
    // own opposite.
    constexpr int kShift[] = {0, 1 * kDirection & 7, 3 * kDirection & 7, 4};
    const auto Source = [&](std::size_t column, int row) {
        return Byte(state[(column + static_cast<std::size_t>(kShift[row])) & 7], row);
    };
    Block next;
    for (std::size_t i = 0; i < 8; ++i) state[i] ^= keys[0][i];
    for (std::size_t round = 1; round < N - 1; ++round) {
        // Each lookup replaces a byte and spreads it over a column as if it stood in the top row;
        // the rotation moves that share to the byte's true row. The old state must stay whole
        // meanwhile, since each new column reads four old ones.
        for (std::size_t i = 0; i < 8; ++i)
            next[i] = keys[round][i] ^ table.mix[Source(i, 0)] ^ std::rotr(table.mix[Source(i, 1)], 8) ^
                      std::rotr(table.mix[Source(i, 2)], 16) ^ std::rotr(table.mix[Source(i, 3)], 24);
        state = next;
    }
    for (std::size_t i = 0; i < 8; ++i) {
        next[i] = 0;
        for (int row = 0; row < 4; ++row) next[i] = next[i] << 8 | table.box[Source(i, row)];
        next[i] ^= keys[N - 1][i];
    }
    return next;
}

template <class Block>
Block Load(const char* bytes) {
    Block block;
    std::memcpy(block.data(), bytes, sizeof block);
    // A column's first byte belongs in the highest bits, which takes a swap on a little-endian
    // machine: bytes 01 02 03 04 become 0x01020304.
    for (std::uint32_t& word : block) word = __builtin_bswap32(word);
    return block;
}
template <class Block>
void Save(Block block, char* bytes) {
    for (std::uint32_t& word : block) word = __builtin_bswap32(word);
    std::memcpy(bytes, block.data(), sizeof block);
}
template <class Block>
Block Xor(Block a, const Block& b) {
    for (std::size_t i = 0; i < a.size(); ++i) a[i] ^= b[i];
    return a;
}

}  // namespace

PackCipher::PackCipher(std::string_view password, std::string_view salt) {
    std::array<char, 2 * sizeof(Block)> derived;
    // The first 32 derived bytes are the key, the other 32 the start of the chain. The count of
    // 1000 is part of the format: with another one, existing packs no longer open.
    if (!PKCS5_PBKDF2_HMAC_SHA1(password.data(), static_cast<int>(password.size()),
                                reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                                1000, derived.size(), reinterpret_cast<unsigned char*>(derived.data())))
        throw Error("key derivation not available");
    m_Start = Load<Block>(derived.data() + sizeof(Block));

    const auto Replace = [](std::uint32_t word) {
        std::uint32_t result = 0;
        for (int row = 0; row < 4; ++row) result = result << 8 | kTables.forward.box[Byte(word, row)];
        return result;
    };
    m_Forward[0] = Load<Block>(derived.data());
    std::uint8_t constant = 1;
    for (std::size_t round = 1; round <= kRounds; ++round, constant = Twice(constant)) {
        const Block& last = m_Forward[round - 1];
        Block& next = m_Forward[round];
        // Words are made in order, since each needs its left neighbour. Word 4 gets a replacement
        // of its own because the key has eight words.
        next[0] = last[0] ^ Replace(std::rotl(last[7], 8)) ^ std::uint32_t{constant} << 24;
        for (std::size_t i = 1; i < 8; ++i) next[i] = last[i] ^ (i == 4 ? Replace(next[3]) : next[i - 1]);
    }

    // Backwards the mixing comes before the key, so the inner keys are unmixed once here.
    std::reverse_copy(m_Forward.begin(), m_Forward.end(), m_Backward.begin());
    for (std::size_t round = 1; round < kRounds; ++round)
        for (std::uint32_t& word : m_Backward[round]) {
            const std::uint32_t key = word;
            // The forward box cancels the replacement built into the backward mix table, which
            // leaves the unmixing alone.
            word = 0;
            for (int row = 0; row < 4; ++row)
                word ^= std::rotr(kTables.backward.mix[kTables.forward.box[Byte(key, row)]], 8 * row);
        }
}

std::string PackCipher::Encipher(std::string_view bytes) const {
    // From 1 to 32: 5 bytes get 27 more, and 32 bytes get a whole block more, so the last byte
    // tells the fill in every case.
    const std::size_t fill = sizeof(Block) - bytes.size() % sizeof(Block);
    std::string result(bytes);
    result.append(fill, static_cast<char>(fill));
    Block last = m_Start;
    for (std::size_t at = 0; at < result.size(); at += sizeof(Block)) {
        last = Cipher<1>(Xor(Load<Block>(&result[at]), last), m_Forward, kTables.forward);
        Save(last, &result[at]);
    }
    return result;
}

std::optional<std::string> PackCipher::Decipher(std::string_view bytes) const {
    if (bytes.empty() || bytes.size() % sizeof(Block)) return std::nullopt;
    std::string result(bytes);
    Block last = m_Start;
    for (std::size_t at = 0; at < result.size(); at += sizeof(Block)) {
        // Kept before Save overwrites it, because the next block is chained to the enciphered
        // form.
        const Block block = Load<Block>(&result[at]);
        Save(Xor(Cipher<-1>(block, m_Backward, kTables.backward), last), &result[at]);
        last = block;
    }
    const auto fill = static_cast<unsigned char>(result.back());
    if (fill == 0 || fill > sizeof(Block)) return std::nullopt;
    // Each of the last bytes must repeat the count. The start can't fall below zero, as there are
    // at least 32 bytes and the fill is at most 32.
    if (result.find_first_not_of(result.back(), result.size() - fill) != std::string::npos) return std::nullopt;
    result.erase(result.size() - fill);
    return result;
}

}  // namespace zel
