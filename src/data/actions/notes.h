// What the server hasn't confirmed yet, kept on this device so that it outlives the program.
//
//   KeepNote("untold_gacha", message);
//   if (const auto message = FindNote<Message>("untold_gacha")) …
//
// A note belongs to the player's record as it is now. It is gone with another player, or when that record never came to
// be saved and an older one is played on.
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
