// What the menu of the home base leads to. A page registers itself from its own .cpp, so that home knows none by name.
//
//   Routine AgentPage(Component& home, std::string child) { … }
//   PAGE(AGENT, AgentPage)
#pragma once

#include <string>

#include "data/defs/enums/menu.h"
#include "engine/object/routine.h"

namespace zel {

// Runs until the player leaves the page. `child` opens a part of it at once, or is empty.
using Page = Routine (*)(Component& home, std::string child);

Page FindPage(MAIN_MENU_KIND kind);  // null where no screens are
bool AddPage(MAIN_MENU_KIND kind, Page page);

// The shop's goods, for gems and packs.
Routine ShowGoods(Component& owner, std::string what);

// The exchange of a campaign, by its code and number: ShowExchange(*this, "event_exchange", 301). Some have other goods
// in the latter half of their event.
Routine ShowExchange(Component& owner, std::string code, int num, bool is_latter = false);

// An agent that another player lends (the first or the second), as it fights. Null where no screens are.
inline Routine (*ShowLentAgent)(Component& owner, int user_id, int which) = nullptr;
inline Routine (*ShowTeamCard)(Component& owner, std::string team_id) = nullptr;  // the same of a team
inline Routine (*ShowWholeThing)(Component& owner, int item) = nullptr;           // of arms, with all they do

#define PAGE(kind, function) static const bool s_Page_##kind = AddPage(MAIN_MENU_KIND::kind, function);

}  // namespace zel
