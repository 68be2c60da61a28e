// JSON files as they were written: what records don't know of them, and what stands in them, however deep.
#pragma once

#include <functional>
#include <map>

#include "data/defs/check/tables.h"
#include "engine/record/json.h"

namespace zel {

// Reads a file into a record. Keys that mean nothing to it are told, and what it can't take to the log.
template <class T>
void ReadWritten(const std::string& file, std::string_view text, T& record, Problems& problems);

// What was read is written again: keys that are missing there mean nothing to the game.
void CheckKeys(JsonReader& given, JsonReader& known, const std::string& file, Problems& problems);

// Calls take(object, line) for all objects in a file, from inside out; their values are as they were written.
using WrittenObject = std::map<std::string, std::string_view>;
void ForEachObject(const std::string& file, const std::function<void(const WrittenObject&, int line)>& take);
inline int NumberIn(std::string_view value) { return std::atoi(std::string(value).c_str()); }

template <class T>
void ReadWritten(const std::string& file, std::string_view text, T& record, Problems& problems) {
    JsonReader in(text, Reading::Lenient, file);
    if (!OpsOf<T>().read(in, &record)) return problems.Report(file, 0, in.Failure());
    const std::string written = ToJson(record);
    JsonReader given(text, Reading::Lenient, file), known(written);
    CheckKeys(given, known, file, problems);
}

}  // namespace zel
