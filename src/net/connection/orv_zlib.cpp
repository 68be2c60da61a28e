/*
 * Compresses a whole file in memory and writes it to another path; nothing is written when the
 * source can't be read.
 */
#include "net/connection/orv_zlib.h"

#include <filesystem>

#include "engine/base/assets.h"
#include "engine/net/files.h"

namespace zel {

bool ORV_Zlib::OutputCompressedFile(const std::string& src_path, const std::string& out_path) {
    const std::optional<std::string> bytes = ReadFile(src_path);
    const std::filesystem::path out(out_path);
    return bytes && Folder(out.parent_path()).Write(out.filename().string(), Compress(*bytes));
}

}  // namespace zel
