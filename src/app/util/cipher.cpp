/*
 * Empties the caches of downloaded packs and of web content, along with the version entries kept
 * in the preferences.
 */
#include "app/util/cipher.h"

#include "engine/net/pack_cache.h"
#include "engine/net/preferences.h"

namespace zel::NimbrelUtil {

void BundleCacheClean() {
    PlayerPackCache().Clear();
    constexpr std::string_view kVersions = "zq_assetbundleversioncache_";
    Preferences& preferences = GamePreferences();
    for (const std::string& key : preferences.Keys())
        if (key.size() > kVersions.size() && key.starts_with(kVersions)) preferences.Delete(key);
    // Written once, after all entries are gone.
    preferences.Flush();
}

void WWWCacheClean() { WebCacheFolder().Clear(); }

}  // namespace zel::NimbrelUtil
