// What the agents' last trace has trodden on, counted by panels. An effect takes its count from here, so that it comes
// once.
#pragma once

#include "battle/model/lists.h"
#include "battle/model/panel.h"

namespace zel {

enum class BTL_ICON_EFFECT : int;
enum class BTL_ICON_KIND : int;
enum class BTL_MAP_RECT_STATUS : int;
enum class BTL_MAP_STATUS : int;
enum class BTL_PL_STATUS : int;

struct BattleMapInfo;

struct Treads {
    std::map<BTL_MAP_STATUS, int> cells;
    std::map<BTL_MAP_RECT_STATUS, int> areas;
    // Agents' own panels that do more than their kind.
    std::map<std::pair<BTL_ICON_EFFECT, BTL_ICON_KIND>, int> panels;
    int souls = 0, sand_vortices = 0;
    int omens = 0;  // enemies whom shots have felled, and whose death brings bad luck
    List<std::pair<BTL_PL_STATUS, int>>
        ills;  // what panels infect with, and how likely in percent; below 0: as bosses do
    List<BattleMapInfo*> mines;
    IconList held;  // panels that take hits before they go

    void Add(const BattleIcon& icon);  // a panel that the trace has taken, or an enemy in it
    // What it was infested with, as likely as the stage's poison.
    void AddStatus(const BattleIcon& icon, int poison_rate, bool by_skill);
};

}  // namespace zel
