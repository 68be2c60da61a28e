/*
 * Brings asset packs from the server into the player's cache, keeps the opened ones in bundleDic
 * and hands out assets from there. Downloads run either one by one, in download, or several at
 * once, in downloadTask; both leave the work on a single pack to fetch, which also writes a
 * version record into the preferences. With that record load can later open the pack from the
 * cache. Initialize has to come first: until then, requests to download or load are dropped
 * without a callback.
 */
#include "net/connection/asset_bundle_manager.h"

#include "app/frame/timer.h"
#include "data/defs/log_parameter.h"
#include "data/defs/settings.h"
#include "engine/base/log.h"
#include "engine/net/cipher.h"
#include "engine/net/preferences.h"
#include "engine/object/clock.h"
#include "net/connection/pack_tables.h"
#include "net/connection/sys_net.h"

namespace zel {

FIELDS(AssetBundleManager)

// Downloads one after another, and who waits for one of them.
struct AssetBundleManager::Job {
    // restart is the index in packs to begin with. The job stays in downloadStack while it runs,
    // which is how LoadAssetBundle finds out that a pack is on its way.
    std::vector<PackId> packs;
    int restart;
    OnDownloadProgressUpdate update;
    CheckAsset check;
};

// One pack on its way.
struct AssetBundleManager::Fetch {
    PackId pack;
    CheckAsset check;
    std::function<void(float progress, const std::string& error, std::uint64_t bytes)> report;
    // A flag of its own unless downloadTask puts in the one its fetches share; under download
    // nobody sets it.
    Cancel cancel = std::make_shared<bool>(false);
    // done is set on success and failure alike, failed only on the latter. The starter reads them,
    // as fetch itself returns nothing.
    bool failed = false, done = false;
    std::string error;
};

namespace {

// Repeats come on top of the first try, so a pack is asked for up to six times.
constexpr int kRepeats = 5, kAtOnce = 4;
constexpr float kStall = 5;  // seconds without a new byte
constexpr const char* kFailure = "assetの読み込みに失敗しました";

HttpRequest RequestOf(std::string url) {
    // These headers tell caches on the way not to answer from their store.
    return {.url = std::move(url),
            .headers = {
                {"Cache-Control", "no-cache, no-store, must-revalidate"}, {"Pragma", "no-cache"}, {"Expires", "0"}}};
}

struct Version {
    std::uint32_t crc = 0;
    std::string url;
};
// Reads the record "crc|address|hash" that fetch writes; nothing without a bar. The address runs
// from the first bar to the last, so "77|ADDR|ab" gives 77 and ADDR. With a single bar the length
// wraps round to the greatest value, and substr takes all that is left.
std::optional<Version> VersionOf(const std::string& bundle_name) {
    const std::string text = GamePreferences().GetText(AssetBundleManager::VersionKey(bundle_name));
    const std::size_t bar = text.find('|');
    if (bar == text.npos) return {};
    return Version{static_cast<std::uint32_t>(std::strtoul(text.c_str(), nullptr, 10)),
                   text.substr(bar + 1, text.rfind('|') - bar - 1)};
}

// A download must not be answered by what an older version left behind.
void TidyCache(const PackId& pack, std::uint32_t crc) {
    // Without a record nothing is known of the cached pack, so it is removed. A recorded crc of 0
    // counts as another version, even where the new one is 0 as well.
    const std::optional<Version> version = VersionOf(pack.name);
    if (!version)
        PlayerPackCache().Remove(pack);
    else if (version->crc == 0 || version->crc != crc)
        PlayerPackCache().RemoveOtherVersions(pack);
}

// The operators hear of packs that arrive but are no packs.
void ReportDamaged(const PackCall& call, const std::string& url, const char* doing) {
    if (call.Result() != HttpResult::DataError) return;
    Sys::Net()->SendActivityLog("www_error_bundle", {{"url", url},
                                                     {"param", doing},
                                                     {"error", call.Error()},
                                                     {"nw_type", static_cast<int>(NetworkReachability())}});
}

}  // namespace

void AssetBundleManager::Initialize(const std::string& assetBundleDirectoryURL) {
    // Set on every call, so a later one changes the address for coming fetches while the object
    // stays the same.
    baseURL = assetBundleDirectoryURL;
    if (instance) return;
    const Ref<SceneObject> object = SceneObject::New("AssetBundleManager");
    instance = object->Add<AssetBundleManager>();
    object->Keep();
}

void AssetBundleManager::DownloadAssetBundle(std::vector<PackId> packs, int restart, OnDownloadProgressUpdate update,
                                             CheckAsset check) {
    if (!instance) return;
    // The job is on the stack before its routine starts, so that a load asked for in between finds
    // it. A negative restart begins at the first pack.
    downloadStack.push_back(
        std::make_shared<Job>(Job{std::move(packs), std::max(restart, 0), std::move(update), std::move(check)}));
    download(*instance, downloadStack.back());
}
void AssetBundleManager::DownloadAssetBundleTask(std::vector<PackId> packs, OnDownloadProgressUpdate2 update,
                                                 CheckAsset check) {
    if (instance) downloadTask(*instance, std::move(packs), std::move(update), std::move(check));
}
void AssetBundleManager::LoadAssetBundle(std::vector<PackId> packs, OnDownloadProgressUpdate update) {
    if (instance) load(*instance, std::move(packs), std::move(update));
}
void AssetBundleManager::LoadAssetBundle(const PackId& pack, OnDownloadProgressUpdate update) {
    // A pack that belongs to a running job isn't loaded: the callback is parked until download has
    // finished the whole job, even if this pack has arrived already. Only names are compared, not
    // hashes.
    for (const std::shared_ptr<Job>& job : downloadStack)
        for (const PackId& each : job->packs)
            if (each.name == pack.name) return duplicateLoadStack.push_back({pack.name, std::move(update)});
    LoadAssetBundle(std::vector{pack}, std::move(update));
}

// The job is taken by value, so the routine shares it even after it has left downloadStack.
Routine AssetBundleManager::download(AssetBundleManager& self, std::shared_ptr<Job> job) {
    const int count = static_cast<int>(job->packs.size());
    for (int i = job->restart; i < count; ++i) {
        const PackId& pack = job->packs[static_cast<std::size_t>(i)];
        if (Contains(pack.name)) continue;
        const auto each = std::make_shared<Fetch>();
        each->pack = pack;
        each->check = job->check;
        // i counts in the full list, skipped packs included. After an error at index 1, a caller
        // can pass 1 as restart and go on from there.
        each->report = [job, i](float progress, const std::string& error, std::uint64_t bytes) {
            job->update(progress, i, false, error, bytes);
        };
        co_await fetch(self, each);
        // fetch has reported the error already, so no closing update follows. Leaving the stack
        // lets later loads of these packs go to the cache again.
        if (each->failed) {
            co_return (void) std::erase(downloadStack, job);  // whoever needs one of its packs waits for another try
        }
    }
    // Taken off before the callbacks run: one that asks for a pack of this job would otherwise be
    // parked behind a job that is over.
    std::erase(downloadStack, job);
    job->update(1, count, true, "", 0);
    // The callbacks are collected first and called after the removal, since they may park new
    // entries in the very list that is being searched.
    std::vector<OnDownloadProgressUpdate> waited;
    std::erase_if(duplicateLoadStack, [&](const auto& waiting) {
        const bool is_here =
            std::ranges::any_of(job->packs, [&](const PackId& each) { return each.name == waiting.first; });
        if (is_here) waited.push_back(waiting.second);
        return is_here;
    });
    for (const OnDownloadProgressUpdate& update : waited) update(1, 0, true, "", 0);
}

Routine AssetBundleManager::downloadTask(AssetBundleManager& self, std::vector<PackId> packs,
                                         OnDownloadProgressUpdate2 update, CheckAsset check) {
    LogInfo("AssetBundleDownloadTask Start {}", packs.size());
    // Handed to update with each report. Once the caller sets it to true, this loop ends without a
    // closing update, and the running fetches abort.
    const Cancel cancel = std::make_shared<bool>(false);
    std::vector<std::shared_ptr<Fetch>> running;
    // Each frame drops the finished fetches and fills the free places, up to four. With six packs,
    // four start together and the fifth follows when one is done.
    for (std::size_t next = 0; next < packs.size() || !running.empty();) {
        co_await NextFrame();
        if (*cancel) co_return;
        // A failed fetch is done as well and frees its place, so the others go on. Its error came
        // through its own report.
        std::erase_if(running, [](const auto& each) { return each->done; });
        for (; next < packs.size() && running.size() < kAtOnce; ++next) {
            if (Contains(packs[next].name)) continue;
            const auto each = std::make_shared<Fetch>();
            each->pack = packs[next];
            each->check = check;
            each->cancel = cancel;
            each->report = [update, cancel, pack = packs[next]](float progress, const std::string& error,
                                                                std::uint64_t bytes) {
                update(progress, pack, false, error, bytes, cancel);
            };
            running.push_back(each);
            // Not awaited: it runs beside the others, and its done flag tells when it has ended.
            fetch(self, each);
        }
    }
    // Says that nothing is left to fetch, not that every pack arrived. An empty list comes here at
    // once, with an empty PackId.
    if (!*cancel) update(1, packs.empty() ? PackId() : packs.front(), true, "", 0, cancel);
}

Routine AssetBundleManager::fetch(AssetBundleManager& self, std::shared_ptr<Fetch> job) {
    const PackTables& tables = PackTables::Get();
    const PackId pack = job->pack;
    const std::uint32_t crc = tables.m_AssetBundleCrcs.Get(pack.name);
    // The name is joined to the base as it is, so the base needs its own slash at the end. With
    // base "B/", name "ui", version 12 and hash "ab" this is "B/ui?t=12&h=ab"; a base that has a
    // question mark already gets "&" instead.
    const std::string url =
        fmt::format("{}{}{}t={}&h={}", baseURL, pack.name, baseURL.find('?') == std::string::npos ? "?" : "&",
                    tables.m_ResourceVersion, pack.hash);
    TidyCache(pack, crc);
    for (int repeat = 0; repeat <= kRepeats && !*job->cancel; ++repeat) {
        // Each repeat has an address of its own, ending in "&r=2" for the second, so it can't be
        // taken for the request before.
        const std::string address = repeat ? fmt::format("{}&r={}", url, repeat) : url;
        if (repeat) LogInfo("リトライリクエスト {}", address);
        PackCall call(PlayerPackCache(), pack, crc, RequestOf(address));
        // Counts anew for each try. Bytes reported by a failed one aren't taken back, so their sum
        // may exceed the size of the pack.
        std::uint64_t seen = 0;
        for (float stall = kStall; !call.IsDone();) {
            // The smaller of the two is subtracted so that a falling count can't wrap round: 900
            // seen and 300 received add 0.
            const std::uint64_t received = call.ReceivedBytes(), added = received - std::min(seen, received);
            // The limit is for silence, not for the whole download: a slow one may go on as long
            // as bytes arrive.
            if (added) stall = kStall;
            seen = received;
            job->report(call.Progress(), "", added);
            co_await NextFrame();
            // Aborting doesn't leave the loop; the call still has to say that it is done.
            if (UniUtil::CheckSubTime(stall) || *job->cancel) call.Abort();
        }
        if (call.Result() == HttpResult::Success) {
            std::shared_ptr<const Pack> bundle = call.GetPack();
            // The size as received, before deciphering. It is what the check gets and what the
            // last report counts up to.
            const std::uint64_t size = bundle ? bundle->Bytes().size() : 0;
            // With a check, the pack is refused when that says no or when it has no entries.
            // Without one, neither is looked at.
            if (bundle && (job->check ? !job->check(pack.name, size) || bundle->Entries().empty() : false))
                bundle = nullptr;
            if (bundle) bundle = decrypt(bundle);
            if (bundle) {
                // Stored before the report, so that the callback can already take assets out of
                // it. The record keeps the address that worked, with its "&r=" if it had one.
                bundleDic[pack.name] = bundle;
                GamePreferences().SetText(VersionKey(pack.name), fmt::format("{}|{}|{}", crc, address, pack.hash));
                GamePreferences().Flush();
                // Adds what came after the last look: of 1000 bytes with 900 seen, the remaining
                // 100.
                job->report(1, "", size - std::min<std::uint64_t>(seen, size));
                job->done = true;
                co_return;
            }
            // Refused: the next try begins at once.
            PlayerPackCache().Remove(pack);
        } else {
            job->error = call.Error();
            LogError("{} {}({}) responsed {}byte : {}%", NameOf(call.Result()), call.Error(), address,
                     call.ReceivedBytes(), call.Progress() * 100);
            ReportDamaged(call, url, "download");
            PlayerPackCache().Remove(pack);
            // No wait after the last try, nor when cancelled, as no other follows.
            if (repeat < kRepeats && !*job->cancel) co_await Seconds(REDIRECT_WAIT_SECONDS);
        }
    }
    // Reached when the tries are used up or the fetch was cancelled. The latter ends without a
    // report, since the caller asked for it.
    job->failed = job->done = true;
    if (*job->cancel) co_return;
    LogError("load asset bundle error");
    // The error is that of the latest failed call. It is empty when packs arrived but were refused
    // each time, and then the general text stands in.
    job->report(0, job->error.empty() ? kFailure : job->error, 0);
}

Routine AssetBundleManager::load(AssetBundleManager& self, std::vector<PackId> packs, OnDownloadProgressUpdate update) {
    for (std::size_t i = 0; i < packs.size(); ++i) {
        const PackId& pack = packs[i];
        if (Contains(pack.name)) continue;
        // Address and crc come from the record and not from the present tables, so the pack is
        // opened as the version that was stored.
        const std::optional<Version> version = VersionOf(pack.name);
        std::shared_ptr<const Pack> bundle;
        if (version && PlayerPackCache().Has(pack)) {
            HttpRequest request = RequestOf(version->url);
            request.timeout = SysNet::kDownloadLimit;  // it only asks the server when the cache holds a damaged one
            PackCall call(PlayerPackCache(), pack, version->crc, std::move(request));
            while (!call.IsDone()) co_await NextFrame();
            ReportDamaged(call, version->url, "load");
            bundle = call.GetPack();
            if (bundle && bundle->Entries().empty()) bundle = nullptr;
            if (bundle) bundle = decrypt(bundle);
        }
        if (bundle) {
            PlayerPackCache().MarkUsed(pack);
            bundleDic[pack.name] = bundle;
        } else {
            // Cache and record go together, so that neither is left to vouch for the other. The
            // pack's name in place of an error tells the caller what to download, and the loop
            // goes on: with the second of three missing, update gets index 1 and that name, and
            // still the closing call.
            PlayerPackCache().Remove(pack);
            GamePreferences().Delete(VersionKey(pack.name));
            update(1, static_cast<int>(i), false, pack.name, 0);
        }
    }
    update(1, 0, true, "", 0);
}

// An enciphered pack holds another one, as an asset of its own name. Null when it can't be opened.
std::shared_ptr<const Pack> AssetBundleManager::decrypt(std::shared_ptr<const Pack> outer) {
    // An entry named CRYPTO_SIGN plus the pack's name marks an enciphered one. Packs without it
    // are returned as they are.
    if (!outer->Find(CRYPTO_SIGN + outer->Name())) return outer;
    const Pack::Entry* inner = outer->Find(outer->Name());
    if (!inner) {
        LogWarning("[{}] inner asset is Null.", outer->Name());
        return outer;
    }
    // Made at the first enciphered pack and kept, so later changes of these settings have no
    // effect on it.
    static const PackCipher cipher(Settings::Get().password, Settings::Get().salt);
    const std::optional<std::string> bytes = outer->Read(*inner);
    std::optional<std::string> plain = bytes ? cipher.Decipher(*bytes) : std::nullopt;
    // Null after a failed reading, deciphering or opening. fetch then treats the pack as refused,
    // and load as missing.
    return plain ? Pack::Open(*std::move(plain)) : nullptr;
}

// Null when the pack isn't loaded, has no such asset or can't be read; the result doesn't tell
// which.
PackedAsset AssetBundleManager::GetAsset(const std::string& bundleName, const std::string& assetName) {
    const auto* bundle = bundleDic.Find(bundleName);
    const Pack::Entry* entry = bundle ? (*bundle)->Find(assetName) : nullptr;
    std::optional<std::string> bytes = entry ? (*bundle)->Read(*entry) : std::nullopt;
    if (!bytes) return nullptr;
    return std::make_shared<PackAsset>(PackAsset{entry->path, entry->type, *std::move(bytes)});
}
void AssetBundleManager::GetAssetAsync(const std::string& bundleName, const std::string& assetName,
                                       OnAsyncLoadAssetComplete cb) {
    if (!instance) return;
    // Here the callback runs within this call, otherwise later. True means that the pack was there
    // when asked: the asset is looked up only afterwards and may be null, for instance after an
    // Unload in between.
    if (!Contains(bundleName)) return cb(nullptr, false);
    instance->Later(0, [=] { cb(GetAsset(bundleName, assetName), true); });
}
std::shared_ptr<const Pack> AssetBundleManager::GetBundle(const std::string& bundleName) {
    const auto* bundle = bundleDic.Find(bundleName);
    if (!bundle) LogError("Could not load {} has not loaded.", bundleName);
    // The caller shares the pack, which therefore outlives an Unload for as long as it is held.
    return bundle ? *bundle : nullptr;
}
bool AssetBundleManager::Contains(const std::string& bundleName) { return bundleDic.Contains(bundleName); }
std::vector<std::string> AssetBundleManager::GetAllAssetBundleName() {
    std::vector<std::string> names;
    for (const auto& [name, bundle] : bundleDic) names.push_back(name);
    return names;
}

// Drops the packs from memory only. Cache and records stay, so LoadAssetBundle can bring them back
// without a download.
void AssetBundleManager::Unload() { bundleDic.Clear(); }
void AssetBundleManager::Unload(const std::string& bundleName) { bundleDic.Remove(bundleName); }

}  // namespace zel
