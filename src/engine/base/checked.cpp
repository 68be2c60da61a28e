/*
 * Builds the messages for the failed checks of Ptr and List and throws them as Error.
 */
#include "engine/base/checked.h"

#include <fmt/format.h>

namespace zel {

void ThrowMissing(const char* what) { throw Error(fmt::format("missing {}", what)); }

void ThrowOutOfRange(std::size_t index, std::size_t size) {
    // Shown as signed, so that -1, as from back() on an empty list, reads as -1 and not as a huge
    // number.
    throw Error(fmt::format("index {} in a list of {}", static_cast<std::ptrdiff_t>(index), size));
}

}  // namespace zel
