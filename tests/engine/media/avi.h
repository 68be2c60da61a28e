// A small film for tests: frames of one colour each, four a second, and a tone as long as they last.
#pragma once

#include <cmath>
#include <cstdint>
#include <string>
#include <vector>

namespace zel {

// Builds the file from the inside out, since a chunk tells its length before its content. The
// colours are 0xRRGGBB, and the result is the whole file as bytes.
inline std::string MakeAvi(const std::vector<std::uint32_t>& colours) {
    // A row takes 3 * 16 = 48 bytes, a multiple of 4, so it needs no padding. Chunk sizes here are
    // even, which spares the padding byte of RIFF; other measures could need both.
    constexpr std::uint32_t kWidth = 16, kHeight = 8, kFrame = 3 * kWidth * kHeight, kRate = 8000,
                            kSound = kRate / 4 * 2;
    // Writes the lowest byte first: 300 becomes 2C 01 00 00. With size 3 a colour comes out as
    // blue, green, red, the order in the file.
    const auto number = [](std::uint32_t value, int size = 4) {
        std::string bytes;
        for (; size-- > 0; value >>= 8) bytes += static_cast<char>(value & 255);
        return bytes;
    };
    const auto numbers = [&](std::initializer_list<std::uint32_t> values) {
        std::string bytes;
        for (const std::uint32_t value : values) bytes += number(value);
        return bytes;
    };
    const auto chunk = [&](const std::string& name, const std::string& bytes) {
        return name + number(static_cast<std::uint32_t>(bytes.size())) + bytes;
    };
    const auto list = [&](const std::string& name, const std::string& bytes) { return chunk("LIST", name + bytes); };
    const auto count = static_cast<std::uint32_t>(colours.size());

    std::string frames;
    // Goes on from frame to frame, so the tone has no jumps. Steps of 0.3 at 8000 samples a second
    // give about 382 Hz.
    double angle = 0;
    for (const std::uint32_t colour : colours) {
        std::string picture, sound;
        for (std::uint32_t i = 0; i < kWidth * kHeight; ++i) picture += number(colour, 3);
        for (std::uint32_t i = 0; i < kRate / 4; ++i)
            sound += number(static_cast<std::uint32_t>(static_cast<int>(8000 * std::sin(angle += 0.3))), 2);
        // The digits are the numbers of the streams, so the video list has to stay before the
        // audio list.
        frames += chunk("00db", picture) + chunk("01wb", sound);
    }
    const std::string video =
        chunk("strh", "vids" + numbers({0, 0, 0, 0, 1, 4, 0, count, kFrame, 0, 0}) + numbers({0, 0})) +
        chunk("strf", numbers({40, kWidth, kHeight}) + number(1, 2) + number(24, 2) + numbers({0, kFrame, 0, 0, 0, 0}));
    const std::string audio =
        chunk("strh", "auds" + numbers({0, 0, 0, 0, 1, kRate, 0, count * kRate / 4, kSound, 0, 2}) + numbers({0, 0})) +
        chunk("strf", number(1, 2) + number(1, 2) + numbers({kRate, 2 * kRate}) + number(2, 2) + number(16, 2));
    const std::string head =
        chunk("avih", numbers({250000, 0, 0, 0, count, 0, 2, kFrame, kWidth, kHeight, 0, 0, 0, 0}));
    return chunk("RIFF",
                 "AVI " + list("hdrl", head + list("strl", video) + list("strl", audio)) + list("movi", frames));
}

}  // namespace zel
