// Bytes made smaller and whole again, in zlib's format.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

namespace zel {

std::string Deflate(std::string_view bytes);

// Nothing when the data are damaged, cut off, or would grow beyond the limit.
std::optional<std::string> Inflate(std::string_view bytes, std::size_t limit = 256u << 20);

}  // namespace zel
