// The pictures of the places where battles are.
//
//   Place->texture = PictureOfPlace(stage.m_BgName);   // "BG_battle_03_day"
#pragma once

#include "engine/draw/texture.h"

namespace zel {

Ptr<Texture> PictureOfPlace(const std::string& name);
std::string FileOfPlace(const std::string& name);  // without folder and ending

}  // namespace zel
