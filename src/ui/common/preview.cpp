/*
 * Keeps previews by name in a function's static, so registrations during static initialisation
 * find it built.
 */
#include "ui/common/preview.h"

namespace zel {

std::map<std::string, Preview>& Previews() {
    static std::map<std::string, Preview> previews;
    return previews;
}
bool AddPreview(const char* name, Preview preview) { return Previews().emplace(name, std::move(preview)).second; }

}  // namespace zel
