/*
 * Finds assets by path, first among newer files held in memory, then in the folder below the root.
 * The newer files are one immutable map that is swapped as a whole, so a reader keeps the map it
 * loaded while another takes its place. Their keys are in lower case and looked up that way, while
 * paths on disk keep their spelling. A new root or a new map raises the version by which others
 * notice that remembered contents may be outdated.
 */
#include "engine/base/assets.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <filesystem>
#include <memory>

#include "engine/base/log.h"
#include "engine/base/newer_assets.h"
#include "engine/base/text.h"

namespace zel {

namespace {
// Neither is ever ended: workers read assets, too, and may be at it when the program ends.
std::string& Root() {
    static auto* root = new std::string(ZELVANE_SOURCE_DIR "/assets");
    return *root;
}
using Files = std::map<std::string, std::string>;
auto& Newer() {
    // Starts as an empty map rather than null, so readers dereference it without a check.
    static auto* newer = new std::atomic<std::shared_ptr<const Files>>(std::make_shared<const Files>());
    return *newer;
}
std::atomic<int> g_Version{0};
}  // namespace

const std::string& AssetsRoot() { return Root(); }
void SetAssetsRoot(std::string folder) {
    // The root is a plain string without a lock, so set it while no other thread reads assets.
    Root() = std::move(folder);
    ++g_Version;
}

void ReplaceAssets(Files files) {
    // The same files again leave the version alone, and nobody reads anything anew.
    if (*Newer().load() == files) return;
    // Published before the version goes up, so whoever sees the new number also finds the new
    // files.
    Newer() = std::make_shared<const Files>(std::move(files));
    ++g_Version;
}
int NewerAssetsVersion() { return g_Version; }

bool IsReplaced(std::string_view path) {
    const std::shared_ptr<const Files> newer = Newer();
    // The first key not below the path. As keys are sorted, any file in "ui/" would start right
    // here, so one look settles a folder as well as a file.
    const auto it = newer->lower_bound(Lower(path));
    return it != newer->end() && (path.ends_with('/') ? it->first.starts_with(Lower(path)) : it->first == Lower(path));
}

std::optional<std::string> ReadAsset(std::string_view path) {
    const std::shared_ptr<const Files> newer = Newer();
    if (const auto it = newer->find(Lower(path)); it != newer->end()) return it->second;
    return ReadFile(fmt::format("{}/{}", Root(), path));
}

// Opening without blocking keeps a pipe that nobody writes to from hanging here; it is turned away
// below as no regular file.
std::optional<std::string> ReadFile(const std::string& path) {
    // A window reads dozens of small ones, and streams take several times as long.
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);
    // A missing file is an ordinary answer and isn't logged, unlike one that is there but can't be
    // read.
    if (file < 0 && (errno == ENOENT || errno == ENOTDIR)) return std::nullopt;
    struct stat about {};
    const bool is_open = file >= 0 && fstat(file, &about) == 0;
    std::string bytes(is_open && S_ISREG(about.st_mode) ? static_cast<std::size_t>(about.st_size) : 0, '\0');
    std::size_t done = 0;
    // One read may bring less than asked: of 10 bytes, 6 and then 4. An error's -1 counts as 0 and
    // ends the loop, as does an early end of the file; done then falls short and the failure is
    // logged.
    for (ssize_t count = 1; done < bytes.size() && count > 0; done += static_cast<std::size_t>(std::max(count, {})))
        count = read(file, bytes.data() + done, bytes.size() - done);
    if (file >= 0) close(file);
    if (is_open && !S_ISREG(about.st_mode)) return std::nullopt;
    if (is_open && done == bytes.size()) return bytes;
    LogError("can't read {}", path);
    return std::nullopt;
}

bool HasAsset(std::string_view path) {
    const std::shared_ptr<const Files> newer = Newer();
    std::error_code error;
    return newer->contains(Lower(path)) ||
           std::filesystem::is_regular_file(std::filesystem::path(Root()) / path, error);
}

std::vector<std::string> ListAssets(std::string_view folder) {
    namespace fs = std::filesystem;
    std::vector<std::string> paths;
    // A file that vanishes during the walk sets only gone, so it is skipped and doesn't end the
    // loop as error would. A missing folder sets error at once and gives an empty list.
    std::error_code error, gone;
    for (fs::recursive_directory_iterator it(fs::path(Root()) / folder, error), end; !error && it != end;
         it.increment(error))
        if (it->is_regular_file(gone)) paths.push_back(it->path().lexically_relative(Root()).generic_string());
    // Folders are walked in no particular order, so sorting keeps the result the same everywhere.
    std::sort(paths.begin(), paths.end());
    return paths;
}

}  // namespace zel
