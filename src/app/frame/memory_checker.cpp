/*
 * Turns malloc's own figures into megabytes and texts at each Update.
 */
#include "app/frame/memory_checker.h"

#include <fmt/format.h>
#include <malloc.h>

namespace zel {

void MemoryChecker::Update() {
    const auto megabytes = [](std::size_t bytes) { return static_cast<float>(bytes >> 10) / 1024; };
    const struct mallinfo2 heap = mallinfo2();
    // Blocks that malloc maps singly are in hblkhd alone. Added here and to Total, they keep Used
    // plus Unused equal to Total.
    Used = megabytes(heap.uordblks + heap.hblkhd);
    Unused = megabytes(heap.fordblks);
    Total = megabytes(heap.arena + heap.hblkhd);
    UsedText = fmt::format("{:.1f} MB", Used);
    UnusedText = fmt::format("{:.1f} MB", Unused);
    TotalText = fmt::format("{:.1f} MB", Total);
}

}  // namespace zel
