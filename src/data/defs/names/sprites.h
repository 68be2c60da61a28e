// The small pictures that stand for an agent and for a type, wherever they are shown.
#pragma once

#include <fmt/format.h>

#include "engine/record/enum.h"

namespace zel {

enum class AGENT_TYPE : int;
NUMBER_ID(AGENT_ID);

inline std::string FaceSprite(AGENT_ID agent) {  // of the atlas "Faces"
    return fmt::format("agent_charactor_{:02}", static_cast<int>(agent));
}
inline std::string TypeSprite(AGENT_TYPE type) {  // of "Quest" and "Board"
    return fmt::format("type_{}", static_cast<int>(type));
}

}  // namespace zel
