// The packs that players download, built from assets/ when the first server starts.
#pragma once

#include <map>
#include <optional>
#include <string>

namespace zel {

class PackShelf {
  public:
    static const PackShelf& Get();  // one for all servers of a program

    // "group_list.csv", "sound_list.csv" or a pack's name.
    const std::string* Find(const std::string& name) const;

  private:
    PackShelf();
    void Add(const std::string& name, std::string bytes);
    std::map<std::string, std::string> m_Files;
};

}  // namespace zel
