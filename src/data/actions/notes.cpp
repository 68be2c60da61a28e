/*
 * Keeps short texts in the device's preferences, wrapped with the player's id and the number of
 * the record they were written under. Reading checks both before it hands the text out.
 */
#include "data/actions/notes.h"

#include "data/actions/action.h"
#include "data/player/user_game_data.h"
#include "engine/net/preferences.h"
#include "engine/record/fields.h"

namespace zel {

namespace {

struct Note {
    RECORD(Note)
    std::string player, text;
    std::int64_t modified = 0;
};

// Several may play on one device. Notes of older games bear the plain key.
std::string OwnKey(const std::string& key) { return key + ":" + CurrentPlayer().m_UID; }

std::int64_t RecordNumber() { return std::strtoll(CurrentPlayer().m_Modified.c_str(), nullptr, 10); }

}  // namespace

FIELDS(Note, player, text, modified)

void KeepNoteText(const std::string& key, const std::string& text) {
    Note note;
    note.player = CurrentPlayer().m_UID;
    note.text = text;
    note.modified = RecordNumber();
    GamePreferences().SetText(OwnKey(key), ToJson(note));
    GamePreferences().Flush();
}
std::optional<std::string> FindNoteText(const std::string& key) {
    Note note;
    // The player's own key wins; the plain one is read only as a fallback.
    const std::string kept = GamePreferences().GetText(OwnKey(key), GamePreferences().GetText(key));
    // A note written at record 120 counts at 120 or 130, but not at 110.
    const bool counts = !kept.empty() && ReadJson(kept, note) && note.player == CurrentPlayer().m_UID &&
                        note.modified <= RecordNumber();
    return counts ? std::optional(note.text) : std::nullopt;
}
void DropNote(const std::string& key) {
    // Both keys must go, or the plain one would show up again through the fallback.
    for (const std::string& each : {key, OwnKey(key)}) GamePreferences().Delete(each);
    GamePreferences().Flush();
}

}  // namespace zel
