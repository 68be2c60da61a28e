// Hashes and ciphers against known answers and against damage.
#include <gmock/gmock.h>

#include "engine/base/text.h"
#include "engine/net/cipher.h"
#include "engine/net/hash.h"

namespace zel {
namespace {

TEST(Hash, GivesTheKnownValues) {
    EXPECT_EQ(Hex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Hex(Sha1("abc")), "a9993e364706816aba3e25717850c26c9cd0d89d");
    EXPECT_EQ(Crc32("123456789"), 0xcbf43926u);
    // The hash is returned as a signed number, so the known value is cast before it is compared.
    EXPECT_EQ(TextHash("a"), static_cast<std::int32_t>(0xe40c292cu));
    // A random UUID has a 4 at the start of its third group and 8, 9, a or b at the start of the
    // fourth.
    EXPECT_THAT(NewUuid(),
                testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_NE(NewUuid(), NewUuid());
}

TEST(Base64, KeepsBytesAndRefusesOtherTexts) {
    // Lengths from 0 to 3 cover each kind of padding, and the last text has bytes that are no
    // valid UTF-8.
    for (const char* text : {"", "f", "fo", "foo", "\xff\xfe\x3f"}) EXPECT_EQ(FromBase64(Base64(text)), text);
    EXPECT_EQ(Base64("fo"), "Zm8=");
    // Missing padding, two texts in a row, spaces and line ends are refused, not skipped.
    for (const char* text : {"Zm8", "Zm8=Zm8=", "Zm 8", "====", "Zm8\n"}) EXPECT_EQ(FromBase64(text), std::nullopt);
}

constexpr std::string_view kKey = "000102030405060f";

TEST(TextCipher, FillsWithZerosAndDropsThem) {
    const struct {
        std::string_view text;
        // The bytes are filled up to blocks of 16. Sixteen letters need no further block and give
        // 24 characters, seventeen need 32 bytes and give 44, and the Japanese text has 36 bytes,
        // which become 48 and then 64 characters.
        std::size_t length;  // in Base64
    } cases[] = {{"", 0}, {"sixteen letters.", 24}, {"seventeen letters", 44}, {"補給物資を受け取りました", 64}};
    for (const auto& [text, length] : cases) {
        const std::string enciphered = EncipherText(text, kKey);
        EXPECT_EQ(enciphered.size(), length);
        EXPECT_EQ(DecipherText(enciphered, kKey), text);
    }
    EXPECT_EQ(EncipherText("sixteen letters.", kKey), "p6TdZq/cPOxlac8P0rmmrw==");
    // Zeros at the end of a text can't be told from the filling and are lost.
    EXPECT_EQ(DecipherText(EncipherText(std::string_view("a \0\0", 4), kKey), kKey), "a ");
    // The second is proper Base64, but its two bytes are no whole block.
    for (const char* damaged : {"no text", "Zm8="}) EXPECT_EQ(DecipherText(damaged, kKey), std::nullopt);
}

TEST(PackCipher, GivesTheKnownBytes) {
    const PackCipher cipher("pass phrase", "salt of packs");
    const std::string plain = "The inner pack, 中身 of two blocks", enciphered = cipher.Encipher(plain);
    EXPECT_EQ(Hex(enciphered),
              "fb6985e366b399201b06ff45dc0ef3f6bf389af3a4d84a5b0d36f32822ce2112"
              "dc2831e459066a53a0ec2c75afc442b0db1a0e2c42a1a5d9a3c1df103302ffb2");
    EXPECT_EQ(cipher.Decipher(enciphered), plain);
    // Unlike the text cipher, this one adds a whole block of 32 when the bytes already fill one.
    EXPECT_EQ(cipher.Encipher(std::string(32, 'x')).size(), 64u);

    EXPECT_EQ(cipher.Decipher(""), std::nullopt);
    EXPECT_EQ(cipher.Decipher(enciphered.substr(1)), std::nullopt);
    EXPECT_EQ(PackCipher("another", "salt of packs").Decipher(enciphered), std::nullopt);
}

}  // namespace
}  // namespace zel
