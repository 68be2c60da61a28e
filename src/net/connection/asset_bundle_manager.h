// Asset packs: downloads them, loads them from the cache, and hands out what is in them.
#pragma once

#include "engine/net/pack.h"
#include "engine/net/pack_cache.h"
#include "engine/object/component.h"
#include "engine/record/dictionary.h"

namespace zel {

// An asset of a loaded pack.
using PackedAsset = std::shared_ptr<const PackAsset>;

class AssetBundleManager : public Component {
    COMPONENT(AssetBundleManager, Component)
    static constexpr float REDIRECT_WAIT_SECONDS = 3;
    static constexpr const char* CRYPTO_SIGN =
        "____cryptosign____";  // with the pack's name, an asset of enciphered ones

    // How far a file is, from 0 to 1, and how many bytes came since the last report. An error ends the job.
    using OnDownloadProgressUpdate = std::function<void(float progress, int fileIndex, bool isComplete,
                                                        const std::string& error, std::uint64_t bytes)>;
    // Set it to stop a job of several downloads.
    using Cancel = std::shared_ptr<bool>;
    using OnDownloadProgressUpdate2 = std::function<void(float progress, const PackId& pack, bool isComplete,
                                                         const std::string& error, std::uint64_t bytes, Cancel cancel)>;
    using CheckAsset = std::function<bool(const std::string& bundle_name, std::uint64_t size)>;
    using OnAsyncLoadAssetComplete = std::function<void(PackedAsset asset, bool isSuccess)>;

    static void Initialize(const std::string& assetBundleDirectoryURL);
    static const std::string& AssetBundleDirectoryURL() { return baseURL; }

    // One after another from `restart` on, or up to four at once. Each is tried six times.
    static void DownloadAssetBundle(std::vector<PackId> packs, int restart, OnDownloadProgressUpdate update,
                                    CheckAsset check = {});
    static void DownloadAssetBundleTask(std::vector<PackId> packs, OnDownloadProgressUpdate2 update,
                                        CheckAsset check = {});
    // From the cache alone. A pack that can't be loaded is reported by its name in place of an error, and the rest goes
    // on.
    static void LoadAssetBundle(std::vector<PackId> packs, OnDownloadProgressUpdate update);
    // A pack that is being downloaded just now is waited for.
    static void LoadAssetBundle(const PackId& pack, OnDownloadProgressUpdate update);

    static PackedAsset GetAsset(const std::string& bundleName, const std::string& assetName);
    static void GetAssetAsync(const std::string& bundleName, const std::string& assetName, OnAsyncLoadAssetComplete cb);
    static std::shared_ptr<const Pack> GetBundle(const std::string& bundleName);
    static bool Contains(const std::string& bundleName);
    static std::vector<std::string> GetAllAssetBundleName();
    // What was taken out of a pack stays with its owners.
    static void Unload();
    static void Unload(const std::string& bundleName);

    // What is remembered of a cached pack: "CRC|address|version".
    static std::string VersionKey(const std::string& bundle_name) {
        return "zq_assetbundleversioncache_2_" + bundle_name;
    }

  private:
    struct Job;
    struct Fetch;
    static Routine download(AssetBundleManager& self, std::shared_ptr<Job> job);
    static Routine downloadTask(AssetBundleManager& self, std::vector<PackId> packs, OnDownloadProgressUpdate2 update,
                                CheckAsset check);
    static Routine load(AssetBundleManager& self, std::vector<PackId> packs, OnDownloadProgressUpdate update);
    static Routine fetch(AssetBundleManager& self, std::shared_ptr<Fetch> fetch);
    static std::shared_ptr<const Pack> decrypt(std::shared_ptr<const Pack> outer);

    static inline std::string baseURL;
    static inline Ref<AssetBundleManager> instance;
    static inline Dictionary<std::string, std::shared_ptr<const Pack>> bundleDic;
    static inline std::vector<std::shared_ptr<Job>> downloadStack;
    // Those who want a pack that a job is downloading, by its name.
    static inline std::vector<std::pair<std::string, OnDownloadProgressUpdate>> duplicateLoadStack;
};

}  // namespace zel
