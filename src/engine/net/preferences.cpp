/*
 * Holds settings as keys and values in memory and saves them as one text file. The constructor
 * reads the file, or the backup if the file is broken; getters and setters work on the map alone,
 * and Flush hands the whole text to WriteLater. m_IsChanged says that the map is ahead of the
 * file, and a failed write sets it again. The device's and the game's settings are made on first
 * use, and again when the player's folder changes.
 */
#include "engine/net/preferences.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/write_later.h"

namespace zel {

// A line per value: its kind, key and value, parted by tabs. The last line tells that nothing was cut off.
namespace {

constexpr std::string_view kFirstLine = "preferences 1\n", kLastLine = "end\n";

// Keeps a value on its line and its tabs from parting it. The backslash is doubled too, or one
// before an "n" in the value would come back as a line break.
std::string Escape(std::string_view text) {
    std::string result;
    for (char c : text) switch (c) {
            case '\\':
                result += "\\\\";
                break;
            case '\n':
                result += "\\n";
                break;
            case '\t':
                result += "\\t";
                break;
            default:
                result += c;
        }
    return result;
}

std::string Unescape(std::string_view text) {
    std::string result;
    for (std::size_t i = 0; i < text.size(); ++i) {
        // A backslash at the very end stands for itself.
        if (text[i] != '\\' || i + 1 == text.size())
            result += text[i];
        else if (const char c = text[++i]; c == 'n')
            result += '\n';
        else
            result += c == 't' ? '\t' : c;
    }
    return result;
}

}  // namespace

std::string Preferences::Write(const Values& values) {
    std::string text(kFirstLine);
    for (const auto& [key, value] : values) {
        if (const int* number = std::get_if<int>(&value))
            text += fmt::format("int\t{}\t{}\n", Escape(key), *number);
        else
            text += fmt::format("text\t{}\t{}\n", Escape(key), Escape(std::get<std::string>(value)));
    }
    return text += kLastLine;
}

bool Preferences::Read(std::string_view text, Values& values) {
    // No values at all is valid: the line break of the first line then serves as the one before
    // "end".
    if (!text.starts_with(kFirstLine) || !text.ends_with("\nend\n")) return false;
    text.remove_prefix(kFirstLine.size());
    text.remove_suffix(kLastLine.size());
    while (!text.empty()) {
        std::string_view line = TakeUntil(text, '\n');
        const std::string_view kind = TakeUntil(line, '\t');
        std::string key = Unescape(TakeUntil(line, '\t'));
        if (kind == "text") {
            values[std::move(key)] = Unescape(line);
        } else if (const std::optional<int> number = ParseNumber(line); kind == "int" && number) {
            values[std::move(key)] = *number;
        } else {
            // One bad line fails the whole text, but the values read before it stay in the map:
            // the caller must clear it.
            return false;
        }
    }
    return true;
}

Preferences::Preferences(Folder folder, std::string file) : m_Folder(std::move(folder)), m_File(std::move(file)) {
    const std::optional<std::string> text = m_Folder.Read(m_File);
    // A file that is there but gives no text may still hold the player's settings, so Flush won't
    // write over it.
    m_IsUnreadable = !text && (m_Folder.Has(m_File) || m_Folder.HasFolder(m_File));
    m_IsNew = !text && !m_IsUnreadable;
    if (!text || Read(*text, m_Values)) return;
    LogError("{}/{} is broken; it is kept as {}.broken", m_Folder.Path(), m_File, m_File);
    m_Folder.Write(m_File + ".broken", *text);
    m_Values.clear();
    if (const auto backup = m_Folder.Read(m_File + ".backup"); backup && !Read(*backup, m_Values)) m_Values.clear();
    // Makes the next Flush put a whole file in place of the broken one.
    m_IsChanged = true;
}

Preferences::~Preferences() { FlushNow(); }

bool Preferences::Has(std::string_view key) const { return m_Values.find(key) != m_Values.end(); }

std::vector<std::string> Preferences::Keys() const {
    std::vector<std::string> keys;
    for (const auto& [key, value] : m_Values) keys.push_back(key);
    return keys;
}

std::string Preferences::GetText(std::string_view key, std::string_view fallback) const {
    const auto found = m_Values.find(key);
    // A value of the other kind counts as missing: there is no conversion between 5 and "5".
    const std::string* text = found == m_Values.end() ? nullptr : std::get_if<std::string>(&found->second);
    return text ? *text : std::string(fallback);
}

int Preferences::GetInt(std::string_view key, int fallback) const {
    const auto found = m_Values.find(key);
    const int* number = found == m_Values.end() ? nullptr : std::get_if<int>(&found->second);
    return number ? *number : fallback;
}

void Preferences::SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }
void Preferences::SetInt(std::string_view key, int value) { Set(key, value); }

void Preferences::Set(std::string_view key, std::variant<int, std::string> value) {
    const auto found = m_Values.find(key);
    if (found != m_Values.end() && found->second == value) return;
    m_Values.insert_or_assign(std::string(key), std::move(value));
    m_IsChanged = true;
}

void Preferences::Delete(std::string_view key) {
    const auto found = m_Values.find(key);
    if (found == m_Values.end()) return;
    m_Values.erase(found);
    m_IsChanged = true;
}

void Preferences::Flush() {
    // What found no room then is tried again.
    if (m_Written.valid() && m_Written.wait_for(std::chrono::seconds(0)) == std::future_status::ready) isWritten();
    if (!m_IsChanged || m_IsUnreadable) return;
    // The text is made here, so changes from now on aren't in it and set m_IsChanged anew.
    m_Written = WriteLater(m_Folder, m_File, Write(m_Values));
    m_IsChanged = false;
}
bool Preferences::FlushNow() {
    Flush();
    return isWritten();
}
bool Preferences::isWritten() {
    // Here get() waits for a write that is underway, which is why Flush first asks whether it has
    // finished.
    if (m_Written.valid() && !m_Written.get()) m_IsChanged = true;
    return !m_IsChanged;
}

// The outcome is not kept: a failed backup doesn't touch m_IsChanged.
void Preferences::WriteBackup() { WriteLater(m_Folder, m_File + ".backup", Write(m_Values)); }

namespace {

struct Held {
    std::unique_ptr<Preferences> preferences;
    std::string path;
} g_Device, g_Game;

// Follows the player's folder, which tests change.
Preferences& Current(Held& held, const char* file) {
    Folder folder = DataFolder();
    if (!held.preferences || held.path != folder.Path()) {
        held.path = folder.Path();
        // The old object is destroyed here and first writes its changes into its own, former
        // folder. References to it end with that.
        held.preferences = std::make_unique<Preferences>(std::move(folder), file);
    }
    return *held.preferences;
}

}  // namespace

Preferences& DevicePreferences() { return Current(g_Device, "device.prefs"); }
Preferences& GamePreferences() { return Current(g_Game, "game.prefs"); }
void ForgetPreferences() {
    // The destructors write what has changed; the next use reads the files again.
    for (Held* held : {&g_Device, &g_Game}) held->preferences.reset();
}

}  // namespace zel
