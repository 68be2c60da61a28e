#pragma once

#include "app/frame/service.h"
#include "engine/net/pack_cache.h"
#include "engine/record/dictionary.h"

namespace zel {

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
        auto* tables = dynamic_cast<PackTables*>(Sys::DataStore().GetObject());
        return tables ? *tables : none;
    }

  protected:
    ~PackTables() = default;
};

}  // namespace zel
