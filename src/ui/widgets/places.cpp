/*
 * Builds a texture path from a place name: "BG_battle_03_day" becomes "bg_battle_03_day", then
 * "background_03_day", looked up under "Battle/".
 */
#include "ui/widgets/places.h"

#include "engine/base/text.h"

namespace zel {

std::string FileOfPlace(const std::string& name) {
    std::string file = Lower(name);
    if (const std::size_t at = file.find("bg_battle"); at != file.npos) file.replace(at, 9, "background");
    return file;
}
Ptr<Texture> PictureOfPlace(const std::string& name) {
    return name.empty() ? nullptr : Texture::Find("Battle/" + FileOfPlace(name));
}

}  // namespace zel
