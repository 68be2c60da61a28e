#include "data/defs/nimbrel_def.h"

#include "data/defs/enums/atlas.h"

#include <fmt/format.h>

namespace zel::NimbrelDef {

std::string GetUICmnAtlasName(UICMN_ATLAS atlas) {
    return atlas == UICMN_ATLAS::MAX_NUM ? "" : fmt::format("UICmn_{:02}", static_cast<int>(atlas) + 1);
}

}  // namespace zel::NimbrelDef
