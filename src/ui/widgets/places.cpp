#include "ui/widgets/places.h"

#include "engine/base/text.h"

namespace zel {

Ptr<Texture> PictureOfPlace(const std::string& name) {
    std::string file = Lower(name);
    if (const std::size_t at = file.find("bg_battle"); at != file.npos) file.replace(at, 9, "background");
    return file.empty() ? nullptr : Texture::Find("Battle/" + file);
}

}  // namespace zel
