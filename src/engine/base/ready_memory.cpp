#include "engine/base/ready_memory.h"

#include <malloc.h>
#include <sys/mman.h>

#include <chrono>
#include <cstdlib>
#include <future>
#include <memory>
#include <vector>

namespace zel {

namespace {
constexpr std::size_t kBlock = 8 << 20, kPage = 4096;
constexpr int kBlocks = 3;

struct Freeing {
    void operator()(char* block) const { std::free(block); }
};
using Block = std::unique_ptr<char, Freeing>;

bool IsReady(const Block& block) {
    static std::vector<unsigned char> pages(kBlock / kPage - 1);
    char* const first = block.get() + kPage - reinterpret_cast<std::uintptr_t>(block.get()) % kPage;
    return mincore(first, pages.size() * kPage, pages.data()) != 0 ||
           std::ranges::all_of(pages, [](unsigned char page) { return page & 1; });
}

void WriteTo(char* block) {
    for (std::size_t at = 0; at < kBlock; at += kPage) static_cast<volatile char*>(block)[at] = 0;
}
}  // namespace

bool KeepMemoryReady() {
    constexpr int kPause = 4;  // frames
    static int frames = 0;
    static Block unready;
    static std::future<void> writing;
    static bool is_ready = false;
    const bool has_changed = writing.valid();
    if (has_changed) {
        if (writing.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        writing.get();
        unready = nullptr;  // whoever wants some next gets it from here
    } else if (++frames % kPause != 0) {
        return is_ready;
    }
    // Large blocks come from what was given back, and little more of that is kept than this needs. To return it takes
    // long, too, so that happens bit by bit. Other allocators go their own ways.
    constexpr int kLargest = 24 << 20, kKept = (kBlocks * kBlock) + (1 << 20), kBit = 4 << 20;
    static const bool is_kept =
        mallopt(M_MMAP_THRESHOLD, kLargest) && mallopt(M_TOP_PAD, kKept) && mallopt(M_TRIM_THRESHOLD, kKept + kBit);
    if (!is_kept) return false;
    std::array<Block, kBlocks> blocks;
    for (Block& block : blocks) block = Block(static_cast<char*>(std::malloc(kBlock)));
    // Asking the system costs as much as a whole frame; where nobody took anything, the same is there again.
    constexpr int kBetweenQuestions = 64;
    static std::array<char*, kBlocks> known;
    std::array<char*, kBlocks> now;
    std::ranges::transform(blocks, now.begin(), &Block::get);
    if (std::exchange(known, now) == now && !has_changed && frames % (kPause * kBetweenQuestions) != 0) return is_ready;
    const auto found = std::ranges::find_if(blocks, [](const Block& block) { return block && !IsReady(block); });
    is_ready = found == blocks.end();
    if (!is_ready) {
        unready = std::move(*found);
        writing = std::async(std::launch::async, WriteTo, unready.get());
    }
    return is_ready;
}

}  // namespace zel
