// Where the home base begins. Whoever leads there may hand it over:
//
//   Sys::Scene()->Jump("SceneLabo", ToHome{MAIN_MENU_KIND::AGENT, "strengthen"});
//
// Without one, the player stands before the menu.
#pragma once

#include <string>

#include "data/defs/enums/menu.h"

namespace zel {

struct ToHome {
    MAIN_MENU_KIND page = MAIN_MENU_KIND::MAX_NUM;
    std::string child;             // a part of that page
    bool may_battle_wait = false;  // the player has just said so
};

}  // namespace zel
