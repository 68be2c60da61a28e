// An asset pack: many named assets in one file, checked as a whole when it is opened.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

struct PackAsset {
    std::string path, type, bytes;
};

// The same assets give the same bytes on every machine.
std::string WritePack(std::string_view name, const std::vector<PackAsset>& assets);

class Pack {
  public:
    struct Entry {
        std::string path;  // in lower case
        std::string type;
        std::string_view stored;
        std::size_t size;
    };

    // Null, with the reason in the log, when the bytes are not a whole and sound pack.
    static std::shared_ptr<const Pack> Open(std::string bytes);

    const std::string& Name() const { return m_Name; }
    std::string_view Bytes() const { return m_Bytes; }  // the whole file
    std::uint32_t Crc() const { return m_Crc; }         // and its CRC-32
    const std::vector<Entry>& Entries() const { return m_Entries; }

    // By full path, or else by file name without its ending; in any letter case. An empty type takes any.
    const Entry* Find(std::string_view name, std::string_view type = {}) const;

    // An entry's own bytes; nothing when they can't be unpacked.
    std::optional<std::string> Read(const Entry& entry) const;

  private:
    Pack() = default;
    const char* Parse();

    std::string m_Bytes, m_Name;
    std::uint32_t m_Crc = 0;
    std::vector<Entry> m_Entries;
};

}  // namespace zel
