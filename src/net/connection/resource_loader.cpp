/*
 * Loads pictures and pack assets over several frames, with loaders that a queue starts, repeats
 * and drops. Request begins a try and starts a coroutine; each try ends in finish, which calls
 * back on success and on cancelling but not on an error. ResourceQueue::Move reads the state that
 * this leaves behind: it asks again after a first error and cancels after a second or a timeout,
 * so a caller then gets an empty result.
 */
#include "net/connection/resource_loader.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/net/write_later.h"
#include "engine/object/clock.h"
#include "net/connection/asset_bundle_manager.h"
#include "net/connection/pack_tables.h"
#include "net/connection/sys_net.h"

namespace zel {

namespace {

std::string CacheFile(const std::string& url) { return std::to_string(TextHash(url)); }

}  // namespace

Ptr<Texture> TextureOf(const PackedAsset& asset) { return asset ? Texture::Read(asset->path, asset->bytes) : nullptr; }

// Clears the outcome and the time of the last try, so the same loader can be requested again.
void IResourceLoader::begin() {
    isActive = true;
    isEnd = isError = false;
    m_Time = 0;
    ++retryCount;
}
void IResourceLoader::finish(bool error, const Result& result) {
    // The first ending counts: a download that comes in after a cancel doesn't call back a second
    // time.
    if (isEnd) return;
    isActive = false;
    isEnd = true;
    isError = error;
    // An error stays silent here, because the queue may still try again.
    if (!error && m_Callback) m_Callback(result);
}

WWWTextureLoader::WWWTextureLoader(Ref<Component> host, std::string url, Callback callback)
    : IResourceLoader(host, std::move(callback)), m_Url(std::move(url)) {
    // Looked up once, when the loader is made; the queue lets such a loader start without waiting
    // for its turn.
    hasCache = WebCacheFolder().Has(CacheFile(m_Url));
}
void WWWTextureLoader::Request() {
    begin();
    // The coroutine gets its own share of the loader and so keeps it alive even after the queue
    // has dropped it.
    if (m_Host) load(*m_Host, shared_from_this());
}
void WWWTextureLoader::Cancel() {
    // A try that ended in an error has set this already, and finish would return without calling
    // back.
    isEnd = false;
    isCancel = true;
    finish(false, {});  // there is none
}

Routine WWWTextureLoader::load(Component& host, std::shared_ptr<WWWTextureLoader> loader) {
    WWWTextureLoader& self = *loader;
    const Folder cache = WebCacheFolder();
    const std::string file = CacheFile(self.m_Url);
    std::optional<std::string> bytes = cache.Read(file);
    const bool cached = bytes.has_value();
    if (!cached) {
        HttpCall call({.url = self.m_Url, .timeout = SysNet::kDownloadLimit});
        while (!call.IsDone()) {
            co_await NextFrame();
            // Cancelled in the meantime: the callback has been served, and the download is of no
            // more use.
            if (self.isEnd) co_return;
        }
        if (call.Result() == HttpResult::Success)
            bytes = call.Body();
        else
            LogWarning("{} {}({})", self.m_Url, call.Error(), call.Status());
    }
    const Ptr<Texture> texture = bytes ? Texture::Read(self.m_Url, *bytes) : nullptr;
    while (texture && !texture->IsReady()) {
        self.m_Time = 0;  // it has come; large drawings take a while to paint
        co_await NextFrame();
        if (self.isEnd) co_return;
    }
    if (!texture || texture->Width() == 0) {
        // A damaged file in the cache would fail each time; with it gone, the next try downloads
        // the picture.
        cache.Delete(file);
        self.finish(true);
        co_return;
    }
    // Kept only now that the bytes have proved to be a picture.
    if (!cached) WriteLater(cache, file, *bytes);
    self.finish(false, {texture, nullptr});
}

void WWWBundleLoader::Request() {
    begin();
    if (m_Host) load(*m_Host, shared_from_this());
}
void WWWBundleLoader::Cancel() {
    isEnd = false;
    isCancel = true;
    finish(false);
}

// An asset that the pack doesn't have still ends without an error, with an empty result, so it
// isn't tried again.
void WWWBundleLoader::take() {
    AssetBundleManager::GetAssetAsync(m_BundleName, m_AssetName,
                                      [self = shared_from_this()](const PackedAsset& asset, bool) {
                                          self->finish(false, {TextureOf(asset), asset});
                                      });
}

// Takes the asset at once if the pack is loaded. Otherwise it makes sure that the pack's name is
// known, fetching the server's list if need be, and then has the pack downloaded.
Routine WWWBundleLoader::load(Component& host, std::shared_ptr<WWWBundleLoader> loader) {
    WWWBundleLoader& self = *loader;
    if (AssetBundleManager::Contains(self.m_BundleName)) {
        self.take();
        co_return;
    }
    if (!PackTables::Get().m_AssetBundleNames.Contains(self.m_BundleName)) {
        // The resource version goes along as a parameter: version "0" asks for
        // "group_list.csv?t=0".
        const std::string base = NimbrelDef::GetResourceUrl(true) + "group_list.csv";
        HttpCall call({.url = fmt::format("{}{}t={}", base, base.find('?') == base.npos ? "?" : "&",
                                          PackTables::Get().m_ResourceVersion),
                       .timeout = SysNet::kDownloadLimit});
        while (!call.IsDone()) co_await NextFrame();
        PackTables& tables = PackTables::Get();  // others by now, if the player went back to the title
        // A failed call counts as an empty list; the name is then not found below, and the try
        // ends in an error.
        for (const PackOffer& offer : ReadPackOffers(call.Result() == HttpResult::Success ? call.Body() : "")) {
            // What is known already keeps its version and CRC; the list only adds to it.
            if (tables.m_AssetBundleNames.Contains(offer.id.name)) continue;
            tables.m_AssetBundleNames.Add(offer.id.name, offer.id);
            tables.m_AssetBundleCrcs[offer.id.name] = offer.crc;
        }
    }
    const PackId* pack = PackTables::Get().m_AssetBundleNames.Find(self.m_BundleName);
    // Comes after the tables are filled, so a list that was fetched serves other loaders even if
    // this one was cancelled.
    if (self.isEnd) co_return;
    if (!pack) {
        self.finish(true);
        co_return;
    }
    // Reports of mere progress carry neither completion nor an error and are passed over.
    AssetBundleManager::DownloadAssetBundle(
        {*pack}, 0, [loader](float, int, bool isComplete, const std::string& error, std::uint64_t) {
            if (isComplete)
                loader->take();
            else if (!error.empty())
                loader->finish(true);
        });
}

void ResourceQueue::Move() {
    constexpr int kPicturesAtOnce = 4;
    int pictures = 0;
    bool pack = false;
    // Callbacks may ask for more.
    for (std::size_t i = 0; i < m_Loaders.size(); ++i) {
        // Held by a pointer of its own and reached by index, because a callback that adds a loader
        // may move the list's storage.
        const std::shared_ptr<IResourceLoader> loader = m_Loaders[i];
        const bool waits = !loader->IsStart() && !loader->IsCancel();
        if (waits && loader->HasCache()) loader->Request();  // from the disk: takes no turn
        // With four pictures active ahead of it, a fifth is passed over: it isn't started, and its
        // time doesn't run either. One active pack holds up the packs behind it in the same way.
        if (loader->IsAssetBundle() ? pack : pictures >= kPicturesAtOnce) continue;
        if (loader->IsCancel()) {
            loader->Dispose();
        } else if (!loader->IsStart()) {
            loader->Request();
        } else if (loader->IsEnd()) {
            if (!loader->IsError())
                loader->Dispose();
            else if (loader->RetryCount() < 2)
                loader->Request();
            else
                loader->Cancel();
        } else {
            loader->Move(Clock::Delta());
            if (loader->IsTimeout()) loader->Cancel();
        }
        // Counted after the step, so a loader started just now takes a turn at once, and one that
        // has ended leaves its turn to those behind it.
        if (loader->IsActive() && loader->IsAssetBundle()) pack = true;
        if (loader->IsActive() && !loader->IsAssetBundle()) ++pictures;
    }
    // Removed only after the loop, which goes by index. Loaders that ended in an error stay, for
    // the next pass to repeat or cancel them.
    std::erase_if(m_Loaders,
                  [](const auto& loader) { return loader->IsCancel() || (loader->IsEnd() && !loader->IsError()); });
}

}  // namespace zel
