// The folder of the game's own files: templates, tables, art, sounds.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

// A picture, font, sound or template, by its name.
using AssetName = std::string;

const std::string& AssetsRoot();
void SetAssetsRoot(std::string folder);

// A whole file below the root, "Param/CmnParam.json"; nothing when there is none.
std::optional<std::string> ReadAsset(std::string_view path);
bool HasAsset(std::string_view path);

// A whole file anywhere; nothing when there is none.
std::optional<std::string> ReadFile(const std::string& path);

// Paths below the root of all files in a folder and its subfolders, sorted.
std::vector<std::string> ListAssets(std::string_view folder);

// Newer files, by their paths in lower case, that stand in place of the program's own from now on.
void ReplaceAssets(std::map<std::string, std::string> files);

}  // namespace zel
