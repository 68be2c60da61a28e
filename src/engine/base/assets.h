// The folder of the game's own files: templates, tables, art, sounds.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

const std::string& AssetsRoot();
void SetAssetsRoot(std::string folder);

// A whole file below the root, "Param/CmnParam.json"; nothing when there is none.
std::optional<std::string> ReadAsset(std::string_view path);

// Paths below the root of all files in a folder and its subfolders, sorted.
std::vector<std::string> ListAssets(std::string_view folder);

}  // namespace zel
