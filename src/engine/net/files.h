// Whole files in the player's folders. Whatever happens while one is written, the old file or the new one is there.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

// Names are relative, with "/" between folders. They may come from outside: one that would leave the folder is refused,
// as if there were no such file.
class Folder {
  public:
    explicit Folder(std::string path) : m_Path(std::move(path)) {}

    const std::string& Path() const { return m_Path; }
    std::optional<std::string> PathOf(std::string_view name) const;

    bool Has(std::string_view name) const;
    bool HasFolder(std::string_view name) const;
    std::optional<std::string> Read(std::string_view name) const;

    bool IsWritable() const;
    // False, with the reason in the log, when the file could not be written. Missing folders are made.
    bool Write(std::string_view name, std::string_view bytes) const;

    void Delete(std::string_view name) const;
    void Clear() const;

    // Sorted names of the files right in a subfolder ("" is the folder itself); "*" and "?" stand for any text and any
    // character.
    std::vector<std::string> List(std::string_view subfolder = "", std::string_view filter = "*") const;

  private:
    std::string m_Path;
};

// What must last, what belongs to the computer's user rather than to a game, what can be fetched again, and the part of
// the latter that holds pictures from the web.
Folder DataFolder();
Folder ConfigFolder();
Folder CacheFolder();
Folder WebCacheFolder();

// True once, after a file that must last has found no room on the disk.
bool TakeDiskFull();

// Puts all of them into one folder, so that a test or a second player starts from nothing. The environment variable
// ZELVANE_HOME does the same.
void SetPlayerFolder(std::string path);

}  // namespace zel
