// The small pictures that stand for agents, types, camps and cats, wherever they are shown.
#pragma once

#include <fmt/format.h>

#include "engine/record/enum.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_TYPE : int;
NUMBER_ID(AGENT_ID);

inline std::string FaceSprite(AGENT_ID agent) {  // of the atlas "Faces"
    return fmt::format("agent_charactor_{:02}", static_cast<int>(agent));
}
inline std::string BustSprite(AGENT_ID agent) {  // of the same; larger, and without a background
    return fmt::format("agent_img_{:02}", static_cast<int>(agent));
}
inline std::string TypeSprite(AGENT_TYPE type) {  // of "Quest" and "Board"
    return fmt::format("type_{}", static_cast<int>(type));
}
inline std::string CampSprite(AGENT_CAMP camp) {  // of "Common"
    return fmt::format("camp_{}", static_cast<int>(camp));
}
inline std::string CatSprite(int item) { return fmt::format("cat_camp_{}", item); }  // of "Cats"

}  // namespace zel
