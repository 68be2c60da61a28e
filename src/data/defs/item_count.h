#pragma once

#include "engine/record/codec.h"

namespace zel {

inline constexpr int kGoldItem = 7777;  // as tables name gold

// An item and how many of it. Tables write both as one number: 1203.0005 is five of item 1203.
struct ItemIdCount {
    RECORD(ItemIdCount)
    int item_id = 0, count = 1;

    ItemIdCount() = default;
    explicit ItemIdCount(int id) : item_id(id) {}
    explicit ItemIdCount(double value);
    explicit ItemIdCount(float value);
    explicit ItemIdCount(std::string_view text);  // "1203_5"
};

}  // namespace zel
