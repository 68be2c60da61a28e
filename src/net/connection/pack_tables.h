#pragma once

#include "engine/net/pack_cache.h"
#include "engine/object/service.h"
#include "engine/record/dictionary.h"

namespace zel {

// One line of the server's list of packs: "name,crc,version,size".
struct PackOffer {
    PackId id;
    std::uint32_t crc;
    std::uint64_t size;  // 0 when it isn't told
};
std::vector<PackOffer> ReadPackOffers(std::string_view text);

// The packs that the server offers, by name, and how to load them. The data store is one.
class PackTables {
  public:
    Dictionary<std::string, PackId> m_AssetBundleNames;
    Dictionary<std::string, std::uint32_t> m_AssetBundleCrcs;
    std::string m_ResourceVersion = "0", m_BundleVersion = "1000";
    bool m_IsAssetBundleLoaded = false;                                       // all that the game needs is there
    bool m_IsNewAssetBundleLoad = false, m_IsNewAssetBundleDownload = false;  // several at once

    // What the game runs with before there is a data store.
    static PackTables& Get() {
        static struct : PackTables {
        } none;
        auto* tables = Offered<PackTables>();
        return tables ? *tables : none;
    }

  protected:
    ~PackTables() = default;
};

}  // namespace zel
