/*
 * Keeps packs as files by name and version, and fetches the ones that are not there. A PackCall
 * puts two steps around the request: prepare answers from the cache or sets up a download that
 * goes on where the last one broke off; judge checks what came and stores it, or keeps the
 * beginning. The steps hold copies of the cache and the id, so they don't depend on the PackCall.
 */
#include "engine/net/pack_cache.h"

#include <fcntl.h>
#include <sys/stat.h>

#include <filesystem>

#include "engine/base/log.h"
#include "engine/net/pack.h"
#include "engine/net/transfer.h"

namespace zel {

std::string PackCache::FileOf(const PackId& id, std::string_view ending) {
    // The hash can't bring a slash or dots into the path; the name is left to Folder to check. The
    // name "atlas/a" puts the file into the folder "atlas/a", called after the hash.
    if (id.hash.size() != 32 || id.hash.find_first_not_of("0123456789abcdefABCDEF") != std::string::npos) return "";
    return fmt::format("{}/{}{}", id.name, id.hash, ending);
}

bool PackCache::Has(const PackId& id) const { return m_Folder.Has(FileOf(id)); }
bool PackCache::Store(const PackId& id, std::string_view bytes) const {
    const std::string file = FileOf(id);
    if (file.empty()) return false;
    // All here can be fetched again: a folder in the pack's place would ask for the download at every start.
    if (m_Folder.HasFolder(file)) Folder(m_Folder.Path() + '/' + file).Clear();
    return m_Folder.Write(file, bytes);
}
std::optional<std::string> PackCache::Read(const PackId& id) const { return ReadWithin(FileOf(id)); }
// No download is larger than that, so no pack is: what is would only fill the memory.
std::optional<std::string> PackCache::ReadWithin(const std::string& file) const {
    std::error_code error;
    const auto path = m_Folder.PathOf(file);
    // For a missing file this sets the error rather than throwing, and Read is left to find
    // nothing. The limit is 256 << 20 = 268435456 bytes.
    const auto size = path ? std::filesystem::file_size(*path, error) : 0;
    if (error || size <= HttpRequest().limit) return m_Folder.Read(file);
    LogError("{} is too large for a pack", *path);
    m_Folder.Delete(file);
    return {};
}
void PackCache::Remove(const PackId& id) const { m_Folder.Delete(FileOf(id)); }
void PackCache::Clear() const { m_Folder.Clear(); }

void PackCache::RemoveOtherVersions(const PackId& id) const {
    // The pack's folder holds its versions side by side; the prefix spares both the .pack and the
    // .part of this one.
    for (const std::string& file : m_Folder.List(id.name))
        if (!file.starts_with(id.hash)) m_Folder.Delete(id.name + '/' + file);
}

void PackCache::MarkUsed(const PackId& id) const {
    if (const auto path = m_Folder.PathOf(FileOf(id))) utimensat(AT_FDCWD, path->c_str(), nullptr, 0);
}

PackCache PlayerPackCache() { return PackCache(Folder(CacheFolder().Path() + "/packs")); }

static std::shared_ptr<const Pack> OpenPack(std::string bytes, std::uint32_t crc) {
    std::shared_ptr<const Pack> pack = Pack::Open(std::move(bytes));
    // Pack::Open has shown that the pack agrees with itself; this tells whether it is the one
    // asked for.
    if (!pack || pack->Crc() == crc) return pack;
    LogError("asset pack \"{}\" refused: its CRC is {}, not {}", pack->Name(), pack->Crc(), crc);
    return nullptr;
}

PackCall::PackCall(PackCache cache, PackId id, std::uint32_t crc, HttpRequest request)
    : HttpCall(Plan(std::move(cache), std::move(id), crc, std::move(request))) {}

std::shared_ptr<Transfer> PackCall::Plan(PackCache cache, PackId id, std::uint32_t crc, HttpRequest request) {
    auto plan = std::make_shared<Transfer>();
    plan->request = std::move(request);
    const std::string begun = PackCache::FileOf(id, ".part");

    plan->prepare = [cache, id, crc, begun](Transfer& transfer) {
        if (std::optional<std::string> bytes = cache.Read(id)) {
            if ((transfer.pack = OpenPack(std::move(*bytes), crc))) {
                transfer.Succeed(transfer.pack->Bytes().size());
                return true;
            }
            cache.Remove(id);
        }
        if (std::optional<std::string> start = cache.ReadWithin(begun); start && !start->empty()) {
            // With 1000 bytes kept it asks for "bytes=1000-", which starts right behind them as
            // the count begins at 0.
            transfer.request.headers.Set("Range", fmt::format("bytes={}-", start->size()));
            transfer.body = std::move(*start);
        }
        return false;
    };

    plan->judge = [cache, id, crc, begun](Transfer& transfer) {
        if (transfer.pack) return;
        if (transfer.result == HttpResult::Success) {
            // Goes even when the pack turns out damaged, so that the next try begins anew.
            cache.m_Folder.Delete(begun);
            if ((transfer.pack = OpenPack(std::move(transfer.body), crc)))
                cache.Store(id, transfer.pack->Bytes());
            else
                transfer.Fail(HttpResult::DataError, "damaged asset pack");
        } else if (transfer.status == 416) {
            cache.m_Folder.Delete(begun);  // it does not fit what the server has now
        } else if (transfer.status == 200 || transfer.status == 206) {
            // The body has the earlier beginning in front, so the file is replaced whole. A status
            // such as 404 brings no part of a pack and leaves the file alone.
            cache.m_Folder.Write(begun, transfer.body);
        }
        transfer.body.clear();
    };
    return plan;
}

std::shared_ptr<const Pack> PackCall::GetPack() const { return Answer().pack; }

}  // namespace zel
