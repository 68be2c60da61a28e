// Pages that explain a screen to whoever sees it for the first time.
//
//   TeachOnce(FIRST_INFO::FIRST_AGENT_SCREW, {"screw"});
#pragma once

#include "engine/base/checked.h"

namespace zel {

enum class FIRST_INFO : int;

void TeachOnce(FIRST_INFO screen, const List<std::string>& pages);

}  // namespace zel
