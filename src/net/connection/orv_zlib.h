// zlib data beside the downloads.
#pragma once

#include "engine/net/zip.h"

namespace zel::ORV_Zlib {

inline std::string Compress(std::string_view src_buf) { return Deflate(src_buf); }
// Nothing when the data are damaged.
inline std::optional<std::string> Decompress(std::string_view src_buf) { return Inflate(src_buf); }
// False when there is no such file, or the other can't be written.
bool OutputCompressedFile(const std::string& src_path, const std::string& out_path);

}  // namespace zel::ORV_Zlib
