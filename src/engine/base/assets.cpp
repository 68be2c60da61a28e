#include "engine/base/assets.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <memory>

#include "engine/base/log.h"
#include "engine/base/newer_assets.h"
#include "engine/base/text.h"

namespace zel {

namespace {
std::string& Root() {
    static std::string root = ZELVANE_SOURCE_DIR "/assets";
    return root;
}
using Files = std::map<std::string, std::string>;
std::atomic<std::shared_ptr<const Files>> g_Newer{std::make_shared<const Files>()};  // workers read assets, too
std::atomic<int> g_Version{0};
}  // namespace

const std::string& AssetsRoot() { return Root(); }
void SetAssetsRoot(std::string folder) {
    Root() = std::move(folder);
    ++g_Version;
}

void ReplaceAssets(Files files) {
    if (*g_Newer.load() == files) return;
    g_Newer = std::make_shared<const Files>(std::move(files));
    ++g_Version;
}
int NewerAssetsVersion() { return g_Version; }

bool IsReplaced(std::string_view path) {
    const std::shared_ptr<const Files> newer = g_Newer;
    const auto it = newer->lower_bound(Lower(path));
    return it != newer->end() && (path.ends_with('/') ? it->first.starts_with(Lower(path)) : it->first == Lower(path));
}

std::optional<std::string> ReadAsset(std::string_view path) {
    const std::shared_ptr<const Files> newer = g_Newer;
    if (const auto it = newer->find(Lower(path)); it != newer->end()) return it->second;
    return ReadFile(fmt::format("{}/{}", Root(), path));
}

std::optional<std::string> ReadFile(const std::string& path) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return std::nullopt;
    std::ifstream file(path, std::ios::binary | std::ios::ate);
    std::string bytes(static_cast<std::size_t>(std::max<std::streamoff>(file.tellg(), 0)), '\0');
    file.seekg(0);
    if (file.read(bytes.data(), static_cast<std::streamsize>(bytes.size()))) return bytes;
    LogError("can't read {}", path);
    return std::nullopt;
}

bool HasAsset(std::string_view path) {
    const std::shared_ptr<const Files> newer = g_Newer;
    std::error_code error;
    return newer->contains(Lower(path)) ||
           std::filesystem::is_regular_file(std::filesystem::path(Root()) / path, error);
}

std::vector<std::string> ListAssets(std::string_view folder) {
    namespace fs = std::filesystem;
    std::vector<std::string> paths;
    std::error_code error, gone;
    for (fs::recursive_directory_iterator it(fs::path(Root()) / folder, error), end; !error && it != end;
         it.increment(error))
        if (it->is_regular_file(gone)) paths.push_back(it->path().lexically_relative(Root()).generic_string());
    std::sort(paths.begin(), paths.end());
    return paths;
}

}  // namespace zel
