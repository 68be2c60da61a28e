// Bytes made smaller, in zlib's format.
#pragma once

#include <string>
#include <string_view>

namespace zel {

std::string Deflate(std::string_view bytes);

}  // namespace zel
