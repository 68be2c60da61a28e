// Small lasting values by key. Main thread only.
#pragma once

#include <future>
#include <map>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/net/files.h"

namespace zel {

class Preferences {
  public:
    // A broken file is set aside under another name; its backup copy takes its place, or else nothing does. One that
    // can't be read at all is left alone, and nothing is written.
    Preferences(Folder folder, std::string file);
    Preferences(const Preferences&) = delete;
    ~Preferences();

    bool IsNew() const { return m_IsNew; }  // no file was there at all

    bool Has(std::string_view key) const;
    std::vector<std::string> Keys() const;

    // The fallback stands in for a missing value and for one of the other type.
    std::string GetText(std::string_view key, std::string_view fallback = "") const;
    int GetInt(std::string_view key, int fallback = 0) const;

    void SetText(std::string_view key, std::string_view value);
    void SetInt(std::string_view key, int value);
    void Delete(std::string_view key);

    // Changes go to the disk here, or at the end of the run. The game doesn't wait for that.
    void Flush();
    bool FlushNow();  // it does, and hears whether they are there
    void WriteBackup();

  private:
    using Values = std::map<std::string, std::variant<int, std::string>, std::less<>>;

    void Set(std::string_view key, std::variant<int, std::string> value);
    bool isWritten();
    static std::string Write(const Values& values);
    static bool Read(std::string_view text, Values& values);

    Folder m_Folder;
    std::string m_File;
    Values m_Values;
    std::future<bool> m_Written;  // the last time
    bool m_IsChanged = false, m_IsNew = false, m_IsUnreadable = false;
};

// Who this device is; and everything else that the game remembers outside of the player's record.
Preferences& DevicePreferences();
Preferences& GamePreferences();
void ForgetPreferences();  // the files are read again

}  // namespace zel
