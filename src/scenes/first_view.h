// What can be shown and heard before anything was downloaded.
#pragma once

#include "engine/draw/texture.h"

namespace zel {

Ptr<Texture> FirstViewBackground();
void LoadFirstViewSounds();
void PlayTitleMusic();  // as soon as it is ready, if the player wants music

}  // namespace zel
