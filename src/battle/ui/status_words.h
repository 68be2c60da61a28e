// What players are told of an agent's state. Where no line tells it, the skill that brings it does.
#pragma once

#include "data/defs/names/status_names.h"

namespace zel {

struct StatusWords {
    std::string name, text;
};
StatusWords WordsOf(BTL_PL_STATUS_ICON state);

// What states and skills are called that have no name of their own.
inline constexpr std::string_view kNameless = "とくべつな力";

}  // namespace zel
