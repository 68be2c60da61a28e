// Opening packs and taking out all their assets, beside reading the same assets as deflated files and inflating them.
#include <benchmark/benchmark.h>
#include <zlib.h>

#include <filesystem>
#include <random>

#include "engine/net/cipher.h"
#include "engine/net/files.h"
#include "engine/net/pack.h"
#include "engine/net/zip.h"

namespace zel {
namespace {

// Tables and templates shrink well, pictures and sounds don't.
std::string MakeAsset(std::mt19937& random, bool is_text) {
    // Text records are added whole, so a text asset may end a little above 100,000 bytes, while a
    // binary one ends exactly there. The generator is passed by reference, so successive assets
    // differ.
    std::string bytes;
    while (bytes.size() < 100'000)
        if (is_text)
            bytes += fmt::format("{{\"_id\":{},\"_name\":\"enemy_{}\",\"_hp\":{}}},", random() % 9999, random() % 99,
                                 random());
        else
            bytes += static_cast<char>(random());
    return bytes;
}

// Writes the same 200 assets twice, as one deflated file each and as a single pack, so that both
// benchmarks read equal content. It is built before the timed loops and clears its folder at the
// end.
struct Content {
    Folder folder{std::filesystem::temp_directory_path() / "zelvane-bench"};
    // Sum of the sizes before deflating. Both readers report their speed by it, which makes their
    // rates comparable.
    std::size_t size = 0;

    explicit Content(bool is_text) {
        // The fixed seed gives the same assets on every run.
        std::mt19937 random(1);
        std::vector<PackAsset> assets;
        for (int i = 0; i < 200; ++i) {
            assets.push_back({fmt::format("assets/{}.bin", i), "bytes", MakeAsset(random, is_text)});
            folder.Write(fmt::format("{}.z", i), Deflate(assets.back().bytes));
            size += assets.back().bytes.size();
        }
        folder.Write("all.pack", WritePack("all", assets));
    }
    ~Content() { folder.Clear(); }
};

void LoadPack(benchmark::State& state) {
    const Content content(state.range(0));
    for (auto _ : state) {
        // Reading the file and opening the pack are timed along with taking out the assets, as
        // InflateFiles times its file reads too.
        const auto pack = Pack::Open(content.folder.Read("all.pack").value());
        for (const Pack::Entry& entry : pack->Entries()) benchmark::DoNotOptimize(pack->Read(entry).value().data());
    }
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(content.size));
}

void InflateFiles(benchmark::State& state) {
    const Content content(state.range(0));
    // One buffer of 1 MiB serves all files. It has to be larger than the largest asset, about
    // 100,000 bytes.
    std::string bytes(1 << 20, '\0');
    for (auto _ : state)
        for (int i = 0; i < 200; ++i) {
            const std::string deflated = content.folder.Read(fmt::format("{}.z", i)).value();
            // uncompress takes the room in the buffer through this variable and leaves the
            // inflated length in it, so it is set anew for each file.
            uLongf size = bytes.size();
            uncompress(reinterpret_cast<Bytef*>(bytes.data()), &size, reinterpret_cast<const Bytef*>(deflated.data()),
                       deflated.size());
            benchmark::DoNotOptimize(bytes.data());
        }
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(content.size));
}

void DecipherPack(benchmark::State& state) {
    // The cipher is built outside the loop, so the time shown is that of deciphering 1 MiB and
    // leaves out the set-up from the pass phrase.
    const PackCipher cipher("pass phrase", "salt of packs");
    const std::string enciphered = cipher.Encipher(std::string(1 << 20, 'p'));
    for (auto _ : state) benchmark::DoNotOptimize(cipher.Decipher(enciphered).value().data());
    state.SetBytesProcessed(state.iterations() * static_cast<std::int64_t>(enciphered.size()));
}

// The argument becomes the is_text flag of Content: 1 for text, 0 for random bytes.
BENCHMARK(LoadPack)->ArgName("text")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);
BENCHMARK(InflateFiles)->ArgName("text")->Arg(1)->Arg(0)->Unit(benchmark::kMillisecond);
BENCHMARK(DecipherPack)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace zel
