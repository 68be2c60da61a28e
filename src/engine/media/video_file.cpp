/*
 * Opens videos through a function looked up in a library at run time, so a missing library gives a
 * reason and null.
 */
#include "engine/media/video_file.h"

#include <dlfcn.h>

namespace zel {

std::unique_ptr<VideoFile> VideoFile::Open(std::string bytes, std::string& failure) {
    // Tried once, on the first call; a failed load isn't tried again.
    static void* const library = dlopen(ZELVANE_VIDEO, RTLD_NOW);
    static const auto open =
        library ? reinterpret_cast<decltype(&OpenVideoFile)>(dlsym(library, "OpenVideoFile")) : nullptr;
    if (!open) return failure = "videos can't be played here: " ZELVANE_VIDEO " is missing", nullptr;
    return std::unique_ptr<VideoFile>(open(std::move(bytes), failure));
}

}  // namespace zel
