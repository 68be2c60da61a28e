#pragma once

#include "engine/record/json.h"

namespace zel {

// A part of the player's record that goes back as it came.
struct Kept {
    std::string json = "{}";
};

template <>
struct Codec<Kept> : PlainCodec<Kept> {
    static void Write(JsonWriter& out, const Kept& kept) { out.Out() += kept.json; }
    static bool Read(JsonReader& in, Kept& kept) {
        const std::string_view raw = in.Raw();
        if (!in.Failure().empty()) return false;
        if (raw != "null") kept.json = raw;
        return true;
    }
    static bool Equal(const Kept& a, const Kept& b) { return a.json == b.json; }
};

}  // namespace zel
