// What this device keeps for each of its players beside their record, so that it outlives the program.
//
//   KeepNoteText("told_day", today);
//   if (FindNoteText("told_day") != today) …
//
// A note belongs to the record as it is now. It is gone when that never came to be saved and an older one is played on.
#pragma once

#include <optional>
#include <string>

#include "engine/record/json.h"

namespace zel {

void KeepNoteText(const std::string& key, const std::string& text);
std::optional<std::string> FindNoteText(const std::string& key);
void DropNote(const std::string& key);

template <class Record>
std::optional<Record> FindNote(const std::string& key) {
    Record record;
    const std::optional<std::string> text = FindNoteText(key);
    return text && ReadJson(*text, record) ? std::optional(std::move(record)) : std::nullopt;
}

}  // namespace zel
