// About a megabyte of a player's record, next to a well-known JSON library that reads the same text into its own tree.
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>
#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include "engine/record/fields.h"
#include "engine/record/json.h"

using namespace zel;

namespace {

struct Item {
    RECORD(Item)
    int _idx = 0, _item_id = 0, _level = 1;
    float _rate = 0.25f;
    bool _locked = false;
    std::string _name;
    List<int> _skills;
};
FIELDS(Item, _idx, _item_id, _level, _rate, _locked, _name, _skills)

struct Inventory {
    RECORD(Inventory)
    List<Ptr<Item>> _list;
    Dictionary<std::string, int> _count;
};
FIELDS(Inventory, _list, _count)

Inventory Full() {
    // Builds the same record at each call: 8000 items with numbers, fractions, text beyond ASCII
    // and short lists, so that the different paths of reader and writer all get work.
    Inventory inventory;
    for (int i = 0; i < 8000; ++i) {
        const Ptr<Item> item = Make<Item>();
        item->_idx = i;
        item->_item_id = 3000 + i % 300;
        item->_rate = static_cast<float>(i) / 7;
        item->_name = "ランタンの杖 " + std::to_string(i);
        item->_skills = {i, i + 1, i + 2};
        inventory._list.push_back(item);
        // Every tenth item, which makes 800 entries.
        if (i % 10 == 0) inventory._count["item" + std::to_string(i)] = i;
    }
    return inventory;
}

void Report(benchmark::State& state, const std::string& text) {
    // Bytes of the text times passes. As the four report the same text, their rates can be
    // compared directly, in whichever direction they work.
    state.SetBytesProcessed(static_cast<std::int64_t>(text.size() * state.iterations()));
}

void Read(benchmark::State& state) {
    // Made before the loop, so neither filling nor writing is timed.
    const std::string text = ToJson(Full());
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<Inventory>(text));
    Report(state, text);
}
void ReadElsewhere(benchmark::State& state) {
    const std::string text = ToJson(Full());
    for (auto _ : state) {
        // A new tree for each pass, so building and freeing it are timed, as they are for the
        // record in Read.
        rapidjson::Document document;
        document.Parse(text.c_str());
        benchmark::DoNotOptimize(document);
    }
    Report(state, text);
}
void Write(benchmark::State& state) {
    const Inventory inventory = Full();
    std::string text;
    for (auto _ : state) text = ToJson(inventory);
    // The length is that of the last pass; the text is empty before the loop.
    Report(state, text);
}
void WriteElsewhere(benchmark::State& state) {
    const std::string text = ToJson(Full());
    // Parsed once outside the loop, which leaves only the walk over the finished tree to be timed.
    rapidjson::Document document;
    document.Parse(text.c_str());
    for (auto _ : state) {
        rapidjson::StringBuffer buffer;
        rapidjson::Writer<rapidjson::StringBuffer> writer(buffer);
        document.Accept(writer);
        benchmark::DoNotOptimize(buffer);
    }
    Report(state, text);
}
BENCHMARK(Read)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadElsewhere)->Unit(benchmark::kMillisecond);
BENCHMARK(Write)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteElsewhere)->Unit(benchmark::kMillisecond);

}  // namespace
