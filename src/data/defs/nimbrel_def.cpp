/*
 * Picks the frame rate of a scene: 30 for novel scenes, 60 for all others.
 */
#include "data/defs/nimbrel_def.h"

#include "data/defs/enums/atlas.h"
#include "data/defs/enums/system.h"

#include <fmt/format.h>

namespace zel::NimbrelDef {

int GetSceneFrameRate(GAME_SCENE_TYPE scene_type) {
    return scene_type == GAME_SCENE_TYPE::NOVEL ? NOVEL_FRAME_RATE : MAIN_GAME_FRAME_RATE;
}

}  // namespace zel::NimbrelDef
