// Downloaded asset packs, kept by name and version. There is no start-up to wait for.
#pragma once

#include "engine/net/files.h"
#include "engine/net/http.h"

namespace zel {

class Pack;

struct PackId {
    std::string name;  // "atlas/uiagent_01"
    std::string hash;  // the version: 32 hexadecimal digits
};

class PackCache {
  public:
    explicit PackCache(Folder folder) : m_Folder(std::move(folder)) {}

    bool Has(const PackId& id) const;
    bool Store(const PackId& id, std::string_view bytes) const;
    std::optional<std::string> Read(const PackId& id) const;
    void Remove(const PackId& id) const;
    void RemoveOtherVersions(const PackId& id) const;
    void Clear() const;

    // Whoever tidies cache folders goes by the files' dates.
    void MarkUsed(const PackId& id) const;

  private:
    std::optional<std::string> ReadWithin(const std::string& file) const;
    friend class PackCall;
    // Empty, and so no file at all, when the hash is none.
    static std::string FileOf(const PackId& id, std::string_view ending = ".pack");

    Folder m_Folder;
};

// The cache that the game uses.
PackCache PlayerPackCache();

// Fetches a pack from the cache, or else from the address; then it is checked and stored. What a broken download
// brought is kept for the next try in the same run, which asks for the rest only.
class PackCall : public HttpCall {
  public:
    // The CRC-32 is that of the whole file.
    PackCall(PackCache cache, PackId id, std::uint32_t crc, HttpRequest request);

    // Null until done, and after an error.
    std::shared_ptr<const Pack> GetPack() const;

  private:
    static std::shared_ptr<Transfer> Plan(PackCache cache, PackId id, std::uint32_t crc, HttpRequest request);
};

}  // namespace zel
