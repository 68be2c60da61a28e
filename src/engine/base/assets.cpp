#include "engine/base/assets.h"

#include <atomic>
#include <filesystem>
#include <fstream>
#include <memory>

#include "engine/base/text.h"

namespace zel {

namespace {
std::string& Root() {
    static std::string root = ZELVANE_SOURCE_DIR "/assets";
    return root;
}
using Files = std::map<std::string, std::string>;
std::atomic<std::shared_ptr<const Files>> g_Newer{std::make_shared<const Files>()};  // workers read assets, too
}  // namespace

const std::string& AssetsRoot() { return Root(); }
void SetAssetsRoot(std::string folder) { Root() = std::move(folder); }

void ReplaceAssets(Files files) { g_Newer = std::make_shared<const Files>(std::move(files)); }

std::optional<std::string> ReadAsset(std::string_view path) {
    const std::shared_ptr<const Files> newer = g_Newer;
    if (const auto it = newer->find(Lower(path)); it != newer->end()) return it->second;
    std::ifstream file(std::filesystem::path(Root()) / path, std::ios::binary | std::ios::ate);
    if (!file) return std::nullopt;
    std::string text(static_cast<std::size_t>(std::max<std::streamoff>(file.tellg(), 0)), '\0');
    file.seekg(0);
    if (!file.read(text.data(), static_cast<std::streamsize>(text.size()))) return std::nullopt;
    return text;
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
    std::error_code error;
    for (fs::recursive_directory_iterator it(fs::path(Root()) / folder, error), end; !error && it != end;
         it.increment(error))
        if (it->is_regular_file(error)) paths.push_back(fs::relative(it->path(), Root()).generic_string());
    std::sort(paths.begin(), paths.end());
    return paths;
}

}  // namespace zel
