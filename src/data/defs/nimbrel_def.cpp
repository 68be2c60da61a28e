#include "data/defs/nimbrel_def.h"

#include "data/defs/enums/atlas.h"
#include "data/defs/enums/system.h"

#include <fmt/format.h>

namespace zel::NimbrelDef {

std::string GetUICmnAtlasName(UICMN_ATLAS atlas) {
    return atlas == UICMN_ATLAS::MAX_NUM ? "" : fmt::format("UICmn_{:02}", static_cast<int>(atlas) + 1);
}

int GetSceneFrameRate(GAME_SCENE_TYPE scene_type) {
    return scene_type == GAME_SCENE_TYPE::NOVEL ? NOVEL_FRAME_RATE : MAIN_GAME_FRAME_RATE;
}

}  // namespace zel::NimbrelDef
